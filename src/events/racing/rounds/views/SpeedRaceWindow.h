#pragma once
// The main window of a speed race: five rows, the target, the number of the race and the way to the leader board.
// When it finds the race over, it lets everybody arrive and begins the model's ending.
#include <vector>

#include "events/kit/robots/RobotRace.h"
#include "events/kit/views/EventWindow.h"

namespace Game {

class SpeedRaceRow;

struct SpeedRaceWindowArgs {
    bool isCanClose = true;  // whether it closes when the run's time is up
};

class SpeedRaceWindow : public EventWindow<SpeedRaceWindowArgs> {
public:
    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;

protected:
    void OnOpen() override;
    virtual SpeedRaceRow* AttachRow(Node& view) = 0;

private:
    void OnTimeUp() override;
    void InitPlayer();
    void BindPrizes();
    void BeginTutorial();
    void ScoreUpdate(const Racers& changed);
    void DoEndAnim();
    void Refresh(const Racer& racer);

    std::vector<Ref<SpeedRaceRow>> playerItems;  // by seat
};

}
