/*
 * Gathers the descriptions of the merge board's screens into one list. Each class describes itself
 * through static functions, and this is the place where they come together. A screen that is not
 * entered here is missing from the result, however complete its own description may be.
 */
#include "game/shell/screen_needs.h"

#include "game/merge/board/arrivals.h"
#include "game/merge/board/merge_info.h"
#include "game/merge/board/storage_popup.h"
#include "game/merge/build/build_screen.h"
#include "game/merge/build/isles_map.h"
#include "game/merge/build/paper_planes_screen.h"
#include "game/merge/build/pearl_road_screen.h"
#include "game/merge/greetings.h"
#include "game/merge/merge_help.h"
#include "game/merge/merge_screen.h"
#include "game/merge/trade/market_screen.h"
#include "game/merge/trade/merge_store.h"
#include "game/merge/trade/merge_videos.h"
#include "game/merge/trade/order_panel.h"
#include "game/merge/trade/orders_popup.h"

// Returned by value, so the caller owns the list and may change or extend it.
std::vector<ScreenNeeds> mergeScreens() {
    // This class returns a whole vector instead of a single description, so it cannot stand among
    // the others in the braces. It makes the start of the list, and the rest is added to it.
    std::vector<ScreenNeeds> all = LayerMergeRestaurantBossTag::needs();
    // A class with several faces has an entry for each: LayerMergeMotion stands here three times,
    // for itself, its reward and its help. The functions are called in the order written, which is
    // also the order of the result.
    const std::vector<ScreenNeeds> others{SproutMergeEurope::needs(),
                                          LayerInsteadHelp::needs(),
                                          LayerMany_to_manyStorage::needs(),
                                          SpendMergeSet::needs(),
                                          LayerMergeTemporary::needs(),
                                          LayerOverflowInfomationDestroy::needs(),
                                          FeedbackMergeAgeSeaside::needs(),
                                          LayerMergeWind::needs(),
                                          LayerInlineStoreProject::needs(),
                                          LayerMany_to_manyRewardIcecarving::needs(),
                                          ThoughMergePlateAddAlias::needs(),
                                          LayerMergeBusstationBlowChest::needs(),
                                          LayerMergeMotion::needs(),
                                          LayerMergeMotion::rewardNeeds(),
                                          LayerMergeMotion::helpNeeds(),
                                          LayerPracticeOverTranslation::needs(),
                                          HeavilyWinterBuildV2::needs(),
                                          HeavilyWinterBuildV2::rewardNeeds(),
                                          HeavilyWinterBuildV2::chestNeeds(),
                                          LayerDtdOrder::needs(),
                                          LayerMergeEnvironmentNorthern::needs(),
                                          EuropeHundredMissBoss::needs(),
                                          NoseBuildTorontoQuest::needs(),
                                          NoseBuildTorontoQuest::prizeNeeds(),
                                          GuidIncrementRubyMarket::needs(),
                                          LayerNeitherRubyWomanComplete::needs(),
                                          LayerKeyboardWelcome::needs(),
                                          LayerMergeCostumeYoung::needs()};
    // Added at the end, so the descriptions that were there first keep their places.
    all.insert(all.end(), others.begin(), others.end());
    return all;
}
