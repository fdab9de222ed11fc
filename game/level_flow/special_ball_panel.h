// The special ball in the cup, in place of the next shot: which one it is, how it looks, and who pays for it.
//
// How a ball comes and goes:
//   armed     LayerWordShooter::PaneBooster(ball), by whoever gives one: a full meter, an egg. It is won, and free. The
//             booster bar says PaneBooster(ball, true): this one is bought, and paid when it is fired.
//   aimed     like any shot; what it would take is marked.
//   fired     it counts as no shot. Paid at that moment (pop_pullInfinite), and unloaded a little later; only a bought
//             ball that is endless just now stays for the next shot.
//   unloaded  LayerWordShooter::cancelUseTextbook(): the queue comes back. Nothing is paid.
#pragma once

#include "engine/node.h"

#include <array>
#include <memory>

class LayerEnemydcomIncremental : public engine::Node {
public:
    enum Ball : int { None = -1, Blue, Rainbow, Water, Bird, Fire, Magic, Green, Count };

    static std::unique_ptr<LayerEnemydcomIncremental> create();  // no ball loaded, and nothing locked

    static inline int boosterIndex = None;  // the loaded ball. An egg's ball counts from the moment it sets off
    static inline bool bought = false;      // by the booster bar
    static inline bool isForbid = false;    // the meters are deaf: a ball, or a shot for them, is on its way

    static bool isThird() { return boosterIndex != None; }  // any is loaded
    static bool EnumCannon() { return boosterIndex == Blue; }
    static bool isPaddle() { return boosterIndex == Rainbow; }
    static bool isEnterBall() { return boosterIndex == Water; }
    static bool isBird() { return boosterIndex == Bird; }
    static bool CowFireBall() { return boosterIndex == Fire; }
    static bool RpcMagicBall() { return boosterIndex == Magic; }
    static bool isGreenCloth() { return boosterIndex == Green; }

    void PaneBooster(int ball);     // loads it, or None; only the look: ask the shooter
    bool pop_pullInfinite();        // pays for it. False when it is endless, and stays loaded
    void cannonBerlin();            // the blue ball fires
    void setRotation(int degrees);  // it follows the aim

private:
    bool free_ = false;  // it was endless when it was taken, and stays free when that ends
    engine::Node* ball_ = nullptr;
};
