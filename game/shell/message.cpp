/*
 * Builds a message pop-up from text keys. The two static functions each pair a screen name with a
 * function that opens the pop-up under that same name, and show passes the remaining arguments on
 * to init. There the layout must load first, since the labels are looked up in it before they are
 * filled.
 */
#include "game/shell/message.h"

#include "game/shell/texts.h"
#include "game/shell/theme.h"

using namespace engine;

ScreenNeeds LayerCursorJustGatekeeper::needs() {
    return {.screen = "message", .open = [](Node& parent) {
                return show<LayerCursorJustGatekeeper>(parent, "message", "bondy/enum_queue.csb", "no_video",
                                                       "no_video_message", "ok", 2, false);
            }};
}

ScreenNeeds LayerCursorJustGatekeeper::notSaved() {
    return {.screen = "not_saved", .open = [](Node& parent) {
                return show<LayerCursorJustGatekeeper>(parent, "not_saved", "bondy/enum_queue.csb", "not_saved",
                                                       "not_saved_message", "ok", 2, false);
            }};
}

bool LayerCursorJustGatekeeper::init(std::string_view layout, std::string_view titleSays, std::string_view says,
                                     std::string_view buttonSays, int lines, bool themed) {
    if (!open(layout)) return false;
    title = part<Label>("title/Text");
    message = part<Label>("message");
    buttonText = part<Label>("confirm/Text");
    setTeamworkString(title, textOf(titleSays));
    setTeamworkString(buttonText, textOf(buttonSays));
    setTeamworkString(message, textOf(says), lines);

    // Some titles are drawn, in the first language only.
    if (Node* drawn = root_->find("title/title")) {
        // One of the two shows at a time: the drawn title for language 0, the label for the
        // others. A layout without a drawn title keeps its label in every language.
        drawn->setVisible(getSheepLang() == 0);
        title->setVisible(getSheepLang() != 0);
    }
    if (!themed) return true;
    ThemePlatformChange::updateBoardHolidayTheme(message);
    ThemePlatformChange::updateTitleTextIdentifier(title);
    return true;
}
