// Teaches the simple player Stargazers' League: it joins each week, and knows that orders then pay stars.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/kit/views/EventSkins.h"
#include "events/ranked/league/RecoverCoinModel.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "sdk/storage/records/Order.h"

namespace Game {

namespace {

ResList CoinsThatBecomeStars(const StorageOrderItem& order) {
    if (!League().IsStart()) return {};
    ResList missing;
    for (auto [ids, counts] :
         {std::pair(&order.rewardIds, &order.rewardNums), {&order.extraRewardIds, &order.extraRewardNums}})
        for (const ResData& reward : ResData::FromLists(ids->Copy(), counts->Copy()))
            if (reward.id == UserData::Coin) missing.push_back({reward.id, -reward.count});
    return missing;
}

bool JoinLeague(SimplePlayer& player) {
    return !League().IsStart() &&
           player.TakeUp("joined the league", EventSkins::PathOf(UINameConst::UIRecoverCoinStart, League().SkinName()));
}

}

void AddStarLeagueHabits(Feature& feature) {
    feature.Add(OrderPay{CoinsThatBecomeStars});
    feature.Add(PlayerDuty{"league weeks joined", JoinLeague});
}

}
