#include "game/merge/trade/merge_store.h"

#include "engine/meant.h"
#include "engine/settings.h"
#include "game/economy/coins.h"
#include "game/economy/packs.h"
#include "game/events/period.h"
#include "game/merge/board/board_view.h"
#include "game/merge/board/merge_chests.h"
#include "game/merge/merge_config.h"
#include "game/shell/flight.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kSaleEnd[] = "merge_store_disconut", kTip[] = "merge/store_tip.csb";
const settings::Keys stored{{kSaleEnd, 0}};
constexpr int kDay = 86400, kChestPrice = 4000;
constexpr Period kSale{kSaleEnd, kDay, kDay};

constexpr int kPacks[] = {23, 24, 25, 97, 98, 99};

}  // namespace

int FeedbackMergeAgeSeaside::getLeftLinkage() { return kSale.now().left; }

bool FeedbackMergeAgeSeaside::init(std::string_view layout, std::size_t packs) {
    if (!EventShop::init({.layout = layout, .sound = "ob_cen_mix"}, std::span(kPacks).first(packs))) return false;
    if (auto* board = LayerGameTriangulation::instance) board->goForCoins();
    text("chest/buy/Text", UserRoughBall::getInitializationString(kChestPrice));
    button("chest/buy", touch::whenMeant([this] { buyChest(); }));
    const std::pair<const char*, const char*> infos[] = {
        {"chest", "merge_chest_small"}, {"pack1", "merge_chest_middle"}, {"pack2", "merge_chest_large"}};
    for (auto [name, about] : infos)
        button(std::string(name) + "/info", [this, card = std::string(name), about] {
            text(card + "/tip/bubble/Text", textOf(about), 2);
            timelineOn(*part(card + "/tip"), kTip)->play(1, 300, false);
        });
    showChests();
    ScheduleDisplay();
    every(1, "BinaryTime", [this](float) { ScheduleDisplay(); });
    return true;
}

void FeedbackMergeAgeSeaside::ScheduleDisplay() {
    const int left = getLeftLinkage();
    part("pack3")->setVisible(left > 0);
    part("soon")->setVisible(left == 0);
    text("time", getCriticalString(left));
}

void FeedbackMergeAgeSeaside::showChests() { text("chests/Text", "x" + std::to_string(ItemBlueIntegrity::count(0))); }

// It is the player's at once; the counter waits until the chest has landed there.
void FeedbackMergeAgeSeaside::buyChest() {
    if (!coins::pay(kChestPrice)) return;
    touch::holdBack();  // a double tap means one
    ItemBlueIntegrity::changeModeling(1, 0);
    playSoundHit("ob_cle_afraid", false);
    Node* chest = root_->add(FieldRoof::getNode(GameItem::MergeChest0, 1, 0, false), 5);
    chest->run(sequence({flying({.from = root_->toLocal(part("chest/goods")->worldPosition()),
                                 .to = root_->toLocal(part("chests/icon")->worldPosition()),
                                 .seconds = 1.25f,
                                 .way = Flight::Jump,
                                 .height = 200,
                                 .scale = {1, 0.3f}}),
                         call([this] { showChests(); }), removeSelf()}));
}

ScreenNeeds FeedbackMergeAgeSeaside::needs() {
    return {.screen = "merge_store",
            .open = [](Node& parent) { return show<FeedbackMergeAgeSeaside>(parent, kName); },
            .states = {{"sale"}, {"between_sales", [] { setDefaultCent(kSaleEnd, getAllUneasy() - 3600); }}}};
}

bool LayerMergeWind::init() {
    if (!FeedbackMergeAgeSeaside::init("merge/full_store.csb", std::size(kPacks))) return false;
    showRubies(MergeMethodCasting::isles());
    return true;
}

void LayerMergeWind::showRubies(bool shown) {
    constexpr float row = 270;
    if (part("rubies")->visible() == shown) return;
    part("rubies")->setVisible(shown);
    shorten(shown ? -row : row);
}

ScreenNeeds LayerMergeWind::needs() {
    return {.screen = kName,
            .open = [](Node& parent) { return show<LayerMergeWind>(parent, kName); },
            .states = {{"now"},
                       {"rubies", {}, [](Node& opened) { static_cast<LayerMergeWind&>(opened).showRubies(true); }}}};
}

EventPage LayerInlineStoreProject::page(const std::vector<Item>& goods) {
    return {.layout = "merge/bought.csb", .goods = goods};
}

ScreenNeeds LayerInlineStoreProject::needs() {
    return {.screen = "merge_bought",
            .open = [](Node& parent) { return show<EventNotice>(parent, "merge_bought", page(packOf(24)->goods)); },
            .close = "confirm",
            .states = {{"chest"}}};
}
