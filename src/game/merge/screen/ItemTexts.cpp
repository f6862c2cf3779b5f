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

std::string ShortTime(int seconds) {
    return seconds < 3600 ? Format("{0}:{1:D2}", seconds / 60, seconds % 60)
                          : Format("{0}:{1:D2}h", seconds / 3600, seconds / 60 % 60);
}

}
