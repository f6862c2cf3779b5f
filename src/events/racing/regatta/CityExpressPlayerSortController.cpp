#include "events/racing/regatta/CityExpressPlayerSortController.h"

#include <algorithm>
#include <cmath>

#include "events/racing/regatta/CityExpressConfigManager.h"

namespace Game {

namespace {

constexpr float minute = 60'000;
constexpr uint64_t never = UINT64_MAX;

bool IsTiedToThePlayer(const StorageCityExpressRobot& robot) {
    return Config::CityExpressRobotType(robot.robotType.Get()) == Config::CityExpressRobotType::Limit;
}

}

int CityExpressPlayerSortController::ScoreAfter(float minutes, const StorageCityExpressRobot& robot) const {
    float score = std::floor(minutes * robot.scoreGrowSpeed);
    if (IsTiedToThePlayer(robot))
        score = std::min(score, std::floor(robot.scoreLimit * static_cast<float>(round.score)));
    return score < static_cast<float>(round.maxScore) ? static_cast<int>(score) : round.maxScore.Get();
}

uint64_t CityExpressPlayerSortController::ReachedTime(const StorageCityExpressRobot& robot) const {
    if (robot.score < round.maxScore || IsTiedToThePlayer(robot) || robot.scoreGrowSpeed <= 0) return never;
    const float needed = static_cast<float>(round.maxScore) / robot.scoreGrowSpeed * minute;
    return static_cast<uint64_t>(round.startTime) + static_cast<uint64_t>(needed);
}

void CityExpressPlayerSortController::UpdateAll(int64_t serverTime) const {
    if (!round.isStart) return;
    const int64_t now = std::clamp<int64_t>(serverTime, round.startTime, std::max(round.startTime, round.endTime));
    const float minutes = static_cast<float>(now - round.startTime) / minute;
    for (const auto& robot : round.robotList) {
        const int score = ScoreAfter(minutes, *robot);
        if (score >= round.maxScore || score - robot->score > robot->addScoreMinInterval)
            robot->score = std::max(score, robot->score.Get());
    }
}

std::vector<CityExpressPlayerSortController::Boat> CityExpressPlayerSortController::Players() const {
    std::vector<Boat> boats{{.score = round.score, .reachedTime = round.scoreUpdateTime}};
    for (const auto& robot : round.robotList)
        boats.push_back({.seat = static_cast<int>(boats.size()) - 1,
                         .score = std::min(robot->score.Get(), round.maxScore.Get()),
                         .reachedTime = ReachedTime(*robot)});
    std::ranges::stable_sort(boats, [](const Boat& a, const Boat& b) {
        return a.score != b.score ? a.score > b.score : a.reachedTime < b.reachedTime;
    });
    return boats;
}

int CityExpressPlayerSortController::MyRank() const {
    if (round.rank > 0) return round.rank;
    const std::vector<Boat> boats = Players();
    return static_cast<int>(std::ranges::find_if(boats, &Boat::IsMe) - boats.begin()) + 1;
}

}
