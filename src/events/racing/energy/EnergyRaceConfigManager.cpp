#include "events/racing/energy/EnergyRaceConfigManager.h"

#include <algorithm>
#include <utility>

#include "events/kit/robots/RobotRace.h"
#include "events/racing/energy/EnergyRaceSeats.h"

namespace Config {

namespace {

// The window has four bales and a podium.
constexpr int levelsOfLadder = Game::EnergyRaceSeats::Podium;
constexpr int podiumPlaces = Game::EnergyRaceSeats::SeatNums[Game::EnergyRaceSeats::Podium];

// The last level is the podium, and only that one. If it was an ordinary level, all places win what the first does.
bool MendLevel(EnergyRaceReward& level) {
    const bool isLast = level.Order == levelsOfLadder;
    if (level.IsPodium() == isLast && (!isLast || level.RewardRank <= podiumPlaces)) return false;
    level.RewardType = isLast ? EnergyRaceReward::PodiumType : EnergyRaceReward::OrdinaryType;
    if (!isLast) return true;
    level.RewardRank = std::min<int>(level.RewardRank, podiumPlaces);
    for (auto [ids, counts] :
         {std::pair{&level.RewardType2, &level.RewardNumber2}, std::pair{&level.RewardType3, &level.RewardNumber3}})
        if (ids->empty()) {
            *ids = level.RewardType1;
            *counts = level.RewardNumber1;
        }
    return true;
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
    const Game::SpeedRaceRobot* robots = FindNearest(EnergyRaceRobotList, level.Order);
    return robots ? robots->PlanOf(seat % Game::RaceRules{}.robots + 1) : Game::RobotPlan{};
}

// Where a ladder lacks a level, another one stands in.
bool EnergyRaceConfigManager::DropBadRows() {
    const bool hasRobots = Game::DropBadRobots(EnergyRaceRobotList, EnergyRaceScoreList);
    Game::DropBadRaces(EnergyRaceRewardList);
    auto isOfWholeLadder = [this](const EnergyRaceReward& level) { return IsWholeLadder(level.Group); };
    if (!std::ranges::all_of(EnergyRaceRewardList, isOfWholeLadder)) {
        FillGaps(EnergyRaceRewardList, levelsOfLadder, &EnergyRaceReward::Order, &EnergyRaceReward::Group);
        Mend(EnergyRaceRewardList, MendLevel);
    }
    return hasRobots && !EnergyRaceRewardList.IsEmpty();
}

bool EnergyRaceConfigManager::IsWholeLadder(int group) const {
    const std::vector<const EnergyRaceReward*> levels = LadderOf(group);
    return levels.size() == levelsOfLadder && levels.back()->IsPodium() && levels.back()->RewardRank <= podiumPlaces &&
           std::ranges::count_if(levels, &EnergyRaceReward::IsPodium) == 1;
}

}
