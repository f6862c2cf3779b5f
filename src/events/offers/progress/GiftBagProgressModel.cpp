#include "events/offers/progress/GiftBagProgressModel.h"

#include <algorithm>
#include <cstdlib>
#include <iterator>
#include <limits>
#include <ranges>

#include "common/events/EventEnum.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/Uncollected.h"
#include "events/kit/packs/PackRows.h"
#include "events/offers/progress/GiftBagProgressEvents.h"
#include "events/offers/progress/GiftBagProgressUtils.h"
#include "events/offers/progress/UIPopupGiftBagProgressTaskCompletedController.h"
#include "events/offers/progress/UIPopupGiftBagProgressTaskController.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

using GrowingSheets = Config::GiftBagProgressConfigManager;
constexpr auto growingReason = Protocol::ITEM_CHANGE_REASON_GIFT_BAG_PROGRESS_GET;

const GiftBagProgressModel::Pack* PackOfGroup(int groupId) {
    const auto& packs = GrowingSheets::Instance().GiftBagProgressGlobalConfigList;
    auto found = std::ranges::find_if(packs, [groupId](const auto& pack) { return pack.Id == groupId; });
    return found == packs.end() ? nullptr : found;
}

template <class Row>
int EnergyIn(const Row& row) {
    int energy = 0;
    for (const ResData& reward : ResData::FromLists(row.RewardId, row.RewardNum))
        if (reward.id == UserData::Energy) energy += reward.count;
    return energy;
}

}

GiftBagProgressModel::GiftBagProgressModel()
    : OfferModel({.key = "growing_gift",
                  .type = "OPS_EVENT_TYPE_GIFT_BAG_PROGRESS",
                  .unlock = FuncUnlockType::GiftBagProgress,
                  .loadSheets = LoadSheets<GrowingSheets>},
                 {.product = eProductType::GiftBagProgress, .reason = growingReason}, &StorageHome::giftBagProgress) {}

// --- The run

GiftBagProgressModel::Records& GiftBagProgressModel::StorageDic() {
    return SavedHome().giftBagProgress;
}

void GiftBagProgressModel::OnRunBegins(StorageGiftBagProgress& record) {
    record.groupId = PackRows::PayLevel().GiftBagProgressGroupId;
}

void GiftBagProgressModel::OnSheets() {
    tasks = GrowingSheets::Instance().GiftBagProgressTaskConfigList.Where(
        [group = Storage().groupId.Get()](const Task& task) { return task.GroupId == group; });
    openTasks.clear();
    for (const Task* task : tasks)
        if (!IsClaimable(*task) && !IsClaimed(*task)) openTasks[task->CollectType].push_back(task);
}

// What waits is owed as it is promised now.
void GiftBagProgressModel::FollowSheets() {
    std::map<int, ResList> rewards;
    for (const Task* task : tasks) rewards[task->Id] = RewardsOf(*task);
    Uncollected::Follow(Storage().unCollectRewards, Storage().canCollectLevels.Copy(), rewards);
}

// New sheets may ask for less than the player has already, and a payment may have come while the schedule did not list
// the run.
void GiftBagProgressModel::OnScheduled() {
    lastAddValue = 0;
    if (IsBought()) PurchaseCheckLimitTaskComplete();
    if (IsOpenPrivate())
        for (const Task* task : tasks) CheckTaskComplete(task->CollectType);
}

// A buyer gets what they have not picked. Anybody else loses it with the record.
ResList GiftBagProgressModel::Settle(StorageGiftBagProgress& record) {
    if (!record.buyState) return {};
    record.alreadyCollectLevels.AddRange(record.canCollectLevels);
    record.canCollectLevels.Clear();
    return Uncollected::TakeAll(record.unCollectRewards);
}

// A payment that was made in time may be verified days after the end, and must then find what had grown.
bool GiftBagProgressModel::IsStillNeeded(const StorageGiftBagProgress& record) const {
    constexpr int64_t longestWait = 7 * 24 * 3600 * int64_t{1000};
    auto now = APIManager::Now();
    return !record.buyState && !record.unCollectRewards.IsEmpty() && now < record.endTime + longestWait;
}

const GiftBagProgressModel::Pack* GiftBagProgressModel::GlobalConfig() const {
    return PackOfGroup(Storage().groupId);
}

bool GiftBagProgressModel::IsFinish() const {
    if (!IsInitFromServer()) return true;
    return IsBought() && std::ranges::all_of(tasks, [this](const Task* task) {
               bool mustBeClaimed = !task->IsTimed() || Storage().limitOrderPushed.Contains(task->Id);
               return mustBeClaimed ? IsClaimed(*task) : TimeToDeadline(*task) < 0;
           });
}

std::string GiftBagProgressModel::GetLeftTimeText() const {
    return GiftBagProgressUtils::GetLeftTimeText(Storage());
}

int GiftBagProgressModel::GetRewardEnergy() const {
    int energy = !IsBought() && GlobalConfig() ? EnergyIn(*GlobalConfig()) : 0;
    for (const Task* task : tasks)
        if (IsTaskComplete(*task) && IsTaskCanShow(*task)) energy += EnergyIn(*task);
    return energy;
}

// --- Tasks

int GiftBagProgressModel::CountOf(const Task& task) const {
    switch (task.TargetType) {
        case Add: return Storage().targetCollectState.Get(task.CollectType);
        case Consume: return Storage().targetConsumeState.Get(task.CollectType);
        case Special: return Storage().specialTargetState.Get(task.CollectType);
        default: return 0;
    }
}

int GiftBagProgressModel::GetTaskCollectCount(const Task& task) const {
    return IsOpenPrivate() ? CountOf(task) : 0;
}

bool GiftBagProgressModel::IsTaskComplete(const Task& task) const {
    return IsBought() || !task.IsTimed() ? IsClaimable(task) : GetTaskCollectCount(task) >= task.CollectCount;
}

bool GiftBagProgressModel::IsTaskCanShow(const Task& task) const {
    return IsClaimable(task) || !task.IsTimed() || TimeLimitTaskCanShow(task);
}

bool GiftBagProgressModel::TimeLimitTaskCanShow(const Task& task) const {
    return task.IsTimed() && !IsClaimed(task) && !IsClaimable(task) && TimeToDeadline(task) >= 0;
}

int64_t GiftBagProgressModel::TimeToDeadline(const Task& task) const {
    int64_t deadline = (Storage().startTime / 1000 + task.LimitCompleteTime) * 1000;
    return deadline - APIManager::Now();
}

bool GiftBagProgressModel::CollectTaskReward(const Task& task) {
    if (!IsBought() || !IsClaimable(task)) return false;
    StorageGiftBagProgress& record = Storage();
    ResList rewards = RewardsOf(task);
    record.canCollectLevels.Remove(task.Id);
    record.alreadyCollectLevels.Add(task.Id);
    Uncollected::Remove(record.unCollectRewards, rewards);
    std::erase_if(rewards, LaterUse::PutIfRefused);
    UserData::Instance().AddRes(rewards, {growingReason});
    EventGiftBagProgressCollectTask.Raise(task.Id);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_GROGRESSPACK_REWARD, std::to_string(task.Id),
                                            std::to_string(record.groupId));
    return true;
}

// --- Counting

void GiftBagProgressModel::ListenToPlay() {
    EventEnum::AddRes.Listen({this, &GiftBagProgressModel::OnAddRes});
    EventEnum::ConsumeRes.Listen({this, &GiftBagProgressModel::OnConsumeRes});
    Event<int>{EventEnum::AddCoin}.Listen({this, &GiftBagProgressModel::OnGetCoin});
    Event<int>{EventEnum::AddRecoverCoinStar}.Listen({this, &GiftBagProgressModel::OnGetCoin});
    EventEnum::BreakBubble.Listen({this, &GiftBagProgressModel::OnBreakBubble});
    EventEnum::FLASH_SALE_REFRESH.Listen({this, &GiftBagProgressModel::OnFlashSale});
    EventEnum::GiftBagProgressRefreshOrderTask.Listen({this, &GiftBagProgressModel::OnCompleteOrder});
}

void GiftBagProgressModel::OnAddRes(int resId, int count) {
    Count(Storage().targetCollectState, resId, count, count);
}

void GiftBagProgressModel::OnConsumeRes(int resId, int count) {
    Count(Storage().targetConsumeState, resId, count, count);
}

void GiftBagProgressModel::CheckCollectType(int cType, int count) {
    Count(Storage().specialTargetState, cType, count, /*shownStep=*/1);
}

void GiftBagProgressModel::Count(Counter& counter, int type, int count, int shownStep) {
    if (!IsOpenPrivate()) return;
    int64_t sum = int64_t{counter.Get(type)} + count;
    counter.Set(type, static_cast<int>(std::min<int64_t>(sum, std::numeric_limits<int>::max())));
    lastAddValue = shownStep;
    CheckTaskComplete(type);
}

void GiftBagProgressModel::CheckTaskComplete(int type) {
    auto open = openTasks.find(type);
    if (open == openTasks.end()) return;
    for (const Task* task : std::vector(open->second)) {  // a finished task leaves the list
        if (!IsReached(*task) || !IsTaskCanShow(*task)) continue;
        if (task->IsTimed() && !IsBought())
            PushCompletedTask(*task);
        else
            CompletedDailyTask(*task);
    }
}

// A deadline that passes during the payment takes nothing away.
void GiftBagProgressModel::PurchaseCheckLimitTaskComplete(int64_t waited) {
    for (const Task* task : tasks) {
        const int64_t left = TimeToDeadline(*task);
        const bool wasReached = Storage().limitOrderPushed.Contains(task->Id) && left + waited >= 0;
        if (task->IsTimed() && (left >= 0 ? IsReached(*task) : wasReached)) CompletedDailyTask(*task);
    }
}

void GiftBagProgressModel::CompletedDailyTask(const Task& task) {
    if (std::erase(openTasks[task.CollectType], &task) == 0) return;
    Storage().canCollectLevels.Add(task.Id);
    Uncollected::Add(Storage().unCollectRewards, RewardsOf(task));
    PushCompletedTask(task);
    EventGiftBagProgressCompleteTask.Raise(task.Id);
}

// A task with a deadline may be reached before the purchase and completed after it. It is announced only once.
void GiftBagProgressModel::PushCompletedTask(const Task& task) {
    if (task.IsTimed()) {
        if (Storage().limitOrderPushed.Contains(task.Id)) return;
        Storage().limitOrderPushed.Add(task.Id);
    }
    auto tell = [this, id = int{task.Id}, gain = lastAddValue] {
        const Task* done = GrowingSheets::Instance().GiftBagProgressTaskConfigList.Find(id);
        if (!done || !IsOpenPrivate() || IsClaimed(*done)) return;
        IsTextAnim = UIManager::Open<UIPopupGiftBagProgressTaskCompletedController>(
                         {done, std::max(0, done->CollectCount - gain), done->CollectCount}) != nullptr;
    };
    if (lastAddValue > 0)
        tell();
    else
        WhenScreenIsFree({this, tell});  // new sheets have completed it, perhaps on the player's way in
}

// --- The store and the pop-up queue

Deal GiftBagProgressModel::DealOf(const Pack& pack) const {
    Deal deal = pack.AsDeal();
    for (const Task* task : tasks)
        if (TimeLimitTaskCanShow(*task) && IsReached(*task))
            std::ranges::copy(RewardsOf(*task), std::back_inserter(deal.gifts));
    return deal;
}

std::optional<Deal> GiftBagProgressModel::FindDeal(int shopId) const {
    if (const Pack* own = GlobalConfig(); own && own->ShopId == shopId) return DealOf(*own);
    for (const Pack& pack : GrowingSheets::Instance().GiftBagProgressGlobalConfigList)
        if (pack.ShopId == shopId) return pack.AsDeal();
    return {};
}

// A payment of which the device knows nothing finds the current run, even after its end. Next comes one that is under
// way but missing from the schedule, and then the latest that is over.
StorageGiftBagProgress* GiftBagProgressModel::FindUnboughtRun(const Deal& deal) const {
    auto sells = [&deal](const StorageGiftBagProgress& record) {
        const Pack* pack = PackOfGroup(record.groupId);
        return !record.buyState && pack && pack->ShopId == deal.shopId;
    };
    if (!deal.round.empty()) {
        auto paidFor = StorageDic().Get(RecordKey(deal.round));
        return paidFor && !paidFor->buyState ? paidFor.get() : nullptr;
    }
    StorageGiftBagProgress* over = nullptr;
    for (const auto& [runId, record] : StorageDic()) {
        if (!record || !sells(*record)) continue;
        if (GiftBagProgressUtils::IsActive(*record)) return record.get();
        if (GiftBagProgressUtils::IsTimeOut(*record)) over = record.get();
    }
    return over;
}

bool GiftBagProgressModel::PurchaseSuccess(const Deal& deal) {
    StorageGiftBagProgress* record = FindUnboughtRun(deal);
    if (!record) return false;
    record->buyState = true;
    ResList goods = deal.goods;
    const bool isListed = record == &Storage();
    if (!isListed) {  // its tasks are not at hand
        std::ranges::copy(deal.gifts, std::back_inserter(goods));
        goods = AddUp(goods);
        record->alreadyCollectLevels.AddRange(record->limitOrderPushed);
    }
    Give(goods, {.landed = {this, [] { EventGiftBagProgressBuyStateChange.Raise(); }}});
    if (isListed) PurchaseCheckLimitTaskComplete(deal.orderedAt > 0 ? APIManager::Now() - deal.orderedAt : 0);
    UpdateActivityState();  // a payment after the end also brings what had grown
    return true;
}

// The run for which the player has paid keeps what had grown in it, also when the next one is on.
void GiftBagProgressModel::GrantPack(const Deal& deal) {
    if (!deal.isOwn || !PurchaseSuccess(deal)) OfferModel::GrantPack(deal);
}

bool GiftBagProgressModel::CanShowUI() {
    using TaskWindow = UIPopupGiftBagProgressTaskController;
    return IsOpenPrivate() && !IsBought() &&
           PopUpDaily(CanShowUICoolTimeKey, UINameConst::UIPopupGiftBagProgressTask,
                      [] { return TaskWindow::Open(GrowingGiftSource::PopUp); });
}

bool GiftBagProgressModel::CheckUnCollectTaskRewards() {
    UpdateActivityState();
    // While a late payment's pack is on the screen, the kit waits with the rest.
    return !UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIPopupReward) && ShowSettledNow();
}

void GiftBagProgressModel::DebugClear() {
    StorageDic().Clear();
    ForgetDailyPopUp(CanShowUICoolTimeKey);
    InitServerDataFinish();
}

}
