// The cards of a stage of the Magic Pairs, without a screen. The tap on a second card decides the whole move.
#pragma once

#include "game/board_events/stage_track.h"

#include <optional>
#include <vector>

struct MagicPairConfig {
    enum : int { Boosters, Stage, Finished, Tickets, LastShowTime, GuideStep, PaidMoves, Slots };
};

class PairsBoard {
public:
    static constexpr int kWandPrice = 3000, kMovesPrice = 5000;

    // The stage's tickets are paid, and the cards dealt. It stays paid, with the moves that were bought, until it is
    // won or given up: who comes back after a kill gets new cards.
    static std::optional<PairsBoard> play();
    static void giveUp();

    int stage() const { return stage_; }
    int cards() const { return static_cast<int>(cards_.size()); }
    int picture(int card) const { return cards_[static_cast<std::size_t>(card)].picture; }
    bool gone(int card) const { return cards_[static_cast<std::size_t>(card)].gone; }
    int moves() const { return moves_; }
    int left() const;  // cards
    bool out() const { return moves_ < 1 && left() > 0; }

    struct Turned {
        int first, second = -1;  // a single card only turns
        bool pair = false;
        bool won = false;  // it was the last one
    };
    std::optional<Turned> turn(int card);  // nothing: it is open, gone, or there is no move left
    // With a wand, else for coins; it costs no move. Nothing: too few of both.
    std::optional<Turned> findPair();
    static int wands();
    bool threeMore();  // moves, for coins

private:
    struct Card {
        int picture;
        bool gone = false;
    };
    Turned take(int first, int second);

    int stage_ = 1, moves_ = 0, first_ = -1;
    std::vector<Card> cards_;
};
