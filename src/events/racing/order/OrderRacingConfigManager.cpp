#include "events/racing/order/OrderRacingConfigManager.h"

#include <algorithm>

#include "game/economy/RewardExchange.h"

namespace Config {

Game::ResData OrderRacingReward::ShownPool() const {
    return Game::WhatArrives({Pool()}).front();
}

Game::ResData OrderRacingReward::ShareWith(int robots) const {
    Game::ResData pool = Pool();
    return {pool.id, (pool.count + robots) / (robots + 1)};
}

void OrderRacingConfigManager::Check(Game::SheetCheck& check) {
    using Round = OrderRacingReward;
    constexpr int longestStage = INT32_MAX / 1000, mostPlayers = 200;
    check.HasRows(OrderRacingGlobalList);
    check.Counted(OrderRacingRewardList, &Round::Order, &Round::GroupId, &Round::Stage);
    check.AboveZero(OrderRacingRewardList, &Round::Id);
    check.HasRow(OrderRacingRewardList, Round::FirstId);
    check.Each(OrderRacingRewardList, &Round::PlayerCount, "1 to 200",
               [](int players) { return players >= 1 && players <= mostPlayers; });
    check.Entries(OrderRacingRewardList, &Round::TimeLimit, 1, Round::MostStages);
    check.Each(OrderRacingRewardList, &Round::TimeLimit, "a time for each stone", [](const Ints& times) {
        return std::ranges::all_of(times, [](int seconds) { return seconds > 0 && seconds <= longestStage; });
    });
    for (auto list : {&Round::Collect, &Round::RobotWinMin, &Round::RobotWinMax})
        check.Each(OrderRacingRewardList, list, "an entry for each stone",
                   [list](const Round& round) { return (round.*list).size() >= round.TimeLimit.size(); });
    check.Goods(OrderRacingRewardList, &Round::RewardId, &Round::RewardNum);
}

}
