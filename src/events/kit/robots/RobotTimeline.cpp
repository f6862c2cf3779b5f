#include "events/kit/robots/RobotTimeline.h"

#include <algorithm>
#include <utility>

#include "common/random/Choice.h"
#include "events/kit/model/SheetCheck.h"
#include "platform/core/Log.h"
#include "sdk/storage/records/Races.h"

namespace Game::RobotTimeline {

namespace {

// Bounds both the bursts and the steps of one draw, so that no sheet can hang the game or flood the save.
constexpr int mostDraws = 5000;

bool IsRange(const Config::Ints& range) {
    return range.size() >= 2 && range[0] >= 0 && range[0] <= range[1];
}

bool IsWhole(const RobotScoreGroup& group) {
    return IsRange(group.AddRange) && IsRange(group.TimeRange) &&
           SheetCheck::AreWeights(group.CoutWeight, group.CoutRange.size());
}

bool CanGain(const RobotScoreGroup& group) {
    if (group.AddRange[0] < 1 && group.AddRange[1] < 2) return false;
    for (size_t i = 0; i < group.CoutRange.size(); ++i)
        if (group.CoutRange[i] > 0 && group.CoutWeight[i] > 0) return true;
    return false;
}

int DrawFrom(const Config::Ints& choices, const Config::Ints& weights) {
    return choices[static_cast<size_t>(IListExtensions::RandomIndexByWeight(weights))];
}

int DrawWithin(const Config::Ints& range) {
    return Random::Shared().Int(range[0], range[1]);
}

}

bool IsSound(const RobotPlan& plan, const RobotScoreGroups& groups) {
    if (!SheetCheck::AreWeights(plan.weights, plan.groupIds.size())) return false;
    bool canGain = false;
    for (size_t i = 0; i < plan.groupIds.size(); ++i) {
        const RobotScoreGroup* group = groups.Find(plan.groupIds[i]);
        if (!group || !IsWhole(*group)) return false;
        canGain |= plan.weights[i] > 0 && CanGain(*group);
    }
    return canGain;
}

void CalRobotScoreChange(int64_t beginTime, int targetScore, StorageRacer& robot, const RobotPlan& plan,
                         const RobotScoreGroups& groups) {
    int64_t time = beginTime, score = robot.curScore;
    for (const auto& [planned, reached] : robot.addScoreList) {
        time = std::max(time, static_cast<int64_t>(planned));
        score = std::max<int64_t>(score, reached);
    }
    if (score >= targetScore) return;
    if (!IsSound(plan, groups)) return Log::Error("the robot in seat {0} has no plan that works", robot.seat.Get());
    bool isOpening = score == 0;
    int steps = 0;
    for (int burst = 0; burst < mostDraws; ++burst) {
        const RobotScoreGroup& group = *groups.Find(
            std::exchange(isOpening, false) ? plan.groupIds.front() : DrawFrom(plan.groupIds, plan.weights));
        for (int left = DrawFrom(group.CoutRange, group.CoutWeight); left > 0; --left) {
            score += DrawWithin(group.AddRange);
            time += int64_t{DrawWithin(group.TimeRange)} * 1000;
            robot.addScoreList.Set(static_cast<uint64_t>(time), static_cast<int>(std::min<int64_t>(score, INT32_MAX)));
            if (score >= targetScore || ++steps == mostDraws) return;
        }
    }
}

bool Replay(StorageRacer& robot, uint64_t now) {
    bool hasGained = false;
    for (const auto& [time, score] : robot.addScoreList) {
        if (time > now) break;
        if (score <= robot.curScore) continue;
        robot.lastScore = robot.curScore;
        robot.curScore = score;
        robot.curRefreshTime = time;
        hasGained = true;
    }
    return hasGained;
}

}
