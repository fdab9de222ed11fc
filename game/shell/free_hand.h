// What opens by itself waits for a free hand. Pop-ups, shops, prizes and notes that nobody has just tapped for all ask
// here, at the moment they would come, and before they count as shown.
#pragma once

#include "engine/node.h"

#include <functional>
#include <string_view>
#include <utility>
#include <vector>

// Add one to a screen that keeps the player: while a wheel turns there, a house rises, a lesson waits or coins fly.
// Pop-ups need none: they keep him while they are open.
class Engages : public engine::Node {
public:
    explicit Engages(std::function<bool()> now = [] { return true; }) : now_(std::move(now)) {}
    bool now() const { return now_(); }

private:
    std::function<bool()> now_;
};

using PopUps = std::vector<engine::Handle<engine::Node>>;
PopUps openPopUps(const engine::Node& scene);

// Whether something may open by itself over this node: its scene is the one that the player sees, his hand rests, and
// nothing that keeps him lies over it. What `on` itself shows does not count: it is the one that asks. What he has
// ordered also comes over the pop-ups that were open then, `known` to him.
bool handIsFree(const engine::Node& on, const PopUps& known = {});

// At once, or as soon as it is. Never, when `on` goes first. One at a time for each `what`: the last one counts.
// While it waits, it is asked again and again whether it is still due; once it is not, it never comes. So an offer says
// here why it is made, and that nobody has it open: who closes it does not get it twice.
void whenHandIsFree(engine::Node& on, std::string_view what, std::function<bool()> isDue, std::function<void()> opens);
// For what stays due whatever the player does meanwhile: a prize that he has won, the next step of a show. It comes as
// well when he has tapped on for a second with nothing in the way: he wants to see it.
void whenHandIsFreeOrTapsOn(engine::Node& on, std::string_view what, std::function<void()> opens);

// Whether the pop-up on which this stands shows something. What leads away from it rests then.
bool isShowing(const engine::Node& on);
