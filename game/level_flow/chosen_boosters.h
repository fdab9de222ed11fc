// The boosters for the coming level. They are chosen before it, and used up one after the other when it begins.
#pragma once

struct ChosenBoosters {
    enum Place { Lightning, ExtraBubble, Glowworm, ThreeBoosters, ThreeShots, FiveShots, Places };
    static inline int isSelect[Places] = {};   // how often each is used
    static inline int given[4] = {};           // so many of these cost the player nothing: a row of wins brought them
    static inline int videoFinalBooster = -1;  // an item won with a video, on top of them; his own until it is used
    static inline bool shouldShowVideoGuide = false;  // the next time a video is offered for one, a hand points at it
};
