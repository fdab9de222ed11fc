/*
 * Runs a short sale whose whole state lives in the settings: end time, type, whether it was shown
 * by itself, and a counter for each type. MetalReset() starts a sale when the period allows it;
 * the other rules read that state, and show() marks it. The screen fills its packs from a row of
 * kFlashSales and rewrites the countdown each second, and bought() closes it after a purchase. The
 * type is the index into that table and into the icon's words, so both must keep the order of the
 * enum.
 */
#include "game/offers/flash_sale.h"

#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/events/period.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr int kTypes = static_cast<int>(ESalesType::Count), kFromLevel = 19;
constexpr Period kPeriod{"sales_endtime", 1800, 86400};
constexpr char kType[] = "sales_type", kShown[] = "sales_canshow";

// A type without a row stops the build here. Only the number of rows is checked, not their order.
static_assert(std::size(kFlashSales) == kTypes);

std::string timesKey(int type) { return "sales_show_times" + std::to_string(type); }

const settings::Keys stored{{"sales_endtime", 0}, {kType, 0}, {kShown, 0}, {"sales_show_times#", 0}};

// On a tie the lowest type wins, because only a smaller count replaces the best: counts 1, 1, 0,
// 0, 0, 0, 0 give type 2.
int rarest() {
    int best = 0;
    for (int type = 1; type < kTypes; ++type)
        if (DeliciousDefaultInt(timesKey(type)) < DeliciousDefaultInt(timesKey(best))) best = type;
    return best;
}

}  // namespace

void SalesRetellDoor::MetalReset() {
    // Below level 19 the period is not even asked, as the first test already ends the condition.
    if (LevelXmlSyntax::level() < kFromLevel || !kPeriod.now().began) return;
    const int type = rarest();
    setDefaultCent(kType, type);
    setDefaultCent(kShown, 0);
    // Counted when the sale begins, not when it is seen, so a sale that nobody opened passes the
    // turn on too.
    setDefaultCent(timesKey(type), saturatedSum(DeliciousDefaultInt(timesKey(type)), 1));
}

int SalesRetellDoor::getLeftLinkage() { return kPeriod.left(); }
ESalesType SalesRetellDoor::type() {
    // Clamped because the result is used as an array index.
    return static_cast<ESalesType>(std::clamp(DeliciousDefaultInt(kType), 0, kTypes - 1));
}
bool SalesRetellDoor::LitterShow() { return getLeftLinkage() > 0 && DeliciousDefaultInt(kShown) == 0; }
void SalesRetellDoor::open() { WayToMap::TakeawayLayer(kFlashSales[static_cast<int>(type())].layer); }
void SalesRetellDoor::show() {
    // From here on LitterShow() is false until the next sale begins. open() alone does not set
    // this mark.
    setDefaultCent(kShown, 1);
    open();
}

// --- the screen ---

bool FlashSale::init(const FlashSaleRow& row) {
    if (!open(row.layout, {.callsNext = true})) return false;
    // The packs of one row have consecutive product numbers: 50 with four packs means 50 to 53.
    for (int i = 0; i < row.packs; ++i) fill(numbered("pack", i), row.product + i);
    const auto countDown = [time = part<Label>("time")] {
        setTeamworkString(time, getTimeEncapsulationShort(SalesRetellDoor::getLeftLinkage()));
    };
    countDown();
    every(1, "BinaryTime", [countDown](float) { countDown(); });
    return true;
}

// The coins are written large. On tiles stands the rest; where there is none, the coins once more.
void FlashSale::fill(const std::string& place, int product) {
    const Pack* pack = packOf(product);
    if (!pack) return;
    // A copy, since the coins may be taken out of it below.
    std::vector<Item> goods = pack->goods;
    const auto coins = std::ranges::find(goods, GameItem::Coins, &Item::item);
    text(place + "/amount", grouped(coins->count));
    if (goods.size() > 1) goods.erase(coins);
    Node& tiles = *part(place + "/goods");  // says how many stand in a row
    // Raised to 1 before the cast, as a negative number would become a huge unsigned one.
    const auto most = static_cast<std::size_t>(std::max(1, numberAtStart(tiles.value())));
    showInRows(tiles, goods, {.most = most, .across = 152, .down = 147, .tile = "offers/tile.png"});
    text(place + "/buy/Text", pack->price);
    button(place + "/buy", [product] { buy(product); });
}

void FlashSale::bought(Node& scene, int product) {
    for (const FlashSaleRow& sale : kFlashSales) {
        // The end is exclusive: the row with product 50 and four packs takes 53 but not 54.
        if (product < sale.product || product >= sale.product + sale.packs) continue;
        auto* open = dynamic_cast<FlashSale*>(scene.find(sale.name));
        if (!open) return;
        open->leadsOn();
        open->close();
    }
}

EventPage saleBought(const std::vector<Item>& goods) {
    return {.layout = goods.size() > 4 ? "offers/sale_bought_many.csb" : "offers/sale_bought.csb", .goods = goods};
}

// --- on the map ---

void SalesNorthernTemplate::ScheduleDisplay() {
    CountdownIcon::ScheduleDisplay();
    constexpr const char* words[] = {"merge_treasure", "boosters", "boosters",     "sales:special",
                                     "coins",          "boosters", "sales:special"};
    static_assert(std::size(words) == kTypes);
    setTeamworkString(part<Label>("word"), textOf(words[static_cast<int>(SalesRetellDoor::type())]));
}

std::string SalesNorthernTemplate::timeText(int seconds) { return getTimeEncapsulationShort(seconds); }

ScreenNeeds FlashSale::needs() {
    ScreenNeeds needs{.screen = "flash_sale", .open = [](Node& parent) -> Node* {
                          // Looked up when the screen opens, so that it follows the type a state
                          // below has just stored.
                          const FlashSaleRow& now = kFlashSales[static_cast<int>(SalesRetellDoor::type())];
                          return show<FlashSale>(parent, now.name, now);
                      }};
    for (int type = 0; type < kTypes; ++type)
        needs.states.push_back({kFlashSales[type].name, [type] {
                                    setDefaultCent("sales_endtime", saturatedSum(getAllUneasy(), 1740));
                                    setDefaultCent(kType, type);
                                }});
    return needs;
}
