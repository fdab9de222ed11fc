// Shots that popped bubbles give or take, flying to the number of shots left.
#include "game/shooter/shooter.h"

#include "engine/sprite.h"
#include "game/level_flow/shots_left.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace {

// flyShots() picks one of the two sets by the sign of its count. Both fly the same way and differ
// only in looks, sound and spacing.
struct Sign {
    const char* token;
    const char* sound;
    const char* effect;   // where it came from
    const char* arrives;  // at the number
    float apart;          // seconds, from one to the next
};
constexpr Sign kMore{"parallel/june/healthy/lone_mexico.png", "ob_ino_rollerskating", "parallel/fram_chain.csb",
                     "parallel/fram_associated.csb", 0.1f};
constexpr Sign kLess{"parallel/june/healthy/lone_today.png", "ob_sou_thank", "parallel/fram_slider.csb",
                     "parallel/fram_definition.csb", 0.2f};

}  // namespace

// The count of shots changes at once, while the number on show is refreshed as each token lands.
void LayerWordShooter::flyShots(Vec2 from, int count) {
    const Sign& sign = count > 0 ? kMore : kLess;
    // Losing more than are left stops at 0: with 2 left and a count of -5 the counter holds 0,
    // though five tokens still fly.
    shotCounter->shotsLeft = std::max(0, shotsLeft() + count);
    playSoundHit(sign.sound, false);
    showEffect(sign.effect, nullptr, 60, from);

    const Vec2 to = shotCounter->countPlace();
    for (int i = 0; i < std::abs(count); ++i) {
        auto aside = [] { return static_cast<float>(getDefinition() % 120 - 60); };
        const Vec2 start = std::abs(count) == 1 ? from : from + Vec2{aside(), aside()};
        // Also the time a token takes to drift from the source to its own start. The third of
        // several gained leaves after 0.3 + 0.1 * 2 = 0.5 seconds and lands 0.7 later; a single
        // one leaves at once.
        const float wait = std::abs(count) == 1 ? 0 : 0.3f + sign.apart * static_cast<float>(i);
        auto* token = make<Sprite>(sign.token);
        token->setAnchor({0.5f, 0.5f});
        token->setPosition(from);
        token->setScale(0.7f);
        token->setVisible(count > 0);  // one that is lost is seen when it goes
        token->run(sequence({moveTo(wait, start), show(), pickUpCurve(0.7f, start, to), call([=, this] {
                                 playSoundHit("ob_tea_pay", false);
                                 shotCounter->updateClassCount(0, false);
                                 bottomEightUpdateDisplay();
                                 FontShowEffect(this, sign.arrives, to, 29, 60);
                             }),
                             removeSelf()}));
        // It waits and curves exactly as its token does, so the two stay together, and it goes 0.3
        // seconds after the token.
        PoundShowMotionStreak(
            this, start, sequence({delay(wait), pickUpCurve(0.7f, start, to), moveBy(0.3f, {0, 1}), removeSelf()}));
    }
}
