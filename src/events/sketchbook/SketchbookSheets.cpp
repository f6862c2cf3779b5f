#include "events/sketchbook/SketchbookSheets.h"

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "events/kit/packs/PackRows.h"

namespace Game {

bool MomentsLightConfigManager::DropBadRows() {
    MomentsLightConfigList.Keep([](const MomentsLightConfig& rules) {
        return rules.ExchangeCount < 1 || PackRows::AreContents({rules.ExchangeItem}, {rules.ExchangeCount});
    });
    MomentsLightDailyItemList.Keep([](const MomentsLightDailyItem& item) {
        return PackRows::AreContents({item.ItemID}, {item.ItemCount}) && item.Price >= 0;
    });
    MomentsLightBundleItemList.Keep([](const MomentsLightBundleItem& bundle) {
        return PackRows::AreContents(bundle.BundleItemList, bundle.BundleItemCountList) &&
               PackRows::IsShopRowOf(eProductType::MomentsLightsBundle, bundle.ShopItemId);
    });
    Config::Mend(MomentsLightPicList, [](MomentsLightPic& pic) {
        return pic.RewardItem.size() == pic.RewardCount.size() &&
               PackRows::DropBadContents(pic.RewardItem, pic.RewardCount);
    });
    return MomentsLightPicList.Keep([](const MomentsLightPic& pic) { return pic.Step > 0; }) &&
           MomentsLightTaskList.Keep([](const MomentsLightTask& task) { return task.NeedCount > 0; });
}

// A picture whose lists do not match has no prize.
ResList MomentsLightPic::Prize() const {
    return RewardItem.size() == RewardCount.size() ? ResData::FromLists(RewardItem, RewardCount) : ResList();
}

}
