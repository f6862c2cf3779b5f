#pragma once
// The leader board beside a chain of races. It counts all the score of a run, in races and between them.
#include "events/kit/model/TimedEvent.h"
#include "events/kit/ranks/CommonLeaderBoardModel.h"
#include "events/racing/rounds/SpeedRaceSheets.h"

namespace Game {

class SpeedRaceLeaderBoard : public CommonLeaderBoardModel {
public:
    SpeedRaceLeaderBoard(TimedEvent& race, const LeaderBoardKind& kind) : CommonLeaderBoardModel(kind), race(race) {}

    void AddWindow(Feature& feature) { CommonLeaderBoardModel::AddWindow(feature, race); }

    // Creates or updates the record of the race's run, if its sheets want a board. Players meet those of their own
    // group.
    void BeginRun(const Config::Table<LeaderBoardRewardRow>& rewards, const SpeedRaceGlobal& global, int levelGroup);
    LeaderBoardRecord Current() const;  // null if the run has no board, or has it no more
    UIWindow* OpenMainPopup(const LeaderBoardRecord& record) override;
    bool CanShowFirstEnter();  // opens the window when the player has entered the board, unless they have seen it
    bool CanDownloadRes(const LeaderBoardRecord& record) const override;

private:
    TimedEvent& race;
    bool isOpen = false;  // new sheets may switch it off
};

}
