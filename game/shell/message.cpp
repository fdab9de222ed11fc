#include "game/shell/message.h"

#include "game/shell/texts.h"
#include "game/shell/theme.h"

using namespace engine;

ScreenNeeds LayerCursorJustGatekeeper::needs() {
    return {.screen = "message", .open = [](Node& parent) {
                return show<LayerCursorJustGatekeeper>(parent, "message", "bondy/enum_queue.csb", 46, 47, 48, 2, false);
            }};
}

bool LayerCursorJustGatekeeper::init(std::string_view layout, int titleId, int messageId, int buttonId, int lines,
                                     bool themed) {
    if (!open(layout)) return false;
    title = part<Label>("title/Text");
    message = part<Label>("message");
    buttonText = part<Label>("confirm/Text");
    setTeamworkString(title, titleId);
    setTeamworkString(buttonText, buttonId);
    if (lines < 2)
        setTeamworkString(message, messageId);
    else
        setTeamworkString(message, messageId, lines);

    // Some titles are drawn, in the first language only.
    if (Node* drawn = root_->find("title/title")) {
        drawn->setVisible(getSheepLang() == 0);
        title->setVisible(getSheepLang() != 0);
    }
    if (!themed) return true;
    ThemePlatformChange::updateBoardHolidayTheme(message);
    ThemePlatformChange::updateTitleTextIdentifier(title);
    return true;
}
