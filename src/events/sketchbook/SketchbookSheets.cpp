#include "events/sketchbook/SketchbookSheets.h"

namespace Game {

void MomentsLightConfigManager::Check(SheetCheck& check) {
    using Picture = MomentsLightPic;
    using Bundle = MomentsLightBundleItem;
    using Item = MomentsLightDailyItem;
    check.HasRows(MomentsLightPicList, MomentsLightTaskList);
    check.Rising(MomentsLightPicList, &Picture::Id);
    check.AboveZero(MomentsLightPicList, &Picture::Step);
    check.Rewards(MomentsLightPicList, &Picture::RewardItem, &Picture::RewardCount);
    check.AboveZero(MomentsLightTaskList, &MomentsLightTask::NeedCount);
    check.Reward(MomentsLightConfigList, &MomentsLightConfig::ExchangeItem, &MomentsLightConfig::ExchangeCount);
    check.Each(MomentsLightDailyItemList, &Item::ItemID, "a known reward",
               [](const Item& item) { return PackRows::AreContents({item.ItemID}, {item.ItemCount}); });
    check.Each(MomentsLightDailyItemList, &Item::Price, "a price", [](const Item& item) {
        return item.Price > 0 || item.BuyType == Item::Video || item.BuyType == Item::Free;
    });
    check.Goods(MomentsLightBundleItemList, &Bundle::BundleItemList, &Bundle::BundleItemCountList);
    check.ShopRows(MomentsLightBundleItemList, &Bundle::ShopItemId, eProductType::MomentsLightsBundle);
}

}
