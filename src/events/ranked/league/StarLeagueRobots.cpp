#include "events/ranked/league/StarLeagueRobots.h"

#include <algorithm>

#include "common/random/Choice.h"
#include "events/kit/robots/HeadPool.h"
#include "events/kit/robots/NamePool.h"
#include "events/ranked/league/RecoverCoinConfigManager.h"
#include "game/economy/UserData.h"
#include "platform/core/Random.h"
#include "sdk/api/APIManager.h"

namespace Game::StarLeagueRobots {

namespace {

const Config::RecoverCoinConfigManager& Sheets() {
    return Config::RecoverCoinConfigManager::Instance();
}

int DrawStep() {
    constexpr int usual = 7;
    std::vector<int> weights;
    for (const auto& row : Sheets().RobotStepList) weights.push_back(row.Weight);
    const int index = ExtendMethods::GetRandomWithPower(weights);
    return index < 0 ? usual : int{Sheets().RobotStepList[static_cast<size_t>(index)].MinStarUpdateInterval};
}

// The first robots are the strongest.
int StarsOfWeek(const Config::RecoverCoinRobotGrowSpeedConfig& row, int robot) {
    const Config::Ints &counts = row.Weight, &least = row.GrowSpeedMin, &most = row.GrowSpeedMax;
    int before = 0;
    for (size_t group = 0; group < std::min({counts.size(), least.size(), most.size()}); ++group)
        if (robot < (before += counts[group])) return Random::Shared().Int(least[group], most[group]);
    return 0;
}

}

void Fill(StorageRecoverCoinWeek& week) {
    const int coins = UserData::Instance().GetRes(UserData::Coin);
    const auto rows = Sheets().RobotGrowSpeedList.Where(
        [coins](const auto& row) { return coins >= row.CoinMin && coins <= row.CoinMax; });
    if (rows.empty()) return;
    week.robotIndex = rows.front()->Id;

    NamePool names(Sheets().RobotNameList);
    HeadPool heads{RaceHost::Quill};
    for (int i = 0; i + 1 < week.maxPlayerCount && !names.IsEmpty(); ++i) {
        auto robot = std::make_shared<StorageRecoverCoinRobot>();
        robot->id = i + 1;
        robot->maxStarCount = StarsOfWeek(*rows.front(), i);
        robot->avatarIconId = heads.Draw();
        robot->playerName = HeadPool::NameOf(robot->avatarIconId, names.Draw());
        robot->nextUpdateInterval = DrawStep();
        week.robotList.Add(robot);
    }
}

std::vector<CommonLeaderBoardPlayer::Card> Advance(StorageRecoverCoinWeek& week) {
    constexpr double wholeWeek = 7.0 * 24 * 3'600'000;
    constexpr int mostSteps = 5;  // a robot that was not seen for longer jumps to its place
    const int64_t now = std::clamp<int64_t>(APIManager::Now(), week.startTime, std::max(week.startTime, week.endTime));
    const double progress = static_cast<double>(now - week.startTime) / wholeWeek;

    std::vector<CommonLeaderBoardPlayer::Card> cards;
    for (const auto& robot : week.robotList) {
        const std::string name = HeadPool::ShownName(robot->playerName);
        const int target = static_cast<int>(progress * robot->maxStarCount);
        auto isDue = [&] { return target >= robot->lastUpdateStarCount + robot->nextUpdateInterval; };
        for (int step = 0; step < mostSteps && isDue(); ++step) {
            robot->lastUpdateStarCount += robot->nextUpdateInterval;
            robot->nextUpdateInterval = DrawStep();
        }
        if (isDue()) robot->lastUpdateStarCount = target;
        cards.push_back({.StarCount = robot->lastUpdateStarCount,
                         .StarUpdateTime = ~uint64_t{0},  // behind people with as many stars
                         .PlayerId = static_cast<uint64_t>(robot->id),
                         .PlayerName = name,
                         .AvatarIconId = robot->avatarIconId,
                         .AvatarIconFrameId = 1,
                         .ViewState = AvatarViewState{robot->avatarIconId, 1, name, false}});
    }
    return cards;
}

}
