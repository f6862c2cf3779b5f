#include "GameTest.h"
#include "events/errands/postcard_day/FrenzyCardConfigManager.h"
#include "events/errands/postcard_day/FrenzyCardModel.h"
#include "events/kit/EventTrial.h"
#include "game/orders/strip/BaseOrderController.h"
#include "sdk/storage/records/Order.h"

using namespace Game;

namespace {

class FrenzyCardTest : public GameTest {
protected:
    void StartWith(const std::string& rows) {
        StartGame();
        EventTrials::RaiseLevelFor(FrenzyCardModel::Instance());
        EventTrials::Schedule(FrenzyCardModel::Instance(), {.config = R"({"frenzycardreward": [)" + rows + "]}"});
    }
    static int CardOf(int slot, const std::vector<int>& items) {
        StorageOrderItem order;
        order.slot = slot;
        order.needItemIds.AddRange(items);
        order.needItemNums.AddRange(std::vector(items.size(), 2));
        return FrenzyCardModel::Instance().GetOrderRewardCardId(order);
    }
};

// The items 11002 to 11006 have the difficulties 2, 4, 8, 16 and 32.
TEST_F(FrenzyCardTest, TheCardFollowsSlotAndDifficulty) {
    StartWith(R"({"Id": 1, "SlotId": 3, "OrderPriceMax": [4, 8, 16], "RewardCardId": [911, 0, 913]},
                 {"Id": 2, "SlotId": 3, "OrderPriceMax": [2], "RewardCardId": [915]})");
    EXPECT_EQ(CardOf(3, {11002}), 0);         // on the lowest bound of both rows
    EXPECT_EQ(CardOf(3, {11003}), 915);       // below the first row, so the second one answers
    EXPECT_EQ(CardOf(3, {11004}), 911);       // on an upper bound; the count of 2 does not weigh in
    EXPECT_EQ(CardOf(3, {11004, 11002}), 0);  // a band without a card
    EXPECT_EQ(CardOf(3, {11006}), 913);
    EXPECT_EQ(CardOf(4, {11006}), 0);

    Play("option level 12");
    EXPECT_EQ(CardOf(3, {11006}), 0);
}

TEST_F(FrenzyCardTest, ASheetWithTooFewCardsGivesWayToTheBuiltInOne) {
    StartWith(R"({"Id": 1, "SlotId": 3, "OrderPriceMax": [4, 8], "RewardCardId": [911]})");
    EXPECT_FALSE(Config::FrenzyCardConfigManager::Instance().ConfigFromRemote);
    EXPECT_EQ(CardOf(3, {11007}), 911);
}

TEST_F(FrenzyCardTest, TheBadgeOfAnOrderFollowsAnotherText) {
    StartWith(R"({"Id": 1, "SlotId": 4, "OrderPriceMax": [2], "RewardCardId": [911]})");
    GoToBoard();
    Play("option slot-order 4=11007", "run 2");
    EXPECT_TRUE(BaseOrderController::Instance()->GetFrenzyCardIndex());
    EventTrials::Schedule(FrenzyCardModel::Instance(), {.end = 3600, .config = R"({"frenzycardreward": [
        {"Id": 1, "SlotId": 4, "OrderPriceMax": [2], "RewardCardId": [0]}]})"});
    Run(1.1);
    EXPECT_FALSE(BaseOrderController::Instance()->GetFrenzyCardIndex());
}

}
