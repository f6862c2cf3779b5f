#include "events/kit/robots/RobotRace.h"

#include <algorithm>
#include <cstdint>

#include "config/global/GlobalConfigManager.h"
#include "events/kit/robots/HeadPool.h"
#include "events/kit/robots/NamePool.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/LadderRaces.h"
#include "services/player/HeadIconUtils.h"

namespace Game {

template <class RacerRecord>
void RobotRaceOf<RacerRecord>::InitRacingPlayer(RaceHost host, const RobotScoreGroups& groups,
                                                const std::function<RobotPlan(int)>& planOfSeat) {
    const auto& allNames = Config::GlobalConfigManager::GeRandomRobotNameList();
    NamePool names;
    HeadPool heads{host};
    playerList.Clear();
    for (int seat = 0; seat <= rules.robots; ++seat) {
        auto racer = std::make_shared<RacerRecord>();
        racer->seat = seat;
        if constexpr (requires { racer->lastShowRank; }) racer->lastShowRank = seat;
        racer->isMe = seat == 0;
        if (racer->isMe) {
            AvatarViewState me = HeadIconUtils::GetMyViewState();
            racer->playerName = me.UserName;
            racer->playerHead = me.HeadIconId;
        } else {
            if (names.IsEmpty()) names = NamePool(allNames);
            racer->playerHead = heads.Draw();
            racer->playerName = HeadPool::NameOf(racer->playerHead, names.Draw());
            RobotTimeline::CalRobotScoreChange(joinTime, rules.target, *racer, planOfSeat(seat), groups);
        }
        playerList.Add(std::move(racer));
    }
    doneList.Clear();
    isDone = false;
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::CheckRobotScoreUpdate() -> Change {
    Change change;
    if (isDone || APIManager::Instance().IsClockInDoubt()) return change;
    const uint64_t until = std::min<uint64_t>(APIManager::Instance().GetServerTime(), TimeOfLastPlace());
    for (const Racer& racer : playerList)
        if (!racer->isMe && RobotTimeline::Replay(*racer, until)) change.racers.push_back(racer);
    if (rules.target > 0) {
        const size_t finished = doneList.Count();
        change.hasEnded = CalRacingEnd();
        // New sheets may ask for less than somebody has already, or have fewer places than are taken.
        if (change.racers.empty() && (change.hasEnded || doneList.Count() > finished))
            change.racers.assign(playerList.begin(), playerList.end());
    }
    if (!change.racers.empty()) SortRank();
    return change;
}

// Whoever comes back after a night finds all robots where they were when the race ended.
template <class RacerRecord>
uint64_t RobotRaceOf<RacerRecord>::TimeOfLastPlace() const {
    std::vector<uint64_t> arrivals;
    for (const Racer& racer : playerList) {
        if (racer->isMe || racer->isDone) continue;
        for (const auto& [time, score] : racer->addScoreList) {
            if (score < rules.target) continue;
            arrivals.push_back(time);
            break;
        }
    }
    const ptrdiff_t left = std::max(rules.finishers - static_cast<ptrdiff_t>(doneList.Count()), ptrdiff_t{1});
    if (std::ssize(arrivals) < left) return UINT64_MAX;
    const auto last = arrivals.begin() + left - 1;
    std::ranges::nth_element(arrivals, last);
    return *last;
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::AddMyScore(int score) -> Change {
    Racer me = Me();
    if (!me) return {};
    return SetScore(me, me->curScore, static_cast<int>(std::min<int64_t>(int64_t{score} + me->curScore, INT32_MAX)));
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::SetRobotScore(const Racer& robot, int score) -> Change {
    return robot && !robot->isMe ? SetScore(robot, score, score) : Change{};
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::SetScore(const Racer& racer, int lastScore, int score) -> Change {
    if (isDone) return {};
    racer->lastScore = lastScore;
    racer->curScore = score;
    racer->curRefreshTime = APIManager::Instance().GetServerTime();
    Change change{.racers = {racer}, .hasEnded = CalRacingEnd()};
    SortRank();
    return change;
}

template <class RacerRecord>
bool RobotRaceOf<RacerRecord>::CalRacingEnd() {
    if (isDone) return false;
    auto isFull = [this] { return static_cast<int>(doneList.Count()) >= rules.finishers; };
    bool isOver = isFull();
    for (const Racer& racer : playerList) {
        if (isOver) break;
        if (racer->isDone || racer->curScore < rules.target || doneList.Contains(racer->seat)) continue;
        racer->isDone = true;
        doneList.Add(racer->seat);
        isOver = racer->isMe || isFull();
    }
    if (!isOver) return false;
    isDone = true;
    DropTimelines();
    return true;
}

template <class RacerRecord>
void RobotRaceOf<RacerRecord>::SortRank() {
    playerList.Sort([tie = rules.tie](const Racer& a, const Racer& b) {
        if (a->isDone != b->isDone) return a->isDone.Get();
        if (!a->isDone && a->curScore != b->curScore) return a->curScore > b->curScore;
        bool isByTime = a->isDone || (tie == RaceRules::Tie::EarlierFirst && a->curScore > 0);
        if (isByTime && a->curRefreshTime != b->curRefreshTime) return a->curRefreshTime < b->curRefreshTime;
        return a->seat < b->seat;
    });
}

template <class RacerRecord>
void RobotRaceOf<RacerRecord>::GoOnAfter(int64_t pause) {
    const auto begin = static_cast<uint64_t>(pause), delay = APIManager::Instance().GetServerTime() - begin;
    for (const Racer& racer : playerList) {
        if (racer->addScoreList.IsEmpty()) continue;
        const auto steps = racer->addScoreList.Copy();
        racer->addScoreList.Clear();
        for (const auto& [time, score] : steps) racer->addScoreList.Set(time < begin ? time : time + delay, score);
    }
}

template <class RacerRecord>
void RobotRaceOf<RacerRecord>::FollowTarget(const RobotScoreGroups& groups,
                                            const std::function<RobotPlan(int)>& planOfSeat) {
    if (isDone) return;
    for (const Racer& racer : playerList)
        if (!racer->isDone && !racer->addScoreList.IsEmpty())
            RobotTimeline::CalRobotScoreChange(APIManager::Now(), rules.target, *racer, planOfSeat(racer->seat),
                                               groups);
}

template <class RacerRecord>
void RobotRaceOf<RacerRecord>::DropTimelines() {
    for (const Racer& racer : playerList)
        if (!racer->addScoreList.IsEmpty()) racer->addScoreList.Clear();
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::Me() const -> Racer {
    auto found = std::ranges::find_if(playerList, [](const Racer& racer) { return racer->isMe.Get(); });
    return found == playerList.end() ? nullptr : *found;
}

template <class RacerRecord>
bool RobotRaceOf<RacerRecord>::HasWon() const {
    const Racer me = Me();
    return isDone && me && me->isDone;
}

template <class RacerRecord>
auto RobotRaceOf<RacerRecord>::InSeat(int seat) const -> Racer {
    auto found = std::ranges::find_if(playerList, [seat](const Racer& racer) { return racer->seat == seat; });
    return found == playerList.end() ? nullptr : *found;
}

}

template class Game::RobotRaceOf<Sdk::StorageCommonRacingPlayer>;
template class Game::RobotRaceOf<Sdk::StorageEnergyRacePlayer>;
