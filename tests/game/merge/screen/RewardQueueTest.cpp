#include "game/merge/board/MergeBoard.h"
#include "game/merge/rules/Selling.h"
#include "game/merge/screen/MergeWindows.h"
#include "game/rewards/RewardsTest.h"

using namespace Game;

namespace {

class RewardQueueTest : public RewardsTest {
protected:
    RewardQueueTest() {
        Tables::MergeItemList.Read(R"([{"id": 1, "type": 1, "next_level": -1, "image": "item_11201"},
            {"id": 2, "type": 1001, "next_level": -1, "image": "item_11202"},
            {"id": 3, "type": 2, "next_level": -1, "image": "item_11201", "output_amount": 5}])");
        AddMergeWindows(Feature::Create("MergeWindows"));
        MergeBoard::InitPool();
        button = UIManager::Instance().OpenWindow(UINameConst::MergeMain)->GetNode().FindDeep("RewardBtn");
    }
    void Tap() { button->Get<Button>()->clicked.Raise(); }
    std::string Count() {
        Frame();
        const Node* label = button->FindDeep("Label");
        return !button->IsActive() ? "hidden" : !label->IsActive() ? "none" : label->Get<Text>()->GetText();
    }
    Node* button = nullptr;
};

TEST_F(RewardQueueTest, EachOpeningMakesTheMainBoardTheCurrentOne) {
    UIManager::Instance().CloseWindow(UINameConst::MergeMain);
    Merge().Refresh(MergeBoardEnum::ButterflyWorkShop);
    UIManager::Instance().OpenWindow(UINameConst::MergeMain);
    EXPECT_EQ(Merge().MergeBoardID1(), Main);
}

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

TEST_F(RewardQueueTest, RewardsCountWhenTheyHaveLanded) {
    auto expected = CurrencyGroupManager::Instance().Expect({1, 2});  // a window shows them
    Data().AddRes(1, 2, why);
    EXPECT_EQ(Count(), "hidden");

    FlyObjectManager::Instance().FlyToItemTarget({1, 2}, {}, prizeFlight);
    expected.Release();
    EXPECT_EQ(Count(), "none");
    Tap();
    EXPECT_EQ(Merge().GetRewardCount(Main), 2);
    Run(1.7);
    EXPECT_EQ(Count(), "2");

    expected = CurrencyGroupManager::Instance().Expect({1, 1});
    Data().AddRes(1, 1, why);
    EXPECT_EQ(Count(), "2");
    expected = {};  // the window closed without a flight
    EXPECT_EQ(Count(), "3");
}

TEST_F(RewardQueueTest, WhatHasLandedKeepsItsTurnWhileMoreOfItsKindFlies) {
    Data().AddRes(1, 1, why);
    Data().AddRes(3, 1, why);
    Data().AddRes(1, 1, why);
    FlyObjectManager::Instance().FlyToItemTarget({1, 1}, {}, prizeFlight);
    EXPECT_EQ(Count(), "2");
    Tap();
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 1}}));
    Tap();
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 1}, {3, 1}}));
    EXPECT_EQ(Count(), "none");
    Run(1.7);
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

// Or a box that is nearly empty would come back full.
TEST_F(RewardQueueTest, AnItemWhoseSaleWasTakenBackStillKnowsWhatItHasGiven) {
    SetLevel(2);  // selling is open
    Put(10, 3)->productCount = 4;
    Sale sale = BoardRules::Sell(Main, 10);
    Put(10, 1);
    ASSERT_EQ(BoardRules::UndoSale(Main, 10, sale.item), SaleUndo::InRewardQueue);
    Merge().RemoveBoardItem(10, Main);
    for (int cell = 0; cell < 63; ++cell)
        if (cell != 10) Put(cell, 1);
    Tap();
    EXPECT_EQ(Cell(10)->id, 3);
    EXPECT_EQ(Cell(10)->productCount, 4);
}

}
