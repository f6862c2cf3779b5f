#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/kit/guides/EventGuide.h"
#include "events/melon/patch/SummerWatermelonOneModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Merging.h"
#include "platform/core/Format.h"
#include "sdk/storage/StorageManager.h"
#include "store/model/StoreModel.h"
#include "tutorial/GuideSubSystem.h"

using namespace Game;

namespace {

constexpr int Seed = 380001, Sprout = 380002, Flower = 380003, LittleMelon = 380004, Slice = 380006;
constexpr int Coins = 10201, Tree = 100004;

class SummerWatermelonOneTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::RaiseLevelFor(Model());
        EventTrials::StartAndJoin(Model());
        Record().unSetItems.Clear();
        Merge().Refresh(Board);
    }
    static constexpr MergeBoardEnum Board = SummerWatermelonOneModel::BoardId;
    static SummerWatermelonOneModel& Model() { return SummerWatermelonOneModel::Instance(); }
    static SummerWatermelonOneModel::Record& Record() { return Model().Storage(); }
    static MergeManager& Merge() { return MergeManager::Instance(); }
    static int Owned(int resource) { return UserData::Instance().GetRes(resource); }
    static void Lay(int cell, int id) {
        Merge().SetNewBoardItem(cell, id, MergeItemStatus::open, RefreshItemSource::rewards, Board);
    }
    static void MergeTwo(int id) {
        Lay(1, id);
        Lay(2, id);
        Merged merged;
        ASSERT_EQ(BoardRules::DropOnSame(Board, 1, 2, merged), Drop::Merged);
    }
    static int CountWaiting(int taps, int producer = Tree, int doublings = 0) {
        Record().unSetItems.Clear();
        for (int i = 0; i < taps; ++i)
            Model().TryProductWaterMellon({.board = MergeBoardEnum::Main,
                                           .cell = 1,
                                           .producerId = producer,
                                           .outputId = 11001,
                                           .energy = 1,
                                           .doublings = doublings,
                                           .position = {}});
        return static_cast<int>(Record().unSetItems.Count());
    }
    static int CountQueued(int itemId) {
        const auto& queue = Merge().GetStorageBoard(MergeBoardEnum::Main)->rewards;
        return static_cast<int>(
            std::ranges::count(queue.Copy(), itemId, [](const auto& item) { return int{item->id}; }));
    }
    static void End() {
        EventTrials::Schedule(Model(), {.isEndedByHand = true});
        Model().UpdateActivityState();
    }
};

TEST_F(SummerWatermelonOneTest, MelonsHideInWhatAProducerGivesAndGetRareOnOneDay) {
    EXPECT_EQ(CountWaiting(200, /*producer=*/11001), 0);
    int first = CountWaiting(1000);
    EXPECT_NEAR(first, 48, 20);
    EXPECT_EQ(Record().dayProductCount, first);
    Record().dayProductCount = 100;
    EXPECT_NEAR(CountWaiting(4000), 48, 20) << "a quarter";
    Play("clock +86400");
    EXPECT_NEAR(CountWaiting(1000), 48, 20);

    while (CountWaiting(1, Tree, /*doublings=*/3) == 0) {
    }
    EXPECT_GE(Record().unSetItems[0], LittleMelon);
}

TEST_F(SummerWatermelonOneTest, AMissingFactorDoesNotMakeMelonsCommon) {
    SummerWatermelonConfigManager sheets = SummerWatermelonConfigManager::Instance();
    sheets.ProductAttenuationList.Read(
        R"([{"Id": 1, "ProductCount": 0, "TotalWeightMulti": 4}, {"Id": 2, "ProductCount": 20}])");
    EXPECT_EQ(SheetTexts::SlipIn(sheets),
              "summerwatermelonproductattenuationconfig, row 2: TotalWeightMulti is 0.0, not above 0");
}

TEST_F(SummerWatermelonOneTest, AMelonOfALaterVersionTakesAwayNoOther) {
    SummerWatermelonConfigManager& sheets = SummerWatermelonConfigManager::Instance();
    sheets.ProductList.Read(
        R"([{"Id": 1, "ItemId": 100004, "OutPut": [7777777, 380001], "Weight": [20, 80], "MaxWeight": 100}])");
    EXPECT_EQ(SheetTexts::SlipIn(sheets), "");
    EXPECT_NEAR(CountWaiting(50), 40, 10);
}

TEST_F(SummerWatermelonOneTest, SkippedLevelsArePaidTogetherAndOnce) {
    int energy = Owned(UserData::Energy), coins = Owned(UserData::Coin);
    Lay(7, LittleMelon);
    EXPECT_EQ(Owned(UserData::Energy), energy + 10);
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);
    Lay(8, Flower);
    MergeTwo(Flower);
    EXPECT_EQ(Owned(UserData::Energy), energy + 10);
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);
}

TEST_F(SummerWatermelonOneTest, TheEndPaysAllButMelonsAsTheyAre) {
    MergeTwo(Sprout);  // a flower brings coins along
    Lay(9, Seed);
    Record().unSetRewards.Add(Coins);
    Record().unSetItems.Add(Slice);
    int before = CountQueued(Coins);
    End();
    EXPECT_EQ(CountQueued(Coins), before + 2);
    EXPECT_EQ(CountQueued(Slice) + CountQueued(Seed), 0);
    Model().UpdateActivityState();
    EXPECT_EQ(CountQueued(Coins), before + 2) << "paid once";
}

// The window tells of a new melon for seconds. The record is ahead of all that.
struct MelonPatchEndsAfter : SummerWatermelonOneTest, testing::WithParamInterface<double> {};

TEST_P(MelonPatchEndsAfter, ANewMelonWithoutLoss) {
    Lay(1, Flower);
    Lay(2, Flower);
    int coins = Owned(UserData::Coin);
    StorageManager::Instance().SaveAndWait();
    Model().OpenMainPopup();
    Play("run 0.5", "drag cell 1 2", Format("run {0}", GetParam()));
    StorageManager::Instance().SaveAndWait();
    KillGame();
    RestartKilledGame();
    GoToBoard();
    EventTrials::Schedule(Model(), {});
    EXPECT_EQ(Record().maxUnlockLevel, 4);
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);
    EXPECT_EQ(Merge().GetBoardItem(2, Board)->id, LittleMelon);
    Model().OpenMainPopup();
    Play("run 4");
    EXPECT_EQ(Owned(UserData::Coin), coins + 60);
}
INSTANTIATE_TEST_SUITE_P(, MelonPatchEndsAfter, testing::Values(0.3, 0.8, 1.5));

TEST_F(SummerWatermelonOneTest, TheNextRunBeginsAfreshAndWithTheBuiltInSheetsIfOneIsMissing) {
    MergeTwo(Sprout);
    int before = CountQueued(Coins);
    EventTrials::Schedule(Model(),
                          {.id = "second", .config = R"({"summerwatermelonconfig": [{"Id": 1, "LineId": 1}]})"});
    EXPECT_EQ(CountQueued(Coins), before + 1);
    EXPECT_FALSE(Model().IsStart());
    EXPECT_EQ(Record().maxUnlockLevel, 0);
    EXPECT_EQ(Record().unSetItems.Copy(), (std::vector<int>{Seed, Seed, Sprout}));
    Merge().Refresh(Board);
    EXPECT_FALSE(Merge().IsBoardItemExist(2, Board));
}

// Until the board teaches where melons hide, no pop-up and no other lesson may come between.
TEST_F(SummerWatermelonOneTest, TheWayBackToTheBoardBelongsToTheLessons) {
    const int whereMelonsHide = static_cast<int>(SummerWatermelonProductInfo);
    EventTrials::ForgetGuideSteps({whereMelonsHide, whereMelonsHide + 1});
    Model().OpenMainPopup();
    Play("run 1");
    Tap(Model().Edition().windows.main, "Root/Button");
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    EXPECT_TRUE(guide.InGuideChain);
    Play("until guide > 0");
    EXPECT_FALSE(guide.InGuideChain);
}

TEST_F(SummerWatermelonOneTest, APackIsNotOnSaleUnderTheShopRowOfAnother) {
    constexpr int gems = 101, missing = 999999;
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    for (int row : {gems, missing}) {
        const_cast<MelonPackageConfig*>(package)->ShopId = row;
        EXPECT_FALSE(Model().GetCurrentPackage()) << row;
    }
}

TEST_F(SummerWatermelonOneTest, APackIsSoldOnceAndItsMelonWaits) {
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    int gems = Owned(UserData::Diamond);
    Model().Deliver(*StoreModel::GetShopConfigById(package->ShopId));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 40);
    EXPECT_EQ(Record().unSetItems.Copy(), std::vector<int>{380005});
    EXPECT_FALSE(Model().GetCurrentPackage());
    Play("clock +86400");
    EXPECT_TRUE(Model().GetCurrentPackage()) << "the second day has its own";
}

}
