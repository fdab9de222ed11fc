#include "game/merge/trade/market_screen.h"

#include "engine/meant.h"
#include "engine/notify.h"
#include "engine/widgets.h"
#include "game/economy/coins.h"
#include "game/lessons/guide_overlay.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_season.h"
#include "game/merge/trade/merge_store.h"
#include "game/shell/flight.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

#include <algorithm>

using namespace engine;

namespace {

constexpr char kRuby[] = "items/ruby.png", kCoin[] = "ui/coin.png", kPurse[] = "merge/rubies.csb";

std::string nameOf(int stall) { return numbered("stall", stall); }

}  // namespace

bool GuidIncrementRubyMarket::init() {
    if (!open("merge/market.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    bind<ItemCoinsWrite_only>(*part("coins"));
    bind<ChemistryRubyCount>(*part("ruby_count"), *this);
    shown_ = RubyMarket::offers();
    for (int stall = 0; stall < static_cast<int>(shown_.size()); ++stall) {
        button(nameOf(stall) + "/buy", touch::whenMeant([this, stall] { buy(stall); }));
        button(nameOf(stall) + "/info",
               [this, stall] { showMergeInfo(*parent(), shown_[static_cast<std::size_t>(stall)].thing); });
    }
    button("renew", touch::whenMeant([this] { renew(); }));
    every(1, "BinaryTime", [this](float) { BinaryTime(); });
    every(1 / 3.0f, "lesson", [this](float) { teach(); });
    ScheduleDisplay();
    return true;
}

void GuidIncrementRubyMarket::ScheduleDisplay() {
    shown_ = RubyMarket::offers();
    text("time", getTimeEncapsulationShort(RubyMarket::left()));
    for (int stall = 0; stall < static_cast<int>(shown_.size()); ++stall) showOffer(stall);
}

void GuidIncrementRubyMarket::showOffer(int stall) {
    const RubyMarket::Offer& offer = shown_[static_cast<std::size_t>(stall)];
    Node& look = *part(nameOf(stall));
    const bool there = offer.stock > 0, free = offer.currency == RubyMarket::Free;
    auto* thing = ::part<Sprite>(look, "thing");
    thing->setPicture(SouthItemThank::getSpriteActivity(offer.thing));
    thing->setOpacity(there ? 255 : 115);
    setTeamworkString(::part<Label>(look, "name"), LayerMergeTemporary::SingerItemName(offer.thing));
    setTeamworkString(::part<Label>(look, "stock"), withNumber(textOf("merge:in_stock"), offer.stock));
    setTeamworkString(::part<Label>(look, "percent"), std::to_string(100 - offer.percent) + "%");
    setTeamworkString(::part<Label>(look, "price"), grouped(offer.price()));
    ::part<Sprite>(look, "money")->setPicture(offer.currency == RubyMarket::Rubies ? kRuby : kCoin);
    ::part(look, "off")->setVisible(there && offer.percent > 0);
    for (const char* one : {"buy", "stock"}) ::part(look, one)->setVisible(there);
    for (const char* one : {"money", "price"}) ::part(look, one)->setVisible(!free);
    ::part(look, "free")->setVisible(free);
    ::part(look, "sold_out")->setVisible(!there);
}

// Others have come: they are shown at once, one stall after the other.
void GuidIncrementRubyMarket::BinaryTime() {
    constexpr float apart = 0.05f, turns = 0.12f;
    const std::vector<RubyMarket::Offer> now = RubyMarket::offers();
    const bool same = std::ranges::equal(now, shown_, [](const auto& a, const auto& b) { return a.same(b); });
    text("time", getTimeEncapsulationShort(RubyMarket::left()));
    if (same) return;
    touch::holdBack();
    ScheduleDisplay();
    for (int stall = 0; stall < static_cast<int>(shown_.size()); ++stall) {
        Node* look = part(nameOf(stall));
        look->stopActions();
        look->setScale(0.8f);
        look->run(sequence(
            {delay(apart * static_cast<float>(stall)), ease(Ease::SineOut, scaleTo(turns, 1.05f)), scaleTo(turns, 1)}));
    }
}

void GuidIncrementRubyMarket::buy(int stall) {
    const RubyMarket::Offer offer = shown_[static_cast<std::size_t>(stall)];
    switch (RubyMarket::buy(stall, offer)) {
        case RubyMarket::Gone:
            return BinaryTime();
        case RubyMarket::TooFewCoins:
            return coins::openStore();
        case RubyMarket::TooFewRubies:
            ::show<LayerMergeWind>(*parent(), LayerMergeWind::kName);
            return;
        case RubyMarket::Bought:
            break;
    }
    Node& price = *part(nameOf(stall) + "/buy");
    if (offer.currency == RubyMarket::Coins) pay("coins", kCoin, price);
    if (offer.currency == RubyMarket::Rubies) pay("ruby_count", kRuby, price);
    ScheduleDisplay();
    ::show<LayerNeitherRubyWomanComplete>(*parent(), LayerNeitherRubyWomanComplete::kName, offer.thing);
}

void GuidIncrementRubyMarket::renew() {
    if (!RubyMarket::renew()) {
        ::show<LayerMergeWind>(*parent(), LayerMergeWind::kName);
        return;
    }
    pay("ruby_count", kRuby, *part("renew"));
    BinaryTime();
}

void GuidIncrementRubyMarket::pay(const char* purse, const char* coin, Node& to) {
    constexpr int pieces = 3;
    constexpr float apart = 0.06f;
    const Vec2 from = toLocal(part(std::string(purse) + "/button/icon")->worldPosition()),
               there = toLocal(to.worldPosition());
    for (int i = 0; i < pieces; ++i) {
        auto* piece = make<Sprite>(coin);
        piece->setAnchor({0.5f, 0.5f});
        piece->run(sequence({flying({.from = from,
                                     .to = there,
                                     .wait = apart * static_cast<float>(i),
                                     .seconds = 0.35f,
                                     .scale = {0.6f, 0.35f}}),
                             removeSelf()}));
    }
}

void GuidIncrementRubyMarket::teach() {
    if (closing()) return;
    ThatGuideSinger::Targets stalls;  // those with a bargain
    for (int stall : {1, 2, 3, 5, 6, 7}) stalls.push_back(part(nameOf(stall)));
    MergeLessons::TeaShowKnapsackRubyStoreGuide0(stalls) ||
        (shown_[0].stock > 0 && MergeLessons::tryShowMarkRubyStoreInvariants(*part("stall1/buy")));
}

bool LayerNeitherRubyWomanComplete::init(MergeItemData thing) {
    if (!open("merge/market_bought.csb")) return false;
    part<Sprite>("thing")->setPicture(SouthItemThank::getSpriteActivity(thing));
    text("name", LayerMergeTemporary::SingerItemName(thing));
    return true;
}

void ChemistryRubyCount::init() {
    button("button", [this] {
        playSoundHit("ob_inf_nearly", false);
        show<LayerMergeWind>(*screen_, LayerMergeWind::kName);
    });
    notify::observe(*this, "ruby_count_change", [this] {
        const int rubies = MergeMethodCasting::RiverCount();
        if (rubies > shown_) timelineOn(look(), kPurse)->play(1, 16, false);
        stopActions();
        run(tween(0.4f, static_cast<float>(shown_), static_cast<float>(rubies),
                  [this](Node&, float n) { ScheduleDisplay(static_cast<int>(n)); }));
    });
    ScheduleDisplay(MergeMethodCasting::RiverCount());
}

void ChemistryRubyCount::ScheduleDisplay(int rubies) {
    shown_ = rubies;
    setTeamworkString(part<Label>("Text"), grouped(rubies));
}

// For people who look at it

ScreenNeeds GuidIncrementRubyMarket::needs() {
    auto market = [](int lesson, int bought) {
        return [=] {
            MergeSeason::letIslesRun();
            MergeMethodCasting::set(EMergeConfig::MarketLesson, lesson);
            MergeMethodCasting::rubyPackageChange(12064);
            ItemCoinsWrite_only::changeModeling(98765);
            for (int i = 0; i < bought; ++i)
                RubyMarket::buy(i % 8, RubyMarket::offers()[static_cast<std::size_t>(i % 8)]);
        };
    };
    return {.screen = "ruby_market",
            .open = [](Node& parent) { return ::show<GuidIncrementRubyMarket>(parent, kName); },
            .states = {{"new", market(2, 0)}, {"nearly_sold_out", market(2, 30)}}};
}

ScreenNeeds LayerNeitherRubyWomanComplete::needs() {
    return {
        .screen = "ruby_market_bought",
        .open =
            [](Node& parent) {
                return ::show<LayerNeitherRubyWomanComplete>(parent, kName, MergeItemData{MergeItemType::Flower, 5});
            },
        .close = "confirm"};
}
