// Phones start in 1970 with an empty battery, fly west, and pass New Year. Beside each player goes a twin whose clock
// runs evenly through the middle of a month: minutes and a day later both own the same.
#include "game/board_events/open_box.h"
#include "game/economy/daily_reward.h"
#include "game/economy/items.h"
#include "game/economy/lives.h"
#include "game/home/home_map.h"
#include "game/levels/current_level.h"
#include "game/maze_bingo/maze_rules.h"
#include "game/merge/build/builds.h"
#include "game/merge/merge_season.h"
#include "game/offers/adventure.h"
#include "game/offers/piggy_bank.h"
#include "game/shell/values.h"
#include "tests/player.h"

#include <gmock/gmock.h>

#include <map>

using namespace engine;
using clock::LocalTime;

namespace {

// Checks that a strange phone clock takes nothing from a player. begin() wipes the player's
// folder, starts events and grants goods at a chosen date, then kills the game, so that only what
// was stored counts. look() starts the game at another date, shows the map, reads owned() and
// kills it again. The tests let several looks follow one begin() on the same folder, so their
// order matters.
constexpr int kHour = 3600, kDay = 24 * kHour;

// An event whose tickets are no worth without it.
template <class Rules>
int tickets(GameItem ticket) {
    // -1 stands for an event that is over, which keeps it apart from a running one with no tickets
    // left.
    return Rules::getLeftLinkage() > 0 ? FieldRoof::getPool(ticket) : -1;
}

std::map<std::string, int> owned() {
    return {{"boxes", tickets<LayerOpenModem>(GameItem::OpenBoxTicket)},
            {"their pass", BoxPass::paid()},
            {"maze", tickets<LayerHotelMaze>(GameItem::PandaMazeTicket)},
            {"adventure", RetellAdventurePass::getLeftLinkage() > 0 && RetellAdventurePass::isVip()},
            {"free lives", LayerMovingCoke::EatUnlimitedLive()},
            {"summer", MergeSeason::getLeftLinkage() > 0 ? MergeBuilds::getFinishPractice(0) : -1},
            {"piggy bank", LayerPiggyThanksgiving::getLeftLinkage() > 0 ? LayerPiggyThanksgiving::saved() : -1}};
}

class Clocks : public Player {
protected:
    // He looks at the map, and the game is killed.
    static std::map<std::string, int> look(const LocalTime& phone) {
        clock::set(phone);
        start();
        stage::replace(AfricaLevelCard::createScene());
        steps(30);
        auto all = owned();
        kill();
        return all;
    }
    static LocalTime later(const LocalTime& date, int seconds) {
        return clock::dateOf(clock::secondsOf(date) + seconds);
    }

    void begin(const LocalTime& date) {
        // The game goes down before its folder is removed, so nothing of the old run is written
        // into the new one.
        kill();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        clock::set(date);
        start();
        LevelXmlSyntax::SickLevel(70);
        setDefaultCent("merge_guide", 3);
        for (const TimedEvent* event : {&LayerOpenModem::kEvent, &LayerHotelMaze::kEvent}) event->letRun(event->lasts);
        FieldRoof::changeModeling(GameItem::OpenBoxTicket, 34);
        FieldRoof::changeModeling(GameItem::PandaMazeTicket, 12);
        BoxPass::setBuy(BoxPass::Bought);
        RetellAdventurePass::reset();
        RetellAdventurePass::setVip({});
        LayerMovingCoke::addUnlimitedOfficeTime(2 * kHour);
        // The result is dropped: the call is made for what it does, before the coins are written.
        // The same holds for MergeSeason below.
        LayerPiggyThanksgiving::getLeftLinkage();
        setDefaultCent("piggy_coins", 30000);
        MergeSeason::getLeftLinkage();
        settings::setString("merge_build_finished0", "1*0");
        steps(2);
        kill();
    }
};

}  // namespace

TEST_F(Clocks, TakeNothing) {
    const LocalTime june{2026, 6, 10, 12};
    // behind is how much less this phone's clock has moved than the twin's. Nine hours west, the
    // look after 40 minutes happens at 03:40 on the same day, which is before the start at 12:00.
    // At New Year it falls on 00:10 of the next year.
    const struct {
        const char* what;
        LocalTime begin;
        std::vector<LocalTime> wrong;  // a start each
        int behind = 0;                // from then on
    } courses[] = {{"empty battery", june, {{1970, 1, 1}, {2021, 1, 1}}},
                   {"yesterday", june, {{2026, 6, 9, 11}}},
                   {"summer time ends", june, {}, kHour},
                   {"nine hours west", june, {}, 9 * kHour},
                   {"New Year", {2026, 12, 31, 23, 30}, {}}};
    begin(june);
    const auto minutes = look(later(june, 40 * 60)), day = look(later(june, kDay));
    // Two maps of zeros would be equal as well, so each thing must really be there after 40
    // minutes.
    for (const auto& [name, count] : minutes) EXPECT_GT(count, 0) << name;
    for (const auto& course : courses) {
        SCOPED_TRACE(course.what);
        begin(course.begin);
        for (const LocalTime& wrong : course.wrong) look(wrong);
        EXPECT_EQ(look(later(course.begin, 40 * 60 - course.behind)), minutes);
        EXPECT_EQ(look(later(course.begin, kDay - course.behind)), day);
    }
}

// The time that he has leapt over is spent. But nothing hangs in the future.
TEST_F(Clocks, GoOnWhenTheyHaveBeenSetBack) {
    const LocalTime june{2026, 6, 10, 12};
    for (int ahead : {kDay, 365 * kDay}) {
        SCOPED_TRACE(ahead / kDay);
        begin(june);
        // The two hours of free lives pass in the leap.
        EXPECT_EQ(look(later(june, ahead))["free lives"], 0);
        clock::set(later(june, kHour));
        start();
        LayerMovingCoke::setHealthyNum(LayerMovingCoke::kMost - 1);
        LayerMovingCoke::setHealthyNum(0);
        LayerChampionHarvest::saveSpringDay();
        steps(2);
        kill();
        clock::set(later(june, 2 * kHour));
        start();
        // An hour after the lives were put to 0, from 13:00 to 14:00, two have grown. A timer left
        // in the leapt-over future would give none.
        EXPECT_EQ(LayerMovingCoke::ObjectLivesNum(), 2);
        clock::set(later(june, 2 * kDay));
        EXPECT_TRUE(LayerChampionHarvest::LitterShow());
        EXPECT_EQ(FlashMday(), 12);
    }
}
