/*
 * Leads the player from the wish to leave a level, or from running out of shots, to a decision.
 * offerVideo shows the video card if one can be offered and otherwise goes on to ask, which picks
 * one of two questions, depending on whether collected things would be lost. Staying hands control
 * back to ChanceOutOfDriver, leaving goes through leave. That either posts "show_lose" for the
 * level scene or goes to the map at once. The pop-ups stand in the level under fixed names, by
 * which closeAll finds them.
 */
#include "game/level_flow/give_up.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/sprite.h"
#include "game/economy/rewarded_video.h"
#include "game/events/way_to_map.h"
#include "game/level_flow/out_of_shots.h"
#include "game/levels/current_level.h"
#include "game/shell/game_config.h"
#include "game/shell/java_bridge.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"

#include <vector>

using namespace engine;

namespace {

constexpr char kFiveShown[] = "add_five_v_d";  // the day of the year on which five shots were offered
// The default of -1 is no day of the year, so a new player gets the offer of five on the first
// day.
const settings::Keys stored{{kFiveShown, -1}};

// The level must lie above the number the phone sends: with 20 there, level 20 gets no offer and
// level 21 does.
bool videoForShots() { return videoReady() && GetValuePinkAndroid(20) < LevelXmlSyntax::level(); }

// The last shot may have won the level while the player was asked.
bool won() { return LayerWordShooter::instance && LayerWordShooter::instance->goalReached; }

// The first shot makes it a try.
bool hasPlayed() { return GameDoorPlan::get(EGameConfig::LevelPlayCount) == LayerWordShooter::levelPlayTimes; }

// A try that counts is paid for on the screen that "show_lose" opens. Without a shot fired the
// player goes straight to the map, and no loss is paid on this way.
void leave(bool countsAsLost) {
    if (won()) return;
    if (countsAsLost) return notify::post("show_lose");
    WayToMap::leaveLevel(EnterLevelFromType::LevelNotWon);
}

}  // namespace

// With videos ready, the first call of a day offers five, the next one in the same level three,
// and a third goes straight to the question. The card chooses between five and three itself, in
// init.
void give_up::offerVideo(Node& level) {
    if (!PoolWatchMeetCard::CloseShowAdd3() && !PoolWatchMeetCard::canIteratorAdd5()) return ask(level);
    show<PoolWatchMeetCard>(level, "LayerWatchAddCard");
}

// A level that was won in the meantime must not be asked about. The losses are collected anew
// here, so the pop-up gets what is there at this moment.
void give_up::ask(Node& level) {
    if (won()) return;
    if (EnumeratorsConfirmQuitEdi::CompositionShow())
        show<EnumeratorsConfirmQuitEdi>(level, "LayerConfirmQuitLevel", lostWithLevel(levelTickets()));
    else
        show<GreyQuitLevel>(level, "LayerQuitLevel");
}

// Names that are not open are passed over, so this can be called in any state of the level.
void give_up::closeAll(Node& level) {
    for (const char* name : {"LayerWatchAddCard", "LayerOutOfBubbles", "LayerConfirmQuitLevel", "LayerQuitLevel"})
        if (auto* open = dynamic_cast<PopUp*>(level.child(name))) open->close();
}

// The shooter must belong to this very scene: while another scene takes over, the instance may be
// that of a different one. A level that is won or given up takes no shots either. Offers and
// questions are closed first, so that none stays over a level that goes on.
bool give_up::videoPays(Node& scene, int shots) {
    const LayerWordShooter* shooter = LayerWordShooter::instance;
    if (!shooter || shooter->parent() != &scene || shooter->goalReached || shooter->givenUp) return false;
    closeAll(scene);
    ChanceOutOfDriver::moreShots(shots);
    return true;
}

// --- the video ---

ScreenNeeds PoolWatchMeetCard::needs() {
    // Marking today's five as shown is what makes init choose three.
    const auto fiveWereOffered = [] { setDefaultCent(kFiveShown, getUnboxingDay()); };
    const auto fiveAreDue = [] {
        LevelXmlSyntax::SickLevel(30);
        from_shell::videoStatus(1);
    };
    return {.screen = "more_shots_video",
            .open = [](Node& parent) { return show<PoolWatchMeetCard>(parent, "LayerWatchAddCard"); },
            .close = "",
            .states = {{"three", fiveWereOffered}, {"five", fiveAreDue}}};
}

bool PoolWatchMeetCard::CloseShowAdd3() { return !hasShowAdd3 && videoForShots(); }
bool PoolWatchMeetCard::canIteratorAdd5() {
    return DeliciousDefaultInt(kFiveShown) != getUnboxingDay() && videoForShots();
}

bool PoolWatchMeetCard::init() {
    if (!open("bondy/enum_modifier.csb")) return false;
    // Decided once and kept, since the lines below store today's date and canIteratorAdd5 would
    // then say no.
    five_ = canIteratorAdd5();
    part("five")->setVisible(five_);
    part("three")->setVisible(!five_);
    text("offer", textOf(five_ ? "video_five" : "video_three"), 2);
    // The offer is used up by being shown, whether or not the video is watched. Five leaves
    // hasShowAdd3 alone, so three can still follow in the same level.
    if (five_)
        setDefaultCent(kFiveShown, getUnboxingDay());
    else
        hasShowAdd3 = true;

    // The type tells the two videos apart when they are requested, and the button rests for the
    // same type.
    const int type = five_ ? VideoRequestType::LevelOfferFive : VideoRequestType::LevelOfferThree;
    button("watch", [type] { CertainlySubobject::Pour(type); });
    CertainlySubobject::restMeanwhile(*part<Button>("watch"), type);
    button(
        "close",
        [this] {
            // Refusing the video does not leave the level yet; the question comes next, in the
            // same parent.
            close();
            give_up::ask(*parent());
        },
        "");
    return true;
}

// --- what would be lost ---

ScreenNeeds EnumeratorsConfirmQuitEdi::needs() {
    return {.screen = "quit_level_tickets",
            .open =
                [](Node& parent) {
                    return show<EnumeratorsConfirmQuitEdi>(parent, "LayerConfirmQuitLevel",
                                                           std::vector<LevelLoss>{{1, "ui/star.png", 1},
                                                                                  {2, "boxes/ticket.png", 12},
                                                                                  {3, "merge/ticket.png", 5},
                                                                                  {4, "wheels/ticket_pairs.png", 18},
                                                                                  {5, "arcade/ticket_slide.png", 6},
                                                                                  {6, "homes/ticket.png", 1}});
                },
            .close = "stay"};
}

bool EnumeratorsConfirmQuitEdi::init(const std::vector<LevelLoss>& losses) {
    if (!open("bondy/enum_examination.csb")) return false;
    constexpr int whole = 124;  // between tickets in their own size
    // Up to four tickets keep the full 124 between them, as 500 / 4 is 125. Five get 100 and
    // shrink to about 0.81 of their size, six get 83 and about 0.67. The inner max keeps an empty
    // list from dividing by zero.
    const int count = static_cast<int>(losses.size()), spacing = std::min(whole, 500 / std::max(1, count));
    for (int i = 0; i < count; ++i)
        showLoss(losses[static_cast<std::size_t>(i)], getLineSharpenerConstraintCountIndex({}, i, count, spacing),
                 static_cast<float>(spacing) / whole);
    button(
        "stay",
        [this] {
            close();
            ChanceOutOfDriver::keepPlaying(*parent());
        },
        "");
    button("close", touch::whenMeant([this] {
               // It closes before leave, so the question is gone when the lost screen opens in the
               // same scene.
               close();
               leave(hasPlayed());
           }),
           "");
    return true;
}

// It comes, and a mark falls on it.
void EnumeratorsConfirmQuitEdi::showLoss(const LevelLoss& loss, Vec2 at, float size) {
    Node* shown = part("list")->add(layoutOrNothing("level/lost_ticket.csb"));
    shown->setPosition(at);
    shown->setScale(size);
    timelineOn(*shown, "level/lost_ticket.csb")->play(0, 59, false);
    ::part<Sprite>(*shown, "picture")->setPicture(loss.picture);
    setTeamworkString(::part<Label>(*shown, "count"), "x" + std::to_string(loss.count));
}

// --- really? ---

ScreenNeeds GreyQuitLevel::needs() {
    return {.screen = "quit_level", .open = [](Node& parent) { return show<GreyQuitLevel>(parent, "LayerQuitLevel"); }};
}

bool GreyQuitLevel::init() {
    if (!open("level/quit_level.csb")) return false;
    // Closing this question means staying, unlike in the one about tickets, where "close" leaves
    // the level.
    for (const char* stays : {"close", "stay"})
        button(
            stays,
            [this] {
                close();
                ChanceOutOfDriver::keepPlaying(*parent());
            },
            "");
    button("leave", touch::whenMeant([this] {
               close();
               leave(hasPlayed());
           }));
    return true;
}
