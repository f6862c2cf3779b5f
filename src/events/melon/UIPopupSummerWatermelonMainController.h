#pragma once
#include "events/melon/MelonChainWindow.h"
#include "events/melon/SummerWatermelonModel.h"
#include "platform/time/Routine.h"

namespace Game {

// The garden of an edition with a small and a large board.
class UIPopupSummerWatermelonMainController : public MelonChainWindow {
    void PrivateAwake() override;
    void OnOpen() override;
    void OnFirstFrame() override;

    BoardPlace BoardInUse() const override;
    std::vector<int> CompostOrder() const override;  // from the last cell on

    SummerWatermelonModel& Model() const { return Owner<SummerWatermelonModel>(); }

    void ShowChain() override;
    void PlaceChain(bool isOpened, float seconds);
    Routine TellMore() override;  // opens the large board when it is due
};

}
