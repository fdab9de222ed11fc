/*
 * Decides whether something may open by itself over a node, and lets it wait until then. The test
 * joins the state of the touch with a walk through the running scene, which looks for visible
 * Engages nodes and open pop-ups. The two waiting functions try at once and otherwise look again
 * on a schedule named `what`, so a new call with that name replaces the wait before it.
 */
#include "game/shell/free_hand.h"

#include "engine/meant.h"
#include "engine/stage.h"
#include "game/shell/popup.h"

#include <algorithm>

using namespace engine;

namespace {

bool engages(const Node& node) {
    const auto* engages = dynamic_cast<const Engages*>(&node);
    return engages && engages->now();
}

// A pop-up on which `on` stands, or which is known, hides all that lies below it. One that swings out keeps nobody, but
// the coins that still fly on it do.
bool isEngaged(const Node& below, const Node& on, const PopUps& known) {
    // Children come in drawing order, and a pop-up assigns its result: it wipes out what siblings
    // below it reported. Whatever is found after that, in it or above it, can set the result to
    // true again.
    bool is = false;
    for (const Node* child : below.inDrawingOrder()) {
        if (!child->visible()) continue;
        if (const auto* popUp = dynamic_cast<const PopUp*>(child); popUp && !popUp->closing())
            is = !child->carries(&on) && !std::ranges::count(known, child, &Handle<Node>::get);
        // Engages nodes directly under `on` belong to the one that asks, so they are passed over.
        if ((engages(*child) && &below != &on) || isEngaged(*child, on, known)) is = true;
    }
    return is;
}

bool nothingKeeps(const Node& on, const PopUps& known) {
    const Scene* scene = stage::scene();
    return scene && scene->carries(&on) && !leaves(&on) && !isEngaged(*scene, on, known);
}

constexpr float kLooks = 0.1f;

}  // namespace

PopUps openPopUps(const Node& scene) {
    PopUps all;
    for (const auto& child : scene.children()) {
        if (const auto* popUp = dynamic_cast<const PopUp*>(child.get()); popUp && !popUp->closing())
            all.emplace_back(child.get());
        // A closing pop-up is left out itself, but those inside it are still looked for.
        const PopUps below = openPopUps(*child);
        all.insert(all.end(), below.begin(), below.end());
    }
    return all;
}

bool handIsFree(const Node& on, const PopUps& known) {
    return !touch::isDown() && touch::handRests() && nothingKeeps(on, known);
}

void whenHandIsFree(Node& on, std::string_view what, std::function<bool()> isDue, std::function<void()> opens) {
    on.unschedule(what);
    if (!isDue()) return;
    if (handIsFree(on)) return opens();
    on.every(kLooks, what, [&on, what = std::string(what), isDue = std::move(isDue), opens = std::move(opens)](float) {
        // When it is no longer due, the wait ends without opening. When it is due but the hand is
        // busy, the schedule goes on.
        const bool due = isDue();
        if (due && !handIsFree(on)) return;
        const auto now = opens;  // it goes with its tick
        on.unschedule(what);
        if (due) now();
    });
}

void whenHandIsFreeOrTapsOn(Node& on, std::string_view what, std::function<void()> opens) {
    // In steps, however much a show is hurried.
    constexpr long patience = 60;
    on.unschedule(what);
    if (handIsFree(on)) return opens();
    on.every(kLooks, what,
             [&on, what = std::string(what), opens = std::move(opens), since = stage::steps()](float) mutable {
                 // Anything that keeps the player starts the count again. After 60 steps in a row
                 // without it the hand need not have rested, but no finger may be down at that
                 // moment.
                 if (!nothingKeeps(on, {})) since = stage::steps();
                 const bool insists = !touch::isDown() && stage::steps() - since >= patience;
                 if (!insists && !handIsFree(on)) return;
                 const auto now = opens;  // it goes with its tick
                 on.unschedule(what);
                 now();
             });
}

bool isShowing(const Node& on) {
    const PopUp* screen = popUpAround(&on);
    // Only the direct children of the pop-up are searched for Engages nodes.
    return screen && (screen->isDecided() ||
                      std::ranges::any_of(screen->children(), [](const auto& child) { return engages(*child); }));
}
