#include "events/kit/model/Uncollected.h"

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

}
