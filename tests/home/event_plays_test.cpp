// One play of each event, by touch, and the game is killed at any moment of its show. What the player has then is what
// was decided at the tap, the game can go on, and its screen tells the truth. An event adds its row.
#include "engine/chance.h"
#include "engine/label.h"
#include "game/board_events/open_box_screens.h"
#include "game/dice_events/town.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/farm/farm_map.h"
#include "game/levels/current_level.h"
#include "game/shell/texts.h"
#include "game/shell/values.h"
#include "game/wheels/car_race.h"
#include "tests/economy/player.h"
#include "tests/player_hands.h"

using namespace engine;

namespace {

// Plays one move of an event and kills the game at different moments of the show. Each row of
// kRows gives an event's own functions, and EventPlays runs them in one order: prepare, open,
// play, kill, restart. The same seed runs twice, once killed after a single frame and once later,
// and both must leave the same state and the same gain in goods. Then the screen is opened again,
// checked and played on. So state must return nothing that depends on how long the show ran.
struct EventPlay {
    std::string name;
    std::string (*state)();     // all that is stored of it
    void (*prepare)(int seed);  // stores a state in which it can be played
    void (*open)(Node& scene);  // its screen
    void (*play)();             // once, by touch
    void (*tellsTheTruth)();    // the open screen says what is stored
    void (*goesOn)();           // something can be played, or there is an offer to go on
};

void PrintTo(const EventPlay& event, std::ostream* out) { *out << event.name; }

// A missing node, or one that is no label, gives "nothing", so a comparison fails with words and
// no null is followed.
std::string shown(std::string_view path) {
    const auto* label = dynamic_cast<Label*>(stage::scene()->find(path));
    return label ? label->text() : "nothing";
}

// --- Treasure Boxes ---

using Boxes = LayerOpenModem;

// The nodes count from 1, so the closed box with index 2 is box3/hold/body.
std::string closedBox() {
    int index = 0;
    while (index < Boxes::kBoxes && Boxes::box(index) != Boxes::Box::Closed) ++index;
    return "box" + std::to_string(index + 1) + "/hold/body";
}

void prepareBoxes(int seed) {
    Boxes::kEvent.letRun(86400);
    Boxes::reset();
    Boxes::ServerGuideIndex(6);
    const int stage = seed % Boxes::kStages;
    // Plays forward by real openings until the wanted stage is reached and at least seed % 3 boxes
    // have been opened. Each round gets 50 tickets and takes the first box that open() accepts.
    for (int opened = 0; Boxes::stage() < stage || opened < seed % 3; ++opened) {
        Boxes::event.set(0, 50);
        for (int box = 0; box < Boxes::kBoxes && !Boxes::open(box); ++box) {
        }
    }
    // From just the price to three tickets more, so one opening can be paid, and the next may find
    // too few.
    Boxes::event.set(0, Boxes::BusinessLevelNeededTicket() + seed % 4);
}

void boxesTellTheTruth() {
    EXPECT_EQ(shown("tickets/Text"), std::to_string(Boxes::event.tickets()));
    EXPECT_EQ(shown("price/Text"), "Price: " + std::to_string(Boxes::BusinessLevelNeededTicket()));
    EXPECT_EQ(shown("progress/Text"), std::to_string(Boxes::stage()) + "/20");
    for (int i = 0; i < Boxes::kBoxes; ++i) {
        const Node* box = stage::scene()->find("box" + std::to_string(i + 1));
        EXPECT_EQ(box->visible(), Boxes::box(i) != Boxes::Box::Hidden);
        EXPECT_EQ(box->find("inside")->visible(), Boxes::box(i) == Boxes::Box::Opened);
    }
}

void boxesGoOn() {
    const int tickets = Boxes::event.tickets(), price = Boxes::BusinessLevelNeededTicket();
    tap(closedBox());
    if (tickets >= price)
        EXPECT_EQ(Boxes::event.tickets(), tickets - price);
    else
        EXPECT_TRUE(isOpen("boxes_sale"));
}

// --- Round the Town ---

using Town = TownRules;

std::string townState() {
    std::string state;
    for (int part : {Town::EncapsulationCount(), Town::tickets(), Town::square(), Town::houses(), Town::cash(),
                     Town::bonusCoins()})
        state += std::to_string(part) + " ";
    return state;
}

void prepareTown(int seed) {
    Town::kEvent.letRun(86400);
    setDefaultCent("monopoly_finish_count", seed % Town::kHouses);
    // Every fourth seed has 50 more than the price, the others have 100. playTown() asks
    // canBuild() whether to build or to roll.
    setDefaultCent("monopoly_cash_count", seed % 4 == 0 ? Town::price() + 50 : 100);
    setDefaultCent("monopoly_extra_coin", 3000);
    setDefaultCent("monopoly_dice_count", 1 + seed % 3);
    setDefaultCent("monopoly_ticket", 5);
    setDefaultCent("monopoly_user_pos", seed % 24);
}

void townTellsTheTruth() {
    EXPECT_EQ(shown("town/header/cash"), UserRoughBall::getInitializationString(Town::cash()));
    EXPECT_EQ(shown("town/header/bonus"), "+" + UserRoughBall::getInitializationString(Town::bonusCoins()));
}

void playTown() { tap(Town::canBuild() ? "town/card/panel/card/build" : "town/bottom/roll/button", 2); }

void townGoesOn() {
    const std::string before = townState();
    // With neither a roll nor a house to be had, the shop must come by itself, without a tap.
    // Otherwise a second move must change the state.
    if (Town::EncapsulationCount() == 0 && !Town::canBuild()) {
        steps(1.0f);
        EXPECT_TRUE(isOpen("town_shop"));
        return;
    }
    playTown();
    EXPECT_NE(townState(), before);
}

// --- the Five-Car Dash: the play is a won level, and the screen shows the drive home ---

using Race = LayerCarCorner;

void prepareRace(int) {
    Race::kEvent.letRun(40000);
    settings::setString("car_real_config", "14*16*15*3*2*10*20*30*40*14*15*15*3*2*0*0*0*1");
}

void raceTellsTheTruth() {
    // The drive needs time before the medal hangs. The rank counts from 0, so rank 2 goes with
    // place3.
    steps(5.0f);
    EXPECT_EQ(Race::SdkRank(), 2);
    const Node* medal = stage::scene()->find("car_race/lanes/row0/finish/hanger/place3");
    EXPECT_TRUE(medal && medal->visibleInTree());
}

void raceGoesOn() {
    Race::startAgain();
    EXPECT_TRUE(Race::userShepherdFinish());
}

// --- the farm: a tap builds the next thing of some land, whatever comes with it ---

std::string farmState() {
    // settle() comes first, so that a land just finished reads the same whether its show had ended
    // or was cut off.
    FarmProgress::settle();
    return settings::getString("farm_layer_config") + " " + std::to_string(GameBasketballLayer::PurposeTopStarNum());
}

void prepareFarm(int seed) {
    std::string built;
    // Seed 1 gives 7 things and seed 20 gives 140 % 133 = 7 again, so there are 19 different
    // farms. The loop fills whole lands first, and left ends as the number of things on the last
    // one.
    int land = 0, left = seed * 7 % 133;
    for (; left >= farmLand(land).count(); ++land) {
        left -= farmLand(land).count();
        built += "*" + std::to_string(farmLand(land).count());
    }
    settings::setString("farm_layer_config", "0*" + std::to_string(land) + "*12" + built + "*" + std::to_string(left));
    GameBasketballLayer::FollowTopStarNum(100);
}

void farmTellsTheTruth() { EXPECT_EQ(shown("next/all/build/price"), std::to_string(FarmProgress::getBuildCostDump())); }

void farmGoesOn() {
    const int stars = GameBasketballLayer::PurposeTopStarNum(), price = FarmProgress::getBuildCostDump();
    tap("next/all/build", 2);
    EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), stars - price);
}

// --- its harvest: crops fly in from the fields, and from the lands before and after ---

void prepareHarvest(int seed) {
    prepareFarm(seed);
    setDefaultCent("farm_run_endtime", 0);
    // The farm may have no field yet. Then it is put on land 1 with nothing built there, where the
    // crops come from the land before.
    if (!FarmProgress::hasField()) settings::setString("farm_layer_config", "0*1*12*24*0");
}

void harvestIsOver() {
    EXPECT_GT(FarmProgress::MachineFarmTime(), 0);
    EXPECT_FALSE(FarmProgress::harvest(FarmProgress::index()));
}

// Harvest tells only ripe from grows, since the time left would differ with the moment of the
// kill.
const EventPlay kRows[] = {
    {"Harvest", [] { return std::string(FarmProgress::MachineFarmTime() < 0 ? "ripe" : "grows"); }, prepareHarvest,
     [](Node& scene) { scene.add(DumplingLayerAdverb::create()); },
     [] {
         for (int twice = 0; twice < 2; ++twice) DumplingLayerAdverb::instance->PetFarmSwirl();
     },
     harvestIsOver, harvestIsOver},
    {"Farm", farmState, prepareFarm, [](Node& scene) { scene.add(DumplingLayerAdverb::create()); },
     [] { tap("next/all/build", 2); }, farmTellsTheTruth, farmGoesOn},
    {"FiveCarDash", [] { return std::to_string(Race::steps(0)); }, prepareRace,
     [](Node& scene) { show<Race>(scene, Race::kName); }, [] { Race::userShepherdFinish(); }, raceTellsTheTruth,
     raceGoesOn},
    {"RoundTheTown", townState, prepareTown, [](Node& scene) { showScreen<LaunchMonopolyPixel>(scene); }, playTown,
     townTellsTheTruth, townGoesOn},
    {"TreasureBoxes", [] { return settings::getString("open_box_config"); }, prepareBoxes,
     [](Node& scene) { show<OpenBoxScreen>(scene, OpenBoxScreen::kName); }, [] { tap(closedBox(), 2); },
     boxesTellTheTruth, boxesGoOn},
};

class EventPlays : public Player, public testing::WithParamInterface<EventPlay> {
protected:
    struct Owned {
        std::string state;
        std::vector<int> items;
        bool operator==(const Owned&) const = default;
    };
    // What came in since `before`, and the state of the event.
    static Owned owned(const EventPlay& event, const Owned& before = {}) {
        // Braces are evaluated from left to right, so farmState() has settled before the coins are
        // counted. Coins take place 0 and item n takes place n + 1, which is why the loop stops
        // short of Coins.
        Owned now{event.state(), {ItemCoinsWrite_only::count()}};
        for (int item = 0; item < static_cast<int>(GameItem::Coins); ++item)
            now.items.push_back(FieldRoof::getPool(static_cast<GameItem>(item)));
        for (std::size_t i = 0; i < before.items.size(); ++i) now.items[i] -= before.items[i];
        return now;
    }

    static Owned playAndKill(const EventPlay& event, int seed, int frames) {
        // The same seed lets both runs decide alike. Goods are counted from after prepare(), since
        // the gains of the first run stay with the player when the second begins.
        chance::fix(static_cast<std::uint32_t>(seed));
        event.prepare(seed);
        const Owned before = owned(event);
        event.open(*stage::scene());
        Player::steps(60);
        event.play();
        Player::steps(frames);
        kill();
        start();
        return owned(event, before);
    }
};

}  // namespace

TEST_P(EventPlays, AreWorthTheSameWheneverTheGameIsKilled) {
    constexpr int seeds = 100, longest = 420;
    const EventPlay& event = GetParam();
    LevelXmlSyntax::SickLevel(40);
    for (int seed = 1; seed <= seeds && !HasFailure(); ++seed) {
        // One frame after the play is the measure: what was decided at the tap must already be
        // stored by then.
        const Owned decided = playAndKill(event, seed, 1);
        // Between 2 and 421 frames, different for each seed: seed 1 gives 2 + 7919 % 420 = 361,
        // seed 2 gives 300.
        const int frames = 2 + (seed * 7919) % longest;
        SCOPED_TRACE(testing::Message() << "seed " << seed << ", killed after " << frames);
        const Owned kept = playAndKill(event, seed, frames);
        EXPECT_EQ(kept.state, decided.state);
        EXPECT_EQ(kept.items, decided.items);
        event.open(*stage::scene());
        Player::steps(60);
        event.tellsTheTruth();
        event.goesOn();
        kill();
        start();
    }
}

INSTANTIATE_TEST_SUITE_P(Of, EventPlays, testing::ValuesIn(kRows), [](const auto& row) { return row.param.name; });
