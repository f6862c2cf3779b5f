#include "events/melon/MelonEvent.h"

#include <algorithm>

#include "config/RewardLimit.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventIcon.h"
#include "events/melon/MelonEvents.h"
#include "framework/SceneFsm.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Producing.h"
#include "game/orders/model/OrderValue.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "platform/core/Random.h"
#include "platform/views/Views.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "services/settings/SettingManager.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/windows/UIManager.h"

namespace Game {

MelonEvent::MelonEvent(TimedEvent& event, const MelonEdition& edition)
    : EventPacks(
          event,
          {.product = edition.product, .reason = edition.packReason.reason, .mergeEvent = edition.reports.itemWon}),
      edition(edition) {}

void MelonEvent::Report(Protocol::GameEventType event, int data1, const std::string& data2) {
    GameBIManager::Instance().SendGameEvent(event, std::to_string(data1), data2);
}

void MelonEvent::OpenMainPopup() const {
    UIManager::Instance().OpenHomeWindow(edition.windows.main);
}

void MelonEvent::ForgetLessons() const {
    std::vector<int> steps;
    for (int id = edition.lessons.first; id <= edition.lessons.last; ++id) steps.push_back(id);
    EventTrials::ForgetGuideSteps(steps);
}

// --- A run

void MelonEvent::ClearAlbumAndBoards() {
    for (MergeBoardEnum board : Boards()) EventBoards::Reset(board);
    for (const TableMergeItem* item : OwnItems()) MergeManager::Instance().RemoveUnLockMergeItem(item->id);
}

void MelonEvent::AddTo(ResList& rewards, const ResData& more) {
    auto same = std::ranges::find(rewards, more.id, &ResData::id);
    if (same != rewards.end())
        same->count += more.count;
    else if (more.count > 0)
        rewards.push_back(more);
}

ResList MelonEvent::OwedAtEnd(StorageWatermelonBase& record, bool isLast) const {
    OrderedMap<int, int> owed;
    auto add = [&](int id, int count) {
        if (IsPaidAtEnd(record, id)) owed[id] += count;
    };
    for (const auto& [id, count] : record.unCollectRewards) add(id, count);
    for (const StorageList<int>* waiting : {&record.unSetRewards, &record.unSetItems})
        for (int id : *waiting) add(id, 1);

    ResList rewards;
    // The free step of a pair was paid for with the other one, so it does not end with the run.
    for (const ResData& gift : GiftIn(record))
        if (!IsForLater(gift)) AddTo(rewards, gift);
    for (const auto& [id, count] : owed) AddTo(rewards, WorthAtEnd(id, count));
    if (isLast && record.isStart)
        for (const ResData& award : AwardsDue())
            if (!IsOwnItem(award.id) || IsPaidAtEnd(record, award.id)) AddTo(rewards, award);
    return rewards;
}

ResList MelonEvent::PayWhatIsLeft(StorageWatermelonBase& record, bool isLast) {
    const ResList rewards = OwedAtEnd(record, isLast);
    if (isLast && record.isStart) NoteAwardsTaken();
    auto isPaid = [&](int id) { return IsPaidAtEnd(record, id); };
    for (const auto& [id, count] : record.unCollectRewards.Copy()) {
        if (!isPaid(id)) continue;
        record.unCollectRewards.Remove(id);
        if (!isLast) continue;
        for (MergeBoardEnum board : Boards()) EventBoards::TakeKind(board, id);
    }
    for (StorageList<int>* waiting : {&record.unSetRewards, &record.unSetItems}) waiting->RemoveAll(isPaid);
    for (const ResData& gift : TakeGift(record))
        if (IsForLater(gift)) LaterUse::Put(gift);

    GameBIManager::Instance().SendMergeEvent(rewards, edition.reports.itemWon);
    if (!rewards.empty()) record.isShowEnd = true;  // the window that shows them tells the end, too
    return rewards;
}

// Gems, energy and coins are paid as such, anything else as the item that it is.
ResData MelonEvent::WorthAtEnd(int itemId, int count) const {
    const TableMergeItem* item = RowOf(itemId);
    if (IsType(item, MergeItemType::diamonds)) return {UserData::Diamond, item->value * count};
    if (IsType(item, MergeItemType::energy)) return {UserData::Energy, item->value * count};
    if (IsType(item, MergeItemType::decoCoin)) return {UserData::Coin, item->value * count};
    return {itemId, item ? count : 0};
}

// --- Tokens

ResData MelonEvent::GetOrderRewardCardId(const StorageOrderItem& order) const {
    if (!AsEvent().IsRunning()) return {};
    int difficulty = CommonUtils::GetTaskGetDifficulty(&order);
    for (const MelonOrderReward& row : Sheets().OrderRewardList) {
        if (row.SlotId != order.slot) continue;
        auto boundsBelow = std::ranges::lower_bound(row.OrderPriceMax, difficulty) - row.OrderPriceMax.begin();
        if (boundsBelow < 1) continue;
        auto band = static_cast<size_t>(boundsBelow - 1);
        if (row.RewardCardId[band] < 1) return {};
        return {row.RewardCardId[band], row.RewardCardNumber[band]};
    }
    return {};
}

void MelonEvent::TryProductWaterMellon(const ServedOrder& served) {
    constexpr float spread = 0.2f;
    if (!IsStart()) return;
    ResData tokens = GetOrderRewardCardId(*served.order);
    if (tokens.count > 0) TakeTokens(tokens);
    Report(edition.reports.tokenWon, tokens.id);
    FlyTokens(tokens, served.BadgePosition(*edition.orderBadge), spread);
}

void MelonEvent::TakeTokens(const ResData& tokens) {
    for (int i = 0; i < std::min(tokens.count, Config::RewardLimit::MostPieces); ++i)
        Common().unSetItems.Add(tokens.id);
}

void MelonEvent::FlyTokens(const ResData& tokens, Vec3 from, float spread) {
    constexpr int mostCopies = 8;
    constexpr float rise = 0.5f, seconds = 0.8f, later = 0.1f;
    Ref<EventIcon> icon =
        ActivityDynamicEntryManager::Instance().GetDynamicEntryBehaviour<EventIcon>(edition.board.key);
    if (!icon || !icon->GetNode().IsActive()) return;
    FlyObjectManager& flights = FlyObjectManager::Instance();
    Node* token = Views::TryCreate(edition.Folder() + "FlyItem", &flights.EffectRoot());
    if (!token) return;
    FlyObjectManager::UpdateMergeItemImage(token, tokens.id);
    int copies = std::min(tokens.count, mostCopies);
    auto stray = [&] { return spread * (2 * Random::Shared().Float(0, 1) - 1); };
    for (int i = 0; i < copies; ++i) {
        int share = i + 1 < copies ? 1 : tokens.count - i;  // the last one stands for the rest
        float time = seconds + later * static_cast<float>(i);
        flying += share;
        flights.FlyObjectUpStraight(token, from + Vec3{stray(), stray(), 0}, icon->Child("Root/ItemIcon").Position(),
                                    {.showEffect = true, .flyTime = time, .uptime = rise, .controlY = 0.5f});
        After(&AsEvent(), rise + time, [this, icon, share] {
            flying -= share;
            if (!icon) return;
            icon->UpdateUI();
            if (icon->GetNode().IsActive()) FlyObjectManager::Instance().PlayArrival(&icon->GetNode());
            ShakeManager::ShakeLight();
        });
    }
    token->Destroy();
}

int MelonEvent::TokensInSight() const {
    return std::max(TokenCount() - flying, 0);
}

// --- The boards

// What a merge made lies beside it, or waits if there is no room.
void MelonEvent::PayMergeRewards(MergeBoardEnum board, int cell, const TableMergeItem& made) {
    if (!AsEvent().IsRunning()) return;
    if (IsMergeReported(made.level)) Report(edition.reports.merged, made.level);
    const MelonMergeRewardConfig* row = Sheets().MergeRewardOf(made);
    if (!row) return;
    for (const ResData& reward : ResData::FromLists(row->RewardId, row->RewardNum)) {
        if (UserData::IsResource(reward.id)) {
            Report(edition.reports.prizeWon, reward.id, std::to_string(reward.count));
            UserData::Instance().AddRes(reward, edition.event.endReason);
            continue;
        }
        for (int i = 0; i < reward.count; ++i) {
            BoardRules::ProductOrQueue(board, cell, reward.id);
            Report(edition.reports.prizeWon, reward.id, "1");
            ReportPieces({{reward.id, 1}});
        }
    }
}

// What play brings is no change of what the player owns, as a purchase is.
void MelonEvent::ReportPieces(const ResList& won) const {
    for (const ResData& reward : won)
        for (int i = 0; i < reward.count && !UserData::IsResource(reward.id); ++i)
            GameBIManager::Instance().SendMergeEvent({.MergeEventType = edition.reports.itemWon, .itemAId = reward.id});
}

PaidPrize MelonEvent::PayForNewKind(const ResList& rewards) {
    for (const ResData& reward : rewards) Report(edition.reports.prizeWon, reward.id, std::to_string(reward.count));
    ReportPieces(rewards);
    return PaidPrize(rewards, edition.event.endReason,
                     Unowned([this](const ResData& reward) { return PutIntoBasket(reward); }), TitleKey());
}

const TableMergeItem* MelonEvent::GetMergeItemConfig(int level) const {
    std::vector<int> lines = AlbumLines();
    if (lines.empty()) return nullptr;
    for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(lines.front()))
        if (item->level == level) return item;
    return nullptr;
}

bool MelonEvent::BringsPrize(int level) const {
    const TableMergeItem* item = GetMergeItemConfig(level);
    const MelonFirstTimeRewardConfig* row = item ? Sheets().FirstPrizeOf(*item) : nullptr;
    return row && !row->RewardId.empty();
}

bool MelonEvent::CanDeleteItem(int itemId) const {
    return std::ranges::any_of(Sheets().DeleItemList, [&](const auto& row) { return row.ItemId == itemId; });
}

bool MelonEvent::DeleteItem(int cell, int itemId) {
    if (!CanDeleteItem(itemId) || !EventBoards::Discard(BoardInUse(), cell, itemId)) return false;
    CountOwed();
    return true;
}

// Until a run that has ended is settled, a moment later, the player can still use what lies there.
void MelonEvent::CountOwed() {
    if (!AsEvent().IsInitFromServer()) return;
    StorageDictionary<int, int>& owed = Common().unCollectRewards;
    OrderedMap<int, int> counts;
    for (MergeBoardEnum board : Boards())
        for (const auto& [id, count] : EventBoards::Count(board)) {
            if (!IsFound(id) && IsOwnItem(id)) NoteFound(id);  // came out of a crate
            if (IsOwed(id)) counts[id] += count;
        }
    for (const auto& [id, count] : owed.Copy())
        if (!counts.Has(id)) owed.Remove(id);
    for (const auto& [id, count] : counts) owed.Set(id, count);
}

// --- The album

bool MelonEvent::IsOwnItem(int itemId) const {
    const TableMergeItem* item = RowOf(itemId);
    return item && std::ranges::count(AlbumLines(), int{item->in_line}) > 0;
}

std::vector<const TableMergeItem*> MelonEvent::OwnItems() const {
    std::vector<const TableMergeItem*> items;
    for (int line : AlbumLines())
        for (const TableMergeItem* item : Config::GameConfigManager::GetMergeInLineItems(line)) items.push_back(item);
    return items;
}

bool MelonEvent::IsFound(int itemId) const {
    return MergeManager::Instance().IsUnLockMergeItem(itemId);
}

bool MelonEvent::IsAwardTaken(int itemId) const {
    return HasNotedAward(itemId) || GetUnlockMergeItemRewardNum(itemId).count < 1;
}

bool MelonEvent::HasNotedAward(int itemId) const {
    return MergeManager::Instance().IsItemGetGalleryAwards(itemId);
}

void MelonEvent::NoteFound(int itemId) {
    MergeManager::Instance().AddUnlockMergeItem(itemId);
}

void MelonEvent::NoteAwardTaken(int itemId) {
    MergeManager::Instance().RecordItemGalleryAwards(itemId);
}

MelonEvent::Finds MelonEvent::GetIllustratedProgress() const {
    Finds finds;
    for (const TableMergeItem* item : OwnItems()) {
        bool isMade = IsFound(item->id), isTaken = IsAwardTaken(item->id);
        ++finds.all;
        finds.made += isMade;
        finds.taken += isMade && isTaken;
        finds.isAwardDue |= isMade && !isTaken;
    }
    return finds;
}

ResData MelonEvent::GetUnlockMergeItemRewardNum(int itemId) const {
    const MelonFirstTimeRewardConfig* row = Sheets().FirstTimeRewardList.Find(itemId);
    return row ? ResData{row->UnlockRewardId, row->UnlockRewardNum} : ResData{};
}

bool MelonEvent::ClaimAlbumAward(int itemId) {
    ResData award = GetUnlockMergeItemRewardNum(itemId);
    if (!IsFound(itemId) || IsAwardTaken(itemId)) return false;
    NoteAwardTaken(itemId);
    UserData::Reason reason(edition.albumReason);
    if (reason.data1.empty()) reason.data1 = std::to_string(itemId);
    if (!PutIntoBasket(award)) UserData::Instance().AddRes(award.id, award.count, reason);
    EventEnum::SUMMER_WATERMELON_ILLUSTRATED_UPDATE.Post(-1, nullptr);
    return true;
}

ResList MelonEvent::AwardsDue() const {
    ResList due;
    for (const TableMergeItem* item : OwnItems())
        if (IsFound(item->id) && !IsAwardTaken(item->id)) AddTo(due, GetUnlockMergeItemRewardNum(item->id));
    return due;
}

void MelonEvent::NoteAwardsTaken() {
    for (const TableMergeItem* item : OwnItems())
        if (IsFound(item->id) && !IsAwardTaken(item->id)) NoteAwardTaken(item->id);
}

// --- Pop-ups

bool MelonEvent::CanShowStartView() {
    bool isAtHome = SceneFsm::Current() == StatusType::Home || SceneFsm::Current() == StatusType::BackHome;
    return AsEvent().IsRunning() && isAtHome && !GuideSubSystem::Instance().IsShowingGuide() &&
           PopUpOnce(Common().isStart, edition.windows.start);
}

}
