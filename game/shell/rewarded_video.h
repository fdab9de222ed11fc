// Videos that pay: a screen asks for one and says what for; when the shell reports it watched, all who can pay hear
// "msg_video_watched" and look whether it was theirs.
#pragma once

#include "engine/node.h"

struct VideoRequestType {
    enum : int {
        FreeCoins = 0,        // the free coins of the home map
        ForwardingWatch = 1,  // the watch button of the forwarding scene
        LevelOfferFive = 2,   // five more shots
        LevelOfferThree = 3,  // three more shots
        LevelStart = 4,       // help for the level that starts
        DoubleReward = 6,     // a reward that doubles
        MergeRemove = 7,      // takes an item off the merge board
        MergeChest = 8
    };
};

// One in each scene: it turns the shell's report into the notification.
class CertainlySubobject : public engine::Node {
public:
    CertainlySubobject();
    static bool Pour(int type);  // asks for a video; false when it has just been asked for
    static inline int type = 0;  // what the last one asked for pays
};
