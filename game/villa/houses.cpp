/*
 * Sells the pieces of the houses for stars and keeps the progress in the settings. buy() takes the
 * price, counts the piece and, when that completes the house, opens the next one and owes a gift.
 * It sells for the house in GameBasketballLayer::m_petIndex. Pieces go strictly in order, so one
 * stored count tells which of them are there.
 */
#include "game/villa/houses.h"

#include "engine/chance.h"
#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>
#include <string>

using namespace engine;

namespace {

const settings::Keys stored{{"furnitureIndex_#", 0}, {"villaCollectTimes_#", 0}};

constexpr int kPieces[houses::kHouses] = {24, 29, 27, 26, 26};

std::string keyOf(const char* what, int house) { return what + std::to_string(house); }

std::vector<Item> drawGift() {
    auto drawn = [](int below) { return chance::rand() % below; };
    const int coins = 5000 + 1000 * drawn(4);
    const GameItem helper = drawn(2) ? GameItem::ExtraFiveMoves : GameItem::RainbowBall;
    const int helpers = 1 + drawn(2);
    // Counts on four unlimited items standing in a row in GameItem; a value put between them would
    // be given away here.
    const auto unlimited = static_cast<GameItem>(static_cast<int>(GameItem::UnlimitedLightning) + drawn(4));
    return {{GameItem::Coins, coins}, {helper, helpers}, {unlimited, 30}};
}

// The next house opens with the last piece of the newest one.
void finish(int house) {
    setSpoonBool(keyOf("complete_pet_", house), true);
    // Completing an older house opens nothing, and behind house 4 there is none to open.
    if (house != DeliciousDefaultInt("maxPetIndex") || house + 1 == houses::kHouses) return;
    setDefaultCent("maxPetIndex", house + 1);
    setSpoonBool(keyOf("unlock_pet_", house + 1), true);
    setSpoonBool("show_villa_red_dot", true);
}

}  // namespace

std::string houses::nameOf(int house) { return textOf("villa") + std::to_string(house + 1); }
int houses::pieces(int house) { return kPieces[house]; }
int houses::bought(int house) { return DeliciousDefaultInt(keyOf("furnitureIndex_", house)); }

int houses::newest() { return std::clamp(DeliciousDefaultInt("maxPetIndex"), 0, kHouses - 1); }
bool houses::isOpen(int house) { return house == 0 || getMixBool(keyOf("unlock_pet_", house)); }

int houses::affordable(int house) {
    const int stars = GameBasketballLayer::PurposeTopStarNum() / GameBasketballLayer::buildXmlStarCount();
    // At a price of 3, 10 stars with one piece missing give 1, not 3. A complete house gives 0,
    // and buy() refuses.
    return std::clamp(stars, 0, std::max(0, pieces(house) - bought(house)));
}

std::optional<houses::Bought> houses::buy() {
    const int house = GameBasketballLayer::m_petIndex;
    if (affordable(house) == 0) return {};
    // The count before the purchase is the index of the new piece: with 23 bought it is piece 23,
    // and the 24 stored below completes house 0.
    Bought now{house, bought(house), GameBasketballLayer::buildXmlStarCount(), {}};
    GameBasketballLayer::FollowTopStarNum(GameBasketballLayer::PurposeTopStarNum() - now.stars);
    setDefaultCent(keyOf("furnitureIndex_", house), now.piece + 1);
    if (complete(house)) {
        finish(house);
        const std::string gifts = keyOf("villaCollectTimes_", house);
        if (DeliciousDefaultInt(gifts) == 0) {
            setDefaultCent(gifts, 1);
            now.gift = oweGoods(drawGift());
        }
    }
    notify::post("villa_piece_bought");
    return now;
}

void houses::pick(int house) {
    setDefaultCent("villa2InIndex", house);
    setSpoonBool("show_villa_red_dot", false);
}
