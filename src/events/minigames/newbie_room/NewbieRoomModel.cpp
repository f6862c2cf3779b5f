#include "events/minigames/newbie_room/NewbieRoomModel.h"

#include <algorithm>
#include <limits>

#include "common/events/EventEnum.h"
#include "common/time/TimeTexts.h"
#include "config/merge/GameConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/EventSheets.h"
#include "events/minigames/newbie_room/NewbieRoomWindows.h"
#include "framework/DebugSwitches.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/rewards/CommonRewardManager.h"
#include "game/rewards/FlyObjectManager.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

Config::NewbieRoomConfigManager& Sheets() {
    return Config::NewbieRoomConfigManager::Instance();
}

void Report(Protocol::GameEventType event, int id) {
    GameBIManager::Instance().SendGameEvent(event, std::to_string(id));
}

}

NewbieRoomModel::NewbieRoomModel()
    : TimedEvent({.key = "june_room",
                  .type = NoSchedule,
                  .unlock = FuncUnlockType::NewbieRoom,
                  .loadSheets = LoadSheets<Config::NewbieRoomConfigManager>}) {
    EndTime = std::numeric_limits<int64_t>::max();  // only the player's own time ends it
}

void NewbieRoomModel::InitFirstRoom() {
    const Config::NewbieRoomConfig* first = Sheets().NewbieRoomConfigList.First();
    if (SavedHome().currentNewbieRoomId < 1 && first) SavedHome().currentNewbieRoomId = first->Id;
}

StorageNewbieRoom& NewbieRoomModel::Storage() const {
    const int id = SavedHome().currentNewbieRoomId;
    if (auto room = SavedHome().newbieRoomData.Get(id)) return *room;
    StorageNewbieRoom& room = *SavedHome().newbieRoomData.GetOrAdd(id);
    room.roomId = id;
    room.knifeCount = 1;
    return room;
}

void NewbieRoomModel::RestartRun() {
    SavedHome().newbieRoomData.Remove(SavedHome().currentNewbieRoomId);
    ForgetDailyPopUp(coolTimeKey);
}

// --- Sheets

const Config::NewbieRoomConfig* NewbieRoomModel::GetNewbieRoomConfig() {
    return Sheets().NewbieRoomConfigList.Find(SavedHome().currentNewbieRoomId);
}

const Config::NewbieRoomNode* NewbieRoomModel::GetNewbieRoomNode(int id) {
    return Sheets().NewbieRoomNodeList.Find(id);
}

const Config::NewbieRoomReawrd* NewbieRoomModel::GetNewbieRoomRewardConfig(int id) {
    return Sheets().NewbieRoomReawrdList.Find(id);
}

const Config::NewbieRoomTask* NewbieRoomModel::GetCurrentTaskConfig() const {
    const auto& tasks = Sheets().NewbieRoomTaskList;
    if (tasks.IsEmpty()) return nullptr;
    return tasks.At(std::min(static_cast<size_t>(Storage().taskIndex), tasks.Count() - 1));
}

// --- Start and end

bool NewbieRoomModel::IsOpened(bool) const {
    return IsUnlocked() && (!IsShowStart() || GetLeftTime() > 0);
}

bool NewbieRoomModel::IsOpenedHomeEntry() const {
    if (!FunctionUnlock::IsOpen(FuncUnlockType::NewbieRoomEntry)) return false;
    return IsShowStart() ? GetLeftTime() > 0 : !DebugSwitches::Instance().holdsAttic;
}

// The sheets ask before a new player has a room, so this must not make one.
bool NewbieRoomModel::HasRecordOf(std::string_view) const {
    const auto room = SavedHome().newbieRoomData.Get(SavedHome().currentNewbieRoomId);
    return room && room->isShowStart;
}

void NewbieRoomModel::RecordShowStart() {
    Storage().isShowStart = true;
}

bool NewbieRoomModel::CanShowUI() {
    if (!IsOpened() || IsShowStart() || DebugSwitches::Instance().holdsAttic || EndUnseen()) return false;
    return PopUpDaily(coolTimeKey, UINameConst::UIPopupNewbieRoomStart,
                      [] { return UIManager::Open<UIPopupNewbieRoomStartController>({.source = "2"}) != nullptr; });
}

bool NewbieRoomModel::EndUnseen() {
    if (!IsUnlocked() || IsShowStart() || GetLeftTime() > 0) return false;
    RecordShowStart();
    return true;
}

int64_t NewbieRoomModel::GetLeftTime() const {
    constexpr int64_t defaultHours = 72;
    StorageNewbieRoom& room = Storage();
    const int64_t now = Now();
    if (room.startTime == 0 || room.endTime == 0) {
        const Config::NewbieRoomConfig* config = GetNewbieRoomConfig();
        const int64_t length = (config ? int64_t{config->Duration} : defaultHours) * HourMs;
        if (!APIManager::Instance().IsTimeCertain()) return length;  // a device clock that is wrong would cut it short
        room.startTime = now;
        room.endTime = now + length;
    }
    return std::max<int64_t>(room.endTime - now, 0);
}

std::string NewbieRoomModel::GetLeftTimeString() const {
    return CommonUtils::IconTimeStr(GetLeftTime());
}

int64_t NewbieRoomModel::Deadline() const {
    return IsShowStart() ? Now() + GetLeftTime() : 0;
}

// --- Experience and saws

void NewbieRoomModel::OnProduct(const EnergyTap& tap) {
    if (IsEarningSaws()) Gain(1 << tap.doublings, tap.position, Protocol::ITEM_CHANGE_REASON_NEWBIEROOM_CUTTER_GET);
}

void NewbieRoomModel::AddExp(int count) {
    Gain(count, {}, Protocol::ITEM_CHANGE_REASON_NEWBIEBENEFITS_GET);
}

EnergyMeter NewbieRoomModel::Meter() const {
    const Config::NewbieRoomTask* task = GetCurrentTaskConfig();
    return {Storage().exp, task ? int{task->NeedCount} : 0};
}

// Earns one saw at most. What is left over counts for the next one.
void NewbieRoomModel::Gain(int exp, Vec3 from, Protocol::ItemChangeReason reason) {
    StorageNewbieRoom& room = Storage();
    const Config::NewbieRoomTask* task = GetCurrentTaskConfig();
    const bool hasEarned = Meter().Fill(exp);
    if (hasEarned) {
        room.taskIndex += 1;
        UserData::Instance().AddRes(UserData::NewbieRoomKnife, 1, {reason});
    }
    EventEnum::NEWBIE_ROOM_ADDEXP.Post();
    if (!hasEarned) return;
    FlyObjectManager::Instance().FlyCurrency({UserData::NewbieRoomKnife, 1}, from, {.time = 1, .delayTime = 0.3f},
                                             Unowned([] { EventEnum::NEWBIE_ROOM_ADDEXP.Post(); }));
    Report(Protocol::GAME_EVENT_NEWBIEROOM_TASK, task->Id);
}

// --- Pieces

const Config::NewbieRoomNode* NewbieRoomModel::GetCurrentNewbieRoomNode() const {
    const Config::NewbieRoomConfig* room = GetNewbieRoomConfig();
    if (!room || room->NodeChapter.empty()) return nullptr;
    auto next = std::ranges::find_if(room->NodeChapter, [this](int id) { return !IsOwnNode(id); });
    return GetNewbieRoomNode(next == room->NodeChapter.end() ? room->NodeChapter.back() : *next);
}

bool NewbieRoomModel::IsFinishAllNode() const {
    const Config::NewbieRoomConfig* room = GetNewbieRoomConfig();
    return !room || PlacedPieces() >= static_cast<int>(room->NodeChapter.size());
}

bool NewbieRoomModel::OpenBox() {
    const Config::NewbieRoomNode* next = GetCurrentNewbieRoomNode();
    if (!next || IsFinishAllNode() || GetOpeningBox() > 0 || GetKnifeCount() < 1) return false;
    UserData::Instance().ConsumeRes(UserData::NewbieRoomKnife, 1, {Protocol::ITEM_CHANGE_REASON_NEWBIEROOM_CUTTER_USE});
    Storage().openBox = next->Id;
    return true;
}

std::optional<PaidBox> NewbieRoomModel::BuyNode(const Config::NewbieRoomNode& node) {
    if (!IsOwnNode(node.Id)) Storage().nodesData.Add(node.Id);
    Storage().openBox = 0;
    if (IsFinishAllNode()) Storage().isGoodbyeDue = true;
    Report(Protocol::GAME_EVENT_NEWBIEROOM_FURNITURE, node.Id);
    std::optional<PaidBox> paid;
    if (const Config::NewbieRoomReawrd* box = GetCanClaim()) paid = PaidBox{box, AddBoxReward(*box)};
    StorageManager::Instance().SaveToLocal();  // a kill must not take back what the player has seen
    return paid;
}

// --- Boxes

const Config::NewbieRoomReawrd* NewbieRoomModel::GetCanClaim() const {
    const auto& boxes = Sheets().NewbieRoomReawrdList;
    auto next = std::ranges::find_if(boxes, [this](const auto& box) { return IsCanClaim(box.Id); });
    return next == boxes.end() ? nullptr : next;
}

PaidPrize NewbieRoomModel::AddBoxReward(const Config::NewbieRoomReawrd& box) {
    Storage().boxData.Add(box.Id);
    Report(Protocol::GAME_EVENT_NEWBIEROOM_REWARD, box.Id);
    ItemChangeReasonArgs reason{Protocol::ITEM_CHANGE_REASON_NEWBIEROOM_REWARD_GET};
    reason.data1 = std::to_string(box.Id);
    return {ResData::FromLists(box.RewardId, box.RewardCount), reason};
}

void NewbieRoomModel::ClaimBox(const PaidBox& paid, Callback<> action) {
    constexpr int firstBox = static_cast<int>(ShowRewardType::New1) - 1;
    Report(Protocol::GAME_EVENT_NEWBIEROOM_REWARD, paid.box->Id);
    paid.prize.Show(std::move(action), {}, static_cast<ShowRewardType>(firstBox + paid.box->Id));
}

bool NewbieRoomModel::IsCanClaim(int id) const {
    const Config::NewbieRoomReawrd* box = GetNewbieRoomRewardConfig(id);
    return box && !IsBoxClaimed(id) && PlacedPieces() >= box->NeedCount;
}

float NewbieRoomModel::GetSliderValue() const {
    constexpr float part = 1.f / Config::NewbieRoomConfigManager::Boxes;
    const int placed = PlacedPieces();
    float filled = 0;
    int before = 0;
    for (const Config::NewbieRoomReawrd& box : Sheets().NewbieRoomReawrdList) {
        if (placed < box.NeedCount)
            return filled + part * static_cast<float>(placed - before) / static_cast<float>(box.NeedCount - before);
        filled += part;
        before = box.NeedCount;
    }
    return 1;
}

// --- The attic's own small board

const Config::TableMergeLine* NewbieRoomModel::MergeLineConfig() {
    return Config::GameConfigManager::GetMergeLine(LINE_ID);
}

const Config::TableMergeItem* NewbieRoomModel::GetMergeItemConfig(int level) {
    const auto& items = Config::GameConfigManager::GetMergeInLineItems(LINE_ID);
    auto found = std::ranges::find_if(items, [level](const auto* item) { return item->level == level; });
    return found == items.end() ? nullptr : *found;
}

}
