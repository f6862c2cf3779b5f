#include "events/racing/energy/EnergyRaceConfigManager.h"

#include <algorithm>

#include "events/kit/robots/RobotRace.h"
#include "events/racing/energy/EnergyRaceSeats.h"

namespace Config {

namespace {

// The window has four bales and a podium.
bool IsWholeLadder(const std::vector<const EnergyRaceReward*>& levels) {
    return levels.size() == Game::EnergyRaceSeats::Podium && levels.back()->IsPodium() &&
           std::ranges::count_if(levels, &EnergyRaceReward::IsPodium) == 1;
}

}

std::vector<const EnergyRaceReward*> EnergyRaceConfigManager::LadderOf(int group) const {
    auto levels = EnergyRaceRewardList.Where([group](const EnergyRaceReward& level) { return level.Group == group; });
    if (levels.empty() && group != DefaultGroup) return LadderOf(DefaultGroup);
    if (levels.empty() && !EnergyRaceRewardList.IsEmpty()) return LadderOf(EnergyRaceRewardList.First()->Group);
    std::ranges::stable_sort(levels, {}, [](const EnergyRaceReward* level) { return int{level->Order}; });
    return levels;
}

Game::RobotPlan EnergyRaceConfigManager::PlanOf(const EnergyRaceReward& level, int seat) const {
    const Game::SpeedRaceRobot* robots = EnergyRaceRobotList.Find(level.Order);
    return robots ? robots->PlanOf(seat % Game::RaceRules{}.robots + 1) : Game::RobotPlan{};
}

// A ladder with a missing level is left out too.
bool EnergyRaceConfigManager::DropBadRows() {
    EnergyRaceRewardList.Keep([this](const EnergyRaceReward& level) { return IsSound(level); });
    return !EnergyRaceConfigList.IsEmpty() && EnergyRaceRewardList.Keep([this](const EnergyRaceReward& level) {
        return IsWholeLadder(LadderOf(level.Group));
    });
}

bool EnergyRaceConfigManager::IsSound(const EnergyRaceReward& level) const {
    constexpr int podiumPlaces = Game::EnergyRaceSeats::SeatNums[Game::EnergyRaceSeats::Podium];
    const Game::SpeedRaceRobot* robots = EnergyRaceRobotList.Find(level.Order);
    return robots && robots->IsSound(EnergyRaceScoreList) && level.Collect >= 1 && level.Game::RacePrizes::IsSound() &&
           (!level.IsPodium() || level.RewardRank <= podiumPlaces);
}

}
