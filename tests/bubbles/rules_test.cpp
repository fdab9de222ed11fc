// What a bubble answers when the rules ask.
#include "game/bubbles/normal.h"

#include "engine/files.h"

#include <gtest/gtest.h>

namespace {

using B = RelaxBubbleWhen;
using I = BubbleItems;
using T = BubbleTypes;

constexpr int kRed = BubbleColors::Red, kBlue = BubbleColors::Blue;

// A helmet needs both fields, the item and its closed state. Closed, it hides the first colour and
// leaves the second open to match.
void closeHelmet(B& b) {
    b.items[I::Helmet] = true;
    b.helmetOpen = 0;
}

// A red bubble with a blue half, changed by `put`, and what it then answers.
struct Case {
    // The defaults are the answers of a plain bubble, so a row names what its state changes. The
    // values go by position: to change a late one, those before it must be written out as well.
    const char* name;
    void (*put)(B&);
    int color = kRed;
    const char* red = "yyyy";   // ArmColor(red): freely, cover blocks, lock blocks, both block
    const char* blue = "yyyy";  // ArmColor(blue)
    bool shares = true;         // isIterationColor with a plain red one
    bool free = false, landing = false, removable = true, ticket = true;
};

// Some neighbours differ in one detail. A rope in state 1 changes nothing, while state 2 takes
// both colours away. An iron link loses its first colour, but an iron trigger keeps both. An empty
// place is free to land on until a lock closes it. The faded ghost still reports red, yet matches
// no colour.
const Case kCases[] = {
    {"plain", [](B&) {}},
    {"cover", [](B& b) { b.items[I::Cover] = true; }, kRed, "ynyn", "ynyn"},
    {"ice", [](B& b) { b.items[I::Ice] = true; }, kRed, "yynn", "yynn", false},
    {"alien", [](B& b) { b.items[I::Alien] = true; }, kRed, "yynn", "yynn"},
    {"dirt", [](B& b) { b.dirt = true; }, kRed, "yynn", "yynn", false, false, false, true, false},
    {"bee cell", [](B& b) { b.items[I::BeeCellB] = true; }, kRed, "yynn", "yynn", true, false, false, false, false},
    {"helmet", closeHelmet, 0, "nnnn", "yyyy", false, false, false, true, false},
    {"panda 1", [](B& b) { b.pandaBallState = 1; }, kRed, "yyyy", "yyyy", true, false, false, true, false},
    {"panda 2", [](B& b) { b.pandaBallState = 2; }, 0, "nnnn", "nnnn", false, false, false, true, false},
    {"rope", [](B& b) { b.ropeState = 1; }},
    {"locked", [](B& b) { b.ropeState = 2; }, 0, "nnnn", "nnnn", false},
    {"grown", [](B& b) { b.topVineState = 2; }, 0, "nnnn", "nnnn", false, false, false, true, false},
    {"faded ghost", [](B& b) { b.ghostState = 2; }, kRed, "nnnn", "nnnn", false, true, true, false, false},
    {"iron link", [](B& b) { b.subKind = 16; }, 0, "nnnn", "yyyy", false, false, false, false, false},
    {"iron trigger", [](B& b) { b.subKind = 19; }, kRed, "yyyy", "yyyy", true, false, false, true, false},
    {"vine link", [](B& b) { b.vineCode = 211; }, 0, "nnnn", "yyyy", false, false, false, false, false},
    {"blossom", [](B& b) { b.vineCode = 210; }, kRed, "yyyy", "yyyy", true, false, false, true, false},
    {"empty", [](B& b) { b.type = T::Empty; }, 0, "nnnn", "nnnn", false, true, true},
    {"locked empty", [](B& b) { b.type = T::Empty, b.ropeState = 2; }, 0, "nnnn", "nnnn", false},
    {"leaf", [](B& b) { b.type = T::Leaf; }, 0, "nnnn", "nnnn", false, false, true},
};

// The lock is the outer loop and the cover the inner one, which gives the order of the strings in
// the table. A state that blocks by cover reads "ynyn", and one that blocks by lock reads "yynn".
std::string matches(const B& b, int colour) {
    std::string answers;
    for (bool lock : {false, true})
        for (bool cover : {false, true}) answers += b.ArmColor(colour, cover, lock) ? 'y' : 'n';
    return answers;
}

// Makes a bubble outside any scene, owned by the caller. A second colour of 0 means that there is
// none.
std::unique_ptr<DepartmentBubbleNormal> made(int colour, int second = 0) {
    auto bubble = std::make_unique<DepartmentBubbleNormal>();
    bubble->colour = colour;
    bubble->secondColour = second;
    return bubble;
}

}  // namespace

TEST(BubbleRules, StatesAndColours) {
    engine::files::setRoot(CONTENT_FOLDER);
    // Plain red without a second half, so the sharing column tests red alone. That is why the
    // helmet shares nothing here, though its blue half still matches.
    auto red = made(kRed);
    for (const Case& c : kCases) {
        SCOPED_TRACE(c.name);
        // A fresh bubble for each row, as put has no way back here.
        auto b = made(kRed, kBlue);
        c.put(*b);
        EXPECT_EQ(b->color(), c.color);
        EXPECT_EQ(matches(*b, kRed), c.red);
        EXPECT_EQ(matches(*b, kBlue), c.blue);
        EXPECT_EQ(b->isIterationColor(red.get(), false), c.shares);
        EXPECT_EQ(b->isContribution(), c.free);
        EXPECT_EQ(b->isHotelEndPos(), c.landing);
        EXPECT_EQ(b->isReason(), c.removable);
        EXPECT_EQ(b->canUmlTickect(), c.ticket);
    }
}

TEST(BubbleRules, SharedColours) {
    engine::files::setRoot(CONTENT_FOLDER);
    // One common colour is enough, in whichever half it lies: 1/3 and 2/3 share the 3, while 1/3
    // and 2/4 share nothing.
    const struct {
        int first, second, otherFirst, otherSecond;
        bool shared;
    } cases[] = {{1, 0, 1, 0, true}, {1, 0, 2, 0, false}, {1, 2, 2, 0, true},
                 {1, 0, 2, 1, true}, {1, 3, 2, 3, true},  {1, 3, 2, 4, false}};
    for (const auto& c : cases) {
        auto other = made(c.otherFirst, c.otherSecond);
        EXPECT_EQ(made(c.first, c.second)->isIterationColor(other.get(), false), c.shared);
        // Being of the two-coloured type must not alter the answer, so the same pair is asked
        // again.
        other->type = T::DualColor;
        EXPECT_EQ(made(c.first, c.second)->isIterationColor(other.get(), false), c.shared);
    }
    auto covered = made(1), red = made(1);
    covered->items[I::Cover] = true;
    // With the flag set, the cover of the bubble that is asked blocks it, but not the cover of the
    // one passed in. The answer therefore depends on which of the two is asked.
    EXPECT_FALSE(covered->isIterationColor(red.get(), true));
    EXPECT_TRUE(red->isIterationColor(covered.get(), true)) << "only its own cover counts";
    // A missing neighbour is allowed as an argument and shares nothing.
    EXPECT_FALSE(red->isIterationColor(nullptr, false));
}
