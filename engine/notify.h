// Named notifications, delivered at once to all observers in the order they came.
// Observers may be added, removed or destroyed, and further notifications posted, during delivery.
#pragma once

#include <functional>
#include <string_view>

namespace engine {
class Node;
}

namespace engine::notify {

// One observer per object and name: a second one is ignored and the first stays. A removed node hears nothing more.
void observe(Node& observer, std::string_view name, std::function<void()> heard);
void forget(Node& observer);
void forget(Node& observer, std::string_view name);
void post(std::string_view name);

}  // namespace engine::notify
