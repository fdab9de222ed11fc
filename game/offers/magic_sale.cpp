/*
 * Keeps the sale's state in one stored record and plays its screen. credit() lays won stars in
 * Waiting; breakSeal(), called as the screen opens, turns them into one broken seal at once and
 * returns how things stood before. init() draws that earlier state, and breaks() animates towards
 * the stored one, so the animation changes no data. When no seal breaks, the stored state is drawn
 * directly. The steps of the animation read seal_ until the last one clears it.
 */
#include "game/offers/magic_sale.h"

#include "engine/settings.h"
#include "engine/widgets.h"
#include "game/economy/packs.h"
#include "game/economy/purchases.h"
#include "game/shell/bursts.h"
#include "game/shell/sound.h"
#include "game/shell/state_record.h"
#include "game/shell/texts.h"

#include <algorithm>

using namespace engine;

namespace {

const settings::Keys stored{{"magical_sale_config", ""}};
// The order matters: record.set(Broken, {...}) fills the slots from Broken on, so three values end
// at Waiting and a fourth reaches Openings.
enum Slot { Broken, Stars, Waiting, Openings, Slots };
StateRecord record{"magical_sale_config", Slots};

// Indexed by the number of broken seals, so it needs one entry more than there are seals: none
// gives 0, four give 210.
constexpr int kBonus[] = {0, 60, 120, 150, 210};  // percent
static_assert(std::size(kBonus) == MagicSale::kSeals + 1);

}  // namespace

void MagicSale::reset() { record.reset(); }

bool MagicSale::credit() {
    if (getLeftLinkage() <= 0) return false;
    record.add(Waiting, 1);
    return true;
}

int MagicSale::broken() { return std::clamp(record.get(Broken), 0, kSeals); }
int MagicSale::stars() { return std::clamp(record.get(Stars), 0, kStars); }
int MagicSale::playable() { return forSale() ? 0 : std::min(record.get(Waiting), kStars); }

bool MagicSale::LitterShow() {
    // Openings counts the times the map opened the screen. With 1 seal broken, 1 opening and 3
    // stars waiting this is true; setProfiler() then makes it 2, which stops a repeat until
    // breakSeal() brings the seals to 2 as well. After the fourth seal, three more won levels open
    // the screen once more for the offer.
    return getLeftLinkage() > 0 && stars() + record.get(Waiting) >= kStars && record.get(Openings) == broken();
}
void MagicSale::setProfiler() { record.add(Openings, 1); }

std::optional<SealBroken> MagicSale::breakSeal() {
    if (forSale() || record.get(Waiting) < 1) return {};
    const SealBroken seal{broken(), stars()};
    // Openings stays as it is, and surplus stars are dropped: 5 waiting at seal 2 break just that
    // one and leave 3, 0, 0.
    record.set(Broken, {seal.seal + 1, 0, 0});
    return seal;
}

// The fourth value makes Openings equal to the seals, as LitterShow() expects.
void MagicSale::stand(int broken, int stars, int waiting) { record.set(Broken, {broken, stars, waiting, broken}); }

// --- the screen ---

bool LayerCompeteSale::init() {
    if (!open("offers/magic_sale.csb", MagicSale::kEvent, {.callsNext = true})) return false;
    if (const Pack* pack = packOf(MagicSale::kProduct)) {
        std::vector<Item> goods = pack->goods;
        // The pack's last item has a label of its own, so it is taken off before the others go
        // into rows. The pack needs at least one item.
        text("amount", grouped(goods.back().count));
        goods.pop_back();
        showInRows(*part("goods"), goods, {.most = goods.size(), .across = 152, .tile = "offers/tile.png"});
        text("buy/Text", pack->price);
    }
    button("buy", [] { buy(MagicSale::kProduct); });
    seal_ = MagicSale::breakSeal();
    seal_ ? display(seal_->seal, seal_->stars) : ScheduleDisplay();
    return true;
}

void LayerCompeteSale::stands() { seal_ ? breaks() : rests(); }

void LayerCompeteSale::display(int broken, int stars) {
    const bool open = broken == MagicSale::kSeals;
    // With 2 broken, seals 0 and 1 show as broken, 2 as next and 3 as locked; with 4 there is no
    // next.
    for (int i = 0; i < MagicSale::kSeals; ++i) {
        Node& seal = *part(numbered("seal", i));
        ::part(seal, "broken")->setVisible(i < broken);
        ::part(seal, "next")->setVisible(i == broken);
        ::part(seal, "locked")->setVisible(i > broken);
    }
    part<Bar>("chain")->setPercent(percentOf(broken, MagicSale::kSeals - 1));
    part("chest/open")->setVisible(open);
    part("chest/shut")->setVisible(!open);
    part("buy")->setVisible(open);
    part("way")->setVisible(!open);
    part<Bar>("stars")->setPercent(percentOf(stars, MagicSale::kStars));
    text("way/count", outOf(stars, MagicSale::kStars));
    text("line", textOf(open ? "sales:seals_broken" : "sales:magic_line"));
    showBonus(broken);
}

void LayerCompeteSale::showBonus(int broken) {
    part("bonus")->setVisible(broken > 0);
    text("bonus/percent", std::to_string(kBonus[broken]) + "%");
}

// The bar runs to its end, whatever it took, so that the seal's breaking looks meant.
void LayerCompeteSale::breaks() {
    // sealTakes equals the 0.15 + 0.3 seconds of sealBreaks(), and bonusTakes leaves 0.05 beyond
    // the 0.3 + 0.2 of bonusRises(). Change them together, or the next step starts in the middle
    // of a movement.
    constexpr float fills = 0.6f, sealTakes = 0.45f, bonusTakes = 0.55f;
    const auto fill = [this](Node&, float stars) {
        part<Bar>("stars")->setPercent(stars * 100 / MagicSale::kStars);
        text("way/count", outOf(static_cast<int>(stars), MagicSale::kStars));
    };
    run(sequence({tween(fills, static_cast<float>(seal_->stars), MagicSale::kStars, fill),
                  call([this] { sealBreaks(); }), delay(sealTakes), call([this] { bonusRises(); }), delay(bonusTakes),
                  call([this] {
                      // Read before reset(), since seal_ is empty afterwards.
                      const bool last = seal_->seal + 1 == MagicSale::kSeals;
                      seal_.reset();
                      rests();
                      if (last) lidOpens();
                  })}));
}

void LayerCompeteSale::sealBreaks() {
    Node* seal = part(numbered("seal", seal_->seal));
    seal->run(sequence({ease(Ease::CubicIn, scaleTo(0.15f, 1.35f)), callWithNode([](Node& broken) {
                            playSoundHit("ob_con_sharpener", false);
                            NodeShapeGac::setRootDoormat("offers/seal_pieces.csb", broken);
                            ::part(broken, "next")->setVisible(false);
                            ::part(broken, "broken")->setVisible(true);
                        }),
                        ease(Ease::BackOut, scaleTo(0.3f, 1))}));
}

void LayerCompeteSale::bonusRises() {
    playSoundHit("ob_bak_activate", false);
    Node& bonus = *part("bonus");
    bonus.setVisible(true);
    // The first bonus was hidden until now, so it grows from nothing; a later one swells from its
    // present size.
    if (seal_->seal == 0) bonus.setScale(0);
    bonus.run(sequence({ease(Ease::BackOut, scaleTo(0.3f, 1.25f)), ease(Ease::SineOut, scaleTo(0.2f, 1))}));
    // When seal 1 breaks, the number runs from 60 to 120.
    const auto from = static_cast<float>(kBonus[seal_->seal]), to = static_cast<float>(kBonus[seal_->seal + 1]);
    bonus.run(tween(0.4f, from, to, [this](Node&, float percent) {
        text("bonus/percent", std::to_string(static_cast<int>(percent)) + "%");
    }));
}

void LayerCompeteSale::lidOpens() {
    playSoundHit("ob_rpc_cloth", false);
    for (const char* name : {"chest", "buy"}) {
        Node& fresh = *part(name);
        // Taken before the node shrinks, so that the spring ends at the scale it had.
        const float size = fresh.scaleX();
        fresh.setScale(size * 0.7f);
        fresh.run(ease(Ease::BackOut, scaleTo(0.35f, size)));
    }
}

ScreenNeeds LayerCompeteSale::needs() {
    const auto stands = [](int broken, int stars, int waiting) {
        return [=] {
            MagicSale::kEvent.letRun(170000);
            MagicSale::stand(broken, stars, waiting);
        };
    };
    return {.screen = "magic_sale",
            .open = [](Node& parent) -> Node* { return show<LayerCompeteSale>(parent, kName); },
            .states = {{"new", stands(0, 0, 0)},
                       {"third_seal", stands(2, 0, 0)},
                       {"seal_breaks", stands(1, 0, 3)},
                       {"last_seal", stands(3, 0, 3)},
                       {"for_sale", stands(4, 0, 0)}}};
}

EventPage magicSaleBought(const std::vector<Item>& goods) {
    return {.layout = "offers/magic_bought.csb", .goods = goods};
}
