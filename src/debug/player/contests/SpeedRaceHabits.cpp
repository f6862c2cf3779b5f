// Teaches the simple player the speed races: it joins every race that is offered, and opens its prizes.
#include <algorithm>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/kit/EventTrial.h"
#include "events/racing/rounds/SpeedRaceModel.h"
#include "framework/Feature.h"
#include "framework/Registry.h"

namespace Game {

namespace {

std::vector<SpeedRaceModel*> AllSpeedRaces() {
    std::vector<SpeedRaceModel*> races;
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (auto* race = dynamic_cast<SpeedRaceModel*>(event.model)) races.push_back(race);
    return races;
}

ResList PrizeOfSpeedRace() {
    for (const SpeedRaceModel* race : AllSpeedRaces()) {
        if (!race->IsRunning() || !race->IsJoinRacing()) continue;
        auto isDone = [](const Racer& racer) { return racer->isDone.Get(); };
        return race->PrizeOf(static_cast<int>(std::ranges::count_if(race->Storage().playerList, isDone)));
    }
    return {};
}

ResList ChestOfSpeedRace() {
    for (const SpeedRaceModel* race : AllSpeedRaces())
        if (race->CanShowTotalWinReward() && race->GetCurrentTotalWinConfig())
            return race->GetCurrentTotalWinConfig()->Rewards();
    return {};
}

bool JoinSpeedRace(SimplePlayer& player, SpeedRaceModel& race) {
    return race.CanJoin() && player.TakeUp("joined a race", race.Edition().windows.start);
}

bool WatchSpeedRaceResult(SimplePlayer& player, SpeedRaceModel& race) {
    const std::string_view window = race.Edition().windows.main;
    if (!race.Storage().isDone || !player.IsInFront(window)) return false;
    player.SeeOut(window, player.hands.watch);
    return true;
}

bool OpenSpeedRaceBox(SimplePlayer& player, SpeedRaceModel& race) {
    const std::string_view window = race.Edition().windows.openBox;
    if (!player.IsInFront(window)) return false;
    player.SeeOut(window);
    return true;
}

template <bool (*follow)(SimplePlayer&, SpeedRaceModel&)>
PlayerDuty InAnySpeedRace(const char* name) {
    return {name, [](SimplePlayer& player) {
                for (SpeedRaceModel* race : AllSpeedRaces())
                    if (follow(player, *race)) return true;
                return false;
            }};
}

}

void AddSpeedRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfSpeedRace});
    feature.Add(PossiblePrize{ChestOfSpeedRace});
    feature.Add(InAnySpeedRace<JoinSpeedRace>("speed races joined"));
    feature.Add(InAnySpeedRace<WatchSpeedRaceResult>("speed results watched"));
    feature.Add(InAnySpeedRace<OpenSpeedRaceBox>("speed prizes opened"));
}

}
