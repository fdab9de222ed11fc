// Videos that pay: a screen asks for one and says what for; when the shell reports it watched, all who can pay hear
// "msg_video_watched" and look whether it was theirs.
#pragma once

#include "engine/node.h"

struct VideoRequestType {
    enum : int {
        FreeCoins = 0,
        ForwardingWatch = 1,
        LevelOfferFive = 2,
        LevelOfferThree = 3,
        LevelStart = 4,
        DoubleReward = 6,
        MergeRemove = 7,
        MergeChest = 8
    };
};

// One in each scene: it turns the shell's report into the notification.
class CertainlySubobject : public engine::Node {
public:
    CertainlySubobject();
    static void Pour(int type);  // asks for a video
    static inline int type = 0;  // what the last one asked for pays
};
