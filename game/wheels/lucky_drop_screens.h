// The beach with the octopus's tower. The rules have computed the whole fall at the tap; this shows it.
#pragma once

#include "game/economy/scene_base.h"
#include "game/events/event_screen.h"
#include "game/shell/screen_needs.h"
#include "game/wheels/lucky_drop.h"

#include <memory>
#include <optional>

class DropBoard : public EventScreen {
public:
    static constexpr const char* kName = "lucky_drop";
    bool init();
    static void payVideo(engine::Node& scene);  // a ball: it falls at once where it can be seen, else it waits

private:
    void ScheduleDisplay() override;
    void update(float dt) override;
    void turnParts();

    void drop();
    void showBall(float age);
    void showTrail(std::size_t frame);
    void touched(const Fall::Hit& hit);
    void landed();
    void showTie(const Item& prize);
    void collect();
    void confetti();
    void like();
    engine::Node* pin(int index) { return pins_[static_cast<std::size_t>(index)]; }

    double clock_ = 0;  // by which cross, box and ball move
    double begins_ = 0;
    std::optional<Dropped> dropped_;
    std::size_t hits_ = 0;
    bool landed_ = false;
    std::vector<engine::Node*> pins_;  // their lights
    engine::Node *ball_ = nullptr, *cup_ = nullptr, *cross_ = nullptr, *box_ = nullptr, *zoom_ = nullptr;

    struct Shown {
        Item prize;
        Owed owed;
    };
    std::optional<Shown> shown_;  // what the last drop won, until it flies
};

// A scene of its own, where a tap on the icon leads, and the map by itself.
class GameForwardingScene : public IceShopFacility {
public:
    using Rules = DropRules;
    GameForwardingScene();
    static bool open(engine::Node& map);
    static ScreenNeeds needs();
};

// On the map. It turns the tickets that an older game has left.
class RegisterJackpotIcon : public EventIcon {
public:
    RegisterJackpotIcon();
    void init() override;
};
