/*
 * Holds the land and what stands around it, and turns what the land tells into flights towards the
 * buttons and fresh counters. shown_ is the isle that counters and list speak of; once a reward is
 * taken the rules are already at the next isle, but shown_ follows only when the land has arrived
 * there. A finished isle leads from offerReward to the prize page, for the first two isles on to
 * showChest, and then to moveOn. Buildings still rising and pictures still flying hold the reward
 * back. Prepared states for showing the screen stand at the end.
 */
#include "game/merge/build/isles_map.h"

#include "engine/notify.h"
#include "engine/sprite.h"
#include "engine/stage.h"
#include "engine/widgets.h"
#include "game/events/event_popups.h"
#include "game/lessons/guide_overlay.h"
#include "game/merge/board/merge_board.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/board/on_hand.h"
#include "game/merge/board/storage.h"
#include "game/merge/build/build_screen.h"
#include "game/merge/build/isle_list.h"
#include "game/merge/build/isle_prizes.h"
#include "game/merge/build/isles_land.h"
#include "game/merge/build/paper_planes_screen.h"
#include "game/merge/build/pearl_road_screen.h"
#include "game/merge/merge_config.h"
#include "game/merge/merge_lessons.h"
#include "game/merge/merge_season.h"
#include "game/shell/flight.h"
#include "game/shell/free_hand.h"
#include "game/shell/node_helpers.h"
#include "game/shell/sound.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kReward[] = "merge_isle_reward", kChest[] = "LayerMergePinkChestReward";

// Where the player can make something more beautiful, else where he builds.
int isleToShow() {
    // A waiting reward keeps the view on the isle under construction. Otherwise an upgrade that
    // the player can pay for draws it elsewhere; with several of them the last in the list wins,
    // as the loop does not stop.
    int isle = MergeIsles::index();
    if (MergeIsles::rewardWaits()) return isle;
    for (IsleSpot spot : MergeIsles::readReadyItemPassport()) {
        const IslePlace& place = MergeIsles::place(spot);
        if (place.upgrades() && place.ready()) isle = spot.isle;
    }
    return isle;
}

// Used by showChest and by chestNeeds, so the page looks the same in play and when shown alone.
EventPage chestPage(std::function<void()> taken) {
    return {.layout = "merge/isle_chest.csb", .confirmed = std::move(taken), .sound = "ob_cai_array"};
}

}  // namespace

// The land is made before the buttons and notices that call it, and shown_ is set before the list
// is filled from it. A layout that does not open ends it here, with nothing bound.
bool HeavilyWinterBuildV2::init() {
    if (!open("merge/isles_map.csb", {.opens = "ob_cen_mix", .closes = "ob_cen_mix"})) return false;
    shown_ = Rules::index();
    // The map may be on its way out when the tap arrives, and then no info page is opened over its
    // parent.
    const auto asks = [this](MergeItemData item) {
        if (!closing()) showMergeInfo(*parent(), item);
    };
    land_ = part("land")->make<IslesLand>(
        IslesLand::Tells{.stands = [this](Vec2 from) { doCollectMissPastPalette(from); },
                         .brings = [this](Vec2 from, int planes) { Build_inCollectPlane(planes, from); },
                         .asks = asks,
                         .moved = [this] { showNearness(); }});
    land_->setPosition({0, -extraRoom()});  // it knows the whole screen
    land_->open(isleToShow());
    list_ = bind<NodeIslandCombinatorialList>(*part("list"), asks);
    list_->fill(shown_);
    button("to_build/button", [this] { list_->toggle(); });
    button("help", [this] { show<EventNotice>(*parent(), LayerMergeMotion::kHelp, LayerMergeMotion::helpPage()); });
    // The page hangs on the parent and not on this map, so its answer is wrapped in alive.
    button("overview/button", [this] {
        show<LayerPracticeOverTranslation>(*parent(), LayerPracticeOverTranslation::kName, shown_,
                                           alive([this](int isle) { land_->setMapXmlByTemplate(isle); }));
    });
    button("pearl_road/button", [this] { show<EuropeHundredMissBoss>(*parent(), EuropeHundredMissBoss::kName); });
    button("paper_planes/button", [this] { show<NoseBuildTorontoQuest>(*parent(), NoseBuildTorontoQuest::kName); });
    button("planes", [this] { togglePlanes(); });
    button("zoom_in", [this] { land_->zoom(true); });
    button("zoom_out", [this] { land_->zoom(false); });
    // Things on the board decide what can be built, so the land listens to them; planes and pearls
    // change only what stands around it. A finished building concerns both.
    for (const char* changed : {"merge_plate_data_change", "merge_build_item_finish"})
        notify::observe(*this, changed, [this] { land_->ScheduleDisplay(); });
    for (const char* changed :
         {"merge_build_item_finish", "merge_plane_count_change", "merge_miss_boss_drop_count_change"})
        notify::observe(*this, changed, [this] { ScheduleDisplay(); });
    // offerReward gives up without a word while something rises or flies. This repeats it each
    // second, so no other place has to remember that a reward is due.
    every(1, "BinaryTime", [this](float) {
        showTime();
        offerReward();  // something may have been in the way
    });
    ScheduleDisplay();
    after(0.6f, [this] {
        land_->teach();
        offerReward();
    });
    return true;
}

// --- What stands around the land ---

void HeavilyWinterBuildV2::ScheduleDisplay() {
    // Counted for shown_ and not for the isle of the rules, or the bar would drop to the next isle
    // while the land still shows the finished one.
    const int done = Rules::getFinishPractice(shown_), all = Rules::things(shown_);
    text("reward", grouped(Rules::rewardCoins(shown_)));
    text("progress", outOf(done, all));
    part<Bar>("bar")->setPercent(percentOf(done, all));
    // The rules count a thing from the tap on, so the bar can be full while the last one is still
    // being hammered. The mark waits until nothing rises any more.
    part("done")->setVisible(done == all && !land_->builds());
    const bool hidden = MergeMethodCasting::get(EMergeConfig::PlanesHidden);
    part<Button>("planes")->setPictures(hidden ? "merge/planes_hidden.png" : "merge/planes_shown.png", "", "");
    list_->ScheduleDisplay();
    showWaitingPrizes();
    showTime();
}

void HeavilyWinterBuildV2::showTime() { text("time", MergeSeason::leftText()); }

// The names are those that fly gets as its goal, so the badge sits on the button where pearls or
// planes land.
void HeavilyWinterBuildV2::showWaitingPrizes() {
    const std::pair<const char*, bool> rows[] = {{"pearl_road", !PearlRoad::waiting().empty()},
                                                 {"paper_planes", PaperPlanes::canTake()}};
    for (auto [name, waits] : rows) {
        part(std::string(name) + "/button/badge")->setVisible(waits);
        text(std::string(name) + "/button/badge/Text", "!");
    }
}

// At the ends the knob stands 46 to either side of the bar's middle, and at the opening scale
// about 6 to the right of it.
void HeavilyWinterBuildV2::showNearness() {
    constexpr float way = 92;
    // The land can tell that it moved while it is still being made, before land_ is set.
    if (!land_) return;
    Node* bar = part("zoom");
    part("near")->setX(bar->position().x + way * (land_->nearness() - 0.5f));
}

void HeavilyWinterBuildV2::togglePlanes() {
    // Stored as 0 or 1 and turned over with each tap. The land is told the opposite, as it asks
    // whether planes are shown.
    const int hidden = !MergeMethodCasting::get(EMergeConfig::PlanesHidden);
    MergeMethodCasting::set(EMergeConfig::PlanesHidden, hidden);
    land_->showPlanes(!hidden);
    ScheduleDisplay();
}

// --- What was won ---

void HeavilyWinterBuildV2::Build_inCollectPlane(int planes, Vec2 from) {
    fly("merge/plane_orange.png", 1, from, "paper_planes", planes);
}

// Five pearls stand for all twenty. By now the thing is out of rising_, so the display can also
// show the isle as done.
void HeavilyWinterBuildV2::doCollectMissPastPalette(Vec2 from) {
    constexpr int pearls = 5;
    fly("merge/pearl.png", pearls, from, "pearl_road", Rules::kPearls);
    ScheduleDisplay();
}

void HeavilyWinterBuildV2::fly(const char* picture, int pictures, Vec2 from, const char* to, int count) {
    Node* button = part(std::string(to) + "/button");
    const Vec2 end = toLocal(button->toWorld({button->size().width / 2, button->size().height / 2}));
    // Once for the whole flight and not for each picture; landed takes it back with the last one.
    // Until then offerReward holds off.
    ++flying_;
    for (int i = 0; i < pictures; ++i) {
        // All fly equally long and each starts 0.07 seconds after the one before, so the last to
        // start is the last to land. The fifth pearl waits 0.38 seconds and lands after 1.28.
        const bool last = i == pictures - 1;
        Node* flies = add(std::make_unique<Sprite>(picture), 5);
        flies->run(sequence({flying({.from = toLocal(from),
                                     .to = end,
                                     .wait = 0.1f + 0.07f * static_cast<float>(i),
                                     .seconds = 0.9f,
                                     .way = Flight::Jump,
                                     .height = 220.0f + 30 * static_cast<float>(i),
                                     .scale = {0.7f, 0.4f}}),
                             call([=, this] {
                                 playSoundHit("ob_lin_motorbike", false);
                                 // The next pearl comes after 0.07 seconds, but the button's hop
                                 // takes 0.28, so the hop before has to be broken off.
                                 button->stopActions();
                                 button->run(sequence({scaleTo(0.08f, 1.15f), ease(Ease::BackOut, scaleTo(0.2f, 1))}));
                                 if (last) landed(end, count);
                             }),
                             removeSelf()}));
    }
}

// Counts the flight as over before it offers the reward, which would otherwise still be refused on
// its account.
void HeavilyWinterBuildV2::landed(Vec2 at, int count) {
    Node* plus = showMotionEffect(this, "merge/isle_plus.csb", 60, at.x, at.y + 70, 0);
    if (plus) setTeamworkString(::part<Label>(*plus, "Text"), "+" + std::to_string(count));
    --flying_;
    MergeLessons::tryShowHeaderBuildTopGuide(*part("top_bar/plate"));
    offerReward();
}

// The coins are the player's with the tap that takes them, and the next isle begins with it.
void HeavilyWinterBuildV2::offerReward() {
    // Asked again at the last moment, because between the call and a free hand something may have
    // begun to rise or fly, or the reward may have been taken.
    const auto offer = [this] {
        if (!Rules::rewardWaits() || land_->builds() || flying_) return;
        // Coins and picture are read while the rules are still at the finished isle; collect,
        // which the page calls when it is won, moves them on. What follows the page must therefore
        // ask shown_: after isle 1 the rules say 2, and the chest that isle 1 brings would be left
        // out.
        EventPage page{.layout = "merge/build_reward.csb",
                       .goods = {{GameItem::Coins, Rules::rewardCoins(Rules::index())}},
                       .won = [] { return Rules::collect(); },
                       .gone = alive([this] { Rules::bringsGenerators(shown_) ? showChest() : moveOn(); }),
                       .sound = "ob_cai_array"};
        if (auto* reward = show<EventPrize>(*parent(), kReward, page, Owed{}))
            ::part<Sprite>(*reward, "scene")->setPicture("merge/isle_photo_" + std::to_string(Rules::index()) + ".png");
    };
    if (Rules::rewardWaits()) after(1 / 3.0f, [=, this] { whenHandIsFreeOrTapsOn(*this, "reward", offer); });
}

// It is with the player's other chests already. The wren carries it there.
void HeavilyWinterBuildV2::showChest() {
    if (closing()) return;
    const auto taken = [this] {
        Node* chest = add(std::make_unique<Sprite>("merge/chest_gold.png"), 5);
        const Vec2 from{360, 690 + extraRoom()}, to = toLocal(part("wren")->worldPosition()) + Vec2{0, 90};
        chest->run(sequence({flying({.from = from,
                                     .to = to,
                                     .seconds = 0.7f,
                                     .way = Flight::Jump,
                                     .scale = {2.3f, 0.5f},
                                     .sound = "ob_cle_afraid"}),
                             fadeOut(0.15f), removeSelf()}));
        moveOn();
    };
    show<EventNotice>(*parent(), kChest, chestPage(alive(taken)));
}

// The counters change only when the clouds are gone. After the last isle the rules name the same
// one again, and it is just drawn anew.
void HeavilyWinterBuildV2::moveOn() {
    land_->moveToSpendPhase([this] {
        shown_ = Rules::index();
        list_->fill(shown_);
        ScheduleDisplay();
    });
}

// --- For people who look at it ---

namespace {

// So many things stand on this isle, with all their upgrades; the earlier ones are whole. Things for the next lie
// ready.
std::function<void()> built(int isle, int things, int upgrades, int ready) {
    // Gives back a function that sets up the state when it is called. built(1, 8, 5, 2) completes
    // isle 0, puts eight things on isle 1, tries its first five upgrades, and lays out what places
    // 8 and 9 cost.
    return [=] {
        MergeSeason::letIslesRun();
        setDefaultCent("merge_build_guide", 3);
        // Lays the cost of a place on the board, since MergeIsles::build takes its things from the
        // player here just as in play.
        const auto put = [](IsleSpot spot) {
            for (const auto& [item, count] : MergeIsles::place(spot).needs)
                for (int i = 0; i < count; ++i) MergeBoard::current().addMark(item);
        };
        const auto build = [put](int on, int first, int count) {
            for (int place = first; place < first + count; ++place) {
                put({on, place});
                MergeIsles::build({on, place});
            }
        };
        for (int whole = 0; whole < isle; ++whole) {
            build(whole, 0, MergeIsles::things(whole));
            // Taking the reward is what moves the rules to the next isle; without it nothing could
            // be built there.
            MergeIsles::collect().pay();
        }
        build(isle, 0, things);
        build(isle, MergeIsles::things(isle), upgrades);
        on_hand::take(on_hand::items());  // for upgrades of what does not stand yet
        // After the clearing above, which would take these things away as well.
        for (int place = things; place < things + ready; ++place) put({isle, place});
        // Every other plane is emptied, so that both kinds can be seen: of five upgrades the
        // first, third and fifth.
        for (int plane = MergeIsles::things(isle); plane < MergeIsles::things(isle) + upgrades; plane += 2)
            MergeIsles::gather({isle, plane});
    };
}

// The layout has the node even while the thing is hidden, so its position tells where the hammer
// lies. The tap goes the way of a player's tap.
void unfoldFirst(Node& map) {
    Node* land = map.find("isle0");
    touch::tap(land->find("4_4")->worldPosition() + Vec2{0, 40});
}

}  // namespace

ScreenNeeds HeavilyWinterBuildV2::needs() {
    // The state is built first, because built ends by clearing what is on hand; only then do the
    // things go into the storage.
    const auto upgradeInStorage = [] {
        built(0, 2, 0, 0)();
        MergeStorage::addMark(MergeItemData{11, 4});
        MergeStorage::addMark(MergeItemData{12, 2});
    };
    return {.screen = "merge_isles",
            .open = [](Node& parent) { return show<HeavilyWinterBuildV2>(parent, kName); },
            .states = {{"new", built(0, 0, 0, 0)},
                       {"beach", built(0, 4, 2, 1), unfoldFirst},
                       {"camp", built(1, 8, 5, 2)},
                       {"crystals", built(2, 14, 5, 2),
                        [](Node& map) {
                            touch::tap(::part(map, "to_build/button")->toWorld({58, 61}));
                        }},
                       {"terraces", built(3, 11, 5, 1)},
                       {"carpet", built(4, 10, 0, 1),
                        [](Node& map) {
                            // Three steps back from the opening scale lead by way of 1.57 and 1.1
                            // times the scale from afar to its lower limit, so the whole land is
                            // seen. The taps need not wait for each other, as zoom counts from the
                            // goal of the glide.
                            for (int i = 0; i < 3; ++i) touch::tap(::part(map, "zoom_out")->toWorld({50, 50}));
                        }}},
            .moments = {{"whole_beach", built(0, 11, 0, 0)}, {"upgrade_in_storage", upgradeInStorage}}};
}

// Needs no tap: init offers the reward by itself once the map has been open for a moment.
ScreenNeeds HeavilyWinterBuildV2::rewardNeeds() {
    return {.screen = "merge_isle_reward",
            .open = [](Node& parent) { return show<HeavilyWinterBuildV2>(parent, kName); },
            .close = "",
            .states = {{"camp", built(1, 15, 2, 0)}}};
}

// Shown without the map, so the page gets an empty function: no chest flies and no isle follows.
ScreenNeeds HeavilyWinterBuildV2::chestNeeds() {
    return {.screen = "merge_isle_chest",
            .open = [](Node& parent) { return show<EventNotice>(parent, kChest, chestPage({})); },
            .close = "confirm"};
}
