// Teaches the simple player Hay Bale Climb: it joins every ladder, and watches each result to its end.
#include "debug/player/Belongings.h"
#include "debug/player/SimplePlayer.h"
#include "events/racing/energy/EnergyRaceModel.h"
#include "framework/Feature.h"
#include "platform/input/Input.h"
#include "ui/windows/UINameConst.h"

namespace Game {

namespace {

ResList PrizeOfEnergyRace() {
    return EnergyRaceModel::Instance().PrizeInReach();
}

bool JoinEnergyRace(SimplePlayer& player) {
    return player.TakeUp("began to climb the hay", UINameConst::UIPopupEnergyRaceStart);
}

bool WatchEnergyRaceResult(SimplePlayer& player) {
    const EnergyRaceModel& race = EnergyRaceModel::Instance();
    if (race.IsJoinRacing() || !player.IsInFront(UINameConst::UIEnergyRaceMain)) return false;
    player.Wait(1);
    return true;
}

bool OpenEnergyRaceBox(SimplePlayer& player) {
    if (!player.IsInFront(UINameConst::UIEnergyRaceOpenBox)) return false;
    player.SeeOut(UINameConst::UIEnergyRaceOpenBox, [&] {
        Input::FeedBack();
        player.Wait(SimplePlayer::Patience);
    });
    return true;
}

}

void AddEnergyRaceHabits(Feature& feature) {
    feature.Add(PossiblePrize{PrizeOfEnergyRace});
    feature.Add(PlayerDuty{"hay ladders begun", JoinEnergyRace});
    feature.Add(PlayerDuty{"hay results watched", WatchEnergyRaceResult});
    feature.Add(PlayerDuty{"hay prizes opened", OpenEnergyRaceBox});
}

}
