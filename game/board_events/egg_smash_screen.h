// The screens of Egg Smash. The rules have decided and stored what each tap brings; these show it.
#pragma once

#include "game/board_events/egg_smash_rules.h"
#include "game/events/event_popups.h"
#include "game/events/event_screen.h"
#include "game/lessons/guide_overlay.h"
#include "game/shell/screen_needs.h"

extern const GuideStep kEggsIconLesson;  // the first, at its icon on the map

// The table with its ten eggs.
class EggSmashScreen : public EventScreen {
public:
    static constexpr const char* kName = "egg_smash";
    static ScreenNeeds needs();
    bool init();

private:
    // Frames of an egg.
    enum { Whole = 0, Trembles = 10, Trembled = 70, Struck = 80, Cracked = 95, Opens = 100, Open = 130, Cup = 140 };
    enum { Comes = 150, Came = 172 };

    void ScheduleDisplay() override;  // hammers, and whether an egg can be picked
    void teach() override;
    engine::Node* egg(int index) { return part(numbered("egg", index)); }
    void play(int index, int first, int last, bool loop = false);
    int touched(engine::Vec2 at);  // a whole egg; -1: none
    void ParseGame();              // the round as it is stored
    void showEggs();
    void pay();
    void updateActionAssertAni();  // whole eggs tremble
    void smash(int index);
    void showPrize(int index);
    void updateBlank();  // the prize has been taken
    void ResolveReStart();

    EggSmashed won_;  // what is being shown
};

// Hammers and more, one small deal after the other.
class FollowEggSmashPurpose : public PopUp {
public:
    static constexpr const char* kName = "egg_shop";
    static ScreenNeeds needs();
    bool init();
};

EventPage eggDealBought(const std::vector<Item>& goods);
std::vector<ScreenNeeds> eggPopUps();
