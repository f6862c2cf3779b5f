#include "GameTest.h"
#include "events/kit/EventTrial.h"
#include "events/kit/SheetTexts.h"
#include "events/melon/SummerWatermelonModel.h"
#include "game/economy/UserData.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/rules/Merging.h"
#include "game/merge/rules/Using.h"
#include "game/orders/model/OrderValue.h"
#include "game/rewards/FlyObjectManager.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"
#include "store/model/StoreModel.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;
using testing::ElementsAre;

namespace {

constexpr int Seed = 400001, Flower = 400003, RoundMelon = 400005;
constexpr int Ribbon = 400101, TwoCoins = 10202, Energy = 10301;

class SummerWatermelonTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        StartGame();
        GoToBoard();
        EventTrials::RaiseLevelFor(Model());
        EventTrials::StartAndJoin(Model());
        Record().unSetItems.Clear();
        Merge().Refresh(Model().BoardInUse());
    }
    static SummerWatermelonModel& Model() { return SummerWatermelonThreeModel::Instance(); }
    static SummerWatermelonModel::Record& Record() { return Model().Storage(); }
    static MergeManager& Merge() { return MergeManager::Instance(); }
    static void Lay(int cell, int id) {
        Merge().SetNewBoardItem(cell, id, MergeItemStatus::open, RefreshItemSource::rewards, Model().BoardInUse());
    }
    static void MergeTwo(int id) {
        Lay(1, id);
        Lay(2, id);
        Merged merged;
        ASSERT_EQ(BoardRules::DropOnSame(Model().BoardInUse(), 1, 2, merged), Drop::Merged);
    }
    void GrowRoundMelon() {
        Lay(1, RoundMelon - 1);
        Lay(2, RoundMelon - 1);
        StorageManager::Instance().SaveAndWait();
        Model().OpenMainPopup();
        Play("run 0.5", "drag cell 1 2");
    }
    // Closes the windows that tell of it and its prize. The large board comes next.
    void SeeRoundMelon() {
        constexpr const char* newLevel = "Activity/SummerWatermelonNormalThree/UISummerWatermelonReward";
        Play(Format("until window {0}", newLevel), "run 1", Format("tap {0} Root/Button", newLevel),
             Format("until window {0}", UINameConst::UIPopupReward), "run 2", "back", "until idle");
    }
    static int Owned(int resource) { return UserData::Instance().GetRes(resource); }
    static std::map<int, int> Owed() {
        std::map<int, int> owed;
        for (const auto& [id, count] : Record().unCollectRewards) owed[id] = count;
        return owed;
    }
    // The server sends the built-in sheets with other rows in one of them. Those that become null are left out.
    static void ChangeSheet(const std::string& sheet, const std::function<JsonValue(JsonValue row)>& change) {
        JsonValue sheets = SheetTexts::LoadBuiltIn(Model()), rows(JsonValue::Kind::List);
        const std::string source = "Configs/SummerWatermelonThree/summerwatermelonthree/" + sheet;
        for (const auto& [name, row] : sheets[source])
            if (JsonValue changed = change(row); !changed.IsNull()) rows.Add(changed);
        sheets.Set(source, rows);
        EventTrials::Schedule(Model(), {.end = 300'000, .config = SheetTexts::ToText(sheets)});
        ASSERT_TRUE(SummerWatermelonThreeConfigManager::Instance().ConfigFromRemote);
    }
    // Otherwise the end pays what the album still has.
    static void TapAlbum() {
        for (const TableMergeItem* item : Model().OwnItems()) Model().ClaimAlbumAward(item->id);
    }
    static void End() {
        EventTrials::Schedule(Model(), {.isEndedByHand = true});
        Model().UpdateActivityState();
    }
};

TEST_F(SummerWatermelonTest, HarderOrdersBringMoreAndLargerMelons) {
    StorageOrderItem order;
    order.slot = 1;
    EXPECT_EQ(Model().GetOrderRewardCardId(order).count, 0) << "an order that asks for nothing";
    order.needItemIds.Add(11211);
    ResData hard = Model().GetOrderRewardCardId(order);
    EXPECT_GT(hard.count, 0);
    order.slot = 999;
    EXPECT_EQ(Model().GetOrderRewardCardId(order).count, 0);
}

TEST_F(SummerWatermelonTest, SmallOrdersMayBringNothing) {
    StorageOrderItem small, large;
    small.slot = large.slot = 1;
    small.needItemIds.Add(11211);
    large.needItemIds.AddRange(std::vector{11211, 11211});
    JsonValue bounds(JsonValue::Kind::List), melons(JsonValue::Kind::List);
    for (int bound : {0, CommonUtils::GetTaskGetDifficulty(&small)}) bounds.Add(bound);
    for (int melon : {0, Seed}) melons.Add(melon);
    ChangeSheet("orderrewardthree", [&](JsonValue row) {
        row.Set("OrderPriceMax", bounds);
        row.Set("RewardCardId", melons);
        return row;
    });
    EXPECT_EQ(Model().GetOrderRewardCardId(small).count, 0);
    EXPECT_EQ(Model().GetOrderRewardCardId(large).id, Seed);
}

TEST_F(SummerWatermelonTest, EachKindPaysOnceAndWhatLiesOnTheBoardsIsOwedOnce) {
    Play("option energy 50", "option gems 0");
    MergeTwo(Flower - 1);  // a flower brings a ribbon along, and 3 gems the first time
    EXPECT_EQ(Owned(UserData::Diamond), 3);
    EXPECT_EQ(Record().maxUnlockLevel, 3);
    EXPECT_EQ(Owed(), (std::map<int, int>{{Ribbon, 1}}));
    MergeTwo(Flower - 1);
    EXPECT_EQ(Owned(UserData::Diamond), 3);
    EXPECT_EQ(Owed(), (std::map<int, int>{{Ribbon, 2}}));

    // Two become one, a treasure is used, and one more waits in the basket.
    MergeTwo(Ribbon);
    Lay(7, TwoCoins);
    Lay(8, TwoCoins);
    Record().unSetRewards.Add(Energy);
    int worth = RowOf(TwoCoins)->value, energy = RowOf(Energy)->value;
    ASSERT_EQ(Owed()[TwoCoins], 2);
    TapAlbum();
    Play("option coins 0");
    End();
    EXPECT_EQ(Owned(UserData::Coin), 2 * worth);
    EXPECT_EQ(Owned(UserData::Energy), 50 + energy);
    Model().UpdateActivityState();
    EXPECT_EQ(Owned(UserData::Coin), 2 * worth) << "paid once";
}

TEST_F(SummerWatermelonTest, WhatAnOlderRunStillOwesIsNotTakenFromTheRunThatIsOn) {
    Lay(7, TwoCoins);
    const MergeBoardEnum board = Model().BoardInUse();
    auto& runs = SavedHome().summerWatermelon3;
    const int64_t end = Record().activityEndTime;
    runs.Clear();
    runs.GetOrAdd("Activity_last")->activityEndTime = 1;
    runs.Get("Activity_last")->unCollectRewards.Set(TwoCoins, 1);
    runs.GetOrAdd("Activity_trial")->activityEndTime = end;
    RestartGame();
    Play("option coins 0");
    ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_EQ(Owned(UserData::Coin), RowOf(TwoCoins)->value);
    EXPECT_EQ(Merge().GetBoardItem(7, board)->id, TwoCoins);
}

TEST_F(SummerWatermelonTest, ALargeMelonBringsThePrizesOfTheLevelsThatItSkips) {
    Play("option gems 0", "option coins 0");
    Lay(7, RoundMelon);
    EXPECT_EQ(Owned(UserData::Diamond), 3);  // the flower's
    EXPECT_EQ(Owned(UserData::Coin), 60);
    MergeTwo(Flower - 1);
    EXPECT_EQ(Owned(UserData::Diamond), 3) << "paid once";
}

TEST_F(SummerWatermelonTest, AnUnlockThatWasCutShortIsMadeUpForWhenTheWindowOpens) {
    Lay(7, TwoCoins);
    Lay(8, Seed);
    MergeTwo(RoundMelon - 1);
    ASSERT_TRUE(Model().IsBigBoardUnlocked());
    EXPECT_EQ(Model().BoardInUse(), Model().BoardsOfEdition().smallBoard);

    RestartGame();  // the window was closed before it could show the large board
    GoToBoard();
    EventTrials::Schedule(Model(), {});
    Model().OpenMainPopup();
    EXPECT_EQ(Model().BoardInUse(), Model().BoardsOfEdition().bigBoard);
    EXPECT_EQ(Merge().MergeBoardID1(), Model().BoardsOfEdition().bigBoard);
    std::vector<int> waiting = Record().unSetItems.Copy();
    for (int id : {TwoCoins, Seed, RoundMelon}) EXPECT_EQ(std::ranges::count(waiting, id) > 0, true) << id;
    EXPECT_TRUE(Owed().empty());

    TapAlbum();
    Play("option coins 0");
    int worth = RowOf(TwoCoins)->value * static_cast<int>(std::ranges::count(waiting, TwoCoins));
    End();
    EXPECT_EQ(Owned(UserData::Coin), worth);
}

// The window tells of the new melon and of the large board for seconds. The record is ahead of all that.
struct SummerWatermelonEndsAfter : SummerWatermelonTest, testing::WithParamInterface<double> {};

TEST_P(SummerWatermelonEndsAfter, AnUnlockWithoutLoss) {
    Lay(7, Flower);
    GrowRoundMelon();
    if (GetParam() > 2) {  // the melon has been told, and the large board comes
        SeeRoundMelon();
        Play(Format("run {0}", GetParam() - 2));
    } else {
        Play(Format("run {0}", GetParam()));
    }
    StorageManager::Instance().SaveAndWait();
    KillGame();
    RestartKilledGame();
    GoToBoard();
    EventTrials::Schedule(Model(), {});
    Model().OpenMainPopup();
    EXPECT_EQ(Model().BoardInUse(), Model().BoardsOfEdition().bigBoard);
    std::vector<int> waiting = Record().unSetItems.Copy();
    for (int id : {Flower, TwoCoins /* came with the melon */, RoundMelon})
        EXPECT_EQ(std::ranges::count(waiting, id), 1) << id;
    EXPECT_EQ(Record().claimedFirstRwards.Get(RoundMelon), true);
}
INSTANTIATE_TEST_SUITE_P(, SummerWatermelonEndsAfter, testing::Values(0.3, 0.8, 1.5, 2.3, 2.8, 3.5));

TEST_F(SummerWatermelonTest, LeavesHideHowTheLargeBoardTakesThePlaceOfTheSmallOne) {
    GrowRoundMelon();
    SeeRoundMelon();
    for (int frame = 0; frame < 300 && !Record().isOpenBigBoard; ++frame) Play("run 0.02");
    ASSERT_TRUE(Record().isOpenBigBoard);
    const Node& leaves =
        Find("Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain", "Root/TurnaroundSkeleton");
    EXPECT_GT(leaves.Child("Leaf5").LocalScale().x, 1.4f);
    Play("run 1");
    EXPECT_FALSE(leaves.IsActive());
}

TEST_F(SummerWatermelonTest, NoLargeBoardComesAfterTheEnd) {
    EventTrials::Schedule(Model(), {.end = 60});
    GrowRoundMelon();
    Play("run 0.1", "clock +60");
    SeeRoundMelon();
    Play("until window Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonEnd");
    EXPECT_FALSE(Record().isOpenBigBoard);
}

TEST_F(SummerWatermelonTest, TheFreePackComesOnlyAfterThePaidOne) {
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    const Deal pair = Model().DealOf(*package);
    int gems = Owned(UserData::Diamond);
    Model().GiftBagSendOneGetReward(1, pair);
    EXPECT_EQ(Owned(UserData::Diamond), gems);

    std::string chosen;
    Object listener;
    GameBIManager::Instance().gameEventSent.Add(
        {&listener, [&chosen](Protocol::GameEventType type, const std::string& step, const std::string& amounts) {
             if (type == Protocol::GAME_EVENT_SUMMER_TWO_GETITEM) chosen += step + "|" + amounts;
         }});
    Play("server billing cancel");
    Model().GiftBagSendOneGetReward(0, pair);
    EXPECT_EQ(chosen, "1|1,110,445");
    Play("run 1", "back");

    Model().Deliver(*StoreModel::GetShopConfigById(pair.shopId));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 110);
    EXPECT_THAT(Record().unSetItems.Copy(), ElementsAre(RoundMelon));
    Model().GiftBagSendOneGetReward(0, pair);
    Model().GiftBagSendOneGetReward(1, pair);
    Model().GiftBagSendOneGetReward(1, pair);
    EXPECT_EQ(Owned(UserData::Diamond), gems + 160);
    EXPECT_FALSE(Model().GetCurrentPackage()) << "one a day";
    Play("clock +86400");
    EXPECT_TRUE(Model().GetCurrentPackage());
}

TEST_F(SummerWatermelonTest, APairWithoutAFreePackIsRefused) {
    auto slipOfPair = [](const Config::Ints& steps) {
        SummerWatermelonThreeConfigManager sheets = SummerWatermelonThreeConfigManager::Instance();
        for (MelonPackageConfig& package : sheets.PackageList.Edit())
            if (package.GiftType == MelonPackageConfig::pair) package.RewardId = steps;
        return SheetCheck::FindSlip(sheets);
    };
    EXPECT_EQ(slipOfPair({1, 2}), "");
    EXPECT_THAT(slipOfPair({1}), testing::HasSubstr("a paid step and a free one"));
    EXPECT_THAT(slipOfPair({1, 3}), testing::HasSubstr("a paid step and a free one")) << "3 has a price";
}

TEST_F(SummerWatermelonTest, ABoughtMelonFliesToWhereItWaits) {
    constexpr const char* window = "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain";
    Record().unSetItems.Add(RoundMelon);
    Play("run 3");
    const FlyObjectManager& flights = FlyObjectManager::Instance();
    const Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry("Dc_GameWatermellonThree");
    ASSERT_TRUE(icon);
    EXPECT_EQ(flights.GetItemFlyTarget(RoundMelon), icon);
    EXPECT_NE(flights.GetItemFlyTarget(TwoCoins), icon);
    Model().OpenMainPopup();
    Play("run 1");
    EXPECT_EQ(flights.GetItemFlyTarget(RoundMelon), &Find(window, "Root/NewItem"));
}

TEST_F(SummerWatermelonTest, APackWithoutALimitForTheDayIsSoldOnceADay) {
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    const_cast<MelonPackageConfig*>(package)->DayLimit = 0;
    const Deal pair = Model().DealOf(*package);
    Model().Deliver(*StoreModel::GetShopConfigById(pair.shopId));
    Model().GiftBagSendOneGetReward(1, pair);
    EXPECT_FALSE(Model().GetCurrentPackage());
    Play("clock +86400");
    EXPECT_TRUE(Model().GetCurrentPackage());
}

TEST_F(SummerWatermelonTest, APackKeepsItsLimitWhenAnotherTextRenumbersIt) {
    Play("clock +7200");
    for (int left = Model().GetCurrentPackage()->BuyLimit; left > 0; --left) {
        ASSERT_TRUE(Model().GetCurrentPackage());
        const Deal pair = Model().DealOf(*Model().GetCurrentPackage());
        Model().Deliver(*StoreModel::GetShopConfigById(pair.shopId));
        Model().GiftBagSendOneGetReward(1, pair);
        Play("clock +86400");
        ChangeSheet("summerwatermelonthreepackageconfig", [](JsonValue row) {
            row.Set("Id", row["Id"].As<int>() + 50);
            return row;
        });
        Play("clock +7200");
    }
    EXPECT_FALSE(Model().GetCurrentPackage());
}

TEST_F(SummerWatermelonTest, APaymentOfYesterdayLeavesTodaysPackOnSale) {
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    const Deal pair = Model().DealOf(*package);
    const Config::TableShop& row = *StoreModel::GetShopConfigById(pair.shopId);
    Model().NotePurchaseStarted(row);
    Play("clock +86400");
    Model().Deliver(row);
    Model().GiftBagSendOneGetReward(1, pair);
    EXPECT_TRUE(Model().GetCurrentPackage());
    Play("run 0.1");  // the note of that sale goes with the next frame

    Model().Deliver(row);
    Model().GiftBagSendOneGetReward(1, pair);
    EXPECT_FALSE(Model().GetCurrentPackage()) << "one a day";
}

TEST_F(SummerWatermelonTest, APackCountsDownToTheEndOfARunThatEndsBeforeIt) {
    EventTrials::Schedule(Model(), {.start = -7200, .end = 60});
    EXPECT_NEAR(Model().GetPackageLeftTime(Model().GetCurrentPackage()), 60'000, 1'000);
}

TEST_F(SummerWatermelonTest, APlainPackHasOneStep) {
    MelonPackageConfig package = *Model().Sheets().PackageList.First();
    EXPECT_FALSE(Model().DealOf(package).gifts.empty());
    package.GiftType = 0;
    EXPECT_TRUE(Model().DealOf(package).gifts.empty());
}

TEST_F(SummerWatermelonTest, AnOlderSaveKeepsItsFreePack) {
    Play("clock +7200");
    const MelonPackageConfig* package = Model().GetCurrentPackage();
    ASSERT_TRUE(package);
    const_cast<MelonPackageConfig*>(package)->Id = 1;
    Record().buyPackageShopIdDictionary.Set(Model().DealOf(*package).shopId, 1);
    Record().oneByOneIndex = 1;
    const int gems = Owned(UserData::Diamond);
    Model().GiftBagSendOneGetReward(1, Model().DealOf(*package));
    EXPECT_EQ(Owned(UserData::Diamond), gems + 50);
}

TEST_F(SummerWatermelonTest, AFreePackThatWasNotTakenIsPaidAtTheEnd) {
    Play("clock +7200");
    Model().Deliver(*StoreModel::GetShopConfigById(Model().Sheets().StepsOf(*Model().GetCurrentPackage())[0].shopId));
    int gems = Owned(UserData::Diamond);
    End();
    EXPECT_EQ(Owned(UserData::Diamond), gems + 50);
    Model().UpdateActivityState();
    EXPECT_EQ(Owned(UserData::Diamond), gems + 50);
}

TEST_F(SummerWatermelonTest, AFreePackIsPaidAtTheEndIfAnotherTextNoLongerSellsItsPair) {
    Play("clock +7200");
    const int gems = Owned(UserData::Diamond);
    const Deal pair = Model().DealOf(*Model().GetCurrentPackage());
    Model().Deliver(*StoreModel::GetShopConfigById(pair.shopId));
    Play("run 1", "back", "until idle");
    ChangeSheet("summerwatermelonthreepackageconfig", [](JsonValue row) {
        row.Set("Id", row["Id"].As<int>() + 50);
        return row;
    });
    End();
    EXPECT_EQ(Owned(UserData::Diamond), gems + 160);
}

TEST_F(SummerWatermelonTest, APairThatIsVerifiedAfterTheEndBringsBothPacks) {
    Play("clock +7200");
    const Config::TableShop& row =
        *StoreModel::GetShopConfigById(Model().Sheets().StepsOf(*Model().GetCurrentPackage())[0].shopId);
    Model().NotePurchaseStarted(row);
    End();
    int gems = Owned(UserData::Diamond);
    Model().Deliver(row);
    EXPECT_EQ(Owned(UserData::Diamond), gems + 110 + 50);
    Model().UpdateActivityState();
    EXPECT_EQ(Owned(UserData::Diamond), gems + 110 + 50);
}

TEST_F(SummerWatermelonTest, ATapOnTheBasketAtTheVeryEndCostsNothing) {
    constexpr const char* window = "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain";
    EventTrials::Schedule(Model(), {.end = 60});
    Record().unSetRewards.Add(TwoCoins);
    Model().OpenMainPopup();
    Play("run 1", "option coins 0", "clock +60");
    Tap(window, "Root/NewItem");
    Play("run 3");
    EXPECT_EQ(Owned(UserData::Coin), RowOf(TwoCoins)->value);
}

TEST_F(SummerWatermelonTest, ATreasureThatIsUsedAtTheVeryEndIsPaidOnce) {
    EventTrials::Schedule(Model(), {.end = 60});
    Lay(1, TwoCoins);
    TapAlbum();
    Play("option coins 0", "clock +60");
    EXPECT_TRUE(BoardRules::UseItem(Model().BoardInUse(), 1).isGone);
    Play("run 3");
    EXPECT_EQ(Owned(UserData::Coin), RowOf(TwoCoins)->value);
}

TEST_F(SummerWatermelonTest, TreasuresThatMergeAtTheVeryEndArePaidAsWhatTheyBecame) {
    EventTrials::Schedule(Model(), {.end = 60});
    Lay(1, TwoCoins);
    Lay(2, TwoCoins);
    TapAlbum();
    Play("option coins 0", "clock +60");
    Merged merged;
    EXPECT_EQ(BoardRules::DropOnSame(Model().BoardInUse(), 1, 2, merged), Drop::Merged);
    Play("run 3");
    EXPECT_EQ(Owned(UserData::Coin), RowOf(TwoCoins + 1)->value);
    EXPECT_EQ(Merge().GetBoardItem(2, Model().BoardInUse())->id, -1) << "a run that is prolonged would pay it again";
}

TEST_F(SummerWatermelonTest, WhoeverComesBackDaysLaterHearsOfTheEndOnce) {
    Play("clock +600000");
    RestartGame();
    for (int answers = 0; answers < 2; ++answers) ActivityManager::Instance().ParseActivityServerData({});
    EXPECT_TRUE(Model().CanShowUnCollectRewardsUI());
    EXPECT_FALSE(Model().CanShowUnCollectRewardsUI());
}

TEST_F(SummerWatermelonTest, AFullBoardOffersToThrowAwayWhatIsSoonMadeAgain) {
    constexpr int Cup = 400105;
    constexpr const char* window = "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain";
    int cells = Merge().GetBoardCount(Model().BoardInUse());
    for (int cell = 0; cell < cells; ++cell) Lay(cell, cell == 7 ? Ribbon : Cup);
    Model().OpenMainPopup();
    Play("run 1");
    Tap(window, "Root/ButtonDelete");
    Play("run 1");
    Tap(UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
    Play("run 1");
    EXPECT_EQ(Merge().GetBoardItem(7, Model().BoardInUse())->id, -1);
    EXPECT_FALSE(Find(window, "Root").Find("ButtonDelete")->IsActive());
    Lay(7, Ribbon);
    Play("run 0.1");
    EXPECT_TRUE(Find(window, "Root").Find("ButtonDelete")->IsActive());
}

TEST_F(SummerWatermelonTest, TheAlbumPaysOnceForWhatWasMade) {
    Play("option coins 0");
    EXPECT_FALSE(Model().ClaimAlbumAward(Seed));
    Lay(3, Seed);
    EXPECT_EQ(Model().GetIllustratedProgress().made, 1);
    Model().OpenMainPopup();
    const Node& redDot =
        Find("Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain", "Root/PictorialButton/RedPoint");
    EXPECT_TRUE(redDot.IsActive());
    EXPECT_TRUE(Model().ClaimAlbumAward(Seed));
    Play("run 0.1");
    EXPECT_FALSE(redDot.IsActive());
    EXPECT_FALSE(Model().ClaimAlbumAward(Seed));
    EXPECT_EQ(Owned(UserData::Coin), 6);
    EXPECT_FALSE(Model().GetIllustratedProgress().isAwardDue);
}

TEST_F(SummerWatermelonTest, AGiftOfTheAlbumBurstsWhenItIsTapped) {
    constexpr const char* album = "Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonlustrated";
    const std::string gift = "Root/ContentGroup/Viewport/Content/Illustrated1/Cell/Reward";
    Lay(3, Seed);
    Model().OpenMainPopup();
    Play("run 1");
    Tap("Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain", "Root/PictorialButton");
    Play("run 1");
    Tap(album, gift);
    Play("run 0.2");
    EXPECT_GT(Find(album, gift + "/Award/Wrap").LocalScale().x, 1.2f);
}

TEST_F(SummerWatermelonTest, TheEndPaysOnceWhatTheAlbumStillHas) {
    Lay(3, Seed);
    Lay(4, Seed + 1);
    Play("option coins 0");
    ASSERT_TRUE(Model().ClaimAlbumAward(Seed));
    End();
    EXPECT_EQ(Owned(UserData::Coin), 12);
    RestartGame();
    ActivityManager::Instance().ParseActivityServerData({});
    EventTrials::Schedule(Model(), {});
    EXPECT_FALSE(Model().GetIllustratedProgress().isAwardDue);
    EventTrials::Schedule(Model(), {.id = "next"});
    EXPECT_EQ(Owned(UserData::Coin), 12);
}

TEST_F(SummerWatermelonTest, CardsOfAFreePackWaitForTheNextAlbum) {
    constexpr int CardPack = 911;
    auto& bag = SavedHome().bag;
    JsonValue goods(JsonValue::Kind::List), counts(JsonValue::Kind::List);
    goods.Add(CardPack);
    counts.Add(1);
    ChangeSheet("summerwatermelonthreepackagereward", [&](JsonValue row) {
        row.Set("RewardId", goods);
        row.Set("RewardNum", counts);
        return row;
    });
    for (int bought : {1, 2}) {
        Play(bought == 1 ? "clock +7200" : "clock +86400");
        const MelonPackageConfig* package = Model().GetCurrentPackage();
        ASSERT_TRUE(package);
        const Deal pair = Model().DealOf(*package);
        Model().Deliver(*StoreModel::GetShopConfigById(pair.shopId));
        EXPECT_EQ(bag.Get(CardPack), 2 * bought - 1);
        if (bought == 1)
            Model().GiftBagSendOneGetReward(1, pair);
        else
            End();
        EXPECT_EQ(bag.Get(CardPack), 2 * bought);
    }
}

TEST_F(SummerWatermelonTest, AFindWithoutAnAwardIsNotOfferedAndCostsNoOtherRow) {
    ChangeSheet("summerwatermelonthreefirsttimerewardconfig",
                [](const JsonValue& row) { return row["Id"].As<int>() == Seed ? JsonValue() : row; });
    Lay(3, Seed);
    EXPECT_EQ(Model().GetIllustratedProgress().taken, 1);
    EXPECT_FALSE(Model().GetIllustratedProgress().isAwardDue);
    EXPECT_FALSE(Model().ClaimAlbumAward(Seed));
    Lay(4, Flower);
    EXPECT_TRUE(Model().ClaimAlbumAward(Flower));

    Record().unSetItems.Add(Seed);
    End();
    EXPECT_EQ(Owned(Seed), 0) << "the main board has no use for a melon";
}

TEST_F(SummerWatermelonTest, SeedsAreAlsoAPrize) {
    JsonValue seeds(JsonValue::Kind::List), two(JsonValue::Kind::List);
    seeds.Add(Seed);
    two.Add(2);
    ChangeSheet("summerwatermelonthreefirsttimerewardconfig", [&](JsonValue row) {
        if (row["Id"].As<int>() == Flower) row.Set("RewardId", seeds), row.Set("RewardNum", two);
        row.Set("UnlockRewardId", Seed);
        row.Set("UnlockRewardNum", 1);
        return row;
    });
    MergeTwo(Flower - 1);
    EXPECT_THAT(Record().unSetItems.Copy(), ElementsAre(Seed, Seed));
    ASSERT_TRUE(Model().ClaimAlbumAward(Flower));
    EXPECT_EQ(Record().unSetItems.Count(), 3u);
    End();
    EXPECT_EQ(Merge().GetRewardCount(MergeBoardEnum::Main), 0) << "the main board has no use for them";
}

TEST_F(SummerWatermelonTest, CoinsThatAMergeBringsArePaidInOneGo) {
    JsonValue coins(JsonValue::Kind::List), many(JsonValue::Kind::List);
    coins.Add(int{UserData::Coin});
    many.Add(100'000);
    ChangeSheet("summerwatermelonthreemergerewardconfig", [&](JsonValue row) {
        row.Set("RewardId", coins);
        row.Set("RewardNum", many);
        return row;
    });
    Play("option coins 0");
    MergeTwo(Flower - 1);
    Play("run 0.1");  // fails if there is an event for each coin
    EXPECT_EQ(Owned(UserData::Coin), 100'000);
}

TEST_F(SummerWatermelonTest, AnAmountTooManyCostsNothing) {
    auto addAmount = [](JsonValue row) {
        JsonValue amounts = row["RewardNum"];
        amounts.Add(1);
        row.Set("RewardNum", amounts);
        return row;
    };
    ChangeSheet("summerwatermelonthreemergerewardconfig", addAmount);
    MergeTwo(Flower - 1);
    EXPECT_EQ(Owed()[Ribbon], 1);
    Play("run 1");
    ChangeSheet("summerwatermelonthreepackagereward", addAmount);
    Play("clock +7200");
    EXPECT_TRUE(Model().GetCurrentPackage());
}

TEST_F(SummerWatermelonTest, TheLevelsShowWhichOfThemBringAPrize) {
    ChangeSheet("summerwatermelonthreefirsttimerewardconfig", [](JsonValue row) {
        if (row["Id"].As<int>() == Flower) row.Set("RewardId", {}), row.Set("RewardNum", {});
        return row;
    });
    Model().OpenMainPopup();
    const Node& levels = Find("Activity/SummerWatermelonNormalThree/UIPopupSummerWatermelonMain",
                              "Root/Scroll View/Viewport/Content/IconGroup");
    EXPECT_FALSE(levels.Child("3/Gift").IsActive());
    EXPECT_TRUE(levels.Child("5/Gift").IsActive());
}

}
