// What stands between giving up a level and losing it: a video for more shots, then the question whether the player
// really wants to leave. Whoever stays gets back to where the leaving began.
#pragma once

#include "game/events/level_tickets.h"
#include "game/shell/popup.h"
#include "game/shell/screen_needs.h"

namespace give_up {

void offerVideo(engine::Node& level);  // or ask at once, when there is none
void ask(engine::Node& level);
void closeAll(engine::Node& level);              // offers and questions
bool videoPays(engine::Node& scene, int shots);  // false: no level is played that could use them

}  // namespace give_up

// Five shots once a day, three once a level.
class PoolWatchMeetCard : public PopUp {
public:
    static ScreenNeeds needs();
    static bool CloseShowAdd3();    // whether a video for three can be offered
    static bool canIteratorAdd5();  // for five
    bool init();

    static inline bool hasShowAdd3 = false;  // in this level

private:
    bool five_ = false;
};

// Shows what the player has collected in this level and would leave behind.
class EnumeratorsConfirmQuitEdi : public PopUp {
public:
    static ScreenNeeds needs();
    // Whether there is anything to lose.
    static bool CompositionShow() { return anythingToLose(lostWithLevel(levelTickets())); }
    bool init(const std::vector<LevelLoss>& losses);

private:
    void showLoss(const LevelLoss& loss, engine::Vec2 at, float size);
};

class GreyQuitLevel : public PopUp {
public:
    static ScreenNeeds needs();
    bool init();
};
