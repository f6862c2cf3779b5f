#pragma once
#include <vector>

#include "events/kit/robots/RobotRace.h"
#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

class CoinRaceRacingPlayerItem;
struct RaceResult;

// Five lanterns on their way home, the leader in the uppermost row. When the window finds the race over, it takes the
// result from the model and tells it; the player cannot leave meanwhile.
class UICoinRaceRacingMainController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnCloseWindow(bool destroy) override;

    void InitPlayer();
    void ShowGoal();
    void RefreshBoxShow();
    void ScoreUpdate();
    void TellResult();
    static Routine DoEndAnim(Ref<UICoinRaceRacingMainController> window, RaceResult result);  // outlives the window

    std::vector<Ref<CoinRaceRacingPlayerItem>> playerItems;
};

}
