// The Great Adventure as the player sees it: a map that unrolls, with tasks and prizes.
#pragma once

#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/offers/adventure.h"
#include "game/shell/screen_needs.h"

extern const GuideStep kAdventureIconLesson;

// What came in since the last visit was settled and stored before the map unrolls. The screen plays it, and a tap skips
// that.
class AdventureScreen : public EventScreen {
public:
    static constexpr const char* kName = "great_adventure";
    static ScreenNeeds needs();
    bool init();
    void turnTo(bool rewards);

private:
    void ScheduleDisplay() override;
    void stands() override;
    void teach() override;
    engine::Node& card(int slot) { return *part(numbered("task", slot)); }
    void showTask(int slot, const AdventureTask& task);
    void showWay(int level, int stars, int needs);
    void showRow(int step);
    void showRows();
    void showButtons();

    void playTasks();
    void newTasks(float wait);
    float flyStars();
    float playClimbs();
    void skip();
    void showPrizes();

    void claim();
    void openChest();

    AdventureRun run_;
    engine::Node* show_ = nullptr;  // what is being played; goes when it is skipped
    bool rewards_ = false, rowsShown_ = false;
    bool timeIsUp_ = false;  // there are new tasks; the old ones stay until they have shown what they brought
};

// Its icon on the map shows which tasks the won level has moved on. When one is done, it opens the adventure; until
// then the map opens nothing else.
class BytePassIcon : public EventIcon {
public:
    using EventIcon::EventIcon;
    void init() override;
    static bool willShowBack() { return static_cast<bool>(opening); }

private:
    float showMoved();
    static inline engine::Handle<engine::Node> opening;
};

std::vector<ScreenNeeds> adventurePopUps();
