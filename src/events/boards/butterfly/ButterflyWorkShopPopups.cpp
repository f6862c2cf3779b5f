#include "events/boards/butterfly/ButterflyWorkShopPopups.h"

#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "game/economy/PriceButton.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/rewards/RewardRow.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "services/localization/LocalizeText.h"
#include "store/model/StoreModel.h"
#include "ui/guide/GuideSubSystem.h"

namespace Game {

void UIPopupButterflyWorkShopController::OnOpen() {
    constexpr size_t gifts = 3;
    StoreModel& store = StoreModel::Instance();
    for (size_t i = 0; i < gifts; ++i) {
        const auto* package =
            Config::ButterflyWorkShopConfigManager::Instance().ButterflyWorkShopPackageConfigList.At(i);
        const Config::TableShop* shopRow = package ? StoreModel::GetShopConfigById(package->ShopId) : nullptr;
        Node& gift = Child(Format("Root/Gift{0}", i + 1));
        gift.SetActive(shopRow && store.IsOnSale(*shopRow));
        if (!gift.IsActiveSelf()) continue;
        gift.Child<RewardRow>("Items").Show(ResData::FromLists(package->RewardId, package->RewardCount));
        gift.Child<PriceButton>("Button").SetText(store.GetPrice(package->ShopId));
        BindClick(
            "Button", [shopId = int{package->ShopId}] { StoreModel::Instance().Purchase(shopId); }, &gift);
    }
}

void UIPopupButterflyWorkShopStartController::OnOpen() {
    ButterflyWorkShopModel::Instance().Storage().isStart = true;
    Node* play = &Child("Root/Button");
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::ButterFlyWorkShopStart, play, {.topLayers = {play}});
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ButterFlyWorkShopStart);
}

void UIPopupButterflyWorkShopStartController::OnButton() {
    AnimCloseWindow([] {
        GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ButterFlyWorkShopStart);
        ButterflyWorkShopModel::OpenMainPopup();
    });
}

void UIPopupButterflyWorkShopRewardController::PrivateAwake() {
    BindClick("Root/Button", [this] { OnCloseClicked(); });
}

void UIPopupButterflyWorkShopRewardController::OnOpen() {
    const TableMergeItem* item = RowOf(args.itemId);
    Child("Root/Reward").SetActive(item != nullptr);
    if (!item) return;
    Child<Image>("Root/Reward").SetSprite(UserData::GetResourceIcon(item->id));
    Child("Root/Reward/Text").Require<LocalizeText>()->SetTerm(item->name_key);
}

}
