// Treasure Boxes: for six days the player opens boxes with tickets from levels. Each pays something, and one of a stage
// holds the crown, which leads on to the next.
#pragma once

#include "game/economy/owed_rewards.h"
#include "game/economy/packs.h"
#include "game/events/event_panels.h"
#include "game/events/ticket_event.h"
#include "game/events/timed_event.h"

#include <array>
#include <optional>

// What a tap on a box brought. All of it is the player's in that frame; the screen shows it.
struct BoxOpened {
    int box = 0;
    bool crown = false;
    Item prize;
    std::array<Item, 2> stagePrizes;  // these come with the crown
    bool allCrowns = false;           // it was the last of 20, which pays kAllCrownsPay, too
    Owed owed;                        // all of them
};

// The rules. They run without a screen.
struct LayerOpenModem : TicketRules<LayerOpenModem> {
    static constexpr TimedEvent kEvent{EActivitiesType::OpenBox, 31, 6 * 86400, ""};
    static constexpr int kBoxes = 8, kStages = 20, kAllCrownsPay = 100000;
    static TicketEvent event;

    static void reset();  // a new period
    static void bringHome();
    // For pictures and tests: the player has come to this stage, with a crown from each before it, and so many of its
    // boxes are still closed.
    static void stand(int stage, int closed = kBoxes);
    static void mend();                      // a stage without a box to open is over
    static int BusinessLevelNeededTicket();  // what the next box costs
    static Plays plays();                    // how many boxes the tickets open

    enum class Box { Hidden, Closed, Opened };
    static Box box(int index);  // 0 to 7
    static int stage();         // 0 to 19
    static std::array<Item, 2> stagePrizes(int stage);
    // Nothing, when it is not closed or costs more than the player has.
    static std::optional<BoxOpened> open(int box);

    static int guideFollow();  // the next lesson
    static void ServerGuideIndex(int step);
    static int crowns();
    static void changeOpenBoxDesign(int n);  // more crowns; 0 takes them all
};

// The Crown Pass: each crown opens a row with a prize for everybody, and a golden one for whoever bought the pass. When
// all golden ones are taken, a second pass pays them twice.
struct BoxPass {
    enum State { Offered, Bought, SecondOffered, SecondBought, Done };
    static constexpr int kRows = 10, kFirst = 83, kSecond = 84;  // products

    static State state();
    static void setBuy(State bought);  // never goes back
    static void buyNext(const Sale&);  // the one that is offered; while the event rests, that of the next period
    static bool forSale() { return LayerOpenModem::getLeftLinkage() > 0 && offered(); }
    static State next();  // with which the next period begins: bought while none ran, or one that has opened nothing
    static bool forNext() { return LayerOpenModem::getLeftLinkage() <= 0 && next() == Offered; }
    static int period();  // of the event, and which of its passes
    static Sale shown(int product);
    static bool offered() { return state() == Offered || state() == SecondOffered; }
    static bool paid() { return state() == Bought || state() == SecondBought; }
    static int product() { return state() == Offered ? kFirst : kSecond; }
    static int reached();  // rows
    static int freeTaken();
    static int goldTaken();
    static bool waits();  // a prize can be taken
    static Item freePrize(int row);
    static Item goldPrize(int row);  // as the pass pays it now
    static std::vector<Item> allGold();

    // Counted as taken in this frame: whoever calls grants them in it, too.
    static std::vector<Item> takeFree();
    static std::vector<Item> takeAll();
};
