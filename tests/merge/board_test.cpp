// What a drag or a tap makes of the board, and that it is stored.
#include "game/merge/board/merge_board.h"

#include "engine/chance.h"
#include "engine/sprite.h"
#include "game/merge/board/found_items.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/board/storage.h"
#include "game/merge/build/builds.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_season.h"
#include "game/merge/merge_tickets.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <algorithm>
#include <sstream>

namespace {

using namespace engine;

// Boards are written by their first row: "4.1 26.2:7 0 5.5!" is a flower, a box with 7 charges, a free cell, and an
// item in a bubble. All else is free.
class Board : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        // Boxes and generators draw what they give; a set chance makes that repeat from run to
        // run.
        chance::fix(5);
    }

    // Writes the row as stored text, which the board is then read from, so a position can be set
    // up without playing. 4.1 26.2:7 becomes 4*1*26*2* in merge_plate and 1*0*7*0*0*0*0* in
    // merge_plate_birth, where the leading 1 is the column. The remaining places get the type in
    // everywhere at level 1, or stay free if it is 0.
    static void lay(const std::string& row, int everywhere = 0) {
        std::string things, states, bubbles, word;
        std::istringstream words(row);
        int column = 0;
        for (; words >> word; ++column) {
            // stoi stops at the first character that does not belong to the number: from 26.2:7
            // the level is read as 2, and the type below as 26.
            const int level = word == "0" ? 0 : std::stoi(word.substr(word.find('.') + 1));
            things += std::to_string(std::stoi(word)) + "*" + std::to_string(level) + "*";
            if (auto charges = word.find(':'); charges != std::string::npos)
                states += std::to_string(column) + "*0*" + word.substr(charges + 1) + "*0*0*0*0*";
            if (word.ends_with('!')) bubbles = std::to_string(column) + "*0*" + std::to_string(getAllUneasy() + 30);
        }
        for (; column < 63; ++column) things += std::to_string(everywhere) + (everywhere ? "*1*" : "*0*");
        settings::setString("merge_plate", things);
        settings::setString("merge_plate_birth", states);
        settings::setString("merge_bubbles", bubbles);
    }

    // Writes the board's first row in the notation lay reads, so both can be compared as text.
    // Charges of 0 are left out: 17.1:0 comes back as 17.1.
    static std::string row(int length = 4) {
        std::string text;
        const MergeBoard& board = MergeBoard::current();
        for (int column = 0; column < length; ++column) {
            const MergeItem& item = board.at({column, 0});
            text += (column ? " " : "") + std::to_string(item.type);
            if (item) text += "." + std::to_string(item.level);
            if (item.charges) text += ":" + std::to_string(item.charges);
            if (board.inBubble({column, 0})) text += "!";
        }
        return text;
    }

    // Occupied cells, found as all cells less the free ones; what is in a bubble counts too. A
    // full board gives 59, as not each of the 63 stored places is a cell of the board.
    static int things() {
        return static_cast<int>(MergeBoard::cells().size()) - MergeBoard::current().HorseCanAddLifeboatPosCount();
    }
};

TEST_F(Board, DragsMergeSwapFeedAndCopy) {
    using enum MergeDrop::What;
    // Equal items that cannot rise go back, while unlike ones change places. Two boxes with 3 and
    // 7 charges give one with 11, one more than their sum. A magic shell copies up to a level of
    // its own: 23.4 still copies 5.8 but not 5.9, while 25.4 copies 12.12.
    const struct {
        const char* why;
        const char* before;
        int from, to;
        const char* after;
        MergeDrop::What what;
        bool shownBefore;  // while it is dragged
        int chains = 0;    // stored build
    } cases[] = {
        {"equal ones merge", "5.3 5.3 0 0", 0, 1, "0 5.4 0 0", Merged, true},
        {"levels differ", "5.2 5.4 0 0", 0, 1, "5.4 5.2 0 0", Swapped, false},
        {"kinds differ", "5.2 4.2 0 0", 0, 1, "4.2 5.2 0 0", Swapped, false},
        {"to a free cell", "26.2:7 0 0 0", 0, 2, "0 0 26.2:7 0", Swapped, false},
        {"on itself", "5.2 0 0 0", 0, 0, "5.2 0 0 0", Back, false},
        {"at the chain's end, and of no longer chain", "8.14 8.14 0 0", 0, 1, "8.14 8.14 0 0", Back, false},
        {"what never rises", "22.6 22.6 0 0", 0, 1, "22.6 22.6 0 0", Back, false},
        {"two boxes", "26.1:3 26.1:7 0 0", 0, 1, "0 26.2:11 0 0", Merged, true},
        {"two treasures lose the charges of their level", "13.6:6 13.6:6 0 0", 0, 1, "0 13.7 0 0", Merged, true},
        {"a bubble moves with what is in it", "5.5! 4.2 0 0", 0, 1, "4.2 5.5! 0 0", Swapped, false},
        {"nothing merges with what is for sale", "5.5 5.5! 0 0", 0, 1, "5.5! 5.5 0 0", Swapped, false},
        {"a treasure is fed", "29.3 13.6:6 0 0", 0, 1, "0 13.6:6 0 0", Fed, false},
        {"with nothing else", "29.2 13.6:6 0 0", 0, 1, "13.6:6 29.2 0 0", Swapped, false},
        {"a magic shell copies", "23.4 5.8 0 0", 0, 1, "5.8 5.8 0 0", Copied, true},
        {"no more than it can", "23.4 5.9 0 0", 0, 1, "5.9 23.4 0 0", Swapped, false},
        {"the best of them copies more", "25.4 12.12 0 0", 0, 1, "12.12 12.12 0 0", Copied, true},
        {"but nothing that is for sale", "25.4 5.7! 0 0", 0, 1, "5.7! 25.4 0 0", Swapped, false},
        {"nor another magic one", "23.4 24.4 0 0", 0, 1, "24.4 23.4 0 0", Swapped, false},
        {"two magic ones stay", "23.4 23.4 0 0", 0, 1, "23.4 23.4 0 0", Back, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.why);
        lay(one.before);
        MergeBoard& board = MergeBoard::current();
        // Asked before the drop, which changes the board. It holds for merging and copying;
        // feeding is not announced.
        EXPECT_EQ(board.fits({one.from, 0}, {one.to, 0}), one.shownBefore);
        EXPECT_EQ(board.drop({one.from, 0}, {one.to, 0}).what, one.what);
        EXPECT_EQ(row(), one.after);
        steps(1);
        // Ends and restarts the game, so the row has to come from what was stored and not from
        // memory.
        kill();
        start();
        EXPECT_EQ(row(), one.after) << "after a kill";
    }
}

TEST_F(Board, TheEndOfAChainLeadsIntoALongerOne) {
    // Level 7 is the end of chain 1, so the merged item changes its type. The test leaves open
    // which type comes and checks its bounds instead.
    lay("1.7 1.7");
    ASSERT_EQ(MergeBoard::current().drop({0, 0}, {1, 0}).what, MergeDrop::Merged);
    const MergeItem made = MergeBoard::current().at({1, 0});
    EXPECT_EQ(made.level, 8);
    EXPECT_GE(SouthItemThank::SolveMaxLevels(made.type), 8);
    EXPECT_LE(made.type, 8) << "a chain that is still closed";
}

TEST_F(Board, TapsPayAndGive) {
    const struct {
        const char* why;
        const char* before;
        const char* after;
        // The tapped thing is counted too: a box at 26.4:16 stays and gives one, which makes 2,
        // while one with its last charge goes and leaves 1.
        int coins, comes;  // coins; things that are there afterwards
        int everywhere = 0;
    } cases[] = {
        {"a coin is spent", "22.3", "0", 80, 0},
        {"a box gives one more", "26.4:16", "26.4:15", 0, 2},
        {"its last one uses it up", "26.4:1", "0", 0, 1},
        {"a toolhouse recovers", "17.1:1", "17.1", 0, 2},
        {"and gives nothing meanwhile", "17.1:0", "17.1", 0, 1},
        {"a hungry treasure gives nothing", "13.6:6", "13.6:6", 0, 1},
        {"most things give nothing", "5.5", "5.5", 0, 1},
        {"a full board takes nothing", "26.4:16", "26.4:16", 0, 59, 5},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(one.why);
        lay(one.before, one.everywhere);
        // A generator without charges needs the time at which it recovers, the fourth field, which
        // lay leaves at 0. With 99 to go it is still empty when tapped.
        if (std::string(one.before) == "17.1:0")
            settings::setString("merge_plate_birth", "0*0*0*" + std::to_string(getAllUneasy() + 99) + "*0*0*0*");
        const MergeTap tap = MergeBoard::current().tap({0, 0});
        EXPECT_EQ(tap.coins, one.coins);
        EXPECT_EQ(row(1), one.after);
        EXPECT_EQ(things(), one.comes);
        EXPECT_TRUE(!tap.output || MergeBoard::current().at(*tap.output));
    }
}

TEST_F(Board, FedTreasuresGive) {
    lay("29.3 13.6:6");
    MergeBoard& board = MergeBoard::current();
    // Feeding comes first: unfed, the same treasure gives nothing on a tap.
    board.drop({0, 0}, {1, 0});
    const auto given = board.tap({1, 0}).output;
    ASSERT_TRUE(given);
    EXPECT_EQ(board.at(*given).data(), (MergeItemData{14, 1}));
}

TEST_F(Board, GeneratorsRecoverAlsoWhileTheGameIsOff) {
    lay("28.1:0 17.1:0 0 0");
    const int now = getAllUneasy();
    // The first generator recovers in 100. The time of the second is much further off than a
    // recovery lasts, and what is left of it is cut to 14400.
    settings::setString("merge_plate_birth", "0*0*0*" + std::to_string(now + 100) + "*0*0*0*1*0*0*" +
                                                 std::to_string(now + 1000000) + "*0*0*0*");
    MergeBoard& board = MergeBoard::current();
    EXPECT_EQ(board.at({0, 0}).recoveryLeft(), 100);
    EXPECT_EQ(board.at({1, 0}).recoveryLeft(), 14400) << "the clock was set back: as long as it lasts at most";
    EXPECT_EQ(board.at({1, 0}).skipPrice(), 10);
    // Takes the generator from the board into the storage, where its recovery goes on.
    const MergeItem kept = board.FineItem(MergeCell{0, 0});
    ASSERT_TRUE(MergeStorage::addMark(kept));
    steps(1);
    kill();
    clock::advance(101);
    start();
    EXPECT_EQ(MergeStorage::slots()[0], kept);
    MergeBoard::current().addMark(MergeStorage::FineItem(0));
    // Lets the board catch up with the clock; the recovered charges, 14 here, are looked at after
    // that.
    MergeBoard::current().BinaryTime();
    EXPECT_EQ(row(1), "28.1:14");
}

TEST_F(Board, WhatIsForSaleBurstsWithItsBubble) {
    lay("5.6 5.6");
    MergeBoard& board = MergeBoard::current();
    // Merging two 5.6 leaves 5.7 on the board and offers a second 5.7 in a bubble, for 60.
    const auto offered = board.drop({0, 0}, {1, 0}).offer;
    ASSERT_TRUE(offered);
    EXPECT_EQ(board.at(*offered).data(), (MergeItemData{5, 7}));
    EXPECT_EQ(board.bubbleLeft(*offered), 60);
    EXPECT_EQ(on_hand::count({5, 7}), 1) << "the offer is not yet the player's";
    steps(1);
    kill();
    clock::advance(61);
    start();
    MergeBoard::current().BinaryTime();
    EXPECT_EQ(things(), 1);
    // A second restart shows that the bursting was stored as well.
    steps(1);
    kill();
    start();
    EXPECT_EQ(things(), 1);
}

// He may pay for the coins while the bubble bursts, and the game may be killed meanwhile.
TEST_F(Board, WhoGetsTheCoinsForABubbleIsOfferedItAgain) {
    // The bubble lasts 60: after 20 it is still there, after 61 just gone, after three days long
    // gone. The item is offered again in each case.
    for (int later : {20, 61, 3 * 86400}) {
        SCOPED_TRACE(later);
        lay("5.6 5.6");
        // One coin short, so the wish is noted and has to wait for the missing coin.
        setDefaultCent("goldCount", SouthItemThank::buyPrice(7) - 1);
        MergeBoard::current().want(*MergeBoard::current().drop({0, 0}, {1, 0}).offer);
        steps(1);
        kill();
        clock::advance(later);
        start();
        MergeBoard::current().BinaryTime();
        EXPECT_FALSE(MergeBoard::current().offerWanted()) << "he does not have them yet";
        setDefaultCent("goldCount", SouthItemThank::buyPrice(7));
        const auto bubble = MergeBoard::current().offerWanted();
        ASSERT_TRUE(bubble);
        EXPECT_EQ(MergeBoard::current().at(*bubble).data(), (MergeItemData{5, 7}));
        // The whole time again, also in the first case, where part of it was still left. Two
        // things on the board mean that no second bubble was added there.
        EXPECT_EQ(MergeBoard::current().bubbleLeft(*bubble), 60);
        EXPECT_EQ(things(), 2);
        EXPECT_FALSE(MergeBoard::current().offerWanted()) << "once";
    }
}

TEST_F(Board, TakesAllThatIsAskedForOrNothing) {
    lay("5.5 4.5 5.5");
    MergeStorage::addMark(MergeItemData{5, 5});
    MergeStorage::addMark(MergeItemData{4, 6});
    // Just one 4.5 exists, so the first request fails and must leave that one in place. The three
    // 5.5 come from two cells and the first storage slot.
    const MergeItemData tooMany[] = {{4, 5}, {4, 5}}, three[] = {{5, 5}, {5, 5}, {5, 5}};
    EXPECT_FALSE(on_hand::take(tooMany));
    EXPECT_EQ(on_hand::count({4, 5}), 1);
    EXPECT_TRUE(on_hand::take(three));
    EXPECT_FALSE(on_hand::take(three));
    EXPECT_EQ(row(), "0 4.5 0 0");
    EXPECT_EQ(MergeStorage::slots()[1].data(), (MergeItemData{4, 6}));
}

TEST_F(Board, ChestsOpenOnceAndWhenThereIsRoom) {
    lay("0 0 0 0 0", 5);
    // A chest holds six things and five cells are free, so it stays closed and is not used up.
    EXPECT_TRUE(ItemBlueIntegrity::open(0).empty());
    EXPECT_EQ(ItemBlueIntegrity::count(0), 2);
    lay("0 0 0 0 0 0", 5);
    EXPECT_EQ(ItemBlueIntegrity::open(0).size(), 6U);
    EXPECT_EQ(ItemBlueIntegrity::count(0), 1);
    EXPECT_EQ(things(), 59);
    for (int column = 0; column < 6; ++column) EXPECT_LE(MergeBoard::current().at({column, 0}).level, 3);
    // 31 tickets make two chests at 15 each and leave 1.
    ItemBlueIntegrity::changeMany_to_one(31);
    EXPECT_EQ(ItemBlueIntegrity::exchange(), 2);
    EXPECT_EQ(ItemBlueIntegrity::count(0), 3);
    EXPECT_EQ(ItemBlueIntegrity::ticket(), 1);
}

TEST_F(Board, ANewSeasonBeginsAnewAndKeepsWhatWasBought) {
    EXPECT_EQ(MergeSeason::getLeftLinkage(), -1) << "too early in the game";
    setDefaultCent("levelId", 23);
    const int length = 60 * 86400;
    ItemBlueIntegrity::changeModeling(3, 0);
    // Asking for the time left also starts a season when one is due, so the checks of chests and
    // board have to come after it.
    EXPECT_EQ(MergeSeason::getLeftLinkage(), length);
    EXPECT_EQ(ItemBlueIntegrity::count(0), 5) << "what came before the first season stays";
    EXPECT_EQ(things(), 35);
    EXPECT_EQ(MergeBoard::current().pairs().size(), 35U);

    lay("5.5");
    MergeStorage::addMark(MergeItemData{5, 5});
    MergeMethodCasting::rubyPackageChange(30);
    ItemBlueIntegrity::changeModeling(1, 2);
    ItemBlueIntegrity::changeMany_to_one(7);
    // An end further away than a season is long is cut to the full length, and the board with its
    // one thing stays.
    settings::setDouble("merge_endtime", getAllUneasy() + length + 3600.0);  // a flight to the west
    EXPECT_EQ(MergeSeason::getLeftLinkage(), length);
    EXPECT_EQ(things(), 1);
    settings::setDouble("merge_endtime", getAllUneasy() - 10.0);
    EXPECT_EQ(MergeSeason::getLeftLinkage(), -1);
    NodeMergeFlexibility::count = 2;
    EXPECT_FALSE(NodeMergeFlexibility::credit()) << "it ended during the level: no panel, but the tickets count";
    MergeMethodCasting::set(EMergeConfig::PendingChests, 4);
    // Shortly after the end there was no season; a day after it the next one begins. The board is
    // laid out again and the storage emptied, while tickets go on: 7 + 2 from the level = 9.
    settings::setDouble("merge_endtime", getAllUneasy() - 86400.0);
    EXPECT_EQ(MergeSeason::getLeftLinkage(), length);
    EXPECT_EQ(things(), 35);
    EXPECT_FALSE(MergeStorage::slots()[0]);
    EXPECT_EQ(ItemBlueIntegrity::count(0), 5);
    EXPECT_EQ(ItemBlueIntegrity::waiting()[0], 4);
    EXPECT_EQ(ItemBlueIntegrity::count(2), 1);
    EXPECT_EQ(ItemBlueIntegrity::ticket(), 9);
    EXPECT_EQ(MergeMethodCasting::RiverCount(), 30);
    EXPECT_EQ(MergeMethodCasting::get(EMergeConfig::ResetCount), 2);
}

TEST_F(Board, ANewSeasonPaysWhatWasReachedAndNotFetched) {
    setDefaultCent("levelId", 40);
    MergeSeason::getLeftLinkage();
    setDefaultCent("goldCount", 0);
    for (MergeItemData part : MergeBuilds::parts(0)) {
        lay(std::to_string(part.type) + "." + std::to_string(part.level));
        ASSERT_TRUE(MergeBuilds::place(part));
    }
    FoundItems::reset();
    for (int level : {2, 3, 5}) FoundItems::HersUnlock({MergeItemType::Sand, level});  // nothing, 500 coins, a chest
    steps(1);
    kill();
    clock::set({2026, 3, 4, 12, 5});  // a day and five minutes after the end
    start();
    // The second pass shows that a restart does not pay again. Of the 30500 coins 500 are for the
    // found things, the rest for the finished build.
    for (int again = 0; again < 2; ++again) {
        EXPECT_GT(MergeSeason::getLeftLinkage(), 0);
        steps(1);
        kill();
        start();
        EXPECT_EQ(DeliciousDefaultInt("goldCount"), 30500);
        EXPECT_EQ(ItemBlueIntegrity::count(0), 3) << "the two of a new season, and the gift";
        EXPECT_EQ(FoundItems::getRewardMeetCount(), 0);
        EXPECT_EQ(MergeBuilds::getFinishPractice(0), 0);
        EXPECT_EQ(MergeMethodCasting::get(EMergeConfig::ResetCount), 2);
    }
}

TEST_F(Board, StorageSlotsHaveTheirPrice) {
    // The price does not simply rise: slot 25 costs less than 24. A slot that is there from the
    // start gives 0, and so does 100.
    const std::pair<int, int> prices[] = {{2, 0},        {3, 100},      {17, 500000},   {18, 1000000},
                                          {24, 5000000}, {25, 2000000}, {99, 36000000}, {100, 0}};
    for (auto [slot, price] : prices) EXPECT_EQ(MergeStorage::TagItemCost(slot), price) << slot;
    // Enough for slot 3 alone. Slots count from 0 and three are there from the start, so the
    // purchase makes 4.
    setDefaultCent("goldCount", 100);
    EXPECT_TRUE(MergeStorage::buy());
    EXPECT_FALSE(MergeStorage::buy());
    EXPECT_EQ(DeliciousDefaultInt("goldCount"), 0);
    EXPECT_EQ(MergeStorage::slots().size(), 4U);
}

TEST_F(Board, EverythingHasAPictureAndAName) {
    BasketLangString();
    for (int set : {0, 1}) {
        setDefaultCent("merge_set", set);
        // Type 0 stands for a free cell and has no picture to look for.
        for (int type = 1; type < MergeItemType::Count; ++type)
            for (int level = 1; level <= SouthItemThank::SolveMaxLevels(type); ++level) {
                EXPECT_TRUE(Sprite().setPicture(SouthItemThank::getSpriteActivity({type, level})))
                    << type << " " << level;
                EXPECT_FALSE(SouthItemThank::nameOf(type).empty()) << type;
            }
    }
}

}  // namespace
