#include "game/economy/RewardBoxes.h"

#include "common/random/Choice.h"
#include "config/global/ItemTables.h"
#include "platform/core/Log.h"

namespace Game {

namespace {

ResList LimitsOf(const Config::TableItemBox* box) {
    if (!box) return {};
    size_t count = box->rewardId.size();
    if (box->underLimit.size() != count || box->maxLimit.size() != count) {
        Log::Error("随机宝箱配置有误,id={0}  {1}   {2}    {3}", box->id, count, box->underLimit.size(),
                   box->maxLimit.size());
        return {};
    }
    ResList limits;
    for (size_t i = 0; i < count; ++i) limits.push_back({box->rewardId[i], box->underLimit[i], box->maxLimit[i]});
    return limits;
}

}

ResList CommonUtils::FormatRandomBoxShowReward(const Config::TableItemBox* box) {
    ResList rewards = LimitsOf(box);
    for (ResData& reward : rewards) {
        const auto [least, most] = GetBoxRange(reward.count, reward.countMax);
        reward = {reward.id, least, most};
    }
    return rewards;
}

ResList CommonUtils::FormatRandomBoxFinalReward(const Config::TableItemBox* box) {
    ResList rewards = LimitsOf(box);
    if (!rewards.empty() && box->weighttype == 1) {
        auto drawn = static_cast<size_t>(RandomIndexByWeight(box->weight));  // none is beyond the end
        if (drawn >= rewards.size()) {
            Log::Error("随机宝箱权重配置有误,id = {0}  {1}   {2}  {3}", box->id, rewards.size(), rewards.size(),
                       rewards.size());
            return {};
        }
        rewards = {rewards[drawn]};
    }
    for (ResData& reward : rewards) reward = {reward.id, GetRandomBoxNum(reward.count, reward.countMax)};
    return rewards;
}

}
