#include "game/economy/BuyResourceManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "store/energy/EnergyGiftPackageModel.h"
#include "store/energy/UIBuyEnergyController.h"
#include "store/window/ShopTest.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

using UINameConst::UIBuyEnergy;
using UINameConst::UIPopupEnergyBuy;

class EnergyShopTest : public ShopTest {
protected:
    static constexpr auto Refill = "Root/ContentGroup/FG/BuyButton";

    void AskForEnergy() {
        BuyResourceManager::Instance().TryShowBuyResource(UserData::Energy, "", "", "");
        Run(0.4);
    }
    // Returns whether the packs follow.
    bool Decline() {
        UIManager::Instance().CloseWindow(UIPopupEnergyBuy, CloseMode::Destroy);
        AskForEnergy();
        Press(UIBuyEnergy, "Root/BGGroup/CloseButton");
        return IsOpen(UIPopupEnergyBuy);
    }
};

TEST_F(EnergyShopTest, ARefillIsChargedOnceAndGetsDearerUntilTomorrow) {
    GoToBoard();
    Play("option level 9", "option gems 70", "option energy 0");
    for (int gemsLeft : {45, 10}) {
        AskForEnergy();
        auto& clicked = Find(UIBuyEnergy, Refill).Get<Button>()->clicked;
        clicked.Raise();
        clicked.Raise();
        Run(0.5);
        EXPECT_EQ(Gems(), gemsLeft);
    }
    EXPECT_EQ(Energy(), 200);
    EXPECT_FALSE(IsOpen(UIPopupEnergyBuy));
    EXPECT_THAT(SavedHome().diamondConsume->consumeDiamondNum.Copy(), testing::ElementsAre(35));

    AskForEnergy();
    Press(UIBuyEnergy, Refill);
    EXPECT_TRUE(IsOpen(UINameConst::UIStore) && IsOpen(UIBuyEnergy));
    EXPECT_EQ(Gems(), 10);
    PassDays(1);
    Run(2);
    EXPECT_EQ(Words(UIBuyEnergy, std::string(Refill) + "/Text"), "25");
}

TEST_F(EnergyShopTest, TheTutorialsRefillIsFree) {
    GoToBoard();
    Play("option gems 0", "option energy 0", "option guide-forget 591", "option guide-forget 601", "run 1.1");
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::AddEnergy, "0");
    // The player takes their time, and some energy comes back. Then another lesson begins over this one.
    Play("until guide = 591 5", "run 100", "tap guide 0", "until guide = 601 5", "run 1", "option guide-forget 1201");
    EXPECT_TRUE(GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ClickStore));
    Run(1);
    Press(UIBuyEnergy, Refill);
    Run(1);
    EXPECT_GT(Energy(), 100);
    AskForEnergy();
    EXPECT_EQ(Words(UIBuyEnergy, std::string(Refill) + "/Text"), "25");
}

TEST_F(EnergyShopTest, DecliningOffersThePacksOnceInThreeDays) {
    GoToBoard();
    EXPECT_FALSE(Decline());
    Play("option level 11");
    struct Step {
        int minutesLater;
        bool isOffered;
    };
    for (Step step : {Step{0, true}, {20, false}, {1440, false}, {2859, false}, {2, true}}) {
        Clock::PassPaused(step.minutesLater * 60.0);
        EXPECT_EQ(Decline(), step.isOffered) << step.minutesLater;
    }
}

TEST_F(EnergyShopTest, EachEditOfTheCoolDownCountsFromItsRealStart) {
    GoToBoard();
    Play("option level 11");
    ASSERT_TRUE(Decline());
    Play("option SetLastCdTime 5");
    EXPECT_FALSE(EnergyGiftPackageModel::Instance().IsCanShow());
    Play("option SetLastCdTime 0");
    EXPECT_TRUE(EnergyGiftPackageModel::Instance().IsCanShow());
    Play("option ResetEnergyPack", "option SetLastCdTime 0");
    EXPECT_FALSE(EnergyGiftPackageModel::Instance().IsCanShow());
}

TEST_F(EnergyShopTest, ASaleThatBeganWhileTheClockWasAheadLastsNoLongerThanOthers) {
    GoToBoard();
    Play("option level 11");
    ASSERT_TRUE(Decline());
    EnergyGiftPackageModel::Storage().lastInCdTime += 10 * 86'400'000LL;
    EXPECT_TRUE(EnergyGiftPackageModel::Instance().IsCanShow());
    Clock::PassPaused(31 * 60.0);
    EXPECT_FALSE(EnergyGiftPackageModel::Instance().IsCanShow());
}

TEST_F(EnergyShopTest, ABoughtPackEndsTheSale) {
    OpenShop();
    Play("option level 11", "option energy 0");
    ASSERT_TRUE(Decline());
    Tap(UIPopupEnergyBuy, "Root/Gift2/Button");
    ExpectSettled(/*gems=*/70, /*charges=*/1);
    Run(0.5);
    EXPECT_EQ(Energy(), 1200);
    EXPECT_FALSE(IsOpen(UIPopupEnergyBuy));
    EXPECT_FALSE(EnergyGiftPackageModel::Instance().IsCanShow());
    EXPECT_FALSE(EnergyGiftPackageModel::Instance().CanShow());
}

TEST_F(EnergyShopTest, ThePacksLeaveWithTheirSaleUnlessThePlayerIsPaying) {
    OpenShop();
    Play("option level 11", "server billing ask");
    ASSERT_TRUE(Decline());
    Tap(UIPopupEnergyBuy, "Root/Gift1/Button");
    Clock::PassPaused(31 * 60.0);
    Run(2);
    EXPECT_TRUE(IsOpen(UIPopupEnergyBuy));
    Play("back", "run 2");
    EXPECT_FALSE(IsOpen(UIPopupEnergyBuy));
}

TEST_F(EnergyShopTest, TheIconOfASaleThatHasJustEndedSellsNothing) {
    GoToBoard();
    Play("option level 11");
    ASSERT_TRUE(Decline());
    auto& tapped = Find(UINameConst::UIMainHome, "Root/Views/MainGroup/RightGroup/Viewport/Content/EnergyGift")
                       .Get<Button>()
                       ->clicked;
    for (bool isOnSale : {true, false}) {
        UIManager::Instance().CloseWindow(UIPopupEnergyBuy, CloseMode::Destroy);
        tapped.Raise();
        EXPECT_EQ(IsOpen(UIPopupEnergyBuy), isOnSale);
        Clock::PassPaused(31 * 60.0);
    }
}

TEST_F(EnergyShopTest, APackThatWasPaidForInTheLastSaleLeavesThisOneOpen) {
    GoToBoard();
    Play("option level 11", "option gems 0");
    EnergyGiftPackageModel& packs = EnergyGiftPackageModel::Instance();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(2);
    ASSERT_TRUE(Decline());
    packs.NotePurchaseStarted(row);
    Clock::PassPaused(4321 * 60.0);
    ASSERT_TRUE(Decline());
    packs.Deliver(row);
    EXPECT_EQ(Gems(), 70);
    EXPECT_TRUE(packs.IsCanShow());
    EXPECT_TRUE(IsOpen(UIPopupEnergyBuy));
}

TEST_F(EnergyShopTest, APaymentEndsTheSaleAlsoIfTheClockIsPutRightMeanwhile) {
    GoToBoard();
    Play("option level 11");
    EnergyGiftPackageModel& packs = EnergyGiftPackageModel::Instance();
    const Config::TableShop& row = *StoreModel::GetShopConfigById(2);
    ASSERT_TRUE(Decline());
    EnergyGiftPackageModel::Storage().lastInCdTime += 600'000;  // it began while the clock was ahead
    packs.NotePurchaseStarted(row);
    EXPECT_TRUE(packs.IsCanShow());
    packs.Deliver(row);
    EXPECT_FALSE(packs.IsCanShow());
}

TEST_F(EnergyShopTest, TheOfferForMoneyClimbsAndFallsBackToTheShop) {
    GoToBoard();
    Play("option level 9", "option gems 0");
    BuyResourceManager& offers = BuyResourceManager::Instance();
    auto offerGems = [&] { return offers.CanShowBuyResource(UserData::Diamond, "", "", ""); };
    offers.PurchaseSuccess(*StoreModel::GetShopConfigById(212));  // no row is in force yet
    EXPECT_EQ(Gems(), 360);
    UIManager::Instance().CloseWindow(UINameConst::UIPopupReward, CloseMode::Destroy);

    ASSERT_TRUE(offerGems());
    Run(0.4);
    Press(UINameConst::UIBuyResources, "Root/BGGroup/CloseButton");
    EXPECT_TRUE(IsOpen(UINameConst::UIStore));
    EXPECT_FALSE(offerGems());
    Clock::Shift(-2 * 86'400'000LL);  // so it was declined while the clock was ahead
    EXPECT_TRUE(offerGems());
    PassDays(1);
    ASSERT_TRUE(offerGems());
    for (int shopId : {211, 212, 213, 213}) {
        EXPECT_EQ(offers.GetBuyResourceData(UserData::Diamond)->shopId, shopId);
        offers.PurchaseSuccess(*StoreModel::GetShopConfigById(shopId));
    }
    Run(0.5);
    EXPECT_FALSE(IsOpen(UINameConst::UIBuyResources));
}

}

}
