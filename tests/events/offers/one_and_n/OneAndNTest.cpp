#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "events/kit/EventTrial.h"
#include "events/offers/one_and_n/OneAndNModel.h"
#include "game/economy/UserData.h"
#include "platform/core/Format.h"

using namespace Game;

namespace {

class OneAndNTest : public GameTest {
protected:
    void SetUp() override {
        GoToBoard();
        Play("option level 16", "option gems 0");
    }

    static OneAndNModel& Ducks() { return OneAndFourModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static void Pay(int shopId) { Ducks().Deliver(*Config::GlobalConfigManager::GetTableShopByID(shopId)); }

    // Step 1 is paid and brings 1 gem. Steps 2 and 3 are free and bring 10 and 100. Nobody can take step 4.
    static void Schedule(const std::string& groups, const std::string& run = "trial", int shopId = 7900) {
        std::string sheets = R"({"oneandfourconfig": [)" + groups + R"(], "oneandfourreward": [
            {"Id": 1, "RewardId": [101], "Amount": [1], "ConsumeType": 2, "ConsumeAmount": )" +
                             std::to_string(shopId) + R"(},
            {"Id": 2, "RewardId": [101], "Amount": [10], "ConsumeType": 1},
            {"Id": 3, "RewardId": [101], "Amount": [100], "ConsumeType": 1},
            {"Id": 4, "RewardId": [101], "Amount": [1000], "ConsumeType": 7}]})";
        EventTrials::Schedule(Ducks(), {.id = run, .config = sheets});
    }
    static std::string Group(int group, const char* steps) {
        static int id = 0;
        return Format(R"({{"Id": {0}, "UserGroup": {1}, "ListData": [{2}]}})", ++id, group, steps);
    }
};

TEST_F(OneAndNTest, StepsAreTakenOnceAndInTurn) {
    Schedule(Group(1, "1, 2") + "," + Group(1, "3, 4"));
    ASSERT_EQ(Ducks().GetRewards().size(), 4u);
    EXPECT_TRUE(Ducks().CanBuy());
    Ducks().GiftBagSendOneGetReward(1);
    EXPECT_EQ(Gems(), 0) << "the free step is still locked";

    Pay(7900);
    EXPECT_TRUE(Ducks().CanShowUI());
    for (int index : {2, 1, 1, 0, -1, 9}) Ducks().GiftBagSendOneGetReward(index);
    EXPECT_EQ(Gems(), 11);
    for (int index : {2, 3}) Ducks().GiftBagSendOneGetReward(index);
    EXPECT_EQ(Gems(), 111);

    Pay(7900);
    EXPECT_EQ(Gems(), 112) << "a payment for a step that lies behind still brings its pack";
    EXPECT_EQ(Ducks().GetCurIndex(), 3);
}

TEST_F(OneAndNTest, APaymentForAStepFurtherOnCostsNoFreeStep) {
    Schedule(Group(1, "2, 3, 1"));
    Pay(7900);
    EXPECT_EQ(Gems(), 11);
    for (int index : {0, 1}) Ducks().GiftBagSendOneGetReward(index);
    EXPECT_EQ(Gems(), 111);
}

TEST_F(OneAndNTest, TheEndPaysTheFreeStepsOfWhoeverHasPaidForThem) {
    const std::string run = Group(1, "1, 2, 3");
    Schedule(run, "nothing bought");
    Schedule(run, "bought");
    EXPECT_EQ(Gems(), 0);
    Pay(7900);
    Ducks().GiftBagSendOneGetReward(1);
    EXPECT_EQ(Gems(), 11);
    Play("clock +180000", "run 2");
    EXPECT_EQ(Gems(), 111);
    Schedule(run, "bought");  // the server has prolonged it
    EXPECT_FALSE(Ducks().IsOnOffer());

    Schedule(run, "replaced");
    Pay(7900);
    RestartGame();
    Schedule(run, "next");
    EXPECT_EQ(Gems(), 111 + 111);
    Play("clock +180000", "run 2");
    EXPECT_EQ(Gems(), 111 + 111);
}

TEST_F(OneAndNTest, ARunThatIsMissingAfterARestartKeepsItsSteps) {
    Schedule(Group(1, "1, 2"));
    Pay(7900);
    RestartGame();
    Ducks().UpdateActivityState();
    Schedule(Group(1, "1, 2"));
    EXPECT_EQ(Ducks().GetCurIndex(), 1);
    EXPECT_FALSE(Ducks().CanGetCurGift()) << "the last step does not count";
}

TEST_F(OneAndNTest, AfterARestartAPaymentWaitsForTheScheduleAndThenUnlocksTheNextStep) {
    const Config::TableShop& row = *Config::GlobalConfigManager::GetTableShopByID(7900);
    Schedule(Group(1, "1, 2"));
    Ducks().NotePurchaseStarted(row);
    RestartGame();
    EXPECT_FALSE(Ducks().CanDeliver(row));
    Schedule(Group(1, "1, 2"));
    ASSERT_TRUE(Ducks().CanDeliver(row));
    Ducks().Deliver(row);
    EXPECT_EQ(Gems(), 1);
    EXPECT_EQ(Ducks().GetCurIndex(), 1);
}

TEST_F(OneAndNTest, ARaceRaisesTheGroupOfThoseWhoTookPartLastTime) {
    const std::string groups = Group(1, "1, 2") + "," + Group(2, "1, 3");
    Schedule(groups, "before the race");
    Pay(7900);
    Schedule(groups, "still before it");
    EXPECT_EQ(Ducks().GetGroupId(), 1);

    Play("option event-join balloon_race");
    Schedule(groups, "nothing taken last time");
    EXPECT_EQ(Ducks().GetGroupId(), 1);
    Pay(7900);
    Schedule(groups, "raised");
    EXPECT_EQ(Ducks().GetGroupId(), 2);
    EXPECT_EQ(Ducks().GetCurIndex(), 0);
}

TEST_F(OneAndNTest, ItNeedsTheLevelAndRowsForTheGroupAndDropsUnsoundSheets) {
    Play("option level 14");
    Schedule(Group(1, "1, 2"));
    EXPECT_EQ(Ducks().GetGroupId(), 0);
    Play("option level 16");
    Ducks().UpdateActivityState();
    EXPECT_TRUE(Ducks().IsOnOffer());

    Schedule(Group(5, "1, 2"), "for others");
    EXPECT_FALSE(Ducks().IsOnOffer());
    EXPECT_FALSE(Ducks().TryPopUp());

    Schedule(Group(1, "1, 2"), "with the shop row of a gem pack", 101);
    EXPECT_FALSE(OneAndFourConfigManager::Instance().ConfigFromRemote);
    EXPECT_TRUE(Ducks().IsOnOffer());
}

TEST_F(OneAndNTest, ATextWithAPaidStepThatCannotBeSoldIsRefused) {
    constexpr int gemPack = 101;
    Schedule(Group(1, "1, 2") + "," + Group(2, "2, 3"), "trial", gemPack);
    EXPECT_FALSE(OneAndFourConfigManager::Instance().ConfigFromRemote);
}

TEST_F(OneAndNTest, AChainEndsWithTheLastStepThatItsWindowShows) {
    Schedule(Group(1, "1, 2, 3") + "," + Group(1, "2, 3, 2"));
    EXPECT_TRUE(OneAndFourConfigManager::Instance().ConfigFromRemote);
    Pay(7900);
    for (int index : {1, 2, 3, 4}) Ducks().GiftBagSendOneGetReward(index);
    EXPECT_EQ(Gems(), 1 + 10 + 100 + 10 + 100);
    EXPECT_FALSE(Ducks().IsOnOffer());
}

TEST_F(OneAndNTest, ItPopsUpOnceADay) {
    Schedule(Group(1, "1, 2"));
    EXPECT_TRUE(Ducks().TryPopUp());
    RestartGame();
    Schedule(Group(1, "1, 2"));
    EXPECT_FALSE(Ducks().TryPopUp());
    Play("clock +86400");
    EXPECT_TRUE(Ducks().TryPopUp());
}

TEST_F(OneAndNTest, EveryShippedChainFitsItsWindow) {
    OneAndNModel* chains[] = {&OneAndOneModel::Instance(), &OneAndTwoModel::Instance(), &OneAndThreeModel::Instance(),
                              &OneAndFourModel::Instance()};
    size_t length = 2;
    for (OneAndNModel* chain : chains) {
        EventTrials::Schedule(*chain, {});
        for (int group = 1; group <= 3; ++group) {
            SCOPED_TRACE(Format("{0}, group {1}", chain->Edition().name, group));
            EXPECT_EQ(chain->Edition().sheets().GetRewards(group).size(), length);
        }
        ++length;
    }
}

}
