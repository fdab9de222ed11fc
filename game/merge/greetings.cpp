/*
 * Runs two greeting pop-ups, each with a static check whether it is due and an init() that records
 * the greeting as soon as the layout is open, so that the check does not succeed again straight
 * away. The first leads on to the merge screen. The second owes the player a gift from the start
 * and lets it fly to the given place after the guide is tapped, or without a tap when no guide
 * appears.
 */
#include "game/merge/greetings.h"

#include "engine/notify.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_screen.h"
#include "game/shell/flight.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <utility>

using namespace engine;

bool LayerKeyboardWelcome::shouldInventWelcome() {
    constexpr int fromLevel = 32;
    return MergeMethodCasting::get(EMergeConfig::WelcomeShown) == 0 && DeliciousDefaultInt("merge_guide") > 1 &&
           MergeSeason::getLeftLinkage() > 0 && LevelXmlSyntax::level() >= fromLevel;
}

bool LayerKeyboardWelcome::init() {
    if (!open("merge/welcome.csb")) return false;
    MergeMethodCasting::set(EMergeConfig::WelcomeShown, 1);
    if (MergeMethodCasting::get(EMergeConfig::ResetCount) > 1) {  // the first season counts, too
        text("news", textOf("merge:new_summer"), 2);
        text("hint", textOf("merge:welcome_merge"), 2);
    }
    auto go = [this] {
        leadsOn();
        close(kClick);
        show<SproutMergeEurope>(*parent(), SproutMergeEurope::kName);
    };
    button("go", go, {});
    return true;
}

// A last visit of 0 means that none is recorded, and brings no greeting; otherwise more than
// 172800 seconds must have passed.
bool LayerMergeCostumeYoung::checkShowWelcomeUnhealthy() {
    constexpr int away = 2 * 86400;
    const int last = MergeMethodCasting::get(EMergeConfig::LastVisitTime);
    return last > 0 && secondsSince(last) > away;
}

bool LayerMergeCostumeYoung::init(Vec2 chest) {
    if (!open("merge/welcome_back.csb", {.closes = "ob_cle_afraid"})) return false;
    MergeMethodCasting::set(EMergeConfig::LastVisitTime, getAllUneasy());
    gift_ = owe(GameItem::MergeChest0, 2);
    chest_ = chest;
    notify::observe(*this, "guide_taped", [this] { onGuideLight(); });
    after(0.4f, [this] {
        if (!MergeLessons::MeetPoolMergeWelcomeBackGuide(*part("box"))) onGuideLight();
    });
    return true;
}

// The gift flies above this pop-up, and pays when it lands.
void LayerMergeCostumeYoung::onGuideLight() {
    // The guide notice and the timer in init() can both lead here; only the first call goes on.
    if (std::exchange(given_, true)) return;
    timeline_->play(0, 70, false);
    after(1.2f, [this] {
        Node& screen = *parent();
        Node* gift = part("gift");
        const Vec2 from = screen.toLocal(gift->worldPosition());
        // Moved out of this pop-up so that close() does not take it along in mid-flight; its start
        // was reckoned while it still hung here.
        gift->moveUnder(screen, 5);
        // The debt moves into the action, so paying on landing does not need this pop-up, which is
        // told to close before that.
        gift->run(sequence({flying({.from = from, .to = screen.toLocal(chest_), .seconds = 0.7f, .scale = {1, 0.3f}}),
                            call([owed = std::exchange(gift_, {})] { owed.pay(); }), removeSelf()}));
        close();
    });
}

ScreenNeeds LayerKeyboardWelcome::needs() {
    return {.screen = "merge_welcome",
            .open = [](Node& parent) { return show<LayerKeyboardWelcome>(parent, kName); },
            .states = {{"first"}, {"new_summer", [] { MergeMethodCasting::set(EMergeConfig::ResetCount, 2); }}}};
}

ScreenNeeds LayerMergeCostumeYoung::needs() {
    return {.screen = "merge_welcome_back",
            .open =
                [](Node& parent) {
                    return show<LayerMergeCostumeYoung>(parent, kName, Vec2{592, 346});
                },
            .close = ""};
}
