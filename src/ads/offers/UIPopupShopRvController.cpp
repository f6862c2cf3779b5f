#include "ads/offers/UIPopupShopRvController.h"

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "ads/rules/AdSubSystem.h"
#include "framework/Presence.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/Prize.h"
#include "protocol/AnalyticsNames.h"

namespace Game {

void UIPopupShopRvController::OnOpen() {
    if (!args.gift.empty()) ShowPrize(Child("Root/ItemGroup/Item"), args.gift.front());
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Open);

    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_ADV;
    reason.data2 = args.interstitial.value_or(std::string(ADConstDefine::RV_SHOP_SOURCE));
    auto popReward = [gift = args.gift, reason, window = Ref<UIWindow>(this)](bool watched) {
        if (!watched) return;
        CommonRewardManager::Instance().PopCommonReward(gift, Grant::Now, reason);
        if (!window) return;
        AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Operate);
        window->CloseNow();
    };
    UIAdRewardButton::CreateWithStandIn(Child("Root/ItemGroup/WatchButton"),
                                        {.placement = ADConstDefine::RV_SHOP_SOURCE,
                                         .style = UIAdRewardButton::ButtonStyle::Disable,
                                         .done = Unowned(popReward)},
                                        args.interstitial);
}

void UIPopupShopRvController::OnCloseWindow(bool) {
    if (Presence::IsThere()) AdSubSystem::Instance().BeginPause(ADConstDefine::RV_SHOP_SOURCE);
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Close,
                                                      AdLocalSkipScene::ShopSource);
}

}
