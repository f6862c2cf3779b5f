#include "ads/AdsTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/ShopTables.h"
#include "events/offers/OfferAnalytics.h"
#include "events/offers/deals/NewDailyPackModel.h"
#include "events/offers/deals/UINewDailNewyBundleItem.h"
#include "events/offers/deals/UINewDailyGiftController.h"
#include "framework/Registry.h"
#include "game/economy/UserData.h"
#include "liveops/slots/HomeSlots.h"
#include "platform/views/Views.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/GiftPacks.h"
#include "ui/windows/UIRoot.h"

namespace Game {

class DailyDealsTest : public AdsTest {
protected:
    using Market = UINewDailyGiftController;
    static constexpr auto Path = UINameConst::UINewDailyGift;

    void SetUp() override {
        StartGame(Network::LocalServers);
        GoToBoard();
        SetLevel(15);
        shippedSet = PackagesOf(1);
    }
    // The parsed rows outlive the game, so the next test would find them changed.
    void TearDown() override {
        PackagesOf(1) = shippedSet;
        AdsTest::TearDown();
    }
    static NewDailyPackModel& Deals() { return NewDailyPackModel::Instance(); }
    static int SetOnSale() { return Deals().packData().packInfo[0]->packId; }
    static std::vector<int>& PackagesOf(int set) {
        using Level = Config::TableNewDailyPackLevelConfig;
        return const_cast<Level*>(Config::GlobalConfigManager::GetNewDailyPackLevelConfig(set))->packageList;
    }
    static std::string Stall(int number, const std::string& part = {}) {
        return Format("Root/MiddleGroup/Scroll View/Viewport/Content/RewardItem{0}{1}", number, part);
    }
    static bool IsShown(const std::string& path) { return UIManager::Opened<Market>()->Child(path).IsActive(); }
    static void Deliver(int shopId) { Deals().Deliver(*Config::GlobalConfigManager::GetTableShopByID(shopId)); }

private:
    std::vector<int> shippedSet;
};

TEST_F(DailyDealsTest, EachPackSellsOnceAndTheLastOneClosesTheMarketUntilMidnight) {
    Play("server billing accept", "option gems 0");
    OfferAnalytics analytics;
    for (auto [stall, gems] : {std::pair{2, 170}, {1, 230}, {3, 510}}) {
        ASSERT_TRUE(Market::CanShowUIWithOpenWindow());
        Run(1);
        EXPECT_EQ(IsShown(Stall(2, "/ButtonBuy/Button")), stall == 2);
        Tap(Path, Stall(stall, "/ButtonBuy/Button"));
        Play("until window Home/UIPopupReward");
        CollectRewards();
        EXPECT_EQ(Get("gems"), gems);
        EXPECT_FALSE(IsOpen(Path));
    }
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_PACK_BUY), "pack| pack| pack|");
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_NEW_DAILY_DEALS_PURCHASE), "pack|2 pack|1 pack|3");
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_NEW_DAILY_DEALS_SUCCESS), "pack|2 pack|1 pack|3");
    EXPECT_EQ(analytics.Of(Protocol::GAME_EVENT_PACK_BUY_SUCCESS), "pack|Daily pack|Daily pack|Daily");
    EXPECT_TRUE(Deals().IsFinish());
    EXPECT_EQ(Deals().GetPackCoolTime(), 0);
    SetClock(Midnight - Second);
    EXPECT_FALSE(Market::CanShowUI());
    SetClock(Midnight);
    EXPECT_TRUE(Market::CanShowUI());
    EXPECT_EQ(Deals().GetPackCoolTime(), Day / Second);
}

TEST_F(DailyDealsTest, TheIconOfASoldOutMarketIsBackAtMidnight) {
    const HomePack& icon = *Registry<HomePack>::Find(&HomePack::kind, HomePack::NewDaily);
    Deals().RefreshPack();
    for (int shopId : {9300, 9301, 9302}) Deliver(shopId);
    SetClock(Midnight - Second);
    EXPECT_FALSE(icon.isOpen());
    SetClock(Midnight);
    EXPECT_TRUE(icon.isOpen());
}

TEST_F(DailyDealsTest, ItPopsUpAsOftenAsTheSegmentAllows) {
    Segment().DailyPackTimes = 2;
    Segment().NewDailyPackInterval = 30;
    SetLevel(14);
    EXPECT_FALSE(Market::CanShowUI());
    SetLevel(15);
    for (auto [wait, opens] : {std::pair{0, true}, {29, false}, {2, true}, {31, false}, {14 * 60, true}}) {
        Clock::Shift(wait * Minute);
        EXPECT_EQ(Market::CanShowUI(), opens) << wait;
    }
    Segment().NewDailyPackPrice = -1;
    Clock::Shift(Day);
    EXPECT_FALSE(Market::CanShowUI());
    EXPECT_FALSE(Deals().IsOpen());
}

TEST_F(DailyDealsTest, WhoeverHasOpenedItByHandIsInvitedToTheNextSet) {
    Deals().RefreshPack();
    Registry<HomePack>::Find(&HomePack::kind, HomePack::NewDaily)->open("icon");
    UIManager::Close<Market>();
    SetClock(Midnight - Second);
    EXPECT_FALSE(Market::CanShowUI());
    SetClock(Midnight);
    EXPECT_TRUE(Market::CanShowUI());
}

TEST_F(DailyDealsTest, ABuyerGetsTheRaisedSetDuringARace) {
    auto setAfterRefresh = [this] {
        Play("option DailyRefreshNewDailyPack");
        return SetOnSale();
    };
    Play("server event balloon_race");
    EXPECT_EQ(setAfterRefresh(), 1);
    Deliver(9300);
    EXPECT_EQ(setAfterRefresh(), 2);
    Play("server event-stop balloon_race");
    EXPECT_EQ(setAfterRefresh(), 1);
}

TEST_F(DailyDealsTest, AnOpenWindowShowsOnlyTheNewSetAfterMidnight) {
    Segment().NewDailyPackInterval = 0;
    PackagesOf(1) = {3, 1, 2, 4, 5};
    ASSERT_TRUE(Market::CanShowUI());
    EXPECT_TRUE(IsShown(Stall(5)));
    EXPECT_TRUE(IsShown(Stall(1, "/TagGroup")));
    EXPECT_TRUE(IsShown(Stall(1, "/RewardGroup/Item4")));

    PackagesOf(1) = {4, 77, 5};  // the missing one is left out
    SetClock(Midnight - Second);
    Run(2.1);
    EXPECT_EQ(Find(Path, Stall(1, "/ButtonBuy/Button/Text")).Get<Text>()->GetText(), "$1.99");
    EXPECT_FALSE(IsShown(Stall(1, "/TagGroup")));
    EXPECT_FALSE(IsShown(Stall(1, "/RewardGroup/Item3")));
    EXPECT_TRUE(IsShown(Stall(2)));
    EXPECT_FALSE(IsShown(Stall(3)));

    PackagesOf(1) = {};
    Clock::Shift(Day);
    EXPECT_FALSE(Market::CanShowUI());
    EXPECT_FALSE(Deals().IsOpen());
}

TEST_F(DailyDealsTest, APackOfAnotherSetIsGivenButLeavesTodaysStallsAlone) {
    Play("option gems 0");
    Deals().RefreshPack();
    Deliver(9308);
    EXPECT_EQ(Get("gems"), 580);
    EXPECT_TRUE(Deals().packData().buyFlag);
    EXPECT_TRUE(Deals().packData().gotShopItem.IsEmpty());
}

TEST_F(DailyDealsTest, TheNarrowStallGroupsWhatDoesNotFit) {
    Node& stall = Views::Create("Home/UINewDailyBundleItem", UIRoot::Instance().mUIRoot)->Child("Stall");
    StorageNewDailyPackItem pack;
    pack.shopid = 9300;
    for (const char* expected : {"1", "1 2", "1 2 3", "1 2 4/1 4/2", "1 2 4/1 4/2 4/3", "1 2 4/1 4/2 4/3"}) {
        pack.id.Add(UserData::Coin);
        pack.count.Add(5);
        stall.Require<UINewDailyBundleItem>()->Init(pack, nullptr, "pack");
        std::string shown;
        for (std::string slot : {"1", "2", "3", "4/1", "4/2", "4/3"})
            if (stall.Child("RewardGroup/Item" + slot).IsActive()) shown += (shown.empty() ? "" : " ") + slot;
        EXPECT_EQ(shown, expected);
    }
}

}
