/*
 * Keeps which things of the two houses stand and in which style, and turns stars into them. Its
 * state is `configs`, with a slot for the area and one per item, where 0 means not built and 1 to
 * 3 is the style. A purchase goes from offers() to buy(), which pays, stores style 1 and may move
 * on to the next area; choose() can then change the style. Counts are worked out from the slots
 * anew, so they need no upkeep.
 */
#include "game/villa/building.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/shell/values.h"

#include <algorithm>
#include <ranges>

namespace {

const engine::settings::Keys stored{{"build_config", ""}};

// The lake's 19 items fill slots 2 to 20, the hill's 15 fill 21 to 35, right up to kIconLesson at
// 36. With one item more, an area would write into its neighbour's slots.
constexpr int kFirstItems[] = {DogBuildParse::kFirstItem, 21};
constexpr int buildItemNeedStars[] = {1, 1, 1, 1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3, 3, 3, 3, 3};
constexpr int buildItemNeedStars2 = 3;

// The front of the house comes first, then what changes the view most.
constexpr int kOfferedFirst[] = {3, 17, 18};

constexpr bool isItem(int area, int item) {
    return area >= 0 && area < DogBuildParse::kAreas && item >= 0 && item < DogBuildParse::itemCouns[area];
}

}  // namespace

int DogBuildParse::currentDryIndex() { return std::clamp(configs.get(kArea), 0, kAreas - 1); }

int DogBuildParse::style(int area, int item) {
    return isItem(area, item) ? std::clamp(configs.get(kFirstItems[area] + item), 0, kStyles) : 0;
}

int DogBuildParse::price(int area, int item) { return area == 0 ? buildItemNeedStars[item] : buildItemNeedStars2; }

int DogBuildParse::getHostFinishedCount(int area) {
    return static_cast<int>(std::ranges::count_if(std::views::iota(0, itemCouns[area]),
                                                  [area](int item) { return style(area, item) > 0; }));
}

int DogBuildParse::canSemanticsItemCount() {
    const int area = currentDryIndex();
    int stars = GameBasketballLayer::PurposeTopStarNum(), count = 0;
    // Pays in item order from a copy of the stars. Prices never fall from one item to the next, so
    // this gives the greatest number: with items 0 to 4 standing, 5 stars pay items 5 and 6 at 2
    // each, and the count is 2.
    for (int item = 0; item < itemCouns[area]; ++item) {
        if (style(area, item) > 0 || stars < price(area, item)) continue;
        stars -= price(area, item);
        ++count;
    }
    return count;
}

bool DogBuildParse::RadianBuildAll() {
    constexpr int last = kAreas - 1;
    return currentDryIndex() == last && getHostFinishedCount(last) == itemCouns[last];
}

std::vector<int> DogBuildParse::offers() {
    constexpr std::size_t most = 3;
    const int area = currentDryIndex();
    std::vector<int> order;
    if (area == 0) order.assign(std::begin(kOfferedFirst), std::end(kOfferedFirst));
    for (int item = 0; item < itemCouns[area]; ++item)
        if (std::ranges::find(order, item) == order.end()) order.push_back(item);
    // The lake begins with item 3 alone, and nothing else is for sale until it stands.
    if (area == 0 && style(area, order.front()) == 0) return {order.front()};
    std::erase_if(order, [area](int item) { return style(area, item) > 0; });
    order.resize(std::min(order.size(), most));
    return order;
}

std::string DogBuildParse::getEggFrameName(int area, int item, int style) {
    constexpr int wide[][4] = {{7, 10, 11, 15}, {4, 12, -1, -1}};
    if (!isItem(area, item) || style < 0 || style >= kStyles) return {};
    return (area == 0 ? "villa/lake/" : "villa/hill/") + twoDigits(item) + "_" + std::to_string(style + 1) +
           (std::ranges::count(wide[area], item) > 0 ? "_card.png" : ".png");
}

const std::vector<Item>& DogBuildParse::rewards() {
    using enum GameItem;
    static const std::vector<Item> all{
        {Coins, 5000},      {RainbowBall, 1},         {ExtraFiveMoves, 1},        {BlueBall, 1},
        {ThreeBoosters, 1}, {UnlimitedLightning, 30}, {UnlimitedExtraBubble, 30}, {UnlimitedGlowworm, 30}};
    return all;
}

std::optional<DogBuildParse::Bought> DogBuildParse::buy(int item) {
    const int area = currentDryIndex();
    if (!isItem(area, item) || style(area, item) > 0) return {};
    Bought now{area, item, price(area, item), {}};
    const int left = GameBasketballLayer::PurposeTopStarNum() - now.stars;
    if (left < 0) return {};
    GameBasketballLayer::FollowTopStarNum(left);
    configs.set(kFirstItems[area] + item, 1);
    // An item that stands can't be bought again, so an area is completed once and its gift is owed
    // once. `now.area` still names the finished house after kArea has moved on.
    if (getHostFinishedCount(area) == itemCouns[area]) {
        configs.set(kArea, kAreas - 1);
        now.gift = oweGoods(rewards());
    }
    engine::notify::post("villa_piece_bought");
    return now;
}

bool DogBuildParse::choose(int area, int item, int style) {
    // style() gives 0 for an unknown area or item too, so this also guards the index below.
    if (DogBuildParse::style(area, item) == 0 || style < 1 || style > kStyles) return false;
    configs.set(kFirstItems[area] + item, style);
    return true;
}
