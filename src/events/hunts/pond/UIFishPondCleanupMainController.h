#pragma once
#include <vector>

#include "events/hunts/pond/FishPondCleanupModel.h"
#include "events/kit/views/EventWindow.h"
#include "platform/time/Routine.h"

namespace Game {

class FishPondCleanupBoardItem;

// The pond in play, and what lines, diagonals and all of it bring.
class UIFishPondCleanupMainController : public EventWindow<> {
public:
    bool IsLeavingPond() const { return isLeaving; }  // it is tidy

private:
    void PrivateAwake() override;
    void OnOpen() override;
    void OnTimeUp() override;

    FishPondCleanupModel& Pond() const { return Owner<FishPondCleanupModel>(); }
    FishPondCleanupBoardItem& Cell(int cell) const;

    void InitBoard();
    void UpdateStatus();
    void UpdateCells();
    void ShowProgress(int tidy);
    void RefreshCoupons();

    void OnBtnShow();
    void OnBtnStart();
    Routine AniRevealBoard();

    // --- A tap on a cell

    void OnItemClick(int cell);
    void TurnIn(int cell, bool isUseToken);
    Routine ShowTurnIn(int cell, std::vector<std::vector<int>> lines);
    Routine FinishLevel();

    bool isLeaving = false;
};

}
