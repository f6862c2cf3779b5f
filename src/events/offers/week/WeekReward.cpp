// Joins A Week of Bread to the game.
#include <algorithm>
#include <iterator>

#include "config/global/GlobalConfigManager.h"
#include "events/offers/kit/OfferSetup.h"
#include "events/offers/week/UIPopupWeekreWardMainController.h"
#include "events/offers/week/WeekRewardBadge.h"
#include "events/offers/week/WeekRewardModel.h"
#include "game/orders/strip/AddOrderBadge.h"

namespace Game {

namespace {

WeekRewardModel& Bread() {
    return WeekRewardModel::Instance();
}

class WeekOrderSlot : public WeekRewardEvent {
    bool CanShowEntrance() const override { return Bread().CanShowEntrance(); }
    bool CanCompletedTask() const override { return Bread().CanCompletedTask(); }
    float GetCoefficient() const override { return Bread().GetCoefficient(); }
    int GetCurrentOrderId() const override { return Bread().GetCurrentOrderId(); }
    std::optional<BandedOrder> FindOrderRow(int id) const override { return Bread().FindOrderRow(id); }
};

// The icon shows a time only while a bought week runs.
class Home_WeekReward : public EventIcon {
    void OnRefresh() override { Child("FreeTag").SetActive(Bread().GetJoinLeftTime() > 0); }
};

TrialSale OfferFreshWeek() {
    Bread().DebugResetData();
    const WeekRewardModel::Week* week = Bread().GetCurrentWeekRewarConfig();
    return week ? TrialSale{.shopId = week->ShopId} : TrialSale{};
}

int CountBoughtWeeks() {
    constexpr int64_t week = Config::WeekreWardConfigManager::Days * WeekRewardModel::dayTime;
    return static_cast<int>((Bread().GetJoinLeftTime() + week - 1) / week);
}

ResList ClaimedRewards() {
    ResList claimed;
    for (const WeekRewardModel::Day* day : Bread().GetSignDayRewards())
        if (Bread().IsClaimed(*day))
            std::ranges::copy(ResData::FromLists(day->RewardId, day->RewardNum), std::back_inserter(claimed));
    return claimed;
}

// The week ends after its first day, since it would otherwise outlast the run.
ResList BuyAndClaimFirstDay() {
    const Config::TableShop* row = Config::GlobalConfigManager::GetTableShopByID(OfferFreshWeek().shopId);
    if (!row) return {};
    Bread().Deliver(*row);
    const WeekRewardModel::Day& day = *Bread().GetSignDayRewards().front();
    Bread().ClaimDay(day);
    for (const WeekRewardModel::Day* later : Bread().GetSignDayRewards()) Bread().SetSignDay(later->Id);
    Bread().Storage().joinEndTime = Bread().Storage().joinTime.Get();
    return ResData::FromLists(day.RewardId, day.RewardNum);
}

}

void AddWeekReward(Feature& feature) {
    OfferSetup offer(feature, Bread(),
                     {.offer = OfferFreshWeek,
                      .contents = {Config::WeekreWardConfigManager::path, "RewardId", "RewardNum"},
                      .extras = CountBoughtWeeks,
                      .paidByExtras = ClaimedRewards},
                     {.earn = BuyAndClaimFirstDay});
    offer.Window<UIPopupWeekreWardMainController>(UINameConst::UIPopupWeekRewardMain);
    offer.PopUp("WeekRewardModel.CanShowMainPanel", [] { return Bread().CanShowMainPanel(); });
    offer.Entry<Home_WeekReward>({.key = "Dc_HomeWeekReward",
                                  .view = "Prefabs/Activity/WeekreWard/DynamicHome_WeekreWard",
                                  .open = [] { Bread().OpenMainPopup(); },
                                  .redDot = [] { return Bread().CanShowRedPoint(); },
                                  .timeText = [] { return Bread().GetActivityLeftTimeString(); }});

    feature.Provide<WeekOrderSlot>();
    AddOrderBadge<WeekRewardBadge, BaseOrderArea::BadgePlace::OnCard>(OrderBadgeKind::WeekReward);
}

}
