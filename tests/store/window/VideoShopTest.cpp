#include "game/rewards/CurrencyGroupManager.h"
#include "game/rewards/UICurrencyGroupController.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/storage/records/Ads.h"
#include "sdk/storage/records/Home.h"
#include "store/videos/DailyBonusModel.h"
#include "store/videos/UIDailyRVController.h"
#include "store/window/ShopTest.h"
#include "store/window/UIStoreController.h"

namespace Game {

namespace {

class VideoShopTest : public ShopTest {
protected:
    static constexpr int CheapestPack = 8800;

    static DailyRVModel& Model() { return DailyRVModel::Instance(); }
    static StorageAdData& Saved() { return *SavedHome().adData; }
    void OpenList() {
        GoToBoard();
        videos.Use();
        Play("option level 12");
        Model().LevelPassed4RVShop();
        Run(0.1);
        UIDailyRVController::Open();
        Run(0.4);
    }
    void PressRow(int index) {
        Press(UINameConst::UIDailyRV,
              "Root/MiddleGroup/Scroll View/Viewport/Content/Row" + std::to_string(index) + "/UIBgNormal/ReplayButton");
    }
    // Small sums collect themselves.
    void Collect() {
        Run(1.5);
        if (IsOpen(UINameConst::UIPopupReward)) Press(UINameConst::UIPopupReward, "Root/getRward");
        Run(3);
    }
    static void SkipToPaidItem() {
        while (!Model().IsLastIndexInCurRVShopList(Model().CurRvShopElementIdx()))
            Model().RVShopFinishItem(Model().CurRvShopElementIdx());
    }
};

TEST_F(VideoShopTest, TheListIsTakenInOrderToItsPaidEnd) {
    OpenShop();
    OpenList();
    PressRow(1);
    EXPECT_FALSE(videos.playing);
    PressRow(0);
    Collect();

    PressRow(1);
    videos.End(/*watched=*/false);
    EXPECT_EQ(Model().CurRvShopElementIdx(), 1);
    Run(1);  // buttons rest for a second after a tap
    for (int row : {1, 2, 3}) {
        PressRow(row);
        videos.End(/*watched=*/true);
        Collect();
    }
    EXPECT_EQ(Gems(), 3);
    PressRow(4);
    ExpectSettled(/*gems=*/63, /*charges=*/1);
    Run(2);
    EXPECT_FALSE(Model().IsRVShopOpen());
    EXPECT_FALSE(IsOpen(UINameConst::UIDailyRV));
}

TEST_F(VideoShopTest, AVideoAcrossMidnightPaysAndLeavesTheNewListAlone) {
    OpenList();
    PressRow(0);
    Collect();
    int coins = Show("coins").As<int>();
    PressRow(1);
    PassDays(1);
    EXPECT_TRUE(Model().GetCurRVShopListRestTimeString().starts_with("13:"));
    videos.End(/*watched=*/true);
    Collect();
    EXPECT_EQ(Show("coins").As<int>(), coins + 60);
    EXPECT_EQ(Model().CurRvShopElementIdx(), 0);
    EXPECT_FALSE(IsOpen(UINameConst::UIDailyRV));
}

// Whoever lacks gems for an item is led to the shop.
TEST_F(VideoShopTest, AListThatEndsBehindTheShopPutsTheCurrencyBarBack) {
    OpenList();
    const UICurrencyGroupController& bar = *CurrencyGroupManager::Instance().Bar();
    EXPECT_TRUE(bar.LiftedOrder());
    UIStoreController::OpenUI("", ShowArea::Gem);
    Run(1);
    PassDays(1);
    Model().UpdateRVShopState();
    Run(0.1);
    EXPECT_FALSE(IsOpen(UINameConst::UIDailyRV));
    UIManager::Close<UIStoreController>();
    EXPECT_FALSE(bar.LiftedOrder());
}

TEST_F(VideoShopTest, AListFromAClockThatRanAheadEndsAtTheNextMidnight) {
    constexpr int64_t wrongBy = 30 * 86'400'000LL;
    Clock::Shift(wrongBy);
    OpenList();
    Model().RVShopFinishItem(0);
    Clock::Shift(-wrongBy);
    Model().UpdateRVShopState();
    EXPECT_EQ(Model().CurRvShopElementIdx(), 1);
    Clock::Shift(Clock::NextLocalMidnight(Clock::DeviceMs()) - Clock::DeviceMs());
    Model().UpdateRVShopState();
    EXPECT_EQ(Model().CurRvShopElementIdx(), 0);
}

TEST_F(VideoShopTest, PurchasesMoveTheTierAndALateOneIsStillDelivered) {
    OpenList();
    UIManager::Close<UIDailyRVController>();
    struct Day {
        bool pays;
        int nextList;
    };
    for (Day day :
         {Day{true, 101}, {false, 101}, {true, 201}, {false, 201}, {false, 101}, {false, 101}, {false, 101}}) {
        SkipToPaidItem();
        if (day.pays) Model().Deliver(*StoreModel::GetShopConfigById(CheapestPack));
        EXPECT_EQ(Model().IsRVShopOpen(), !day.pays);
        PassDays(3);
        Model().UpdateRVShopState();
        EXPECT_EQ(Saved().curRVShopListID, day.nextList);
    }

    SkipToPaidItem();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(Model().CurrentTicket().item->ConsumeAmount);
    Model().NotePurchaseStarted(row);
    PassDays(1);
    Model().UpdateRVShopState();
    SkipToPaidItem();
    int gems = Gems();
    Model().Deliver(row);
    EXPECT_GT(Gems(), gems);
    EXPECT_TRUE(Model().IsRVShopOpen()) << "today's item is still for sale";
}

TEST_F(VideoShopTest, TheLoginCycleWrapsAfterSevenDaysAndRestartsAfterAGap) {
    using State = DailyBonusModel::BonusState;
    GoToBoard();
    DailyBonusModel& bonus = DailyBonusModel::Instance();
    for (int day : {1, 2, 3, 4, 5, 6, 7, 1, 2}) {
        EXPECT_FALSE(bonus.ClaimBonus(day % 7 + 1));
        EXPECT_TRUE(bonus.ClaimBonus(day));
        EXPECT_FALSE(bonus.CheckIsHaveCanClaim());
        EXPECT_EQ(bonus.GetDailyBonusState(day % 7 + 1), State::NextDayCanClaim);
        Clock::PassPaused(86'400);
    }
    Clock::PassPaused(86'400);
    EXPECT_EQ(bonus.GetDailyBonusState(1), State::CanClaim);
}

}

}
