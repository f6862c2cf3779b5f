#pragma once
#include "events/kit/ranks/CommonLeaderBoardPlayerSortController.h"
#include "platform/scene/Component.h"
#include "platform/time/Timers.h"

namespace Game {

// Shows the player's rank and score on a leader board, and opens it. Before they have entered the board, it tells them
// how much score that takes. Its view is a <SpeedRaceRankButton>.
class RankButton : public Component {
public:
    void Init(const LeaderBoardRecord& record);  // Without a board the button hides. A second call does nothing.

private:
    void RefreshView();
    bool IsPlaceDue() const;  // They have the score, but had no network when they reached it.
    void OpenBoard() const;
    void OnClick();

    LeaderBoardRecord board;
    TimerHandle hideTip;
};

}
