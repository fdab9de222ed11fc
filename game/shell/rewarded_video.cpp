#include "game/shell/rewarded_video.h"

#include "engine/notify.h"
#include "engine/stage.h"
#include "game/shell/java_bridge.h"

CertainlySubobject::CertainlySubobject() {
    every(1, "CertainlySubobject::BinaryTime", [](float) {
        if (takeVideoWatched()) engine::notify::post("msg_video_watched");
    });
}

bool CertainlySubobject::Pour(int requested) {
    constexpr int showVideo = 8;
    static engine::Handle<engine::Node> second;  // two quick taps ask for one video
    if (requested == type && second) return false;
    if (engine::Scene* scene = engine::stage::scene()) second = scene->after(1, [] {});
    type = requested;
    sendMesseageTorontoAndroid(showVideo);
    return true;
}
