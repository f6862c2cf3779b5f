#pragma once
#include "game/merge/board/MergeBoard.h"

namespace Game {

// The small board in the main window, with the two lessons that are taught on it: merging and releasing a butterfly.
class ButterflyWorkShopMergeBoard : public MergeBoard {
public:
    void GuideLogic();  // starts the lesson that fits what lies on the board

private:
    void InitBoardId() override { SetBoardID(MergeBoardEnum::ButterflyWorkShop); }
    void OnNewItem(int index, int oldIndex, int id, int oldId, RefreshItemSource source) override;
    void PointAtButterfly();
};

}
