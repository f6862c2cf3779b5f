#pragma once
#include <string>
#include <vector>

#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

class EnergyRaceModel;
class UIEnergyRaceLevel;
class UIEnergyRacePlayer;
struct RaceResult;

// The heap of hay with the climbers. When it finds the level decided, it takes the result from the model and tells it;
// the player cannot leave meanwhile. After a win it goes on with the next level.
class UIEnergyRaceMainController : public EventWindow<> {
    void PrivateAwake() override;
    void OnOpen() override;

    UIEnergyRaceLevel& Level(int index) const;
    Node& GetTransform(int level, int seat) const;  // a seat on a bale or on the podium
    UIEnergyRacePlayer* HeadAt(int level, int seat) const;

    void ShowLadder();
    void BuildHeads();
    void UpdatePlayerScore();
    void OnScoreUpdate();
    void MoveHeadsUp();
    void LeaveLevel(int level);
    void ShowPodiumPrize(int rank);

    static Routine PlayEnd(Ref<UIEnergyRaceMainController> window, RaceResult result,
                           std::string run);  // outlives the window

    std::vector<Ref<UIEnergyRacePlayer>> heads;
    TimerHandle news;
};

}
