#include "ads/offers/UIPopupShopRvController.h"

#include "ads/buttons/UIAdRewardButton.h"
#include "ads/rules/AdSceneOperations.h"
#include "framework/Presence.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/Prize.h"
#include "protocol/AnalyticsNames.h"

namespace Game {

// The bonus is drawn once, so the video pays what the window shows.
void UIPopupShopRvController::OnOpen() {
    const ResList bonus = AdSubSystem::DrawBonus(ADConstDefine::RV_SHOP_SOURCE);
    if (!bonus.empty()) ShowPrize(Child("Root/ItemGroup/Item"), bonus.front());
    AdSceneOperations::Instance().RefreshSceneOperate(AdLocalOperateScene::Skip, AdLocalOperate::Open);

    ItemChangeReasonArgs reason = Protocol::ITEM_CHANGE_REASON_ADV;
    reason.data2 = args.interstitial.value_or(std::string(ADConstDefine::RV_SHOP_SOURCE));
    auto popReward = [bonus, reason, window = Ref<UIWindow>(this)](bool watched) {
        if (!watched) return;
        if (!bonus.empty()) CommonRewardManager::Instance().PopCommonReward(bonus, Grant::Now, reason);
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
