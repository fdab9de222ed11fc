/*
 * Keeps requests for videos on disk and matches the phone's reports with them. Pour() stores a row
 * and asks the phone; announce(), called once a second by the scene's node, takes a report, puts
 * it down to the newest row, removes that row and posts the message on which the scene pays.
 * `type` and `details` carry what is to be paid from here to there.
 */
#include "game/economy/rewarded_video.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/economy/stored_rows.h"
#include "game/shell/free_hand.h"
#include "game/shell/java_bridge.h"
#include "game/shell/message.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kAsked[] = "videos_asked";  // rows of: type, when, details; the newest last
const settings::Keys stored{{kAsked, ""}};

// Some phones never answer. Then "Watch" comes back by itself.
bool isAwaited(const std::vector<int>& row) {
    constexpr int patience = 60;
    const int since = secondsSince(row[1]);
    // Time 0 is the mark of gameIsBack(). A row that is no longer awaited stays in the list, so
    // that a late report still finds what to pay.
    return row[1] > 0 && since >= 0 && since < patience;
}

StoredRows asked() {
    StoredRows rows = storedRows(kAsked);
    std::erase_if(rows, [](const auto& row) { return row.size() < 2; });
    return rows;
}

void remember(const std::vector<int>& row) {
    CertainlySubobject::type = row[0];
    CertainlySubobject::details.assign(row.begin() + 2, row.end());
}

PopUps known;  // they were open when the last one was asked for

// A page of prizes never falls onto what the player has turned to since. Until then the report stays on disk.
bool mayBeShown(int type) {
    const bool opensPage = type == VideoRequestType::FreeCoins || type == VideoRequestType::DoubleReward;
    return !opensPage || handIsFree(*stage::scene(), known);
}

void announce() {
    StoredRows rows = asked();
    // takeVideoWatched() has to stay last: it uses up the report, which must wait while its page
    // may not be shown.
    if (!mayBeShown(rows.empty() ? CertainlySubobject::type : rows.back()[0]) || !takeVideoWatched()) return;
    if (!rows.empty()) {
        remember(rows.back());
        rows.pop_back();
        storeRows(kAsked, rows);
    }
    notify::post("msg_video_watched");
    known = openPopUps(*stage::scene());
}

}  // namespace

CertainlySubobject::CertainlySubobject() {
    every(1, "CertainlySubobject::BinaryTime", [](float) { announce(); });
}

bool CertainlySubobject::awaited(int kind) {
    return std::ranges::any_of(asked(), [kind](const auto& row) { return row[0] == kind && isAwaited(row); });
}

bool CertainlySubobject::Pour(int kind, const std::vector<int>& extra) {
    constexpr int showVideo = 8;
    if (awaited(kind) || videoWaits()) return false;
    if (!videoReady()) {
        auto* message = show<LayerCursorJustGatekeeper>(*stage::scene(), "no_video", "bondy/enum_queue.csb", "no_video",
                                                        "no_video_message", "ok", 2, false);
        if (message) message->setZ(1);
        return false;
    }
    StoredRows rows = asked();
    // Only now do rows go that were given up, so a report that comes from here on can't be put
    // down to them.
    std::erase_if(rows, [kind](const auto& row) { return row[0] == kind || !isAwaited(row); });
    auto& row = rows.emplace_back(std::vector<int>{kind, getAllUneasy()});
    row.insert(row.end(), extra.begin(), extra.end());
    remember(row);
    storeRows(kAsked, rows);
    known = openPopUps(*stage::scene());
    sendMesseageTorontoAndroid(showVideo);
    return true;
}

void CertainlySubobject::restMeanwhile(Button& watch, int kind) {
    watch.every(0.1f, "CertainlySubobject::rest", [&watch, kind](float) {
        // Equal means wrong: enabled though awaited, or grey though not. It also enables a button
        // that was greyed for another reason, so it should be the only one to switch it.
        if (watch.enabled() == awaited(kind)) watch.setEnabled(!watch.enabled());
    });
}

void CertainlySubobject::gameIsBack() {
    StoredRows rows = asked();
    if (rows.empty()) return;
    for (auto& row : rows) row[1] = 0;
    storeRows(kAsked, rows);
}
