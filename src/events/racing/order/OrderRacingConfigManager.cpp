#include "events/racing/order/OrderRacingConfigManager.h"

#include <algorithm>

#include "config/SheetRules.h"
#include "events/kit/packs/BadContents.h"
#include "game/economy/RewardExchange.h"

namespace Config {

namespace {

bool IsRoundSound(const OrderRacingReward& round) {
    constexpr int longestStage = INT32_MAX / 1000, mostPlayers = 200;
    const size_t stages = round.TimeLimit.size();
    auto isTime = [](int seconds) { return seconds > 0 && seconds <= longestStage; };
    return round.Id >= OrderRacingReward::FirstId && round.PlayerCount >= 1 && round.PlayerCount <= mostPlayers &&
           stages >= 1 && stages <= OrderRacingReward::MostStages && round.Collect.size() >= stages &&
           round.RobotWinMin.size() >= stages && round.RobotWinMax.size() >= stages && !round.RewardId.empty() &&
           std::ranges::all_of(round.TimeLimit, isTime);
}

}

Game::ResData OrderRacingReward::ShownPool() const {
    return Game::WhatArrives({Pool()}).front();
}

Game::ResData OrderRacingReward::ShareWith(int robots) const {
    Game::ResData pool = Pool();
    return {pool.id, (pool.count + robots) / (robots + 1)};
}

bool OrderRacingConfigManager::DropBadRows() {
    Mend(OrderRacingRewardList,
         [](OrderRacingReward& round) { return Game::PackRows::DropBadContents(round.RewardId, round.RewardNum); });
    return OrderRacingRewardList.Keep(IsRoundSound);
}

const OrderRacingReward* OrderRacingConfigManager::FindRound(int id) const {
    return FindNearest(OrderRacingRewardList, id);
}

}
