#include "ads/AdsTest.h"
#include "game/merge/model/MergeManager.h"
#include "game/orders/model/BaseOrderManager.h"
#include "liveops/groups/AdOfferTables.h"
#include "sdk/storage/records/Order.h"
#include "store/balloon/LuckyBalloonModel.h"
#include "store/balloon/MergeMainBalloon.h"
#include "store/model/StoreModel.h"

namespace Game {

class LuckyBalloonTest : public AdsTest {
protected:
    using Model = LuckyBalloonModel;
    static constexpr auto Offer = UINameConst::UIPopupLuckyBalloon;
    static constexpr auto Screen = UINameConst::MergeMain;
    static constexpr auto VideoButton = "Root/ButtonGroup/PlayButton",
                          Countdown = "Root/TaskList/Viewport/Content/LuckyBalloonBtn";

    // The apples 11004 to 11007 cost 2, 4, 9 and 20.
    static void WantOnly(int itemId) {
        SavedOrders().orders.Clear();
        BaseOrderManager::Instance().GenerateOrder({.requirements = {itemId}});
    }
    static int Queued() { return MergeManager::Instance().GetRewardCount(MergeBoardEnum::Main); }
    static float Height() { return MergeMainBalloon::Instance()->GetNode().AnchoredPosition().y; }
    void CatchBalloon(const std::string& option) {
        Play("option " + option);
        Frame(12);
        Run(0.1);
        Tap(Screen, "BoxWithBalloon/ButtonTargetGraphic");
        Run(0.6);
        ASSERT_TRUE(IsOpen(Offer));
    }
};

TEST_F(LuckyBalloonTest, ItCarriesWhatCompletesAPairOrElseSomethingCheap) {
    StartWithFill();
    WantOnly(11007);
    EXPECT_EQ(Model::Plan_A({{11005, 2}, {11006, 3}, {11007, 1}}), (ResData{11006, 1}));
    EXPECT_EQ(Model::Plan_A({{11004, 1}, {11005, 2}}), std::nullopt);
    Segment().LuckyBalloonPrice = 12;
    for (auto [price, load] : {std::pair{4, ResData{11005, 3}}, {9, ResData{11006, 1}}, {20, ResData{11007, 1}}}) {
        Segment().LuckyBalloonValue2.assign({price, price});
        EXPECT_EQ(Model::Plan_C({}), load);
    }
    for (auto [load, videos] : {std::pair{ResData{102, 500}, 1}, {{11005, 1}, 1}, {{11005, 2}, 2}, {{11008, 1}, 3}})
        EXPECT_EQ(BalloonOffer{{load}}.VideosNeeded(), videos);
}

TEST_F(LuckyBalloonTest, EveryFifthIsAPackUntilTheDayHasHadEnough) {
    StartWithFill();
    WantOnly(11007);
    std::string kinds;
    for (int i = 0; i < 12; ++i) {
        ASSERT_TRUE(Model::CanShowUI());
        EXPECT_FALSE(Model::CanShowUI()) << "the cool-down has begun";
        kinds += Model::Launch()->pack ? 'P' : 'v';
        Clock::Shift(421 * Second);
    }
    EXPECT_EQ(kinds, "PvvvvPvvvvvv");

    Model::StorageLuckBall().playCount = 6;
    Model::StorageLuckBall().lastPlayTime = Clock::DeviceMs();
    EXPECT_FALSE(Model::CanShowUI());
    Clock::Shift(Day);
    Model::AddWatchRvCount({{{11008, 1}}});  // from a window that was open over midnight
    EXPECT_EQ(Model::StorageLuckBall().playCount, 1);
    const int64_t timeLeft = Model::UnfinishedTimeLeft();
    Model::Storage().lastFirstWatchRvTime += 30 * Day;  // as a clock that ran ahead leaves it
    EXPECT_EQ(Model::UnfinishedTimeLeft(), timeLeft);
    Model::DropUnfinishedOffer();
    EXPECT_TRUE(Model::CanShowUI());

    VideoRow(ADConstDefine::RV_BALLOON).LimitPerDay = 0;
    EXPECT_FALSE(Model::Launch()) << "it would need more videos than are left";
}

TEST_F(LuckyBalloonTest, ItComesByItselfAndFliesOnWhenDeclined) {
    StartWithAds();
    WantOnly(11007);
    Frame(100);
    EXPECT_FALSE(Show("balloon").As<bool>());
    Frame(21);
    ASSERT_TRUE(Show("balloon").As<bool>());
    for (const char* way : {"back", "tap Common/UIPopupLuckyBalloon Root/CloseButton"}) {
        Frame(8);
        Tap(Screen, "BoxWithBalloon/ButtonTargetGraphic");
        const float height = Height();
        Run(0.6);
        EXPECT_EQ(Height(), height);
        Play(way, "run 0.5");
        EXPECT_GT(Height(), height) << way;
    }
}

TEST_F(LuckyBalloonTest, ThreeVideosPayOnceAlsoAcrossAReopening) {
    StartWithAds();
    const int queued = Queued();
    for (const char* item : {"11004", "11007", "11204", "11205", "11206", "11404", "11104"})
        Play(std::string("option order ") + item);
    Play("run 3", "drag Merge/MergeMain Root/TaskList/Viewport/Content/Order4 -500 0");
    CatchBalloon("balloon-item 11008");
    Watch(Offer, VideoButton);
    Watch(Offer, VideoButton, "skip");
    EXPECT_FALSE(Show("balloon").As<bool>());
    Play("back", "run 0.18");  // the orders scroll back while the offer flies
    EXPECT_NEAR(Find(Offer, "Root").Position().x, Find(Screen, Countdown).Position().x, 0.4f);
    Run(1);
    EXPECT_FALSE(Model::CanShowUI());
    Tap(Screen, Countdown);
    Watch(Offer, VideoButton);
    EXPECT_EQ(Queued(), queued);
    Play("clock +200");  // the open window keeps the offer alive
    Watch(Offer, VideoButton);
    EXPECT_FALSE(IsOpen(Offer));
    EXPECT_EQ(Queued(), queued + 1);
    EXPECT_EQ(Model::StorageLuckBall().playCount, 3);
    EXPECT_FALSE(Model::HasUnfinishedOffer());
}

TEST_F(LuckyBalloonTest, AnUnfinishedOfferExpiresAndGemsFinishOne) {
    StartWithAds();
    const int queued = Queued();
    Play("option gems 10");
    CatchBalloon("balloon-item 11008");
    Watch(Offer, VideoButton);
    Play("back", "tap cell 6");
    EXPECT_FALSE(IsOpen(UINameConst::MergeBoardFull)) << "While the offer flies, no press reaches the board.";
    Play("clock +90", "run 1.5");
    EXPECT_EQ(Model::Storage().watchRvCount, 0);
    EXPECT_EQ(Queued(), queued);

    CatchBalloon("balloon-item 11008");
    Watch(Offer, VideoButton);
    Watch(Offer, VideoButton);
    Run(0.1);
    Tap(Offer, "Root/ButtonGroup/ButtonBuy");
    EXPECT_EQ(Get("gems"), 7);
    EXPECT_EQ(Queued(), queued + 1);
    EXPECT_FALSE(Model::HasUnfinishedOffer());
}

TEST_F(LuckyBalloonTest, APackIsGrantedAsShownAlthoughTheConfigurationHasChanged) {
    StartWithAds();
    Play("option gems 0", "server billing accept", "run 2");
    CatchBalloon("balloon-pack 1");
    Tap(Offer, "Root/ButtonGroup/ButtonBuyNew");
    const_cast<Ad::BalloonPack*>(AdConfigHandle::Instance().GetBallPack(1))->ShopItem = 0;
    Play("until paying = false 60");
    EXPECT_EQ(Get("gems"), 60);
    EXPECT_EQ(Model::Storage().payCount, 1);
    Play("run 1.5", "back", "run 1");
    EXPECT_FALSE(IsOpen(Offer));
    EXPECT_FALSE(Show("balloon").As<bool>());
}

// The store may be silent for so long that the player closes the offer, or answer on the next day.
TEST_F(LuckyBalloonTest, APackThatComesLateEndsItsBalloonWithOrWithoutItsWindow) {
    StartWithAds();
    Play("option gems 0", "run 2");
    for (const bool isClosed : {true, false}) {
        const int gems = int(Get("gems"));
        CatchBalloon("balloon-pack 1");
        Play("server billing late");
        Tap(Offer, "Root/ButtonGroup/ButtonBuyNew");
        Run(27);
        Play("back", isClosed ? "run 1" : "clock +86400", "run 0.1");
        if (isClosed) {
            Tap(Offer, "Root/CloseButton");
            Run(0.5);
            EXPECT_TRUE(Show("balloon").As<bool>());
        }
        Play("until window Home/UIPopupReward 60", "run 1.5");
        EXPECT_FALSE(IsOpen(Offer));
        EXPECT_FALSE(Show("balloon").As<bool>());
        EXPECT_EQ(Get("gems"), gems + 60);
        Tap(UINameConst::UIPopupReward, "Root/getRward");
        Run(3);
    }
}

TEST_F(LuckyBalloonTest, AnotherBalloonFliesOnWhenAnEarlierPackComes) {
    StartWithAds();
    CatchBalloon("balloon-item 11008");
    LuckyBalloonModel::Instance().Deliver(
        *StoreModel::GetShopConfigById(AdConfigHandle::Instance().GetBallPack(1)->ShopItem));
    Run(1);
    EXPECT_TRUE(Show("balloon").As<bool>());
}

}
