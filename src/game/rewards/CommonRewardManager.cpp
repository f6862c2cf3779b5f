#include "game/rewards/CommonRewardManager.h"

#include "game/economy/UserData.h"
#include "game/rewards/RewardTipController.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void CommonRewardManager::PopReward(const ResList& rewards, bool autoAddRes, ShowRewardType type,
                                    const ItemChangeReasonArgs& bi, Call animEndCall, Call clickGetCall) {
    if (autoAddRes) UserData::Instance().AddRes(rewards, bi, false);
    size_t shown = 0;
    do {
        Page& page = cacheRewardDatas.emplace_back();
        page.type = type;
        for (; shown < rewards.size() && page.rewards.size() < UIPopupRewardController::mostRewards; ++shown) {
            page.rewards.push_back(rewards[shown]);
            if (autoAddRes) page.expected.push_back(CurrencyGroupManager::Instance().Expect(rewards[shown]));
        }
        page.clickGetCall = std::exchange(clickGetCall, {});
    } while (shown < rewards.size());
    cacheRewardDatas.back().animEndCall = std::move(animEndCall);
    PopupCacheReward();
}

void CommonRewardManager::PopupCacheReward() {
    if (cacheRewardDatas.empty() || UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupReward)) return;
    Page page = std::move(cacheRewardDatas.front());
    cacheRewardDatas.pop_front();
    if (auto* window =
            dynamic_cast<UIPopupRewardController*>(UIManager::Instance().OpenWindow(UINameConst::UIPopupReward))) {
        window->Show(std::move(page));
        return;
    }
    // Whoever asked must go on even if nothing can be shown.
    if (page.clickGetCall) page.clickGetCall();
    if (page.animEndCall) page.animEndCall();
    PopupCacheReward();
}

void CommonRewardManager::PopActivityUnCollectReward(const ResList& rewards, const ItemChangeReasonArgs& bi,
                                                     Call callback, Call onBtnClick) {
    UIWindow* window = UIManager::Instance().OpenWindow(UINameConst::UIPopupActivityUnCollectReward);
    if (auto* list = dynamic_cast<UIPopupActivityUnCollectRewardController*>(window))
        list->Add({rewards, bi, std::move(callback), std::move(onBtnClick)});
}

void CommonRewardManager::ShowNormalBoxReward(Vec3 position, const ResList& rewards, TipDirection direction) {
    UIWindow* window = UIManager::Instance().OpenWindow(UINameConst::UICommonNormalBox);
    if (auto* tip = dynamic_cast<RewardTipController*>(window)) tip->Show(position, rewards, direction);
}

}
