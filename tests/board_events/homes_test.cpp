// The rules of the two homes to furnish.
#include "game/board_events/homes.h"

#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <algorithm>
#include <map>

using namespace engine;

namespace {

using Rooms = LayerDecorateRoll;
using Panda = ContributionPandaHome;

// Starts both homes in a fresh period for each test. The lesson counter is set by hand, because a
// lesson has a say in what lies below the covers.
class Homes : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        for (HomeEvent* home : {&Rooms::event, &Panda::event}) {
            home->content.period->letRun(86400);
            home->startPeriod();
            home->set(home->content.slots.lessons, 6);
        }
    }
    // Lifts one cover after the other until the piece is found.
    static Uncovered find(HomeEvent& home) {
        // One ticket for each possible cell, so the search cannot fail for want of tickets. Cells
        // that cannot be lifted give nothing and are passed over.
        home.letHave(HomeBoard::kMost);
        for (int cell = 0; cell < HomeBoard::kMost; ++cell)
            if (auto lifted = home.uncover(cell); lifted && lifted->piece != Uncovered::kNone) return *lifted;
        ADD_FAILURE() << "there is nothing below";
        return {};
    }
};

}  // namespace

// A piece that stuck out over an edge would hide fewer cells than its shape has ones. Each stand()
// may lay it elsewhere, hence the 30 draws, while a second look at the board must find it unmoved.
TEST_F(Homes, APieceLiesWhollyOnItsBoardWhereverItLies) {
    for (HomeEvent* home : {&Rooms::event, &Panda::event})
        for (int room = 0; room < static_cast<int>(home->content.rooms.size()); ++room) {
            const auto& pieces = home->content.rooms[static_cast<std::size_t>(room)].pieces;
            for (int piece = 0; piece < static_cast<int>(pieces.size()); ++piece)
                for (int draw = 0; draw < 30; ++draw) {
                    home->stand(room, piece);
                    const HomeBoard board = home->board();
                    const auto cells = std::ranges::count(pieces[static_cast<std::size_t>(piece)].shape, '1');
                    ASSERT_EQ(board.hides.count(), cells)
                        << home->content.key << " room " << room << " piece " << piece;
                    ASSERT_EQ(home->board().hides, board.hides) << "it stays where it is";
                }
        }
}

TEST_F(Homes, ChaptersAndRoomsEndWithTheirLastPieceAndPayWhatTheyShow) {
    struct Room {
        HomeEvent& home;
        int pieces;
        std::map<int, int> chapterCoins;  // after so many pieces
        int topCoins;
    };
    // The entries build on each other, since home refers to the one event: the third begins only
    // because the second completed room 1 and room 0 came round again.
    const Room played[] = {
        {Rooms::event, 21, {{5, 16000}, {10, 18000}, {15, 19000}, {21, 20000}}, 70000},
        {Rooms::event, 14, {{4, 21000}, {9, 22000}, {14, 24000}}, 90000},
        {Rooms::event, 21, {{5, 16000}, {10, 18000}, {15, 19000}, {21, 20000}}, 70000},
        {Panda::event, 30, {{7, 20000}, {14, 20000}, {22, 30000}, {30, 30000}}, 100000},
    };
    for (const auto& [home, pieces, chapterCoins, topCoins] : played)
        for (int piece = 0; piece < pieces; ++piece) {
            SCOPED_TRACE(testing::Message() << home.content.key << " piece " << piece);
            const int before = ItemCoinsWrite_only::count();
            int below = 0;
            Uncovered found;
            home.letHave(HomeBoard::kMost);
            // Coins are added for every cover lifted, while found ends up as the last one, the one
            // that freed the piece.
            for (int cell = 0; found.piece == Uncovered::kNone && cell < HomeBoard::kMost; ++cell)
                if (auto lifted = home.uncover(cell)) below += lifted->coins, found = *lifted;
            EXPECT_EQ(found.piece, piece);
            // Chapters are keyed by the pieces placed, and piece counts from 0, hence the 1. Piece
            // 4 of the first room is the fifth and brings 16000.
            const auto chapter = chapterCoins.find(piece + 1);
            EXPECT_EQ(found.chapter != Uncovered::kNone, chapter != chapterCoins.end());
            EXPECT_EQ(found.roomDone, piece + 1 == pieces);
            EXPECT_TRUE(piece >= 2 || found.pays == 1000);
            // Both can fall due at once: the 21st piece of the first room brings 20000 for the
            // chapter and 70000 for the room.
            const int prizes = (chapter == chapterCoins.end() ? 0 : chapter->second) + (found.roomDone ? topCoins : 0);
            // Worked out before found is emptied below, which loses these values.
            const int pays = found.pays * (found.doubled ? 2 : 1);
            found = {};  // what is not shown is paid at once
            EXPECT_EQ(ItemCoinsWrite_only::count() - before, below + pays + prizes);
        }
    EXPECT_EQ(Rooms::event.room(), 1) << "living and dining room take turns";
    // Completed rooms stay furnished while the other is played, but the pandas have a single home,
    // which starts over.
    EXPECT_EQ(Rooms::event.placed(0), 21);
    EXPECT_EQ(Panda::event.placed(0), 0) << "an empty home";
}

// The record says that all pieces are found but the room was never closed. mend() has to pay the
// last chapter and the room, so 20000 + 70000 = 90000 for room 0 and 24000 + 90000 = 114000 for
// room 1, and move on.
TEST_F(Homes, WhatAnOlderGameLeftIsPlacedAndPaid) {
    const struct {
        HomeEvent& home;
        int room, found, coins, nextRoom;
    } ended[] = {{Rooms::event, 0, 21, 90000, 1}, {Rooms::event, 1, 14, 114000, 0}, {Panda::event, 0, 30, 130000, 0}};
    for (const auto& [home, room, found, coins, nextRoom] : ended) {
        home.stand(room, found);
        const int before = ItemCoinsWrite_only::count();
        home.mend();
        EXPECT_EQ(ItemCoinsWrite_only::count() - before, coins);
        EXPECT_EQ(home.room(), nextRoom);
        EXPECT_EQ(home.found(), 0);
    }
    Rooms::event.stand(0, 0);
    // With every cover gone the piece counts as found, so mend() places it and a new board must be
    // ready for the search that follows.
    Rooms::event.fill(Rooms::event.content.slots.covers, 4, 0);  // all lifted, and the game was ended
    Rooms::event.mend();
    EXPECT_EQ(Rooms::event.placed(0), 1);
    find(Rooms::event);
    EXPECT_EQ(Rooms::event.placed(0), 2);
}

// No tickets are handed out here, so startPeriod() has to leave some: the results of uncover() are
// used unchecked.
TEST_F(Homes, TheFirstLessonFindsCoinsAtThePandasOnly) {
    for (int i = 0; i < 60; ++i) {
        for (HomeEvent* home : {&Rooms::event, &Panda::event}) {
            home->startPeriod();
            home->set(home->content.slots.lessons, home->content.firstLesson - 1);
            // Cell 1 must be free of the pandas' piece before the lesson begins, since that is the
            // cell where the lesson's coins turn up.
            EXPECT_TRUE(home == &Rooms::event || !home->board().hides[1]) << "there is more to lift";
            home->set(home->content.slots.lessons, home->content.firstLesson);
        }
        EXPECT_EQ(Rooms::event.uncover(3)->coins, 0);
        EXPECT_GE(Panda::event.uncover(1)->coins, 1000);
    }
}

TEST_F(Homes, APackUnlocksTwoFreeOnes) {
    for (HomeEvent* home : {&Rooms::event, &Panda::event}) {
        const Pack& pack = *packOf(home->content.product);
        EXPECT_FALSE(home->take(0)) << "locked";
        EXPECT_TRUE(pack.forSale());
        pack.boost({});
        EXPECT_FALSE(pack.forSale());
        // Counted after the pack is granted, so that only the two free gifts are measured.
        const int before = ItemCoinsWrite_only::count();
        // Taken in reverse, as neither gift may depend on the other.
        for (int free : {1, 0}) EXPECT_TRUE(home->take(free));
        EXPECT_EQ(ItemCoinsWrite_only::count() - before, home == &Rooms::event ? 30000 : 5000);
        EXPECT_FALSE(home->take(1)) << "locked again";
    }
}
