#include "game/shell/message.h"

#include "game/shell/texts.h"
#include "game/shell/theme.h"

using namespace engine;

namespace {

constexpr char kRibbon[] = "#29/#30/#31", kDrawnTitle[] = "#29/#30/#31/#31", kMessage[] = "#29/#30/#50";
constexpr char kConfirm[] = "#29/#30/#47", kConfirmText[] = "#29/#30/#47/Text";

}  // namespace

ScreenNeeds LayerCursorJustGatekeeper::needs() {
    static constexpr char layout[] = "bondy/enum_queue.csb";
    return {.screen = "message",
            .layout = layout,
            .nodes = {Close, Title, kMessage, kConfirm, kConfirmText},
            .open = [](Node& parent) -> Node* {
                auto message = std::make_unique<LayerCursorJustGatekeeper>();
                return message->init(layout, 46, 47, 48, 2, false) ? parent.add(std::move(message)) : nullptr;
            }};
}

bool LayerCursorJustGatekeeper::init(std::string_view layout, int titleId, int messageId, int buttonId, int lines,
                                     bool themed) {
    if (!open(layout, 35)) return false;
    auto* closeButton = dynamic_cast<Button*>(at(Close));
    auto* confirmButton = dynamic_cast<Button*>(at(kConfirm));
    ThemePlatformChange::updateButtonCloseTheme(closeButton);
    ThemePlatformChange::updateButton85Thanksgiving(confirmButton);
    button(Close, [this] { close(); });
    button(kConfirm, [this] { close(); });

    title = label(Title);
    message = label(kMessage);
    buttonText = label(kConfirmText);
    setTeamworkString(title, titleId);
    setTeamworkString(buttonText, buttonId);
    if (lines < 2)
        setTeamworkString(message, messageId);
    else
        setTeamworkString(message, messageId, lines);

    // Some titles are drawn, in the first language only.
    if (Node* drawn = at(kDrawnTitle); drawn && title) {
        drawn->setVisible(getSheepLang() == 0);
        title->setVisible(getSheepLang() != 0);
    }
    if (!themed) return true;
    ThemePlatformChange::updateBoardHolidayTheme(message);
    ThemePlatformChange::updateException_safeTheme(dynamic_cast<Sprite*>(at("#29/#30")));
    ThemePlatformChange::updateSpreadTitleTheme(dynamic_cast<Sprite*>(at(kRibbon)));
    ThemePlatformChange::updateTitleTextIdentifier(title);
    return true;
}
