#include "game/merge/board/MergeBoard.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/rewards/RewardsTest.h"
#include "platform/input/Input.h"
#include "sdk/storage/records/Home.h"

using namespace Game;

namespace {

class BagDropTest : public RewardsTest {
protected:
    void Open(int level) {
        SavedHome().level = level;
        AddMergeWindows(Feature::Create("MergeWindows"));
        MergeBoard::InitPool();
        screen = dynamic_cast<MergeMainController*>(UIManager::Instance().OpenWindow(UINameConst::MergeMain));
        bag = screen->GetItem("Root/BottomGroup/Bttns/BagBtn");
        Run(0.1);
    }
    void DragToBag(int cell) {
        Vec2 from = WorldToScreen(screen->Board()->IndexToPosition(cell)), to = WorldToScreen(bag->Position());
        Input::Feed(0, TouchPhase::Began, from);
        Run(0.04);
        for (int i = 1; i <= 4; ++i) {
            Input::Feed(0, TouchPhase::Moved, from + (to - from) * (static_cast<float>(i) / 4));
            Run(0.04);
        }
        isAwaited = bag->LocalScale().x > 1;
        Input::Feed(0, TouchPhase::Ended, to);
        Run(0.5);
    }
    MergeMainController* screen = nullptr;
    Node* bag = nullptr;
    bool isAwaited = false;  // the bag opened its mouth
};

TEST_F(BagDropTest, TheBagTakesItemsWhileThereIsRoom) {
    Put(10, 1)->boosterFactor = 4;
    Put(11, 2);
    Put(12, 3);
    Put(13, 4, State::locked);
    Open(5);
    for (int cell : {13, 10, 11, 12}) DragToBag(cell);
    EXPECT_TRUE(isAwaited);
    EXPECT_EQ(Merge().GetBagCount(Main), 2);
    EXPECT_EQ(Merge().GetBagItem(0, Main)->boosterFactor, 4);
    EXPECT_EQ(Cell(10)->id, -1);
    EXPECT_EQ(Cell(12)->id, 3);
    EXPECT_EQ(Cell(13)->id, 4);
    EXPECT_EQ(bag->LocalScale().x, 1);
    EXPECT_TRUE(UIManager::Instance().GetOpenedWindowByPath(UINameConst::MergeBoardFull));  // says why
}

TEST_F(BagDropTest, ThereIsNoBagForBeginners) {
    Put(10, 1);
    Open(1);
    EXPECT_FALSE(bag->IsActive());
    DragToBag(10);
    EXPECT_EQ(Cell(10)->id, 1);
}

}
