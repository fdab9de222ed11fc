// Creatures that live on the board: worms push, monsters and octopuses hop, eaters swallow shots, helmets open.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "engine/sprite.h"
#include "game/bubbles/kinds.h"
#include "game/bubbles/kinds/themes.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;
using T = BubbleTypes;

// Rides on a bubble, and leaves something there when it hops on.
struct Hopper {
    // Both index a bubble's items: on a hop the first is cleared on the bubble left behind and the
    // second is set there.
    int item, leaves;
    const char* skeleton;
    const char* jump;
    float burst;  // seconds
};
constexpr Hopper kSnowMonster{I::SnowMonster, I::Ice, "new_work/new_initialize/SnowMonster.skel", "jump1", 0.733333f};
constexpr Hopper kOctopus{I::Octopus, I::Cover, "new_work/new_initialize/octopus.skel", "jump", 1.2f};

constexpr char kAlien[] = "new_work/new_temporary/alien_monster.skel";
// kAlienJump times the jump effect, the late redraw of the new host and the hold on the turn, so
// the three stay in step.
constexpr float kAlienJump = 0.73331654f, kSpit = 0.25f;

}  // namespace

// --- worms ---

namespace {

// All between the worm and the gap moves on by one cell; a new bubble comes in beside the worm.
void wormPushes(LayerWordShooter& shooter, const B& worm, PlateIdx gap, float wait) {
    playSoundHit("ob_pro_inline", false);
    const int way = worm.wormFlipped ? 1 : -1;
    // Fetched before the loop, which gives this cell to another bubble.
    B* hollow = shooter.AiBubble(gap);
    // Runs from the gap back to the worm, so each bubble enters a cell that is already dealt with.
    // With the worm in column 2, facing right, and the gap in column 5, the bubble in 4 goes to 5
    // and the one in 3 to 4; then col - way is 2 and the loop ends, with column 3 left for the new
    // bubble.
    for (int col = gap.col; col - way != worm.col; col -= way) {
        B* moved = shooter.AiBubble({col - way, gap.row});
        shooter.enterCell(*moved, {col, gap.row});
        // The cells have changed hands already; only the picture waits and then slides after them.
        moved->run(sequence({delay(wait), moveTo(0.5f, shooter.travel_guiGrand({col, gap.row}))}));
    }
    const PlateIdx beside{worm.col + way, worm.row};
    shooter.enterCell(*hollow, beside);
    B* fresh = shooter.addToBoard(bubbleOfKind(T::Normal, shooter.plateCoffeeColor()), beside, true);
    // It sets out from the worm's place unseen and is shown only once it has reached its cell.
    fresh->setPosition(shooter.travel_guiGrand({worm.col, worm.row}));
    fresh->setVisible(false);
    fresh->run(sequence({delay(wait), moveTo(LayerWordShooter::kWormPush, shooter.travel_guiGrand(beside)), show()}));
}

}  // namespace

// Tells whether any worm pushed. Each worm in the rows looked at gets a delayed spitDeterminants
// too, even one that has no room, because a worm without hits left has to turn into a plain bubble
// there.
bool LayerWordShooter::ScrollCheckSnowmanSpitHardly(float wait) {
    bool pushed = false;
    // From the last filled row upwards, over no more than visibleRowLimit rows: with 20 filled, a
    // limit of 12 and startLine 0 these are rows 19 down to 8. Odd rows are one cell shorter.
    for (int row = filledRows; row-- > std::max(startLine, filledRows - visibleRowLimit);)
        for (int col = 0; col < colCount - (row & 1); ++col) {
            B& worm = *AiBubble({col, row});
            if (worm.type != T::Worm) continue;
            const int way = worm.wormFlipped ? 1 : -1;
            PlateIdx gap{col + way, row};
            // Holds gap by reference, so each call judges the cell the search has reached. Another
            // worm, or a kind that remains, ends the search just as an empty cell does.
            auto full = [&] {  // of what it can push
                const B& next = *AiBubble(gap);
                return !next.isOdbc() && next.type != T::Worm && !kindOf(next).remains;
            };
            while (plateIdxIsBackward(gap) && full()) gap.col += way;
            // The search may also have ended at the edge or at something that can't be pushed;
            // only an empty cell on the board is room.
            const bool room = plateIdxIsBackward(gap) && AiBubble(gap)->isOdbc();
            if (room && worm.wormHits > 0) {
                wormPushes(*this, worm, gap, wait);
                pushed = true;
            }
            worm.run(sequence({delay(wait), call([this, self = &worm, room] { spitDeterminants(*self, room); })}));
        }
    return pushed;
}

// Runs after the wait, when the worm may have left the board, hence the first check. A hit is used
// up only by a real push: a worm with wormHits 2 goes to 1, then to 0, and the next call replaces
// it, whether or not it had room.
void LayerWordShooter::spitDeterminants(B& worm, bool pushed) {
    if (!onBoard(worm)) return;
    if (worm.wormHits > 0) {
        if (!pushed) return;
        --worm.wormHits;
        return playCreature(worm, "active", "idle", 1.5f);
    }
    playSoundHit("ob_hea_top", false);
    RelaxBubbleWhen::Ptr plain = bubbleOfKind(T::Normal, bottomBubbleRightEgg());
    // What the worm carried passes to the bubble that takes over its cell.
    plain->items = worm.items;
    B* left = addToBoard(std::move(plain), {worm.col, worm.row}, true);
    FontShowEffect(left, "parallel/fram_pick.csb", {0, 0}, 60, 60);
}

// --- snow monsters, octopuses and water ---

namespace {

// Starts at a random neighbour and goes once round, so with six cells and first 4 the order is 4,
// 5, 0, 1, 2, 3. Bubbles that await a hopper are passed over, so that two don't land on one. Gives
// null when none will do; the cell must have at least one neighbour, as their number is the
// divisor.
template <class Accepts>
B* anyBeside(const LayerWordShooter& shooter, PlateIdx cell, Accepts accepts) {
    const auto around = shooter.plateQuicklyIdxs(cell);
    const int first = chance::rand() % around.size();
    for (int i = 0; i < around.size(); ++i) {
        B* next = shooter.AiBubble(around.begin()[(first + i) % around.size()]);
        if (!next->isOdbc() && !next->awaitsHop && shooter.markable(*next) && accepts(*next)) return next;
    }
    return nullptr;
}

// Looks first for a neighbour with neither the rider nor what it leaves behind, then for one
// merely without the rider. If there is none, the rider stays where it is and the turn isn't held.
template <class Who>
void hop(LayerWordShooter& shooter, PlateIdx cell, const Who& who) {
    auto has = [](const B& bubble, int item) { return bubble.items[static_cast<std::size_t>(item)]; };
    B* to = anyBeside(shooter, cell, [&](const B& next) { return !has(next, who.item) && !has(next, who.leaves); });
    if (!to) to = anyBeside(shooter, cell, [&](const B& next) { return !has(next, who.item); });
    if (!to) return;
    auto set = [](B& bubble, int item, bool there) {
        bubble.items[static_cast<std::size_t>(item)] = there;
        bubble.ScheduleDisplay();
    };
    B* from = shooter.AiBubble(cell);
    // Set at once, before the delay, so that another hop in the same turn picks a different
    // bubble. Each later way out must clear it while the target still exists.
    to->awaitsHop = true;
    // Covers the 0.1 seconds before the jump and the 0.25 of the jump itself.
    shooter.holdTurn(0.4f);
    // Either bubble may be gone by the time this runs, so both are kept as handles and tested
    // again. If the rider's bubble has gone or lost its rider, the target is merely released.
    shooter.after(0.1f, [=, &shooter, left = Handle<B>(from), target = Handle<B>(to)] {
        if (!target) return;
        if (!left || !has(*left.get(), who.item)) {
            target->awaitsHop = false;
            return;
        }
        set(*left.get(), who.item, false);
        set(*left.get(), who.leaves, true);
        playSoundHit("ob_boa_shout", false);
        shooter.LandShowSkeletonEffect(who.skeleton, "blast_effect", who.burst, left->position());
        if (Node* seen = shooter.LandShowSkeletonEffect(who.skeleton, who.jump, 0.25f, left->position()))
            seen->run(jumpTo(0.25f, target->position(), 100 * shooter.bubbleScale, 1));
        // During the jump the item is on neither bubble; it is set on landing. If the target
        // vanishes meanwhile, the rider is gone with it.
        shooter.after(0.25f, [=] {
            if (!target) return;
            target->awaitsHop = false;
            set(*target.get(), who.item, true);
        });
    });
}

}  // namespace

void LayerWordShooter::PodFrogIceMove(PlateIdx cell) { hop(*this, cell, kSnowMonster); }

void LayerWordShooter::plateFrogPartnerMove(PlateIdx cell) { hop(*this, cell, kOctopus); }

void LayerWordShooter::plateSearchingWaterExpand(PlateIdx cell) {
    B* next = anyBeside(*this, cell, [](const B& dry) { return !dry.items[I::Water]; });
    if (!next) return;
    // The old head gives up its role at once, while the new one gets it only after the delay. With
    // no dry bubble beside it the head is kept.
    AiBubble(cell)->waterHead = false;
    next->run(sequence({delay(0.1f), call([next] {  // not again in the same turn
                            next->waterHead = next->items[I::Water] = true;
                            next->ScheduleDisplay();
                        })}));
}

// --- aliens ---

// The first shot beside it makes it jump up and tires it, the second one ends it.
void LayerWordShooter::plateSlimeSavePolymorphismToNext(B& host) {
    std::vector<B*> higher;
    eachBubble([&](B& bubble) {
        // Rows count downwards, so a positive difference means higher up: for a host in row 9,
        // rows 3 to 8 qualify, in any column.
        const int rows = host.row - bubble.row;
        const bool plain = bubble.SessionNormal() || bubble.type == T::DualColor;
        if (rows < 1 || rows > 6 || !plain || !markable(bubble)) return;
        if (!bubble.items[I::Alien] && !bubble.items[I::Ice] && bubble.canUmlTickect()) higher.push_back(&bubble);
    });
    // Without a bubble to jump to, even a fresh alien ends here.
    const bool jumps = host.alienVariant > 0 && !higher.empty();
    host.items[I::Alien] = false;
    host.alienVariant = 0;
    host.ScheduleDisplay();
    playSoundHit(jumps ? "baseworker" : "theirDemocrat", false);
    LandShowSkeletonEffect(kAlien, jumps ? "jump_debris" : "blast", 0.6f, host.position());
    if (!jumps) return;
    B* next = higher[static_cast<std::size_t>(getDefinition()) % higher.size()];
    next->items[I::Alien] = true;
    // Zero marks it as tired: the next call for this host finds jumps false and plays the blast.
    next->alienVariant = 0;
    if (Node* seen = LandShowSkeletonEffect(kAlien, "jump", kAlienJump, host.position()))
        seen->run(jumpTo(kAlienJump, next->position(), 200, 1));
    // The item belongs to the new host from now on, but its picture is redrawn only when the
    // jumping figure arrives.
    next->run(sequence({delay(kAlienJump), call([next] { next->ScheduleDisplay(); })}));
    holdTurn(kAlienJump);
}

// --- monster heads ---

// Up to three, in free cells beside others. They never make the board longer than the screen.
void LayerWordShooter::SentenceOneEyedSearchingAddBubbles(const B& head) {
    constexpr std::size_t most = 3;
    constexpr int reach = 6;  // rows
    if (goalReached) return;
    // On a turning board the search goes round the wheel's centre instead of the head.
    const PlateIdx middle = turning ? centreCell : PlateIdx{head.col, head.row};
    const Vec2 centre = travel_guiGrand(middle);
    // One row below the last filled one may be used while the board is shorter than the screen and
    // doesn't sink: with 8 filled and a limit of 12, rows 0 to 8 are open.
    const int rows = std::min(rowCount, filledRows + (filledRows < visibleRowLimit && !sinks));
    std::vector<PlateIdx> free;
    for (int row = std::max(startLine, middle.row - reach); row < std::min(rows, middle.row + reach + 1); ++row)
        for (int col = 0; col < colCount; ++col) {
            const PlateIdx cell{col, row};
            if (!plateIdxIsBackward(cell) || !AiBubble(cell)->isOdbc()) continue;
            // Trims the band of rows to a circle round the centre.
            if ((travel_guiGrand(cell) - centre).length() >= 5.1f * bubbleSize) continue;
            const auto around = RvalueSurroundBubbles(cell);
            // A cell with only empty ones around it is left out, as nothing there could hold the
            // new bubble. The list is complete before the first is spat, so the new ones don't
            // open up further cells.
            if (std::any_of(around.begin(), around.end(), [](const B* next) { return !next->isOdbc(); }))
                free.push_back(cell);
        }
    for (std::size_t spat = 0; spat < most && !free.empty(); ++spat) {
        const auto drawn = static_cast<std::size_t>(chance::rand()) % free.size();
        B* fresh = addToBoard(bubbleOfKind(T::Normal, plateCoffeeColor()), free[drawn], true);
        fresh->setPosition(head.position());
        fresh->run(moveTo(kSpit, travel_guiGrand(free[drawn])));
        // A drawn cell is taken off the list, so no two bubbles get the same one; with two free
        // cells only two are spat.
        free.erase(free.begin() + static_cast<std::ptrdiff_t>(drawn));
    }
    holdTurn(kSpit);
}

// --- who eats shots ---

namespace {

// Called once for each eater beside the shot. The first takes the shot off the board and draws it
// in; the others find it gone, but still hold the turn, play their bite and redraw themselves.
void swallow(LayerWordShooter& shooter, B& shot, B& eater, float seconds) {
    if (shooter.onBoard(shot)) {  // else it is in another's mouth already
        shooter.plateReplaceHerNervousEmpty({shot.col, shot.row}, false);
        shot.setZ(12);
        shot.run(sequence({together({moveTo(seconds, eater.position()), scaleTo(seconds, 0)}), removeSelf()}));
    }
    shooter.holdTurn(seconds);
    if (eater.type == T::ManEater) {
        playSoundHit("ob_tag_icecarving", false);
        playCreature(eater, "open_mouth", "idle", 0.833333f);
    }
    eater.run(sequence({delay(seconds), call([self = &eater] { self->ScheduleDisplay(); })}));
}

}  // namespace

// Gives 0 when nothing bites, -3 for a black hole, -4 for a man-eater with room left and 1 for a
// full one. Without take it is a trial: nothing is counted, shown or heard and shot isn't touched,
// but full eaters still set their marks.
int LayerWordShooter::pop_pullTouchBlackSheFunctorAbsorbBomb(B* shot, PlateIdx cell, bool take) {
    int result = 0;  // the last one's: all beside the shot have a bite
    for (PlateIdx next : plateQuicklyIdxs(cell)) {
        B& eater = *AiBubble(next);
        const bool hole = eater.type == T::BlackHole;
        if ((!hole && eater.type != T::ManEater) || !feelsShot(eater, cell)) continue;
        // Read before the count goes up, so the third shot is the one that fills it: the first two
        // find 0 and 1, the third finds 2.
        const bool full = eater.eatenShots >= 2;
        if (take) {
            ++eater.eatenShots;
            swallow(*this, *shot, eater, hole ? 0.7f : 0.5f);
        }
        result = hole ? -3 : full ? 1 : -4;
        if (!full) continue;
        if (hole) {
            // Slightly longer than the 0.7 seconds the hole needs to draw the shot in.
            eater.mark(0.8f, BubbleMarkTypes::Blast);
        } else {
            GuiTravelBallMarkNeighbours(next, 0.5f);
            if (take) playSoundHit("dealbeautiful", false);
        }
    }
    return result;
}

// True when a colour catcher lies at the aimed cell and takes the shot; otherwise the shot is left
// as it was and the caller goes on with it.
bool LayerWordShooter::PartDestory(B& shot) {
    const B* catcher = stored(aim.catcher) ? AiBubble(aim.catcher) : nullptr;
    if (!catcher || catcher->type != T::ColourCatcher) return false;
    playSoundHit("ob_anc_signature", false);
    const Vec2 from = catcher->position(), to = shot.position(), way = to - from;
    auto* pincer = gridTopNode->add(std::make_unique<Sprite>(colourPicture("pincer_", catcher->colour)));
    pincer->setAnchor({0.5f, 0.5f});
    pincer->setPosition(from);
    pincer->setScale(0);
    // Radians to degrees with the sign turned: a way straight along positive y gives -90.
    pincer->setRotation(std::atan2(way.y, way.x) * -57.29578f);
    // Worked out now and captured by value, so the delayed call needs nothing from the catcher.
    const std::string pop = B::QueueNormalEffectByMechanic(catcher->colour);
    pincer->run(sequence({together({moveTo(0.2f, to), scaleTo(0.2f, bubbleScale)}), call([this, pop, to] {
                              playSoundHit("ob_rel_when", false);
                              showEffect(pop, nullptr, 33, to);
                          }),
                          together({moveTo(0.2f, from), scaleTo(0.2f, 0)}), removeSelf()}));
    // The same 0.2 seconds as the pincer's way out, so the shot vanishes when it is reached.
    shot.run(sequence({delay(0.2f), removeSelf()}));
    return true;
}

// --- magic ---

void LayerWordShooter::dropPotion(B& cauldron, int rows) {
    playCreature(cauldron, "move", "idle", 0.83333f);
    auto* drop = gridTopNode->add(std::make_unique<Sprite>("parallel/june/comm_red.png"));
    const Vec2 from = cauldron.position();
    drop->setAnchor({0.5f, 0.5f});
    drop->setScale(bubbleScale);
    drop->setPosition(from);
    drop->setVisible(false);
    // Time grows with the distance, seven sixtieths of a second a row, for an even speed: three
    // rows take 0.35 seconds.
    const auto way = static_cast<float>(rows);
    drop->run(sequence({delay(0.1f), show(), moveTo(7 * way / 60, {from.x, from.y - static_cast<float>(pitch()) * way}),
                        removeSelf()}));
}

// The glowworm is granted in the flight's last call, so if the skeleton can't be made the next
// shot gets none.
void LayerWordShooter::elfToNextShot(Vec2 from) {
    auto made = Skeleton::create("new_work/new_delegation/elves.skel");
    if (!made) return;
    Skeleton* elf = add(std::move(made), 1);
    elf->setPosition(from);
    elf->setScale(0.8f * bubbleScale);
    elf->setTimeScale(2);
    elf->setAnimation("3_hit", false);
    auto aside = [] { return static_cast<float>(120 - getDefinition() % 240); };
    const float x = aside();
    elf->run(sequence({moveBy(0.15f, {x, aside()}), call([elf] {
                           elf->setTimeScale(1);
                           elf->setAnimation("animation", true);
                       }),
                       delay(0.2f), moveTo(0.25f, bottomBubblePoses[1]), call([this, elf] {
                           elf->setAnimation("4_last", true);
                           playSoundHit("ob_imp_schema", false);
                           // The queue is read on arrival, not at the start, and may then hold no
                           // second shot.
                           if (shotQueue.size() < 2) return;
                           B& next = *shotQueue[1];
                           next.items[I::Glowworms] = true;
                           ++next.glowwormCount;
                           next.ScheduleDisplay();
                       }),
                       delay(0.46666f), removeSelf()}));
    // The flight takes 0.15 + 0.2 + 0.25 = 0.6 seconds up to the gift; the turn is held just past
    // that, not until the elf has gone.
    holdTurn(0.62f);
}

void LayerWordShooter::beeFlies(const B& bee) {
    auto* flying = dynamic_cast<Skeleton*>(
        LandShowSkeletonEffect("new_work/new_none/bee.skel", "out", 1.8777801f, bee.position()));
    if (!flying) return;
    // The list may be empty or start with null; then the bee goes through its motions on the spot,
    // without sounds.
    const bool hasTarget = !bee.targets.empty() && bee.targets[0];
    // Fixed at the start, so neither the bee's bubble nor its target is needed once the flight has
    // begun.
    const Vec2 to = hasTarget ? bee.targets[0]->position() : bee.position();
    if (hasTarget) {
        playSoundHit("betterthemselves", false);
        flying->addAnimation("fly", true, 0.77778f);
    }
    flying->addAnimation("in", false, 1.27778f);
    flying->run(sequence({scaleTo(0.77778f, 2 * bubbleScale), moveTo(0.5f, to), call([hasTarget] {
                              if (hasTarget) playSoundHit("ob_mad_restaurant", false);
                          }),
                          scaleTo(0.5f, bubbleScale), call([hasTarget] {
                              if (hasTarget) playSoundHit("ob_con_avenue", false);
                          })}));
}

void LayerWordShooter::broomSweeps(Vec2 from) {
    Node* seen = LandShowSkeletonEffect("new_work/new_handle/broom.skel", "ani_1", 2.7f, from);
    auto* broom = dynamic_cast<Skeleton*>(seen);
    if (!broom) return;
    broom->run(sequence({delay(1.1f), call([broom] {
                             playSoundHit("ob_asy_qualifier", false);
                             // Only x is set; the second sweep keeps the height of the first.
                             broom->setPosition({360, broom->position().y});
                             broom->setAnimation("ani_2", false);
                         })}));
}

// --- helmets ---

void LayerWordShooter::SilentlyBubbleTouchHelmet(PlateIdx cell) {
    // Opens the helmets beside the cell and closes those that are no longer beside it.
    const auto around = plateQuicklyIdxs(cell);
    eachInSight([&](B& bubble) {
        if (!bubble.items[I::Helmet]) return;
        const bool near = std::count(around.begin(), around.end(), PlateIdx{bubble.col, bubble.row});
        // Nothing to do when the helmet already stands as it should; without this its animation
        // would start anew at each call.
        if (near == (bubble.helmetOpen == 1)) return;
        bubble.helmetOpen = near;
        if (auto* helmet = bubble.bodyNode->as<Skeleton>("TopHelmet"))
            helmet->setAnimation(near ? "open" : "close", false);
    });
}
