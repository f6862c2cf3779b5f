#include <numeric>

#include "game/merge/MergeTest.h"
#include "game/merge/model/MainBoardView.h"

using namespace Game;
using testing::ElementsAre;

class BelongingsTest : public MergeTest {
protected:
    static std::vector<int> Queue() {
        std::vector<int> ids;
        for (int i = 0; i < Merge().GetRewardCount(Main); ++i) ids.push_back(Merge().GetRewardItem(i, Main)->id);
        return ids;
    }
    static void Bag(int id) {
        MergeItemPtr item = Merge().GetEmptyItem();
        item->id = id;
        item->state = State::open;
        Merge().AddBagItem(item, Main);
    }
};

TEST_F(BelongingsTest, RewardsQueueUpAsSeparateItems) {
    SetLevel(98);  // from 99 on they come first
    Merge().AddRewardItem(1, Main, 2);
    Merge().AddRewardItem(2, Main, 1);
    MergeItemPtr surprise = Merge().GetEmptyItem();
    surprise->id = 3;
    surprise->userInfo = "party";
    surprise->productItems.Add(5);
    Merge().AddRewardItem(surprise, Main, 3, true);
    EXPECT_THAT(Queue(), ElementsAre(3, 3, 3, 1, 1, 2));
    Merge().RemoveRewardItem(0, Main);
    EXPECT_EQ(Merge().GetRewardItem(1, Main)->userInfo, "party");
    EXPECT_THAT(Merge().GetRewardItem(1, Main)->productItems.Copy(), ElementsAre(5));
    SetLevel(99);
    Merge().AddRewardItem(4, Main);
    EXPECT_EQ(Queue().front(), 4);
}

TEST_F(BelongingsTest, ABaggedProducerComesBackAsItWas) {
    MergeItemPtr producer = Put(3, 21), taken;
    producer->storeMax = 5;
    Merge().RemoveBoardItem(3, taken, Main);
    EXPECT_EQ(taken, producer);
    Merge().AddBagItem(taken, Main);
    EXPECT_EQ(Merge().GetLeftProductCountInBag(0, Main), 5);
    EXPECT_EQ(Merge().LeftBagEmptyGridCount(Main), 1);

    Put(4, 1);
    Merge().UseBgItem(0, 4, Main);  // the place was taken meanwhile
    Merge().UseBgItem(0, -1, Main);
    EXPECT_EQ(Merge().GetBagCount(Main), 1);
    Merge().UseBgItem(0, 6, Main);
    EXPECT_EQ(Cell(6), producer);
    EXPECT_EQ(Merge().GetBagCount(Main), 0);
}

TEST_F(BelongingsTest, OrdersTakeFromTheBoardThenFromTheBags) {
    Put(0, 1);
    Put(1, 1, State::locked);
    Put(2, 2);
    Put(3, 32);  // waits to be paid for, but is there
    Bag(2);
    Bag(1);
    Merge().GetStorageBoard(Main)->vipBags.Add(Merge().GetBagItem(0, Main));
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 1}, {2, 1}, {32, 1}}));
    EXPECT_TRUE(Merge().IsCompleted({}, Main));
    EXPECT_TRUE(Merge().IsCompleted({{1, 1}, {32, 1}}, Main));
    EXPECT_FALSE(Merge().IsCompleted({{1, 2}}, Main));
    EXPECT_THAT(Merge().GetBoardItemIndex({{1, 2}, {2, 1}}, Main), ElementsAre(0, 2));
    EXPECT_THAT(Merge().GetBagItemIndex({{1, 2}, {2, 1}}, Main), ElementsAre(0, 1));

    Counts tooMany{{1, 3}, {2, 1}}, need{{1, 2}, {2, 3}};
    uint64_t version = StorageManager::LocalVersion();
    EXPECT_FALSE(Merge().ConsumeRequirement(tooMany, Main, true));
    EXPECT_EQ(StorageManager::LocalVersion(), version);
    EXPECT_TRUE(Merge().ConsumeRequirement(need, Main, true));
    EXPECT_TRUE(need.IsEmpty());
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{32, 1}}));
    EXPECT_EQ(Merge().GetBagCount(Main), 0);
    EXPECT_TRUE(Merge().GetStorageBoard(Main)->vipBags.IsEmpty());
    EXPECT_TRUE(Merge().IsLockWeb(1, Main));
}

TEST_F(BelongingsTest, AWithdrawnLineTurnsIntoWhatItsRowsName) {
    struct View : MainBoardView {
        Vec3 CellPosition(int) const override { return {}; }
        void RefreshInitGrids() override {}
        void RestoreInput() override { log.push_back(-1); }
        void PlaySpeedUp(int) override {}
        void PlayLeaving(int index) override { log.push_back(index); }
        std::vector<int> log;
    };
    {
        View view;
        view.Use();
        for (int i : {0, 1, 2}) Put(i, 11 + i);
        Put(3, 1);
        Merge().AddRewardItem(12, Main, 2);
        Merge().AddRewardItem(13, Main);
        Bag(11);
        Hear(MergeEvent::MERGE_REWARD_REFRESH);
        EXPECT_TRUE(Merge().HaveItemByLine(2, Main));
        Merge().RePlaceAllItemByLine(2, Main);
        EXPECT_FALSE(Merge().HaveItemByLine(2, Main));
        EXPECT_THAT(view.log, ElementsAre(-1, 0, 1, 2));
    }
    EXPECT_EQ(Merge().GetMergeItemCounts(Main), (Counts{{1, 2}, {2, 1}}));
    EXPECT_THAT(Queue(), ElementsAre(2, 2));
    EXPECT_EQ(Merge().GetBagItem(0, Main)->id, 1);
    EXPECT_EQ(heard.size(), 1u);
    EXPECT_FALSE(Merge().RemoveBoardItems(Main, {}));
    EXPECT_TRUE(Merge().RemoveBoardItems(Main, {1}));
    EXPECT_EQ(Merge().GetBagCount(Main), 0);
    EXPECT_EQ(Cell(0)->id, -1);
}

TEST_F(BelongingsTest, NothingIsLostOrDoubledWhateverComes) {
    Random dice(7);
    auto owned = [] {
        Counts all;
        auto add = [&](const auto& list) {
            for (const MergeItemPtr& item : list)
                if (item->id > 0) ++all[item->id];
        };
        StorageMergeBoard& board = *Merge().GetStorageBoard(Main);
        add(board.items), add(board.bags), add(board.buildingBags), add(board.rewards);
        return std::vector{all.Get(1), all.Get(2), all.Get(3), all.Get(4)};
    };
    std::vector<int> expected(4);
    for (int step = 0; step < 6000; ++step) {
        int a = dice.Int(0, 63), b = dice.Int(0, 63), id = dice.Int(1, 5);
        MergeItemPtr taken;
        switch (dice.Int(0, 8)) {
            case 0:
                if (Merge().GetRewardCount(Main) < 20) {
                    Merge().AddRewardItem(id, Main, 2, dice.Int(0, 2));
                    expected[id - 1] += 2;
                }
                break;
            case 1:  // from the queue onto the board
                if (int cell = Merge().FindEmptyGrid(a, Main); cell >= 0 && Merge().GetRewardCount(Main)) {
                    Merge().RemoveRewardItem(0, taken, Main);
                    Merge().SetNewBoardItem(cell, taken->id, State::open, Source::rewards, Main);
                }
                break;
            case 2: Merge().SwapBoardItem(a, b, Main); break;
            case 3:
                if (Merge().IsBoardItemExist(a, Main) && !Merge().IsBagFull(Main)) {
                    Merge().RemoveBoardItem(a, taken, Main);
                    dice.Int(0, 2) ? Merge().AddBagItem(taken, Main) : Merge().AddBuildingBagItem(taken, Main);
                }
                break;
            case 4: Merge().UseBgItem(0, b, Main); break;
            case 5: Merge().UseBuildingBgItem(0, b, Main); break;
            case 6:
                if (MergeManager::IsCanMerge(Cell(a), Cell(b))) {
                    int old = Cell(a)->id;
                    Merge().SetBoardItem(a, -1, Source::notDeal, Main);
                    Merge().SetNewBoardItem(b, old + 1, State::open, Source::mergeOk, Main);
                    expected[old - 1] -= 2;
                    expected[old] += 1;
                }
                break;
            case 7:
                if (Counts need{{id, 2}}; Merge().ConsumeRequirement(need, Main, true)) expected[id - 1] -= 2;
                break;
        }
        ASSERT_EQ(owned(), expected) << "step " << step;
        if (step % 1500 == 0) {
            Storage().Release();
            Merge().GetNode().DestroyNow();
            Restart();
        }
    }
    EXPECT_GT(std::accumulate(expected.begin(), expected.end(), 0), 0);
}

TEST_F(BelongingsTest, OnlyWhatTheMainBoardHoldsNowCountsForOrders) {
    Config::OrderConfigManager::Instance().OrderItemList.Read(R"([{"Id": 2}, {"Id": 3}, {"Id": 12}])");
    Put(0, 3);
    Put(1, 1);
    Put(2, 2);
    Put(3, 12, State::locked);
    Merge().AddRewardItem(12, Main);
    EXPECT_EQ(Merge().GetCodeCountMap(true, true, true, true), (Counts{{3, 1}, {1, 1}, {2, 1}, {12, 1}}));
    EXPECT_EQ(Merge().GetCodeLevelMap(true, true, true), (std::map<int, std::vector<int>>{{2, {2, 12}}, {3, {3}}}));
    EXPECT_EQ(Merge().GetCodeLevelMap(true, true, true, 1), (std::map<int, std::vector<int>>{{2, {12}}}));
    Merge().Refresh(MergeBoardEnum::NewbieRoom);
    EXPECT_TRUE(Merge().GetCodeCountMap(true, true, true, true).IsEmpty());
}
