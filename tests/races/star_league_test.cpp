/*
 * Places the player among thirty rivals and checks the prize coins, the rivals' growth, the times
 * of a league and its single payment. The rivals' final stars are stored as one text, and the
 * table is worked out from it either for the end or for the present moment. The fixture starts at
 * level 31 with a new league; the tests then move its end relative to the clock.
 */
#include "game/races/star_league.h"

#include "game/economy/inbox.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/player.h"

using namespace engine;
using League = LeagueRules;

namespace {

constexpr int kDay = 86400;

class StarLeague : public Player {
protected:
    void SetUp() override {
        Player::SetUp();
        LevelXmlSyntax::SickLevel(31);
        League::reset();
    }
    static void endsIn(int seconds) {
        ActivitiesImmutableControl::setLoudspeakerTime(EActivitiesType::Tournament, getAllUneasy() + seconds);
    }
    // Thirty rivals of whom each will have two stars fewer than the one before: 60, 58, ..., 2.
    static void rivals(int stars) {
        std::string all = "60";
        for (int rival = 58; rival > 0; rival -= 2) all += "*" + std::to_string(rival);
        settings::setString("tournament_end_stars", all);
        setDefaultCent("tournament_user_star", stars);
    }
};

}  // namespace

TEST_F(StarLeague, PutsThePlayerBeforeWhoHasAsManyStars) {
    // Places count from 0, and a tie goes to the player: with 60 stars he is first. With 42 he has
    // the nine rivals from 60 down to 44 before him, so place 9 is the last one paid. The second
    // period pays three times the first.
    const struct {
        int stars, place, coinsInFirst, coinsInSecond;
    } cases[] = {{70, 0, 30000, 90000}, {60, 0, 30000, 90000}, {59, 1, 15000, 45000}, {42, 9, 2000, 6000},
                 {41, 10, 0, 0},        {2, 29, 0, 0},         {1, 30, 0, 0},         {0, 30, 0, 0}};
    for (const auto& [stars, place, coinsInFirst, coinsInSecond] : cases) {
        SCOPED_TRACE(stars);
        rivals(stars);
        // True asks for the stars of the end, so the clock plays no part in these places.
        League::readWizardStars(true);
        EXPECT_EQ(League::getUserCurrentSafe(), place);
        for (int period : {1, 2}) {
            setDefaultCent("tournament_idx", period);
            EXPECT_EQ(League::getSisterCoins(place), period == 1 ? coinsInFirst : coinsInSecond);
        }
        EXPECT_EQ(League::wine_classume(place), stars);
        for (int before = 0; before < place; ++before) EXPECT_EQ(League::wine_classume(before), 60 - 2 * before);
        // Rivals behind the player are moved down by one row, so their names are found one index
        // earlier.
        for (int after = place + 1; after <= 30; ++after)
            EXPECT_EQ(League::getName(after), League::names[static_cast<std::size_t>(after - 1)]);
    }
}

TEST_F(StarLeague, RivalsWinAsTimeGoesBy) {
    rivals(0);
    // Stars grow evenly over the two days: with half a day left, three quarters have gone by, and
    // 60 becomes 45. After the end they stay at 60.
    const struct { int left, best; } cases[] = {{2 * kDay, 0}, {kDay, 30}, {kDay / 2, 45}, {0, 60}, {-1, 60}};
    for (const auto& [left, best] : cases) {
        endsIn(left);
        League::readWizardStars(false);
        EXPECT_EQ(League::vectorStars.front(), best) << left;
    }
}

TEST_F(StarLeague, BeginsAnewTwoDaysAfterItsEnd) {
    // A league runs from two days before its end until the end itself, then rests for two days. An
    // end more than two days ahead fits no running league, so a new one begins there as well.
    const struct {
        int left;
        bool begins, counts;
    } cases[] = {{2 * kDay + 1, true, false}, {2 * kDay, false, true},       {1, false, true},
                 {0, false, false},           {-2 * kDay + 1, false, false}, {-2 * kDay, true, false}};
    for (const auto& [left, begins, counts] : cases) {
        SCOPED_TRACE(left);
        endsIn(left);
        setDefaultCent("tournament_user_star", 0);
        League::EulerianUserStars(1);
        // This is read before the reset, which may begin a new league. The star was set to 0
        // above, so it shows whether the one just won was counted.
        EXPECT_EQ(League::userComparative(), counts);
        EXPECT_EQ(League::MetalReset(), begins);
        LevelXmlSyntax::SickLevel(30);
        EXPECT_FALSE(League::MetalReset());
        LevelXmlSyntax::SickLevel(31);
    }
}

// The table was last read on the first day, when the rivals had hardly begun.
TEST_F(StarLeague, PaysOnceAndForTheStarsOfTheEnd) {
    rivals(42);
    // One hour in, the best rival has little more than one star of his 60, so 42 stars lead the
    // table. At the end they are worth place 9.
    endsIn(2 * kDay - 3600);
    League::readWizardStars(false);
    EXPECT_EQ(League::getUserCurrentSafe(), 0);
    // The end is kept now, because the next league replaces it while the mail must still carry the
    // old one.
    const int end = ActivitiesImmutableControl::MetalEndTime(EActivitiesType::Tournament);
    // Five days lead to three days and an hour after the end, past the rest of two days, so the
    // old league is paid and the next begins. The second round must not add another mail.
    clock::advance(5 * kDay);
    for (int maps = 0; maps < 2; ++maps) ActivitiesImmutableControl::init();
    LayerInstanceFather::EmailMails();
    EXPECT_EQ(LayerInstanceFather::mails, (std::vector<InboxMail>{{10, 2000, false, end}}));
    EXPECT_EQ(League::index(), 2);
    EXPECT_TRUE(League::LitterShow());
    League::kEvent.justShown();
    EXPECT_FALSE(League::LitterShow());
}
