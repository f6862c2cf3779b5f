#include <filesystem>

#include "GameTest.h"
#include "config/global/ShopTables.h"
#include "events/boards/butterfly/ButterflyWorkShopModel.h"
#include "events/kit/EventTrial.h"
#include "events/kit/boards/EventBoards.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "platform/assets/Assets.h"
#include "platform/data/Files.h"
#include "store/model/StoreModel.h"

using namespace Game;
using testing::ElementsAre;

namespace {

constexpr int Eggs = 2205101, Nibbler = 2205102, Caterpillar = 2205103, Butterfly = 2205105;

// Every tap brings eggs, until ten have come in a day. The kinds fly in the order 1, 1, 1, 2, and kind 1 has two slots.
constexpr const char* Sheets = R"({
    "butterflyworkshopconfig": [{"Id": 1, "LineId": 22051, "InitItems": [1, 1, 2], "OutPut": [2205101], "Weight": [100],
                                 "MaxWeight": 100, "RewardId": [101, 101, 101], "RewardNum": [1, 10, 100]}],
    "butterflyworkshoprewardconfig": [{"Id": 1, "Reward": [1, 2]}, {"Id": 2, "Reward": [3]}],
    "butterflyrandomconfig": [{"Id": 7, "Order": [1, 1, 1, 2]}],
    "stagerewardconfig": [{"Id": 1, "Score": 2, "RewardId": [2205101], "RewardNum": [9]},
                          {"Id": 2, "Score": 1, "RewardId": [2205102], "Loop": true},
                          {"Id": 3, "Score": 1, "RewardId": [2205103], "Loop": true}],
    "butterflyworkshopproductattenuationconfig": [{"Id": 1, "ProductCount": 10, "TotalWeightMulti": 4}],
    "butterflyworkshoppackageconfig": [{"Id": 1, "RewardId": [2205105, 101], "RewardCount": [3, 40], "ShopId": 4800}]})";

class ButterflyWorkShopTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::RaiseLevelFor(Model());
        EventTrials::Schedule(Model(), {.config = Sheets});
        Model().Storage().isStart = true;
        Play("option gems 0");
    }
    static ButterflyWorkShopModel& Model() { return ButterflyWorkShopModel::Instance(); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }
    static int FindsIn(int taps, int doublings = 0) {
        Model().UnSetItems().Clear();
        for (int i = 0; i < taps; ++i)
            BoardHooks::Instance().energyTapped.Raise({.board = MergeBoardEnum::Main, .doublings = doublings});
        return static_cast<int>(Model().UnSetItems().Count());
    }
};

TEST_F(ButterflyWorkShopTest, FindsGrowWithTheMultiplierAndGetRarerUntilTheNextDay) {
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Eggs, Eggs, Nibbler));
    FindsIn(1, 2);
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Caterpillar));
    FindsIn(1, 9);
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Butterfly));
    EXPECT_EQ(FindsIn(8), 8);
    EXPECT_NEAR(FindsIn(200), 50, 25);
    Play("clock +86400");
    EXPECT_EQ(FindsIn(10), 10);
    Model().Storage().isStart = false;
    EXPECT_EQ(FindsIn(50), 0);
}

TEST_F(ButterflyWorkShopTest, EachSlotPaysOnceInARoundAndTheStagesLoop) {
    Model().UnSetItems().Clear();
    EXPECT_FALSE(Model().OnUseItem(0, Caterpillar));
    std::vector<int> gems;
    for (int i = 0; i < 6; ++i) {
        Model().OnUseItem(0, Butterfly);
        if (i != 0 && i != 4) gems.push_back(Gems());  // the first slot of a round is either of two
    }
    EXPECT_THAT(gems, ElementsAre(11, 11, 111, 122));
    EXPECT_EQ(Model().Storage().level, 1);
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Eggs, Nibbler, Caterpillar, Nibbler, Caterpillar));
}

TEST_F(ButterflyWorkShopTest, AKindThatIsMissingStillFliesToItsSlots) {
    std::string text = Sheets;
    const std::string kind = R"(, {"Id": 2, "Reward": [3]})";
    text.erase(text.find(kind), kind.size());
    EventTrials::Schedule(Model(), {.end = 7200, .config = text});
    for (int i = 0; i < 4; ++i) Model().OnUseItem(0, Butterfly);
    EXPECT_EQ(Gems(), 111);
}

// The only slot that is left has not been reached yet.
TEST_F(ButterflyWorkShopTest, ASlotThatAnotherTextLeavesAloneIsStillToBeReached) {
    Model().Storage().claimedItem.AddRange(std::vector{2, 3});
    std::string text = Sheets;
    for (const auto& [old, next] :
         {std::pair("[101, 101, 101]", "[101]"),
          {"[1, 10, 100]", "[178]"},
          {R"("Reward": [1, 2]}, {"Id": 2, "Reward": [3]})", R"("Reward": [1]}, {"Id": 2, "Reward": [1]})"}})
        text.replace(text.find(old), std::string_view(old).size(), next);
    EventTrials::Schedule(Model(), {.end = 7201, .config = text});
    Model().OpenMainPopup();
    Play("run 0.5", R"(expect texts has "178")");
    EXPECT_EQ(Model().Storage().level, 0);
    Model().OnUseItem(0, Butterfly);
    EXPECT_EQ(Gems(), 178);
}

TEST_F(ButterflyWorkShopTest, AMissingFactorDoesNotMakeItemsCommon) {
    std::string text = Sheets;
    text.replace(text.find(R"("TotalWeightMulti": 4})"), 22,
                 R"("TotalWeightMulti": 4}, {"Id": 2, "ProductCount": 20})");
    EXPECT_FALSE(Model().Info().loadSheets(text));
}

// A server may name what only a later version has, but not where each thing has its place. Gems are the goods of shop
// row 101.
TEST_F(ButterflyWorkShopTest, OnlyWhatThePlayerCanGetIsPromisedOrSold) {
    auto isTakenWith = [](std::string_view old, std::string_view next) {
        std::string text = Sheets;
        text.replace(text.find(old), old.size(), next);
        return Model().Info().loadSheets(text);
    };
    EXPECT_TRUE(
        isTakenWith(R"("OutPut": [2205101], "Weight": [100])", R"("OutPut": [7777777, 2205101], "Weight": [20, 80])"));
    EXPECT_FALSE(isTakenWith(R"("RewardId": [101, 101, 101])", R"("RewardId": [101, 7777777, 101])"));
    EXPECT_FALSE(isTakenWith(R"("ShopId": 4800})", R"("ShopId": 101})"));
    EXPECT_FALSE(isTakenWith("[2205105, 101]", "[7777777, 101]"));
}

TEST_F(ButterflyWorkShopTest, AFullBoardKeepsTheItemAndOnlyANewRunClearsIt) {
    MergeManager& merge = MergeManager::Instance();
    FindsIn(8);
    Model().UnSetItems().AddRange(std::vector(3, Eggs));
    Model().OpenMainPopup();
    Basket basket{&Model().UnSetItems()};
    for (int i = 0; i < 10; ++i) EXPECT_GE(basket.PlaceFirst(Model().BoardId, 1), 0);
    EXPECT_EQ(basket.PlaceFirst(Model().BoardId, 1), -1);
    EXPECT_EQ(Model().UnSetItems().Count(), 1u);

    Model().CanShowUI();
    EventTrials::Schedule(Model(), {.end = 100 * 3600, .config = Sheets});
    EXPECT_TRUE(merge.MergeBoardIsFull(Model().BoardId));
    EventTrials::Schedule(Model(), {.id = "next"});
    EXPECT_EQ(merge.MergeBoardID1(), MergeBoardEnum::Main);
    Model().OpenMainPopup();
    EXPECT_EQ(merge.GetEmptBoardItemCount(Model().BoardId), 10);
}

TEST_F(ButterflyWorkShopTest, AButterflyThatIsPaidForAfterTheEndWaitsForTheNextRun) {
    const Config::TableShop& pack = *StoreModel::GetShopConfigById(4800);
    MergeManager& merge = MergeManager::Instance();
    int queued = merge.GetRewardCount(MergeBoardEnum::Main);
    Model().UnSetItems().Clear();
    Model().Deliver(pack);
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Butterfly, Butterfly, Butterfly));
    EXPECT_EQ(merge.GetRewardCount(MergeBoardEnum::Main), queued);

    Play("clock +200000");
    Model().Deliver(pack);
    EXPECT_EQ(merge.GetRewardCount(MergeBoardEnum::Main), queued);
    EXPECT_EQ(Gems(), 80);
    EventTrials::Schedule(Model(), {.id = "next", .config = Sheets});
    Run(1);
    EXPECT_THAT(Model().UnSetItems().Copy(), ElementsAre(Eggs, Eggs, Nibbler, Butterfly, Butterfly, Butterfly));
}

TEST_F(ButterflyWorkShopTest, PaidPiecesWaitForTheSheetsThatKnowTheirBoard) {
    ExpectError("has no rows");
    const Config::TableShop& row = *StoreModel::GetShopConfigById(4800);
    Model().NotePurchaseStarted(row);
    EXPECT_TRUE(Model().CanDeliver(row));
    std::filesystem::remove_all(Files::Join(Files::DataFolder(), "events"));  // those that the device has kept
    auto shipped = Assets::Load<TextAsset>(Config::ButterflyWorkShopConfigManager::path);
    const std::string text = std::exchange(shipped->text, "{}");
    EventTrials::Schedule(Model(), {.id = "next"});
    EXPECT_FALSE(Model().CanDeliver(row));
    shipped->text = text;
}

}
