#include "game/economy/RewardExchange.h"

#include "framework/Registry.h"

namespace Game {

ResList WhatArrives(const ResList& rewards) {
    ResList arriving;
    for (const ResData& reward : rewards) {
        ResList instead;
        for (const RewardExchange& row : Registry<RewardExchange>::All())
            if (instead.empty()) instead = row.exchange(reward);
        if (instead.empty()) instead.push_back(reward);
        arriving.insert(arriving.end(), instead.begin(), instead.end());
    }
    return arriving;
}

}
