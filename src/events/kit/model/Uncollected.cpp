#include "events/kit/model/Uncollected.h"

#include <algorithm>

namespace Game::Uncollected {

void Add(Rewards& waiting, const ResList& earned) {
    for (const ResData& reward : earned) waiting.Set(reward.id, waiting.Get(reward.id) + reward.count);
}

void Remove(Rewards& waiting, const ResList& collected) {
    for (const ResData& reward : collected) {
        int left = waiting.Get(reward.id) - reward.count;
        if (left > 0)
            waiting.Set(reward.id, left);
        else
            waiting.Remove(reward.id);
    }
}

ResList TakeAll(Rewards& waiting) {
    ResList rewards;
    for (const auto& [id, count] : waiting) rewards.push_back({id, count});
    waiting.Clear();
    return rewards;
}

void Follow(Rewards& waiting, const std::vector<int>& ids, const std::map<int, ResList>& prizes) {
    std::map<int, int> promised;
    bool isOneGone = false;
    for (int id : ids) {
        auto prize = prizes.find(id);
        isOneGone |= prize == prizes.end();
        if (prize != prizes.end())
            for (const ResData& reward : prize->second) promised[reward.id] += reward.count;
    }
    if (!isOneGone) waiting.Clear();
    for (const auto& [id, count] : promised) waiting.Set(id, std::max(waiting.Get(id), count));
}

}
