// Looks over a player's shoulder, and tells of what nobody should meet: something that opens by itself over what a tap
// has just opened, a tap that buys on what came up below the finger, and pop-ups that nobody could see.
#pragma once

#include "engine/stage.h"
#include "game/economy/coins.h"
#include "game/shell/free_hand.h"
#include "game/shell/popup.h"

#include <algorithm>
#include <string>
#include <typeinfo>
#include <utility>
#include <vector>

class Onlooker {
public:
    // As a finger comes down. What has changed since the one before it, or just now, nobody can have meant.
    void comes() {
        const long rested = now_ - std::exchange(cameAt_, now_);
        hasty_ = now_ - goneAt_ < kSeen                           ? "on what a page had covered until now"
                 : showEndedAt_ > now_ - rested && rested < kBeat ? "that should hurry a show"
                                                                  : "";
    }
    // Around each tap. `spent`: it has cost something.
    void tapped() {
        tapAt_ = now_;
        const Shown* top = topmost();
        tappedNew_ = top && tapAt_ - top->since < kSeen ? top->name : "";
    }
    void spent(const std::string& what) {
        if (!tappedNew_.empty()) complain("a tap took " + what + " on " + tappedNew_ + ", which had just come");
        if (!hasty_.empty()) complain("a tap " + hasty_ + " took " + what);
    }

    // A tap on a screen that still comes is answered when it stands.
    bool waitsForAnswer() const {
        const Shown* top = topmost();
        return top && tapAt_ >= top->since && now_ - top->since < kStands;
    }

    // After each step.
    void look() {
        using namespace engine;
        const Scene* scene = stage::scene();
        if (scene != scene_.get()) {
            scene_ = stage::scene();
            shown_.clear();
        }
        const long now = ++now_;
        for (const Handle<Node>& each : openPopUps(*scene)) {
            if (std::ranges::count(shown_, each.get(), &Shown::get)) continue;
            const Shown* below = topmost();
            const bool asked = now - tapAt_ < kAnswer || answers_;
            if (!asked && below && below->asked && !std::ranges::count(kGreet, below->name) && below->since >= tapAt_ &&
                now - below->since < kTurnedTo)
                complain(named(each) + " opened by itself over " + below->name);
            // What a screen's own show comes to is still the answer to the tap that began it.
            const bool goesOn = below && below->shows();
            if (!asked && !goesOn && coinsFlew_ && !coinsHidden_ && ItemCoinsWrite_only::fly())
                complain(named(each) + " opened by itself below coins that still flew");
            coinsHidden_ = true;  // what flies goes out of sight below it
            shown_.push_back({each, named(each), now, asked});
        }
        coinsFlew_ = ItemCoinsWrite_only::fly();
        coinsHidden_ = coinsHidden_ && coinsFlew_;
        for (Shown& each : shown_)
            if (each.open() && !isCovered(*scene, each.get())) ++each.seen;
        std::erase_if(shown_, [&](const Shown& each) {
            if (each.open()) return false;
            goneAt_ = now;
            if (!each.asked && each.seen < kSeen && now - tapAt_ > kTurnedTo) complain("nobody could see " + each.name);
            return true;
        });
        answers_ = waitsForAnswer();
        const Shown* top = topmost();
        if (std::exchange(shows_, top && top->shows()) && !shows_) showEndedAt_ = now;
    }
    std::vector<std::string> complaints;

private:
    // Whoever comes to the merge board or back to the dash is welcomed, and chooses the first flowers at once. Who
    // comes too late for a task is told so, and who comes back to the Super Wheel with a ruby is led on.
    static constexpr std::string_view kGreet[] = {"SceneMerge", "flower_sale", "dream_dash", "journey_tasks",
                                                  "super_wheel"};
    static constexpr long kAnswer = 12, kStands = 40, kSeen = 28, kTurnedTo = 180, kBeat = 20;  // steps
    struct Shown {
        engine::Handle<engine::Node> popUp;
        std::string name;
        long since;
        bool asked;  // a tap has opened it
        long seen = 0;
        engine::Node* get() const { return popUp.get(); }
        bool open() const {
            const auto* node = dynamic_cast<const PopUp*>(popUp.get());
            return node && !node->closing();
        }
        bool shows() const {
            const auto* node = dynamic_cast<const PopUp*>(popUp.get());
            return node && !node->isDecided() && isShowing(*node);
        }
    };
    static std::string named(const engine::Handle<engine::Node>& popUp) {
        const engine::Node& node = *popUp.get();
        return node.name().empty() ? typeid(node).name() : node.name();
    }
    const Shown* topmost() const {
        const auto top = std::ranges::find_if(shown_.rbegin(), shown_.rend(), &Shown::open);
        return top == shown_.rend() ? nullptr : &*top;
    }
    void complain(std::string what) { complaints.push_back(std::move(what)); }

    engine::Handle<engine::Node> scene_;
    std::vector<Shown> shown_;
    long now_ = 0, tapAt_ = 0, cameAt_ = 0, goneAt_ = -kSeen, showEndedAt_ = -1;  // they go on when the phone has died
    bool coinsFlew_ = false, answers_ = false, shows_ = false;                    // at the last look
    bool coinsHidden_ = false;
    std::string tappedNew_, hasty_;
};
