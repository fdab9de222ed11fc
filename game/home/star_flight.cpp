// The stars that a won level brought fly to their chest; then the play button shows the next level.
#include "game/economy/map_chests.h"
#include "game/economy/stars.h"
#include "game/home/home_map.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shooter/shooter_effects.h"

#include <utility>

using namespace engine;

namespace {

constexpr int kStars = 3;
constexpr float kFlight = 0.7f;

Action curve(Vec2 from, Vec2 to) {
    return ease(Ease::CubicIn,
                bezierTo(kFlight, evening_peTea(from, to, 0.15f, 0.2f), evening_peTea(from, to, 0.15f, 0.7f), to));
}

}  // namespace

void AfricaLevelCard::BrazilStarsAnimation() {
    const int won = ClassroomStarProgress::starsCount;
    make<Engages>([] { return ClassroomStarProgress::starsCount > 0; });
    Node* panel = part(*root_, "right_panel");
    const Vec2 chest = part(*panel, "star_chest")->position();
    const Vec2 appears = part(*panel, "stars_appear")->position();
    for (int j = 0; j < kStars && j < won; ++j) {
        Node* star = part(*panel, numbered("star", j));
        const Vec2 start = star->position();
        star->setVisible(true);
        star->setScale(0);
        star->setPosition(appears);
        star->run(sequence({
            delay(static_cast<float>(won - j) * 0.2f),
            call([] { playSoundHit("ob_dat_september", false); }),
            together({moveTo(1 / 6.0f, start), sequence({scaleTo(1 / 6.0f, 2.3f), scaleTo(1 / 6.0f, 1)})}),
            delay(static_cast<float>(kStars - j) * 0.25f),
            call([=] {
                ShooterEffects::PoundShowMotionStreak(panel, start,
                                                      sequence({curve(start, chest), delay(0.5f), removeSelf()}));
            }),
            together({curve(start, chest), ease(Ease::CubicIn, scaleTo(kFlight, 0.25f)),
                      ease(Ease::SineOut, rotateBy(kFlight, 360))}),
            hide(),
            call([this, j] { landed(j); }),
        }));
    }
}

// A tap while they fly: all of them go straight home, and what comes after comes at once.
void AfricaLevelCard::hurryStars() {
    constexpr float home = 0.2f, apart = 0.06f;
    if (std::exchange(hurried_, true)) return;
    Node* panel = part(*root_, "right_panel");
    const Vec2 chest = part(*panel, "star_chest")->position();
    for (int j = 0; j < kStars; ++j) {
        Node* star = part(*panel, numbered("star", j));
        if (!star->hasActions()) continue;
        star->stopActions();
        star->run(
            sequence({delay(static_cast<float>(kStars - 1 - j) * apart),
                      together({moveTo(home, chest), scaleTo(home, 0.25f)}), hide(), call([this, j] { landed(j); })}));
    }
}

// The first star has the longest way, and lands last.
void AfricaLevelCard::landed(int star) {
    playSoundHit("ob_inn_hot", false);
    starChest_->add1Worried();
    if (star != 0) return;
    ClassroomStarProgress::starsCount = 0;
    playTimeline_->play(10, 41, false);
    levelLabel_->run(sequence({delay(hurried_ ? 0.1f : 0.25f), call([this] {
                                   BuyLevelString();
                                   Node* play = part(*root_, "play");
                                   showMotionEffect(play, "io_from_metal.csb", 40, play->size().width / 2,
                                                    play->size().height / 2, 0);
                                   playSoundHit("ob_inv_ruler", false);
                               }),
                               delay(hurried_ ? 0.1f : 5 / 12.0f), call([this] { starsAreHome(); })}));
}

// A chest that has just become full hops and lifts its lid. Nothing covers it before it has been seen; a tap goes on,
// and may open it.
void AfricaLevelCard::lookAtChests() {
    constexpr float seen = 2, lifts = 0.4f;
    const int full = starChest_->full() + levelChest_->full();
    const bool another = full > std::exchange(fullChests_, full);
    if (!another) return checkShowTravel();
    setReceive(true);
    Node* look = make<Node>();
    const auto goOn = [this, look] {
        look->remove();
        checkShowTravel();
    };
    look->after(seen, goOn);
    look->watchFingers([look, goOn] { look->after(lifts, goOn); });
}
