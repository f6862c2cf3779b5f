#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "framework/Feature.h"
#include "game/economy/FlashSale.h"
#include "game/merge/model/MergeManager.h"
#include "game/rewards/CurrencyGroupManager.h"
#include "platform/time/Durations.h"
#include "platform/widgets/ScrollView.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Game.h"
#include "store/window/ShopTest.h"
#include "store/window/UIStoreController.h"
#include "tutorial/GuideSubSystem.h"
#include "ui/TextFaults.h"

namespace Game {

namespace {

using UINameConst::UIStore;

class ShopWindowTest : public ShopTest {
protected:
    static constexpr auto GemPage = "Root/ScrollViewGroup/ScrollView1", DayPage = "Root/ScrollViewGroup/ScrollView2";

    void Enter(ShowArea area, int gems) {
        GoToBoard();
        Play("option level 9", "option gems " + std::to_string(gems));
        Reopen(area);
    }
    void Reopen(ShowArea area) {
        UIStoreController::OpenUI("test", area);
        Run(0.4);
    }
    static bool Shows(const char* page) { return UIStoreController::Instance()->Child(page).IsActive(); }
    static std::string OnPage(const char* page, const std::string& path) {
        return std::string(page) + "/Viewport/Content/" + path;
    }
    static std::string DayCard(int n, const std::string& part) {
        return OnPage(DayPage, "EnergyShelf/NormalContent/Card" + std::to_string(n) + "/" + part);
    }
    static std::string FlashCard(int n, const std::string& part) {
        return OnPage(DayPage, "FlashShelf/NormalContent/Card" + std::to_string(n) + "/" + part);
    }
    static int GemPacks() { return Find(UIStore, OnPage(GemPage, "DiamondTitle/NormalContent")).ChildCount(); }
    static size_t Queued() { return MergeManager::Instance().GetStorageBoard(MergeBoardEnum::Main)->rewards.Count(); }
    static StorageStoreItem& Slot(size_t index) { return *StoreModel::flashSale().items[index]; }
};

TEST_F(ShopWindowTest, TheBarLeadsToTheRightPageAndKeepsItsTutorialTargets) {
    GoToBoard();
    Play("option level 9", "run 1.1");
    Press(UINameConst::UICurrencyGroup, "Root/ResourcesGroup/CurrencyBarGroup2/ButtonAdd");
    EXPECT_TRUE(Shows(GemPage) && !Shows(DayPage));
    EXPECT_NE(CurrencyGroupManager::Instance().GetCurrencyUseController(), CurrencyGroupManager::Instance().Bar());
    Press(UIStore, "Root/CloseButton");
    EXPECT_EQ(CurrencyGroupManager::Instance().GetCurrencyUseController(), CurrencyGroupManager::Instance().Bar());

    Play("option guide-forget 1201", "option guide-forget 10021");
    ASSERT_TRUE(GuideSubSystem::Instance().Trigger(static_cast<GuideTriggerPosition>(120)));
    Play("until guide = 1201 5", "run 1", "tap guide 0", "until guide = 10021 5", "run 1");
    EXPECT_TRUE(Shows(DayPage) && !Shows(GemPage));
    Play("tap guide 0", "until guide = 0 5");
    EXPECT_FALSE(Store().IsCanGetFree());
}

// The free climb of the mill is no reason to point at an empty card.
TEST_F(ShopWindowTest, TheLessonAboutTheFreeThingWaitsForTheNextOne) {
    Feature::Create("FreeClimb").Add(FreeShopOffer{[] { return true; }});
    GoToBoard();
    Play("option level 9", "option guide-forget 10021");
    Store().GetDailyFreeStorageItem();
    Store().AddDailyFreeBuyCount();
    Reopen(ShowArea::Flash);
    Play("run 1", "expect guide = 0");
    Press(UIStore, "Root/CloseButton");
    PassDays(1);
    Reopen(ShowArea::Flash);
    Play("until guide = 10021 5");
}

TEST_F(ShopWindowTest, AllGemPacksUnfoldAndOneIsBought) {
    OpenShop();
    Play("option level 9");
    Reopen(ShowArea::Gem);
    EXPECT_EQ(GemPacks(), 3);
    Press(UIStore, OnPage(GemPage, "DiamondTitle/UIShopMore/ButtonGroup/MoreButton"));
    EXPECT_EQ(GemPacks(), 6);
    EXPECT_THAT(FindTextFaults(UIStoreController::Instance()->GetNode()), testing::IsEmpty());
    Tap(UIStore, OnPage(GemPage, "DiamondTitle/NormalContent/Card2/ButtonBuy"));
    ExpectSettled(/*gems=*/165, /*charges=*/1);
    Run(3);
    EXPECT_EQ(Words(UIStore, "Root/UICurrencyGroup/Root/ResourcesGroup/CurrencyBarGroup2/Text"), "165");
}

TEST_F(ShopWindowTest, AShopThatWasOnlyHiddenShowsEverythingOnceAndChargesOnce) {
    Enter(ShowArea::Flash, 100);
    UIManager::Instance().CloseWindow(UIStore);
    Reopen(ShowArea::Flash);
    Press(UIStore, "Root/CloseButton");
    Reopen(ShowArea::Flash);
    Reopen(ShowArea::Flash);
    EXPECT_EQ(Find(UIStore, OnPage(DayPage, "FlashShelf")).Parent()->ChildCount(), 2);
    Press(UIStore, DayCard(3, "ButtonBuy"));
    EXPECT_EQ(Gems(), 90);
}

TEST_F(ShopWindowTest, EnergyGetsDearerUntilItIsSoldOutAndMissingGemsLeadToThePacks) {
    Enter(ShowArea::Flash, 41);
    int energy = Energy();
    Press(UIStore, DayCard(3, "ButtonBuy"));
    Press(UIStore, DayCard(3, "ButtonBuy"));
    EXPECT_EQ(Words(UIStore, DayCard(3, "ButtonBuy/Text")), "18");
    Press(UIStore, DayCard(3, "ButtonBuy"));
    EXPECT_EQ(std::pair(Gems(), Energy()), std::pair(17, energy + 80));
    Press(UINameConst::UINotice, "Root/ButtonGroup/ButtonNew");
    EXPECT_TRUE(Shows(GemPage));

    Play("option gems 100");
    Press(UIStore, "Root/LabelGroup/Viewport/Content/Lable2");
    for (int tap = 0; tap < 2; ++tap) Press(UIStore, DayCard(3, "ButtonBuy"));
    EXPECT_EQ(Gems(), 82);
    EXPECT_EQ(Words(UIStore, DayCard(3, "ButtonBuy/Text")), Localized("button_soldout"));
}

TEST_F(ShopWindowTest, ADoubleTapBuysEnergyOnceButTwoFlashItems) {
    Enter(ShowArea::Flash, 100);
    for (int tap = 0; tap < 2; ++tap) Tap(UIStore, DayCard(3, "ButtonBuy"));
    EXPECT_EQ(Gems(), 90);
    for (int tap = 0; tap < 2; ++tap) Tap(UIStore, FlashCard(1, "ButtonBuy"));
    EXPECT_EQ(Gems(), 90 - 2 - 3);
}

TEST_F(ShopWindowTest, TheShelvesAreRenewedAtMidnightWhileTheShopIsOpen) {
    Enter(ShowArea::Flash, 100);
    size_t queued = Queued();
    for (int tap = 0; tap < 2; ++tap) {
        Press(UIStore, DayCard(1, "ButtonBuy"));
        Press(UIStore, DayCard(2, "ButtonBuy"));
    }
    EXPECT_EQ(Queued(), queued + 1);
    EXPECT_EQ(Words(UIStore, DayCard(1, "TagGrouo/Text")), Localized("ui_shop_tips_next"));
    int lists = StoreModel::flashSale().totalRefreshCount;

    PassDays(1);
    EXPECT_EQ(Words(UIStore, DayCard(1, "ButtonBuy/Text")), Localized("button_free"));
    EXPECT_EQ(Words(UIStore, DayCard(2, "ButtonBuy/Text")), Localized("button_free"));
    EXPECT_EQ(StoreModel::flashSale().totalRefreshCount, lists + 1);
}

TEST_F(ShopWindowTest, TheCountdownLeadsToTheMomentWhenTheGoodsComeBackOnAnyPhone) {
    Clock::UseManual(Clock::DeviceMs(), "Asia/Tokyo");
    Enter(ShowArea::Flash, 1000);
    auto labels = [] {
        return std::vector{Words(UIStore, DayCard(1, "ButtonBuy/Text")), Words(UIStore, DayCard(2, "ButtonBuy/Text")),
                           Words(UIStore, DayCard(3, "ButtonBuy/Text"))};
    };
    const std::vector<std::string> fresh = labels();
    for (int secondsBehind : {-3 * 3600, 0, 3, 3 * 3600}) {
        SCOPED_TRACE(secondsBehind);
        APIManager::Instance().SaveServerTime(static_cast<uint64_t>(Clock::DeviceMs() + secondsBehind * 1000));
        for (int card : {1, 2, 3})
            for (int tap = 0; tap < 4; ++tap) Press(UIStore, DayCard(card, "ButtonBuy"));
        Clock::PassPaused(static_cast<double>(DayMs - APIManager::Now() % DayMs) / 1000 - 0.1);
        Run(0.05);
        EXPECT_THAT(labels(), testing::Each(Localized("button_soldout")));
        EXPECT_EQ(Words(UIStore, OnPage(DayPage, "FlashShelf/UIShopRefresh/Text/Text")), "1s");
        const StoreItemPtr yesterdays = StoreModel::flashSale().items[0];
        Run(0.1);
        EXPECT_EQ(labels(), fresh);
        Tap(UIStore, FlashCard(1, "ButtonBuy"));
        EXPECT_NE(StoreModel::flashSale().items[0], yesterdays);
        EXPECT_EQ(Slot(0).buyCount, 1) << "something was bought from yesterday's shelf";
    }
}

TEST_F(ShopWindowTest, AFlashItemSellsOutAndANewListCostsGemsOnce) {
    Enter(ShowArea::Flash, 100);
    size_t queued = Queued();
    for (int tap = 0; tap < 4; ++tap) Press(UIStore, FlashCard(1, "ButtonBuy"));
    EXPECT_EQ(Queued(), queued + 3);
    EXPECT_EQ(Gems(), 100 - 2 - 3 - 3);

    const std::string refresh = OnPage(DayPage, "FlashShelf/UIShopRefresh/ButtonGroup/BuyButton");
    for (int tap = 0; tap < 2; ++tap) Press(UIStore, refresh);
    EXPECT_EQ(Gems(), 92 - 25);
    EXPECT_NE(Words(UIStore, FlashCard(1, "ButtonBuy/Text")), Localized("button_soldout"));
}

TEST_F(ShopWindowTest, AVideoItemComesAfterItsLastVideo) {
    Enter(ShowArea::Flash, 0);
    videos.Use();
    UIStoreController::Instance()->Child<ScrollView>("Root/ScrollViewGroup/ScrollView2").SetVerticalPosition(0);
    Slot(3).priceType = SaleItem::Videos;
    Slot(3).price = 3;
    UIStoreController::Instance()->RefreshFlashShop();
    Run(0.1);
    size_t queued = Queued();
    for (bool watched : {true, false}) {
        Press(UIStore, FlashCard(4, "ButtonRv"));
        videos.End(watched);
    }
    EXPECT_EQ(Words(UIStore, FlashCard(4, "LuckyBalloonTag/Text")), "1/3");
    FlashSale::Get().AddWatchRvCount(Slot(3).itemId);  // in the item's information, which lies over the shop
    Run(0.1);
    EXPECT_EQ(Words(UIStore, FlashCard(4, "LuckyBalloonTag/Text")), "2/3");
    EXPECT_EQ(Queued(), queued);
    Press(UIStore, FlashCard(4, "ButtonRv"));
    videos.End(/*watched=*/true);
    EXPECT_EQ(Queued(), queued + 1);
    EXPECT_EQ(Slot(3).rvWatched, 0);
}

TEST_F(ShopWindowTest, OffersOfEventsLeaveWhenTheyEndAndABrokenRowIsLeftOut) {
    struct Bank : PigBankInShop {
        bool IsOnOffer() const override { return true; }
        int ShopId() const override { return MiddlePack; }
        int64_t GetActivityLeftTime() const override { return left; }
        int64_t left = 5000;
    } bank;
    struct Pond : FishPondInShop {
        bool CanShowPackInStore() const override { return isOnSale; }
        int64_t GetActivityLeftTime() const override { return 5000; }
        bool isOnSale = true;
    } pond;
    GoToBoard();
    bank.Use();
    pond.Use();
    auto row = [](int id) { return const_cast<Config::TableShop*>(StoreModel::GetShopConfigById(id)); };
    const Config::TableShop bundle = *row(151), pack = *row(SmallPack);
    row(151)->productType = int(eProductType::FishPondCleanBundle);
    row(SmallPack)->amount = 0;
    Enter(ShowArea::Gem, 0);
    Node& page = *Find(UIStore, OnPage(GemPage, "ShopItemPig")).Parent();
    EXPECT_EQ(page.ChildCount(), 6);
    EXPECT_EQ(GemPacks(), 2);
    EXPECT_THAT(FindTextFaults(page), testing::IsEmpty());
    *row(151) = bundle;
    *row(SmallPack) = pack;

    bank.left = 0;
    pond.isOnSale = false;
    Run(1.1);
    EXPECT_FALSE(page.Child("ShopItemPig").IsActive());
    EXPECT_EQ(page.ChildCount(), 2);
    EventEnum::BATTLE_PASS_PURCHASE.Post();
    Run(0.5);
    EXPECT_FALSE(IsOpen(UIStore));
}

}

}
