#include "game/economy/EnergyTorrentModel.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "game/economy/EnergyTorrentWindows.h"
#include "game/economy/ExperenceModel.h"
#include "game/merge/model/MergeEvent.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Shop.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {
namespace {

bool IsReached(const char* level, const char* quota, const char* chargeLevel) {
    using Config::GlobalConfigManager;
    int playerLevel = ExperenceModel::Instance().GetLevel();
    if (playerLevel >= GlobalConfigManager::GetNumValue(level)) return true;
    auto paidCents = static_cast<int64_t>(SavedCommon().revenueUSDCents.Get());
    return paidCents > GlobalConfigManager::GetNumValue(quota) * int64_t{100} &&
           playerLevel >= GlobalConfigManager::GetNumValue(chargeLevel);
}

}

void EnergyTorrentModel::OnCreate() {
    EventEnum::GuideFinish.Listen({this, [this](const Config::TableGuide& step) {
                                       const bool goesOn = step.targetType == int(GuideTargetType::EnergyTorrent2);
                                       if (*inLesson == 0 || goesOn) return;
                                       *inLesson = 0;
                                       MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Post();
                                   }});
}

StorageEnergyTorrent& EnergyTorrentModel::Saved() {
    return *SavedHome().energyTorrent;
}

int EnergyTorrentModel::OwnMultiply() {
    const auto& saved = Saved();
    if (saved.multiply != 0) return saved.multiply;
    return saved.isOpen ? 2 : 1;
}

bool EnergyTorrentModel::IsUnlock() const {
    return IsReached("energy_frenzy_level", "energy_frenzy_quota", "energy_frenzy_charge_level");
}
bool EnergyTorrentModel::IsUnlock4Multiply() const {
    return IsReached("energy_4frenzy_level", "energy_4frenzy_quota", "energy_4frenzy_charge_level");
}

void EnergyTorrentModel::Set(int multiply) {
    const bool isTried = multiply > 1 && std::ranges::any_of(lessons, [](GuideTargetType lesson) {
                             return GuideSubSystem::Instance().IsTargetTypeGuide(lesson);
                         });
    Saved().multiply = isTried ? OwnMultiply() : multiply;
    *inLesson = isTried ? multiply : 0;
    MergeEvent::MERGE_BORAD_REFRESH_ENERGY_TORREND.Post();
}

void EnergyTorrentModel::SetMultiply() {
    int now = GetMultiply();
    if (now == 8) GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_ENERGY_FRENZYX8_OPEN);
    Set(now == 1 ? 2 : now == 2 ? 4 : 1);
}

void EnergyTorrentModel::SetOpenState() {
    auto& saved = Saved();
    bool on = !IsOpen();
    if (on) saved.isOpened = true;
    Set(on ? 2 : 1);
    saved.isOpen = !saved.isOpen;
    GameBIManager::Instance().SendGameEvent(saved.isOpen ? Protocol::GAME_EVENT_ENERGY_ON
                                                         : Protocol::GAME_EVENT_ENERGY_OFF);
}

void EnergyTorrentModel::SetCloseStateX8() {
    Saved().isOpened = false;
    Set(1);
}

// Whoever plays with another factor, or with none, keeps it.
void EnergyTorrentModel::ReSeStateX8() {
    if (GetMultiply() != 8) return;
    Saved().isOpened = false;
    Set(4);
}

void EnergyTorrentModel::SetX8EndTime(int64_t time) {
    Saved().maxStartTime = time;
}
bool EnergyTorrentModel::HasX8EndTime() const {
    return Saved().maxStartTime > 0;
}
int64_t EnergyTorrentModel::GetLeftTime() const {
    return Saved().maxStartTime - APIManager::Now();
}

void EnergyTorrentModel::RecordShowStart() {
    Saved().isShowStart = true;
}
bool EnergyTorrentModel::IsShowStart() const {
    return Saved().isShowStart;
}

bool EnergyTorrentModel::CanShowUI() {
    if (IsShowStart() || !IsUnlock()) return false;
    UIManager::Open<UIPopupEnergyTorrentStartController>();
    return true;
}

}

template class Framework::Manager<Game::EnergyTorrentModel>;
