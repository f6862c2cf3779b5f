#include "program/login/AdaptGameManager.h"

#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "game/merge/model/MergeManager.h"
#include "sdk/storage/StorageCurrency.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Order.h"

using namespace Game;

class AdaptGameManagerTest : public GameTest {};

TEST_F(AdaptGameManagerTest, OldSavesStartAfreshOnceAndKeepTheirDiamonds) {
    StartGame();
    auto& home = SavedHome();
    const int initCoin = Config::GlobalConfigManager::GetNumValue("InitCoin");
    const int initDiamond = Config::GlobalConfigManager::GetNumValue("InitDiamond");
    MergeManager& merge = MergeManager::Instance();
    for (int diamonds : {initDiamond - 1, 500}) {
        home.isAdaptGame = false;
        home.isFirstLogin = false;
        home.level = 12;
        merge.RemoveBoardItem(0, MergeBoardEnum::Main);
        home.currency.GetOrAdd("currency_101")->SetValue(diamonds);
        home.currency.Remove("currency_102");
        SavedOrders().onlyId = 5;
        AdaptGameManager::AdaptGame();
        EXPECT_EQ(home.level, 12);

        home.isAdaptGame = false;
        home.isFirstLogin = true;
        AdaptGameManager::AdaptGame();
        EXPECT_EQ(home.level, 1);
        EXPECT_GT(merge.GetBoardItem(0, MergeBoardEnum::Main)->id, 0) << "the first board is back";
        EXPECT_EQ(home.currency.Get("currency_101")->GetValue(), std::max(diamonds, initDiamond));
        EXPECT_EQ(home.currency.Get("currency_102")->GetValue(), initCoin);
        EXPECT_EQ(SavedOrders().onlyId, 0);
        EXPECT_FALSE(home.isFirstLogin);

        home.isFirstLogin = true;
        uint64_t version = StorageManager::LocalVersion();
        AdaptGameManager::AdaptGame();
        EXPECT_EQ(StorageManager::LocalVersion(), version);
    }
}
