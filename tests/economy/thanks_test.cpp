// When the pages come that say thanks, what else the phone brings late, and all that waits for a free hand.
#include "game/economy/thanks.h"
#include "game/events/event_popups.h"
#include "game/shell/free_hand.h"
#include "tests/player.h"

namespace {

using engine::Node;

// All pages share one layout and differ in name, by which isOpen() and closeOpen() find them.
Node* open(Node& on, const char* name) {
    return show<EventNotice>(on, name, EventPage{.layout = "board_events/packs_bought.csb"});
}

class Thanks : public Player {
protected:
    static Node& scene() { return *engine::stage::scene(); }

    static thanks::Page page(const char* name) {
        // Keeps only the pointer to the name, which must outlive the page's wait; the tests pass
        // literals.
        return [name](Node& over) { return open(over, name); };
    }
    // Gives the waiting pages a second and one chance to open, so a false answer means that the
    // page is still held back.
    bool comes(const char* name) {
        steps(60);
        thanks::showNext(scene());
        return isOpen(name);
    }
};

}  // namespace

TEST_F(Thanks, ASecondPageFollowsTheFirstAndNeverCoversWhatHeHasTurnedTo) {
    open(scene(), "shop");
    // Ordered while the shop is open, so both thanks belong over it. The bonus is queued behind
    // its own first page, ahead of the other order.
    for (int pack : {1, 2}) thanks::ordered(pack);
    thanks::say(scene(), thanks::orderOf(1), page("first"), page("bonus"));
    thanks::say(scene(), thanks::orderOf(2), page("other"));
    EXPECT_TRUE(isOpen("first")) << "over the shop in which it was ordered";
    EXPECT_FALSE(comes("bonus")) << "one at a time";
    closeOpen("first");
    // A page opened in the meantime holds the bonus back until it is closed.
    open(scene(), "game");
    EXPECT_FALSE(comes("bonus"));
    closeOpen("game");
    EXPECT_TRUE(comes("bonus"));
    EXPECT_FALSE(isOpen("other")) << "it belongs to the first";
    closeOpen("bonus");
    EXPECT_TRUE(comes("other"));
}

TEST_F(Thanks, WhoComesBackToTheShopIsThankedThere) {
    open(scene(), "shop");
    thanks::ordered(1);
    closeOpen("shop");
    steps(60);
    // Both this tap and the shop opened anew are recent, so the thanks wait. After 180 quiet steps
    // they may come.
    engine::touch::tap({10, 10});
    open(scene(), "shop");
    thanks::say(scene(), thanks::orderOf(1), page("thanks"));
    EXPECT_FALSE(comes("thanks")) << "he has just opened it";
    steps(180);
    EXPECT_TRUE(comes("thanks"));
}

TEST_F(Thanks, AnOldOrderMayComeOverAPageButNotIntoAShowAndALatePrizeOverNothing) {
    // While this node lives, something is being shown on the page, and nothing may open over it.
    Node* turns = open(scene(), "shop")->make<Engages>();
    // Pack 3 has not been ordered in this game yet, so its thanks count as an old order's and wait
    // for a quiet moment.
    thanks::say(scene(), thanks::orderOf(3), page("old"));
    EXPECT_FALSE(comes("old"));
    turns->remove();
    engine::touch::tap({10, 10});
    EXPECT_FALSE(comes("old")) << "he has just tapped there";
    steps(180);
    EXPECT_TRUE(comes("old"));
    closeOpen("old");
    thanks::comeLate(scene(), page("prize"));
    EXPECT_FALSE(comes("prize"));
    // Now the same pack is ordered over the open shop, so its thanks open at once, ahead of the
    // prize, which waits until no page is left.
    thanks::ordered(3);
    thanks::say(scene(), thanks::orderOf(3), page("new"));
    EXPECT_TRUE(isOpen("new")) << "it does not wait for the prize";
    closeOpen("new");
    closeOpen("shop");
    EXPECT_TRUE(comes("prize"));
}

TEST_F(Thanks, NothingComesWhileCoinsStillFlyOnAPageThatLeaves) {
    open(scene(), "shop")->make<Engages>();  // as coins do
    // The closed page is still leaving with its node on it, so the prize may not open in the same
    // moment. A second later it may.
    closeOpen("shop");
    thanks::comeLate(scene(), page("prize"));
    EXPECT_FALSE(isOpen("prize"));
    EXPECT_TRUE(comes("prize"));
}

// An offer waits below a page that he has open. By the time he closes it, he has helped himself.
TEST_F(Thanks, WhatIsNoLongerDueWhileItWaitsNeverComes) {
    int came = 0;
    for (const bool helpsHimself : {true, false}) {
        bool due = true;
        open(scene(), "page");
        whenHandIsFree(
            scene(), "offer", [&] { return due; }, [&] { ++came; });
        steps(30);
        // Not due for 30 steps only, and due again before the page closes. The offer must be
        // dropped when that is noticed, not merely tested at the end.
        due = !helpsHimself;
        steps(30);
        due = true;
        closeOpen("page");
        steps(60);
        // The counter runs on through both rounds: 0 after the first, 1 after the second.
        EXPECT_EQ(came, helpsHimself ? 0 : 1);
    }
}
