// The shop's video buttons, with the real ad rules behind them.
#include "ads/AdsTest.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeManager.h"
#include "home/window/UIHomeMainController.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/storage/records/Game.h"
#include "sdk/storage/records/Shop.h"
#include "store/energy/UIBuyEnergyController.h"
#include "store/model/StoreModel.h"
#include "store/videos/DailyRVModel.h"
#include "store/videos/UIDailyRVController.h"
#include "store/window/UIStoreController.h"

namespace Game {

class ShopVideosTest : public AdsTest {
protected:
    static size_t Queued() { return MergeManager::Instance().GetStorageBoard(MergeBoardEnum::Main)->rewards.Count(); }
};

TEST_F(ShopVideosTest, EnergyComesForAWatchedVideoOnly) {
    StartWithAds();
    Play("option energy 5");
    const Ad::Bonus& bonus = *AdConfigManager::Instance().GetConfig<Ad::Bonus>().Find(1);
    for (auto [outcome, energy] : {std::pair("skip", 5), {"fail", 5}, {"watch", 20}}) {
        AwaitVideo();
        UIManager::Open<UIBuyEnergyController>();
        const_cast<Ad::Bonus&>(bonus).Num.assign({15});  // while the window is open
        Run(1.1);
        EXPECT_EQ(Find(UINameConst::UIBuyEnergy, "Root/ContentGroup/FG1/NumText").Get<Text>()->GetText(), "+15");
        Watch(UINameConst::UIBuyEnergy, "Root/ContentGroup/FG1/WatchButton", outcome);
        Run(0.6);
        EXPECT_EQ(UserData::Instance().GetRes(UserData::Energy), energy) << outcome;
        CollectRewards();
        Run(0.5);
        EXPECT_EQ(UIManager::Opened<UIBuyEnergyController>() != nullptr, energy == 5) << outcome;
    }
}

TEST_F(ShopVideosTest, AFlashItemComesForAWatchedVideoOnly) {
    StartWithAds();
    UIStoreController::OpenUI("test", ShowArea::Flash);
    Run(0.4);
    UIStoreController::Instance()->Child<ScrollView>("Root/ScrollViewGroup/ScrollView2").SetVerticalPosition(0);
    StorageStoreItem& slot = *StoreModel::flashSale().items[3];
    slot.priceType = SaleItem::Videos;
    slot.price = 1;
    UIStoreController::Instance()->RefreshFlashShop();
    const size_t queued = Queued();
    constexpr auto button = "Root/ScrollViewGroup/ScrollView2/Viewport/Content/FlashShelf/NormalContent/Card4/ButtonRv";
    Watch(UINameConst::UIStore, button, "skip");
    EXPECT_EQ(Queued(), queued);
    Watch(UINameConst::UIStore, button);
    EXPECT_EQ(Queued(), queued + 1);
}

TEST_F(ShopVideosTest, TheShopStaysOpenWhileItsVideoIsOnTheWayAndNoLonger) {
    StartWithAds();
    UIStoreController::OpenUI("test", ShowArea::Flash);
    Play("run 0.4", "server ads late");
    Ads().PlayRV(ADConstDefine::RV_SHOP_SOURCE, AdSubSystem::Payer::Caller, {});
    Play("run 1", "back", "run 0.5");
    EXPECT_TRUE(UIManager::Opened<UIStoreController>());
    AwaitOutcome();
    Play("until window Common/UIPopupNotice", "run 0.5", "back", "run 0.5", "back", "run 0.5");
    EXPECT_FALSE(UIManager::Opened<UIStoreController>());
}

TEST_F(ShopVideosTest, TheVideoShopMovesOnForAWatchedVideoOnly) {
    StartWithAds();
    SetLevel(12);
    DailyRVModel& shop = DailyRVModel::Instance();
    shop.LevelPassed4RVShop();
    Run(0.1);
    shop.RVShopFinishItem(0);
    UIDailyRVController::Open();
    const int coins = Get("coins");
    constexpr auto button = "Root/MiddleGroup/Scroll View/Viewport/Content/Row1/UIBgNormal/ReplayButton";
    Watch(UINameConst::UIDailyRV, button, "skip");
    EXPECT_EQ(shop.CurRvShopElementIdx(), 1);
    Watch(UINameConst::UIDailyRV, button);
    Run(3);
    EXPECT_EQ(Get("coins"), coins + 60);
}

TEST_F(ShopVideosTest, TheIconOfTheVideoShopSaysFreeUntilThePackIsNextAndComesBackOvernight) {
    StartWithAds();
    SetLevel(12);
    DailyRVModel& shop = DailyRVModel::Instance();
    shop.LevelPassed4RVShop();
    Play("back", "until state BackHome", "until idle");
    Node& icon = UIManager::Opened<UIHomeMainController>()->Child(
        "Root/Views/MainGroup/RightGroup/Viewport/Content/ButtonDailyRv");
    EXPECT_TRUE(icon.Child("FreeTag").IsActive());
    for (int item = 0; !shop.IsLastIndexInCurRVShopList(item); ++item) shop.RVShopFinishItem(item);
    Run(1.1);
    EXPECT_TRUE(icon.IsActive());
    EXPECT_FALSE(icon.Child("FreeTag").IsActive());
    shop.RVShopFinishItem(shop.CurRvShopElementIdx());
    Run(1.1);
    EXPECT_FALSE(icon.IsActive());
    Play("clock +86400", "run 1.1");
    EXPECT_TRUE(icon.IsActive());
}

TEST_F(ShopVideosTest, TheVideoShopOpensByItselfOnlyWithAListThatThePlayerHasNotSeen) {
    StartWithAds();
    SetLevel(12);
    DailyRVModel& shop = DailyRVModel::Instance();
    shop.LevelPassed4RVShop();
    Play("back", "until state BackHome", "until idle");
    UIDailyRVController::Open()->CloseNow();
    EXPECT_FALSE(UIDailyRVController::CanShowUI());
    Play("clock +86400");
    shop.UpdateRVShopState();
    EXPECT_TRUE(UIDailyRVController::CanShowUI());
}

}
