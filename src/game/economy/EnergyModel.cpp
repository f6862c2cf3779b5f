#include "game/economy/EnergyModel.h"

#include <algorithm>

#include "common/events/EventEnum.h"
#include "common/time/GiftTimer.h"
#include "config/global/GlobalConfigManager.h"
#include "framework/Registry.h"
#include "framework/Singleton.h"
#include "game/economy/UserData.h"
#include "liveops/groups/ADConstDefine.h"
#include "liveops/groups/AdConfigHandle.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

namespace Game {
namespace {

using Config::GlobalConfigManager;

constexpr int usualCap = 100, battlePassCap = 150;
constexpr int usualPeriod = 90;  // seconds
constexpr int refillsPerReport = 10;

struct UnlimitedEnergyTimer : Singleton<UnlimitedEnergyTimer> {
    GiftTimer timer{"UnlimitedEnergyLeft"};
};

int64_t RefillPeriod() {
    const int seconds = GlobalConfigManager::GetNumValue("EnergyRefillTime");
    return (seconds > 0 ? seconds : usualPeriod) * int64_t{1000};
}

void Report(int64_t amount, const ItemChangeReasonArgs& reason) {
    GameBIManager::Instance().SendItemChangeEvent(UserData::Energy, amount, EnergyModel::Instance().EnergyNumber(),
                                                  reason);
}

}

int EnergyModel::MaxEnergyNum() {
    if (*maxEnergyNum < 1) {
        *maxEnergyNum = GlobalConfigManager::GetNumValue("MaxUserEnergy");
        if (*maxEnergyNum < 1) *maxEnergyNum = usualCap;
        if (GlobalConfigManager::GetNumValue("EnergyRefillTime") < 1)
            Log::Warning("[tables] EnergyRefillTime is not above 0; energy comes every {0} seconds", usualPeriod);
    }
    const bool isRaised = std::ranges::any_of(Registry<BattlePassState>::All(),
                                              [](const BattlePassState& pass) { return pass.isBought(); });
    return isRaised ? std::max(battlePassCap, *maxEnergyNum) : *maxEnergyNum;
}

int EnergyModel::EnergyNumber() const {
    return SavedHome().energy;
}

bool EnergyModel::SetEnergy(int num) {
    if (num < 0) return false;
    bool wasFull = IsEnergyFull();
    int before = EnergyNumber();
    SavedHome().energy = num;
    if (wasFull && !IsEnergyFull()) SavedHome().lastAddEnergyTime = Clock::DeviceMs();
    EventEnum::EnergyChanged.Post(IsEnergyUnlimited(), num, num - before);
    return true;
}

void EnergyModel::SetEnergyFull() {
    if (!IsEnergyFull()) SetEnergy(MaxEnergyNum());
}

bool EnergyModel::AddEnergy(int addNum, const ItemChangeReasonArgs& reason) {
    if (addNum < 1) return false;
    AutoAddEnergy();  // The time away counts first: what is paid at a start lies above the cap if the bar is full.
    Raise(addNum);
    Report(addNum, reason);
    return true;
}

void EnergyModel::Raise(int num) {
    SetEnergy(ToWhole(double(EnergyNumber()) + num));
    EventEnum::AddRes.Post(UserData::Energy, num);
}

bool EnergyModel::CostEnergy(int costNum, const ItemChangeReasonArgs& reason) {
    if (costNum < 1) return false;
    if (IsEnergyUnlimited()) return true;
    if (EnergyNumber() < costNum) return false;
    SetEnergy(EnergyNumber() - costNum);

    // Every second spend reports both.
    StorageHome& home = SavedHome();
    bool reports = home.biUseBuildingEnergyCount > 0;
    home.biUseBuildingEnergyCount += costNum;
    if (reports) {
        Report(-home.biUseBuildingEnergyCount, reason);
        home.biUseBuildingEnergyCount = 0;
    }

    EventEnum::ConsumeRes.Post(UserData::Energy, costNum);
    UserData::CountAsTask(UserData::Energy, costNum);
    return true;
}

int64_t EnergyModel::LeftAutoAddEnergyTime() const {
    return std::max<int64_t>(0, SavedHome().lastAddEnergyTime + RefillPeriod() - Clock::DeviceMs());
}

int64_t EnergyModel::MilisecondsBeforeEnergyFull() {
    const int64_t missing = MaxEnergyNum() - EnergyNumber();
    if (missing < 1) return 0;
    // The time away may not have been counted yet.
    return std::max<int64_t>(0, SavedHome().lastAddEnergyTime + missing * RefillPeriod() - Clock::DeviceMs());
}

int64_t EnergyModel::EnergyUnlimitedLeftTime() const {
    return UnlimitedEnergyTimer::Instance().timer.TimeLeft(SavedHome().unlimitEnergyEndUTCTimeInSeconds * 1000,
                                                           Clock::DeviceMs());
}

int EnergyModel::GerRvEnergy() {
    const auto bonus = AdConfigHandle::Instance().GetBonus(ADConstDefine::RV_GET_ENERGY);
    return !bonus.empty() && bonus.front().id == UserData::Energy ? bonus.front().count : 0;
}

int64_t EnergyModel::EnergyUnlimitedLeftShowTime() const {
    return std::max<int64_t>(0, EnergyUnlimitedLeftTime() - *unlimitedDelayShowTime);
}

void EnergyModel::AddEnergyUnlimitedTime(int64_t milliseconds, const ItemChangeReasonArgs& reason) {
    SetEnergyUnlimitedTimeDirectly(EnergyUnlimitedLeftTime() + milliseconds);
    GameBIManager::Instance().SendItemChangeEvent(UserData::Energy, milliseconds, EnergyUnlimitedLeftTime(), reason);
}

void EnergyModel::SetEnergyUnlimitedTimeDirectly(int64_t milliseconds) {
    if (milliseconds >= 0) SavedHome().unlimitEnergyEndUTCTimeInSeconds = (Clock::DeviceMs() + milliseconds) / 1000;
}

void EnergyModel::OnFrame() {
    if (*maxEnergyNum < 1) return;  // the tables may not be there yet
    AutoAddEnergy();
    if (IsEnergyUnlimited() == isEnergyUnlimitedState) return;
    isEnergyUnlimitedState = !isEnergyUnlimitedState;
    EventEnum::EnergyChanged.Post(isEnergyUnlimitedState, EnergyNumber(), 0);
}

void EnergyModel::AutoAddEnergy() {
    StorageHome& home = SavedHome();
    int64_t missing = MaxEnergyNum() - EnergyNumber();
    if (missing < 1) return;
    int64_t now = Clock::DeviceMs(), period = RefillPeriod();
    // The first refill begins, or the clock was ahead and has been put right.
    if (home.lastAddEnergyTime < 1 || home.lastAddEnergyTime > now) home.lastAddEnergyTime = now;
    int64_t steps = (now - home.lastAddEnergyTime) / period;
    if (steps < 1) return;

    const int64_t add = std::min(missing, steps * GlobalConfigManager::GetNumValue("EnergyRefillAmount"));
    // The part of a period that has already passed counts for the next refill.
    home.lastAddEnergyTime = add < missing ? home.lastAddEnergyTime + steps * period : now;
    if (add < 1) return;

    Raise(static_cast<int>(add));
    home.biAutoEnergyCount += add;
    home.biAutoEnergyStep += 1;
    if (home.biAutoEnergyStep < refillsPerReport) return;
    Report(home.biAutoEnergyCount, Protocol::ITEM_CHANGE_REASON_TIME_ENERGY);
    home.biAutoEnergyStep = 0;
    home.biAutoEnergyCount = 0;
}

}

template class Framework::Manager<Game::EnergyModel>;
