#include "game/merge/board/MergeBoard.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/rewards/RewardsTest.h"

using namespace Game;

namespace {

class RewardQueueTest : public RewardsTest {
protected:
    RewardQueueTest() {
        Tables::MergeItemList.Read(R"([{"id": 1, "type": 1, "next_level": -1, "image": "item_11201"},
            {"id": 2, "type": 1001, "next_level": -1, "image": "item_11202"}])");
        AddMergeWindows(Feature::Create("MergeWindows"));
        MergeBoard::InitPool();
        button = UIManager::Instance().OpenWindow(UINameConst::MergeMain)->GetNode().FindDeep("RewardBtn");
    }
    void Tap() { button->Get<Button>()->clicked.Raise(); }
    std::string Count() { return button->IsActive() ? button->FindDeep("Label")->Get<Text>()->GetText() : "hidden"; }
    Node* button = nullptr;
};

TEST_F(RewardQueueTest, RewardsWaitForAFreeCell) {
    EXPECT_EQ(Count(), "hidden");
    Data().AddRes(1, 3, why);
    EXPECT_EQ(Count(), "3");
    Tap();
    EXPECT_EQ(Merge().GetEmptBoardItemCount(Main), 62);
    EXPECT_EQ(Count(), "2");
    Fill(1);
    Tap();
    EXPECT_EQ(Count(), "2");
    Merge().RemoveBoardItem(40, Main);
    Tap();
    Tap();
    EXPECT_EQ(Cell(40)->id, 1);
    EXPECT_EQ(Count(), "1");
}

TEST_F(RewardQueueTest, ASurpriseBoxNeedsNoCellWhenItsEventTakesIt) {
    static bool isOpen;
    isOpen = false;
    Registry<ItemUse>::Add(
        {MergeItemType::ActivitySurpriseBox, [](const TableMergeItem&, MergeBoardEnum, int, Vec3) { return isOpen; }});
    Data().AddRes(2, 1, why);
    Fill(1);
    Tap();
    EXPECT_EQ(Count(), "1");
    isOpen = true;
    Tap();
    EXPECT_EQ(Count(), "hidden");
}

}
