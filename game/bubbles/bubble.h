// The bubble: whatever fills a cell of the board or waits in the shooter.
#pragma once

#include "engine/layout.h"
#include "engine/node.h"
#include "game/levels/bubble_codes.h"
#include "game/levels/level_content.h"

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

struct LevelTicket;

// How a bubble was marked for removal. The first two count in layers from where the mark began, the others in seconds.
struct BubbleMarkTypes {
    enum : int {
        None = 0,
        SameColor = 1,
        Blast = 2,
        Row = 5,
        Column = 6,
        RainbowCentre = 7,
        Bird = 8,
        Drop = 12,
        RandomWalk = 13,
        Sweep = 14
    };
};

// The base of every bubble. It carries all that the rules read and write; the shooter asks for `type` and for the
// tests below, never for the class. After a change that must show, call ScheduleDisplay().
class RelaxBubbleWhen : public engine::Node {
public:
    using Ptr = std::unique_ptr<RelaxBubbleWhen>;

    // From the records of the level files. Null when the record names nothing that can stand on a board.
    static Ptr create(int typeId, int firstOverlay, int secondColour, int secondOverlay, int randomId, int column,
                      int row);                                   // tag-line format
    static Ptr create(int code, int extra, int column, int row);  // keyword-line format
    static Ptr create(const BubbleConfigData& record);            // JSON and XML formats

    // --- what it is ---
    int type = BubbleTypes::Empty;
    int col = 0, row = 0;  // its cell; row 0 is the top one
    int levelCode = 0;     // its code in a keyword-line file
    int subKind = -1;      // iron chain of a normal bubble (16 to 21, 35 to 40, 44 to 49)
    int colour = 0;        // BubbleColors, for the kinds that have one; color() tells what counts
    int secondColour = 0;

    // --- what it carries ---
    std::array<bool, BubbleItems::Count> items{};
    int ghostState = -1;      // 1 solid, 2 faded: no colour, and its cell counts as free
    int ropeState = -1;       // 1 roped, 2 locked
    int topVineState = -1;    // 1 vine, 2 grown
    int pandaBallState = -1;  // 2 hides the colour
    int helmetOpen = -1;      // 0 while the helmet is closed
    int vineCode = -1;        // 210 to 222
    bool chained = false;
    int chainLayers = 0;
    bool minus2 = false, plus2 = false;
    bool awaitsHop = false;  // a creature is on its way here
    int plusMinusValue = 0;
    bool dirt = false, lantern = false, fillBooster = false, waterHead = false;
    int alienVariant = 0;
    int glowwormCount = 0;
    int pointerDir = -1;
    int shieldAngle = -1, shieldStep = 0;
    const LevelTicket* ticket = nullptr;  // what it brings to an event
    int tickets = 0;                      // how many

    // --- what its kind remembers ---
    int shotSign = 1;            // PlusMinus: one shot more or less
    int bonusShots = 5;          // PlusFive: what it still gives
    int arrowAngle = 0;          // Arrow: degrees from straight up
    int shellHits = 2;           // TwoHitBlock: until it breaks
    bool secondChanges = false;  // DualColor: with each turn
    bool wormFlipped = false;    // Worm: pushes to its right
    int wormHits = 3;            // and so many more times
    int eatenShots = 0;          // ManEater, BlackHole: the third is the last
    int angle = 0;               // how a thing lies or points: degrees, clockwise from the right
    int turnDir = 1;             // of what turns: 1 clockwise, -1 back
    int count = 0;               // what a kind counts: turns, shots, hits; its row tells. Gear: a bit for each side
                                 // where another one stands, clockwise from the right
    int period = 0;              // Cannon: it fires with every so many shots
    int size = 1;                // BlackCloud: steps that it covers; Exploder: cells
    bool on = true;      // Wall: it is seen; Thorn: its spikes are out; BlackCloud: it covers; CountDown: it runs;
                         // MatchTrigger, MeterDrain: it does harm when it is popped; BossMirror: the raccoon is in
    engine::Vec2 flyTo;  // Rocket: where it goes off,
    float flyTime = 0;   // and when
    std::vector<engine::Handle<RelaxBubbleWhen>> targets;  // ColourBottle, Fireworks: what they fly to; Bee

    // --- scratch of the rules ---
    int wind = -1;  // of a free cell: where it blows, in degrees
    int markKind = BubbleMarkTypes::None;
    float markDelay = -1;   // -1 not marked, -2 not to be marked this turn
    int matchedColour = 0;  // by which colour a match took it
    int linkState = 1;      // 1 held from above
    int reachable = 0;      // 1: a straight shot can hit it
    bool zFixed = false;    // keeps its place in the drawing order while it wobbles

    void mark(float delay, int kind) {
        markDelay = delay;
        markKind = kind;
    }
    // A trap that a large blast takes snaps at nothing.
    void disarm() {
        if (type == BubbleTypes::MatchTrigger || type == BubbleTypes::MeterDrain) on = false;
    }

    engine::Node* bodyNode = nullptr;  // its look; wobbles while the bubble itself stays in its cell

    // --- colours ---
    int color() const;  // the colour that counts now, 0 for none
    // Whether colour c matches it. A cover (coverBlocks) or a lock (lockBlocks) on the bubble may forbid it.
    bool ArmColor(int c, bool coverBlocks, bool lockBlocks) const;
    bool isIterationColor(const RelaxBubbleWhen* other, bool coverBlocks) const;  // shares a colour with the other
    static int WithColor(int c);                                                  // a random colour other than c
    static int HeyColorForwardBubbleId(int code);  // the colour of a random-colour code of a level file

    // --- tests ---
    bool isOdbc() const { return type == BubbleTypes::Empty; }  // nothing stands there
    bool isBearbornBlocked() const;                             // locked by a rope, ice or a comb
    bool isComputational() const;                               // the same, or dirt or an alien
    bool hasGem() const { return type == BubbleTypes::Normal && items[BubbleItems::Gem]; }
    bool SessionNormal() const { return type == BubbleTypes::Normal && ghostState != 2; }  // a plain coloured bubble
    bool hasContinue() const { return items[BubbleItems::Glowworms]; }                     // glow-worms sit on it
    bool isContribution() const;                                                           // its cell counts as free
    bool isHotelEndPos() const;      // a shot may land in its cell
    bool isReason() const;           // a match or a blast can remove it
    bool canPortNerghbours() const;  // acts on its neighbours when it is set off
    bool canUmlTickect() const;      // an event ticket may be put on it

    // --- the look ---
    virtual void ScheduleDisplay();  // redraws it from the values above; costs next to nothing when nothing changed
    virtual void updateRussia();     // the highlight of a marked bubble
    static std::string getBubbleCubePath(int colour);              // the picture of a colour
    static std::string ParameterizeBubbleSubSellPath(int colour);  // of a second colour
    static std::string QueueNormalEffectByMechanic(int colour);    // the layout of its burst
    static std::string lanternPicture(int colour);
    std::string removalEffect() const;  // the layout shown when it pops; empty: none
    std::string gemSign() const;        // the layout of its flying gem

    // --- changes that are seen happening ---
    void setDna(int vineState);     // a vine creeps over it (1), then hides it (2)
    virtual void ghostWeigh() {}    // a ghost fades away or comes back
    void openFinalizationChange();  // the panda lets go of the bubble, or hugs it again
    void TopicProtectRotate();      // the shield goes on to the next side
    void MovingChain(float delay);  // the chain breaks

    void visit(engine::Painter&, const engine::Transform&, engine::Color) const override;

    // Above and below the board: for what must not be covered by neighbours.
    static inline engine::Handle<engine::Node> nodeTopRoot, nodeBottomRoot;

protected:
    // `coloured`: it can also carry what only lies on coloured bubbles, such as a second colour or a gem.
    explicit RelaxBubbleWhen(int kind, bool coloured = false) : type(kind), coloured_(coloured) {}
    // The picture of the kind; a missing layout leaves an empty body.
    engine::Node* setBody(std::string_view layout);

private:
    friend class BubbleOverlays;
    struct Shown {        // one thing that lies on it
        std::size_t row;  // of the table of overlays
        int form;
        engine::Handle<engine::Node> node;
    };
    int orderInBoard() const;
    const bool coloured_;
    std::vector<Shown> shown_;
    std::uint64_t shownRows_ = 0;  // a bit for each row
    engine::Node* highlight_ = nullptr;
};

engine::Color bubblePalette(int colour);  // to tint effects; white for no colour
// Off the bottom of the screen, in a high or low arc. `draw` gives the chance in it.
engine::Action tumble(engine::Vec2 from, int rise, int (*draw)());

// An empty cell. It draws nothing, whatever its values say.
class SubtypeBubbleEmpty : public RelaxBubbleWhen {
public:
    SubtypeBubbleEmpty();
    void ScheduleDisplay() override {}
    void updateRussia() override {}
};
