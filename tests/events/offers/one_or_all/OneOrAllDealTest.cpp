#include "events/offers/one_or_all/OneOrAllDeal.h"

#include <string>
#include <vector>

#include "GameTest.h"
#include "events/album/model/CardCollectionActivityModel.h"
#include "events/kit/EventTrial.h"
#include "game/economy/UserData.h"
#include "platform/scene/Node.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UIWindow.h"

using namespace Game;

namespace {

class OneOrAllDealTest : public GameTest {
protected:
    static constexpr auto Window = UINameConst::UIPopupMultipleGift;

    // Level 1 has packs of 1 and 10 gems. Level 2 has one pack, which holds `other`.
    static std::string Sheets(int other = 102, const std::string& packsOfLevelOne = "[1, 2]") {
        return R"({"threegiftlevelconfig": [{"id": 2, "packageList": [3], "shopId": 7410},
                                            {"id": 1, "shopId": 7400, "packageList": )" +
               packsOfLevelOne + R"(}], "threegiftconfig": [
            {"id": 1, "shopId": 7401, "contain": [101], "containCount": [1]},
            {"id": 2, "shopId": 7402, "contain": [101], "containCount": [10]},
            {"id": 3, "shopId": 7411, "containCount": [1], "contain": [)" +
               std::to_string(other) + "]}]}";
    }
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        EventTrials::RaiseLevelFor(Jars());
    }
    static MultipleGiftModel& Jars() { return MultipleGiftModel::Instance(); }
    static void Schedule(const std::string& run, const std::string& sheets = Sheets()) {
        EventTrials::Schedule(Jars(), {.id = run, .config = sheets});
    }
    static int GemsFor(int shopId, OneOrAllDeal& deal = Jars()) {
        int before = UserData::Instance().GetRes(UserData::Diamond);
        deal.Deliver(*StoreModel::GetShopConfigById(shopId));
        return UserData::Instance().GetRes(UserData::Diamond) - before;
    }
};

TEST_F(OneOrAllDealTest, OnePackOrAllEndTheDealUntilTheNextRun) {
    Schedule("first");
    EXPECT_EQ(GemsFor(7402), 10);
    EXPECT_FALSE(Jars().CanShowJoin());
    EventTrials::Schedule(Jars(), {.id = "first", .end = 99'999, .config = Sheets()});
    EXPECT_FALSE(Jars().CanShowJoin());
    EXPECT_FALSE(Jars().CanShowUI());

    Schedule("second");
    EXPECT_TRUE(Jars().CanShowUI());
    EXPECT_FALSE(Jars().CanShowUI());
    EXPECT_EQ(GemsFor(7400), 11);
    Run(0.5);
    EXPECT_FALSE(IsOpen(Window));
}

TEST_F(OneOrAllDealTest, OnlyABuyerIsOfferedTheNextLevelAndOnlyDuringARace) {
    auto levelOfRun = [](const std::string& run) {
        Schedule(run);
        return int(Jars().ThreeGiftLevelConfigList()->id);
    };
    Schedule("a");
    GemsFor(7401);
    EXPECT_EQ(levelOfRun("b"), 1);
    Play("option event-join balloon_race");
    EXPECT_EQ(levelOfRun("c"), 1);
    GemsFor(7401);
    EXPECT_EQ(levelOfRun("d"), 2);
    EXPECT_TRUE(Jars().CanShowJoin());
}

TEST_F(OneOrAllDealTest, LevelZeroIsTheFirstRowAndAnUnknownLevelHidesTheDeal) {
    Schedule("first");
    Play("option LevelThreeGift 0");
    EXPECT_EQ(Jars().ThreeGiftLevelConfigList()->id, 2);
    Play("option LevelThreeGift 7");
    EXPECT_FALSE(Jars().CanShowJoin());
}

TEST_F(OneOrAllDealTest, CardsInAnyPackHideTheDealWhileThereIsNoAlbum) {
    Schedule("cards", Sheets(911));
    EXPECT_FALSE(Jars().CanShowJoin());
    Schedule("plain");
    EXPECT_TRUE(Jars().CanShowJoin());
}

TEST_F(OneOrAllDealTest, ATextWithALevelThatTheWindowCannotShowIsRefused) {
    for (const char* packs : {"[1, 99]", "[1, 2, 1, 2]", "[]"})
        EXPECT_FALSE(Jars().Info().loadSheets(Sheets(102, packs))) << packs;
}

TEST_F(OneOrAllDealTest, AWildCardExplainsItselfForThreeSeconds) {
    EventTrials::RaiseLevelFor(CardCollectionActivityModel::Instance());
    EventTrials::Schedule(CardCollectionActivityModel::Instance(), {});
    Schedule("wild", Sheets(923, "[3]"));
    UIWindow* window = UIManager::Instance().OpenHomeWindow(Window);
    Run(0.5);
    Tap(Window, "Root/Gift1/Rewards/Item1/TipsBtn");
    Run(2.8);
    EXPECT_TRUE(window->Child("Root/Gift1/ReceiveTips").IsActive());
    Run(0.4);
    EXPECT_FALSE(window->Child("Root/Gift1/ReceiveTips").IsActive());
    EXPECT_FALSE(window->Child("Root/Gift2").IsActive());
}

TEST_F(OneOrAllDealTest, TheWindowShowsAndSellsTheLevelOfTheRunAndReportsIt) {
    std::vector<std::string> reports;
    const Object listener;
    GameBIManager::Instance().gameEventSent.Add(
        {&listener, [&](Protocol::GameEventType type, const std::string& shopId, const std::string&) {
             if (type == Protocol::GAME_EVENT_ONEORALL_DEALS_POP) reports.push_back("pop");
             if (type == Protocol::GAME_EVENT_ONEORALL_DEALS_PURCHASE) reports.push_back(shopId);
         }});
    Schedule("first");
    ASSERT_TRUE(Jars().CanShowUI());
    Play("option LevelThreeGift 2", "run 1.1");
    EXPECT_FALSE(Find(Window, "Root").Find("Gift2")->IsActive());
    Tap(Window, "Root/Button");
    Run(0.2);
    EXPECT_EQ(reports, (std::vector<std::string>{"pop", "7410"}));
}

TEST_F(OneOrAllDealTest, TheTinsKeepARecordOfTheirOwnAndAreNotForSale) {
    ThreeGiftModel& tins = ThreeGiftModel::Instance();
    Schedule("first");
    EventTrials::Schedule(tins, {});
    int shopId = tins.ThreeGiftLevelConfigList()->shopId;
    EXPECT_FALSE(StoreModel::Instance().IsOnSale(*StoreModel::GetShopConfigById(shopId)));
    EXPECT_GT(GemsFor(shopId, tins), 0);
    EXPECT_FALSE(tins.CanShowJoin());
    EXPECT_TRUE(Jars().CanShowJoin());
}

}
