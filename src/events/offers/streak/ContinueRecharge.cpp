// Joins Three Mornings to the game.
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "events/offers/streak/UIThreeDayStreakDealBuyAllController.h"
#include "events/offers/streak/UIThreeDayStreakDealController.h"
#include "platform/data/JsonValue.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

ContinueRechargeModel& Streak() {
    return ContinueRechargeModel::Instance();
}

TrialSale CurrentDayPack() {
    if (!Streak().IsOnOffer()) return {};
    const auto& pack = *Streak().GetContinueRechargeResources()[static_cast<size_t>(Streak().GetCurIndex())];
    return {pack.ConsumeAmount, ResData::FromLists(pack.RewardId, pack.RewardNum)};
}

}

void AddContinueRecharge(Feature& feature) {
    OfferSetup offer(
        feature, Streak(),
        {.offer = CurrentDayPack, .contents = {Config::ContinueRechargeConfigManager::path, "RewardId", "RewardNum"}},
        {.join = [] { Streak().UpdateActivityState(); }, .earn = {}});
    offer.Window<UIThreeDayStreakDealController>(UINameConst::UIThreeDayStreakDeal);
    offer.Window<UIThreeDayStreakDealBuyAllController>(UINameConst::UIThreeDayStreakDealBuyAll);
    offer.PopUp("ContinueRechargeModel.CanShowEnterGame", [] { return Streak().CanShowEnterGame(); });
    offer.PopUp("ContinueRechargeModel.CanShowNewUnLock", [] { return Streak().CanShowNewUnLock(); });
    offer.PopUp("ContinueRechargeModel.CanShowBuyAll", [] { return Streak().CanShowBuyAll(); });
    offer.Entry({.key = ActivityDynamicEntryConst::Dc_HomeContinueRecharge,
                 .view = "Prefabs/Activity/ThreeDayStreakDeal/DynamicHome_ThreeDayStreakDeal",
                 .open = [] { UIThreeDayStreakDealController::Open(); }});

    constexpr const char* category = "连续充值";
    constexpr int soon = 10;  // seconds
    feature.Option({"ResetContinueRecharge", category, "重置"}, [] { Streak().DebugReset(); });
    feature.Option({"ContinueRechargeSetEnd", category, "活动倒计时10秒"}, [] { Streak().SetTempEndTime(soon); });
    feature.Option({"ContinueRechargeCurIndexCanBuy", category, "立即可购买"},
                   [] { Streak().SetTempCurIndexEndTime(soon); });
    feature.Option({"ContinueRechargeCurGroup", category, "当前分组"}, nullptr,
                   [] { return Streak().IsInitFromServer() ? Streak().Storage().groupId.Get() : -1; });
}

}
