#pragma once
// Base of tests of the order model: the small item table of the merge tests, and order sheets to match.
#include "config/order/OrderConfigManager.h"
#include "game/merge/MergeTest.h"
#include "game/orders/model/BaseOrderManager.h"
#include "sdk/storage/records/Order.h"

class OrderTest : public MergeTest {
protected:
    using Slot = Game::SlotType;
    using Type = Game::OrderType;
    using Ints = std::vector<int>;

    // Apples 1 to 4 and pears 11 to 13 can be ordered.
    OrderTest() {
        Sheets() = Config::OrderConfigManager();
        Sheets().OrderCommonList.Read(R"([{"WightLocgicLimit": 10, "Unlock": 15, "PriceReduce": 30,
            "PriceReduceSameBuild": 5, "MinSameLine": 60, "MinSameBuild": 90, "HighLevel": 3, "Weight_reduce_ratio": 50}])");
        Sheets().OrderItemList.Read(R"([
            {"Id": 1, "Difficulty": 1, "Price": 5, "Weight": 1, "WeightMultiple": 1},
            {"Id": 2, "Difficulty": 2, "Price": 7, "Weight": 1, "WeightMultiple": 1, "TiggerNumber": 3, "RecommendedNumber": 2},
            {"Id": 3, "Difficulty": 4, "Price": 25, "Weight": 1, "WeightMultiple": 1},
            {"Id": 4, "Difficulty": 24, "Price": 120, "Weight": 1, "WeightMultiple": 1},
            {"Id": 11, "Difficulty": 1, "Price": 10, "Weight": 2, "WeightMultiple": 1},
            {"Id": 12, "Difficulty": 2, "Price": 150, "Weight": 2, "WeightMultiple": 1},
            {"Id": 13, "Difficulty": 4, "Price": 260, "Weight": 2, "WeightMultiple": 1}])");
        Sheets().OrderFilterList.Read(
            R"([{"Id": 1, "FirstMin": -1, "FirstMax": -1, "SecondMax": -1, "ThirdMax": -1}])");
        Sheets().OrderWeightList.Read(R"([{"Level": 1, "OneItemWeight": 1}])");
        Sheets().OrderHead2List.Read(R"([{"Id": 101}, {"Id": 102}, {"Id": 201, "Type": 1}, {"Id": 301, "Type": 2}])");
        Merge().Refresh(Main);
        SetLevel(1);
    }

    static Config::OrderConfigManager& Sheets() { return Config::OrderConfigManager::Instance(); }
    static Game::BaseOrderManager& Orders() { return Game::BaseOrderManager::Instance(); }

    // Lets orders of one random type come, with a wait of a minute.
    static void AllowRandom(Type type, int point = 0) {
        Sheets().OrderRandomList.Read(Platform::Format(
            R"([{{"OrderType": {0}, "Filters": [99, 1], "RefreshTime": 60, "Point": {1}}}])", int(type), point));
    }
    static Game::OrderPtr Open(Ints items, Slot slot = Slot::Slot1, int id = -1) {
        return Orders().GenerateOrder({.id = id, .requirements = items, .slot = slot});
    }
    // Serves the order without its items and returns the orders that follow.
    static Game::OrderList Finish(Game::OrderPtr order) {
        return Orders().Serve(order, {.checkHave = false})->newOrders;
    }
    static Game::OrderList Refill() { return Orders().TryCreateOrder(nullptr); }
};
