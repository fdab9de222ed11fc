// The screen of the Snow Slide.
#pragma once

#include "engine/sprite.h"
#include "game/arcade/run_screen.h"
#include "game/arcade/slide_rules.h"
#include "game/lessons/guide_overlay.h"

#include <array>
#include <optional>
#include <vector>

class SlideScreen : public RunScreen {
public:
    static constexpr const char* kName = "snow_slide";
    static ScreenNeeds needs();
    bool init();
    void onExit() override { holds(); }

private:
    void ScheduleDisplay() override;
    void teach() override;
    void holds() override;  // the runners fall silent
    bool underWay() const override { return run_ && !run_->over(); }

    void ParseGame();  // the slope of this round
    void showCaught();
    void showSlope(float moved);
    void showPrizes(float moved);
    void place();

    void tapStart();
    void move(float dt);
    void teachRun(float dt);
    void swipes(float by);
    bool prizesAhead();
    void BusyReward(const SlideRun::Cell& cell);
    void over();
    void showsCatch();

    struct Beside {  // a fir, a lamp: it glides by
        engine::Node* node;
        float y, size;
    };
    std::vector<Beside> beside_;
    std::array<std::array<engine::Handle<engine::Node>, SlideSlope::kRows>, SlideSlope::kTracks> prizes_;
    SlideSlope slope_;
    std::optional<SlideRun> run_;
    float way_ = 0;         // of the finger, while the sledge keeps to its track
    bool steered_ = false;  // with that finger
    float lessonIn_ = 0;    // seconds
    int sound_ = -1;
    bool sounds_ = false, hurries_ = false;
};

extern const GuideStep kSlideIconLesson;
