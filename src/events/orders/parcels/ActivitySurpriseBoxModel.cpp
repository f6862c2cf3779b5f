#include "events/orders/parcels/ActivitySurpriseBoxModel.h"

#include "events/kit/model/EventPopUps.h"
#include "events/orders/SurpriseBoxEvents.h"
#include "events/orders/parcels/SurpriseBoxSheets.h"
#include "events/orders/parcels/UIPopupSurpriseBoxStartController.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/MergeManager.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"
#include "ui/windows/UIManager.h"

namespace Game {

namespace {

const Config::SurpriseBoxConfigManager& Sheets() {
    return Config::SurpriseBoxConfigManager::Instance();
}

const Config::ActivitySurpriseBoxSetting& Setting() {
    return Sheets().ActivitySurpriseBoxSettingList[0];
}

}

ActivitySurpriseBoxModel::ActivitySurpriseBoxModel()
    : EventModel({.key = "stray_parcels",
                  .type = "OPS_EVENT_TYPE_SURPRISE_BOX",
                  .unlock = FuncUnlockType::SurpriseBox,
                  .loadSheets = LoadSheets<Config::SurpriseBoxConfigManager>},
                 &StorageHome::activitySurpriseBox) {}

// --- The parcel

void ActivitySurpriseBoxModel::FollowSheets() {
    if (!IsHandedOut()) Storage().mergeId = Setting().MergeId;
    EventEnum::SURPRISE_REFRESH.Post();  // the orders may bring other boxes
}

bool ActivitySurpriseBoxModel::CanShowJoinView() {
    return IsRunning() && PopUpOnce(Storage().isPopupActivity, [this] {
               if (!UIManager::Open<UIPopupSurpriseBoxStartController>({.parcel = Storage().mergeId})) return false;
               HandOut();
               return true;
           });
}

void ActivitySurpriseBoxModel::HandOut() {
    StorageSurpriseBox& record = Storage();
    record.isPopupActivity = true;
    record.joinLevel = ExperenceModel::Instance().GetLevel();
    SetJoinBagEndTime(Setting().InTemporaryBagTime);
    AddToQueue();
    GameBIManager& analytics = GameBIManager::Instance();
    analytics.SendGameEvent(Protocol::GAME_EVENT_SURPRISEBOX_GET, std::to_string(record.mergeId), "0");
    analytics.SendMergeEvent(
        {.MergeEventType = Protocol::MERGE_CHANGE_REASON_SURPRISEBOX_GET, .itemAId = record.mergeId, .isChange = true});
}

void ActivitySurpriseBoxModel::AddToQueue() {
    MergeManager& merge = MergeManager::Instance();
    MergeItemPtr parcel = merge.GetEmptyItem();
    parcel->id = Storage().mergeId;
    parcel->state = MergeItemStatus::open;
    parcel->userInfo = Storage().activityId;  // so that the run finds it again
    merge.AddRewardItem(parcel, MergeBoardEnum::Main);
}

void ActivitySurpriseBoxModel::SetJoinBagEndTime(int64_t minutes) {
    Storage().joinBagEndTime = Now() + minutes * MinuteMs;  // or to the run's end, which the server may put off
}

int ActivitySurpriseBoxModel::OpenMinutes() const {
    return Setting().ActivityTime;
}

bool ActivitySurpriseBoxModel::JoinActivity() {
    if (!CanJoin()) return false;
    StartDeadline(OpenMinutes());
    Storage().isJoinActivity = true;
    return true;
}

int64_t ActivitySurpriseBoxModel::Deadline() const {
    return Storage().isJoinActivity ? JoinEndTime() : Storage().joinBagEndTime;
}

// An unopened parcel leaves with its run. The record then names none.
ResList ActivitySurpriseBoxModel::Settle(StorageSurpriseBox& record) {
    if (record.mergeId != 0 &&
        MergeManager::Instance().RemoveMergeItem(record.mergeId, record.activityId, MergeBoardEnum::Main))
        record.mergeId = 0;
    return {};
}

// The server may prolong the run, and the parcel comes back.
void ActivitySurpriseBoxModel::OnPhaseBegins(EventPhase phase) {
    if (phase != EventPhase::Running || !IsHandedOut() || Storage().isJoinActivity || Storage().mergeId != 0) return;
    Storage().mergeId = Setting().MergeId;
    AddToQueue();
}

// --- The boxes

int ActivitySurpriseBoxModel::GetItemBoxId(SlotType slot) const {
    const auto* row = Sheets().ActivitySurpriseBoxSlotList.Find(static_cast<int>(slot));
    if (!row) return NoBox;
    return Storage().joinLevel < Setting().RewardLevel ? row->ItemBoxId : row->ItemBoxId2;
}

std::optional<Config::TableItemBox> ActivitySurpriseBoxModel::FindBox(int id) const {
    const auto* row = Sheets().ActivitySurpriseBoxRewardList.Find(id);
    if (!row) return std::nullopt;
    Config::TableItemBox box;
    box.id = row->Id;
    box.rewardId = row->RewardId;
    box.underLimit = row->UnderLimit;
    box.maxLimit = row->MaxLimit;
    box.weighttype = row->Weighttype;
    box.weight = row->Weight;
    return box;
}

std::string ActivitySurpriseBoxModel::SpriteOfBox(int id) const {
    const auto* row = Sheets().ActivitySurpriseBoxRewardList.Find(id);
    return row ? std::string(row->Image) : "";
}

}
