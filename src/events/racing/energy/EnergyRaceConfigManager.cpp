#include "events/racing/energy/EnergyRaceConfigManager.h"

#include <algorithm>
#include <set>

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

bool EnergyRaceConfigManager::IsSound() const {
    std::set<int> groups;
    for (const EnergyRaceReward& level : EnergyRaceRewardList) groups.insert(level.Group);
    return !EnergyRaceConfigList.IsEmpty() && !groups.empty() &&
           std::ranges::all_of(groups, [this](int group) { return IsWholeLadder(LadderOf(group)); }) &&
           std::ranges::all_of(EnergyRaceRewardList, [this](const EnergyRaceReward& level) { return IsSound(level); });
}

bool EnergyRaceConfigManager::IsSound(const EnergyRaceReward& level) const {
    constexpr int podiumPlaces = Game::EnergyRaceSeats::SeatNums[Game::EnergyRaceSeats::Podium];
    const Game::SpeedRaceRobot* robots = EnergyRaceRobotList.Find(level.Order);
    return robots && robots->IsSound(EnergyRaceScoreList) && level.Collect >= 1 && level.Game::RacePrizes::IsSound() &&
           (!level.IsPodium() || level.RewardRank <= podiumPlaces);
}

}
