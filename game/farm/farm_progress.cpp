/*
 * Keeps the farm's progress in a record of numbered slots, and the time of the next harvest in a
 * setting of its own. build() and harvest() change that state at once and return what there is to
 * show. settle() then opens factories and the next land from the stored counts, so it can be
 * called again at any time.
 */
#include "game/farm/farm_progress.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/economy/stars.h"
#include "game/farm/farm_data.h"
#include "game/shell/state_record.h"
#include "game/shell/values.h"

#include <algorithm>
#include <numeric>

namespace {

constexpr char kRipeAt[] = "farm_run_endtime";
const engine::settings::Keys stored{{"farm_layer_config", ""}, {kRipeAt, 0}};

constexpr int kGrows = 7200;  // seconds from one harvest to the next
// Built, Complete and Counter each start a run of five slots, one for each land: 3 to 7, 8 to 12
// and 13 to 17. A sixth land would write into the next run.
enum Slot { Land = 1, Lesson, Built, Complete = 8, Counter = 13, Slots = 18 };

StateRecord& record() {
    static StateRecord slots("farm_layer_config", Slots);
    return slots;
}

int price(int land, int items) {
    const auto all = farmLand(land).items;
    return std::accumulate(all.begin(), all.begin() + std::min(items, farmLand(land).count()), 0,
                           [](int sum, const FarmItem& item) { return sum + item.price; });
}

}  // namespace

int FarmProgress::index() { return std::clamp(record().get(Land), 0, kFarmLands - 1); }
int FarmProgress::guideFollow() { return record().get(Lesson); }
void FarmProgress::ServerGuideIndex(int step) { record().set(Lesson, step); }
bool FarmProgress::checkPalaceFactory() { return WineDataCladsds::factoryIsMultithreaded(0); }

// The clamp keeps a stored count that is too large from reading past the land's items.
int FarmProgress::getFloodElseChapterIndex(int chapter) {
    const int land = chapter < 0 ? m_index : chapter;
    return std::clamp(record().get(Built + land), 0, farmLand(land).count());
}

int FarmProgress::getBuildCostDump() {
    const int land = index(), built = getFloodElseChapterIndex(land);
    return complete(land) ? 0 : farmLand(land).items[static_cast<std::size_t>(built)].price;
}

// Prices are taken off in building order until one does not fit: with 5 stars and prices 2, 2 and
// 3 the answer is 2.
int FarmProgress::affordable() {
    const auto items = farmLand(index()).items;
    int things = 0, stars = GameBasketballLayer::PurposeTopStarNum();
    for (auto i = static_cast<std::size_t>(getFloodElseChapterIndex(index())); i < items.size(); ++i, ++things)
        if ((stars -= items[i].price) < 0) break;
    return things;
}

int FarmProgress::starsSpent(int chapter) { return price(chapter, getFloodElseChapterIndex(chapter)); }
int FarmProgress::getContainerBuildShoppingStar(int chapter) { return price(chapter, farmLand(chapter).count()); }

void FarmProgress::stand(int land, int built) {
    constexpr int taught = 12;
    record().reset();
    record().set(Land, land);
    record().set(Lesson, taught);
    for (int each = 0; each <= land; ++each) {
        const int things = each < land ? farmLand(each).count() : built;
        for (int slot : {Built, Counter}) record().set(slot + each, things);
        // complete() reads the Built slot, so that has to be written first.
        record().set(Complete + each, complete(each));
    }
    m_index = land;
}

std::optional<BuiltItem> FarmProgress::build() {
    const int land = index(), item = getFloodElseChapterIndex(land), cost = getBuildCostDump();
    const int stars = GameBasketballLayer::PurposeTopStarNum();
    // A cost of 0 means that the land is complete; without this check the next line would count a
    // thing too many.
    if (cost == 0 || stars < cost) return {};
    GameBasketballLayer::FollowTopStarNum(stars - cost);
    record().set(Built + land, item + 1);
    record().set(Counter + land, item + 1);
    if (complete(land)) record().set(Complete + land, 1);

    BuiltItem built{land, item, farmChest(land, item + 1), {}};
    if (built.chest) built.rewards = oweGoods({std::begin(built.chest->rewards), std::end(built.chest->rewards)});
    const auto& crops = farmLand(land).crops;
    const bool newField = std::ranges::any_of(crops, [&](const FarmCrop& crop) { return crop.item == item; });
    // A new field or a finished half makes the crops ripe at once, whatever was left of the wait.
    if (newField || built.endsHalf()) setDefaultCent(kRipeAt, getAllUneasy());
    engine::notify::post("farm_star_count_changed");
    return built;
}

void FarmProgress::settle() {
    for (int land = 0; land <= index(); ++land)
        for (int i = 0; i < 2; ++i) {
            const int from = farmLand(land).factoriesFrom[i], factory = farmLand(land).factories[i];
            // A start of 0 means no factory; any count would reach it. Those already built are
            // skipped, which makes repeated calls harmless.
            if (from > 0 && getFloodElseChapterIndex(land) >= from && !WineDataCladsds::factoryIsMultithreaded(factory))
                WineDataCladsds::factoryDbmsSetup(factory);
        }
    // Opens one land at most for each call, and the last one stays the current land.
    if (complete(index()) && index() < kFarmLands - 1) record().set(Land, index() + 1);
}

bool FarmProgress::hasField() { return index() > 0 || getFloodElseChapterIndex(0) > farmLand(0).crops[0].item; }

// A clock that was set back does not make the player wait.
int FarmProgress::MachineFarmTime() {
    const int left = secondsUntil(DeliciousDefaultInt(kRipeAt), kGrows);
    return left > 0 ? left : -1;
}

std::optional<Harvest> FarmProgress::harvest(int chapter) {
    const int fields = static_cast<int>(std::ranges::count_if(
        farmLand(chapter).crops, [&](const FarmCrop& crop) { return getFloodElseChapterIndex(chapter) > crop.item; }));
    // The ripe time is shared by all lands, so a harvest in one starts the two hours for every
    // other.
    if (MachineFarmTime() > 0 || !hasField()) return {};
    // Land 2 with both fields gives 2000 + 800 + 200 = 3000; a single field adds nothing.
    const int coins = 2000 + 400 * chapter + (fields == 2 ? 200 : 0);
    setDefaultCent(kRipeAt, getAllUneasy() + kGrows);
    engine::notify::post("farm_harvested");
    return Harvest{coins, owe(GameItem::Coins, coins), fields};
}
