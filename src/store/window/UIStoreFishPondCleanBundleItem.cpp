#include "store/window/UIStoreFishPondCleanBundleItem.h"

#include "common/events/EventEnum.h"
#include "config/global/ShopTables.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "store/model/StoreModel.h"
#include "store/window/ShopCounter.h"
#include "store/window/ShopHooks.h"
#include "ui/widgets/Countdown.h"

namespace Game {

void UIStoreFishPondCleanBundleItem::Init(const Config::TableShop& row, const Config::TableBundle& contents,
                                          const std::string& src, int pile) {
    cfg = &row;
    bundle = &contents;
    pieces = pile;
    ShopCounter::OnTap(Child("BuyButton"), {this, [this, src] {
                                                StoreModel::Instance().nowItemPos = GetNode().Position();
                                                StoreModel::Instance().Purchase(cfg->id, src, bundle->shopItemId);
                                            }});
    EventEnum::FishPond_CLEANUP_PURCHASE_REFRESH.Listen({this, &UIStoreFishPondCleanBundleItem::PurchaseRefresh});
    Child<Countdown>("TimeGroup").Run([] { return FishPondInShop::Get().GetActivityLeftTime(); });
    Every(this, "UpdateTimeText", 0, 1, [this] {
        const FishPondInShop& pond = FishPondInShop::Get();
        if (pond.GetActivityLeftTime() <= 0 || !pond.CanShowPackInStore()) DeleteBundle();
    });
    Refresh();
}

void UIStoreFishPondCleanBundleItem::Refresh() {
    Child<Text>("TitleText").SetText(Localized(bundle->name));
    Child<Text>("BuyButton/Text").SetText(StoreModel::Instance().GetPrice(cfg->id));
    const ResList goods = ResData::FromLists(bundle->bundleItemList, bundle->bundleItemCountList);
    auto& row = Child<RewardRow>("RewardGroup");
    row.Show(goods, {.isForSale = true});
    for (int piece = 1; piece <= 3; ++piece) {
        Node& lily = Child(Format("Pile/{0}", piece));
        lily.SetActive(piece <= pieces && !goods.empty());
        if (lily.IsActiveSelf()) lily.Child<Image>("").SetSprite(UserData::GetResourceIcon(goods.front().id));
    }
    for (size_t i = 0; i < goods.size(); ++i)
        ShopCounter::OnTap(row.Slot(i).Child("TipsBtn"), {this, [id = goods[i].id] { ShopCounter::OpenItemInfo(id); }});
}

void UIStoreFishPondCleanBundleItem::PurchaseRefresh() {
    if (FishPondInShop::Get().CanShowPackInStore())
        Refresh();
    else
        DeleteBundle();
}

void UIStoreFishPondCleanBundleItem::DeleteBundle() {
    GetNode().SetActive(false);
    GetNode().Destroy();
}

}
