#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/offers/seasonal/ChristmasGiftModel.h"

using namespace Game;

namespace {

class ChristmasGiftTest : public GameTest {
protected:
    static ChristmasGiftModel& Hamper() { return ChristmasGiftModel::Instance(); }
    void SetUp() override {
        StartGame();
        EventTrials::RaiseLevelFor(Hamper());
    }
};

TEST_F(ChristmasGiftTest, TheTierIsKeptForTheRun) {
    Play("option pay-level 3");
    EventTrials::Schedule(Hamper(), {.id = "first"});
    Play("option pay-level 1");
    EventTrials::Schedule(Hamper(), {.id = "first"});
    EXPECT_EQ(Hamper().GetRewardConfig()->ShopId, 8002);
    EventTrials::Schedule(Hamper(), {.id = "second"});
    EXPECT_EQ(Hamper().GetRewardConfig()->ShopId, 8000);

    Play("option SetGiftType 9");
    EXPECT_FALSE(Hamper().IsOnOffer());
    EXPECT_FALSE(Hamper().CanShowUI());
}

TEST_F(ChristmasGiftTest, OfTiersThatShareAShopRowThePlayerGetsTheirOwn) {
    Play("option pay-level 2");
    EventTrials::Schedule(Hamper(), {.config = R"({"christmasgiftactivityconfig": [
        {"Id": 1, "ShopId": 8000, "Contain": [101], "ContainCount": [1]},
        {"Id": 2, "ShopId": 8000, "Contain": [101], "ContainCount": [2]}]})"});
    EXPECT_EQ(Hamper().FindPack(8000), (ResList{{101, 2}}));
}

TEST_F(ChristmasGiftTest, ItPopsUpOnceADayUntilTheEndThatWasSentLast) {
    EventTrials::Schedule(Hamper(), {.end = 3600});
    EXPECT_TRUE(Hamper().CanShowUI());
    Play("run 1", "back", "run 1");
    EXPECT_FALSE(Hamper().CanShowUI());

    EventTrials::Schedule(Hamper(), {.end = 30 * 3600});
    Play("clock +86400");
    EXPECT_TRUE(Hamper().CanShowUI());
    Run(2);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupChristmasGiftPack));
    Play("clock +86400", "run 2");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupChristmasGiftPack));
    EXPECT_FALSE(Hamper().CanShowUI());
}

}
