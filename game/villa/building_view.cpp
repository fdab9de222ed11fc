/*
 * Shows a house behind the map and leads the player through building it. showOpera() brings the
 * panel, offer() opens the sale, chooseStyle() swaps the panel for the style cards, and take()
 * stores the choice and brings the panel back; a house's last thing leads to finished() and the
 * prizes instead. `builds_` says whether building is open, `item_` is set while a style is being
 * chosen, and `show_` holds the wait after take(). For room on the map the view posts kBegin and
 * kEnd.
 */
#include "game/villa/building_view.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/economy/stars.h"
#include "game/events/way_to_map.h"
#include "game/lessons/guide_overlay.h"
#include "game/levels/current_level.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/part.h"
#include "game/shell/press.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/villa/building_popups.h"
#include "game/villa/houses.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace {

constexpr char kPanel[] = "villa/build_panel.csb", kCards[] = "villa/styles.csb", kShine[] = "shine";

constexpr GuideStep::Progress kLearnt{DogBuildParse::configs, DogBuildParse::kPanelLesson};
constexpr GuideStep kBuild{.progress = &kLearnt, .says = "build_with_stars", .bubbleY = 560, .hand = {0, 70}};

// Frames 20 to 40 bring a panel in and 0 to 20 take it away, so frame 20, where addAside() holds a
// new one, is out of sight.
void comes(Node& panel, std::string_view file) { timelineOn(panel, file)->play(20, 40, false); }
void goes(Node& panel, std::string_view file) { timelineOn(panel, file)->play(0, 20, false); }

Node* addAside(Node& view, std::string_view file) {
    Node* panel = addLayout(view, file);
    timelineOn(*panel, file)->hold(20);
    return panel;
}

}  // namespace

std::string nameOfBuiltHouse(int area) { return houses::nameOf(houses::kHouses + area); }

BuildingView::BuildingView(int area)
    : area_(area), house_(make<BuiltHouse>(area)), panel_(addAside(*this, kPanel)), styles_(addAside(*this, kCards)) {
    setName(kName);
    make<Engages>([this] { return builds_; });
    ComparativeFarmEulerianCount::canPay = [] { return DogBuildParse::canSemanticsItemCount() > 0; };
    bind<ComparativeFarmEulerianCount>(*part(*panel_, "stars"));
    auto clicks = [](Node& panel, std::string_view button, auto act) {
        onPress(*part(panel, button), [=] {
            playSoundHit("ob_inf_nearly", false);
            act();
        });
    };
    clicks(*panel_, "back", [] { notify::post(kEnd); });
    clicks(*panel_, "build", [this] { offer(); });
    clicks(*styles_, "take", [this] { take(); });
    for (int style = 0; style < DogBuildParse::kStyles; ++style)
        clicks(*styles_, numbered("style", style), [this, style] { pick(style); });
    constexpr float slip = 20;
    // A finger that strays 20 points or more was dragging, not tapping.
    listen({.began = [](const Touch&) { return true; },
            .ended =
                [this](const Touch& touch) {
                    if ((touch.at - touch.start).length() < slip) tapped(touch.at);
                }});
    refresh();
}

// What stands there answers. What can be built next is for sale.
void BuildingView::tapped(Vec2 point) {
    if (show_) return stage::hurry(*show_.get());
    // While a style is being chosen, taps on the land do nothing. at() finds what is visible, so a
    // hit with style 0 is the pale next thing: it opens the sale, or asks the map to begin.
    const int item = item_ == kNothing ? house_->at(point) : kNothing;
    if (item < 0) return;
    if (DogBuildParse::style(area_, item) == 0) return builds_ ? offer() : notify::post(kBegin);
    playSoundHit("ob_inf_nearly", false);
    house_->hop(item);
}

void BuildingView::refresh() {
    const int built = DogBuildParse::getHostFinishedCount(area_), all = DogBuildParse::itemCouns[area_],
              payable = DogBuildParse::canSemanticsItemCount();
    setTeamworkString(part<Label>(*panel_, "house"), nameOfBuiltHouse(area_));
    setTeamworkString(part<Label>(*panel_, "built"), outOf(built, all));
    part<Bar>(*panel_, "bar")->setPercent(percentOf(built, all));
    setTeamworkString(part<Label>(*panel_, "badge/Text"), std::to_string(payable));
    part(*panel_, "badge")->setVisible(payable > 0);
}

void BuildingView::showOpera() {
    refresh();
    house_->refresh();
    builds_ = true;
    comes(*panel_, kPanel);
    // The panel gets a third of a second to arrive. `builds_` is asked again because SdkEdit() may
    // have run meanwhile.
    after(1 / 3.0f, [this] {
        if (builds_) tryShowLesson(kBuild, {part(*panel_, "build")});
    });
}

void BuildingView::SdkEdit() {
    builds_ = false;
    goes(*panel_, kPanel);
}

void BuildingView::offer() {
    if (!builds_) return;  // its button is leaving
    show<adverbWorried>(*parent(), adverbWorried::kName,
                        alive([this](DogBuildParse::Bought bought) { chooseStyle(std::move(bought)); }));
}

// It stands already, in the first style: who leaves now, keeps that.
void BuildingView::chooseStyle(DogBuildParse::Bought bought) {
    constexpr float cards = 350, shines = 2.2f;
    bought_ = std::move(bought);
    item_ = bought_.item;
    style_ = 0;
    goes(*panel_, kPanel);
    comes(*styles_, kCards);
    // Has to come before foot(), which measures the style that is visible. It also ends the
    // thing's paleness.
    house_->showStyle(item_, style_ + 1);
    // Keeps the thing above the cards: with its foot at 200 the land rises by 150, with its foot
    // at 400 not at all.
    house_->lift(std::max(0.0f, cards - house_->foot(item_)));
    house_->build(item_);
    playSoundHit("ob_ber_third", false);
    for (int style = 0; style < DogBuildParse::kStyles; ++style)
        fit(*part<Sprite>(*styles_, numbered("style", style) + "/thing"),
            DogBuildParse::getEggFrameName(area_, item_, style), {150, 150});
    showCards();
    every(shines, kShine, [this](float) { house_->shine(item_); });
}

void BuildingView::showCards() {
    constexpr float chosen = 1.08f, other = 0.9f;
    for (int style = 0; style < DogBuildParse::kStyles; ++style) {
        Node* card = part(*styles_, numbered("style", style));
        const bool is = style == style_;
        part(*card, "chosen")->setVisible(is);
        part(*card, "tick")->setVisible(is);
        // After quick taps an older scaling may still run and would pull the card to another size.
        card->stopActions();
        card->run(ease(Ease::BackOut, scaleTo(0.2f, is ? chosen : other)));
    }
}

void BuildingView::pick(int style) {
    // A card can still be tapped while it leaves, after take() has cleared `item_`. What is picked
    // here is shown, but not stored before take().
    if (item_ == kNothing) return;
    style_ = style;
    house_->showStyle(item_, style + 1);
    house_->shine(item_);
    showCards();
}

void BuildingView::take() {
    constexpr float builds = 0.9f;
    if (item_ == kNothing) return;
    // Clearing `item_` makes a second tap end at the check above. The shine timer reads `item_`
    // too, so it has to stop in this same call, or its next turn would ask for thing -1.
    const int item = std::exchange(item_, kNothing);
    DogBuildParse::choose(area_, item, style_ + 1);
    unschedule(kShine);
    goes(*styles_, kCards);
    house_->lift(0);
    house_->build(item);
    playSoundHit("ob_ber_third", false);
    // Kept in `show_` so that a tap on the land can hurry it. With a gift the panel stays away.
    show_ = after(builds, [this, item] {
        if (bought_.gift) return finished();
        playSoundHit("ob_dis_suspend", false);
        house_->shine(item);
        showOpera();
    });
}

// The map looks anew what lies behind it.
void BuildingView::finished() {
    // Empties `bought_`, so that the gift is handed on once. The popup gets `area_` and not
    // currentDryIndex(), which names the hill as soon as the lake is complete.
    const auto bought = std::exchange(bought_, {});
    whenHandIsFreeOrTapsOn(*this, "prize", [this, gift = bought.gift] {
        playSoundHit("ob_kil_late", false);
        show<interviewCap>(*parent(), interviewCap::kName, area_, gift, [] { notify::post(kEnd); });
    });
}
