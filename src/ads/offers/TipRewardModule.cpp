#include "ads/offers/TipRewardModule.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "ads/offers/UIPopupTipRewardMainController.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "framework/SceneFsm.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/UserData.h"
#include "game/orders/model/OrderHooks.h"
#include "game/rewards/FreeFlights.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/Progress.h"
#include "services/analytics/GameBIManager.h"
#include "ui/popups/Unasked.h"

namespace Game {

namespace {

constexpr std::string_view CoolTimeKey = "CoolTime_TipReward";
constexpr const char* BoardWatch = "OfferBestTip";

int64_t CoinsOf(const StorageOrderItem& order) {
    int64_t coins = 0;
    for (const ResList& list : {ResData::FromLists(order.rewardIds.Copy(), order.rewardNums.Copy()),
                                ResData::FromLists(order.extraRewardIds.Copy(), order.extraRewardNums.Copy())})
        for (const ResData& reward : list)
            if (reward.id == UserData::Coin) coins += reward.count;
    return coins;
}

bool RefuseTip(std::string_view why, const auto&... values) {
    Log::Debug("--------------------小费奖励失败 {0}--------------------", Format(why, values...));
    return false;
}

bool AdsAllowTip(const StorageOrderItem& order) {
    using Mode = TipRewardModule::Mode;
    const Ad::Common* segment = Ad::Segment();
    if (!segment) return RefuseTip("获取分层失败");
    const Mode mode = TipRewardModule::CurrentMode();
    if (mode == Mode::Off) return RefuseTip("当前分层不可以展示: {0} ", int(segment->Id));
    auto& ads = AdSubSystem::Instance();
    if (!ads.CanPlayRV(ADConstDefine::R_TIPS_REWARD)) return RefuseTip("不可以播放RV");
    if (mode == Mode::Interstitial && !ads.CanPlayInterstitial(ADConstDefine::I_TIPS_REWARD))
        return RefuseTip("不可以播放插屏");
    const auto* setting = TipRewardConfigManager::Instance().TipRewardSetting();
    const int leastCoins = setting ? int(setting->OrderMaxLevel) : 0;
    if (mode == Mode::Free && CoinsOf(order) < leastCoins) return RefuseTip("不满足需求物品最大等级：{0} ", leastCoins);
    return true;
}

}

TipRewardModule::Mode TipRewardModule::CurrentMode() {
    const Ad::Common* segment = Ad::Segment();
    return segment ? Mode(int(segment->TipReward)) : Mode::Off;
}

// Until the card has left, the player may serve another order, open a window or go home.
void TipRewardModule::OnServed(const ServedOrder& order) {
    constexpr double pause = 0.25;
    if (!order.card) return;  // bought at home, where no customer stands
    if (served->empty()) Every(Presence::Owner(), BoardWatch, pause, pause, [this] { OfferBestTip(); });
    served->push_back(order);
}

void TipRewardModule::OfferBestTip() {
    const OrderStripView& strip = OrderStripView::Get();
    if (SceneFsm::Current() != StatusType::Game || !MayOpen(Unasked::Answer) || AdSubSystem::Instance().IsPlayingAd() ||
        strip.IsDelivering() || strip.FindCard(served->back().order->id))
        return;
    CancelEvery(Presence::Owner(), BoardWatch);
    std::vector<ServedOrder> orders = std::exchange(*served, {});
    std::ranges::stable_sort(orders, std::greater(), [](const ServedOrder& order) { return CoinsOf(*order.order); });
    for (const ServedOrder& order : orders) {
        auto tokens = [order] {
            ResList paid;
            OrderHooks::Instance().tip.Raise(order, paid);
            return paid;
        };
        if (CanShow(*order.order, order.tips, Unowned(tokens))) return;
    }
}

bool TipRewardModule::CanShow(const StorageOrderItem& order, const ResList& rewards, Query<ResList> tokens) {
    if (rewards.size() < 2) return false;
    if (!FunctionUnlock::IsOpen(FuncUnlockType::TipReward)) return RefuseTip("等级不到");
    if (!IsDebugOpen && !AdsAllowTip(order)) return false;
    return UIManager::Open<UIPopupTipRewardMainController>(
        {.headId = order.headId, .tip = Scale(rewards), .tokens = std::move(tokens)});
}

// ---- Amounts

ResList TipRewardModule::Scale(ResList rewards) {
    const auto* setting = TipRewardConfigManager::Instance().TipRewardSetting();
    if (!setting) return {};
    for (ResData& reward : rewards) {
        const int64_t percent = reward.id == UserData::Coin ? setting->CoinFactor : setting->ActivityFactor;
        reward.count = static_cast<int>((reward.count * percent + 99) / 100);
    }
    return rewards;
}

bool TipRewardModule::IsMainKind(const ResData& reward) {
    return reward.id == UserData::Coin || reward.id == UserData::RecoverCoinStar;
}

const ResData* TipRewardModule::MainReward(const ResList& tip) {
    for (int id : {UserData::Coin, UserData::RecoverCoinStar})
        if (auto found = std::ranges::find(tip, id, &ResData::id); found != tip.end()) return &*found;
    return nullptr;
}

void TipRewardModule::PayForVideo(ResList tip) {
    for (ResData& reward : tip)
        if (IsMainKind(reward)) reward.count *= 2;
    GameBIManager::Instance().SendMergeEvent(tip, Protocol::MERGE_CHANGE_REASON_R_TIP_REWARD_GET);
    FreeFlights::Pay(tip, {Protocol::ITEM_CHANGE_REASON_R_TIP_REWARD_GET});
}

void TipRewardModule::PayMainReward(const ResList& tip) {
    if (const ResData* reward = MainReward(tip))
        FreeFlights::Pay({*reward}, {Protocol::ITEM_CHANGE_REASON_I_TIP_REWARD_GET});
}

// ---- The time stamp

void TipRewardModule::ResetCoolTime() {
    SavedHome().coolTimeData->intervalTime.Set(CoolTimeKey, APIManager::Now());
}

int64_t TipRewardModule::GetCoolTime() {
    const auto& stamps = SavedHome().coolTimeData->intervalTime;
    if (!stamps.ContainsKey(CoolTimeKey)) ResetCoolTime();
    return stamps.Get(CoolTimeKey);
}

}
