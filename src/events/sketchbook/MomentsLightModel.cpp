#include "events/sketchbook/MomentsLightModel.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "config/global/ShopTables.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/packs/PackRows.h"
#include "events/sketchbook/SketchbookPopups.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/core/Log.h"
#include "platform/time/Durations.h"
#include "sdk/api/ServerDay.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "services/localization/TimeWords.h"

namespace Game {

namespace {

constexpr Protocol::MergeEventType itemWon = Protocol::MERGE_CHANGE_REASON_MOMENTSLIGHT_REWARD;

void Announce(int before, int now) {
    EventEnum::MomentsLightBrushChanged.Raise(before, now);
}

}

MomentsLightModel::MomentsLightModel()
    : EventModel({.key = "sketchbook",
                  .type = "OPS_EVENT_TYPE_MOMENTS_LIGHT",
                  .unlock = FuncUnlockType::MomentsLight,
                  .loadSheets = LoadSheets<MomentsLightConfigManager>,
                  .endReason = {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_EXCHANGE}},
                 &StorageHome::momentsLight),
      EventPacks(*this, {.product = eProductType::MomentsLightsBundle,
                         .reason = Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_PEN_GET,
                         .mergeEvent = itemWon}) {}

// --- A run

// The first brush is free. Those that came before there was any run wait for this one.
void MomentsLightModel::ClearForNewRun(StorageMomentsLight& record) {
    const int early = record.activityId.Get().empty() ? record.brush : 0;
    StorageBase::Clear(record);
    record.brush = 1 + early;
}

void MomentsLightModel::OnSheets() {
    pictures.clear();
    for (const MomentsLightPic& pic : Sheets().MomentsLightPicList) pictures.push_back(&pic);
}

void MomentsLightModel::FollowSheets() {
    if (Storage().refreshTime == 0 || Sheets().MomentsLightDailyItemList.IsEmpty()) return;
    FillDailyItems();
}

void MomentsLightModel::OnScheduled() {
    UnlockPicInPlay();
    FinishPaintedPics();
}

void MomentsLightModel::OnPhaseBegins(EventPhase phase) {
    if (phase != EventPhase::Running) return;
    Storage().picStatusDic.GetOrAdd(pictures.front()->Id);  // tells Settle that the player has met the run
    if (IsAllPicsCompleted()) return;
    if (const int bought = LaterUse::TakeOut(UserData::Brush)) AddBrush(bought);
}

// Brushes may also come after the end, as a gift. The next look at the schedule swaps them, too. The free brush of a
// run that was never open to the player is not worth a window.
ResList MomentsLightModel::Settle(StorageMomentsLight& record) {
    const bool isFromUnknownRun = record.brush == 1 && record.taskIndex == 0 && record.picStatusDic.IsEmpty();
    if (record.brush < 1 || isFromUnknownRun) return {};
    ResData worth = GetMomentsLightExchangeResConfig();
    worth.count *= record.brush;
    record.brush = 0;
    return worth.count > 0 ? ResList{worth} : ResList();
}

ResData MomentsLightModel::GetMomentsLightExchangeResConfig() const {
    const MomentsLightConfig* rules = Sheets().MomentsLightConfigList.First();
    return rules ? ResData{rules->ExchangeItem, rules->ExchangeCount} : ResData{UserData::Energy, 20};
}

void MomentsLightModel::ShowSettled(const ResList& rewards) {
    if (rewards.size() != 1 || !IsOnDevice(UINameConst::UIPopupMomentsLightFail))
        return EventModel::ShowSettled(rewards);
    UIManager::Open<UIPopupMomentsLightFailController>({.paid = rewards.front()});
}

// --- Brushes

int MomentsLightModel::GetAllBrushes() const {
    return GetBrush() + SavedHome().bag.Get(UserData::Brush);
}

void MomentsLightModel::AddBrush(int delta) {
    StorageMomentsLight& record = Storage();
    int before = record.brush;
    record.brush = std::max(0, before + delta);
    Announce(before, record.brush);
}

void MomentsLightModel::BagSpareBrushes() {
    StorageMomentsLight& record = Storage();
    if (record.spareBrush > 0) LaterUse::Put({UserData::Brush, record.spareBrush});
    record.spareBrush = 0;
}

void MomentsLightModel::OnProduct(const EnergyTap& tap) {
    if (!IsRunning() || IsAllPicsCompleted()) return;
    StorageMomentsLight& record = Storage();
    const MomentsLightTask& task = GetCurrentTaskConfig();
    if (!Meter().Fill(tap)) return Announce(record.brush, record.brush);
    ++record.taskIndex;
    const ResData gain{UserData::Brush, 1};
    UserData::Instance().AddRes(gain, {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_PEN_GET});
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_NEWBIEROOM_TASK, std::to_string(task.Id));
    FlyObjectManager::Instance().FlyCurrency(gain, tap.position, {.time = 1});
}

const MomentsLightTask& MomentsLightModel::GetCurrentTaskConfig() const {
    const auto& tasks = Sheets().MomentsLightTaskList;
    return tasks[std::min(static_cast<size_t>(Storage().taskIndex), tasks.Count() - 1)];
}

EnergyMeter MomentsLightModel::Meter() const {
    return {Storage().exp, GetCurrentTaskConfig().NeedCount};
}

// --- Pictures

const MomentsLightPic* MomentsLightModel::FindPic(int picId) const {
    return Sheets().MomentsLightPicList.Find(picId);
}

// A run's sheets may change under it. What has been paid stays finished.
int MomentsLightModel::StepsOf(int picId) const {
    const MomentsLightPic* pic = FindPic(picId);
    const auto state = Storage().picStatusDic.Get(picId);
    if (!pic || !state) return 0;
    return state->prize == Paid ? int{pic->Step} : std::min<int>(state->step, pic->Step);
}

MomentsLightModel::MomentsLightPicStatus MomentsLightModel::GetPicStatus(int picId) const {
    using enum MomentsLightPicStatus;
    const MomentsLightPic* pic = FindPic(picId);
    const auto state = Storage().picStatusDic.Get(picId);
    if (!pic || (pic != pictures.front() && !(state && state->isUnlock))) return Locked;
    int steps = StepsOf(picId);
    if (steps >= pic->Step) return Completed;
    return steps < 1 ? Unlocked : Drawing;
}

const MomentsLightPic* MomentsLightModel::PicInPlay() const {
    auto found = std::ranges::find_if(pictures, [this](const MomentsLightPic* pic) {
        return GetPicStatus(pic->Id) != MomentsLightPicStatus::Completed;
    });
    return found == pictures.end() ? nullptr : *found;
}

bool MomentsLightModel::IsOpeningUnseen(int picId) const {
    const auto state = Storage().picStatusDic.Get(picId);
    return state && state->isUnlock && !state->isPlayUnlockAni;
}

std::optional<BrushStroke> MomentsLightModel::Paint(int picId) {
    using enum MomentsLightPicStatus;
    MomentsLightPicStatus status = GetPicStatus(picId);
    if (!IsRunning() || GetBrush() < 1 || status == Locked || status == Completed) return std::nullopt;
    const MomentsLightPic& pic = *FindPic(picId);
    StorageMomentsLightPic& state = *Storage().picStatusDic.GetOrAdd(picId);
    BrushStroke stroke{.step = state.step};
    ++state.step;
    stroke.isLast = state.step >= pic.Step;
    UserData::Instance().ConsumeRes(UserData::Brush, 1, {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_PEN_UES});
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_MOMENTSLIGHT_COMPLETE, std::to_string(picId),
                                            std::to_string(state.step));
    state.prize = ToCome;
    if (stroke.isLast) stroke.prize = FinishPic(pic);
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return stroke;
}

// A run's sheets may change under it. A new first picture locks the old one, which may be painted already.
void MomentsLightModel::UnlockPicInPlay() {
    for (const MomentsLightPic* pic = PicInPlay(); pic && GetPicStatus(pic->Id) == MomentsLightPicStatus::Locked;
         pic = PicInPlay())
        Storage().picStatusDic.GetOrAdd(pic->Id)->isUnlock = true;
}

std::optional<PaidPrize> MomentsLightModel::FinishPic(const MomentsLightPic& pic) {
    Storage().picStatusDic.GetOrAdd(pic.Id)->prize = Paid;
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_MOMENTSLIGHT_REWARD, std::to_string(pic.Id));
    UnlockPicInPlay();
    const ResList rewards = pic.Prize();
    if (rewards.empty()) return {};
    analytics.SendMergeEvent(rewards, itemWon);
    return PaidPrize(rewards, {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_REWARD});
}

// New sheets may ask for fewer steps than are painted already.
void MomentsLightModel::FinishPaintedPics() {
    if (!IsRunning()) return;
    for (const MomentsLightPic* pic : pictures) {
        const auto state = Storage().picStatusDic.Get(pic->Id);
        if (!state || state->prize != ToCome || state->step < pic->Step) continue;
        if (const std::optional<PaidPrize> prize = FinishPic(*pic)) prize->ShowLater();
    }
}

// --- The shop

const StorageList<StorageStoreItem>& MomentsLightModel::GetMomentsLightDailyItems() {
    StorageMomentsLight& record = Storage();
    record.refreshTime = ServerDay::TimeOfToday(record.refreshTime * SecondMs) / SecondMs;
    if (record.refreshTime != 0) return record.dailyItems;
    record.refreshTime = Now() / SecondMs;
    if (Sheets().MomentsLightDailyItemList.IsEmpty()) {
        Log::Error("MomentsLight商店刷新失败-----------");
        return record.dailyItems;
    }
    record.dailyItems.Clear();
    FillDailyItems();
    return record.dailyItems;
}

// What the player has had of an item today stays taken. The list may offer the same thing twice, in other numbers.
void MomentsLightModel::FillDailyItems() {
    auto& items = Storage().dailyItems;
    auto before = items.Copy();
    items.Clear();
    for (const MomentsLightDailyItem& row : Sheets().MomentsLightDailyItemList) {
        auto item = std::make_shared<StorageStoreItem>();
        item->itemId = row.ItemID;
        item->itemCount = row.ItemCount;
        item->price = row.Price;
        item->priceType = row.BuyType;
        item->canBuyCount = row.BuyLimit;
        const auto old = std::ranges::find_if(before, [&row](const auto& offer) {
            return offer->itemId == row.ItemID && offer->priceType == row.BuyType;
        });
        if (old != before.end()) {
            item->buyCount = (*old)->buyCount.Get();
            before.erase(old);
        }
        items.Add(std::move(item));
    }
}

std::string MomentsLightModel::GetRefreshText() const {
    return TimeUtils::GetTimeString(static_cast<int>(ServerDay::TimeLeft() / SecondMs));
}

bool MomentsLightModel::IsDailyShopHaveFreeItem() {
    if (!IsRunning() || IsAllPicsCompleted()) return false;  // nobody needs brushes after the last picture
    return std::ranges::any_of(GetMomentsLightDailyItems(), [](const auto& item) {
        return item->priceType == MomentsLightDailyItem::Free && item->buyCount < item->canBuyCount;
    });
}

bool MomentsLightModel::BuyDailyItem(size_t place) {
    const auto& items = GetMomentsLightDailyItems();
    if (!IsRunning() || place >= items.Count()) return false;
    StorageStoreItem& item = *items[place];
    if (item.buyCount >= item.canBuyCount || item.priceType == MomentsLightDailyItem::Video) return false;
    if (item.priceType == MomentsLightDailyItem::Free) {
        GiveDailyItem(item, "free");
        return true;
    }
    const ResData price{UserData::Diamond, item.price};
    if (!UserData::Instance().CanAfford(price)) return false;
    UserData::Instance().ConsumeRes(price, {Protocol::ITEM_CHANGE_REASON_MOMENTSLIGHT_PEN_GET});
    GiveDailyItem(item, "diamond");
    return true;
}

void MomentsLightModel::GiveDailyItem(StorageStoreItem& item, const char* paidWith) {
    ++item.buyCount;
    Give({{item.itemId, item.itemCount}}, {.data1 = paidWith});
    Announce(GetBrush(), GetBrush());
}

int MomentsLightModel::BundlesLeft(const MomentsLightBundleItem& bundle) const {
    return std::max(0, bundle.LimitCount - Storage().bundleBuyDic.Get(bundle.Id));
}

std::vector<Deal> MomentsLightModel::Packs() const {
    using Bundle = MomentsLightBundleItem;
    return PackRows::All(Sheets().MomentsLightBundleItemList, &Bundle::ShopItemId, &Bundle::BundleItemList,
                         &Bundle::BundleItemCountList);
}

bool MomentsLightModel::PurchaseSuccess(const Deal& deal) {
    auto& bought = Storage().bundleBuyDic;
    bought.Set(deal.pack, bought.Get(deal.pack) + 1);
    GrantPack(deal);
    return true;
}

// Brushes for which the payment comes when there is nothing left to paint wait for the next run.
void MomentsLightModel::GrantPack(const Deal& deal) {
    auto keepBrushes = [isOver = !IsRunning() || IsAllPicsCompleted()](const ResData& good) {
        if (!isOver || good.id != UserData::Brush) return false;
        LaterUse::Put(good);
        return true;
    };
    GiveOrKeep(deal.goods, Unowned(keepBrushes), {.data1 = "bundle" + std::to_string(deal.pack)});
    Announce(GetBrush(), GetBrush());
}

}
