/*
 * Shows the next deals of a chain on a row of cards and slides them when the chain moves. first_
 * is the step on the first card; a check four times a second compares it with the chain's own
 * step. One step of difference is played as a slide, any other is filled in at once. A free deal
 * is taken and slides on the tap itself, while a paid one slides when the check sees that the
 * chain has moved. While moves_ is set, taps and the check do nothing.
 */
#include "game/events/deal_cards.h"

#include "engine/meant.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/purchases.h"
#include "game/economy/quest_reward.h"
#include "game/shell/popup.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr std::size_t kMostGoods = 4;

std::string priceOf(const Deal& deal) {
    if (deal.product == 0) return textOf("treasure_wheel:free");
    const Pack* pack = packOf(deal.product);
    return pack ? pack->price : "";
}

// Names count from 1 and numbered from 0, so three goods live in "goods3". A deal needs at least
// one, as count is unsigned.
Node& goodsOf(Node& face, std::size_t count) { return *part(face, numbered("goods", count - 1)); }

}  // namespace

void DealCards::init() {
    // The first number that is missing ends the row. The places are noted before anything moves;
    // later they stay while the cards change places.
    for (int i = 0; Node* card = look().find(numbered("card", i)); ++i) {
        cards_.push_back(card);
        places_.push_back({card->position(), card->scaleX()});
        auto* price = ::part<Button>(*card, "offered/price");
        // Holds the card and not its index, because moved() turns the order round and the same
        // card then has another index.
        onPress(*price, [this, card] { tap(*card); });
        greyUnlessForSale(*price, [this] { return chain_.current(); });
    }
    fillFrom(chain_.step());
    every(0.25f, "ScheduleDisplay", [this](float) { ScheduleDisplay(); });
}

void DealCards::ScheduleDisplay() {
    // Under a pop-up nothing slides, so the player sees the move after it has gone.
    if (moves_ || first_ == chain_.step() || isCovered(*stage::scene(), &look())) return;
    if (chain_.step() == first_ + 1) return moveToHandle();
    refill();  // a new period
}

void DealCards::refill() { fillFrom(chain_.step()); }

// Puts the cards one deal behind the chain, so the next check finds a difference of one and plays
// the slide. At step 0 there is nothing to play.
void DealCards::showBought() { fillFrom(std::max(0, chain_.step() - 1)); }

void DealCards::fillFrom(int step) {
    first_ = step;
    for (std::size_t i = 0; i < cards_.size(); ++i)
        fill(*cards_[i], first_ + static_cast<int>(i), i == 0 ? Offered : Waits);
}

void DealCards::fill(Node& card, int step, Frame look) {
    const Deal& deal = chain_.at(step);
    // Both faces get the goods and the price, because the card turns from one to the other while
    // it opens and is not filled again.
    for (const char* side : {"waits", "offered"}) {
        Node& face = *::part(card, side);
        for (std::size_t n = 1; n <= kMostGoods; ++n)
            if (Node* goods = face.find(numbered("goods", n - 1))) goods->setVisible(n == deal.goods.size());
        showGoods(goodsOf(face, deal.goods.size()), deal.goods);
        setTeamworkString(::part<Label>(face, "price/Text"), priceOf(deal));
    }
    timelineOn(card, card_)->hold(look);
}

void DealCards::tap(const Node& card) {
    // When first_ is behind the chain, a slide is still due. A tap then would take a deal that the
    // first card does not show yet.
    if (moves_ || &card != cards_[0] || first_ != chain_.step()) return;
    playSoundHit("ob_inf_nearly", false);
    if (const int product = chain_.at(first_).product; product != 0) return buy(product);
    if (const OwedGoods taken = chain_.take()) {
        // Before the cards move: leap reads the icons' places from the first card, which is filled
        // with another deal later on.
        leap(taken);
        moveToHandle();
    }
}

// They wait a moment in the middle, to be seen, and are beyond this screen's end.
void DealCards::leap(const OwedGoods& taken) {
    constexpr float up = 0.45f, seen = 0.5f, height = 150;
    Node& over = *look().parent();
    Node& goods = goodsOf(*::part(*cards_[0], "offered"), taken.goods.size());
    const int all = static_cast<int>(taken.goods.size());
    for (int i = 0; i < all; ++i) {
        const Item item = taken.goods[static_cast<std::size_t>(i)];
        Node* place = ::part(goods, numbered("slot", i));
        auto icon = FieldRoof::getEffectInvariantsLightNewspaper(item, 5, true);
        if (!icon) continue;
        icon->setPosition(over.toLocal(place->worldPosition()));
        icon->setScale(0.8f);
        icon->run(sequence({together({jumpTo(up, HeightQuestReward::BoyRewardPosition(all, i), height, 1),
                                      scaleTo(up, all > 2 ? 0.95f : 1.1f)}),
                            delay(seen), callWithNode([&over, item, owed = taken.owed, flight = flight_](Node& shown) {
                                flyPrize(over, {item, shown.worldPosition()}, owed, flight);
                            }),
                            removeSelf()}));
        // The icon hangs beside the cards and not in one, so it does not go away with its card.
        // The slot is emptied so that the goods are not seen twice.
        over.add(std::move(icon), 1);
        place->removeChildren();
    }
}

// The first card leaves, is filled anew out of sight and comes back at the end of the row. With
// four cards and first_ at 7 it comes back with deal 11, behind 8, 9 and 10.
void DealCards::moveToHandle() {
    constexpr float start = 0.3f, slide = 0.45f, step = 0.05f;
    moves_ = true;
    const std::size_t last = cards_.size() - 1;
    const auto plays = [this](Node& card, Frame from, Frame to) { timelineOn(card, card_)->play(from, to, false); };
    cards_[0]->run(sequence(
        {call([=, this] { plays(*cards_[0], Goes, Gone); }), delay(start + slide), callWithNode([=, this](Node& card) {
             card.setPosition(places_[last].at);
             card.setScale(places_[last].scale);
             fill(card, first_ + static_cast<int>(last) + 1, Comes);
             plays(card, Comes, Came);
         })}));
    for (std::size_t i = 1; i <= last; ++i) {
        const Place& to = places_[i - 1];
        cards_[i]->run(sequence({delay(start + step * static_cast<float>(i - 1)),
                                 ease(Ease::CubicInOut, together({moveTo(slide, to.at), scaleTo(slide, to.scale)}))}));
    }
    after(start, [=, this] {
        playSoundHit("wonder_deal_unlock", false);
        // It grows over its neighbours while it opens; moved() puts it back to 0.
        cards_[1]->setZ(1);
        plays(*cards_[1], Opens, Offered);
    });
    // 0.3 + 50/60 + 0.05 is about 1.18 seconds. The card that comes back is done at 0.75 + 25/60,
    // about 1.17, so the order changes only after the last movement.
    after(start + static_cast<float>(Offered - Opens) / 60 + 0.05f, [this] { moved(); });
}

void DealCards::moved() {
    touch::holdBack();
    // Before the rotation, while the raised card still has index 1.
    cards_[1]->setZ(0);
    std::rotate(cards_.begin(), cards_.begin() + 1, cards_.end());
    for (std::size_t i = 0; i < cards_.size(); ++i) cards_[i]->setName(numbered("card", i));
    ++first_;
    moves_ = false;
}
