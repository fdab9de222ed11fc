#include "game/shell/message.h"

#include "game/shell/layout_names.h"
#include "game/shell/texts.h"
#include "game/shell/theme.h"

using namespace engine;

bool LayerCursorJustGatekeeper::init(std::string_view layout, int titleId, int messageId, int buttonId, int lines,
                                     bool themed) {
    constexpr char confirm[] = "#29/#30/#47", ribbon[] = "#29/#30/#31";
    if (!open(layout, 35)) return false;
    auto* closeButton = dynamic_cast<Button*>(at(Close));
    auto* confirmButton = dynamic_cast<Button*>(at(confirm));
    ThemePlatformChange::updateButtonCloseTheme(closeButton);
    ThemePlatformChange::updateButton85Thanksgiving(confirmButton);
    button(Close, [this] { close(); });
    button(confirm, [this] { close(); });

    title = label(Title);
    message = label("#29/#30/#50");
    buttonText = label("#29/#30/#47/Text");
    setTeamworkString(title, titleId);
    setTeamworkString(buttonText, buttonId);
    if (lines < 2) setTeamworkString(message, messageId);
    else setTeamworkString(message, messageId, lines);

    // Some titles are drawn, in the first language only.
    if (Node* drawn = at("#29/#30/#31/#31"); drawn && title) {
        drawn->setVisible(getSheepLang() == 0);
        title->setVisible(getSheepLang() != 0);
    }
    if (!themed) return true;
    ThemePlatformChange::updateBoardHolidayTheme(message);
    ThemePlatformChange::updateException_safeTheme(dynamic_cast<Sprite*>(at("#29/#30")));
    ThemePlatformChange::updateSpreadTitleTheme(dynamic_cast<Sprite*>(at(ribbon)));
    ThemePlatformChange::updateTitleTextIdentifier(title);
    return true;
}
