// The board in play: it builds a level, lets the player aim and shoot, and resolves each turn until the level is won or
// the shots are gone. docs/shooter.md tells how a turn runs.
//
// The class is one, its rules are many: each file of this folder holds the methods of one theme, and keeps to itself
// what only that theme needs. What has a state of its own is a part: a class with its own header.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"
#include "engine/skeleton.h"
#include "game/bubbles/bubble.h"
#include "game/level_flow/level_win.h"
#include "game/shell/random_pool.h"
#include "game/shooter/aim_path.h"
#include "game/shooter/hex_grid.h"
#include "game/shooter/level_try.h"
#include "game/shooter/shooter_effects.h"
#include "game/shooter/shot_landing.h"

#include <algorithm>
#include <bitset>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <span>
#include <string>
#include <vector>

class CloudRider;
class LayerEnemydcomIncremental;
class LayerHoldUI;
class NodeDelegateCtsRing;
class NodeYoungdumplings;
class OctopusBoss;
class OutBubbleGratefulGuide;
class RimWren;
class ThoughBubbleFeedbackDefeat;
class Wheel;

// Where a turn stands. A shot can be fired in Ready only.
enum class TurnState { Opening, Ready, InFlight, Resolving, Over };

class LayerWordShooter : public engine::Node, public HexGrid, public LevelTry, public ShooterEffects {
public:
    static std::unique_ptr<LayerWordShooter> create();  // the current level; null, and a complaint, without a board
    ~LayerWordShooter() override;

    static inline LayerWordShooter* instance = nullptr;       // the running one
    static int getDefinition() { return ::getDefinition(); }  // a draw from the pool of chance

    // --- the level ---
    int level = 1;
    TurnState turn = TurnState::Opening;
    bool goalReached = false;
    bool givenUp = false;  // the level is lost, whatever a last shot may still do
    WonLevel winnings;     // known once the goal is reached
    bool outOfShots = false;
    bool isLost() const { return outOfShots && !goalReached && !givenUp; }  // until it gets more shots
    bool levelReady = false;
    int turnsResolved = 0;       // after-turn checks that ended a turn
    std::function<void()> won;   // called once, when all coins are counted
    std::function<void()> lost;  // called when the shots are gone

    // --- the board ---
    std::vector<std::vector<RelaxBubbleWhen*>> grid;  // every cell holds a bubble, empty ones too
    engine::Node* gridRoot = nullptr;
    engine::Node* gridBackNode = nullptr;  // under the bubbles
    engine::Node* gridTopNode = nullptr;   // above them: effects
    engine::Node* ceilingNode = nullptr;
    std::set<int> boardColors;  // 1 to 8, those on the board
    std::bitset<BubbleTypes::Count> kindsOnBoard;
    bool hasRainbowSlime = false;
    int bubblesLeft = 0;  // the goal of ClearBubbles levels
    int gemsLeft = 0;     // the goal of CollectGems levels
    int eggsLeft = 0;     // the goal of CollectEggs levels
    int bossLife = 0;     // the goal of levels with a boss

    std::vector<PlateIdx> recolouredCells;                    // of blanks that took a colour in this turn
    std::vector<engine::Handle<engine::Skeleton>> glowworms;  // free, and waiting for the turn to settle

    // --- parts that only some levels have, else null ---
    std::unique_ptr<CloudRider> cloudRider;
    std::unique_ptr<OctopusBoss> octopus;
    std::unique_ptr<Wheel> wheel;

    // --- the shots ---
    std::vector<RelaxBubbleWhen*> shotQueue;  // the first is loaded
    int queueSlots = 2;
    bool queueVisible = true;
    engine::Node* shotGlow = nullptr;
    AimPath aim;
    int shotFlying = 0;          // the point of the path that the shot is on its way to
    int combo = 0;               // removing shots in a row
    ShotLanding landing{*this};  // and what the last one has done

    // --- what stands around the board ---
    engine::Node* background = nullptr;
    engine::Node* inputBlocker = nullptr;  // touch enabled while nobody may shoot
    NodeDelegateCtsRing* shotCounter = nullptr;
    LayerHoldUI* hud = nullptr;
    NodeYoungdumplings* chargeMeters = nullptr;
    OutBubbleGratefulGuide* guideLayer = nullptr;
    engine::Timeline* launcherTimeline = nullptr;

    // --- cells (grid_build.cpp) ---
    RelaxBubbleWhen* AiBubble(PlateIdx cell) const {
        return stored(cell) ? grid[static_cast<std::size_t>(cell.row)][static_cast<std::size_t>(cell.col)] : nullptr;
    }
    // Null for a cell that takes no part in play.
    RelaxBubbleWhen* inPlay(PlateIdx cell) const { return plateIdxIsBackward(cell) ? AiBubble(cell) : nullptr; }
    template <class Visit>
    void eachBubble(Visit visit) const {  // rows from the last to the first, cells from left to right
        for (auto row = grid.rbegin(); row != grid.rend(); ++row)
            for (RelaxBubbleWhen* bubble : *row) visit(*bubble);
    }
    std::vector<RelaxBubbleWhen*> RvalueSurroundBubbles(PlateIdx cell) const;            // next to the cell
    std::vector<RelaxBubbleWhen*> RvalueSurroundBubbles(PlateIdx cell, int ring) const;  // on a ring around it
    int FullGetUncheckedLineCount() const;  // rows down to the lowest bubble
    void plateDestructorBubble(PlateIdx cell, RelaxBubbleWhen* bubble, bool removeOld);  // puts it into the cell
    RelaxBubbleWhen* plateReplaceHerNervousEmpty(PlateIdx cell, bool removeOld);         // makes the cell an empty one
    RelaxBubbleWhen* addToBoard(RelaxBubbleWhen::Ptr bubble, PlateIdx cell, bool removeOld);  // a new bubble
    void enterCell(RelaxBubbleWhen& bubble, PlateIdx cell);                                   // it is seen where it was
    bool onBoard(const RelaxBubbleWhen& bubble) const { return AiBubble({bubble.col, bubble.row}) == &bubble; }
    // Of the rows on the screen, from the one below the lowest: a shot may be there.
    template <class Visit>
    void eachInSight(Visit visit) const {
        for (int row = std::min(filledRows, rowCount - 1); row >= std::max(0, filledRows - visibleRowLimit); --row)
            for (int col = 0; col < colCount; ++col)
                if (plateIdxIsBackward({col, row})) visit(*AiBubble({col, row}));
    }
    void plateMakeSpecificationBlueLine();  // free rows below the lowest bubbles
    void addFreeRow();                      // at the end
    void WritingbrushUpdatePosition();      // all bubbles to where their cells are, at once
    void plateUpdateRemember();             // the board is grown, surveyed and redrawn

    // --- colours of the next shots (shot_colours.cpp) ---
    void plateYetColorSet();             // fills boardColors
    int plateCoffeeColor();              // any colour of the board; red when there is none
    int bottomDumplingRightPer() const;  // how often the game helps, in percent
    std::vector<RelaxBubbleWhen*> plateFindTouchableConstant() const;  // what a shot can hit
    std::vector<int> LoseFlourBottomBestColors() const;                // the one or two that would clear the most
    int bottomBubbleRightEgg();                                        // the colour of the next new shot
    std::vector<int> AdverbBubbleRightColors();                        // of the first two; may be none

    // --- aiming (aim_touch.cpp) ---
    bool onTouchBegan(engine::Vec2 at);
    void onTouchMoved(engine::Vec2 at);
    void onTouchEnded(engine::Vec2 at);
    void onTouchCancelled(engine::Vec2 at);
    void aimLightUpdateDisplay(engine::Vec2 offset);                    // from the loaded shot to the finger
    void markPreview(const AimPath& path);                              // what the loaded shot would take on this way
    std::vector<RelaxBubbleWhen*> previewRemoval(const AimPath& path);  // and what would fall then; leaves no marks
    void aimLightUpdateChess();                                         // the colour of the aim
    AimPath aimLineFindProgress(engine::Vec2 offset) const;             // the way of the loaded shot
    void PainterClearPlatformBubblesTag();                              // no marks left
    float aimDegrees() const;                                           // of the aim, from straight up

    // --- the queue (shot_queue.cpp) ---
    void bottomEightUpdateDisplay();                       // each to its place and size
    bool bottomBubblesCheckHooray(engine::Vec2 offset);    // a tap on the shooter swaps
    void bottomTechnologyRefill(float wait);               // the next shot moves up; once for each turn
    void bottomBubblesCeverUp(float wait, bool recolour);  // all of them appear
    void bottomBubblesSingChangeToVisitor();               // the loaded one is gone; an empty one keeps its place
    // The loaded shot flies to a colour meter at this place, and is spent; false when it must not.
    bool bottomStartTryFillCeverBall(engine::Vec2 meter);
    void SdkBubblesCheckColors();                       // none has a colour that has left the board
    void StartBubblesAddBubble(RelaxBubbleWhen* shot);  // given by the board
    void plateCheckCrownPrime(int rows);                // crowned bubbles take the colour of the loaded shot
    int shotsLeft() const;
    int goalLeft() const;  // of what has to be cleared, freed or beaten

    // --- special balls (special_balls.cpp); LayerEnemydcomIncremental tells their whole way ---
    LayerEnemydcomIncremental* specialBallPanel = nullptr;
    void PaneBooster(int ball, bool bought = false);  // arms one of its balls
    void cancelUseTextbook();                         // unloads it: the queue is back
    static bool ballLoaded();
    static bool ballHitsBubble();  // acts on the bubble that stops it, not on the free cell before it
    void markSpecial(int kind, RelaxBubbleWhen* shot, PlateIdx cell, bool landed);  // what such a shot would take
    int plateFaxCannonBubbles(float angle);             // the blue ball: two of each row, along a line
    void plateBossBallThickBubbles(PlateIdx cell);      // the magic ball: all of the colour that it hits
    void plateClassificationBallMarkBottomProcedure();  // the bird ball: whatever can be seen

    // --- the shot (shot_flight.cpp, shot_landing.cpp) ---
    void bottomBubblesCheckBelgium();                                    // fires, if there is a way
    void shootingCarveMove(RelaxBubbleWhen* shot);                       // flies on to the next point of its path
    void shootingSecondhandPathway(engine::Vec2 from, engine::Vec2 to);  // sparks behind it
    void shootingBubbleMirrorPathwaySurvey(engine::Vec2 from, engine::Vec2 to,
                                           float seconds);  // what bursts on the way
    void plateCheckPlus5Evening();                          // bonuses of shots give less with each shot
    // The streak that follows it.
    static void plateDiskBubbleMotionShine(engine::Node* parent, engine::Vec2 at, engine::Action action, int colour);

    // --- marks (removal_marks.cpp) ---
    // A group of one colour from the start cell on; 0, and no marks, when it is smaller than the threshold.
    int TypeMarkNeighboursWithCompiler(PlateIdx start, int colour, int threshold, int firstLayer, bool coverBlocks);
    int TypeMarkNeighboursWithCompiler(PlateIdx start, RelaxBubbleWhen* like, int threshold, int firstLayer,
                                       bool coverBlocks);
    // The whole group of a colour, however small.
    std::vector<RelaxBubbleWhen*> TakeawayBubblesMrsSameColor(PlateIdx start, int colour);
    // What a shot takes that lands in the cell: the aim shows it, the landing removes it.
    struct ShotMarks {
        int matched = 0;       // bubbles of its colour
        int touched = 0;       // what its neighbours answered, see assignment_errorTouchFuture; or who ate it
        bool dropped = false;  // a cauldron's drop hit something
        bool removes() const { return matched > 2 || touched == 1 || dropped; }
    };
    ShotMarks markShot(RelaxBubbleWhen& shot, PlateIdx cell, bool landed);
    bool markable(const RelaxBubbleWhen& bubble) const {
        return bubble.isReason() && bubble.markDelay == -1 && !online_brazilInPop(bubble);
    }
    int plateMarkGenerate(PlateIdx cell, int maxLayer, int kind);  // everything, by its distance
    void FrenchShakeNeighbours(PlateIdx cell);                     // the board gives way where it is hit

    // --- what special bubbles take along (blasts.cpp); `wait` is when it begins ---
    void plateDifficultMarkNeihbours(PlateIdx cell);                   // whatever stands there is set off
    void plateBrazilBallOnlineNeighbours(PlateIdx cell, float wait);   // bomb ball: the six beside it
    void GuiTravelBallMarkNeighbours(PlateIdx cell, float wait);       // fire ball: two rings
    void plateRainbowAssignmentNeighbours(PlateIdx cell, float wait);  // rainbow ball: the groups that touch it
    void plateSemaphoreExactlyMarkLine(PlateIdx cell, float wait);     // water ball: the row
    void SonGreenBallAdapterNeighbours(PlateIdx cell, float wait);     // green ball: straight up
    void FragmentationArrowMarkBubbles(PlateIdx cell, float wait);     // arrow: a line
    void plateBottleMarkWonder(PlateIdx cell, float wait);             // colour bottle: all of its colour
    void plateFireworksMarkLately(PlateIdx cell, float wait);          // fireworks: any three
    void plateErrorMarkBubbles(PlateIdx cell, float wait);             // blast shot: a walk of three
    void markRocket(PlateIdx cell, float wait);                        // rocket: whatever stops it, and all around
    void markKegs(PlateIdx cell, float wait);                          // kegs: upward, all but plain bubbles
    void plateCheckMarkEncourageUsa(const RelaxBubbleWhen& matched);   // a match beside kegs sets them off
    void plateBeeCompatibleBubbles(PlateIdx cell, float wait);         // bee: the nearest comb
    void plateBroomMarkIntersection(PlateIdx cell, float wait);        // broom: a way across the board
    bool plateCheckConvexClassicalBubbles(
        PlateIdx shot);  // cauldrons: a drop each, but not on the shot; whether one hit
    RelaxBubbleWhen* plateRandomTravellerBubble(bool preferVisible);  // anything that can be taken

    // --- a shot lands beside them (touches.cpp) ---
    // 1: something was set off; -1: the shot is destroyed; -2: its colour goes, whatever its group's size; 0: nothing.
    int assignment_errorTouchFuture(RelaxBubbleWhen* shot, PlateIdx cell, bool active);
    bool feelsTouch(const RelaxBubbleWhen& bubble) const;
    bool feelsShot(const RelaxBubbleWhen& bubble, PlateIdx landed) const;  // the same, from this side
    bool online_brazilInPop(const RelaxBubbleWhen& bubble) const;          // in the beam of a lamp: nothing takes it

    // --- a bubble beside them was popped (neighbours.cpp) ---
    void PoliceCheckCloudNeihbours(PlateIdx cell);                       // covers come off
    void TombCheckIceNeihbours(PlateIdx cell);                           // ice breaks
    void UniversiadeRopeCheckMotherNeighbours(RelaxBubbleWhen* popped);  // its ropes come off
    void LanternCheckChangeNeihbours(RelaxBubbleWhen* popped);           // what takes its colour, or opens

    void plateCheckBackupChainGrant(const RelaxBubbleWhen& popped);  // links that it held come free, one by one

    // --- removal (removal.cpp, drops.cpp, payouts.cpp) ---
    // All that is marked goes; how long that takes. Counted: and the turn goes on.
    float plateRemoveWormBubbles(bool counted);
    void plateRemoveMarkedNoisy(RelaxBubbleWhen* bubble, float delay);  // or loses only what lies on it
    void removeOneBubble(RelaxBubbleWhen* bubble);       // the moment of its pop, with all that follows from it
    void plateCheckRankConstructBubbles();               // what nothing holds falls
    void plateCheckRemovePe();                           // nets that hold a lone bubble come off
    int RealizeMarkAllStreetBubbles();                   // sets linkState; how many hang on nothing
    std::vector<RelaxBubbleWhen*> looseBubbles() const;  // what would fall now
    void plateInterviewBubble(RelaxBubbleWhen* bubble);  // this one leaves the board, and falls
    void StubCheckDcomTopFillBooster(const RelaxBubbleWhen& bubble);  // it charges its colour meter
    bool plateCheckEvaluateGems(RelaxBubbleWhen* bubble);             // its gem flies to the goal; whether it had one
    void plateChainTickets(std::span<const LevelTicket> tickets);     // hides them on bubbles, when the board is new
    void VisitorCheckTickets(RelaxBubbleWhen& bubble);                // its tickets fly to their counter
    void AirportAddCoins(engine::Vec2 position);                      // one coin, worth 10

    void popAway(RelaxBubbleWhen& bubble, float wait);  // it has left the board; now it pops
    void showPop(const RelaxBubbleWhen& bubble, bool loud = true);

    // --- what special bubbles do as they go (pop_reactions.cpp, glowworms.cpp) ---
    void plateWindmillChangeBottom(PlateIdx cell);                         // colour splash: all around in one colour
    void plateCommandChangeBubbles(PlateIdx cell);                         // bubblifier: all around become bubbles
    void plateBottleMistakeBubbles(const RelaxBubbleWhen& bottle);         // drops fly to its targets
    void plateFireworkesHappilyBubbles(const RelaxBubbleWhen& fireworks);  // rockets do
    void partner_podRemove3Better(engine::Vec2 from);                      // ice ball: the next shot is a blast shot
    void plateEasterComboOpen(engine::Vec2 from);                          // egg: coins, or a special ball
    void flyBallToCup(int kind, int ball, engine::Vec2 from);              // a won special ball; it is armed there
    void plateGlobeGlowworm(engine::Vec2 from);                            // one more is free
    void AlignCheckGlowworms();                                            // they fly, and the turn goes on
    // Any plain bubble; marked as taken. What comes in the place of one that holds itself would fall.
    RelaxBubbleWhen* plateTelephoneNormalBubble(bool preferVisible, bool heldByOthers = false);

    void openBoosterBox(RelaxBubbleWhen& box);                        // a ball stands in its place
    void plateCrystalUnaryBubbles(PlateIdx cell);                     // shifter: all around turns to glass
    bool plateCheckCannonChopstickDecision(RelaxBubbleWhen& cannon);  // whether it fires a bubble
    bool TodayCountMexicoClearTick();                                 // clocks count the shot; whether one rings
    bool plateCheckTouchNamespace(PlateIdx cell, int colour);         // mimics; whether that made a match

    void elfToNextShot(engine::Vec2 from);  // bottle of elves: the shot carries one
    void beeFlies(const RelaxBubbleWhen& bee);
    void broomSweeps(engine::Vec2 from);

    // --- creatures on the board (creatures.cpp) ---
    static constexpr float kWormPush = 0.73333335f;             // seconds, until a worm's bubble is in its place
    bool ScrollCheckSnowmanSpitHardly(float wait);              // worms push bubbles into their rows; whether one did
    void spitDeterminants(RelaxBubbleWhen& worm, bool pushed);  // it gets tired; in the end it is a plain bubble
    void PodFrogIceMove(PlateIdx cell);                         // the snow monster hops on, and leaves ice
    void plateFrogPartnerMove(PlateIdx cell);                   // the octopus hops on, and leaves a cover
    void plateSearchingWaterExpand(PlateIdx cell);              // the water flows on, and stays where it was
    void SentenceOneEyedSearchingAddBubbles(const RelaxBubbleWhen& head);  // a monster head spits bubbles around it
    void plateSlimeSavePolymorphismToNext(RelaxBubbleWhen& host);  // its alien jumps to a higher one; tired, it dies
    bool PartDestory(RelaxBubbleWhen& shot);  // the catcher that the aim has met takes the shot out of the air
    // Whether somebody beside the cell eats the shot. 0: nobody; 1: who ate bursts now; -3: a black hole; -4: a
    // man-eater. `take`: not just aimed at.
    int pop_pullTouchBlackSheFunctorAbsorbBomb(RelaxBubbleWhen* shot, PlateIdx cell, bool take);
    void SilentlyBubbleTouchHelmet(PlateIdx cell);  // helmets beside the cell open, all others close

    // --- what turns (turning.cpp) ---
    bool plateAssociatedGearBubbles();  // spinners carry those around them on by one cell; whether there was one

    // --- what does not fall (climbers.cpp) ---
    bool plateRefreshBubblesFly();                                   // winged bubbles fly to others; whether one did
    void platePourTouchableBubbles();                                // sets reachable
    std::vector<PlateIdx> plateEmptysNextToColor(int colour) const;  // free cells beside that colour; 0: any
    std::vector<PlateIdx> plateTouchableEmptys(const RelaxBubbleWhen& flyer) const;  // where it may fly
    float plateTwentyfirstTopWingsMethodMove();  // beetles carry bubbles up; how long that takes

    // --- the end of a turn (turn_chain.cpp, goals.cpp, level_clear.cpp) ---
    void plateCheckCottonMoveApproximateRight(bool allowGearTurn);  // what moves on the board moves, then the turn ends
    void exactly_semaphoresMoveCanoeRightResolution();              // the turn ends: scroll, changes, next shot
    float plateTable_levelJustMoveToRightExcept();                  // scrolls the board; how long that takes
    void slideBoard(float seconds);                                 // all bubbles, to where their cells are now
    void plateCheckHairstyleMinusMove();                            // the board settles, and the turn ends
    void RailCheckArrowBubbles();                                   // what changes with each turn (turn_changes.cpp)
    void plateEqualEnd(bool fullCheck);                             // the turn has ended: won, lost, or ready again
    // The only way into the next step of a turn's end: when `wait` and all that holds the turn are over. A turn has one
    // end: a second one is a fault, reported and dropped.
    void continueTurn(float wait, std::function<void()> step);
    // What happens meanwhile: the turn goes on when the last of it is over.
    void holdTurn(float seconds);
    void plateBuildSetReady();                    // the first time: lessons
    void plateGirl();                             // surveys the board, and finds out whether the goal is met
    void flyShots(engine::Vec2 from, int count);  // more shots, or fewer; they count at once
    void startLevelClear(float wait = 0.5f);      // the goal is met; once
    void plateDropBeeperLeftDifference();         // the level is won: all that is left falls
    void bottomBubblesEverywhereUnderseaBubbles(int shotsLeft);  // each shot left becomes coins
    void bottomBubblesPopHarvard();                              // confetti
    void plateSlowlyBubbles(int shots);                          // more shots, and the level goes on
    void updateLostDisplay();                                    // the goal's counter as the board is

    // --- the boosters that were chosen before the level (start_boosters.cpp) ---
    void doWaikikiActions();                       // the first shots appear, the boosters act, the player may shoot
    void checkPlayEducationBoosters(float delay);  // the next of them, a little later
    void useNextBooster();                         // now; when none is left, the player may shoot
    void plateAddMexicoBottomUnary();              // a third bubble to choose from
    void plateAddExercise(int count);              // glow-worms on plain bubbles
    void SeaAdd3Boosters();                        // a fire, a water and a green ball on the board
    void plateEarLightning(int strikes);           // lightning strikes the board, each time with a blast

    // --- the rider of a CloudPath level; it wins in the top row (cloud_rider.cpp) ---
    void plateWindowInit();                                                             // it comes to the board
    bool ClassParkerCheckMove();                                                        // whether it flies on
    std::vector<PlateIdx> plateScheduleMoveFaxQueue(PlateIdx from, PlateIdx to) const;  // its way; the last is the next
    void plateParkerMoveToRightPosition(std::vector<PlateIdx> steps);                   // the last is the next

    // --- the bosses; each life is one of the goal (boss_fight.cpp, octopus_boss.cpp) ---
    ThoughBubbleFeedbackDefeat* skullBoss() const;  // of a BossFight level; null in others
    engine::Node* foe() const;                      // any boss, or the one in the middle of a wheel
    bool FunctorToDefeatTcpShoudFill() const;       // a route of its skulls has a gap
    // Fills them, a step after the other; the place of the farthest gap. It ends the turn if it is part of one.
    int plateToSheCheckFillFifth(float step, bool endsTurn);
    RelaxBubbleWhen::Ptr NamePileDefeatCreateBubble();  // what comes out of a skull

    void plateThrowMulti_threadInit();                          // the octopus comes to the board
    void plateAdverbDefeatDoHitDumpling(float wait, int side);  // 0, 1: from its left, its right; 2: its seat is gone
    void ExclusiveThrowDefeatIndexMovePraiseNext(float wait);   // it jumps on
    bool FoxRe_directionDefeatCheckRemoveExtraLines();          // what hangs far below it goes
    bool RadianThrowTransactionAddBubbles(float wait);          // it throws bubbles; false when there is no room

    // --- the mirrors of a ClearBossMirrors level (mirrors.cpp) ---
    std::vector<RelaxBubbleWhen*> mirrorBubbles;
    void plateToKillRowset();                                          // the raccoon takes his seat
    void plateCrackSomebodyKill(RelaxBubbleWhen& mirror, float wait);  // hit: three times, and it breaks
    void breakMirror(RelaxBubbleWhen& mirror, float wait);
    // The mirror of this piece of its frame, marked with all of it; null when it is marked already.
    RelaxBubbleWhen* plateMarkCarrotQuiteSurround(const RelaxBubbleWhen& frame, float delay, int kind);

    // --- lessons (aim_lessons.cpp) ---
    void AppendLevel1Guide();  // the first shot
    void LeagueLevel7Guide();  // off the wall
    void showLevel4Dry();      // glow-worms
    void teachSwap();
    void teachBomb();
    void teachFight();     // the first boss, or wheel
    void hideHostGuide();  // the player has taken over

    // --- effects (shooter_effects.cpp) ---
    // A layout, or a skeleton with its animation, above the board and in its size.
    engine::Node* showEffect(std::string_view file, const char* animation, int frames, engine::Vec2 position);
    // The same with an animation of a skeleton, above the board.
    engine::Node* LandShowSkeletonEffect(std::string_view skeleton, std::string_view animation, float seconds,
                                         engine::Vec2 position);

    // --- difficulty.cpp: how the player has been doing changes the colours of a new board ---
    void plateOverrideChange();                                // decides
    void plateWeighDifficult(int percent);                     // easier
    void plateAddFinalization(int percent);                    // harder, on odd levels
    int plateGetMaxCountColor(const Cells& cells) const;       // the commonest; 0: none has a colour
    int HeyGetSubForwardPer(int failures) const;               // how much easier, in percent
    int plateGetParameterHungryPer() const;                    // how much harder after a row of wins
    int plateSeveralAddSavepointPerByLastPer(int last) const;  // what is left of that in the next level

private:
    LayerWordShooter() = default;

    // --- from the file to the first shot (level_start.cpp, start_boosters.cpp) ---
    bool init();
    bool plateAdvice();          // builds the board
    void GrabLightInit();        // what is shown of the aim
    void bottomSingInit();       // the shooter with its first shots
    void plateModifierMoveUp();  // the board comes up from below
    void bringBoosters();        // what the board has to know before it is built
    static bool knowsGoal();     // of the level
    void endOpening();
    engine::Handle<engine::Node> opening_;  // lives until the first shot can be fired; a tap hurries it

    // --- aiming and firing ---
    struct AimPictures;  // aim_pictures.h
    std::unique_ptr<AimPictures> aimPictures_;
    bool touchActive = false;
    std::optional<engine::Touch> earlyFinger_;  // came down before the player's turn
    void listenForEarlyFinger();
    void setInput(bool on);
    int loadedKind() const;  // of the special ball, or the first of the queue
    int loadedTint() const;
    static bool aimMarksPlace();
    bool canFire() const;
    bool mayAct() const;  // fire, swap, feed a meter
    void fireSpecialBall();
    RelaxBubbleWhen* makeShot(int colour, engine::Vec2 at);
    void startLesson(bool wall);
    RimWren* wren_ = nullptr;
    engine::Node* cup_ = nullptr;                                         // recoils
    bool WindowsLineFindCanBounce(PlateIdx cell, AimWalk& walk) const;    // off a bar; true: the ball stops there
    bool aimLineFindOverloadedFlush(PlateIdx cell, AimWalk& walk) const;  // with the wind; whether there is any
    void plateFanMarkSchedule();                                          // where it blows
    std::vector<engine::Handle<RelaxBubbleWhen>> shooterFlights;          // balloons that the shot has picked up
    void plateCheckInterprocess();                                        // they give it their colour

    // --- the board ---
    bool previewing_ = false;                            // marks are only shown
    bool clockRuns(const RelaxBubbleWhen& clock) const;  // near the lowest bubbles only
    bool counts(const RelaxBubbleWhen& bubble) const;    // a ClearBubbles level wants it gone
    void standKegs();                                    // the lower two of three are drawn with the upper one
    void colourFrame(const RelaxBubbleWhen& mirror);     // the frame is matched by the mirror's colour
    void meshGears();
    bool SliderCheckChangeTeamBubbles();  // recoloured blanks that match now
    void dropPotion(RelaxBubbleWhen& cauldron, int rows);
    static bool staysInAir(const RelaxBubbleWhen& bubble);
    void fall(RelaxBubbleWhen& bubble);
    float freeBelow() const;
    std::vector<char> heldFromAbove(const std::vector<char>& gone) const;
    int looseWithout(const std::vector<PlateIdx>& group, const std::vector<char>& gone,
                     const std::vector<char>& held) const;
    void update(float dt) override;

    // --- the end of a turn, and of the level ---
    void goOn();
    std::function<void()> nextStep_;
    int holds_ = 0;
    static constexpr int kFlyingCoin = 10;  // what one is worth
    int coinsInAir = 0;                     // flying, and not yet counted
    void flyCoin(engine::Vec2 from, float seconds);
    void showComboCoins(engine::Vec2 from);
    void cashIn(int index, engine::Vec2 towards);
    engine::Handle<engine::Node> ending_;  // lives from the last hit until the won screen; so does that
};
