#pragma once
#include <deque>

#include "events/melon/MelonWindow.h"
#include "events/melon/SummerWatermelonModel.h"
#include "platform/time/Routine.h"

namespace Game {

// The garden of a melon event: the chain of levels that have been grown, the small or the large board, the basket and
// the compost. It tells the model's news one after another, and everything it tells is saved already.
class UIPopupSummerWatermelonMainController : public MelonWindow {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;

    BoardPlace BoardInUse() const override;
    std::vector<int> CompostOrder() const override;  // from the last cell on

    SummerWatermelonModel& Model() const { return Owner<SummerWatermelonModel>(); }

    // --- The chain of levels

    int LevelCount() const;
    void ShowChain();  // as the record has it
    void PlaceChain(bool isOpened, float seconds);
    Routine GrowChain(int level);

    // --- The news

    void Tell(const MelonNews& found);
    Routine TellNews();
    Routine OpenLargeBoard();

    std::deque<MelonNews> untold;
    RoutineHandle telling;
    bool isPrizeSeen = false;
};

}
