#include "events/racing/solo/SoloRacingIcons.h"

#include <utility>

#include "events/racing/RaceEvents.h"
#include "events/racing/solo/SoloRacingModel.h"
#include "platform/scene/Node.h"

namespace Game {

void Home_SoloRacing::OnTick() {
    SoloRacingModel::Instance().TimeCheckRacingEnding();
}

void Game_SoloRacing::OnBound() {
    bar = Child("Root/RacingGroup").Require<SoloScoreBar>();
    bar->Bind(Child<Text>("Root/RacingGroup/YouMask/Text"), Child<Text>("Root/RacingGroup/PlayMask/Text"),
              {.total = 120, .least = 31, .most = 89});
    for (const Event<>& change :
         {EventEnum::SOLO_RACING_SCORE_UPDATE, EventEnum::SOLO_RACING_JOIN, EventEnum::SOLO_RACING_AWARD})
        change.Listen({this, &Game_SoloRacing::RefreshScores});
    EventEnum::SOLO_RACING_FLY_SUCCESS.Listen({this, &Game_SoloRacing::RefreshScores});
}

void Game_SoloRacing::OnTick() {
    bool isRunning = Owner().IsRunning();
    if (std::exchange(wasShown, isRunning) != isRunning) EventEnum::SOLO_RACING_DONE.Raise();
}

void Game_SoloRacing::RefreshScores() {
    const SoloRacingModel& model = SoloRacingModel::Instance();
    Racer me = model.Me(), robot = model.LeadingRobot();
    if (me && robot && (model.IsAllDone() || !model.CanJoin()))
        bar->CountTo({me->curScore, robot->curScore});
    else
        bar->Show({});
}

}
