#include "events/sketchbook/SketchbookSheets.h"

#include <algorithm>

#include "events/kit/packs/PackRows.h"

namespace Game {

// A picture may have no prize.
bool MomentsLightConfigManager::IsSound() const {
    using std::ranges::all_of;
    return !MomentsLightPicList.IsEmpty() && !MomentsLightTaskList.IsEmpty() &&
           all_of(MomentsLightTaskList, [](const MomentsLightTask& task) { return task.NeedCount > 0; }) &&
           all_of(MomentsLightPicList,
                  [](const MomentsLightPic& pic) {
                      return pic.Step > 0 &&
                             (pic.RewardItem.empty() || PackRows::AreContents(pic.RewardItem, pic.RewardCount));
                  }) &&
           all_of(MomentsLightDailyItemList,
                  [](const MomentsLightDailyItem& item) {
                      return PackRows::AreContents({item.ItemID}, {item.ItemCount}) && item.Price >= 0;
                  }) &&
           all_of(MomentsLightBundleItemList, [](const MomentsLightBundleItem& bundle) {
               return PackRows::AreContents(bundle.BundleItemList, bundle.BundleItemCountList) &&
                      PackRows::IsShopRowOf(eProductType::MomentsLightsBundle, bundle.ShopItemId);
           });
}

}
