#include "config/global/ItemTables.h"
#include "config/order/OrderConfigManager.h"
#include "game/economy/EconomyTest.h"
#include "game/economy/RewardBoxes.h"
#include "game/orders/model/OrderValue.h"
#include "sdk/storage/records/Order.h"

using namespace Game;

namespace {

class RewardValuesTest : public EconomyTest {};

TEST_F(RewardValuesTest, BoxesGiveAllOrOne) {
    Config::TableItemBox box;
    box.rewardId = {101, 102, 103};
    box.underLimit = {1, 10, 5};
    box.maxLimit = {2, 30, 6};
    EXPECT_THAT(CommonUtils::FormatRandomBoxShowReward(&box),
                testing::ElementsAre(ResData{101, 1, 1}, ResData{102, 10, 30}, ResData{103, 5, 5}));
    ResList all = CommonUtils::FormatRandomBoxFinalReward(&box);
    ASSERT_EQ(all.size(), 3u);
    EXPECT_EQ(all[0], (ResData{101, 1}));
    EXPECT_EQ(all[1].count % 5, 0);
    box.weighttype = 1;
    box.weight = {0, 0, 5};
    EXPECT_THAT(CommonUtils::FormatRandomBoxFinalReward(&box), testing::ElementsAre(ResData{103, 5}));
    box.weight = {};
    EXPECT_TRUE(CommonUtils::FormatRandomBoxFinalReward(&box).empty());
    box.maxLimit = {2};
    EXPECT_TRUE(CommonUtils::FormatRandomBoxFinalReward(&box).empty());
    EXPECT_EQ(Errors(), 2u);
    EXPECT_TRUE(CommonUtils::FormatRandomBoxFinalReward(nullptr).empty());
}

TEST_F(RewardValuesTest, AnOrderIsWorthItsCoinsOrWhatItAsksFor) {
    auto& orders = Config::OrderConfigManager::Instance();
    orders.InitConfig();
    const int apple = orders.OrderItemList.First()->Id;
    StorageOrderItem order;
    for (int i = 0; i < 2; ++i) order.needItemIds.Add(apple);
    EXPECT_EQ(CommonUtils::GetTaskValue(&order), 2 * orders.GetOrderItemPrice(apple));
    EXPECT_EQ(CommonUtils::GetTaskGetDifficulty(&order), 2 * orders.GetOrderItemDifficulty(apple));
    order.rewardIds.Add(UserData::Exp), order.rewardNums.Add(7);
    order.rewardIds.Add(UserData::Coin), order.rewardNums.Add(0);
    EXPECT_EQ(CommonUtils::GetTaskValue(&order), 2 * orders.GetOrderItemPrice(apple));
    order.rewardNums.Set(1, 85);
    EXPECT_EQ(CommonUtils::GetTaskValue(&order), 85);
    EXPECT_EQ(CommonUtils::GetTaskValue(nullptr), 0);
}

}
