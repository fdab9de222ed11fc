// Somebody taps anything on the map and in whatever opens from it, buys, watches videos, plays levels badly, is away
// for hours, and the phone dies now and then. There is always something to tap and a way back to the map, coins and
// stars go only by a tap, and a kill loses nothing.
#include "engine/chance.h"
#include "game/application.h"
#include "game/economy/coins.h"
#include "game/economy/stars.h"
#include "game/economy/stored_rows.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/shell/popup.h"
#include "game/shell/values.h"
#include "game/shooter/shooter.h"
#include "host/desktop/bot.h"
#include "host/desktop/shell.h"
#include "tests/economy/player.h"
#include "tests/player_hands.h"

#include <fstream>
#include <map>
#include <optional>
#include <random>

namespace {

using namespace engine;

class WildPlayer : public Player, public testing::WithParamInterface<int> {
protected:
    std::mt19937 chance{static_cast<std::mt19937::result_type>(GetParam())};
    std::optional<host::DesktopShell> phone;
    host::Bot bot{host::BotKind::Casual};

    int below(int n) { return static_cast<int>(chance() % static_cast<unsigned>(n)); }

    void SetUp() override {
        Player::SetUp();
        chance::fix(static_cast<std::uint32_t>(GetParam()));
        std::ofstream(folder / "shell.txt") << "1 " << GetParam() % 2 << "\n3 0\n20 20\n21 20\n22 120\n";
        phone.emplace(folder);
        setPhoneShell(&*phone);
        LevelXmlSyntax::SickLevel(GetParam());
        GameBasketballLayer::FollowTopStarNum(GetParam());
        Application::launch();
    }
    void TearDown() override {
        setPhoneShell(nullptr);
        Player::TearDown();
    }

    // What the player has by right: in the purse, and on the way.
    static std::map<GameItem, int> owned() {
        using enum GameItem;
        std::map<GameItem, int> sum;
        for (GameItem item : {Coins, RainbowBall, ExtraFiveMoves, BlueBall, BirdBall, Lightning, ExtraBubble, Glowworm,
                              ThreeBoosters, LivesRefill, MonopolyDice})
            sum[item] = FieldRoof::getPool(item);
        for (const auto& row : storedRows("owed_rewards"))
            for (std::size_t i = 1; i + 1 < row.size(); i += 2)
                if (auto kind = sum.find(static_cast<GameItem>(row[i])); kind != sum.end()) kind->second += row[i + 1];
        return sum;
    }

    void goOn(int count) {
        const int coins = ItemCoinsWrite_only::count(), stars = GameBasketballLayer::PurposeTopStarNum();
        for (; count > 0; --count) {
            phone->step();
            stage::step();
        }
        EXPECT_GE(ItemCoinsWrite_only::count(), coins) << "without a tap";
        EXPECT_GE(GameBasketballLayer::PurposeTopStarNum(), stars) << "without a tap";
    }

    // Now and then also where no button is: the farm has its own.
    void tapSomething(const std::vector<Node*>& buttons) {
        Vec2 at{static_cast<float>(below(720)), static_cast<float>(below(1280))};
        if (below(6)) at = middleOf(*buttons[static_cast<std::size_t>(below(static_cast<int>(buttons.size())))]);
        touch::dispatch(TouchKind::Began, 0, at);
        goOn(1 + below(4));
        touch::dispatch(TouchKind::Ended, 0, at);
        if (below(8) == 0) touch::tap(at);
    }

    void killAndStart() {
        goOn(1);
        const auto before = owned();
        const int level = LevelXmlSyntax::level();
        kill();
        settings::open();
        Application::launch();
        for (const auto& [item, count] : before) EXPECT_GE(owned()[item], count) << static_cast<int>(item);
        EXPECT_GE(LevelXmlSyntax::level(), level);
    }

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
    constexpr int taps = 2000, farFromTheMap = 400;
    constexpr int patience = 40 * 60;  // all boosters at once take half a minute
    int sinceTheMap = 0, visits = 0;
    for (int i = 0; i < taps && !HasFailure(); ++i) {
        int waited = 0;
        auto buttons = buttonsInReach();
        for (; buttons.empty() && waited < patience; waited += 10, buttons = buttonsInReach()) goOn(10);
        ASSERT_FALSE(buttons.empty()) << "nothing can be tapped after " << i << ": " << shown();

        const Node* play = stage::scene()->find("play_holder/play");
        const bool home = std::ranges::count(buttons, play);
        visits += home && sinceTheMap > 0;
        sinceTheMap = home ? 0 : sinceTheMap + 1;
        ASSERT_LT(sinceTheMap, farFromTheMap) << "no way back after " << i << ": " << shown();

        SCOPED_TRACE(testing::Message() << "tap " << i << " " << shown());
        LayerWordShooter* level = LayerWordShooter::instance;
        if (level && level->turn == TurnState::Ready && !level->outOfShots && below(8))
            bot.shoot(*level);
        else
            tapSomething(buttons);
        goOn(below(60));
        if (below(100) == 0) clock::advance(3600 * below(30));
        if (below(60) == 0) killAndStart();
    }
    EXPECT_GT(visits, 20);
}

INSTANTIATE_TEST_SUITE_P(FromLevel, WildPlayer, testing::Values(3, 21, 40, 1500));
