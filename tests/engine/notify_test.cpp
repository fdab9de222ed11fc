/*
 * Checks who hears a posted notification, and in which order, while observers are freed, forgotten
 * and added from inside a running post. Each observer adds its letter to one string, so the string
 * is the order of delivery.
 */
#include "engine/notify.h"

#include "engine/node.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

TEST(Notify, DeliversInOrderWhileObserversComeAndGo) {
    auto a = std::make_unique<Node>(), b = std::make_unique<Node>(), c = std::make_unique<Node>();
    Node late;
    std::string heard;
    // Gives "aoc": b is freed before its turn, "o" comes from the inner post, and the two new
    // observers wait. This function goes on after forget() has dropped its own registration.
    notify::observe(*a, "news", [&] {
        heard += "a";
        b.reset();
        notify::forget(*a);
        notify::observe(*a, "news", [&] { heard += "A"; });
        notify::observe(late, "news", [&] { heard += "l"; });
        notify::post("other");  // one inside the other
    });
    notify::observe(*b, "news", [&] { heard += "b"; });
    notify::observe(*c, "news", [&] { heard += "c"; });
    notify::observe(*c, "news", [&] { heard += "second"; });  // the first stays
    notify::observe(*c, "other", [&] { heard += "o"; });
    notify::post("news");
    EXPECT_EQ(heard, "aoc") << "who came during a post hears the next one";
    heard.clear();
    notify::post("news");
    // "A" comes after "c", because observing again puts a at the end.
    EXPECT_EQ(heard, "cAl");
    heard.clear();
    c->remove();  // removed, though not freed yet
    notify::forget(late, "news");
    notify::post("news");
    notify::post("other");
    notify::post("nobody hears this");
    EXPECT_EQ(heard, "A");
}

}  // namespace
