// What all passes share: how a claim is handed over, and where their lists open. Which steps are reached, and who took
// what, each pass knows itself.
#pragma once

#include "engine/widgets.h"
#include "game/economy/owed_rewards.h"

#include <vector>

// What a claim brings. It was marked as taken and is owed in the same frame. Empty: nothing was reached, or all of it
// had been taken.
struct PassClaim {
    std::vector<Item> prizes;  // each kind once
    Owed owed;

    explicit operator bool() const { return !prizes.empty(); }
};

PassClaim claimed(const std::vector<Item>& prizes);

// They stand in rows, and fly off. `then` is called when they have landed.
void showClaim(engine::Node& over, const PassClaim& claim, const std::function<void()>& then = {});

// Lists of passes grow downwards. This one opens with the player's next step in the middle of its window.
void showStep(engine::ScrollView& list, int step, float pitch);
