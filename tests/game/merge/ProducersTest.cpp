#include "game/merge/FakeOrders.h"
#include "game/merge/MergeTest.h"
#include "sdk/storage/records/Shop.h"

using namespace Game;
using testing::ElementsAre;

class ProducersTest : public MergeTest {
protected:
    static void Tap(int times) {
        while (times--) Merge().RecordProductInfo(0, Main, Source::product);
    }
    static int Charges() { return Merge().GetLeftProductCount(0, Main); }
};

TEST_F(ProducersTest, AllChargesComeBackTogetherOneCoolDownAfterTheLast) {
    Put(0, 20);
    Tap(2);
    Pass(1000);
    EXPECT_EQ(Charges(), 1);
    Tap(1);
    Pass(149);
    float progress = 0;
    EXPECT_EQ(Merge().GetLeftProductTime(0, Main, &progress), 1);
    EXPECT_NEAR(progress, 149 / 150.f, 1e-5);
    Pass(1);
    EXPECT_EQ(Charges(), 3);
    Tap(3);
    Merge().SpeedUpAllItem(100, Main);
    EXPECT_EQ(Merge().GetLeftProductTime(0, Main), 50);
    Platform::Clock::Shift(-3'600'000);  // it had been an hour ahead
    EXPECT_EQ(Charges(), 0);
    Pass(150);
    EXPECT_EQ(Charges(), 3);
}

TEST_F(ProducersTest, AStoreGrowsWithEachCoolDownUpToItsEnd) {
    MergeItemPtr store = Put(0, 21);
    EXPECT_EQ(Charges(), 2);
    for (auto [after, charges] : {std::pair{59, 0}, {130, 4}, {250, 6}}) {
        store->storeMax = 0;
        store->inCdTime = Now();
        Pass(after);
        Merge().RefreshMaxStoreCount(21, 0, RowOf(21), Main);
        EXPECT_EQ(Charges(), charges) << after;
    }
    Sdk::SavedHome().energyTorrent->multiply = 4;
    Tap(1);  // not one that spends by the multiplier
    EXPECT_EQ(store->storeMax, 5);
}

TEST_F(ProducersTest, NoRefillTakesChargesAway) {
    MergeItemPtr store = Put(0, 21);
    store->storeMax = 10;  // two full ones were merged
    Pass(130);
    Merge().RefreshMaxStoreCount(21, 0, RowOf(21), Main);
    EXPECT_EQ(store->storeMax, 10);
    Merge().AddUnlimitedProductTime(100'000, Main);
    EXPECT_EQ(store->storeMax, 10);
}

TEST_F(ProducersTest, CoolDownsGetLongerThroughTheDay) {
    const TableMergeItem* row = RowOf(22);
    MergeItemPtr item = Put(0, 22);
    std::vector<int> lengths;
    for (int refill = 0; refill < 6; ++refill) {
        if (refill == 4) Pass(86'400);
        lengths.push_back(MergeManager::GetProductCdTime(row, item));
        MergeManager::ResumeBuildCD(item);
    }
    EXPECT_THAT(lengths, ElementsAre(60, 300, 1800, 60, 300, 60));
    item->bsIndex = 4;
    EXPECT_THAT(MergeManager::GetCdSpeedCost(row, item), ElementsAre(101, 10));
    EXPECT_THAT(MergeManager::GetCdSpeedCost(RowOf(21), item), ElementsAre());
}

TEST_F(ProducersTest, AnOutputThatStayedAwayTooLongComesNext) {
    Put(0, 20);
    for (int tap = 0; tap < 5; ++tap) {
        EXPECT_EQ(Merge().GetDropIntervalOutputId(0, Main), 0);
        Merge().RecordDropInterval(0, 1, Main);
    }
    EXPECT_EQ(Merge().GetDropIntervalOutputId(0, Main), 11);
    EXPECT_EQ(Merge().GetDropIntervalOutputId(0, Main), 91);
    EXPECT_EQ(Merge().GetDropIntervalOutputId(0, Main), 0);

    std::vector<int> plan;
    for (int tap = 0; tap < 6; ++tap) {
        plan.push_back(Merge().GetMergeLineProductItemId(0, Main));
        Tap(1);
    }
    EXPECT_THAT(plan, ElementsAre(1, 2, 3, 4, 11, 0));
}

TEST_F(ProducersTest, UnlimitedProductionTakesNoCharges) {
    Put(0, 20);
    Put(1, 30);
    Tap(3);
    Hear(MergeEvent::MERGE_BORAD_REFRESH_UNLIMITEDPRODUCT);
    Merge().AddUnlimitedProductTime(100'000, Main);
    Merge().AddUnlimitedProductTime(600'000, Main);
    EXPECT_EQ(Merge().UnlimitedProductLeftTime(Main), 700'000);
    Tap(5);
    EXPECT_EQ(Charges(), 3);
    Merge().IsInUnlimitedProduct(MergeBoardEnum::NewbieRoom);  // another board says nothing about this one
    Merge().IsInUnlimitedProduct(Main);
    Pass(700);
    Tap(1);
    EXPECT_EQ(Charges(), 2);
    Frame();
    EXPECT_EQ(heard.size(), 2u);
}

// Whoever wakes the phone in the morning can use it before the server has told the time.
TEST_F(ProducersTest, UnlimitedProductionThatBeginsRightAfterANightLastsItsWholeTime) {
    const auto answer = [] {
        APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Platform::Clock::DeviceMs()));
    };
    answer();
    Pass(36'000);
    Merge().AddUnlimitedProductTime(100'000, Main);
    Merge().AddUnlimitedProductTime(600'000, Main);
    answer();
    EXPECT_EQ(Merge().UnlimitedProductLeftTime(Main), 700'000);
    Pass(700);
    answer();
    EXPECT_EQ(Merge().UnlimitedProductLeftTime(Main), 0);
}

TEST_F(ProducersTest, WhatWorksByItselfGathersItsOutputs) {
    MergeItemPtr item = Put(0, 23);
    EXPECT_TRUE(Merge().IsTimeProductInCD(0, Main));
    Pass(200);
    EXPECT_EQ(Merge().GetTimeProductCd(0, Main), 400);
    Pass(1100);
    EXPECT_FALSE(Merge().IsTimeProductInCD(0, Main));
    EXPECT_EQ(Merge().GetTimeProductCount(0, Main), 4);
    EXPECT_FALSE(Merge().IsTimeProductInCD(0, Main));
    EXPECT_EQ(Merge().GetTimeProductCount(0, Main), 5);
    for (int id : {1, 2, 3, 4, 11, 12}) Merge().RecordTimeProductItem(0, id, RowOf(23), Main);
    item->productItems.Remove(2);
    EXPECT_THAT(Merge().GetTimeProductItems(0, Main), ElementsAre(1, 3, 4, 11));
    EXPECT_EQ(item->timeStoreMax, 0);
    EXPECT_TRUE(Merge().IsTimeProductInCD(0, Main));
}

// ---- What they give

TEST_F(ProducersTest, OutputsComeByWeightLevelAndWhatCustomersWant) {
    auto share = [](auto draw) {
        std::map<int, int> came;
        for (int i = 0; i < 4000; ++i) ++came[draw()];
        std::map<int, int> percent;
        for (auto [id, count] : came) percent[id] = (count + 200) / 400 * 10;  // to the next tenth
        return percent;
    };
    using Shares = std::map<int, int>;
    EXPECT_EQ(share([] { return MergeConfigManager::GetOneOutput(RowOf(20)); }), (Shares{{1, 50}, {11, 50}}));
    EXPECT_EQ(MergeConfigManager::GetOneOutput(RowOf(1)), -1);

    Tables::MergeItemList.Read(R"([{"id": 1, "in_line": 1}, {"id": 2, "in_line": 1}, {"id": 11, "in_line": 2},
        {"id": 50, "output": [1, 11], "power": [60, 40], "outputLimit": [1, 9], "output_amount": 1},
        {"id": 51, "output": [1, 11], "power": [50, 50], "dynamicPowerItem": [1, 11], "dynamicPower": 60, "outputLimitByTimes": [0, 3]}])");
    auto limited = [] { return MergeConfigManager::GetOneOutputByLimit(RowOf(50)); };
    EXPECT_EQ(share(limited), (Shares{{1, 100}}));
    SetLevel(9);
    EXPECT_EQ(share(limited), (Shares{{1, 60}, {11, 40}}));

    auto dynamic = [] { return MergeConfigManager::GetOneOutputByLimitDynamicPower(RowOf(51), 0, Main); };
    MergeItemPtr producer = Put(0, 51);
    EXPECT_EQ(share(dynamic), (Shares{{1, 100}}));
    producer->dropIntervalDic.Set(11, 3);
    EXPECT_EQ(share(dynamic), (Shares{{1, 50}, {11, 50}}));
    struct : FakeOrders {
        bool IsItemWanted(int) const override { return false; }  // no order can be served yet
    } orders;
    orders.needed[2] = 1;  // of the first one's line
    EXPECT_EQ(share(dynamic), (Shares{{1, 20}, {11, 80}}));
    orders.needed[12] = 1;
    EXPECT_EQ(share(dynamic), (Shares{{1, 50}, {11, 50}}));
}

TEST_F(ProducersTest, AnEatBuildingCountsDifferentFoods) {
    Tables::MergeItemList.Read(
        R"([{"id": 60, "type": 99, "produce_cost": [1, 2, 3, 4], "output": [1], "output_amount": 2, "max_output_amount": 2}])");
    MergeItemPtr building = Put(0, 60);
    EXPECT_TRUE(MergeManager::IsActiveItem(building));
    EXPECT_EQ(Charges(), 0);
    for (int food : {1, 2, 2}) MergeManager::BuildEat(building, food);
    EXPECT_FLOAT_EQ(MergeManager::GetEatProgress(building, RowOf(60)), 0.5f);
    EXPECT_FALSE(MergeManager::IsEatAllFood(building));
    for (int food : {3, 4}) MergeManager::BuildEat(building, food);
    EXPECT_TRUE(MergeManager::IsEatAllFood(building));
}

// ---- Bubbles

TEST_F(ProducersTest, BubblesAreFewAndRestBetweenEachOther) {
    auto& board = *Merge().GetStorageBoard(Main);
    EXPECT_TRUE(Merge().IsCanOccurBubble(3));
    EXPECT_FALSE(Merge().IsCanOccurBubble(1));
    EXPECT_EQ(MergeManager::RandomBubbleType(3), 1);
    EXPECT_TRUE(Merge().TodayIsCanProductBubble(3));
    EXPECT_FALSE(Merge().TodayIsCanProductBubble(1));
    Merge().RecordBubbleInfo(3);
    Pass(119);
    EXPECT_FALSE(Merge().TodayIsCanProductBubble(3));
    Pass(1);
    EXPECT_TRUE(Merge().TodayIsCanProductBubble(3));
    Merge().RecordBubbleInfo(3);
    Pass(120);
    EXPECT_FALSE(Merge().TodayIsCanProductBubble(3));  // twice a day
    Pass(12 * 3600);                                   // past midnight, with the board open all the time
    EXPECT_TRUE(Merge().TodayIsCanProductBubble(3));
    board.todayBubbleCount = 12;
    board.lastProductBubbleTime = Now() - 200;
    EXPECT_FALSE(Merge().TodayIsCanProductBubble(3));
}

TEST_F(ProducersTest, ABubbleLivesAMinuteNotCountingPauses) {
    Put(0, 3, State::bubble);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 60);
    Pass(35);
    Merge().PauseAllCdTime(Main);
    Pass(500);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 25);
    Merge().ResumAllCdTime(Main);
    Pass(24);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 1);
    Pass(10);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 0);
    Platform::Clock::Shift(-86'400'000);  // the clock was a day ahead
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 60);
    Pass(60);
    Merge().PauseAllCdTime(Main);  // the video that opens it begins while it bursts
    Pass(30);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(0, Main), 1);
}
