#include "sdk/storage/AdaptGameManager.h"

#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/StorageTest.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

using namespace Sdk;

class AdaptGameManagerTest : public StorageTest {};

TEST_F(AdaptGameManagerTest, OldSavesStartAfreshOnceAndKeepTheirDiamonds) {
    auto& home = StorageManager::GetStorage<StorageHome>();
    int boards = 0;
    AdaptGameManager adapt{.initCoin = 200, .initDiamond = 100, .adaptBoard = [&] { ++boards; }};
    for (int diamonds : {20, 500}) {
        home.isAdaptGame = false;
        home.isFirstLogin = false;
        home.level = 12;
        home.currency.GetOrAdd("currency_101")->SetValue(diamonds);
        home.currency.Remove("currency_102");
        StorageManager::GetStorage<StorageOrder>().onlyId = 5;
        adapt.AdaptGame();
        EXPECT_EQ(home.level, 12);

        home.isAdaptGame = false;
        home.isFirstLogin = true;
        adapt.AdaptGame();
        EXPECT_EQ(home.level, 1);
        EXPECT_EQ(home.currency.Get("currency_101")->GetValue(), std::max(diamonds, 100));
        EXPECT_EQ(home.currency.Get("currency_102")->GetValue(), 200);
        EXPECT_EQ(StorageManager::GetStorage<StorageOrder>().onlyId, 0);
        EXPECT_FALSE(home.isFirstLogin);

        home.isFirstLogin = true;
        uint64_t version = StorageManager::LocalVersion();
        adapt.AdaptGame();
        EXPECT_EQ(StorageManager::LocalVersion(), version);
    }
    EXPECT_EQ(boards, 2);
}
