// Joins Three Mornings to the game.
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/streak/ContinueRechargeModel.h"
#include "events/offers/streak/UIThreeDayStreakDealBuyAllController.h"
#include "events/offers/streak/UIThreeDayStreakDealController.h"

namespace Game {

namespace {

ContinueRechargeModel& Streak() {
    return ContinueRechargeModel::Instance();
}

TrialSale CurrentDayPack() {
    if (!Streak().IsOnOffer()) return {};
    const Deal deal = Streak().DealAt(Streak().GetCurIndex());
    return {deal.shopId, deal.goods, deal.gifts};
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
    offer.Entry({.key = "Dc_HomeContinueRecharge",
                 .place = EntryPlace::RightBar,
                 .view = "Prefabs/Activity/ThreeDayStreakDeal/DynamicHome_ThreeDayStreakDeal",
                 .open = [] { UIThreeDayStreakDealController::Open(); }});
}

}
