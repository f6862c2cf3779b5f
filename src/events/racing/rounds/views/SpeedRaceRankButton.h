#pragma once
#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

class SpeedRaceModel;

// Shows the player's rank and score on the leader board, and opens it. Before they have entered the board, it tells
// them how much score that takes. Its view is a <SpeedRaceRankButton>.
class SpeedRaceRankButton : public Component {
public:
    void Init(SpeedRaceModel& model);  // A second call does nothing.

private:
    void RefreshView();
    void OnRankChange(const CommonLeaderBoardPlayer& player);
    void OnScoreChange(int amount);
    void OnClickRankBtn();

    Ref<SpeedRaceModel> race;
    LeaderBoardRecord LeaderBoardStorage;
    TimerHandle hideTip;
};

}
