// The friends' houses: what a tap decides, and that a kill takes nothing of it.
#include "game/villa/houses.h"

#include "game/economy/stars.h"
#include "game/shell/values.h"
#include "game/villa/house_view.h"
#include "tests/event_plays.h"

#include <gmock/gmock.h>

#include <set>
#include <sstream>

using namespace engine;
using testing::ElementsAreArray;

namespace {

// Checks the sale of pieces in the friends' houses, the layouts of the rooms and how far a room
// can be pulled, and then hands the view to EventPlays. Progress lies in settings: a number of
// pieces and a finished flag for each house, and maxPetIndex for the newest house, while
// m_petIndex says which one is current. prepareHouse() sets these together, and a test may change
// single values after it. The bought() here gives the settings key of a house; houses::bought()
// gives the number of its pieces.
std::string bought(int house) { return "furnitureIndex_" + std::to_string(house); }

// Each third time the last piece is missing.
void prepareHouse(int seed) {
    const int house = seed % houses::kHouses;
    // Houses before the chosen one become complete and those after it empty, whatever the last
    // seed left in the settings.
    for (int each = 0; each < houses::kHouses; ++each) {
        setDefaultCent("villaCollectTimes_" + std::to_string(each), 0);
        setSpoonBool("complete_pet_" + std::to_string(each), each < house);
        setDefaultCent(bought(each), each < house ? houses::pieces(each) : 0);
    }
    // Stays short of complete: with 24 pieces, seed 24 gives 23 and seed 25 gives 1.
    setDefaultCent(bought(house), seed % 3 == 0 ? houses::pieces(house) - 1 : seed % houses::pieces(house));
    setDefaultCent("maxPetIndex", house);
    GameBasketballLayer::m_petIndex = house;
    GameBasketballLayer::FollowTopStarNum(20);
}

std::string houseState() {
    std::string all = std::to_string(GameBasketballLayer::PurposeTopStarNum());
    for (int house = 0; house < houses::kHouses; ++house) all += " " + std::to_string(houses::bought(house));
    return all + " newest " + std::to_string(DeliciousDefaultInt("maxPetIndex"));
}

void buyByTouch() {
    tap("mark");
    steps(20);
    tap("price/board/buy", 2);
}

bool complete() { return houses::complete(GameBasketballLayer::m_petIndex); }

void marksTheNextPiece() { EXPECT_EQ(stage::scene()->find("mark")->visibleInTree(), !complete()); }

void sellsTheNextPiece() {
    // Both are read before the taps, so the count compared afterwards is that of the same house.
    const int house = GameBasketballLayer::m_petIndex, pieces = houses::bought(house);
    if (complete()) return;
    buyByTouch();
    EXPECT_EQ(houses::bought(house), pieces + 1);
}

class Houses : public Player {};

}  // namespace

TEST_F(Houses, SellTheirPiecesInOrderAndOpenTheNextWithTheLast) {
    // The price shows in what is left: 5 stars before the last piece of house 0 leave 4. House 4
    // is the last, so its final piece brings the gift but no newer house and no red dot.
    const struct {
        int house, pieces, stars;
        bool sold;
        int starsLeft, newest;
        bool gift, dot;
    } cases[] = {
        {0, 0, 0, false, 0, 0, false, false}, {0, 0, 1, true, 0, 0, false, false},
        {1, 4, 1, false, 1, 1, false, false}, {2, 4, 3, true, 0, 2, false, false},
        {0, 23, 5, true, 4, 1, true, true},   {3, 25, 3, true, 0, 4, true, true},
        {4, 25, 3, true, 0, 4, true, false},  {4, 26, 9, false, 9, 4, false, false},
    };
    for (const auto& one : cases) {
        SCOPED_TRACE(testing::Message() << "house " << one.house << ", " << one.pieces << " pieces");
        prepareHouse(one.house);
        setSpoonBool("show_villa_red_dot", false);
        // Has to follow prepareHouse(), which writes its own number of pieces and 20 stars.
        setDefaultCent(bought(one.house), one.pieces);
        GameBasketballLayer::FollowTopStarNum(one.stars);
        const auto now = houses::buy();
        EXPECT_EQ(now.has_value(), one.sold);
        EXPECT_EQ(houses::bought(one.house), one.pieces + one.sold);
        EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(), one.starsLeft);
        EXPECT_EQ(DeliciousDefaultInt("maxPetIndex"), one.newest);
        EXPECT_EQ(now && now->gift.owed, one.gift);
        // In the last row house 4 has its 26 pieces, but prepareHouse() left the flag false, and a
        // refused purchase must not set it.
        EXPECT_EQ(getMixBool("complete_pet_" + std::to_string(one.house)), one.gift);
        EXPECT_EQ(getMixBool("show_villa_red_dot"), one.dot);
    }
}

TEST_F(Houses, HaveAllPiecesAndWhatIsOldInTheirPlaces) {
    // The pieces that have an old thing in the layout, by house. Sets are sorted, so the order of
    // the nodes does not matter in the comparison.
    const std::set<int> old[] = {{0, 1, 2, 3, 5, 6, 7, 8, 9, 12, 14, 16},
                                 {0, 1, 2, 11, 12},
                                 {0, 1, 2, 7, 8, 10, 15, 18},
                                 {0, 1, 2, 4},
                                 {0, 1, 2}};
    for (int house = 0; house < houses::kHouses; ++house) {
        SCOPED_TRACE(house);
        const auto room = loadLayout("villa/house_" + std::to_string(house) + ".csb");
        std::set<int> worn, pieces, all;
        for (const auto& each : room->find("pieces")->children()) {
            std::istringstream words(each->value());
            std::string comes;
            // Stays -1 when the value is a single word; -1 is in neither expected set, so the
            // comparison then fails.
            int piece = -1;
            words >> comes >> piece;
            (comes == "old" ? worn : pieces).insert(piece);
        }
        for (int piece = 0; piece < houses::pieces(house); ++piece) all.insert(piece);
        EXPECT_THAT(worn, ElementsAreArray(old[house]));
        EXPECT_THAT(pieces, ElementsAreArray(all));
        EXPECT_EQ(room->find("marks")->children().size(), all.size());
    }
}

// However far a finger pulls, nothing is seen beside the room.
TEST_F(Houses, CoverTheScreen) {
    for (int house = 0; house < houses::kHouses; ++house) {
        SCOPED_TRACE(house);
        // Set before the view is made, since HouseView is given no number.
        GameBasketballLayer::m_petIndex = house;
        auto* view = stage::scene()->add(std::make_unique<HouseView>());
        const Node& room = *view->find("room");
        // Towards the four corners, three times over, so that pulls which add up would show a gap
        // too.
        for (const Vec2 pull : {Vec2{-900, -900}, Vec2{900, -900}, Vec2{900, 900}, Vec2{-900, 900}})
            for (int times = 0; times < 3; ++times) {
                const Vec2 from{360, 640};
                touch::dispatch(TouchKind::Began, 1, from);
                touch::dispatch(TouchKind::Moved, 1, from + pull);
                touch::dispatch(TouchKind::Ended, 1, from + pull);
                steps(30);
                const Size screen = stage::designSize();
                for (const Vec2 corner : {Vec2{1, 1}, Vec2{screen.width - 1, screen.height - 1}})
                    EXPECT_TRUE(room.hit(corner)) << pull.x << " " << pull.y;
            }
        // Otherwise this view would still be in the scene when the next house is pulled.
        view->remove();
    }
}

TEST_F(EventPlays, House) {
    keepTheirWorth({.state = houseState,
                    .prepare = prepareHouse,
                    .open = [](Node& scene) { scene.add(std::make_unique<HouseView>()); },
                    .play =
                        [] {
                            // Read before the taps, because the price must be gone right after
                            // them.
                            const int stars = GameBasketballLayer::PurposeTopStarNum();
                            buyByTouch();
                            EXPECT_EQ(GameBasketballLayer::PurposeTopStarNum(),
                                      stars - GameBasketballLayer::buildXmlStarCount());
                        },
                    .tellsTheTruth = marksTheNextPiece,
                    .goesOn = sellsTheNextPiece});
}
