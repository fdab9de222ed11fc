/*
 * Holds the farm's fixed tables and the few look-ups into them. An item is known everywhere by its
 * land and its position in that land's list, and crops, factories and chests in kLands refer to
 * these positions or to counts of them. Moving, adding or removing an item therefore means going
 * through the numbers of its land as well. Nothing here changes while the game runs, so the
 * references and pointers that are handed out stay valid.
 */
#include "game/farm/lands.h"

namespace {

using enum GameItem;

// 24 things, so a half is 12. Wheat is item 4 and carrot item 15, the numbers that kLands gives
// for the crops. The first half costs 36 stars and the second 48.
constexpr FarmItem kHome[] = {
    {"house", 1, FarmTool::Brush},
    {"house_side", 2, FarmTool::Brush},
    {"tree_swing", 2, FarmTool::Rake},
    {"rabbit_play", 3, FarmTool::Basket},
    {"wheat", 4, FarmTool::Rake},
    {"cow_pen_side", 2, FarmTool::Hammer},
    {"cow_pen", 3, FarmTool::Basket},
    {"cow_shed", 3, FarmTool::Brush},
    {"cow_shed_side", 5, FarmTool::Hammer},
    {"wheeled_tractor", 3, FarmTool::Hammer},
    {"red_car", 4, FarmTool::Letter},
    {"mini_house", 4, FarmTool::Brush},
    {"carrot_room", 2, FarmTool::Brush},
    {"carrot_room_side", 2, FarmTool::Brush},
    {"tractor", 5, FarmTool::Hammer},
    {"carrot", 3, FarmTool::Rake},
    {"farmer", 3, FarmTool::Letter},
    {"goat_room_side", 3, FarmTool::Brush},
    {"goat_room", 6, FarmTool::Brush},
    {"store_house", 4, FarmTool::Brush},
    {"shearing", 4, FarmTool::Hammer},
    {"animals", 8, FarmTool::Basket},
    {"water_tower_base", 4, FarmTool::Brush},
    {"water_tower", 4, FarmTool::Brush, true},
};
// 26 things, so tomato, item 13, opens the second half. The windmill grows twice: its house (11)
// takes the place of the base (10), and its top (12) that of the house. A growing thing has to
// follow directly on the one it replaces.
constexpr FarmItem kVineyard[] = {
    {"gate", 3, FarmTool::Hammer},
    {"tractor", 3, FarmTool::Hammer},
    {"tractor_barrel", 4, FarmTool::Hammer},
    {"grape", 4, FarmTool::Rake},
    {"grape_factory", 6, FarmTool::Brush},
    {"grape_worker", 4, FarmTool::Letter},
    {"grape_machine", 5, FarmTool::Hammer},
    {"bridge", 5, FarmTool::Hammer},
    {"frog", 6, FarmTool::Basket},
    {"boat", 6, FarmTool::Hammer},
    {"windmill_base", 8, FarmTool::Brush},
    {"windmill_house", 5, FarmTool::Brush, true},
    {"windmill_top", 6, FarmTool::Hammer, true},
    {"tomato", 3, FarmTool::Rake},
    {"balloon_base", 4, FarmTool::Hammer},
    {"balloon", 5, FarmTool::Hammer},
    {"gate_2", 8, FarmTool::Letter},
    {"balloon_side", 5, FarmTool::Letter},
    {"mini_bar", 6, FarmTool::Hammer},
    {"tomato_room", 6, FarmTool::Brush},
    {"vegetables_car", 8, FarmTool::Hammer},
    {"vegetables_car_side", 5, FarmTool::Letter},
    {"shop", 6, FarmTool::Brush},
    {"shop_side", 7, FarmTool::Letter},
    {"long_table", 9, FarmTool::Hammer},
    {"long_table_side", 6, FarmTool::Letter},
};
// 28 things, with a field at the start of each half, 0 and 14. An item's name and its crop's name
// may differ: corn_field names the picture of the thing, while the crop "corn" names what flies
// off at a harvest.
constexpr FarmItem kRailway[] = {
    {"corn_field", 8, FarmTool::Rake},
    {"pickup_truck", 5, FarmTool::Hammer},
    {"pickup_truck_side", 6, FarmTool::Hammer},
    {"pickup_npc", 5, FarmTool::Letter},
    {"food_factory", 10, FarmTool::Brush},
    {"food_factory_side", 5, FarmTool::Brush},
    {"roadmap", 6, FarmTool::Hammer},
    {"mini_roadmap", 6, FarmTool::Hammer},
    {"house", 10, FarmTool::Brush},
    {"house_porch", 8, FarmTool::Hammer},
    {"house_side", 5, FarmTool::Hammer},
    {"house_owner", 8, FarmTool::Letter},
    {"windmill_base", 10, FarmTool::Hammer},
    {"windmill", 6, FarmTool::Hammer, true},
    {"pepper_field", 8, FarmTool::Rake},
    {"egg_factory", 10, FarmTool::Brush},
    {"chicken_room", 6, FarmTool::Brush},
    {"water_tower", 8, FarmTool::Brush},
    {"pepper_store", 10, FarmTool::Brush},
    {"pepper_store_side", 6, FarmTool::Hammer},
    {"pepper_track", 7, FarmTool::Hammer},
    {"pepper_npc", 8, FarmTool::Letter},
    {"railway", 8, FarmTool::Hammer},
    {"railway_fork", 6, FarmTool::Hammer},
    {"railway_light", 10, FarmTool::Hammer},
    {"railway_engine", 8, FarmTool::Hammer},
    {"railway_station", 8, FarmTool::Brush},
    {"railway_station_side", 9, FarmTool::Hammer},
};
// Names such as house come back in several lands, which does no harm, as the land is part of the
// picture's path. Within one land they must differ, hence house2 and house_side2. Banana is a
// field although its tool is the hammer: the crops in kLands decide that, not the tool.
constexpr FarmItem kMarket[] = {
    {"light_board", 8, FarmTool::Hammer},
    {"protagonist", 10, FarmTool::Letter},
    {"sugarcane", 9, FarmTool::Rake},
    {"jeep", 6, FarmTool::Hammer},
    {"house", 10, FarmTool::Brush},
    {"house_side", 8, FarmTool::Hammer},
    {"house_tables", 7, FarmTool::Hammer},
    {"mini_house", 8, FarmTool::Brush},
    {"fruits_npc", 8, FarmTool::Letter},
    {"fingerpost", 6, FarmTool::Hammer},
    {"sugar", 10, FarmTool::Brush},
    {"sugar_side", 6, FarmTool::Hammer},
    {"sugar_npc", 8, FarmTool::Letter},
    {"dance", 8, FarmTool::Letter},
    {"banana", 12, FarmTool::Hammer},
    {"fruit_stand", 14, FarmTool::Letter},
    {"fruit_stand_side", 10, FarmTool::Hammer},
    {"fruit_stand_guest", 8, FarmTool::Letter},
    {"bus_station", 15, FarmTool::Brush},
    {"bus_station_brand", 10, FarmTool::Hammer},
    {"bus_station_side", 8, FarmTool::Hammer},
    {"bus", 12, FarmTool::Hammer},
    {"house2", 10, FarmTool::Brush},
    {"house_balcony", 15, FarmTool::Hammer},
    {"house_side2", 8, FarmTool::Hammer},
    {"church", 8, FarmTool::Hammer},
    {"church_side", 10, FarmTool::Hammer},
    {"church_spire", 12, FarmTool::Hammer},
};
// big_house (16) replaces big_house_base (15), which comes right after the field of soybean (14).
// Without the base between them, the growing thing would have a field before it, and a field has
// no thing that could be hidden.
constexpr FarmItem kHarbour[] = {
    {"coffee", 10, FarmTool::Rake},
    {"guideboard", 8, FarmTool::Hammer},
    {"guideboard_side", 10, FarmTool::Basket},
    {"house", 15, FarmTool::Brush},
    {"house_side", 8, FarmTool::Hammer},
    {"house_botany", 10, FarmTool::Hammer},
    {"protagonist", 8, FarmTool::Letter},
    {"car", 12, FarmTool::Hammer},
    {"coffee_factory", 10, FarmTool::Brush},
    {"coffee_factory_tool", 15, FarmTool::Hammer},
    {"coffee_factory_side", 8, FarmTool::Hammer},
    {"soccer_field", 14, FarmTool::Hammer},
    {"soccer_field_npc", 10, FarmTool::Letter},
    {"ship", 12, FarmTool::Hammer},
    {"soybean", 10, FarmTool::Rake},
    {"big_house_base", 8, FarmTool::Hammer},
    {"big_house", 15, FarmTool::Brush, true},
    {"big_house_side", 10, FarmTool::Hammer},
    {"bucket", 10, FarmTool::Hammer},
    {"bucket_little", 8, FarmTool::Hammer},
    {"bucket_side", 12, FarmTool::Letter},
    {"house2", 15, FarmTool::Brush},
    {"house2_side", 12, FarmTool::Hammer},
    {"house2_door", 10, FarmTool::Hammer},
    {"resident", 8, FarmTool::Letter},
    {"guideboard2", 10, FarmTool::Hammer},
    {"tram", 14, FarmTool::Hammer},
    {"tram_npc", 8, FarmTool::Hammer},
};

// The first number counts the things that stand and is not an item's number: the chest at 2 comes
// with house_side, which is item 1. Those at 12 and 24 close the two halves. The first chest names
// only two rewards, so its third Item is left value-initialised.
constexpr FarmChest kHomeChests[] = {
    {2, {{Coins, 1000}, {UnlimitedLives, 20}}},
    {5, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {7, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {12, {{Coins, 2000}, {UnlimitedExtraBubble, 10}, {UnlimitedThreeBoosters, 10}}},
    {15, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {19, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {22, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {24, {{Coins, 2000}, {ExtraFiveMoves, 2}, {UnlimitedExtraBubble, 10}}},
};
// The halves close at 13 and 26. The chest at 1 comes as soon as the gate stands. All eight
// together give 36000 coins, against 10000 in home.
constexpr FarmChest kVineyardChests[] = {
    {1, {{Coins, 3000}, {UnlimitedLightning, 20}, {UnlimitedLives, 20}}},
    {5, {{Coins, 3000}, {UnlimitedThreeBoosters, 20}, {UnlimitedLives, 20}}},
    {11, {{Coins, 3000}, {UnlimitedLightning, 20}, {UnlimitedLives, 20}}},
    {13, {{Coins, 8000}, {ExtraFiveMoves, 1}, {UnlimitedThreeBoosters, 20}}},
    {17, {{Coins, 3000}, {UnlimitedLightning, 20}, {UnlimitedLives, 20}}},
    {21, {{Coins, 3000}, {UnlimitedThreeBoosters, 20}, {UnlimitedLives, 20}}},
    {25, {{Coins, 3000}, {UnlimitedLightning, 20}, {UnlimitedLives, 20}}},
    {26, {{Coins, 10000}, {ExtraFiveMoves, 1}, {UnlimitedThreeBoosters, 20}}},
};
// The halves close at 14 and 28. The last number has to equal the length of the land's list: if it
// were higher, that chest would never be reached, and if lower, the land would end without one.
constexpr FarmChest kRailwayChests[] = {
    {3, {{Coins, 3000}, {UnlimitedLightning, 20}, {UnlimitedLives, 20}}},
    {8, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {12, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {14, {{Coins, 2000}, {ExtraFiveMoves, 1}, {UnlimitedExtraBubble, 10}}},
    {18, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {24, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {27, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {28, {{Coins, 2000}, {ExtraFiveMoves, 1}, {UnlimitedExtraBubble, 10}}},
};
// 13 and 14 are two chests in a row, for sugar_npc and for dance, the last two things of the first
// half.
constexpr FarmChest kMarketChests[] = {
    {2, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {9, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {13, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {14, {{Coins, 2000}, {UnlimitedExtraBubble, 10}, {UnlimitedThreeBoosters, 10}}},
    {17, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {21, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {27, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {28, {{Coins, 2000}, {ExtraFiveMoves, 1}, {UnlimitedExtraBubble, 10}}},
};
// As in the two lands before, 14 and 28 close the halves. A land's counts must not repeat, since
// farmChest stops at the first match.
constexpr FarmChest kHarbourChests[] = {
    {4, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {9, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {12, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {14, {{Coins, 2000}, {ExtraFiveMoves, 1}, {UnlimitedExtraBubble, 10}}},
    {18, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {22, {{Coins, 1000}, {UnlimitedThreeBoosters, 5}, {UnlimitedLives, 20}}},
    {26, {{Coins, 1000}, {UnlimitedLightning, 5}, {UnlimitedLives, 20}}},
    {28, {{Coins, 2000}, {ExtraFiveMoves, 1}, {UnlimitedExtraBubble, 10}}},
};

// The row's position is the land's number, and through it the number of its crops. In home,
// factory 0 opens with 9 things and factory 1 with 20. Market and harbour have a 0 in the second
// place and so no factory in that half; the number beside it merely repeats the first one. The
// crops' order matters too, first half before second, as LandView and the harvest take the index
// for the half.
constexpr FarmLand kLands[kFarmLands] = {
    {"home", kHome, {{4, "wheat", 1.2333f, 14}, {15, "carrot", 0.9333f, 14}}, {9, 20}, {0, 1}, kHomeChests},
    {"vineyard", kVineyard, {{3, "grape", 1.8333f, 14}, {13, "tomato", 1.4333f, 10}}, {7, 20}, {2, 3}, kVineyardChests},
    {"railway", kRailway, {{0, "corn", 1.5333f, 14}, {14, "pepper", 2.3333f, 10}}, {6, 17}, {4, 5}, kRailwayChests},
    {"market", kMarket, {{2, "cane", 1.1333f, 14}, {14, "banana", 2.0333f, 12}}, {13, 0}, {6, 6}, kMarketChests},
    {"harbour", kHarbour, {{0, "coffee", 1.6333f, 14}, {14, "soy", 1.1333f, 10}}, {11, 0}, {7, 7}, kHarbourChests},
};

}  // namespace

// land has to be 0 to 4. The chooser's extra card, number 5, has no row here and must not be asked
// for.
const FarmLand& farmLand(int land) { return kLands[land]; }

// Only an exact count finds a chest: in home, 5 things bring the second one and 6 bring none. The
// pointer leads into the tables, so the caller must not delete it.
const FarmChest* farmChest(int land, int built) {
    for (const FarmChest& chest : kLands[land].chests)
        if (chest.at == built) return &chest;
    return nullptr;
}

std::string_view toolPicture(FarmTool tool) {
    // In the order of FarmTool, from Hammer at 0 to Letter at 4. The tool is used as the index, so
    // a new one needs its picture at the same position.
    static constexpr std::string_view pictures[] = {"farm/tool/hammer.png", "farm/tool/brush.png",
                                                    "farm/tool/basket.png", "farm/tool/rake.png",
                                                    "farm/tool/letter.png"};
    return pictures[static_cast<int>(tool)];
}

// Land 0, item 10 gives farm/home/red_car.png. Renaming an item or a land therefore means renaming
// its picture, and for the item its row in LandView's voices, if it has one.
std::string pictureOfThing(int land, int item) {
    const FarmLand& about = farmLand(land);
    return "farm/" + std::string(about.name) + "/" + std::string(about.items[static_cast<std::size_t>(item)].name) +
           ".png";
}
