#include "events/errands/strong_tea/EightFoldEnergyModel.h"

#include <cstdint>

#include "events/errands/strong_tea/EightFoldEnergyConfigManager.h"
#include "events/kit/model/EventPopUps.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {

EightFoldEnergyModel::EightFoldEnergyModel()
    : EventModel({.key = "strong_tea",
                  .type = "OPS_EVENT_TYPE_EIGHT_FOLD_ENERGY",
                  .unlock = std::nullopt,  // the level stands in the sheet
                  .loadSheets = LoadSheets<Config::EightFoldEnergyConfigManager>},
                 &StorageHome::eightFoldEnergy) {}

// --- Who is offered it

const Config::EightFoldEnergyConfig* EightFoldEnergyModel::GetEightFoldEnergyConfig() const {
    const auto& rows = Config::EightFoldEnergyConfigManager::Instance().EightFoldEnergyConfigList;
    for (const Config::EightFoldEnergyConfig& row : rows)
        if (row.GroupId == Storage().groupId) return &row;
    return rows.First();
}

bool EightFoldEnergyModel::IsUnlock8Multiply() const {
    const Config::EightFoldEnergyConfig* row = GetEightFoldEnergyConfig();
    if (!row) return false;
    int level = ExperenceModel::Instance().GetLevel();
    if (level >= row->NormalLevel) return true;
    auto paidCents = static_cast<int64_t>(SavedCommon().revenueUSDCents.Get());
    return paidCents > row->QuotaNumber * int64_t{100} && level >= row->ChargeLevel;
}

bool EightFoldEnergyModel::CanShowX8() const {
    return IsOpened() && EnergyModel::Instance().EnergyNumber() >= GetEightFoldEnergyConfig()->NeedEnergy;
}

// --- The run

bool EightFoldEnergyModel::CanShowJoinPanel() {
    if (!CanShowX8() || !PopUpOnce(Storage().isStart, UINameConst::UIPopupEnergyTorrentMainX8)) return false;
    StartX8();
    return true;
}

void EightFoldEnergyModel::StartX8() {
    Storage().isStart = true;
    EnergyTorrentModel::Instance().SetX8EndTime(static_cast<int64_t>(EndTime));
}

void EightFoldEnergyModel::InitGroup() {
    if (Storage().isInitGroup) return;
    if (const Ad::Common* segment = AdConfigHandle::Instance().GetCommon())
        Storage().groupId = segment->EnergyRaceGroup;
    Storage().isInitGroup = true;
}

void EightFoldEnergyModel::OnScheduled() {
    InitGroup();
    if (Storage().isStart && !HasEnded()) StartX8();  // the server may have moved the end
}

// A run that is stopped early takes the multiplier's countdown with it. The order strip then steps down to four.
ResList EightFoldEnergyModel::Settle(StorageEightFoldEnergy& record) {
    EnergyTorrentModel& multiplier = EnergyTorrentModel::Instance();
    if (record.isStart && multiplier.GetLeftTime() > 0) multiplier.SetX8EndTime(APIManager::Now());
    return {};
}

void EightFoldEnergyModel::DebugClear() {
    RestartRun();
    EnergyTorrentModel::Instance().SetX8EndTime(0);
}

}
