#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/offers/OfferAnalytics.h"
#include "events/offers/daily/DailyGiftModel.h"
#include "game/economy/UserData.h"
#include "store/model/StoreModel.h"

using namespace Game;

namespace {

class DailyGiftTest : public GameTest {
protected:
    // The packs give 1, 10 and 100 gems. A new player belongs to group 1.
    void Begin(const std::string& packsOfGroupOne = "[1, 2]") {
        StartGame();
        EventTrials::RaiseLevelFor(Model());
        Schedule(packsOfGroupOne);
        gemsBefore = UserData::Instance().GetRes(UserData::Diamond);
    }
    static void Schedule(const std::string& packsOfGroupOne) {
        EventTrials::Schedule(Model(), {.config = R"({"dailygiftreward": [
            {"Id": 1, "RewardId": [101], "Amount": [1], "ShopId": 7101},
            {"Id": 2, "RewardId": [101], "Amount": [10], "ShopId": 7102},
            {"Id": 3, "RewardId": [101], "Amount": [100], "ShopId": 7103}],
            "dailygiftconfig": [{"Id": 2, "UserGroup": 2, "RewardId": [3]}, {"Id": 1, "UserGroup": 1, "RewardId": )" +
                                                  packsOfGroupOne + "}]}"});
    }
    static DailyGiftModel& Model() { return DailyGiftModel::Instance(); }
    static int PackOnOffer() { return Model().IsOnOffer() ? int(Model().GetCurrentRewards()->Id) : 0; }
    int GemsGained() const { return UserData::Instance().GetRes(UserData::Diamond) - gemsBefore; }
    static void Pay(int shopId) { Model().Deliver(*StoreModel::GetShopConfigById(shopId)); }
    void PassMidnight() { Play("clock +50400"); }

    int gemsBefore = 0;
};

TEST_F(DailyGiftTest, ThePacksAreSoldInOrderAndComeBackAfterMidnight) {
    Begin();
    OfferAnalytics analytics;
    EXPECT_EQ(PackOnOffer(), 1);
    Pay(7101);
    EXPECT_EQ(PackOnOffer(), 2);
    Pay(7102);
    EXPECT_EQ(PackOnOffer(), 0);
    EXPECT_EQ(GemsGained(), 11);
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_BUY_DAILY_GIFT_PACK), "1|1 2|1");
    EXPECT_FALSE(Model().CanShowUI());

    PassMidnight();
    EXPECT_EQ(PackOnOffer(), 1);
    EXPECT_TRUE(Model().CanShowUI());
    EXPECT_FALSE(Model().CanShowUI());
}

TEST_F(DailyGiftTest, ThePacksComeWithTheLevelThatUnlocksThem) {
    StartGame();
    Play(Format("option level {0}", Model().UnlockLevel() - 1));
    EventTrials::Schedule(Model(), {});
    Run(2);
    EXPECT_FALSE(Model().IsOnOffer());
    EventTrials::RaiseLevelFor(Model());
    Run(1.1f);
    EXPECT_TRUE(Model().IsOnOffer());
}

TEST_F(DailyGiftTest, OnlyADayWithAPurchaseChoosesTheGroupAnew) {
    Begin();
    Model().Storage().groupId = 2;
    PassMidnight();
    EXPECT_EQ(PackOnOffer(), 3);
    Pay(7103);
    Play("option ResetDailyGiftBuyTime");
    EXPECT_EQ(PackOnOffer(), 1);
}

TEST_F(DailyGiftTest, APaymentThatCrossesMidnightBringsItsOwnPackAndCountsForTheNewDay) {
    Begin();
    Pay(7101);
    PassMidnight();
    Pay(7102);
    EXPECT_EQ(GemsGained(), 11);
    EXPECT_EQ(Model().GetBuyProgress().bought, 1);
}

}
