#include "game/rewards/CommonRewardManager.h"

#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/rewards/RewardTitles.h"
#include "game/rewards/UIPopupActivityUnCollectRewardController.h"
#include "game/rewards/UIPopupRewardController.h"
#include "game/rewards/tips/RewardTipController.h"
#include "platform/time/Timers.h"

namespace Game {

UIPopupRewardController* CommonRewardManager::PopReward(const ResList& given, Grant grant, ShowRewardType type,
                                                        const ItemChangeReasonArgs& bi, Callback<> animEndCall,
                                                        Callback<> clickGetCall, std::string_view title) {
    const bool isGrantedHere = grant == Grant::Now || grant == Grant::Bought;
    const ResList rewards = grant == Grant::Arrived || grant == Grant::Bought ? given : WhatArrives(given);
    ResList granted = isGrantedHere ? given : ResList();
    if (grant == Grant::Bought) std::erase_if(granted, LaterUse::PutIfRefused);
    if (isGrantedHere) UserData::Instance().AddRes(granted, bi);
    bool isNext = cacheRewardDatas->empty();
    size_t shown = 0;
    do {
        Page& page = cacheRewardDatas->emplace_back();
        page.type = type;
        page.title = title.empty() ? RewardTitleOf(bi.reason) : title;
        for (; shown < rewards.size() && page.rewards.size() < UIPopupRewardController::mostRewards; ++shown) {
            page.rewards.push_back(rewards[shown]);
            if (isGrantedHere) page.expected.Add(CurrencyGroupManager::Instance().Expect(rewards[shown]));
        }
        page.clickGetCall = std::exchange(clickGetCall, {});
    } while (shown < rewards.size());
    cacheRewardDatas->back().animEndCall = std::move(animEndCall);
    UIPopupRewardController* window = PopupCacheReward();
    return isNext ? window : nullptr;
}

UIPopupRewardController* CommonRewardManager::PopCommonReward(const ResList& rewards, Grant grant,
                                                              const ItemChangeReasonArgs& bi, Callback<> animEndCall,
                                                              Callback<> clickGetCall, std::string_view title) {
    return PopReward(rewards, grant, ShowRewardType::Common, bi, std::move(animEndCall), std::move(clickGetCall),
                     title);
}

UIPopupRewardController* CommonRewardManager::PopTaskBoxReward(const ResList& rewards, Grant grant,
                                                               const ItemChangeReasonArgs& bi, Callback<> animEndCall,
                                                               Callback<> clickGetCall) {
    return PopReward(rewards, grant, ShowRewardType::TaskBox, bi, std::move(animEndCall), std::move(clickGetCall));
}

UIPopupRewardController* CommonRewardManager::PopRoomBoxReward(const ResList& rewards, Callback<> animEndCall,
                                                               Callback<> clickGetCall) {
    return PopNewbieBoxReward(rewards, ShowRewardType::RoomBox, std::move(animEndCall), std::move(clickGetCall));
}

UIPopupRewardController* CommonRewardManager::PopNewbieBoxReward(const ResList& rewards, ShowRewardType type,
                                                                 Callback<> animEndCall, Callback<> clickGetCall) {
    return PopReward(rewards, Grant::AlreadyDone, type, {}, std::move(animEndCall), std::move(clickGetCall));
}

UIPopupRewardController* CommonRewardManager::PopupCacheReward() {
    if (cacheRewardDatas->empty() || UIManager::Opened<UIPopupRewardController>()) return nullptr;
    Page page = std::move(cacheRewardDatas->front());
    cacheRewardDatas->pop_front();
    if (page.rewards.empty()) {  // No table knows what was won. Whoever waits for the window goes on.
        FinishClosedPage(std::move(page));
        return nullptr;
    }
    if (auto* window = UIManager::Open<UIPopupRewardController>(page)) return window;
    // The caller must be able to go on even if nothing can be shown.
    page.clickGetCall();
    page.animEndCall();
    PopupCacheReward();
    return nullptr;
}

void CommonRewardManager::FinishClosedPage(Page page) {
    page.expected.Release();
    After(Presence::Owner(), 0, [this, page] {
        page.clickGetCall();
        page.animEndCall();
        PopupCacheReward();
    });
}

UIPopupActivityUnCollectRewardController* CommonRewardManager::PopActivityUnCollectReward(
    const ResList& rewards, const ItemChangeReasonArgs& bi, Callback<> callback, Callback<> onBtnClick) {
    auto* window = UIManager::Open<UIPopupActivityUnCollectRewardController>({rewards, bi, callback, onBtnClick});
    if (window) return window;
    // The player gets the rewards even if the list cannot be shown.
    PopCommonReward(rewards, Grant::Now, bi, callback);
    onBtnClick();
    return nullptr;
}

void CommonRewardManager::ShowNormalBoxReward(Vec3 position, const ResList& rewards, TipDirection direction) {
    // A prize that no table knows is left out, and a bubble without any would be empty.
    if (!rewards.empty()) UIManager::Open<RewardTipController>({position, rewards, direction});
}

void CommonRewardManager::ShowRandomBoxReward(Vec3 position, const ResList& rewards, TipDirection direction) {
    UIManager::Open<RandomRewardTipController>({position, rewards, direction});
}

}

template class Framework::Singleton<Game::CommonRewardManager>;
