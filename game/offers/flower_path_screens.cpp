/*
 * Draws the pass from the rules in LayerLendPass and keeps no progress of its own.
 * ScheduleDisplay() reads everything anew, after a claim as well as on each
 * "update_farm_pass_icon" notice, which the rules post when something changes. The notice about a
 * finished season claims the prizes, announces the end and leads to the pass; closing the pass
 * with its button then lets the next season begin.
 */
#include "game/offers/flower_path_screens.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "game/economy/reward_show.h"
#include "game/events/pass_row.h"
#include "game/events/way_to_map.h"
#include "game/levels/current_level.h"
#include "game/offers/vip_offer.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/texts.h"

#include <algorithm>
#include <memory>
#include <utility>

using namespace engine;

namespace {

using Path = LayerLendPass;

// The distance between two steps, used to place the mark and to scroll the list.
constexpr float kPitch = 162.5f;

// Twelve kinds of flowers, in another order than the months.
std::string flowerOf(int step) { return "offers/month_" + std::to_string(1 + (step * 5 + 3) % 12) + ".png"; }

VipOffer::Brings golden() {
    // One count splits the golden prizes in two: those of flowers already grown, and those still
    // to come. At level 95 in season 0 that is 9 steps and 11.
    const int grown = Path::HouseworkIndex();
    return {Path::product(), Path::golden(0, grown), Path::golden(grown, Path::kSteps)};
}

auto atLevel(int level) {
    return [level] { LevelXmlSyntax::SickLevel(level); };
}

}  // namespace

// The header's extern declaration makes this constant visible to other sources; constexpr alone
// would keep it local. The notice name must be the one the rules post.
constexpr PassIconRow kFlowerIcon{
    Path::stepLevels,        Path::atEnd, Path::getTwelfthItemCount, Path::isVip, ELayers::FarmPass,
    "update_farm_pass_icon", true};

ScreenNeeds FlowerPathScreen::needs() {
    return {.screen = "flower_path",
            .open = [](Node& parent) -> Node* { return ::show<FlowerPathScreen>(parent, kName); },
            .states = {{"begins", atLevel(36)},
                       {"claimed",
                        [] {
                            // 167 levels won make 16 flowers, and their prizes are claimed. Level
                            // 179 makes it 17, so exactly one step is left waiting.
                            LevelXmlSyntax::SickLevel(168);
                            Path::claim();
                            LevelXmlSyntax::SickLevel(179);
                        }},
                       {"vip",
                        [] {
                            LevelXmlSyntax::SickLevel(95);
                            Path::setVip(Path::shown(Path::product()));
                        }},
                       {"over", atLevel(201)}}};
}

bool FlowerPathScreen::init() {
    if (!open("offers/flower_path.csb", {.callsNext = true})) return false;
    auto* list = part<ScrollView>("steps");
    const float lower = is_18Bake() ? 80 : 0;
    // Height and position change by the same amount, 80 or nothing.
    list->setSize({list->size().width, list->size().height + lower});
    list->setY(list->position().y - lower);
    button("close",
           [this] {
               // The step into a new season hangs on this call; it does nothing to the season
               // unless the end was announced.
               Path::leave();
               close();
           },
           {});
    button("claim", [this] { claim(); });
    // golden() runs at the tap, so the offer matches the progress of that moment.
    button("vip", [this] { ::show<VipOffer>(*parent(), VipOffer::kName, golden()); });
    notify::observe(*this, "update_farm_pass_icon", [this] {
        // A notice can still arrive while the screen is closing; it is not redrawn then.
        if (!closing()) ScheduleDisplay();
    });
    // The steps are filled before the list moves to the current one. The :: below picks the free
    // function, since the member showStep() has the same name.
    ScheduleDisplay();
    ::showStep(*list, Path::HouseworkIndex(), kPitch);
    return true;
}

void FlowerPathScreen::ScheduleDisplay() {
    const int grown = Path::HouseworkIndex(), levels = Path::stepLevels();
    const bool over = Path::atEnd(), vip = Path::isVip(), offered = Path::forSale();
    // atEnd() has two causes, and each has its text: the season is complete, or there are no
    // levels left for another flower.
    const char* ends = Path::checkWineClaimRewards() ? "passes:path_over" : "merge_build_done";
    text("goal", over ? textOf(ends) : withNumber(textOf("passes:path_goal"), Path::goal()));
    text("progress", outOf(levels, Path::kLevels));
    part<Bar>("bar")->setPercent(percentOf(levels, Path::kLevels));
    // The flower that grew last; before the first one has grown, the picture of step 0 stands in.
    part<Sprite>("grown")->setPicture(flowerOf(std::max(0, grown - 1)));
    part("next")->setVisible(!over);

    for (int step = 0; step < Path::kSteps; ++step) showStep(step);
    Node* here = part("here");
    here->setVisible(grown > 0 && grown < Path::kSteps);
    // The mark changes sides with each flower and moves by one pitch: 4 flowers put it at x 402, y
    // 3290 - 650 = 2640.
    here->setPosition(grown % 2 ? 318 : 402, 3290 - kPitch * static_cast<float>(grown));

    auto* claim = part<Button>("claim");
    claim->setEnabled(Path::getTwelfthItemCount() > 0);
    part("vip")->setVisible(offered);
    part("owned")->setVisible(vip);
    text("price", packOf(Path::product())->price);
    // While VIP is for sale, the claim button keeps its place beside the VIP button. Otherwise it
    // moves to x 360.
    if (offered) return;
    claim->setX(360);
    if (vip) text("claim/Text", textOf("passes:claim_all"));
}

void FlowerPathScreen::showStep(int step) {
    const bool reached = step < Path::HouseworkIndex(), vip = Path::isVip();
    const bool takenFree = Path::takenFree(step), takenGolden = vip && Path::takenGolden(step);
    Node& row = *part(numbered("step", step));
    // Steps whose level lies beyond the last one are hidden, which happens in a season that the
    // levels do not fill.
    row.setVisible(Path::levelOf(step) <= LevelXmlSyntax::LastLevel);
    showPassRow(row, {.number = Path::levelOf(step),
                      .free = {Path::getRiverRewards(step), reached && !takenFree, takenFree},
                      .gold = {Path::getVipPackage(step), reached && !takenGolden, takenGolden},
                      .reached = reached,
                      .locked = !vip});
    Node* flower = ::part(row, "step");
    flower->setColor({});  // a bud is as bright as a flower
    flower->setX(step % 2 ? -26 : 26);
    ::part<Sprite>(row, "flower")->setPicture(reached ? flowerOf(step) : "offers/bud.png");
    ::part(row, "flower")->setScale(reached ? 1.5f : 0.95f);
    ::part(row, "glow")->setVisible(reached);
    auto* tree = ::part<Sprite>(row, "tree");
    tree->setVisible(Path::getRiverRewards(step).item == GameItem::None);
    // The steps without a free prize are all odd, so halving first makes the three pictures take
    // turns: steps 1, 3, 5 and 7 get trees 1, 2, 3 and 1.
    tree->setPicture("offers/tree_" + std::to_string(1 + step / 2 % 3) + ".png");
}

void FlowerPathScreen::claim() {
    showRewards(*parent(), Path::claim());
    ScheduleDisplay();
}

Node* openPathOver(Node& map) {
    // Shared by both callbacks: confirming fills it, and the one for the notice being gone hands
    // it on. Without a confirmation it stays empty, but the end is announced all the same.
    const auto claimed = std::make_shared<OwedGoods>();
    const auto toThePass = [claimed] {
        Path::announceEnd();
        if (Node* on = WayToMap::map())
            whenHandIsFreeOrTapsOn(*on, "flower_path", [on, claimed] {
                WayToMap::TakeawayLayer(ELayers::FarmPass);
                // The exchange leaves an empty value behind, so the same goods are not shown
                // twice.
                showRewards(*on, std::exchange(*claimed, {}));
            });
    };
    return show<EventNotice>(
        map, "path_over",
        EventPage{
            .layout = "offers/path_over.csb", .confirmed = [claimed] { *claimed = Path::claim(); }, .gone = toThePass});
}

std::vector<ScreenNeeds> flowerPopUps() {
    return {{.screen = "path_over", .open = openPathOver},
            {.screen = "path_vip",
             .open = [](Node& on) -> Node* { return show<VipOffer>(on, VipOffer::kName, golden()); },
             .states = {{"begins", atLevel(36)}, {"middle", atLevel(95)}}}};
}
