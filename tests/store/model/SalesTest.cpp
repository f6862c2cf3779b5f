#include <gmock/gmock.h>

#include <set>

#include "ExpectError.h"
#include "GameTest.h"
#include "config/merge/GameConfigManager.h"
#include "game/economy/FlashSale.h"
#include "game/economy/RewardedVideos.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdOfferTables.h"
#include "liveops/groups/AdTables.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"
#include "sdk/storage/records/Shop.h"
#include "store/model/FlashSaleDraw.h"
#include "store/model/StoreModel.h"

namespace Game {

namespace {

using testing::ElementsAre;
using Refresh = StoreModel::RefreshKind;

class SalesTest : public GameTest {
protected:
    void SetUp() override { GoToBoard(); }

    static StoreModel& Store() { return StoreModel::Instance(); }
    static void NextDay() { Clock::Shift(86'400'000); }
    static void TakeGoodsOfTheDay() {
        Store().AddDailyFreeBuyCount();
        Store().AddItemCount(7, {5});
    }
    static bool HasGoodsOfTheDay() { return Store().IsDailyFreeWaiting() || Store().GetTodayBuyCount(7) < 1; }
    static Ad::Common& Segment() { return const_cast<Ad::Common&>(*AdConfigHandle::Instance().GetCommon()); }
    static std::vector<int> FlashItems() {
        std::vector<int> ids;
        for (const auto& item : Store().GetFlashSaleItems().items) ids.push_back(item->itemId);
        return ids;
    }
    static void OrderOnly(const std::vector<int>& items) {
        auto& orders = SavedOrders().orders;
        orders.Clear();
        orders.Add(std::make_shared<StorageOrderItem>());
        orders[0]->needItemIds.AddRange(items);
        orders[0]->needItemNums.AddRange(std::vector<int>(items.size(), 1));
    }
};

// Changes a number of a shipped row for the length of a test.
struct Changed {
    Changed(int& field, int value) : field(field), before(std::exchange(field, value)) {}
    ~Changed() { field = before; }
    int& field;
    int before;
};

}

TEST_F(SalesTest, TheFirstFlashSaleIsScriptedAndItsPricesRise) {
    EXPECT_THAT(FlashItems(), ElementsAre(11004, 11204, 11404, 10303, 30301, 100002));
    EXPECT_FALSE(FlashSale::Get().Find(30301));
    Play("option level 8");
    for (int price : {8, 10, 12}) {
        ASSERT_TRUE(Store().IsCanBuyFlashSaleItem(4));
        EXPECT_EQ(FlashSale::Get().Find(30301)->price, price);
        FlashSale::Get().BuyFlashSaleItem(30301);
    }
    EXPECT_FALSE(FlashSale::Get().Find(30301));
    EXPECT_EQ(Store().GetBuyFlashSaleCount(5), 1);  // a building item
    Store().BuyFlashSaleItem(0);
    EXPECT_EQ(Store().GetFlashSaleItemPrice(0), 3);  // 2.5 is rounded up

    RestartGame();
    EXPECT_TRUE(Store().IsBuyFlashSaleItem());
    NextDay();
    EXPECT_EQ(Store().GetFlashSaleItems().totalRefreshCount, 2);
    EXPECT_FALSE(Store().IsBuyFlashSaleItem());
}

TEST_F(SalesTest, DrawnListsHoldOneItemOfALineAndTheBuildingItemLast) {
    FlashItems();
    OrderOnly({});
    int buildings = 0;
    for (int round = 0; round < 200; ++round) {
        SavedHome().totalDecoCoin = round * 1000;
        ASSERT_TRUE(Store().RefreshFlashShop(Refresh::Diamonds));
        std::set<int> lines;
        int site = 0;
        for (const auto& item : Store().GetFlashSaleItems().items) {
            int line = Config::GameConfigManager::GetItemConfig(item->itemId)->in_line;
            lines.insert(line);
            EXPECT_EQ(item->site, ++site);
            bool isBuilding = std::ranges::count(Store().GetCurFlashSaleConfig()->BuildingMergeline, line);
            buildings += isBuilding;
            EXPECT_TRUE(!isBuilding || site == 6);
        }
        ASSERT_EQ(lines.size(), 6u);
    }
    EXPECT_GT(buildings, 20);
    EXPECT_EQ(Store().GetCurFlashSaleConfig()->StarNum, 100000);
}

TEST_F(SalesTest, OrderItemsTakeTwoSlotsAndCostVideosWhileEnoughAreLeft) {
    struct Videos : RewardedVideos {
        bool CanPlayRVFilterFill(std::string_view) const override { return true; }
        int GetRvLeftCount(std::string_view placement) const override { return placement.ends_with("2") ? 0 : 3; }
    };
    FlashItems();
    OrderOnly({11008});
    Store().RefreshFlashShop(Refresh::Video);
    EXPECT_EQ(FlashItems()[3], 11008);
    EXPECT_EQ(Store().GetFlashSaleItemPrice(3), 42);
    EXPECT_EQ(Store().GetBuyFlashSaleCount(4), 3);

    Videos videos;
    videos.Use();
    Changed allowed(Segment().RvFlashSale, 1);
    OrderOnly({11008, 11207});
    Store().RefreshFlashShop(Refresh::Video);
    const auto& items = Store().GetFlashSaleItems().items;
    EXPECT_EQ(items[3]->itemId + items[4]->itemId, 11008 + 11207);
    EXPECT_EQ(items[3]->priceType, SaleItem::Videos);
    EXPECT_EQ(items[4]->priceType, SaleItem::Diamonds);
    for (int video = 0; video < 3; ++video) {
        EXPECT_FALSE(Store().CanGetRvReward(3));
        Store().AddWatchRvCount(3);
    }
    EXPECT_TRUE(Store().CanGetRvReward(3));
    EXPECT_FALSE(Store().IsCanShowRefreshRvEff());
    Store().BuyFlashSaleItem(3);
    EXPECT_TRUE(Store().IsCanShowRefreshRvEff());

    OrderOnly({11207});
    Store().RefreshFlashShop(Refresh::NewDay);
    EXPECT_TRUE(FlashSale::Get().AddWatchRvCount(11008)) << "the list was renewed during the video";
}

TEST_F(SalesTest, AClockThatRanAheadDoesNotKeepTheListForDays) {
    FlashItems();
    Store().GetPigSaleItems();
    for (int days : {3, -3, 1}) {
        const int flash = StoreModel::flashSale().totalRefreshCount, pig = StoreModel::pigSale().totalRefreshCount;
        Clock::Shift(days * int64_t{86'400'000});
        EXPECT_EQ(Store().GetFlashSaleItems().totalRefreshCount, flash + (days > 0 ? 1 : 0)) << days;
        EXPECT_EQ(Store().GetPigSaleItems().totalRefreshCount, pig + 1) << days;
    }
}

TEST_F(SalesTest, AClockThatIsBehindAtAStartWithoutANetworkTakesNoListAndBringsNoGift) {
    FlashItems();
    TakeGoodsOfTheDay();
    const int lists = StoreModel::flashSale().totalRefreshCount;
    APIManager::Instance().TrustDeviceClock(false);
    for (int days : {-1, -20'000, 20'001}) {
        Clock::Shift(days * int64_t{86'400'000});
        EXPECT_EQ(Store().GetFlashSaleItems().totalRefreshCount, lists) << days;
        EXPECT_FALSE(HasGoodsOfTheDay()) << days;
    }
}

TEST_F(SalesTest, GoodsThatWereTakenByAClockAheadComeBackAtMidnight) {
    constexpr int64_t hour = 3'600'000;
    Clock::Shift(15 * hour);  // 1:00 on the next day, while it is 22:00
    TakeGoodsOfTheDay();
    const int lists = Store().GetFlashSaleItems().totalRefreshCount;
    Clock::Shift(-3 * hour);
    EXPECT_FALSE(HasGoodsOfTheDay());
    EXPECT_EQ(Store().GetFlashSaleItems().totalRefreshCount, lists);
    Clock::Shift(2 * hour);
    EXPECT_TRUE(HasGoodsOfTheDay());
    EXPECT_EQ(Store().GetFlashSaleItems().totalRefreshCount, lists + 1);
}

TEST_F(SalesTest, TheAnswerThatPutsTheClockBackASecondOverMidnightBringsNothingTwice) {
    NextDay();
    Clock::Shift(-(APIManager::Now() % 86'400'000));
    TakeGoodsOfTheDay();
    for (int ms : {-1000, 2000}) {
        Clock::Shift(ms);
        EXPECT_FALSE(HasGoodsOfTheDay()) << ms;
    }
}

TEST_F(SalesTest, AFailedGenerationIsRetriedAndAVanishedItemReplaced) {
    ExpectError("闪购刷新失败");
    ExpectError("存档中物品被删除");
    {
        Changed noRows(Segment().FlashSale, 4711);
        EXPECT_TRUE(FlashItems().empty());
        EXPECT_FALSE(Store().RefreshFlashShop(Refresh::Diamonds));
    }
    EXPECT_EQ(FlashItems().size(), 6u);
    StoreModel::flashSale().items[2]->itemId = 7;
    EXPECT_EQ(FlashItems()[2], 11404);
    EXPECT_EQ(StoreModel::flashSale().totalRefreshCount, 1);
}

TEST_F(SalesTest, DailyCountersRaiseThePriceUntilMidnight) {
    for (int priceAdd : {0, 5, 15, 15}) {
        Store().AddItemCount(7, {0, 5, 10});
        EXPECT_EQ(Store().GetStorageItem(7).priceAdd, priceAdd);
    }
    EXPECT_EQ(Store().GetTodayBuyCount(7), 4);
    NextDay();
    EXPECT_EQ(Store().GetTodayBuyCount(7), 0);
    EXPECT_EQ(Store().GetStorageItem(7).priceAdd, 0);
}

TEST_F(SalesTest, TheFreeItemFollowsItsSequenceAndThenCyclesWithoutRepeats) {
    const Ad::DailyFreeShop& row = *AdConfigHandle::Instance().GetDailyFreeShop();
    auto claim = [](size_t days) {
        std::vector<int> ids;
        while (ids.size() < days) {
            EXPECT_TRUE(Store().IsCanGetFree());
            ids.push_back(Store().GetDailyFreeStorageItem().itemId);
            Store().AddDailyFreeBuyCount();
            EXPECT_FALSE(Store().IsCanGetFree());
            NextDay();
        }
        return ids;
    };
    EXPECT_THAT(claim(row.FirstItems.size()), testing::ElementsAreArray(row.FirstItems));
    for (int cycle = 0; cycle < 2; ++cycle)
        EXPECT_THAT(claim(row.NormalItems.size()), testing::UnorderedElementsAreArray(row.NormalItems));
}

TEST_F(SalesTest, AFreeItemThatTheSheetsNoLongerHaveMakesRoomForAnother) {
    constexpr int droppedItem = 999'999'999;
    const Ad::DailyFreeShop& row = *AdConfigHandle::Instance().GetDailyFreeShop();
    Store().GetDailyFreeStorageItem();
    Store().AddDailyFreeBuyCount();
    StorageStoreItem& free = *SavedHome().dailyFree;
    free.itemId = droppedItem;
    EXPECT_FALSE(Store().IsCanGetFree());
    NextDay();
    EXPECT_TRUE(Store().IsCanGetFree());
    EXPECT_EQ(free.itemId, row.FirstItems[1]);

    Changed dropped(const_cast<int&>(row.FirstItems[2]), droppedItem);
    Store().AddDailyFreeBuyCount();
    EXPECT_THAT(row.NormalItems, testing::Contains(int(free.itemId)));
}

TEST_F(SalesTest, ThePigSaleIsBuiltOnRequestAndRenewedDaily) {
    int itemId = -1;
    EXPECT_FALSE(Store().IsCanBuyFreeStoreItem(itemId));
    EXPECT_EQ(itemId, 0);
    Store().GetPigSaleItems();
    Store().BuyPigSaleItem(0);
    EXPECT_EQ(Store().GetPigSaleItemPrice(0), 10);
    EXPECT_TRUE(Store().IsCanBuyFreeStoreItem(itemId));
    EXPECT_EQ(itemId, 1002);
    NextDay();
    Store().GetPigSaleItems();
    EXPECT_EQ(Store().GetBuyPigSaleCount(0), 3);
}

}
