// Teaches the simple player Lila's Round: it watches her ride, and knows what the gates pay.
#include "debug/player/Belongings.h"
#include "debug/player/EventSteps.h"
#include "debug/player/SimplePlayer.h"
#include "events/errands/post_round/DayLoopModel.h"
#include "events/errands/post_round/UIDayloopMainController.h"
#include "framework/Feature.h"

namespace Game {

namespace {

ResList PrizesOfReachedGates() {
    const DayLoopModel& round = DayLoopModel::Instance();
    ResList prizes;
    if (!round.CanAddScore()) return prizes;
    const RewardTrack gates = round.Track();
    for (const RewardTrack::Step& gate : gates.Steps())
        if (gate.score <= round.GetTotoalScore() && !round.IsGetReward(gate.id))
            prizes.insert(prizes.end(), gate.rewards.begin(), gate.rewards.end());
    return prizes;
}

ResList PrizeOfNextGate() {
    const DayLoopModel& round = DayLoopModel::Instance();
    if (!round.CanAddScore()) return {};
    const RewardTrack gates = round.Track();
    const RewardTrack::Step* next = gates.Next(round.GetTotoalScore());
    return next ? next->rewards : ResList{};
}

}

void AddPostRoundHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizesOfReachedGates});
    feature.Add(PossiblePrize{PrizeOfNextGate});
    feature.Add(PlayerDuty{"rides watched", WatchWindow<UIDayloopMainController>});
}

}
