#pragma once
// A Week of Bread. The player buys a week while the event runs. Each UTC date then opens one of seven days of rewards,
// and a slot of the order strip offers chains of orders that pay more, with a rest after each chain.
//
// A bought week outlives its event, and the next one too. The record keeps the sheets with which it was bought, and
// the week brings what they say.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/PaidPrize.h"
#include "events/offers/kit/OfferModel.h"
#include "events/offers/week/WeekreWardConfigManager.h"
#include "game/orders/model/OrderEvents.h"
#include "sdk/storage/records/Offers.h"

namespace Game::UINameConst {
inline constexpr std::string_view UIPopupWeekRewardMain = "Activity/WeekreWard/UIPopupWeekreWardMain";
}

namespace Game {

class WeekRewardModel : public OfferModel<StorageWeekReward>, public OneActivity<WeekRewardModel> {
public:
    using Week = Config::WeekRewardConfig;
    using Day = Config::WeekRewardRewardConfig;
    enum class OrderStateEnum {
        None,
        Unlocked,  // no week runs, so the order waits to be unlocked
        Normal,
        CDTime,  // the rest after a chain
    };
    static constexpr int NoWeek = -1, NotBegun = -2;  // in place of a sign day
    static constexpr int64_t dayTime = 86'400'000;

    WeekRewardModel();

    // --- Icon and window

    bool CanShowEntrance() const;
    bool IsAvailable() const override { return CanShowEntrance(); }
    bool HasPacks() const override { return GetCurrentWeekRewarConfig() != nullptr; }
    bool AsksForMoney() const override { return IsShowBuyBtn(); }
    bool CanShowRedPoint() const;
    bool CanShowMainPanel();  // opens the window once a day
    void OpenMainPopup() const;
    bool IsShowBuyBtn() const;
    bool IsShowReBuyBtn() const;  // in the week's last 24 hours

    // --- Rows

    int GetWeekRewardGroupId() const;  // of the player's segment today
    int GetCurrentGroupId() const;     // a running week keeps the group in which it was bought
    const Week* GetCurrentWeekRewarConfig() const;
    std::vector<const Day*> GetSignDayRewards() const;
    std::optional<Deal> FindDeal(int shopId) const override;

    // --- Days

    int GetCurrentSignDay() const;  // 1 to 7, NoWeek or NotBegun
    bool IsClaimed(const Day& day) const { return Storage().getRewards.Contains(day.Id); }
    bool IsDue(const Day& day) const;    // it has come and is not claimed
    PaidPrize ClaimDay(const Day& day);  // empty unless the day is due
    void SetSignDay(int id);

    // --- Orders

    int GetCurrentOrderId();  // moves on if the current order has been served; -1 if there is none
    std::optional<BandedOrder> FindOrderRow(int id) const;
    void TryCreateOrder();
    void RemoveOrder();
    void TimeCheckRemoveOrder();
    OrderStateEnum GetOrderStateEnum() const;
    bool CanCompletedTask() const;
    float GetCoefficient() const;

    // --- Times

    int64_t GetJoinLeftTime() const;
    std::string GetJoinEndTimeString() const;                // empty while no week runs
    std::string GetActivityLeftTimeString() const override;  // the same, or "Renew" on the last day
    std::string GetReBuyEndTime() const;
    std::string GetCountDownTimeString() const;  // until the next order

    // --- For the debug options

    void DebugResetData();
    void DebugSetSignDay();
    void DebugReSetCDTime();
    void DebugSetWeekRewardEndTime();
    void DebugSetWeekRewarEndTime10s();
    void DebugSetWeekRewardEnd();

private:
    bool PurchaseSuccess(const Deal& deal) override;
    void GrantPack(const Deal& deal) override { PurchaseSuccess(deal); }  // a week is no part of a run
    void ClearForNewRun(StorageWeekReward& record) override;
    int64_t Deadline() const override { return 0; }  // a week that was bought outlasts the run, and can be renewed
    void OnScheduled() override;
    void OnScheduleChecked() override;

    static bool TakeSheets(std::string_view json);
    const Config::WeekreWardConfigManager& Sheets() const;

    bool IsWeekRunning() const { return GetJoinLeftTime() > 0; }
    bool HasWeek() const { return IsWeekRunning() || Storage().isBuy; }  // or one that has not been settled yet
    int64_t DatesSinceJoining() const;
    const Week* FindWeekOfGroup(int groupId) const;
    const Week* FindWeekFor(int groupId) const;
    const Week* FindWeekSoldAs(int shopId) const;
    ResList TakeRemainingDays();
    void EndWeek();
    void ForgetWeek();
    int BeginChain();
    void SetWeekLeftTime(int64_t milliseconds);

    TimerHandle weekWatch;
    std::string configInfo;                         // of the last row of the schedule
    mutable std::optional<std::string> loadedText;  // from which the config manager has its rows
};

}
