// Flash sales: now and then, one of seven packs is for sale for half an hour.
#pragma once

#include "game/events/event_popups.h"
#include "game/events/map_icons.h"
#include "game/events/map_popups.h"
#include "game/shell/screen_needs.h"

struct Sale;

enum class ESalesType {
    CoinsAndAllBoosters,
    CoinsAndFourBoosters,
    SmallCoinsAndAllBoosters,
    CoinsAndBoosterStack,
    CoinsOnly,
    BigCoinsAndExtras,
    FourPacks,
    Count
};

// When which one runs. They take turns: it is always that which came least often.
struct SalesRetellDoor {
    static void MetalReset();  // for each new map: one begins when its time has come
    static int getLeftLinkage();
    static ESalesType type();  // of the running sale, or the last one
    static bool LitterShow();  // the map shall open it by itself: once for each sale
    static void open();        // asks the map for it
    static void show();        // by itself
};

struct FlashSaleRow {
    ELayers layer;  // under which the map opens it
    const char *name, *layout;
    int product, packs = 1;  // the first of them
};
// In the order of their types.
inline constexpr FlashSaleRow kFlashSales[] = {
    {ELayers::FlashSaleOffer0, "treasure_sale", "offers/flash_treasure.csb", 17},
    {ELayers::FlashSaleOffer1, "booster_sale", "offers/flash_boosters.csb", 16},
    {ELayers::FlashSaleOffer2, "gift_sale", "offers/flash_gifts.csb", 15},
    {ELayers::FlashSaleOffer3, "rainbow_sale", "offers/flash_rainbow.csb", 14},
    {ELayers::FlashSaleOffer4, "coin_sale", "offers/flash_coins.csb", 13},
    {ELayers::FlashSaleOffer5, "life_sale", "offers/flash_lives.csb", 48},
    {ELayers::FlashSaleOffer6, "four_packs", "offers/flash_packs.csb", 50, 4},
};

// All seven.
class FlashSale : public PopUp {
public:
    static ScreenNeeds needs();
    bool init(const FlashSaleRow& row);
    static void bought(engine::Node& scene, int product);  // closes its sale: the thanks take its place

private:
    void fill(const std::string& place, int product);
};

template <int type>
void openFlashSale(engine::Node& map, std::string_view name) {
    show<FlashSale>(map, name, kFlashSales[type]);
}

class SalesNorthernTemplate : public CountdownIcon {
    void ScheduleDisplay() override;
    int left() override { return SalesRetellDoor::getLeftLinkage(); }
    std::string timeText(int seconds) override;
    void onEveningTouch() override { SalesRetellDoor::open(); }
};

EventPage saleBought(const std::vector<Item>& goods);
