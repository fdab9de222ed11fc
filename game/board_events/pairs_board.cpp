/*
 * Deals and plays the cards of one stage. play pays for the stage unless that is done, then
 * shuffles; turn and findPair both end in take, which removes a pair and closes the stage with the
 * last one. The cards live in the board, while the moves that were paid are stored with the event.
 */
#include "game/board_events/pairs_board.h"

#include "engine/chance.h"
#include "game/economy/coins.h"

#include <algorithm>
#include <utility>

std::optional<PairsBoard> PairsBoard::play() {
    // By stage, from 1: stage 3 has 5 pairs and 8 moves.
    constexpr int pairs[] = {3, 4, 5, 5, 6, 6, 7, 7}, moves[] = {5, 7, 8, 8, 10, 10, 12, 12};
    const int stage = PairsRules::track.stage();
    if (!PairsRules::paid()) {
        if (!PairsRules::track.pay()) return {};
        PairsRules::event.set(MagicPairConfig::PaidMoves, moves[stage - 1]);
    }
    PairsBoard board;
    board.stage_ = stage;
    board.moves_ = PairsRules::event.get(MagicPairConfig::PaidMoves);
    std::vector<int> pictures;
    for (int pair = 0; pair < pairs[stage - 1]; ++pair) pictures.insert(pictures.end(), 2, pair);
    engine::chance::shuffle(pictures);
    // The second card changes places with the partner of the first: 2 0 1 2 becomes 2 2 1 0. There
    // always is one, as each picture is dealt twice.
    if (stage == 1)  // where the lesson points, there is a pair
        std::swap(pictures[1], *std::find(pictures.begin() + 1, pictures.end(), pictures[0]));
    for (int picture : pictures) board.cards_.push_back({picture});
    return board;
}

void PairsBoard::giveUp() { PairsRules::event.set(MagicPairConfig::PaidMoves, 0); }

int PairsBoard::left() const { return static_cast<int>(std::ranges::count(cards_, false, &Card::gone)); }
int PairsBoard::wands() { return std::max(0, PairsRules::event.get(MagicPairConfig::Boosters)); }

std::optional<PairsBoard::Turned> PairsBoard::turn(int card) {
    if (gone(card) || card == first_ || moves_ < 1) return {};
    if (first_ < 0) return Turned{first_ = card};
    // A move is spent on the second card, pair or not; the first one is free.
    --moves_;
    return take(std::exchange(first_, -1), card);
}

PairsBoard::Turned PairsBoard::take(int first, int second) {
    Turned turned{first, second, picture(first) == picture(second)};
    if (!turned.pair) return turned;
    for (int card : {first, second}) cards_[static_cast<std::size_t>(card)].gone = true;
    turned.won = left() == 0;
    if (turned.won) giveUp(), PairsRules::track.win();
    return turned;
}

std::optional<PairsBoard::Turned> PairsBoard::findPair() {
    // Asked before paying, so an empty board costs neither a wand nor coins.
    if (left() == 0) return {};
    if (wands() > 0)
        PairsRules::event.add(MagicPairConfig::Boosters, -1);
    else if (!coins::take(kWandPrice))
        return {};
    std::vector<int> closed;
    for (int card = 0; card < cards(); ++card)
        if (!gone(card)) closed.push_back(card);
    const int first = closed[static_cast<std::size_t>(engine::chance::rand()) % closed.size()];
    const int second =
        *std::ranges::find_if(closed, [&](int card) { return card != first && picture(card) == picture(first); });
    // A card that was turned before is forgotten, or the next tap would be compared with it.
    first_ = -1;
    return take(first, second);
}

bool PairsBoard::threeMore() {
    if (!out() || !coins::take(kMovesPrice)) return false;
    moves_ += 3;
    // Stored as well, so a new deal of this stage still has the bought moves.
    PairsRules::event.add(MagicPairConfig::PaidMoves, 3);
    return true;
}
