// Somebody taps anything on the map and in whatever opens from it, visits each event with tickets, buys, watches
// videos, plays levels badly, is away for hours, and the phone dies now and then. There is always something to tap and
// a way back to the map, coins and stars go only by a tap, nothing comes over what he has just turned to, and a kill
// loses nothing.
#include "engine/chance.h"
#include "game/application.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/economy/stored_rows.h"
#include "game/events/event_panels.h"
#include "game/events/event_schedule.h"
#include "game/events/level_tickets.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/merge/merge_tickets.h"
#include "game/shell/popup.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "game/villa/building.h"
#include "host/desktop/bot.h"
#include "host/desktop/shell.h"
#include "tests/home/onlooker.h"
#include "tests/player.h"
#include "tests/player_hands.h"

#include <fstream>
#include <map>
#include <optional>
#include <random>

namespace {

using namespace engine;

// Each number serves twice: as the parameter it goes to SickLevel like the others, and it picks
// out the two runs with villa_open set. Only the second also has complete_pet_4, so the two take
// different branches in hasBuilt().
constexpr int kInTheHouses = 41, kWhereHousesAreBuilt = 42;

// Passes every command on and only counts purchases, so that purse() can see money go although no
// setting of the game holds it.
class Phone : public host::DesktopShell {
public:
    using DesktopShell::DesktopShell;
    int orders = 0;
    void command(int code) override {
        constexpr int buy = 50, lastProduct = 99;
        // Purchase codes are 50 plus the product's number, here 51 to 149: 57 orders product 7,
        // while 50 itself counts as no order.
        orders += code > buy && code <= buy + lastProduct;
        DesktopShell::command(code);
    }
};

// The test body decides what to do, tap() does it, and goOn() is where steps pass, so coins and
// stars are watched at each of them. The onlooker gathers its complaints on the way, and the body
// reports them after each round.
class WildPlayer : public Player, public testing::WithParamInterface<int> {
protected:
    // --gtest_random_seed=N: he plays for an hour, with all events at once, each N in another way.
    const int anHour = GTEST_FLAG_GET(random_seed);
    // The same sum also fixes the game's own chance in SetUp(), so one parameter with one seed
    // makes the same choices again.
    std::mt19937 chance{static_cast<std::mt19937::result_type>(GetParam() + anHour)};
    // Runs on through all restarts, so each call of otherEventsRun() takes up the ring of events
    // where the last one stopped.
    std::size_t nextEvent = 0;
    bool builds = false;
    std::optional<Phone> phone;
    Onlooker onlooker;
    static constexpr int taps = 1500;
    int played = 0;  // steps
    host::Bot bot{host::BotKind::Casual};

    // Gives 0 to n - 1, so n has to be above 0. As a condition, below(8) holds seven times in
    // eight and below(8) == 0 once.
    int below(int n) { return static_cast<int>(chance() % static_cast<unsigned>(n)); }

    void SetUp() override {
        Player::SetUp();
        chance::fix(static_cast<std::uint32_t>(GetParam() + anHour));
        // Each line is a code and the shell's answer to it. The answer to 1 is the parity of the
        // parameter: 1 for 3, 21 and 41, 0 for 40, 42 and 1500.
        std::ofstream(folder / "shell.txt") << "1 " << GetParam() % 2 << "\n3 0\n20 20\n21 20\n22 120\n";
        phone.emplace(folder);
        setPhoneShell(&*phone);
        LevelXmlSyntax::SickLevel(GetParam());
        GameBasketballLayer::FollowTopStarNum(GetParam() == 40 ? 0 : 300);  // enough to come to the farm's factories
        setSpoonBool("villa_open", GetParam() == kInTheHouses || GetParam() == kWhereHousesAreBuilt);
        setSpoonBool("complete_pet_4", GetParam() == kWhereHousesAreBuilt);
        for (int thing = 0; thing < 18; ++thing) DogBuildParse::configs.set(DogBuildParse::kFirstItem + thing, 1);
        setDefaultCent("furnitureIndex_0", 21);  // soon the next house opens
        otherEventsRun();
        Application::launch();
    }
    void TearDown() override {
        // The shell lives in this fixture, so the global pointer to it has to go before the
        // fixture does.
        setPhoneShell(nullptr);
        Player::TearDown();
    }

    // What the player has by right: in the purse, and on the way.
    static std::map<GameItem, int> owned() {
        using enum GameItem;
        // Only the kinds put in here are counted: the owed rewards below are looked up in this
        // map, and other kinds are passed over. Two results therefore have the same keys, which
        // expectStillOwned() needs for its at().
        std::map<GameItem, int> sum;
        for (GameItem item : {Coins, RainbowBall, ExtraFiveMoves, BlueBall, BirdBall, Lightning, ExtraBubble, Glowworm,
                              ThreeBoosters, LivesRefill, MonopolyDice})
            sum[item] = FieldRoof::getPool(item);
        // The first cell of a row is skipped, then come pairs of kind and count. A row of five
        // cells gives two pairs, at 1 and 3; a last kind without a count is left out.
        for (const auto& row : storedRows("owed_rewards"))
            for (std::size_t i = 1; i + 1 < row.size(); i += 2)
                if (auto kind = sum.find(static_cast<GameItem>(row[i])); kind != sum.end()) kind->second += row[i + 1];
        return sum;
    }

    static void expectStillOwned(const std::map<GameItem, int>& before) {
        const auto now = owned();
        // More than before is fine, since a start may hand out what was owed; only less is a loss.
        for (const auto& [item, count] : before) EXPECT_GE(now.at(item), count) << static_cast<int>(item);
    }

    // The next few of all events begin anew, and the player has won some levels for them.
    void otherEventsRun() {
        const std::size_t together = anHour ? scheduledEvents().size() : 3;
        const int now = getAllUneasy(), level = LevelXmlSyntax::level();
        std::vector<const ScheduledEvent*> open;
        for (const ScheduledEvent& event : scheduledEvents()) {
            // Every event is first set to end now, also those the player is too young for. Without
            // this, events of the last round would run on beside the ones picked below.
            ActivitiesImmutableControl::setLoudspeakerTime(event.type, now);
            if (level >= event.fromLevel) open.push_back(&event);
        }
        for (std::size_t i = 0; i < std::min(together, open.size()); ++i) {
            // With five events open and three at a time, the first call takes 0, 1, 2 and the next
            // 3, 4, 0. With none open the loop does not run, so nothing is divided by zero.
            const ScheduledEvent& event = *open[nextEvent++ % open.size()];
            ActivitiesImmutableControl::setLoudspeakerTime(event.type, now + event.lasts);
            if (event.reset) event.reset();
        }
        ClassroomStarProgress::checkEndMany_to_many();
        for (int won = below(10); won > 0; --won) {
            // Set anew before each of the none to nine won levels: 10 for a ticket whose event
            // runs, 0 for the others, so an event that is over brings nothing into creditEvents().
            for (const LevelTicket& ticket : levelTickets()) *ticket.count = ticket.runs() ? 10 : 0;
            creditEvents(wonEvents());
        }
        ClassroomStarProgress::starsCount = 0;
    }

    void goOn(int count) {
        for (; count > 0; --count) {
            // Purse and question are read before the step, because the step itself may take the
            // coins and close what asked for them.
            const int coins = ItemCoinsWrite_only::count(), stars = GameBasketballLayer::PurposeTopStarNum();
            const bool answers = onlooker.waitsForAnswer();
            ++played;
            phone->step();
            stage::step();
            onlooker.look();
            expectKept("coins", coins, ItemCoinsWrite_only::count(), answers);
            expectKept("stars", stars, GameBasketballLayer::PurposeTopStarNum(), answers);
        }
    }

    // A drop is allowed only if something waited for his answer before the step, and then the
    // onlooker is told of it. Otherwise 120 coins that become 100 fail with "20 coins went without
    // a tap".
    void expectKept(const char* what, int before, int now, bool answers) {
        if (now >= before) return;
        if (answers) return onlooker.spent(what);
        ADD_FAILURE() << before - now << " " << what << " went without a tap";
    }

    bool goesOn(int tap) const {
        constexpr int hour = 3600 * 60;
        // An hour is counted in steps, 216000 of them, however many taps fit in; without a seed it
        // is 1500 taps, however long they take.
        return !HasFatalFailure() && (anHour ? played < hour : tap < taps);
    }

    bool hasBuilt() const {
        // The runs without a villa count as done from the start, so builds stays false in them and
        // the last check of the test holds.
        return GetParam() == kInTheHouses           ? DeliciousDefaultInt("maxPetIndex") > 0
               : GetParam() == kWhereHousesAreBuilt ? DogBuildParse::currentDryIndex() > 0
                                                    : true;
    }

    // What leads to the next thing of a house, the last step first. Once he has set his mind on it, he takes each
    // chance.
    const Node* wayToBuild() {
        constexpr const char* wanted[] = {"price/board/buy", "next_piece/mark", "cards/take",
                                          "offer1/buy",      "bottom/build",    "house_build/button"};
        const auto seen = [](const char* path) -> const Node* {
            const Node* node = stage::scene()->find(path);
            // A covered node is no way: the tap would land on what lies over it.
            return node && node->visibleInTree() && !isCovered(*stage::scene(), node) ? node : nullptr;
        };
        const Node* lesson = stage::scene()->find("lesson/button");
        if (lesson && lesson->visibleInTree()) return nullptr;  // its veil lies over all that
        // Before he has set his mind on it, every second call tries one of the six at random, and
        // mostly finds it not there. Afterwards the first one in sight wins, so an open offer is
        // paid before another is opened.
        if (!builds) return below(2) ? seen(wanted[below(std::size(wanted))]) : nullptr;
        for (const char* path : wanted)
            if (const Node* node = seen(path)) return node;
        return nullptr;
    }

    // Now and then also where no button is: the farm has its own.
    void tapSomething(const std::vector<Node*>& buttons, bool wantsHome) {
        // This spot stays only if no step of a house is in sight and below(6) gives 0, so about
        // one tap in six goes anywhere on the 720 by 1280 screen.
        Vec2 at{static_cast<float>(below(720)), static_cast<float>(below(1280))};
        std::vector<Node*> icons;  // of events, on the map
        const Node* left = stage::scene()->find("left_panel");
        std::ranges::copy_if(buttons, std::back_inserter(icons), [left](const Node* each) {
            return left && each->parent() && each->parent()->parent() == left;
        });
        if (wantsHome)
            std::ranges::copy_if(buttons, std::back_inserter(icons),
                                 [](const Node* each) { return each->name() == "close" || each->name() == "confirm"; });
        // Wanting home, he takes only event icons, "close" and "confirm" as long as there are any;
        // otherwise he favours the icons one time in three. The caller has made sure that buttons
        // is not empty, so neither is this list.
        const std::vector<Node*>& from = !icons.empty() && (wantsHome || below(3) == 0) ? icons : buttons;
        if (const Node* furniture = wayToBuild())
            at = middleOf(*furniture);
        else if (below(6))
            at = middleOf(*from[static_cast<std::size_t>(below(static_cast<int>(from.size())))]);
        tap(at);
        // One time in eight he taps the same spot one to five times more, though the button he
        // meant may be gone and another may lie there by now.
        for (int more = below(8) ? 0 : 1 + below(5); more > 0; --more) {  // he taps on
            goOn(below(25));
            tap(at);
        }
        constexpr int aMoment = 180;
        if (below(20) == 0) goOn(aMoment);
    }

    // All that a tap can spend.
    std::map<std::string, int> purse() const {
        // Orders only grow, so they go in negated: from -2 to -3 is less, and counts as spent like
        // everything else here.
        std::map<std::string, int> all{{"money", -phone->orders}, {"stars", GameBasketballLayer::PurposeTopStarNum()}};
        for (int item = 0; item < static_cast<int>(GameItem::Count); ++item)
            all["item " + std::to_string(item)] = FieldRoof::getPool(static_cast<GameItem>(item));
        for (const WonEvent& event : wonEvents()) {
            if (event.credit == NodeMergeFlexibility::credit) continue;  // its chests are opened, not spent
            const Plays plays = event.plays ? event.plays() : Plays{};
            // Put back into single tickets, so that tickets which become a play do not look spent:
            // 2 plays of 10 and 3 over are 23, and one play used leaves 13.
            all["tickets of " + std::string(event.name)] = plays.ready * plays.cost + plays.rest;
        }
        return all;
    }

    // The onlooker hears of the finger before it comes down and again before it lifts, so what
    // either brings about counts as his doing. The purse is compared around the lift alone; coins
    // and stars that go in the steps between are seen by goOn().
    void tap(Vec2 at) {
        onlooker.comes();
        onlooker.tapped();
        touch::dispatch(TouchKind::Began, 0, at);
        goOn(1 + below(4));
        onlooker.tapped();
        const auto before = purse();
        touch::dispatch(TouchKind::Ended, 0, at);
        for (const auto& [what, count] : purse())
            if (count < before.at(what)) onlooker.spent(what);
    }

    // Looks twice: once when the settings are open again and nothing has started, and once after
    // the launch. What he owns is counted anew in between, because otherEventsRun() may change it.
    // The phone lives through the kill, so its count of orders goes on.
    void killAndStart() {
        goOn(1);
        auto before = owned();
        const int level = LevelXmlSyntax::level();
        kill();
        settings::open();
        expectStillOwned(before);
        otherEventsRun();
        before = owned();
        Application::launch();
        expectStillOwned(before);
        EXPECT_GE(LevelXmlSyntax::level(), level);
    }

    // Names the visible pop-ups for the messages, outer ones before those inside them. A hidden
    // node hides all below it, so an open pop-up in a hidden layer is not named.
    static std::string shown(const Node& below = *stage::scene()) {
        std::string names;
        for (const auto& child : below.children()) {
            if (!child->visible()) continue;
            if (dynamic_cast<const PopUp*>(child.get())) names += child->name() + " ";
            names += shown(*child);
        }
        return names;
    }
};

}  // namespace

TEST_P(WildPlayer, CanAlwaysGoOnAndLosesNothing) {
    // After 250 taps away from the map he looks for the way back, and has until the 400th to find
    // it before the test fails.
    constexpr int homesick = 250, lost = 400;
    // In steps, sixty to a second: he waits up to 45 seconds for something to tap, and looks again
    // after every ten steps.
    constexpr int patience = 45 * 60;  // a ride down the mountain takes 40 seconds
    int sinceTheMap = 0, visits = 0;
    for (int i = 0; goesOn(i); ++i) {
        int waited = 0;
        auto buttons = buttonsInReach();
        for (; buttons.empty() && waited < patience; waited += 10, buttons = buttonsInReach()) goOn(10);
        ASSERT_FALSE(buttons.empty()) << "nothing can be tapped after " << i << ": " << shown();

        const Node* play = stage::scene()->find("play_holder/play");
        const bool home = std::ranges::count(buttons, play);
        // Counts homecomings only, not taps made while he is on the map, so the 20 asked for below
        // mean that he left and came back.
        visits += home && sinceTheMap > 0;
        sinceTheMap = home ? 0 : sinceTheMap + 1;
        ASSERT_LT(sinceTheMap, lost) << "no way back after " << i << ": " << shown();

        SCOPED_TRACE(testing::Message() << "tap " << i << " " << shown());
        LayerWordShooter* level = LayerWordShooter::instance;
        const bool plays = level && level->turn == TurnState::Ready && !level->outOfShots;
        // The first half of the usual 1500 taps is left to chance; from tap 751 on he builds on
        // purpose, until something stands.
        builds = i > taps / 2 && !hasBuilt();
        if (plays && openPopUps(*level).empty() && below(8))
            bot.shoot(*level);
        else
            tapSomething(buttons, sinceTheMap > homesick);
        const bool patient = builds || sinceTheMap > homesick;  // what costs or ends wants a hand that has rested
        // Four times in five he goes on after 0 to 29 steps, else after 40; a patient one waits
        // the 40 each time.
        goOn(below(5) && !patient ? below(30) : 40);
        if (below(100) == 0) clock::advance(3600 * below(30));
        if (below(60) == 0) killAndStart();
        for (const std::string& complaint : onlooker.complaints) ADD_FAILURE() << complaint;
        // Cleared in each round, so a complaint is reported once and under the trace of the tap
        // that led to it.
        onlooker.complaints.clear();
    }
    EXPECT_GT(visits, 20);
    EXPECT_TRUE(hasBuilt());
}

INSTANTIATE_TEST_SUITE_P(FromLevel, WildPlayer, testing::Values(3, 21, 40, kInTheHouses, kWhereHousesAreBuilt, 1500));
