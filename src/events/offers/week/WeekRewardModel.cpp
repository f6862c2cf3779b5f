#include "events/offers/week/WeekRewardModel.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>

#include "common/time/Calendar.h"
#include "common/time/TimeTexts.h"
#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SeenWindows.h"
#include "events/kit/model/SheetRows.h"
#include "events/offers/OfferEvents.h"
#include "game/economy/ExperenceModel.h"
#include "game/economy/RewardExchange.h"
#include "game/orders/creators/EventCreators.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/groups/AdTables.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/LocalizationManager.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

constexpr std::string_view coolTimeKey = "week_reward_cool_time";
constexpr int daysOfWeek = Config::WeekreWardConfigManager::Days;
constexpr int noOrder = -1;
constexpr int debugSeconds = 10;

}

WeekRewardModel::WeekRewardModel()
    : OfferModel({.key = "bread_week",
                  .type = "OPS_EVENT_TYPE_WEEK_REWARD",
                  .unlock = FuncUnlockType::WeekReward,
                  .loadSheets = {TakeSheets, Config::WeekreWardConfigManager::path},
                  .group = &Ad::Common::WeekRewardGroupId},
                 {.product = eProductType::WeekReward,
                  .reason = Protocol::ITEM_CHANGE_REASON_WEEKREWARD_GET,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_WEEK_REWARD},
                 &StorageHome::weekReward) {}

// --- The schedule

void WeekRewardModel::ClearForNewRun(StorageWeekReward& record) {
    if (!HasWeek()) StorageBase::Clear(record);
}

void WeekRewardModel::OnScheduled() {
    EndWeek();
    if (!HasWeek()) ForgetWeek();
}

// The strip may have no card that could end the week, and no item may have fitted when the week was bought.
void WeekRewardModel::OnScheduleChecked() {
    EndWeek();
    if (!weekWatch.IsRunning()) weekWatch = Every(this, "EndWeek", 1, 1, [this] { EndWeek(); });
    TimeCheckRemoveOrder();
    if (IsWeekRunning() && BaseOrderManager::Instance().GetOrdersByType(OrderType::WeekReward).empty())
        TryCreateOrder();
}

// --- Sheets

bool WeekRewardModel::TakeSheets(std::string_view json) {
    if (!LoadSheets<Config::WeekreWardConfigManager>(json)) return false;
    Instance().configInfo = json;
    Instance().loadedText = json;
    return true;
}

const Config::WeekreWardConfigManager& WeekRewardModel::Sheets() const {
    const std::string& text = HasWeek() ? Storage().weekRewardConfigs.Get() : configInfo;
    if (loadedText != text) {
        loadedText = text;
        LoadSheets<Config::WeekreWardConfigManager>(text);
    }
    return Config::WeekreWardConfigManager::Instance();
}

int WeekRewardModel::GetWeekRewardGroupId() const {
    return PlayerGroup(/*withoutSegment=*/0);
}

int WeekRewardModel::GetCurrentGroupId() const {
    return HasWeek() ? Storage().groupId.Get() : GetWeekRewardGroupId();
}

const WeekRewardModel::Week* WeekRewardModel::GetCurrentWeekRewarConfig() const {
    return FindWeekOfGroup(GetCurrentGroupId());
}

const WeekRewardModel::Week* WeekRewardModel::FindWeekOfGroup(int groupId) const {
    for (const Week& week : Sheets().WeekRewardConfigList)
        if (week.GroupId == groupId) return &week;
    return nullptr;
}

// If the sheets have none, that of the player's group of today, or any.
const WeekRewardModel::Week* WeekRewardModel::FindWeekFor(int groupId) const {
    return RowsOfGroup(Sheets().WeekRewardConfigList, &Week::GroupId, {groupId, GetWeekRewardGroupId()}).front();
}

// The player's group may have changed since the payment.
const WeekRewardModel::Week* WeekRewardModel::FindWeekSoldAs(int shopId) const {
    auto sells = [shopId](const Week& week) { return week.ShopId == shopId || week.DiscountShopId == shopId; };
    if (const Week* own = FindWeekOfGroup(GetWeekRewardGroupId()); own && sells(*own)) return own;
    const auto& weeks = Sheets().WeekRewardConfigList;
    const Week* found = std::ranges::find_if(weeks, sells);
    return found != weeks.end() ? found : nullptr;
}

std::vector<const WeekRewardModel::Day*> WeekRewardModel::GetSignDayRewards() const {
    int groupId = GetCurrentGroupId();
    return Sheets().WeekRewardRewardConfigList.Where([groupId](const Day& day) { return day.GroupId == groupId; });
}

std::optional<Deal> WeekRewardModel::FindDeal(int shopId) const {
    const Week* week = FindWeekSoldAs(shopId);
    return week ? std::optional(Deal{.shopId = shopId, .pack = week->Id}) : std::nullopt;
}

// --- Icon and window

bool WeekRewardModel::CanShowEntrance() const {
    return (Storage().isBuy && IsWeekRunning()) || IsOnOffer();
}

bool WeekRewardModel::CanShowRedPoint() const {
    return IsWeekRunning() &&
           std::ranges::any_of(Sheets().WeekRewardRewardConfigList, [this](const Day& day) { return IsDue(day); });
}

bool WeekRewardModel::CanShowMainPanel() {
    if (!CanShowEntrance() || UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupWeekRewardMain) ||
        !PopUpDaily(coolTimeKey, UINameConst::UIPopupWeekRewardMain))
        return false;
    Storage().isJoin = true;
    return true;
}

void WeekRewardModel::OpenMainPopup() const {
    if (CanShowEntrance()) UIManager::Instance().OpenHomeWindow(UINameConst::UIPopupWeekRewardMain);
}

bool WeekRewardModel::IsShowBuyBtn() const {
    return IsInited && (!Storage().isBuy || Storage().joinEndTime < Now());
}

bool WeekRewardModel::IsShowReBuyBtn() const {
    return IsInited && Storage().isBuy && IsWeekRunning() && GetJoinLeftTime() <= dayTime;
}

// --- Buying

bool WeekRewardModel::PurchaseSuccess(const Deal& deal) {
    EndWeek();
    const Week* sold = FindWeekSoldAs(deal.shopId);
    if (!sold) sold = FindWeekFor(GetWeekRewardGroupId());
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_WEEKREWARD_SUCESS, std::to_string(deal.shopId));
    // The purchase starts the days anew, and those that were paid for before must not be lost.
    if (const ResList days = TakeRemainingDays(); !days.empty()) Give(days);
    RemoveOrder();

    // A renewal begins tomorrow, unless today is an eighth date and so has had no day of its own.
    StorageWeekReward& record = Storage();
    const int64_t now = Now();
    const bool isRenewal = deal.shopId == sold->DiscountShopId && deal.shopId != sold->ShopId;
    const bool beginsTomorrow = isRenewal && IsWeekRunning() && DatesSinceJoining() != daysOfWeek;
    record.joinTime = beginsTomorrow ? CommonUtils::GetNextUTCMidnight(now) : now;
    record.joinEndTime = std::max<int64_t>(record.joinEndTime, now) + sold->OpenTime * dayTime;
    record.isBuy = true;
    if (isRenewal) record.isReBuy = true;
    record.getRewards.Clear();

    // From here on the sheets of the current run count. They may lack the group.
    record.weekRewardConfigs = configInfo;
    record.groupId = FindWeekFor(sold->GroupId)->GroupId;
    TryCreateOrder();
    if (CanShowRedPoint()) {  // the store may be slow, and the player have closed the window by now
        SeenWindows::Forget(UINameConst::UIPopupWeekRewardMain);
        CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::OtherDay, coolTimeKey);
    }
    EventEnum::WEEK_REWARD_PURCHASE.Post();
    return true;
}

ResList WeekRewardModel::TakeRemainingDays() {
    ResList left;
    if (!HasWeek()) return left;
    for (const Day* day : GetSignDayRewards()) {
        if (IsClaimed(*day)) continue;
        SetSignDay(day->Id);
        std::ranges::copy(ResData::FromLists(day->RewardId, day->RewardNum), std::back_inserter(left));
    }
    return AddUp(left);
}

// All its days have come by then, and whoever has stayed away has paid for them, too.
void WeekRewardModel::EndWeek() {
    if (!Presence::IsThere() || !HasWeek() || IsWeekRunning() || !IsEndCertain()) return;
    PaySettled(TakeRemainingDays(), /*isPaidFor=*/true, Storage().joinEndTime);
    ForgetWeek();
}

void WeekRewardModel::ForgetWeek() {
    RemoveOrder();
    StorageBase::Clear(Storage());
    Storage().activityId = ActivityId;
    Storage().startTime = StartTime;
    Storage().endTime = EndTime;
}

// --- Days

int64_t WeekRewardModel::DatesSinceJoining() const {
    return std::abs(Now() / dayTime - Storage().joinTime / dayTime);
}

int WeekRewardModel::GetCurrentSignDay() const {
    if (!IsWeekRunning()) return NoWeek;
    if (Now() < Storage().joinTime) return NotBegun;
    if (int64_t dates = DatesSinceJoining(); dates < daysOfWeek) return static_cast<int>(dates) + 1;
    return Storage().getRewards.Count() < daysOfWeek ? daysOfWeek : NoWeek;
}

bool WeekRewardModel::IsDue(const Day& day) const {
    if (day.GroupId != GetCurrentGroupId() || IsClaimed(day)) return false;
    int daysBefore = 0;
    for (const Day& each : Sheets().WeekRewardRewardConfigList) {
        if (each.GroupId != day.GroupId) continue;
        if (each.Id == day.Id) return daysBefore < GetCurrentSignDay();
        ++daysBefore;
    }
    return false;
}

PaidPrize WeekRewardModel::ClaimDay(const Day& day) {
    ItemChangeReasonArgs reason{Protocol::ITEM_CHANGE_REASON_WEEKREWARD_GET};
    if (!IsDue(day)) return {{}, reason};
    SetSignDay(day.Id);
    const ResList rewards = ResData::FromLists(day.RewardId, day.RewardNum);
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_WEEK_REWARD);
    reason.data1 = std::to_string(day.Id);
    return {rewards, reason, LaterUse::PutIfRefused};
}

void WeekRewardModel::SetSignDay(int id) {
    if (!Storage().getRewards.Contains(id)) Storage().getRewards.Add(id);
}

// --- Orders

int WeekRewardModel::GetCurrentOrderId() {
    StorageWeekReward& record = Storage();
    if (record.currentOrderId == 0) return BeginChain();
    const Config::WeekRewardOrderGroup* chain = Sheets().WeekRewardOrderGroupList.Find(record.currentOrderConfigId);
    if (!chain) return BeginChain();  // new sheets lack it
    auto place = std::ranges::find(chain->OrderIds, record.currentOrderId.Get());
    if (place == chain->OrderIds.end()) return BeginChain();
    if (!BaseOrderManager::Instance().IsFinishOrder(record.currentOrderId)) return record.currentOrderId;

    if (++place != chain->OrderIds.end()) {
        record.currentOrderId = *place;
        return *place;
    }
    constexpr int usualRestSeconds = 6 * 3600;
    const Week* week = GetCurrentWeekRewarConfig();
    record.orderStartCDTime = Now() + int64_t{1000} * (week ? static_cast<int>(week->OrderCD) : usualRestSeconds);
    record.currentOrderId = 0;
    return BeginChain();
}

// Takes the chain of the lowest level that is not below the player's.
int WeekRewardModel::BeginChain() {
    RemoveOrder();
    const int level = ExperenceModel::Instance().GetLevel();
    const auto& chains = Sheets().WeekRewardOrderGroupList;
    auto next = std::ranges::find_if(chains, [level](const auto& chain) { return chain.Level >= level; });
    if (next == chains.end()) return noOrder;
    Storage().currentOrderConfigId = next->Id;
    Storage().currentOrderId = next->OrderIds.front();
    return next->OrderIds.front();
}

std::optional<BandedOrder> WeekRewardModel::FindOrderRow(int id) const {
    const Config::WeekRewardOrderConfig* row = Sheets().WeekRewardOrderConfigList.Find(id);
    if (!row) return std::nullopt;
    return BandedOrder{row->Id, row->MinDifficulty, row->MaxDifficulty};
}

void WeekRewardModel::TryCreateOrder() {
    if (std::optional<BandedOrder> row = FindOrderRow(GetCurrentOrderId())) CreatorWeekReward::TryCreateOrder(*row);
}

void WeekRewardModel::RemoveOrder() {
    BaseOrderManager& orders = BaseOrderManager::Instance();
    for (const Config::WeekRewardOrderConfig& row : Sheets().WeekRewardOrderConfigList)
        orders.TryRemoveFinishOrderId(row.Id);
    orders.TryRemoveOrder(OrderType::WeekReward);
}

void WeekRewardModel::TimeCheckRemoveOrder() {
    if (Storage().currentOrderId == 0 || IsWeekRunning()) return;
    RemoveOrder();
    Storage().currentOrderId = 0;
}

WeekRewardModel::OrderStateEnum WeekRewardModel::GetOrderStateEnum() const {
    if (Storage().joinEndTime < Now()) return OrderStateEnum::Unlocked;
    return Now() < Storage().orderStartCDTime ? OrderStateEnum::CDTime : OrderStateEnum::Normal;
}

bool WeekRewardModel::CanCompletedTask() const {
    return IsWeekRunning() && CanShowEntrance() && GetOrderStateEnum() == OrderStateEnum::Normal;
}

float WeekRewardModel::GetCoefficient() const {
    const Week* week = GetCurrentWeekRewarConfig();
    return week ? static_cast<float>(week->Coefficient) : 1;
}

// --- Times

int64_t WeekRewardModel::GetJoinLeftTime() const {
    return std::max<int64_t>(Storage().joinEndTime - Now(), 0);
}

std::string WeekRewardModel::GetJoinEndTimeString() const {
    return IsWeekRunning() ? GetReBuyEndTime() : "";
}

std::string WeekRewardModel::GetActivityLeftTimeString() const {
    bool isLastDay = IsWeekRunning() && GetJoinLeftTime() <= dayTime;
    return isLastDay && IsRunning() ? Localized("ui_weekreward_button_renew") : GetJoinEndTimeString();
}

std::string WeekRewardModel::GetReBuyEndTime() const {
    return CommonUtils::IconTimeStr(GetJoinLeftTime());
}

std::string WeekRewardModel::GetCountDownTimeString() const {
    return CommonUtils::FormatLongToTimeStr(
        std::clamp<int64_t>(Storage().orderStartCDTime - Now(), 0, GetJoinLeftTime()));
}

// --- For the debug options

void WeekRewardModel::DebugResetData() {
    RemoveOrder();
    StorageBase::Clear(Storage());
    InitServerDataFinish();
    ForgetDailyPopUp(coolTimeKey);
}

void WeekRewardModel::DebugSetSignDay() {
    Storage().joinTime = Storage().joinTime - dayTime;
}

void WeekRewardModel::DebugReSetCDTime() {
    Storage().orderStartCDTime = Now() + debugSeconds * 1000;
}

void WeekRewardModel::DebugSetWeekRewardEndTime() {
    SetWeekLeftTime(dayTime);
}

void WeekRewardModel::DebugSetWeekRewarEndTime10s() {
    SetWeekLeftTime(debugSeconds * 1000);
}

void WeekRewardModel::DebugSetWeekRewardEnd() {
    SetTempEndTime(debugSeconds);
}

void WeekRewardModel::SetWeekLeftTime(int64_t milliseconds) {
    Storage().joinEndTime = Now() + milliseconds;
    Storage().joinTime = Storage().joinEndTime - daysOfWeek * dayTime;
}

}
