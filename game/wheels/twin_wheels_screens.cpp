/*
 * Shows the two wheels and the pages around them: an offer, the prize and a help page. A spin is
 * settled by the rules first; the wheels then turn to the given segments, the prize page opens,
 * and after it a new crystal flies to its place or the screen comes straight to rest. What began
 * with shows() must end in rests() on either way.
 */
#include "game/wheels/twin_wheels_screens.h"

#include "engine/meant.h"
#include "engine/sprite.h"
#include "game/economy/purchases.h"
#include "game/events/event_popups.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"

#include <utility>

using namespace engine;

namespace {

using Rules = MixupAdlTreasureWheel;

constexpr char kOffer[] = "twin_wheels_offer";
constexpr PrizeWheel::Kind kKind{.seconds = 3.9f, .starts = "ob_con_odbc", .stops = "ob_byt_game"};

Node* openHelp(Node& map) {
    return show<EventNotice>(map, "LayerSaleTreasureWheelHelp",
                             EventPage{.layout = "wheels/twin_help.csb", .sound = "ob_com_bearborn"});
}

// It closes when something has been bought.
Node* openOffer(Node& map) {
    // Segment 0 is always a crystal, so only a count above 1 means that a spin has frozen one.
    const char* says = Rules::getEliteFlood() > 1 ? "treasure_wheel:crystals_pay" : "treasure_wheel:both";
    return show<EventNotice>(
        map, kOffer,
        EventPage{.layout = "wheels/twin_offer.csb",
                  .texts = {{"message", textOf(says)}, {"confirm/Text", packOf(Rules::kProduct)->price}},
                  .tried =
                      [] {
                          buy(Rules::kProduct);
                          // False keeps the offer open while the purchase is under way; bought()
                          // closes it.
                          return false;
                      },
                  .sound = "ob_ato_profile"});
}

Node* openPrize(Node& map, const TwinSpin& won, std::function<void()> then) {
    return show<EventPrize>(map, "LayerSaleTreasureWheelComplete",
                            EventPage{.layout = "wheels/twin_prize.csb",
                                      .goods = {{GameItem::Coins, won.coins}, {GameItem::ExtraFiveMoves, won.boosters}},
                                      .gone = std::move(then)},
                            won.owed);
}

std::function<void()> with(int waiting, int crystals) {
    return [=] {
        Rules::kEvent.beganAnHourAgo();
        Rules::reset();
        for (int i = 0; i < waiting; ++i) Rules::setMany_to_one({});
        for (int i = 1; i < crystals; ++i) Rules::FacilityElite((i * 5 + 5) % 8);
    };
}

}  // namespace

ScreenNeeds TwinWheelsScreen::needs() {
    return {.screen = kName,
            .open = [](Node& parent) -> Node* { return ::show<TwinWheelsScreen>(parent, kName); },
            .close = "",
            .states = {
                {"new", with(0, 1)},
                {"bought", with(2, 3)},
                {"all_frozen", with(0, 8)},
                {"stopped_on_3", with(0, 2), [](Node& opened) { static_cast<TwinWheelsScreen&>(opened).stand(3); }}}};
}

bool TwinWheelsScreen::init() {
    if (!open("wheels/twin.csb", Rules::kEvent, {.callsNext = true})) return false;
    coins_ = bind<PrizeWheel>(*part("coin_wheel"), kKind);
    shots_ = bind<PrizeWheel>(*part("shot_wheel"), kKind);
    text("spin/price", packOf(Rules::kProduct)->price);
    whenFree("spin", touch::inRhythm([this] { spin(); }));
    whenFree("help", [this] { openHelp(*parent()); });
    whenFree("close", [this] { leave(); });
    ScheduleDisplay();
    return true;
}

void TwinWheelsScreen::ScheduleDisplay() {
    showSpins();
    showCrystals();
}

void TwinWheelsScreen::showSpins() {
    const int waiting = Rules::playable();
    part("clock")->setVisible(Rules::getLeftLinkage() > 0);
    // With spins in hand the button shows their number, such as ×2, in place of the price.
    text("spin/price", waiting > 0 ? "×" + std::to_string(waiting) : packOf(Rules::kProduct)->price);
    text("says", textOf(waiting > 0                  ? "treasure_wheel:ready"
                        : Rules::getEliteFlood() > 1 ? "treasure_wheel:both"
                                                     : "treasure_wheel:freezes"));
}

void TwinWheelsScreen::showCrystals() {
    for (int i = 0; i < Rules::kSegments; ++i) {
        part(numbered("frozen", i))->setVisible(Rules::isIce(i));
        text(numbered("amount", i), "×" + std::to_string(Rules::boosters(i)));
    }
    text("crystals/count", std::to_string(Rules::getEliteFlood()));
}

void TwinWheelsScreen::stand(int segment) {
    for (PrizeWheel* wheel : {coins_, shots_}) wheel->stand(segment);
}

void TwinWheelsScreen::leave() {
    // The first try to leave opens the offer instead, the second closes the screen.
    if (std::exchange(offered_, true)) return close();
    openOffer(*parent());
}

void TwinWheelsScreen::bought(Node& scene) {
    if (auto* offer = dynamic_cast<PopUp*>(scene.find(kOffer))) offer->close();
}

void TwinWheelsScreen::spin() {
    const auto won = Rules::spin();
    // The same button buys when no spin waits.
    if (!won) return buy(Rules::kProduct);
    shows();
    // Only the count is refreshed. The rules have already stored a new crystal, and showCrystals()
    // here would give away where the wheel is going to stop.
    showSpins();
    // Both wheels share one kind, and the coin wheel starts half a second later; its callback
    // alone leads on to the prize, so this one has nothing to do.
    shots_->turnTo(won->boosterSegment, [] {});
    after(0.5f, [this, won = *won] {
        coins_->turnTo(won.coinSegment, [this, won] { after(0.8f, [this, won] { showWonPage(won); }); });
    });
}

void TwinWheelsScreen::showWonPage(const TwinSpin& won) {
    // Segment and flag are copied, since won may be gone by the time the page closes.
    const auto then = alive([this, segment = won.boosterSegment, freezes = won.freezes] {
        coins_->light(false);
        shots_->light(false);
        freezes ? onDeviceClaimed(segment) : rests();
    });
    // If the page does not open, nothing would call then() later, so it is called here and the
    // screen still comes to rest.
    if (!openPrize(*parent(), won, then)) then();
}

void TwinWheelsScreen::onDeviceClaimed(int segment) {
    playSoundHit("ob_xsl_motion", false);
    Node *crystal = part("flying"), *ice = part(numbered("frozen", segment));
    Node* stage = crystal->parent();
    // Both ends are turned into the coordinates of the crystal's parent, where its position
    // counts.
    const Vec2 from = stage->toLocal(part("crystals/crystal")->worldPosition());
    const Vec2 to = stage->toLocal(part(numbered("amount", segment))->worldPosition());
    // An earlier flight has left the crystal hidden, small and at its target, so place, size and
    // visibility are set anew.
    crystal->setPosition(from);
    crystal->setScale(1.3f);
    crystal->setVisible(true);
    crystal->run(sequence(
        {tossed({.to = to, .seconds = 0.6f, .height = 120, .turn = 360, .size = 0.6f}), hide(),
         call([this, ice, to, stage] {
             playSoundHit("abilitymy", false);
             addParticleGac(stage, "document/meta_lake.plist", to, {}, 0.8f);
             // Makes the ice visible and raises the amount to 100; only then can the ice start
             // from nothing and fade in.
             showCrystals();
             ice->setOpacity(0);
             ice->run(fadeIn(0.3f));
             part("crystals/count")->run(sequence({scaleTo(0.15f, 1.8f), ease(Ease::BackOut, scaleTo(0.35f, 1))}));
             // As long as the counter's pulse takes, 0.15 + 0.35 s.
             after(0.5f, [this] { rests(); });
         })}));
}

void TreasureWheelCom::ScheduleDisplay() {
    EventIcon::ScheduleDisplay();
    const bool runs = Rules::getLeftLinkage() > 0;
    // Bought spins outlast the day, so the icon can stay when the time is up; plate and text go
    // then.
    look().setVisible(Rules::there());
    part("plate")->setVisible(runs);
    part("Text")->setVisible(runs);
}

std::vector<ScreenNeeds> twinWheelsPages() {
    return {{.screen = "twin_wheels_help", .open = openHelp},
            {.screen = "twin_wheels_offer", .open = openOffer},
            {.screen = "twin_wheels_prize",
             .open = [](Node& on) { return openPrize(on, {.coins = 22000, .boosters = 14, .owed = {}}, {}); },
             .close = ""}};
}
