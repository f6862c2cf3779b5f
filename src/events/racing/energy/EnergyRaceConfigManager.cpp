#include "events/racing/energy/EnergyRaceConfigManager.h"

#include <algorithm>
#include <utility>

#include "events/kit/model/SheetRows.h"
#include "events/kit/robots/RobotRace.h"
#include "events/racing/energy/EnergyRaceSeats.h"

namespace Config {

namespace {

// The window has four bales and a podium.
constexpr int levelsOfLadder = Game::EnergyRaceSeats::Podium;
constexpr int podiumPlaces = Game::EnergyRaceSeats::SeatNums[Game::EnergyRaceSeats::Podium];

}

std::vector<const EnergyRaceReward*> EnergyRaceConfigManager::LadderOf(int group) const {
    return Game::RowsOfGroup(EnergyRaceRewardList, &EnergyRaceReward::Group, {group, DefaultGroup});
}

Game::RobotPlan EnergyRaceConfigManager::PlanOf(const EnergyRaceReward& level, int seat) const {
    return EnergyRaceRobotList.Find(level.Order)->PlanOf(seat % Game::RaceRules{}.robots + 1);
}

void EnergyRaceConfigManager::Check(Game::SheetCheck& check) {
    check.HasRows(EnergyRaceConfigList);
    check.Each(EnergyRaceConfigList, &EnergyRaceConfig::Coefficient, "1 to 1000",
               [](float coefficient) { return coefficient >= 1 && coefficient <= 1000; });
    check.Rising(EnergyRaceRewardList, &EnergyRaceReward::Order, &EnergyRaceReward::Group);
    Game::CheckRaces(check, EnergyRaceRewardList);
    check.Each(EnergyRaceRewardList, &EnergyRaceReward::Group, "a group with a whole ladder",
               [this](int group) { return IsWholeLadder(group); });
    Game::CheckRobots(check, EnergyRaceRobotList, EnergyRaceScoreList);
    check.Names(EnergyRaceRewardList, &EnergyRaceReward::Order, EnergyRaceRobotList);
}

bool EnergyRaceConfigManager::IsWholeLadder(int group) const {
    const std::vector<const EnergyRaceReward*> levels = LadderOf(group);
    return levels.size() == levelsOfLadder && levels.back()->IsPodium() && levels.back()->RewardRank <= podiumPlaces &&
           std::ranges::count_if(levels, &EnergyRaceReward::IsPodium) == 1;
}

}
