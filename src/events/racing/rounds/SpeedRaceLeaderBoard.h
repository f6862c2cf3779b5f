#pragma once
// The leader board beside a speed race. It counts all the score of a run, in races and between them.
#include "events/kit/ranks/CommonLeaderBoardModel.h"

namespace Game {

class SpeedRaceModel;

class SpeedRaceLeaderBoard : public CommonLeaderBoardModel {
public:
    SpeedRaceLeaderBoard(const SpeedRaceModel& race, const LeaderBoardKind& kind)
        : CommonLeaderBoardModel(kind), race(race) {}

    void BeginRun();                    // creates or updates the record of the race's run
    LeaderBoardRecord Current() const;  // null if the run has no board
    bool CanShowFirstEnter();           // opens the window once, when the player has entered the board
    bool CanDownloadRes(const LeaderBoardRecord& record) const override;

private:
    const SpeedRaceModel& race;
};

}
