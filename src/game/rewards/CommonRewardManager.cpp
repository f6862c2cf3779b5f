#include "game/rewards/CommonRewardManager.h"

#include "game/economy/UserData.h"
#include "game/rewards/RewardTipController.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"

namespace Game {

void CommonRewardManager::PopReward(const ResList& rewards, Grant grant, ShowRewardType type,
                                    const ItemChangeReasonArgs& bi, Callback<> animEndCall, Callback<> clickGetCall) {
    if (grant == Grant::Now) UserData::Instance().AddRes(rewards, bi, {.isEvent = false});
    size_t shown = 0;
    do {
        Page& page = cacheRewardDatas.emplace_back();
        page.type = type;
        for (; shown < rewards.size() && page.rewards.size() < UIPopupRewardController::mostRewards; ++shown) {
            page.rewards.push_back(rewards[shown]);
            if (grant == Grant::Now) page.expected.push_back(CurrencyGroupManager::Instance().Expect(rewards[shown]));
        }
        page.clickGetCall = std::exchange(clickGetCall, {});
    } while (shown < rewards.size());
    cacheRewardDatas.back().animEndCall = std::move(animEndCall);
    PopupCacheReward();
}

void CommonRewardManager::PopupCacheReward() {
    if (cacheRewardDatas.empty() || UIManager::Opened<UIPopupRewardController>()) return;
    Page page = std::move(cacheRewardDatas.front());
    cacheRewardDatas.pop_front();
    if (UIManager::Open<UIPopupRewardController>(page)) return;
    // The caller must be able to go on even if nothing can be shown.
    page.clickGetCall();
    page.animEndCall();
    PopupCacheReward();
}

void CommonRewardManager::PopActivityUnCollectReward(const ResList& rewards, const ItemChangeReasonArgs& bi,
                                                     Callback<> callback, Callback<> onBtnClick) {
    UIManager::Open<UIPopupActivityUnCollectRewardController>(
        {rewards, bi, std::move(callback), std::move(onBtnClick)});
}

void CommonRewardManager::ShowNormalBoxReward(Vec3 position, const ResList& rewards, TipDirection direction) {
    UIManager::Open<RewardTipController>({position, rewards, direction});
}

}
