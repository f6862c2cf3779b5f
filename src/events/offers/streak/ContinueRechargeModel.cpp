#include "events/offers/streak/ContinueRechargeModel.h"

#include <algorithm>
#include <iterator>

#include "common/time/Dates.h"
#include "common/time/TimeTexts.h"
#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/streak/UIThreeDayStreakDealController.h"
#include "game/rewards/CommonRewardManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Number.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::ContinueRechargeConfigManager& StreakSheets() {
    return Config::ContinueRechargeConfigManager::Instance();
}

// The pack after the end is no row of the day packs, and can share its shop row with one of them.
constexpr int allInOne = -1;

void ReportStreakPurchase(int day, int shopId) {
    const Config::TableShop* row = StoreModel::GetShopConfigById(shopId);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_CONTINUOUS_SALE_BUY, std::to_string(day),
                                            NumberText(row ? float(row->price) : 0));
}

}

ContinueRechargeModel::ContinueRechargeModel()
    : OfferModel({.key = "three_mornings",
                  .type = "OPS_EVENT_TYPE_CONTINUE_RECHARGE",
                  .unlock = FuncUnlockType::ContinueRecharge,
                  .loadSheets = LoadSheets<Config::ContinueRechargeConfigManager>},
                 {.product = eProductType::ContinueRecharge,
                  .reason = Protocol::ITEM_CHANGE_REASON_CONTINUOUS_SALE_GET,
                  .mergeEvent = Protocol::MERGE_CHANGE_REASON_CONTINUOUS_SALE_GET},
                 &StorageHome::continueRecharge) {}

// --- The record

// The server lists the next run weeks ahead. Until the player can take part in it, the last one keeps its record, and
// with it the pack after its end.
bool ContinueRechargeModel::MayBeginRun() const {
    return IsUnlocked() && HasTimeLeft() && APIManager::Instance().GetServerTime() > StartTime;
}

void ContinueRechargeModel::OnRunBegins(StorageContinueRecharge& record) {
    record.groupId = PackRows::PayLevel().ContinueRechargeGroupId;
    record.getIndexCanBuyTime = Clock::DeviceMs() / 1000;
}

void ContinueRechargeModel::FollowSheets() {
    if (packs.empty()) return;
    NoteOwed();
    auto& isUnlocked = Storage().unLockState;
    const int count = static_cast<int>(packs.size());
    for (int i = 0; i < count; ++i) isUnlocked.TryAdd(i, i == 0 || i < GetCurIndex());
    for (int i = count; isUnlocked.ContainsKey(i); ++i) isUnlocked.Remove(i);
    InitBuyAllStorage();
}

// The sheets are gone by the time that this pack is offered, so the record keeps a copy.
void ContinueRechargeModel::InitBuyAllStorage() const {
    StorageContinueRecharge& record = Storage();
    const Config::ContinueRechargeList* group = StreakSheets().FindGroup(record.groupId);
    const auto* pack = group ? StreakSheets().ContinueRechargeBuyAllList.Find(group->BuyAll) : nullptr;
    record.allBuyReward.Clear();
    record.allBuyShopId = 0;
    if (!pack) return;
    for (const ResData& reward : ResData::FromLists(pack->RewardId, pack->RewardNum))
        record.allBuyReward.TryAdd(reward.id, reward.count);
    record.allBuyDiscout = pack->Discount;
    record.allBuyShopId = pack->ConsumeAmount;
}

// The sheets of a run that has not begun say nothing about the last one, whose record is still here.
void ContinueRechargeModel::OnSheets() {
    const bool areItsSheets = ActivityId.empty() || Storage().activityId == ActivityId;
    const Config::ContinueRechargeList* group = areItsSheets ? StreakSheets().FindGroup(Storage().groupId) : nullptr;
    packs = group ? StreakSheets().PacksOf(*group) : std::vector<const Pack*>();
}

void ContinueRechargeModel::OnScheduleChecked() {
    if (Storage().activityId != ActivityId) InitServerDataFinish();
}

// The pack for all comes again at the new end.
void ContinueRechargeModel::OnProlonged(StorageContinueRecharge& record, int64_t /*lastEnd*/) {
    record.isShowAllBuy = false;
}

// Records of older versions have no list of what is owed.
ResList ContinueRechargeModel::Settle(StorageContinueRecharge& /*record*/) {
    if (Owed().IsEmpty()) NoteOwed();
    return TakeOwed();
}

bool ContinueRechargeModel::IsRecordPastItsEnd() const {
    return Storage().endTime < APIManager::Now();
}

// --- The day packs

bool ContinueRechargeModel::HasPacks() const {
    return Storage().activityId == ActivityId && StepOffer::HasPacks();
}

void ContinueRechargeModel::SetCurIndex(int index) {
    Storage().getIndex = index;
    Storage().getIndexCanBuyTime = Clock::NextLocalMidnight(Clock::DeviceMs()) / 1000;
}

const ChainStep* ContinueRechargeModel::StepAt(int index) const {
    return index >= 0 && index < std::ssize(packs) ? packs[static_cast<size_t>(index)] : nullptr;
}

bool ContinueRechargeModel::IsPackUnlocked(int index) const {
    return Storage().unLockState.Get(index);
}

// A pack that was taken while the clock was ahead leaves a later day than the next one.
int64_t ContinueRechargeModel::TimeToUnlockDay() const {
    auto& unlockTime = Storage().getIndexCanBuyTime;
    unlockTime = std::min<int64_t>(unlockTime, Clock::NextLocalMidnight(Clock::DeviceMs()) / 1000);
    LocalDate day = Clock::ToLocal(unlockTime * 1000);
    int64_t midnight = CommonUtils::ConvertDateTimeToTimeStamp({.year = day.year, .month = day.month, .day = day.day});
    return std::max<int64_t>(midnight - Clock::DeviceMs(), 0);
}

std::string ContinueRechargeModel::GetCurIndexLeftTimeString() const {
    return CommonUtils::FormatLongToTimeStr(TimeToUnlockDay());
}

ContinueRechargeModel::PackState ContinueRechargeModel::GetState(const Pack& row, int index) {
    if (index < GetCurIndex()) return {ResourceState::Finish};
    if (index > GetCurIndex()) return {ResourceState::Lock};
    if (IsPackUnlocked(index)) return {ResourceState::Open};
    bool isDue = row.IsPaid() ? TimeToUnlockDay() == 0 : index == 0 || IsPackUnlocked(index - 1);
    if (isDue) Storage().unLockState.Set(index, true);
    return {.state = ResourceState::Lock, .curIndexCanUnLock = isDue};
}

void ContinueRechargeModel::ContinueRechargeGetReward(int index, const Pack* shown) {
    if (!IsOnOffer() || index != GetCurIndex() || !IsPackUnlocked(index)) return;
    const ChainStep& pack = shown ? *shown : *CurrentStep();
    if (pack.IsPaid()) return Sell(DealAt(index, &pack));
    if (!pack.IsFree()) return;

    // The analytics count a free pack with the free steps of the pack chains.
    ResList rewards = pack.Rewards();
    GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_PACKAGE_LINK_GET);
    MoveOn(1);
    ItemChangeReasonArgs reason{Protocol::ITEM_CHANGE_REASON_PACKAGE_LINK_GET};
    reason.data1 = std::to_string(pack.Id);
    CommonRewardManager::Instance().PopCommonReward(rewards, Grant::Bought, reason, {}, AnnounceCollected(index),
                                                    "three_mornings_title");
}

Callback<> ContinueRechargeModel::AnnounceCollected(int index) {
    return {this,
            [index, id = int(StepAt(index)->Id)] { EventEnum::CONTINUE_RECHARGE_PURCHASE_REFRESH.Post(index, id); }};
}

// --- Payments

ResList ContinueRechargeModel::BuyAllRewards() const {
    ResList rewards;
    for (const auto& [id, count] : Storage().allBuyReward) rewards.push_back({id, count});
    return rewards;
}

Deal ContinueRechargeModel::BuyAllDeal() const {
    return {.shopId = Storage().allBuyShopId, .pack = allInOne, .goods = BuyAllRewards()};
}

std::optional<Deal> ContinueRechargeModel::FindDeal(int shopId) const {
    if (Storage().allBuyShopId == shopId && IsRecordPastItsEnd()) return BuyAllDeal();
    if (std::optional<int> index = FindPaidStep(shopId)) return DealAt(*index);
    for (const Pack& pack : StreakSheets().ContinueRechargeResourceList)
        if (pack.IsSoldAs(shopId)) return pack.AsDeal();
    for (const Config::ContinueRechargeBuyAll& pack : StreakSheets().ContinueRechargeBuyAllList)
        if (pack.ConsumeAmount == shopId)
            return Deal{.shopId = shopId, .pack = allInOne, .goods = ResData::FromLists(pack.RewardId, pack.RewardNum)};
    return {};
}

bool ContinueRechargeModel::PurchaseSuccess(const Deal& deal) {
    if (deal.pack == allInOne) {
        GrantBuyAll(deal);
        return true;
    }
    const std::optional<int> paid = IsRecordPastItsEnd() ? std::nullopt : FindPaidStep(deal.shopId, deal.pack);
    if (!paid) return false;
    ReportStreakPurchase(GetCurIndex() + 1, deal.shopId);
    Storage().unLockState.Set(GetCurIndex(), true);  // or a free pack after it would never unlock
    MoveOn(1);
    Give(deal.goods, {.data1 = std::to_string(deal.pack), .collected = AnnounceCollected(*paid)});
    return true;
}

void ContinueRechargeModel::GrantBuyAll(const Deal& deal) {
    constexpr int dayAfterTheLast = 4;
    ReportStreakPurchase(dayAfterTheLast, deal.shopId);
    Give(deal.goods, {.data1 = std::to_string(deal.shopId)});
    if (UIWindow* window = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIThreeDayStreakDealBuyAll))
        window->AnimCloseWindow();
}

// --- Pop-ups

bool ContinueRechargeModel::CanShowEnterGame() {
    return IsOnOffer() && PopUpDaily(coolTimeKey, UINameConst::UIThreeDayStreakDeal);
}

// It stops being due when the window has recorded the unlock.
bool ContinueRechargeModel::CanShowNewUnLock() {
    int index = GetCurIndex();
    if (!IsOnOffer() || index == 0 || !Storage().unLockState.ContainsKey(index) || IsPackUnlocked(index)) return false;
    return TimeToUnlockDay() == 0 && UIThreeDayStreakDealController::Open();
}

bool ContinueRechargeModel::CanShowBuyAll() {
    StorageContinueRecharge& record = Storage();
    if (!IsEndCertain() || !IsRecordPastItsEnd()) return false;
    if (!Owed().IsEmpty()) return false;  // the end pays that first, and it may be all that is left
    if (record.getIndex >= static_cast<int>(record.unLockState.Count())) return false;
    if (record.allBuyReward.IsEmpty() || record.allBuyShopId <= 0) return false;
    if (StoreModel::Instance().GetPrice(record.allBuyShopId).empty()) return false;
    return PopUpOnce(record.isShowAllBuy, UINameConst::UIThreeDayStreakDealBuyAll);
}

// --- For the debug options

void ContinueRechargeModel::DebugReset() {
    StorageBase::Clear(Storage());
    InitServerDataFinish();
    ForgetDailyPopUp(coolTimeKey);
}

void ContinueRechargeModel::SetTempCurIndexEndTime(int seconds) {
    Storage().getIndexCanBuyTime = Clock::DeviceMs() / 1000 + seconds;
}

}
