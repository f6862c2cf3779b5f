#include "events/kit/robots/RobotRace.h"

#include <algorithm>
#include <cstdint>

#include "config/global/GlobalConfigManager.h"
#include "sdk/api/APIManager.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

void RobotRace::InitRacingPlayer(const RobotScoreGroups& groups, const std::function<RobotPlan(int)>& planOfSeat) {
    playerList.Clear();
    for (int seat = 0; seat <= RobotCount; ++seat) {
        auto racer = std::make_shared<StorageCommonRacingPlayer>();
        racer->seat = seat;
        racer->lastShowRank = seat;
        racer->isMe = seat == 0;
        if (racer->isMe) {
            AvatarViewState me = HeadIconUtils::GetMyViewState();
            racer->playerName = me.UserName;
            racer->playerHead = me.HeadIconId;
        } else {
            racer->playerName = Config::GlobalConfigManager::GeRandomRobotName();
            racer->playerHead = HeadIconUtils::GetRandomHead();
            RobotTimeline::CalRobotScoreChange(joinTime, rules.target, *racer, planOfSeat(seat), groups);
        }
        playerList.Add(std::move(racer));
    }
    doneList.Clear();
    isDone = false;
}

RaceChange RobotRace::CheckRobotScoreUpdate() {
    RaceChange change;
    uint64_t now = APIManager::Instance().GetServerTime();
    for (const Racer& racer : playerList) {
        if (isDone) break;
        if (racer->isMe || !RobotTimeline::Replay(*racer, now)) continue;
        change.racers.push_back(racer);
        change.hasEnded = CalRacingEnd();
    }
    if (!change.racers.empty()) SortRank();
    return change;
}

RaceChange RobotRace::AddMyScore(int score) {
    Racer me = Me();
    if (!me) return {};
    return SetScore(me, me->curScore, static_cast<int>(std::min<int64_t>(int64_t{score} + me->curScore, INT32_MAX)));
}

RaceChange RobotRace::SetRobotScore(const Racer& robot, int score) {
    return robot && !robot->isMe ? SetScore(robot, score, score) : RaceChange{};
}

RaceChange RobotRace::SetScore(const Racer& racer, int lastScore, int score) {
    if (isDone) return {};
    racer->lastScore = lastScore;
    racer->curScore = score;
    racer->curRefreshTime = APIManager::Instance().GetServerTime();
    RaceChange change{.racers = {racer}, .hasEnded = CalRacingEnd()};
    SortRank();
    return change;
}

bool RobotRace::CalRacingEnd() {
    if (isDone) return false;
    for (const Racer& racer : playerList) {
        if (racer->isDone || racer->curScore < rules.target || doneList.Contains(racer->seat)) continue;
        racer->isDone = true;
        doneList.Add(racer->seat);
        if (racer->isMe || static_cast<int>(doneList.Count()) >= rules.finishers) {
            isDone = true;
            DropTimelines();
            return true;
        }
    }
    return false;
}

void RobotRace::SortRank() {
    playerList.Sort([tie = rules.tie](const Racer& a, const Racer& b) {
        if (a->isDone != b->isDone) return a->isDone.Get();
        if (!a->isDone && a->curScore != b->curScore) return a->curScore > b->curScore;
        bool isByTime = a->isDone || (tie == RaceRules::Tie::EarlierFirst && a->curScore > 0);
        if (isByTime && a->curRefreshTime != b->curRefreshTime) return a->curRefreshTime < b->curRefreshTime;
        return a->seat < b->seat;
    });
}

void RobotRace::DropTimelines() {
    for (const Racer& racer : playerList)
        if (!racer->addScoreList.IsEmpty()) racer->addScoreList.Clear();
}

Racer RobotRace::Me() const {
    auto found = std::ranges::find_if(playerList, [](const Racer& racer) { return racer->isMe.Get(); });
    return found == playerList.end() ? nullptr : *found;
}

Racer RobotRace::InSeat(int seat) const {
    auto found = std::ranges::find_if(playerList, [seat](const Racer& racer) { return racer->seat == seat; });
    return found == playerList.end() ? nullptr : *found;
}

}
