#include "game/economy/RewardExchange.h"

#include <algorithm>

#include "framework/Registry.h"
#include "sdk/storage/records/Home.h"

namespace Game {

namespace {

auto& InBag() {
    return SavedHome().bag;
}

}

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
    return hasExchanged ? AddUp(arriving) : arriving;  // what a reward has turned into may be there already
}

void LaterUse::Put(const ResData& thing) {
    InBag().Set(thing.id, InBag().Get(thing.id) + thing.count);
}

int LaterUse::TakeOut(int id) {
    const int count = InBag().Get(id);
    InBag().Remove(id);
    return count;
}

bool LaterUse::IsRefused(const ResData& thing) {
    return std::ranges::any_of(Registry<RewardExchange>::All(), [&](const RewardExchange& row) {
        return row.sparesPaid && !row.exchange(thing).empty();
    });
}

bool LaterUse::PutIfRefused(const ResData& paidFor) {
    if (!IsRefused(paidFor)) return false;
    Put(paidFor);
    return true;
}

}
