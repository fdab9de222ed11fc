// The screen of the Winter Leap.
#pragma once

#include "engine/sprite.h"
#include "game/arcade/leap_rules.h"
#include "game/arcade/leap_run.h"
#include "game/arcade/run_screen.h"
#include "game/lessons/guide_overlay.h"

#include <array>
#include <optional>

class LeapScreen : public RunScreen {
public:
    static constexpr const char* kName = "winter_leap";
    static ScreenNeeds needs();
    bool init();

private:
    void ScheduleDisplay() override;
    void teach() override;
    void stands() override;
    bool underWay() const override { return run_ && run_->state() < LeapRun::Fallen; }
    void goesOn() override {
        if (run_) run_->goesOn();
    }

    void showPack();
    void tellOfPack();
    void showGifts();
    void ParseGame();  // the tower as he finds it, and him on it
    void placeGift();
    void place();  // as the run says
    void showHeight(float seconds);
    void pose(const char* name);
    void squash(float wide, float high, float seconds);

    void tapStart();
    void ModelingStartGame();
    void showReady(bool ready);
    void move();
    void jump();
    void landed(bool wobbles);
    void falls();
    void over();
    void ArrayLeftState(int gift);  // it opens on its shelf

    std::optional<LeapRun> run_;
    Owed won_;
    std::array<engine::Sprite*, LeapRun::kTop + 1> ledges_{};
    engine::Sprite* panda_ = nullptr;
    engine::Node* falling_ = nullptr;  // the late call that ends a fall
    int from_ = 0;                     // the ledge on which the run began
    float drift_ = 0, fell_ = 0;       // seconds
};

extern const GuideStep kLeapIconLesson;
