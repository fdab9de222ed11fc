// Taking marked bubbles off the board. Their cells are free at once; the bubbles themselves stay on the screen until
// their turn to pop has come, so that a match ripples outward.
#include "game/shooter/shooter.h"

#include "engine/chance.h"
#include "game/bubbles/kinds.h"
#include "game/level_flow/hud.h"
#include "game/levels/current_level.h"
#include "game/offers/adventure.h"
#include "game/shell/sound.h"
#include "game/shooter/octopus_boss.h"
#include "game/shooter/rim_wren.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace {

using I = BubbleItems;

// The unit of markDelay hangs on this: for these two kinds it counts layers and is scaled by the
// step of the wave; for the other kinds it is a delay in seconds already.
bool inLayers(const RelaxBubbleWhen& bubble) {
    return bubble.markKind == BubbleMarkTypes::None || bubble.markKind == BubbleMarkTypes::SameColor;
}

// What may lie over a bubble and is taken first; the bubble itself stays. In the order in which they go.
struct Peel {
    bool (*there)(const RelaxBubbleWhen&);
    void (*take)(RelaxBubbleWhen&);
    const char* sound;
    bool quietAtOnce;                // no sound without a delay: the removal has played it for all
    const char* effect = nullptr;    // a layout, or
    const char* skeleton = nullptr;  // a skeleton's animation
};

template <int Item>
constexpr Peel itemPeel(const char* sound, bool quiet, const char* skeleton = nullptr) {
    return {[](const RelaxBubbleWhen& b) { return b.items[Item]; },
            [](RelaxBubbleWhen& b) { b.items[Item] = false; },
            sound,
            quiet,
            nullptr,
            skeleton};
}

// One removal takes one entry, the first whose `there` holds: a bubble with two chain layers and
// water needs two hits for the chains and a third for the water before it can go itself.
constexpr Peel kPeels[] = {
    {[](const RelaxBubbleWhen& b) { return b.chainLayers >= 1; }, [](RelaxBubbleWhen& b) { --b.chainLayers; },
     "ob_tor_operator", true},
    itemPeel<I::Water>("ob_man_costume", true),
    itemPeel<I::RainbowSlime>(nullptr, false),
    {[](const RelaxBubbleWhen& b) { return b.dirt; }, [](RelaxBubbleWhen& b) { b.dirt = false; }, nullptr, false},
    itemPeel<I::BeeCellA>(nullptr, false, "blast"),
    itemPeel<I::BeeCellB>("ob_thi_nose", false, "blast_dark"),
    {[](const RelaxBubbleWhen& b) { return b.ropeState == 2; }, [](RelaxBubbleWhen& b) { b.ropeState = 1; },
     "ob_eve_dump", false, "parallel/fram_happily.csb"},
};

// Who sat on a bubble leaves at once, before the bubble pops.
struct Passenger {
    int item;
    const char* sound;
    const char* skeleton;
    const char* animation;
    float seconds;
    bool tumbles;  // off the bottom of the screen
};
constexpr Passenger kPassengers[] = {
    {I::SnowMonster, nullptr, "new_work/new_initialize/SnowMonster.skel", "snow_monster", 2, true},
    {I::Octopus, nullptr, "new_work/new_initialize/octopus.skel", "octopus", 2, true},
    {I::Alien, "theirDemocrat", "new_work/new_temporary/alien_monster.skel", "blast", 0.6f, false},
    {I::Helmet, "ob_abs_temporary", "new_work/new_classify/casque.skel", "blast1", 0.5f, false},
};

// Seconds until the wave of a water ball has passed a column.
float waveAt(int column) { return static_cast<float>(std::abs(column - 5) + 1) * 1.5111111f / 6; }

void sendPassengersAway(LayerWordShooter& shooter, RelaxBubbleWhen& bubble) {
    for (const Passenger& one : kPassengers) {
        if (!bubble.items[static_cast<std::size_t>(one.item)]) continue;
        bubble.items[static_cast<std::size_t>(one.item)] = false;
        bubble.ScheduleDisplay();
        if (one.sound) playSoundHit(one.sound, false);
        Node* leaving = shooter.LandShowSkeletonEffect(one.skeleton, one.animation, one.seconds, bubble.position());
        if (leaving && one.tumbles) leaving->run(tumble(bubble.position(), 50, getDefinition));
    }
    if (!bubble.items[I::Beetles]) return;
    playSoundHit("ob_abs_temporary", false);
    if (Node* beetles =
            ShooterEffects::FontShowEffect(shooter.gridTopNode, "parallel/fram_airport.csb", bubble.position(), 33, 60))
        beetles->setScale(shooter.bubbleScale);
}

}  // namespace

// Takes the marked bubbles off and returns the seconds until the last of them has finished. It
// walks the board twice: the first walk drops the marks of kinds that remain and runs the
// `targets` hooks, the second gathers what is marked by then. With `counted` false it stops after
// the removal and its sounds, leaving out combo, coins and the continuation of the turn.
float LayerWordShooter::plateRemoveWormBubbles(bool counted) {
    std::vector<RelaxBubbleWhen*> marked;
    int deepest = 0;
    bool chain = false, water = false, layers = false;
    Vec2 heart;  // where the match begins
    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (kindOf(bubble).remains) bubble.mark(-1, BubbleMarkTypes::None);  // hit, but not taken
        if (bubble.markDelay < 0) return;
        if (auto targets = kindOf(bubble).targets) targets(*this, bubble);
    });
    eachBubble([&](RelaxBubbleWhen& bubble) {
        if (bubble.markDelay < 0) return;
        // Only gathered here: plateRemoveMarkedNoisy resets marks and empties cells, so it is
        // called after the walk over the board has ended.
        marked.push_back(&bubble);
        deepest = std::max(deepest, static_cast<int>(bubble.markDelay));
        if (!bubble.isOdbc()) ++landing.removedThisTurn;
        // From here on only delay 0 matters: these bubbles set where the match begins and which
        // sounds are played once below, as the peels with quietAtOnce stay silent without a delay.
        if (bubble.markDelay > 0) return;
        heart = bubble.position();
        chain = chain || bubble.chained;
        water = water || bubble.items[I::Water];
        layers = layers || bubble.chainLayers > 0;
    });

    const bool keg = kindsOnBoard.test(BubbleTypes::Exploder);
    // Deeper matches ripple faster, but not below 0.03 seconds a layer: depth 2 gives 0.2 - 0.06 =
    // 0.14, while depth 6 would give 0.02 and is raised to 0.03. With an Exploder on the board the
    // step is fixed at 0.1.
    const float step = keg ? 0.1f : static_cast<float>(std::max(0.03, 0.2 - 0.03 * deepest));
    float end = 0;
    for (RelaxBubbleWhen* bubble : marked) {
        float wait = inLayers(*bubble) ? step * bubble->markDelay : bubble->markDelay;
        // The latest end counts, not the latest start: a bubble that pops early but lasts long can
        // hold up the turn.
        end = std::max(end, wait + kindOf(*bubble).popped.lasts);
        if (bubble->markKind == BubbleMarkTypes::Row) end = std::max(end, wait + waveAt(bubble->col));
        plateRemoveMarkedNoisy(bubble, wait);
    }
    if (chain) playSoundHit("ob_tor_operator", false);
    if (water) playSoundHit("ob_man_costume", false);
    if (layers) playSoundHit("ob_tor_operator", false);
    if (landing.removedThisTurn > 0) after(0.15f, [] { playSoundHit("ob_day_retell", false); });
    if (!counted) return end;
    wren_->rejoice(landing.removedThisTurn);

    combo = landing.removedThisTurn > 0 ? combo + 1 : 0;  // a lent ball can be fired at nothing for ever
    // The increment stands left of &&, so each counted call is a wave even with no combo, and
    // coins are shown in the first wave of a landing only.
    if (landing.removalWaves++ == 0 && combo > 0) {
        hud->updateCoinsLong(combo);
        showComboCoins(heart);
    }
    // Both timers hang on `end`: with an end of 1 this check runs after about 0.67 seconds and the
    // turn goes on after about 1.42, so the check comes first. goalReached is read only when the
    // second timer fires.
    after(end / 2 + 1 / 6.0f, [this] { plateCheckRankConstructBubbles(); });
    continueTurn(end + 5 / 12.0f, [this] {
        if (!goalReached) plateCheckCottonMoveApproximateRight(true);
    });
    return end;
}

// Tries the outcomes in a fixed order and stops at the first that fits: chain, peel, loss of one
// of two colours, the kind's own `stays`, and last the real pop. Only that last one empties the
// cell here.
void LayerWordShooter::plateRemoveMarkedNoisy(RelaxBubbleWhen* bubble, float wait) {
    if (!bubble) return;
    bool byColour = bubble->type == BubbleTypes::Normal && bubble->markKind == BubbleMarkTypes::SameColor;
    bool layered = LevelXmlSyntax::data == 3 || LevelXmlSyntax::data == 4;
    // Only the delay is reset, so later marking sees the bubble as free. markKind is kept, because
    // showPop reads it when the bubble goes.
    bubble->markDelay = -1;
    if (octopus) octopus->feels({bubble->col, bubble->row}, wait);
    if (bubble->chained) return bubble->MovingChain(wait);

    for (const Peel& peel : kPeels) {
        if (!peel.there(*bubble)) continue;
        // `peel` may be captured by reference, as kPeels has static storage and outlives the
        // delay. The action runs on the bubble itself.
        bubble->run(sequence({delay(wait), call([=, this, &peel] {
                                  if (peel.sound && !(peel.quietAtOnce && wait == 0)) playSoundHit(peel.sound, false);
                                  peel.take(*bubble);
                                  bubble->markDelay = -1;
                                  bubble->ScheduleDisplay();
                                  if (peel.effect) FontShowEffect(gridTopNode, peel.effect, bubble->position(), 60, 60);
                                  if (peel.skeleton)
                                      LandShowSkeletonEffect("new_work/new_none/bee.skel", peel.skeleton, 1.5f,
                                                             bubble->position());
                              })}));
        return;
    }
    if (byColour && layered && bubble->secondColour != 0) {  // keeps the colour that it was not matched by
        // With colours 2 and 5, a match by 2 leaves 5 and a match by 5 leaves 2. The fields change
        // at once, the display only after `wait`, so a check in between already sees the remaining
        // colour.
        int taken = bubble->matchedColour;
        if (taken != bubble->secondColour) bubble->colour = bubble->secondColour;
        bubble->secondColour = 0;
        bubble->run(sequence({delay(wait), call([=, this] {
                                  bubble->ScheduleDisplay();
                                  playSoundHit("ob_rel_when", false);
                                  std::string pop = RelaxBubbleWhen::QueueNormalEffectByMechanic(taken);
                                  if (Node* effect = FontShowEffect(gridTopNode, pop, bubble->position(), 33, 60))
                                      effect->setScale(bubbleScale);
                              })}));
        return;
    }
    if (auto stays = kindOf(*bubble).popped.stays; stays && stays(*this, *bubble, wait)) return;
    sendPassengersAway(*this, *bubble);
    plateReplaceHerNervousEmpty({bubble->col, bubble->row}, false);
    popAway(*bubble, wait);
}

void LayerWordShooter::popAway(RelaxBubbleWhen& bubble, float wait) {
    // removeOneBubble still reads cell, position and items from the bubble, so it must run before
    // removeSelf. The bubble is hidden first, and its node lingers for another 25 frames.
    bubble.run(sequence({delay(wait), hide(), call([this, popped = &bubble] { removeOneBubble(popped); }),
                         delay(25 / 60.0f), removeSelf()}));
}

namespace {

// The wings go on without their bubble, to the nearer side.
void flyAway(LayerWordShooter& shooter, const RelaxBubbleWhen& bubble) {
    const Vec2 from = bubble.position();
    const float side = from.x < shooter.visibleSize.width / 2 ? -1 : 1;
    playSoundHit("ob_pix_hometown", false);
    Node* wings = shooter.LandShowSkeletonEffect("new_work/new_improve/TopFly.skel", "up_go", 1.4f, from);
    if (!wings) return;
    dynamic_cast<Skeleton*>(wings)->setAnimation("up_go", true);
    const Vec2 to = from + Vec2{500 * side, static_cast<float>(chance::rand() % 700 - 350)};
    // The steps take 0.2 + 0.2 + 0.9 = 1.3 seconds, just within the 1.4 that the skeleton effect
    // was given.
    wings->run(sequence({delay(0.2f), together({rotateTo(0.2f, 30 * side), scaleTo(0.2f, 1.1f * shooter.bubbleScale)}),
                         ease(Ease::SineIn, moveTo(0.9f, to))}));
}

}  // namespace

// The bubble has just popped: its neighbours feel it, what it carried flies off, and everybody sees it go.
void LayerWordShooter::removeOneBubble(RelaxBubbleWhen* bubble) {
    // The neighbours are told of every bubble that gets here; the isOdbc ones stop after that and
    // touch no targets, shots or pop effect.
    const PlateIdx cell{bubble->col, bubble->row};
    PoliceCheckCloudNeihbours(cell);
    TombCheckIceNeihbours(cell);
    UniversiadeRopeCheckMotherNeighbours(bubble);
    LanternCheckChangeNeihbours(bubble);
    if (bubble->isOdbc()) return;
    for (int i = 0; bubble->hasContinue() && i < bubble->glowwormCount; ++i) plateGlobeGlowworm(bubble->position());
    if (LevelXmlSyntax::mode == LevelMode::ClearBubbles && counts(*bubble)) hud->updateTargetPool(-1);
    plateCheckEvaluateGems(bubble);
    plateCheckBackupChainGrant(*bubble);
    // Losses and gains are summed apart: a minus2 of 1 with a plusMinusValue of -3 takes 2 + 3 = 5
    // shots, and the max keeps a positive value out of the loss.
    if (const int less = 2 * bubble->minus2 + std::max(0, -bubble->plusMinusValue)) {
        playSoundHit("ob_ani_child", false);
        flyShots(bubble->position(), -less);
    }
    if (const int more = 2 * bubble->plus2 + std::max(0, bubble->plusMinusValue)) flyShots(bubble->position(), more);
    StubCheckDcomTopFillBooster(*bubble);
    if (bubble->items[I::Fly]) flyAway(*this, *bubble);
    if (bubble->shieldAngle >= 0) showEffect("bubbles/shield_breaks.csb", nullptr, 33, bubble->position());
    const bool asleep = bubble->pandaBallState == 2;  // the panda hides its colour, but takes none away
    RetellAdventurePass::popped(asleep ? bubble->colour : bubble->color());
    showPop(*bubble);
    if (auto then = kindOf(*bubble).popped.then) then(*this, *bubble);
}

// `loud` mutes only the kind's own sound. A kind with its own effect, sound or `then` does not get
// the ordinary pop, even when muted; the Drop effect comes on top of either.
void LayerWordShooter::showPop(const RelaxBubbleWhen& bubble, bool loud) {
    const Kind::Popped& own = kindOf(bubble).popped;
    if (bubble.markKind == BubbleMarkTypes::Drop)
        showEffect("new_work/new_http/cauldron.skel", "blast", 40, bubble.position());
    if (own.sound && loud) playSoundHit(own.sound, false);
    if (own.effect) showEffect(own.effect, own.animation, own.frames, bubble.position());
    if (own.effect || own.sound || own.then) return;
    playSoundHit("ob_rel_when", false);
    std::string pop = bubble.removalEffect();
    if (!pop.empty()) showEffect(pop, nullptr, 25, bubble.position());
}
