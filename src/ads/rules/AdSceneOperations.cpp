#include "ads/rules/AdSceneOperations.h"

#include <utility>

#include "ads/offers/UIPopupLuckBubbleRvController.h"
#include "ads/offers/UIPopupShopRvController.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "framework/Presence.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

namespace {

std::string_view InterstitialAfter(AdLocalSkipScene skipScene) {
    switch (skipScene) {
        case AdLocalSkipScene::LuckBubble: return ADConstDefine::IN_BUBBLE_OPEN_CLOSE;
        case AdLocalSkipScene::BuyEnergy: return ADConstDefine::IN_GET_ENERGY_CLOSE;
        case AdLocalSkipScene::LuckBalloon: return ADConstDefine::IN_BALLOON_CLOSE;
        case AdLocalSkipScene::RvShop: return ADConstDefine::IN_TV_REWARD_CLOSE;
        case AdLocalSkipScene::MysticalGift: return ADConstDefine::IN_GET_MYSTICAL_GIFT;
        default: return ADConstDefine::IN_SHOP_SOURCE_CLOSE;
    }
}

}

void AdSceneOperations::RefreshSceneOperate(AdLocalOperateScene scene, AdLocalOperate operate,
                                            AdLocalSkipScene skipScene) {
    Log::Debug("RefreshSceneOperate operateScene: {0} {1} {2}", int(scene), int(operate), int(skipScene));
    AdLocalOperateData& data = operateData[static_cast<size_t>(scene)];
    if (operate == AdLocalOperate::Open && !data.IsOpen) data = {.IsOpen = true};  // a purchase elsewhere is past
    if (operate == AdLocalOperate::Operate) data.IsOperate = true;
    if (operate != AdLocalOperate::Close) return;

    const auto [wasOpen, wasTaken] = std::exchange(data, {});
    if (!wasOpen || !Presence::IsThere()) return;  // a logout closes the windows too, and nobody has skipped anything
    auto& group = AdLocalConfigHandle::Instance();
    if (scene == AdLocalOperateScene::Skip) {
        group.RefreshJudgingData(AdLocalDataType::SkipRv, 1, /*isSkipRv=*/!wasTaken);
        if (!wasTaken) TryShowPassiveIn(skipScene);
    } else if (!wasTaken) {
        group.RefreshJudgingData(AdLocalDataType::CloseShop);
        TryShowShopRv();
    }
}

std::optional<std::string> AdSceneOperations::CanUseActiveIn(std::string_view rvPlaceId) {
    const Ad::RVAd* row = Ad::VideoRow(rvPlaceId);
    if (!row) Log::Debug("是否能用主动插屏替换  {0} config is null ", rvPlaceId);
    if (!row || row->ActiveInterAdsChange != 1) return std::nullopt;
    const std::string& interstitial = row->ActiveInterAdsPlaceId;
    if (interstitial == "-1" || !AdSubSystem::Instance().CanPlayInterstitial(interstitial)) return std::nullopt;
    return interstitial;
}

void AdSceneOperations::TryShowPassiveIn(AdLocalSkipScene skipScene) {
    AdSubSystem::Instance().TryPlayInterstitial(InterstitialAfter(skipScene));
}

// Nothing is offered above a window that has opened by itself behind the shop. The gift is drawn only here, so that the
// video pays what the window shows.
void AdSceneOperations::TryShowShopRv() {
    if (WindowTurn::IsTaken() || !AdSubSystem::Instance().CanPlayRV(ADConstDefine::RV_SHOP_SOURCE)) return;
    const ResList gift = AdSubSystem::DrawBonus(ADConstDefine::RV_SHOP_SOURCE);
    if (gift.empty()) return;
    UIManager::Open<UIPopupShopRvController>(
        {.gift = gift, .interstitial = CanUseActiveIn(ADConstDefine::RV_SHOP_SOURCE)});
}

void AdSceneOperations::TryShowLuckBubbleRv(MergeBoardEnum board, int bubbleIndex) {
    const Ad::Common* segment = Ad::Segment();
    if (!segment || segment->LuckyBubblePopup == 0) return;
    if (!AdSubSystem::Instance().CanPlayRV(ADConstDefine::RV_BUBBLE_OPEN)) return;
    UIManager::Open<UIPopupLuckBubbleRvController>(
        {.board = board, .bubbleIndex = bubbleIndex, .interstitial = CanUseActiveIn(ADConstDefine::RV_BUBBLE_OPEN)});
}

}
