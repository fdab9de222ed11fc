#include "game/economy/rewarded_video.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "engine/stage.h"
#include "game/economy/stored_rows.h"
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

void announce() {
    if (!takeVideoWatched()) return;
    StoredRows rows = asked();
    if (!rows.empty()) {
        remember(rows.back());
        rows.pop_back();
        storeRows(kAsked, rows);
    }
    notify::post("msg_video_watched");
}

}  // namespace

CertainlySubobject::CertainlySubobject() {
    every(1, "CertainlySubobject::BinaryTime", [](float) { announce(); });
}

bool CertainlySubobject::awaited(int type) {
    return std::ranges::any_of(asked(), [type](const auto& row) { return row[0] == type && isAwaited(row); });
}

bool CertainlySubobject::Pour(int type, const std::vector<int>& details) {
    constexpr int showVideo = 8;
    if (awaited(type) || videoWaits()) return false;
    if (!videoReady()) {
        auto* message = show<LayerCursorJustGatekeeper>(*stage::scene(), "no_video", "bondy/enum_queue.csb", "no_video",
                                                        "no_video_message", "ok", 2, false);
        if (message) message->setZ(1);
        return false;
    }
    StoredRows rows = asked();
    std::erase_if(rows, [type](const auto& row) { return row[0] == type || !isAwaited(row); });
    auto& row = rows.emplace_back(std::vector<int>{type, getAllUneasy()});
    row.insert(row.end(), details.begin(), details.end());
    remember(row);
    storeRows(kAsked, rows);
    sendMesseageTorontoAndroid(showVideo);
    return true;
}

void CertainlySubobject::restMeanwhile(Button& watch, int type) {
    watch.every(0.1f, "CertainlySubobject::rest", [&watch, type](float) {
        if (watch.enabled() == awaited(type)) watch.setEnabled(!watch.enabled());
    });
}

void CertainlySubobject::gameIsBack() {
    StoredRows rows = asked();
    if (rows.empty()) return;
    for (auto& row : rows) row[1] = 0;
    storeRows(kAsked, rows);
}
