#include "game/screens.h"

#include "game/merge/merge_help.h"
#include "game/merge/merge_screen.h"
#include "game/merge/storage_popup.h"

std::vector<ScreenNeeds> mergeScreens() {
    return {SproutMergeEurope::needs(), LayerInsteadHelp::needs(), LayerMany_to_manyStorage::needs()};
}
