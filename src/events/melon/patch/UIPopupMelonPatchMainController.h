#pragma once
#include "events/melon/MelonChainWindow.h"
#include "events/melon/patch/SummerWatermelonOneModel.h"

namespace Game {

// The garden of the first melon event, with its one board. Its first lesson finds two seeds there, ready to be merged.
class UIPopupMelonPatchMainController : public MelonChainWindow {
    void OnOpen() override;
    void OnFirstFrame() override;
    BoardPlace BoardInUse() const override { return {SummerWatermelonOneModel::BoardId}; }
    void OnNewItem(const CellChange& change) override;
    void OnPlay() override;

    void PlaceFirstSeeds();
    SummerWatermelonOneModel& Model() const { return Owner<SummerWatermelonOneModel>(); }
};

}
