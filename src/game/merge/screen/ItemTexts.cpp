#include "game/merge/screen/ItemTexts.h"

#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeManager.h"
#include "platform/core/Format.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

std::string DescribeItem(const TableMergeItem& item) {
    if (item.item_des.empty()) return {};
    int number = item.value;
    if (IsType(&item, MergeItemType::timeBooster))
        number = item.booster_factor < 60 ? item.booster_factor : item.booster_factor / 60;
    if (IsType(&item, MergeItemType::NoCd) || IsType(&item, MergeItemType::EnergyUnlimited)) number /= 60;
    return Format(Localized(item.item_des), number);
}

std::string DescribeSelectedItem(const TableMergeItem& item) {
    using Type = MergeItemType;
    for (auto type : {Type::diamonds, Type::energy, Type::decoCoin, Type::exp, Type::activityKey, Type::dogCookies,
                      Type::easter, Type::CatSwimming, Type::timeBooster})
        if (IsType(&item, type)) return DescribeItem(item);
    if (item.item_des.empty()) return {};
    std::string text = Localized(item.item_des);
    if (IsType(&item, Type::box) && item.active_cost.size() == 2) return Format(text, item.active_cost[1]);
    const TableMergeItem* next = RowOf(item.next_level);
    if (next && text.find("{0}") != text.npos) return Format(text, Localized(next->name_key));
    bool isPlain =
        IsType(&item, Type::item) && item.output.empty() && item.timeOutput.empty() && item.produce_cost.empty();
    if (!isPlain) return DescribeItem(item);
    // The text of a plain item is about its whole line, and says less than this.
    if (!next) return Localized("UI_item_top");
    if (!MergeManager::Instance().IsShowedItemId(next->id)) return Localized("UI_item_makes_new");
    return Format(Localized("UI_item_makes"), Localized(next->name_key));
}

std::string ShortTime(int seconds) {
    return seconds < 3600 ? Format("{0:D2}:{1:D2}", seconds / 60, seconds % 60)
                          : Format("{0}:{1:D2}h", seconds / 3600, seconds / 60 % 60);
}

}
