/*
 * Collects what the offer screens need into one flat vector. Screens with a single entry are
 * pushed one by one, and functions that return several are unrolled after them.
 */
#include "game/shell/screen_needs.h"

#include "game/offers/adventure_screens.h"
#include "game/offers/flash_sale.h"
#include "game/offers/flower_path_screens.h"
#include "game/offers/flower_sale.h"
#include "game/offers/magic_sale.h"
#include "game/offers/monthly_quest_screen.h"
#include "game/offers/piggy_bank_screens.h"
#include "game/offers/vip_offer.h"
#include "game/offers/wonder_deals.h"

std::vector<ScreenNeeds> offerScreens() {
    std::vector<ScreenNeeds> all;
    all.push_back(FlowerPathScreen::needs());
    all.push_back(FlashSale::needs());
    all.push_back(LayerOperatorSale::needs());
    all.push_back(LayerCompeteSale::needs());
    all.push_back(LayerSickleaveDeals::needs());
    all.push_back(MonthlyQuestScreen::needs());
    all.push_back(AdventureScreen::needs());
    all.push_back(questVipNeeds());
    all.push_back(PiggyBankScreen::needs());
    // The braced list deduces one pointer type, so these functions must share one signature. Each
    // returned vector lives through the inner loop, so its entries can be moved out.
    for (auto popUps : {flowerPopUps, vipThanks, piggyPopUps, adventurePopUps})
        for (ScreenNeeds& each : popUps()) all.push_back(std::move(each));
    return all;
}
