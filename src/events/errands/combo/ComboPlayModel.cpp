#include "events/errands/combo/ComboPlayModel.h"

#include <algorithm>
#include <cmath>
#include <string>

#include "events/errands/ErrandEvents.h"
#include "events/errands/combo/ComboManager.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/model/SheetRows.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/model/MergeEvent.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/rules/Producing.h"
#include "game/orders/strip/OrderDelivery.h"
#include "liveops/groups/AdTables.h"
#include "platform/core/Number.h"
#include "platform/time/Durations.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

namespace {

const Config::ComboPlayConfigManager& Sheets() {
    return Config::ComboPlayConfigManager::Instance();
}

const Config::ComboPlayGlobal& Rules() {
    return Sheets().ComboPlayGlobalList[0];
}

const ItemChangeReasonArgs paidByJig{Protocol::ITEM_CHANGE_REASON_COMBO_GET};

// The first line follows the last one.
const ComboPlayModel::StageRow* StageFrom(int id, const std::vector<const ComboPlayModel::StageRow*>& stages) {
    auto found = std::ranges::find_if(stages, [id](const auto* stage) { return stage->Id >= id; });
    if (found != stages.end()) return *found;
    return stages.empty() ? nullptr : stages.front();
}

}

ComboPlayModel::ComboPlayModel()
    : EventModel({.key = "combo",
                  .type = "OPS_EVENT_TYPE_COMBO_PLAY",
                  .unlock = FuncUnlockType::ComboPlay,
                  .loadSheets = LoadSheets<Config::ComboPlayConfigManager>,
                  .endReason = paidByJig,
                  .group = &Ad::Common::ComboPlayGroup},
                 &StorageHome::comboPlay) {}

// --- Joining

void ComboPlayModel::Join() {
    StorageComboPlay& record = Storage();
    record.isJoin = true;
    record.groupId = PlayerGroup();
    record.stage = 1;
    StartDeadline(Rules().OpenTime);
    EventEnum::COMBO_PLAY_INIT.Post();
}

bool ComboPlayModel::CanShowJoin() {
    if (!IsRunning() || Storage().isJoin || PhaseTimeLeft() <= Rules().OpenTime * MinuteMs) return false;
    if (!PopUpOnce(Storage().isJoin, UINameConst::UIPopupComboPlayStart)) return false;
    Join();
    return true;
}

bool ComboPlayModel::CanShowJoinEnd() {
    return Storage().isJoin && HasEnded() && PopUpOnce(Storage().isShowEnd, UINameConst::UIPopupComboPlayEnd);
}

// --- The lines of the tune

std::vector<const ComboPlayModel::StageRow*> ComboPlayModel::StagesOf(const StorageComboPlay& record) {
    return RowsOfGroup(Sheets().ComboPlayStageList, &StageRow::GroupId, {record.groupId});
}

const ComboPlayModel::StageRow* ComboPlayModel::CurStageConfig() const {
    return StageFrom(Storage().stage, CurGroupList());
}

const ComboPlayModel::StageRow* ComboPlayModel::GetNextConfig(const StageRow& stage) const {
    return StageFrom(stage.Id + 1, CurGroupList());
}

const ComboPlayModel::StageRow* ComboPlayModel::DoubleStage() const {
    for (const StageRow* stage : CurGroupList())
        if (stage->RewardId == StageRow::DoubleProduction) return stage;
    return nullptr;
}

int64_t ComboPlayModel::GetDoubleTime() const {
    if (!CanShowMerge()) return 0;
    return std::max<int64_t>(std::min<int64_t>(Storage().doubleEndTime, Storage().joinEndTime) - Now(), 0);
}

float ComboPlayModel::GetDoubleProgress() const {
    const StageRow* stage = DoubleStage();
    return stage ? static_cast<float>(GetDoubleTime()) / static_cast<float>(stage->RewardNum * MinuteMs) : 0;
}

// --- Merges

void ComboPlayModel::AddScore(int cell, Vec3 position) {
    if (!CanShowMerge()) return;
    ComboManager& combo = ComboManager::Instance();
    combo.AddCombo();
    if (Storage().comboMax < combo.Count()) {
        Storage().comboMax = combo.Count();
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COMBO_TIMES, std::to_string(combo.Count()));
    }
    float points = std::ceil(combo.GetCurScoreMultiples() * static_cast<float>(Rules().BaseScore));
    AddPoints(ToWhole(points), cell, position);
}

void ComboPlayModel::AddPoints(int points, int cell, Vec3 position) {
    if (!CanShowMerge() || points < 1) return;
    Storage().scoreNum += points;
    FillStages();
    gained.Raise({cell, points, position, PayStages()});
}

// The last stages repeat. Points that fill more of them at once than anybody can come from a slip in a number.
void ComboPlayModel::FillStages() {
    constexpr int mostAtOnce = 100;
    StorageComboPlay& record = Storage();
    int filled = 0;
    for (const StageRow* stage = CurStageConfig(); stage && record.scoreNum >= stage->ScoreNum;) {
        if (++filled > mostAtOnce) {
            record.scoreNum = 0;
            break;
        }
        record.completeList.Add(stage->Id);
        record.scoreNum -= stage->ScoreNum;
        stage = GetNextConfig(*stage);
        record.stage = stage->Id;
    }
}

// Marks what is filled but not paid as paid.
std::vector<const ComboPlayModel::StageRow*> ComboPlayModel::TakeUnpaid(StorageComboPlay& record) const {
    std::vector<const StageRow*> unpaid;
    const std::vector<const StageRow*> stages = StagesOf(record);
    for (size_t i = record.rewardList.Count(); i < record.completeList.Count(); ++i) {
        const int id = record.completeList[i];
        record.rewardList.Add(id);
        if (const StageRow* stage = StageFrom(id, stages)) unpaid.push_back(stage);
        GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_COMBO_REWARD,
                                                std::to_string(std::ranges::count(record.rewardList, id)),
                                                std::to_string(id), std::to_string(record.groupId));
    }
    return unpaid;
}

std::vector<ComboPlayModel::FilledStage> ComboPlayModel::PayStages() {
    std::vector<FilledStage> paid;
    for (const StageRow* stage : TakeUnpaid(Storage())) {
        paid.push_back({stage, {}});
        if (stage->RewardId == StageRow::DoubleProduction) {
            Storage().doubleEndTime = Now() + stage->RewardNum * MinuteMs;
            MergeEvent::MERGE_BORAD_REFRESH_COMBO_DOUBLE.Post();
            EventEnum::COMBO_PLAY_DOUBLE_PRODUCT.Post();
            continue;
        }
        const ResList rewards{{stage->RewardId, stage->RewardNum}};
        paid.back().prize.emplace(rewards, paidByJig);
        GameBIManager::Instance().SendMergeEvent(rewards, Protocol::MERGE_CHANGE_REASON_COMBO_GET);
    }
    return paid;
}

// A save from elsewhere may hold lines that were filled but never paid.
void ComboPlayModel::OnScheduled() {
    if (CanShowMerge()) PayStages();
}

ResList ComboPlayModel::Settle(StorageComboPlay& record) {
    ResList owed;
    for (const StageRow* stage : TakeUnpaid(record))
        if (stage->RewardId != StageRow::DoubleProduction) owed.push_back({stage->RewardId, stage->RewardNum});
    return owed;
}

// --- Double production

void ComboPlayModel::TryProduct(const EnergyTap& tap) {
    constexpr auto board = MergeBoardEnum::Main;
    if (tap.board != board || tap.outputId < 0 || !IsDoubleProductTime()) return;
    const TableMergeItem* row = RowOf(tap.outputId);
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_SUMMER_GETMELON, "0",
                                            std::to_string(row ? int{row->level} : 0));
    MergeManager& merge = MergeManager::Instance();
    if (int free = merge.FindEmptyGrid(tap.cell, board); free >= 0) {
        BoardRules::ProductOneItem(board, tap.cell, free, tap.outputId, RefreshItemSource::product,
                                   MergeItemStatus::open);
        return;
    }
    merge.AddRewardItem(tap.outputId, board);
    OrderDelivery::FlyRewardAnim({tap.outputId, 1}, tap.position);
}

}
