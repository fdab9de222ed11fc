#include "game/merge/merge_config.h"

#include "engine/notify.h"
#include "engine/settings.h"
#include "game/shell/values.h"

using namespace engine;

namespace {

constexpr char kWaiting[] = "merge_add_items";  // type*level*type*level
const settings::Keys stored{{kWaiting, ""}, {"merge_config", ""}};

}  // namespace

StateRecord& MergeMethodCasting::record() {
    static StateRecord record("merge_config", static_cast<int>(EMergeConfig::Count));
    return record;
}

void MergeMethodCasting::rubyPackageChange(int n) {
    record().add(static_cast<int>(EMergeConfig::RubyCount), n);
    notify::post("ruby_count_change");
}

std::vector<MergeItemData> MergeMethodCasting::plateAddItems() {
    std::vector<MergeItemData> items;
    auto pieces = DislikeString(settings::getString(kWaiting), "*", false);
    for (std::size_t i = 0; i + 1 < pieces.size(); i += 2)
        items.push_back({numberAtStart(pieces[i]), numberAtStart(pieces[i + 1])});
    return items;
}

void MergeMethodCasting::plateComputerItemsAdd(int type, int level) {
    std::string text;
    auto add = [&](MergeItemData item) {
        text += (text.empty() ? "" : "*") + std::to_string(item.type) + "*" + std::to_string(item.level);
    };
    for (MergeItemData item : plateAddItems()) add(item);
    add({type, level});
    settings::setString(kWaiting, text);
}

void MergeMethodCasting::plateAddItemsPublic() { settings::setString(kWaiting, ""); }

MergeItemData SouthItemThank::FromTerrificToMergeData(GameItem item) {
    struct Levels {
        GameItem first, last;
        int type, firstLevel;
    };
    static constexpr Levels kinds[] = {{GameItem::MergeWild1Lv4, GameItem::MergeWild1Lv4, 23, 4},
                                       {GameItem::MergeWild2Lv4, GameItem::MergeWild2Lv4, 24, 4},
                                       {GameItem::MergeWild3Lv4, GameItem::MergeWild3Lv4, 25, 4},
                                       {GameItem::MergeCoinsBoxLv1, GameItem::MergeCoinsBoxLv4, 26, 1},
                                       {GameItem::MergeMixBoxLv1, GameItem::MergeMixBoxLv3, 28, 1},
                                       {GameItem::MergeWildBoxLv1, GameItem::MergeWildBoxLv3, 27, 1}};
    for (const Levels& kind : kinds)
        if (item >= kind.first && item <= kind.last)
            return {kind.type, kind.firstLevel + static_cast<int>(item) - static_cast<int>(kind.first)};
    return {};
}
