#include "game/merge/screen/ItemTexts.h"

#include "game/merge/model/BoardTools.h"
#include "platform/core/Format.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

std::string DescribeItem(const TableMergeItem& item) {
    if (item.item_des.empty()) return {};
    int number = item.value;
    if (IsType(&item, MergeItemType::timeBooster))
        number = item.booster_factor < 60 ? item.booster_factor : item.booster_factor / 60;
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
    return next && text.find("{0}") != text.npos ? Format(text, Localized(next->name_key)) : DescribeItem(item);
}

std::string ShortTime(int seconds) {
    return seconds < 3600 ? Format("{0}:{1:D2}", seconds / 60, seconds % 60)
                          : Format("{0}:{1:D2}h", seconds / 3600, seconds / 60 % 60);
}

}
