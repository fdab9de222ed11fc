/*
 * Lays out goods as icons with their amounts and sends them flying to where they are counted.
 * showGoods picks the layout a screen offers: a sized "goods" area to fill, a bare "goods" point
 * to centre on, or numbered slots. The resulting icons keep the order of the goods, with null
 * where no icon could be made, and flyFrom relies on that to pair the two again. Flights go
 * through targetOf for the place and then fly for the manner, coins as a shower or anything as
 * icons.
 */
#include "game/economy/goods.h"

#include "engine/sprite.h"
#include "game/economy/coins.h"
#include "game/shell/part.h"

#include <algorithm>
#include <cmath>

using namespace engine;

namespace {

// The purse comes in for everything that flies there.
Vec2 targetOf(Node& over, const Prize& prize, const PrizeFlight& flight) {
    // Without a target of the caller's own this does more than look up a place: purseFor may bring
    // in a purse or prolong its stay.
    return flight.to ? flight.to(prize.item.item) : ItemCoinsWrite_only::purseFor(over);
}

// All that flies to a purse passes here.
void fly(Node& over, const Prize& prize, Vec2 to, const Owed& owed, const PrizeFlight& flight) {
    const auto& [item, from] = prize;
    if (item.item == GameItem::Coins && !flight.asIcons)
        ItemCoinsWrite_only::AddressAddCoinsEffect(over, from, to, item.count, owed);
    else
        FieldRoof::showAddMeetEffect(item.item, over, from, to, item.count, flight.size, false, owed);
}

// An icon stands a little above its middle, for the number below.
void addTile(Node& middle, Vec2 place, const char* picture) {
    constexpr float lower = 13, size = 1.12f;
    auto* tile = middle.make<Sprite>(picture);
    tile->setAnchor({0.5f, 0.5f});
    tile->setPosition(place - Vec2{0, lower});
    tile->setScale(size);
}

Label* amountOn(Node& icon) {
    // Only a visible label counts, and "large" is preferred to "Text" when both are.
    for (const char* each : {"large", "Text"})
        if (auto* label = dynamic_cast<Label*>(icon.find(each)); label && label->visible()) return label;
    return nullptr;
}

}  // namespace

// Shrinks the amounts of a row by one common factor until the tightest pair fits, so they stay
// equal in size. Two labels 90 wide on places 100 apart have 80 to share, so the whole row is
// scaled by 80/90, about 0.89. Icons have to come row by row, since a change in height ends the
// row; null icons and those without an amount are passed over.
void keepAmountsApart(std::span<Node* const> icons) {
    constexpr float gap = 20;  // their outlines stand in it
    struct Amount {
        Vec2 at;
        float wide;
        Label* label;
    };
    std::vector<Amount> row;
    float fits = 1;
    const auto endRow = [&] {
        for (const Amount& each : row) each.label->setScale(each.label->scaleX() * fits);
        row.clear();
        fits = 1;
    };
    for (Node* icon : icons) {
        Label* label = icon ? amountOn(*icon) : nullptr;
        if (!label) continue;
        // An icon alone in its slot sits at the slot's own origin, so the slot's position is
        // compared; among siblings the icon's own position tells.
        const Node* stands = icon->parent()->children().size() > 1 ? icon : icon->parent();  // on a place of its own
        const Amount next{stands->position(), label->size().width * label->scaleX() * stands->scaleX(), label};
        if (!row.empty() && std::abs(row.back().at.y - next.at.y) > 1) endRow();
        if (!row.empty()) {
            const float between = std::abs(next.at.x - row.back().at.x), needed = (next.wide + row.back().wide) / 2;
            // Places no further apart than the gap are left out, as the factor would be 0 or
            // negative.
            if (between > gap && needed > 0) fits = std::min(fits, (between - gap) / needed);
        }
        row.push_back(next);
    }
    // The last row has no successor to end it.
    endRow();
}

Node* showItem(Node& place, const Item& item, int higher) {
    place.removeChildren();
    auto icon = FieldRoof::getNode(item.item, item.count, higher, true);
    return icon ? place.add(std::move(icon)) : nullptr;
}

// Centres each row by itself, a shorter last one too. Five goods with three to a row: index 3 is
// in row 1, which holds two, so it stands half a step left of the middle and half a step below it.
// rows.most must not be 0, and index must be below count.
Vec2 placeInRows(std::size_t index, std::size_t count, const GoodsRows& rows) {
    const auto fromMiddle = [](std::size_t i, std::size_t n) {
        return static_cast<float>(i) - static_cast<float>(n - 1) / 2;
    };
    const std::size_t row = index / rows.most, inRow = std::min(rows.most, count - row * rows.most);
    return {fromMiddle(index % rows.most, inRow) * rows.across,
            -fromMiddle(row, (count + rows.most - 1) / rows.most) * rows.down};
}

std::vector<Node*> showInRows(Node& middle, std::span<const Item> goods, const GoodsRows& rows) {
    std::vector<Node*> icons;
    for (std::size_t i = 0; i < goods.size(); ++i) {
        auto icon = FieldRoof::getNode(goods[i].item, goods[i].count, rows.higher, true);
        const Vec2 place = placeInRows(i, goods.size(), rows);
        if (icon && rows.tile) addTile(middle, place, rows.tile);
        if (icon) icon->setPosition(place);
        // Null keeps the place in the list, so that index i still means goods[i].
        icons.push_back(icon ? middle.add(std::move(icon)) : nullptr);
    }
    keepAmountsApart(icons);
    return icons;
}

// As few rows as leave them as large as they can be.
static std::vector<Node*> showWithin(Node& room, std::span<const Item> goods) {
    const Size size = room.size();
    GoodsRows best;
    float fits = 0;
    for (std::size_t rows = 1; rows <= goods.size(); ++rows) {
        // Rounded up, so seven goods in two rows make four to a row.
        const GoodsRows tried{.most = (goods.size() + rows - 1) / rows};
        const float fit = std::min({1.0f, size.width / (static_cast<float>(tried.most) * tried.across),
                                    size.height / (static_cast<float>(rows) * tried.down)});
        // A tie keeps the earlier try, which has fewer rows. If cells were 100 by 100 in a room of
        // 200 by 200, four goods would fit at 0.5 in one row, at 1 in two and at 0.67 in three, so
        // two win. Nothing grows beyond full size.
        if (fit <= fits) continue;
        best = tried;
        fits = fit;
    }
    Node* middle = room.make<Node>();
    middle->setPosition({size.width / 2, size.height / 2});
    middle->setScale(fits);
    return showInRows(*middle, goods, best);
}

std::vector<Node*> showGoods(Node& on, std::span<const Item> goods) {
    if (Node* together = on.find("goods"))
        return together->size().width > 0 ? showWithin(*together, goods) : showInRows(*together, goods);
    std::vector<Node*> icons;
    for (std::size_t i = 0; i < goods.size(); ++i) icons.push_back(showItem(*part(on, numbered("slot", i)), goods[i]));
    keepAmountsApart(icons);
    return icons;
}

float PrizeFlight::seconds(std::size_t prizes) const {
    constexpr float flight = 0.7f;
    return first + step * static_cast<float>(prizes) + flight;
}

void flyPrize(Node& over, const Prize& prize, const Owed& owed, const PrizeFlight& flight) {
    fly(over, prize, targetOf(over, prize, flight), owed, flight);
}

void flyPrizes(Node& over, const std::vector<Prize>& prizes, const Owed& owed, const PrizeFlight& flight) {
    float wait = flight.first;
    for (const Prize& prize : prizes) {
        const Vec2 to = targetOf(over, prize, flight);  // now: its counter may go with this screen
        if (prize.item.item == GameItem::Coins) {
            fly(over, prize, to, owed, flight);
            continue;
        }
        over.after(wait, [&over, prize, to, owed, flight] {
            // The target is asked for again at take-off, as the purse may have changed since. A
            // target from the caller is not: the place found at the start is used.
            fly(over, prize, flight.to ? to : targetOf(over, prize, flight), owed, flight);
        });
        wait += flight.step;
    }
}

std::size_t flyFrom(Node& over, std::span<Node* const> shown, std::span<const Item> goods, const Owed& owed,
                    const PrizeFlight& flight) {
    std::vector<Prize> prizes;
    // Stops at the shorter list and skips missing icons, so the returned number of prizes can be
    // smaller than that of the goods.
    for (std::size_t i = 0; i < std::min(shown.size(), goods.size()); ++i) {
        if (!shown[i]) continue;
        prizes.push_back({goods[i], shown[i]->worldPosition()});
        const float leaves = flight.first + flight.step * static_cast<float>(i);
        if (flight.fades) shown[i]->run(sequence({delay(leaves), fadeOut(0.1f)}));
    }
    flyPrizes(over, prizes, owed, flight);
    return prizes.size();
}
