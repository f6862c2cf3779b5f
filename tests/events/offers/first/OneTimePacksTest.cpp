#include "ads/AdsTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/offers/OfferAnalytics.h"
#include "events/offers/OfferEvents.h"
#include "events/offers/first/IcebreakingPackModel.h"
#include "events/offers/first/NewbieGiftkModel.h"
#include "events/offers/first/UIPopupIcebreakingPackController.h"
#include "events/offers/first/UIPopupNewbieGiftController.h"
#include "framework/Registry.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/slots/HomeSlots.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/GiftPacks.h"
#include "store/energy/UIBuyEnergyController.h"
#include "store/model/StoreModel.h"

namespace Game {

class OneTimePacksTest : public AdsTest {
protected:
    using CrateWindow = UIPopupIcebreakingPackController;
    using BasketWindow = UIPopupNewbieGiftController;
    static constexpr auto CratePath = UINameConst::UIPopupIcebreakingPack, BasketPath = UINameConst::UIPopupNewbieGift,
                          QuietPath = UINameConst::UIPopupIcebreakingPackRemoveAds;

    static auto& Crate() { return IcebreakingPackModel::Instance(); }
    static auto& Quiet() { return IcebreakingPackRemoveAdsModel::Instance(); }
    static auto& Basket() { return NewbieGiftkModel::Instance(); }

    void Close(std::string_view window, std::string_view button = "Root/CloseButton") {
        Run(0.4);
        Tap(window, button);
        Run(0.4);
    }
    void Buy(std::string_view window) {
        Play("server billing accept", "run 1");
        Tap(window, "Root/RewardItem/BuyButton/Button");
        Play("until window Home/UIPopupReward", "run 0.1");
    }
    void DeclineRefill(int energy) {
        Play("option energy " + std::to_string(energy));
        UIManager::Open<UIBuyEnergyController>();
        Close(UINameConst::UIBuyEnergy, "Root/BGGroup/CloseButton");
    }
};

TEST_F(OneTimePacksTest, TheCratePopsUpOnceADayFromItsLevelAndEndsToTheSecond) {
    GoToBoard();
    int ends = 0;
    EventEnum::IceBreak_Pack_Finish.Listen(Unowned([&] { ++ends; }));
    SetLevel(9);
    EXPECT_FALSE(CrateWindow::CanShowUI());
    SetLevel(10);
    EXPECT_TRUE(CrateWindow::CanShowUIWithOutOpenWindow());
    EXPECT_FALSE(Crate().IsOpen());
    ASSERT_TRUE(CrateWindow::CanShowUI());
    const int64_t start = Clock::DeviceMs() / 1000 * 1000;
    Close(CratePath);
    EXPECT_FALSE(CrateWindow::CanShowUI());

    SetClock(Midnight);
    SetLevel(11);
    EXPECT_FALSE(CrateWindow::CanShowUILevelUp());
    EXPECT_TRUE(CrateWindow::CanShowUI());
    EXPECT_EQ(Crate().packData().popTimes, 2);
    SetClock(start + 2 * Day - Second);
    EXPECT_EQ(Crate().GetPackCoolTime(), 1);
    Run(0.9);
    EXPECT_TRUE(IsOpen(CratePath));
    Run(0.2);
    EXPECT_FALSE(IsOpen(CratePath));
    EXPECT_EQ(Crate().GetPackCoolTime(), 0);
    EXPECT_FALSE(CrateWindow::CanShowUI());
    Run(0.1);
    EXPECT_EQ(ends, 1);
}

TEST_F(OneTimePacksTest, TheCrateThatThePlayerHasOpenedByHandStaysClosedThatDay) {
    GoToBoard();
    SetLevel(10);
    ASSERT_TRUE(CrateWindow::CanShowUI());
    SetClock(Midnight);
    Close(CratePath);
    Registry<HomePack>::Find(&HomePack::kind, HomePack::IceBreak)->open("icon");
    Close(CratePath);
    EXPECT_FALSE(CrateWindow::CanShowUI());
}

TEST_F(OneTimePacksTest, APaymentEndsOnlyThePackOfWhoeverBeganIt) {
    GoToBoard();
    auto& player = SavedCommon().playerId;
    for (auto [pack, gems] : {std::pair<OneTimePack*, int>{&Crate(), 160}, {&Quiet(), 200}, {&Basket(), 140}}) {
        pack->RecordOpenState();
        const Config::TableShop& row = *StoreModel::GetShopConfigById(pack->Terms()->deal.shopId);
        for (int buyer : {1, 2}) {
            player = buyer;
            pack->NotePurchaseStarted(row);
            player = 2;
            const int before = UserData::Instance().GetRes(UserData::Diamond);
            pack->Deliver(row);
            EXPECT_EQ(UserData::Instance().GetRes(UserData::Diamond), before + gems);
            EXPECT_EQ(pack->IsOpen(), buyer == 1) << int{row.id};
            Run(0.1);
        }
    }
}

TEST_F(OneTimePacksTest, APackThatRanOutUnseenClosesItsWindowAtOnce) {
    GoToBoard();
    SetLevel(10);
    Crate().RecordOpenState();
    Clock::Shift(3 * Day);
    CrateWindow::CanShowUI();
    Run(0.05);
    EXPECT_FALSE(IsOpen(CratePath));
    EXPECT_TRUE(Crate().packData().isFinish);
}

TEST_F(OneTimePacksTest, AClockThatRunsAheadForAWhileUsesUpNoPack) {
    StartWithAds();
    SetLevel(10);
    Crate().RecordOpenState();
    const int64_t before = Crate().GetPackCoolTime();
    Clock::Shift(3 * Day);
    Play("server clock -259200", "run 70");  // the server's own clock is right
    EXPECT_EQ(Crate().GetPackCoolTime(), 0);
    EXPECT_FALSE(CrateWindow::CanShowUIWithOutOpenWindow());
    Clock::Shift(-3 * Day);
    Play("server clock 0", "run 1");
    EXPECT_NEAR(static_cast<double>(Crate().GetPackCoolTime()), static_cast<double>(before), 100);
}

// The server's own clock is right all the while.
TEST_F(OneTimePacksTest, APackThatStartsOnAWrongClockHasItsWholeTimeAndCountsItDown) {
    StartWithAds();
    SetLevel(10);
    for (int64_t wrongBy : {-3 * Day, 3 * Day}) {
        SCOPED_TRACE(wrongBy);
        Clock::Shift(wrongBy);
        Play(Format("server clock {0}", -wrongBy / Second), "run 70");
        Crate().ClearPack();
        Crate().RecordOpenState();
        Play("clock +3600", "run 70");
        EXPECT_NEAR(static_cast<double>(Crate().GetPackCoolTime()), 2.0 * Day / Second - 3600, 200);
        Clock::Shift(-wrongBy);
        Play("server clock 0", "run 70");
        const int64_t left = Crate().GetPackCoolTime();
        EXPECT_GE(left, 2 * Day / Second - 3600 - 300);
        Play("clock +3600", "run 70");
        EXPECT_NEAR(static_cast<double>(Crate().GetPackCoolTime()), static_cast<double>(left - 3600), 200);
    }
}

TEST_F(OneTimePacksTest, TheTutorialPointsToTheShopOnlyAfterTheGoodsWereShown) {
    StartWithAds();
    Play("option guide-forget 1001");
    OfferAnalytics analytics;
    ASSERT_TRUE(CrateWindow::CanShowUI());
    Buy(CratePath);
    using namespace Protocol;
    for (auto type : {GAME_EVENT_ICEBREAK_POP, GAME_EVENT_ICEBREAK_PURCHASE, GAME_EVENT_ICEBREAK_SUCCESS})
        EXPECT_EQ(analytics.Of(type), "|") << type;
    EXPECT_EQ(analytics.Of(GAME_EVENT_PACK_OPEN), "auto_main|IceBreak");
    EXPECT_EQ(analytics.Of(GAME_EVENT_PACK_CLOSE), "");
    Play("run 1", "expect guide = 0");
    CollectRewards();
    Play("until guide = 1001 2");
}

TEST_F(OneTimePacksTest, QuietTakesThePlaceOfAnOpenCrateWindowAndTheTutorialWaitsForIt) {
    StartWithAds();
    Play("option guide-forget 1001");
    OfferAnalytics analytics;
    ASSERT_TRUE(CrateWindow::CanShowUI());
    ASSERT_TRUE(UIPopupIcebreakingPackRemoveAdsController::CanShowUI());
    Play("run 1", "expect guide = 0");
    EXPECT_FALSE(IsOpen(CratePath));
    Close(QuietPath);
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_PACK_CLOSE), "auto_main|IceBreak");
    Play("until guide = 1001 2");
}

TEST_F(OneTimePacksTest, APackWithoutARowIsNotUsedUp) {
    GoToBoard();
    SetLevel(10);
    Play("option energy 0");
    for (const Ad::IceBreakPack& row : AdConfigHandle::Instance().GetIceBreakRemoveAdsPacks())
        const_cast<Ad::IceBreakPack&>(row).Type = 2;
    const_cast<Config::Table<Config::TableNewbieGift>&>(Config::GlobalConfigManager::NewbieGifts()) = {};
    EXPECT_FALSE(CrateWindow::CanShowUI());
    EXPECT_FALSE(UIPopupIcebreakingPackRemoveAdsController::CanShowUI());
    EXPECT_FALSE(BasketWindow::CanShowUI("BuyEnergy"));
    for (const OneTimePack* pack : std::initializer_list<OneTimePack*>{&Crate(), &Quiet(), &Basket()}) {
        EXPECT_EQ(pack->packData().startTime, 0);
        EXPECT_FALSE(pack->packData().isFinish);
    }
    Quiet().RecordOpenState();
    EXPECT_FALSE(Registry<HomePack>::Find(&HomePack::kind, HomePack::IceBreakRemoveAds)->isOpen())
        << "the entry that sells the end of the ads makes way for an open one";
}

TEST_F(OneTimePacksTest, TheFirstAdBreakOffersQuietInPlaceOfTheCrate) {
    StartWithAds();
    Crate().RecordOpenState();
    auto watch = [this](std::string_view placement) {
        RunUntil([] { return !Ads().IsFailedInterstitalByAdNoFilled({}); });
        Ads().PlayInterstital(placement);
        AwaitOutcome();
    };
    InterstitialRow(ADConstDefine::IN_BackGround).IsActiveInterAds = 1;
    watch(ADConstDefine::IN_BackGround);
    EXPECT_FALSE(Quiet().IsOpen());

    watch(ADConstDefine::IN_TaskComplete);
    EXPECT_TRUE(Quiet().IsOpen());
    EXPECT_FALSE(Crate().IsOpen());
    Run(1);
    Close(QuietPath);
    watch(ADConstDefine::IN_TaskComplete);
    EXPECT_FALSE(IsOpen(QuietPath));

    Play("option OpenIceBreakRemoveAds");
    Buy(QuietPath);
    EXPECT_FALSE(IsOpen(QuietPath));
    EXPECT_FALSE(Quiet().IsOpen());
    Play("expect no-ads = true");
}

TEST_F(OneTimePacksTest, QuietLeavesWhenTheAdsHaveGoneByAnotherPurchase) {
    StartWithAds();
    ASSERT_TRUE(UIPopupIcebreakingPackRemoveAdsController::CanShowUI());
    Play("run 2");
    ASSERT_TRUE(IsOpen(QuietPath));
    Play("server billing accept", "option buy 99", "until no-ads = true", "run 2");
    EXPECT_FALSE(IsOpen(QuietPath));
    EXPECT_EQ(Quiet().GetPackCoolTime(), 0);  // so its icon hides
}

TEST_F(OneTimePacksTest, TheBasketStartsWhenARefillIsDeclinedAndReturnsOnlyAtItsLevel) {
    GoToBoard();
    SetLevel(5);
    DeclineRefill(0);
    SetLevel(6);
    DeclineRefill(6);
    EXPECT_FALSE(BasketWindow::CanShowUIBackHome());
    EXPECT_FALSE(Basket().IsOpen());
    DeclineRefill(5);
    EXPECT_TRUE(Basket().IsOpen());
    Close(BasketPath);
    EXPECT_FALSE(BasketWindow::CanShowUIBackHome());

    SetClock(Midnight);
    DeclineRefill(0);
    EXPECT_FALSE(IsOpen(BasketPath));
    SetLevel(7);
    EXPECT_FALSE(BasketWindow::CanShowUIBackHome());
    SetLevel(6);
    EXPECT_TRUE(BasketWindow::CanShowUIBackHome());
    EXPECT_FALSE(BasketWindow::CanShowUIBackHome());
}

TEST_F(OneTimePacksTest, ABasketBoughtAfterARefillTellsTheAdsAndAnalytics) {
    struct Reports : ShopAdHooks {
        void OnOfferTaken() override { heard += "taken "; }
        void OnOfferClosed(VideoOffer) override { heard += "closed "; }
        std::string heard;
    } reports;
    StartWithAds();
    reports.Use();
    OfferAnalytics analytics;
    SetLevel(6);
    DeclineRefill(0);
    EXPECT_EQ(reports.heard, "");
    Buy(BasketPath);
    EXPECT_EQ(reports.heard, "taken closed ");
    EXPECT_FALSE(Basket().IsOpen());
    EXPECT_FALSE(Basket().IsCanBuyItem(8500));
    using namespace Protocol;
    EXPECT_EQ(analytics.Of(GAME_EVENT_NEWBIEBENEFITS_POP), "|");
    EXPECT_EQ(analytics.Of(GAME_EVENT_NEWBIEBENEFITS_PURCHASE), "1|");
    EXPECT_EQ(analytics.Of(GAME_EVENT_ICEBREAK_SUCCESS), "|");
    EXPECT_EQ(analytics.Of(GAME_EVENT_NEWBIEBENEFITS_SUCCESS), "1|");
    EXPECT_EQ(analytics.Of(GAME_EVENT_PACK_CLOSE), "");
    QuitGame();
}

}
