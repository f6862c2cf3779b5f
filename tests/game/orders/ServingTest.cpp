#include "game/economy/UserData.h"
#include "game/orders/OrderTest.h"
#include "game/orders/model/OrderEvents.h"
#include "game/orders/model/OrderHooks.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "services/analytics/GameBIManager.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class ServingTest : public OrderTest {
protected:
    static int Coins() { return UserData::Instance().GetRes(UserData::Coin); }
    static MergeItemPtr Loose(int id) {
        MergeItemPtr item = Merge().GetEmptyItem();
        item->id = id;
        return item;
    }
    Platform::Object owner;
};

}

TEST_F(ServingTest, PricesFallForItemsWithSomethingInCommon) {
    Tables::MergeItemList.Read(R"([{"id": 1, "in_line": 1, "re_line": [20]}, {"id": 2, "in_line": 1, "re_line": [20]},
        {"id": 3, "in_line": 1}, {"id": 4, "in_line": 1}, {"id": 12, "in_line": 2, "re_line": [20]}, {"id": 13, "in_line": 3}])");
    EXPECT_EQ(BaseOrderManager::GetTotalPrice({3, 4}), 145);  // nothing is open yet
    Open({1});
    EXPECT_EQ(Open({4})->rewardNums[0], 120);  // the player is too new
    SetLevel(15);
    for (auto [item, price] : {std::pair(4, 90), {3, 15}, {12, 145}, {13, 260}})
        EXPECT_EQ(Open({item})->rewardNums[0], price) << item;
    SetLevel(1);
    EXPECT_EQ(Orders().GenerateOrder({.requirements = {2}, .coinFactor = 150})->rewardNums[0], 10);
    EXPECT_EQ(Orders().GenerateOrder({.requirements = {1}, .coinFactor = 10})->rewardNums[0], 1);
    EXPECT_EQ(BaseOrderManager::GetDetectiveCoin(*Open({12, 13})), 10);
}

TEST_F(ServingTest, AnOrderIsServedWholeOrNotAtAllAndOnlyOnce) {
    OrderPtr order = Open({2, 2, 11}, Slot::Slot1, 305);
    int counted = 0;
    OrderHooks::Instance().counted.Add(OrderCounter::AdOrderCount, {&owner, [&](const ServedOrder&) { ++counted; }});
    Put(5, 2);
    Put(6, 11, State::locked);
    Merge().AddBagItem(Loose(2), Main);
    EXPECT_FALSE(Orders().Serve(order, {}));
    EXPECT_EQ(Cell(5)->id, 2);
    EXPECT_EQ(counted, 0);

    Merge().GetStorageBoard(Main)->vipBags.Add(Loose(11));
    ASSERT_TRUE(Orders().Serve(order, {}));
    EXPECT_EQ(Cell(5)->id, -1);
    EXPECT_EQ(Cell(6)->id, 11);
    EXPECT_EQ(Merge().GetBagCount(Main), 0);
    EXPECT_TRUE(Merge().GetStorageBoard(Main)->vipBags.IsEmpty());
    EXPECT_TRUE(Orders().IsFinishOrder(305));

    EXPECT_FALSE(Orders().Serve(order, {.checkHave = false}));
    EXPECT_EQ(Coins(), 24);
    EXPECT_EQ(counted, 1);
}

TEST_F(ServingTest, EventsJoinInTheirOrderAndMaySwapTheCoins) {
    struct : RecoverCoinEvent {
        int ChangeTaskRewardType(int id) const override {
            return id == UserData::Coin ? UserData::RecoverCoinStar : id;
        }
    } recovery;
    recovery.Use();
    std::string steps;
    auto note = [&](const char* step) {
        return [&steps, step](const ServedOrder&) {
            steps += Format("{0}:{1} ", step, UserData::Instance().GetRes(UserData::RecoverCoinStar));
        };
    };
    OrderHooks& hooks = OrderHooks::Instance();
    hooks.finished.Add(OrderFinished::PigBank, {&owner, note("pig")});
    hooks.tokens.Add(OrderToken::DayLoop, {&owner, note("loop")});
    hooks.tokens.Add(OrderToken::Detective, {&owner, note("detective")});
    hooks.tip.Add(OrderTip::DayLoop, [](const ServedOrder&, ResList& tips) {
        tips = {{UserData::DayLoop, 2}, {UserData::MoleRacing, 0}};
    });

    auto served = Orders().Serve(Open({3}), {.checkHave = false});
    EXPECT_EQ(steps, "detective:0 loop:0 pig:25 ");
    EXPECT_EQ(served->tips, (ResList{{UserData::Coin, 25}, {UserData::DayLoop, 2}}));
    EXPECT_EQ(Coins(), 0);
    EXPECT_EQ(SavedHome().totalDecoCoin, 25);
}

TEST_F(ServingTest, AnalyticsHearsOfNewAndServedOrders) {
    GameBIManager::Instance().gameEventSent.Add(
        {&owner, [this](Protocol::GameEventType, const std::string& a, const std::string& b) {
             heard.push_back(a + "|" + b);
         }});
    Sheets().OrderFixList.Read(
        R"([{"Id": 7, "Slots": [1], "Requirements": [2]}, {"Id": 8, "Slots": [2], "Requirements": [3]}])");
    Finish(Open({1, 11}));
    EXPECT_THAT(heard,
                ElementsAre("Key_1_1_0|1:1 11:1 ", "Key_2_7_0|2:1 ", "Key_3_8_0|3:1 ", "Key_1_1_0|Key_2_7_Key_3_8"));
}

TEST_F(ServingTest, BrokenOrdersAndEmptySheetsAreLoggedAndTheRestGoesOn) {
    Open({777}), Open({}, Slot::Slot2);
    OrderPtr good = Open({1}, Slot::Slot3);
    Sheets() = Config::OrderConfigManager();
    Orders().Init();
    EXPECT_THAT(SavedOrders().orders.Copy(), ElementsAre(good));
    EXPECT_THAT(Log::Entries(),
                testing::Contains(testing::Field(&Log::Entry::text, "the order sheet orderitem is empty")));
    EXPECT_THAT(Log::Entries().back().text, testing::HasSubstr("Key_2_2"));
    Put(0, 1);
    EXPECT_TRUE(Orders().Serve(good, {}));
    EXPECT_EQ(Coins(), 5);
}

TEST_F(ServingTest, AnOrderForAnItemWithoutARowWaitsForIt) {
    OrderPtr unknown = Open({1, 777}), good = Open({1}, Slot::Slot2);
    Orders().Init();
    EXPECT_THAT(SavedOrders().orders.Copy(), ElementsAre(good));
    Rows(R"({"id": 777, "type": 1, "in_line": 77, "next_level": -1})");
    Orders().Init();
    EXPECT_THAT(SavedOrders().orders.Copy(), ElementsAre(unknown, good));
}

TEST_F(ServingTest, NobodyOrdersFromAPlayerWhoHasLoggedOut) {
    Sheets().OrderFixList.Read(R"([{"Id": 7, "Slots": [1], "Requirements": [2]}])");
    Orders().Init();
    for (bool isThere : {false, true}) {
        if (isThere) Presence::Instance().Begin();
        for (int second = 0; second < 60; ++second) Frame(1);
        EXPECT_EQ(Orders().HaveOrder(7), isThere);
    }
    Presence::Instance().End();
}
