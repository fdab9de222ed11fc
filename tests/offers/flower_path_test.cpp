/*
 * Checks how the flower path follows from the player's level and the stored season, and what a VIP
 * purchase gives when it comes in late. The first test sets level and season and reads the results
 * back; the second ends a season between purchase and payment, then claims in the next one.
 */
#include "game/offers/flower_path.h"

#include "engine/settings.h"
#include "game/economy/purchases.h"
#include "game/levels/current_level.h"
#include "game/shell/values.h"
#include "tests/new_player.h"

using namespace engine;
using Path = LayerLendPass;

class FlowerPath : public NewPlayer {};

TEST_F(FlowerPath, GrowsWithTheLevels) {
    // A flower takes ten levels and a season twenty flowers. At level 42, 41 levels are done: 4
    // flowers and 1 level. At 41 the last step still shows its full 10. Level 241 in season 1
    // counts 240 - 200 = 40 levels.
    static constexpr struct {
        int level, season, flowers, levels, waiting;
        bool over;
    } cases[] = {
        {35, 0, 3, 4, 2, false},    {36, 0, 3, 5, 2, false},     {41, 0, 4, 10, 2, false},  {42, 0, 4, 1, 2, false},
        {200, 0, 19, 9, 11, false}, {201, 0, 20, 10, 12, true},  {201, 1, 0, 0, 0, false},  {241, 0, 20, 10, 12, true},
        {241, 1, 4, 10, 2, false},  {1000, 1, 20, 10, 12, true}, {1000, 9, 0, 9, 0, false},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << "level " << each.level << ", season " << each.season);
        LevelXmlSyntax::SickLevel(each.level);
        setDefaultCent("flower_show_index", each.season);
        EXPECT_EQ(Path::HouseworkIndex(), each.flowers);
        EXPECT_EQ(Path::stepLevels(), each.levels);
        EXPECT_EQ(Path::getTwelfthItemCount(), each.waiting);
        EXPECT_EQ(Path::checkWineClaimRewards(), each.over);
    }
}

TEST_F(FlowerPath, SellsVipForTheSeasonInWhichItWasOffered) {
    LevelXmlSyntax::SickLevel(201);
    buy(Path::product());
    const int balls = FieldRoof::getPool(GameItem::RainbowBall);
    // The season must be left before the purchase comes in, or the payment would fall into the
    // season that was bought.
    Path::announceEnd();
    Path::leave();
    settings::setInt("item_bought29", 1);
    payPurchases(*stage::scene());
    EXPECT_FALSE(Path::isVip()) << "of the new season";
    EXPECT_EQ(FieldRoof::getPool(GameItem::RainbowBall), balls + 2) << "the golden prizes of the old one";

    EXPECT_EQ(Path::levelOf(0), 210);
    EXPECT_EQ(Path::product(), 87);
    LevelXmlSyntax::SickLevel(211);
    EXPECT_EQ(Path::claim().goods, (std::vector<Item>{{GameItem::Lightning, 1}}));
    Path::setVip(shownNow(Path::product()));
    EXPECT_EQ(Path::claim().goods, (std::vector<Item>{{GameItem::Lightning, 7}})) << "only what is missing";
    EXPECT_FALSE(Path::claim());
}
