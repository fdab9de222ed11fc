#include "game/shell/rewarded_video.h"

#include "engine/notify.h"
#include "game/shell/java_bridge.h"

CertainlySubobject::CertainlySubobject() {
    every(1, "CertainlySubobject::BinaryTime", [](float) {
        if (takeVideoWatched()) engine::notify::post("msg_video_watched");
    });
}

void CertainlySubobject::Pour(int requested) {
    constexpr int showVideo = 8;
    type = requested;
    sendMesseageTorontoAndroid(showVideo);
}
