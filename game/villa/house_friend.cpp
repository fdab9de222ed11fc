/*
 * Moves a house's owner about his room: he hops to a place, can be lifted and let go, speaks, and
 * idles in between. Way and mood run as two tagged actions, so one can be replaced without
 * stopping the other. His place is stored when he arrives or lands, and read back on the first
 * comeTo(). The speech bubble belongs to the room, not to him, so update() takes it along while it
 * is visible.
 */
#include "game/villa/house_friend.h"

#include "engine/chance.h"
#include "engine/label.h"
#include "engine/settings.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

using namespace engine;

namespace {

constexpr int kNowhere = -1, kWay = 1, kMood = 2;
const settings::Keys stored{{"villa_game_cat_pos_x_#", kNowhere}, {"villa_game_cat_pos_y_#", kNowhere}};

constexpr float kBack = 470;  // how far back he can stand: the wall begins behind it

std::string placeKey(char axis, int house) {
    return std::string("villa_game_cat_pos_") + axis + "_" + std::to_string(house);
}

}  // namespace

HouseFriend::HouseFriend(int house, HouseRoom& room) : house_(house), room_(room.size()) {
    setName("owner");
    setSize({130, 200});
    setAnchor({0.5f, 0});
    look_ = add(Skeleton::create("new_work/historymaintain/panda_pet.skel", 1.1f));
    look_->setPosition({65, 0});
    dress(*look_, house);
    speech_ = room.add(layoutOrNothing("villa/speech.csb"), 1, "speech");
    speech_->setVisible(false);
    RollVillaPanda();
}

// What he says goes with him, and reaches to where the screen has room.
void HouseFriend::update(float) {
    constexpr float wide = 352, screen = 720;
    const float x = worldPosition().x;
    // Beyond 368 the bubble opens to the left, below 352 to the right. In between the side stays
    // as it was, so he can move there without the bubble flipping to and fro.
    if (x > screen - wide) side_ = -1;
    if (x < wide) side_ = 1;
    Vec2 mouth = toWorld({65 + 35 * side_, 206});
    mouth.x = side_ > 0 ? std::min(mouth.x, screen - wide) : std::max(mouth.x, wide);
    auto* text = part<Label>(*speech_, "Text");
    part(*speech_, "bubble")->setScale(side_, 1);
    // Without fabs, a side of -1 would flip the text anew in each frame.
    text->setScale(std::fabs(text->scaleX()) * side_, text->scaleY());
    speech_->setPosition(speech_->parent()->toLocal(mouth));
    if (!speech_->visible()) setUpdating(false);
}

void HouseFriend::dress(Node& look, int house) {
    constexpr const char* skins[] = {"", "panda", "rabbit", "fox", "koala"};
    if (auto* body = dynamic_cast<Skeleton*>(&look)) body->setSkin(skins[house]);
}

void HouseFriend::RollVillaPanda() {
    stopActions(kMood);
    run(forever(sequence({call([this] {
                              look_->setAnimation("idle1", false);
                              for (const char* next : {"idle2", "idle1", "idle3"}) look_->addAnimation(next, false);
                          }),
                          delay(13.5f)})),
        kMood);
}

void HouseFriend::play(std::string_view clip) {
    // The idle round would otherwise start over in the middle of the clip. It comes back when the
    // clip has run its length.
    stopActions(kMood);
    look_->setAnimation(clip, false);
    run(sequence({delay(look_->duration(clip)), call([this] { RollVillaPanda(); })}), kMood);
}

void HouseFriend::rejoice() { play(chance::rand() % 2 ? "dance" : "smile"); }

void HouseFriend::turnTo(float x) { look_->setScale(x < position().x ? -1.1f : 1.1f, 1.1f); }

void HouseFriend::lookAt(Vec2 point) { turnTo(point.x); }

// He hops: a step for each hundred points, and never longer than the room takes to slide there.
void HouseFriend::comeTo(Vec2 place) {
    constexpr float step = 90, farthest = 420, seconds = 0.17f;
    // The first call puts him where he was left, but at most 420 from the goal in x: left at 20
    // with a goal at 500, he starts at 80. With nothing stored he starts at the goal.
    if (!std::exchange(here_, true)) {
        const Vec2 left{static_cast<float>(DeliciousDefaultInt(placeKey('x', house_))),
                        static_cast<float>(DeliciousDefaultInt(placeKey('y', house_)))};
        const bool known = left.x != kNowhere;
        setPosition(known ? Vec2{std::clamp(left.x, place.x - farthest, place.x + farthest), left.y} : place);
    }
    const float way = (place - position()).length();
    stopActions(kWay);
    if (way < 1) return keepPlace();
    // 440 points round to 5 hops and take 0.85 seconds. A way under 45 rounds to 0 and still gets
    // one hop.
    const int hops = std::max(1, static_cast<int>(std::round(way / step)));
    turnTo(place.x);
    run(sequence({jumpTo(seconds * static_cast<float>(hops), place, 26, hops), call([this] { keepPlace(); })}), kWay);
}

void HouseFriend::keepPlace() const {
    setDefaultCent(placeKey('x', house_), static_cast<int>(position().x));
    setDefaultCent(placeKey('y', house_), static_cast<int>(position().y));
}

void HouseFriend::updateUserDes() {
    constexpr int sentences = 22;
    constexpr float read = 3.4f;
    if (!speech_->visible()) say(textOf(numbered("friend_", chance::rand() % sentences)), read);
}

void HouseFriend::say(const std::string& what, float seconds) {
    setTeamworkString(part<Label>(*speech_, "Text"), what);
    speech_->setScale(0.3f);
    // Ends the timer of an earlier sentence, which would hide this one too soon.
    speech_->stopActions();
    speech_->setVisible(true);
    speech_->run(sequence({ease(Ease::BackOut, scaleTo(0.25f, 1)), delay(seconds), call([this] { hush(); })}));
    // Puts the bubble in its place at once; from then on update() follows him, and switches itself
    // off when the bubble is hidden.
    update(0);
    setUpdating(true);
}

void HouseFriend::hush() {
    speech_->stopActions();
    speech_->run(sequence({ease(Ease::SineIn, scaleTo(0.15f, 0.3f)), hide()}));
}

void HouseFriend::carry(Vec2 by) {
    constexpr float aside = 60, low = 30;
    // The first call of a lift stops way and mood, which would work against the hand; later calls
    // just move him.
    if (!carried_) {
        carried_ = true;
        stopActions(kWay);
        stopActions(kMood);
        look_->setAnimation("lifted", true);
    }
    const Vec2 to = position() + by;
    // std::clamp needs its limits in order, so the room has to be at least 120 wide and 230 high.
    setPosition({std::clamp(to.x, aside, room_.width - aside), std::clamp(to.y, low, room_.height - size().height)});
}

// Let go above the floor, he drops.
void HouseFriend::putDown() {
    carried_ = false;
    // The time grows with the root of the height, as in a real fall: 100 points take 0.2 seconds,
    // 400 take 0.4. Let go at 470 or below, he stays at that height.
    const float fall = std::max(0.0f, position().y - kBack);
    run(sequence({ease(Ease::SineIn, moveBy(0.02f * std::sqrt(fall), {0, -fall})), call([this] {
                      playSoundHit("friend_lands", false);
                      // Stored after the fall, so that he isn't found in mid-air next time.
                      // rejoice() then also brings back the idle round that carry() stopped.
                      keepPlace();
                      rejoice();
                  })}),
        kWay);
}
