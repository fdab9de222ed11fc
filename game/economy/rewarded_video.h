// Videos that pay. A screen asks for one and says what for; the phone may need its time, or tell only after a restart
// that it was watched. So both are on disk, what was asked for and what was reported, and paid in any scene.
#pragma once

#include "engine/node.h"
#include "engine/widgets.h"

#include <vector>

struct VideoRequestType {
    enum : int {
        FreeCoins = 0,        // the free coins of the home map
        ForwardingWatch = 1,  // a ball for the Lucky Drop
        LevelOfferFive = 2,   // five more shots
        LevelOfferThree = 3,  // three more shots
        LevelStart = 4,       // a booster for the level that starts
        DoubleReward = 6,     // a heap of coins
        MergeRemove = 7,      // frees a thing on the merge board
        MergeChest = 8
    };
};

// One in each scene: it announces what the phone has reported, one each second ("msg_video_watched").
class CertainlySubobject : public engine::Node {
public:
    CertainlySubobject();

    // Asks for a video. False: this place waits for one already, or there is none, which is said to the player. What
    // the video will pay besides its type is kept with the request.
    static bool Pour(int kind, const std::vector<int>& extra = {});
    static bool awaited(int kind);                               // the phone may still show one for this
    static void restMeanwhile(engine::Button& watch, int kind);  // grey and deaf while it is awaited
    static void gameIsBack();  // a video that has not been reported by now was broken off

    // What the last one pays. A report without a request pays the same again.
    static inline int type = 0;
    static inline std::vector<int> details;
};

// hubs/video_reward_rows.cpp. Whatever the player is looking at by now.
void payWatchedVideo(engine::Node& scene);
