#include "game/economy/RewardExchange.h"

#include <algorithm>

#include "framework/Registry.h"

namespace Game {

namespace {

// What a reward has turned into may be there already.
ResList AddUp(const ResList& rewards) {
    ResList sums;
    for (const ResData& reward : rewards) {
        auto same = std::ranges::find(sums, reward.id, &ResData::id);
        if (same == sums.end()) {
            sums.push_back(reward);
            continue;
        }
        same->count += reward.count;
        if (same->countMax != 0) same->countMax += reward.countMax;
    }
    return sums;
}

}

ResList WhatArrives(const ResList& rewards) {
    ResList arriving;
    bool hasExchanged = false;
    for (const ResData& reward : rewards) {
        ResList instead;
        for (const RewardExchange& row : Registry<RewardExchange>::All())
            if (instead.empty()) instead = row.exchange(reward);
        hasExchanged = hasExchanged || !instead.empty();
        if (instead.empty()) instead.push_back(reward);
        arriving.insert(arriving.end(), instead.begin(), instead.end());
    }
    return hasExchanged ? AddUp(arriving) : arriving;
}

}
