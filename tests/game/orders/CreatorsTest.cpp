#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/orders/OrderTest.h"
#include "game/orders/creators/EventCreators.h"
#include "game/orders/creators/FixedCreators.h"
#include "game/orders/creators/RandomCreators.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/ScoreEvents.h"

using namespace Game;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;

namespace {

using Weights = std::map<int, int>;

class CreatorsTest : public OrderTest {
protected:
    static Weights WeightsOf(const ItemPool& pool) {
        Weights weights;
        for (const AvailableItem& item : pool) weights[item.itemId] = item.weight;
        return weights;
    }
    static ItemPool Pool(Slot slot = Slot::Slot2) {
        return CreatorCommon::GetAvailableItems(slot, CreatorCommon::Demand::SlotOrders);
    }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
};

}

TEST_F(CreatorsTest, WeightsFollowWhatIsHeldAndWanted) {
    Put(0, 2);
    EXPECT_EQ(WeightsOf(Pool()),
              (Weights{{1, 1000}, {2, 1000}, {3, 10000}, {4, 10000}, {11, 2000}, {12, 2000}, {13, 2000}}));
    Open({3});
    Sheets().OrderExtendList.Read(R"([{"Id": 20, "ExtendMergeLines": [2]}])");
    Put(1, 20);
    EXPECT_EQ(WeightsOf(Pool()), (Weights{{1, 1}, {2, 1}, {4, 1}, {11, 20000}, {12, 20000}, {13, 20000}}));
    Put(2, 3);
    Open({11}, Slot::LimitTime);  // does not count for ordinary slots
    EXPECT_EQ(WeightsOf(Pool()), (Weights{{1, 100}, {2, 100}, {4, 100}, {11, 20000}, {12, 20000}, {13, 20000}}));
}

TEST_F(CreatorsTest, ConditionsKeepItemsOutOfThePools) {
    Sheets().OrderItemList.Read(
        R"([{"Id": 1, "Weight": 1, "UnlockLevel": 2}, {"Id": 2, "Weight": 1, "ForbiddenSlot": [2]},
        {"Id": 3, "Weight": 1, "Generators": [21]}, {"Id": 4, "Weight": 1, "DiscardBuilds": [21]},
        {"Id": 11, "Weight": 1, "ProgressUnlock": 1}, {"Id": 12, "Weight": 1, "IsRecyle": true},
        {"Id": 13, "Weight": 1, "CompleteOrderId": 5}, {"Id": 777, "Weight": 1}])");
    auto keys = [](const ItemPool& pool) {
        Ints ids;
        for (const AvailableItem& item : pool) ids.push_back(item.itemId);
        return ids;
    };
    EXPECT_THAT(keys(Pool()), ElementsAre(4, 13));
    EXPECT_THAT(keys(CreatorCommon::GetDefaultAvailableItems(Slot::Slot2)), ElementsAre(4));
    OrderPtr gate = Open({1}, Slot::Slot2, 5);
    Put(0, 21), Put(1, 11), SetLevel(2);
    EXPECT_THAT(keys(Pool(Slot::Slot3)), ElementsAre(2, 3, 11));
    Finish(gate);  // its item does not come again in its slot
    EXPECT_THAT(keys(CreatorCommon::GetDefaultAvailableItems(Slot::Slot2)), ElementsAre(3, 11, 13));
}

TEST_F(CreatorsTest, AnEmptyBandWidensOverTheFallbackPool) {
    auto filter = [](int min, int max, Ints without = {}) {
        return WeightsOf(CreatorCommon::FilterAvailableItems(Pool(), {min, max}, without, Slot::Slot2));
    };
    EXPECT_EQ(filter(2, 4, {1}), (Weights{{12, 2000}, {13, 2000}}));
    EXPECT_EQ(filter(5, 10), (Weights{{4, 1}}));  // 10 widens to 25
    EXPECT_THAT(filter(5, 9), IsEmpty());         // 9 only to 22
}

TEST_F(CreatorsTest, TheFirstPickDampsItsLineAndOtherHighItems) {
    ItemPool pool = Pool();
    CreatorCommon::AdjustAvailableItemsWeight(AvailableItem(pool[2]), pool);
    EXPECT_EQ(WeightsOf(pool), (Weights{{1, 500}, {2, 500}, {3, 500}, {4, 500}, {11, 2000}, {12, 2000}, {13, 1000}}));
}

TEST_F(CreatorsTest, ScriptedOrdersWaitForSlotAndLevelAndSkipBrokenRows) {
    Sheets().OrderFixList.Read(R"([{"Id": 1, "Slots": [2], "Requirements": [1, 0, 1], "HeadId": 102},
        {"Id": 2, "Slots": [2], "Requirements": [777]}, {"Id": 3, "Slots": [1, 2], "UnlockLevel": 2, "Requirements": [2]}])");
    OrderList made = Refill();
    ASSERT_THAT(made, SizeIs(1));
    EXPECT_EQ(made[0]->id, "Key_1_1");
    EXPECT_EQ(made[0]->slot, 2);
    EXPECT_EQ(made[0]->headId, 102);
    EXPECT_THAT(made[0]->needItemIds.Copy(), ElementsAre(1, 1));
    EXPECT_THAT(Finish(made[0]), IsEmpty());
    EXPECT_THAT(Log::Entries().back().text, testing::HasSubstr("scripted order 2"));
    SetLevel(2);
    EXPECT_EQ(Refill().at(0)->orgId, "3");
}

TEST_F(CreatorsTest, AScriptedCustomerWhoIsWaitingAlreadySendsANeighbour) {
    Sheets().OrderFixList.Read(R"([{"Id": 1, "Slots": [1], "Requirements": [1], "HeadId": 102},
        {"Id": 2, "Slots": [2], "Requirements": [2], "HeadId": 102}])");
    OrderList made = Refill();
    ASSERT_THAT(made, SizeIs(2));
    EXPECT_EQ(made[0]->headId, 102);
    EXPECT_EQ(made[1]->headId, 101);
}

TEST_F(CreatorsTest, AFirstFindBringsItsOrderOnce) {
    Sheets().OrderMergeLineFixList.Read(R"([{"Id": 9, "UnlockParam": 21, "Requirements": [2]}])");
    // The running number of a craze order is no row.
    Orders().GenerateOrder({.id = 9, .requirements = {1}, .type = Type::CrazeOrder, .slot = Slot::CrazeOrder});
    OrderPtr order = CreatorMergeLineFix::TryCreateOrder(21);
    ASSERT_TRUE(order);
    EXPECT_FALSE(CreatorMergeLineFix::TryCreateOrder(21));
    Finish(order);
    EXPECT_FALSE(CreatorMergeLineFix::TryCreateOrder(21));
}

TEST_F(CreatorsTest, AFreeOrderComesEveryEightHoursFromTheSecondDay) {
    SavedCommon().installedAt = NowMs();
    Put(0, 2), Put(1, 13);
    for (int seconds : {86'399, 1, 28'800}) {
        Pass(seconds);
        EXPECT_THAT(Refill(), IsEmpty());
    }
    Pass(1);
    OrderList made = Refill();
    ASSERT_THAT(made, SizeIs(1));
    EXPECT_THAT(made[0]->needItemIds.Copy(), ElementsAre(13));
}

TEST_F(CreatorsTest, ASlotWaitsAfterItsOrderUnlessItIsReset) {
    for (auto [type, slot] : {std::pair(Type::Random3, 4), {Type::Random5, 5}, {Type::Random4, 6}}) {
        AllowRandom(type);
        OrderPtr order = Refill().at(0);
        EXPECT_EQ(order->slot, slot);
        EXPECT_THAT(Finish(order), IsEmpty());
        Pass(59);
        EXPECT_THAT(Refill(), IsEmpty());
        Pass(1);
        EXPECT_THAT(Finish(Refill().at(0)), IsEmpty());
        Orders().ResetRefreshTime(type);
        EXPECT_THAT(Refill(), SizeIs(1));
    }
}

TEST_F(CreatorsTest, TheFirstTwoSlotsShareABatch) {
    AllowRandom(Type::Random1, 3);
    OrderList first = Refill();
    ASSERT_THAT(first, SizeIs(2));
    EXPECT_THAT(Finish(first[0]), SizeIs(1));
    EXPECT_THAT(Finish(first[1]), IsEmpty());
    Pass(60);
    EXPECT_THAT(Refill(), SizeIs(1));
}

TEST_F(CreatorsTest, TheThirdSlotSkipsItsWaitWhenAllIsOnTheBoard) {
    AllowRandom(Type::Random2);
    Open({4});
    EXPECT_THAT(Finish(Refill().at(0)), IsEmpty());
    Put(0, 4);
    EXPECT_THAT(Refill(), SizeIs(1));
}

TEST_F(CreatorsTest, SpareItemsAreRecycledAndAFailedAttemptCostsNoWait) {
    AllowRandom(Type::Random6);
    SavedOrders().orderRefreshTime.Set("7", -1);
    Open({2, 2});
    for (int cell = 0; cell < 4; ++cell) Put(cell, 2);
    EXPECT_THAT(Refill(), IsEmpty());
    Put(4, 2);
    EXPECT_THAT(Refill().at(0)->needItemIds.Copy(), ElementsAre(2, 2));

    Sheets().OrderItemList.Read(R"([{"Id": 2, "RecommendedNumber": 1, "RecommendedSlots": []}])");
    EXPECT_THAT(CreatorRecycle::GetFreeAvailableItems(Slot::Slot7), IsEmpty());
}

TEST_F(CreatorsTest, ALimitedTimeOrderTakesAnyItemAsALastResortAndEndsItsEvent) {
    struct : LimitTimeOrderEvent {
        bool IsRunning() const override { return true; }
        bool HasOrderRow(int id) const override { return id == 7; }
        void CompleteAllOrder() override { ++ends; }
        int ends = 0;
    } event;
    event.Use();
    OrderPtr order = CreatorLimitTime::TryCreateOrder({7, {20, 500}, {30, 600}, {{UserData::Diamond, 3}}});
    EXPECT_THAT(order->needItemIds.Copy(), ElementsAre(4, testing::_));
    EXPECT_EQ(order->headId, 201);
    EXPECT_THAT(Finish(order), IsEmpty());
    EXPECT_EQ(event.ends, 1);
    EXPECT_EQ(Gems(), 3);

    const std::vector<int> anyDifficulty(4, 20);
    EXPECT_EQ(CreatorLimitTime::TryCreateOrder({8, anyDifficulty, anyDifficulty})->needItemIds.Count(), 3u)
        << "its card has no room for a fourth thing";
}

TEST_F(CreatorsTest, AnOrderLineSurvivesAFollowUpThatFindsNoItem) {
    struct : LimitOrderLineEvent {
        bool IsRunning() const override { return !isOver; }
        std::optional<Group> FindGroup(int) const override { return Group{{7, 8}, {{UserData::Diamond, 9}}}; }
        std::optional<BandedOrder> FindOrderRow(int id) const override { return BandedOrder{id, {0}, {max}}; }
        void CompleteAllOrder() override { isOver = true; }
        int max = 4;
        bool isOver = false;
    } event;
    event.Use();
    auto& saved = *SavedHome().limitOrderLine;
    saved.orderId = 7;
    OrderPtr first = CreatorLimitLine::TryCreateOrder(*event.FindOrderRow(7));
    event.max = 0;
    EXPECT_THAT(Finish(first), IsEmpty());
    event.max = 4;
    OrderPtr second = Refill().at(0);
    EXPECT_EQ(second->orgId, "8");
    EXPECT_EQ(Gems(), 0);
    EXPECT_THAT(Finish(second), IsEmpty());
    EXPECT_EQ(saved.completeNum, 2);
    EXPECT_EQ(Gems(), 9);
}

TEST_F(CreatorsTest, ACrazePaysItsStagesAndMarksNoScriptedOrderAsDone) {
    struct : CrazeOrderEvent {
        bool IsRunning() const override { return true; }
        std::vector<OrderRow> OrderRows() const override { return {{1, 0, 4, 100}, {2, 0, 4, 200}}; }
        std::vector<StageRow> StageRows() const override {
            return {{1, 2, {{UserData::Diamond, 1}}}, {2, 3, {{UserData::Diamond, 10}}}};
        }
        ResList FinalRewards() const override { return {{UserData::Diamond, 100}}; }
    } event;
    event.Use();
    SavedHome().crazeOrder->stage = 1;
    Ints gems;
    for (OrderList open{CreatorCreazeOrder::TryCreateOrder(event.OrderRows()[0])}; !open.empty();
         gems.push_back(Gems()))
        open = Finish(open[0]);
    EXPECT_THAT(gems, ElementsAre(0, 1, 111));
    EXPECT_TRUE(SavedOrders().finishOrderIds.IsEmpty());
}

TEST_F(CreatorsTest, TheWeeksOrderPaysMoreAndIsFollowedByTheOneItsEventNames) {
    struct : WeekRewardEvent {
        bool CanShowEntrance() const override { return true; }
        float GetCoefficient() const override { return 1.5f; }
        int GetCurrentOrderId() const override { return next; }
        std::optional<BandedOrder> FindOrderRow(int id) const override { return BandedOrder{id, {0}, {4}}; }
        int next = 8;
    } event;
    event.Use();
    EXPECT_THAT(Refill(), IsEmpty());
    OrderPtr first = Orders().GenerateOrder({.requirements = {3}, .type = Type::WeekReward, .slot = Slot::WeekReward});
    EXPECT_EQ(first->rewardNums[0], 38);
    EXPECT_FALSE(Orders().IsOrderRequirementItem(3));  // the event does not let it be served yet
    OrderPtr second = Finish(first).at(0);
    EXPECT_EQ(second->headId, 301);
    event.next = -1;
    EXPECT_THAT(Finish(second), IsEmpty());
}
