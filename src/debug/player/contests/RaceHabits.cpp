// Teaches the simple player Hay Bale Climb and Lantern Dash: it joins every race, watches each result to its end, and
// opens the prizes.
#include <string_view>

#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/coin/CoinRaceRacingModel.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "framework/Feature.h"

namespace Game {

namespace {

struct RacePlay {
    const char* deed;  // under which the player's result counts it
    std::string_view start, main, openBox;
    bool (*isRacing)();
};

constexpr RacePlay racePlays[] = {
    {"hay ladders begun", UINameConst::UIPopupEnergyRaceStart, UINameConst::UIEnergyRaceMain,
     UINameConst::UIEnergyRaceOpenBox, [] { return EnergyRaceModel::Instance().IsJoinRacing(); }},
    {"lantern races joined", UINameConst::UICoinRaceRacingStart, UINameConst::UICoinRaceRacingMain,
     UINameConst::UICoinRaceRacingOpenBox, [] { return CoinRaceRacingModel::Instance().IsJoinRacing(); }},
};

bool JoinRace(SimplePlayer& player) {
    for (const RacePlay& race : racePlays) {
        if (!player.TakeUp("joined a race", race.start)) continue;
        player.Count(race.deed);
        return true;
    }
    return false;
}

bool WatchRaceResult(SimplePlayer& player) {
    for (const RacePlay& race : racePlays) {
        if (race.isRacing() || !player.IsInFront(race.main)) continue;
        player.Wait(1);
        return true;
    }
    return false;
}

bool OpenRacePrize(SimplePlayer& player) {
    for (const RacePlay& race : racePlays) {
        if (!player.IsInFront(race.openBox)) continue;
        player.SeeOut(race.openBox);
        return true;
    }
    return false;
}

}

void AddRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{[] { return EnergyRaceModel::Instance().PrizeInReach(); }});
    feature.Add(PossiblePrize{[] { return CoinRaceRacingModel::Instance().PrizeInReach(); }});
    feature.Add(PlayerDuty{"races joined", JoinRace});
    feature.Add(PlayerDuty{"race results watched", WatchRaceResult});
    feature.Add(PlayerDuty{"race prizes opened", OpenRacePrize});
}

}
