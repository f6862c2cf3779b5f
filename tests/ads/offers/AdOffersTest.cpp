#include "ads/AdsTest.h"
#include "ads/offers/TipRewardModule.h"
#include "game/economy/ShopAdHooks.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/model/BoardHooks.h"
#include "game/merge/model/MergeManager.h"
#include "game/merge/rules/SpeedUp.h"
#include "liveops/groups/sheets/AdConfigManager.h"
#include "platform/time/Timers.h"
#include "sdk/storage/records/Order.h"
#include "ui/windows/UIWindow.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

class AdOffersTest : public AdsTest {
protected:
    static constexpr auto Main = MergeBoardEnum::Main;
    static constexpr int Cell = 33;
    static constexpr auto Tip = UINameConst::UIPopupTipRewardMain;

    static MergeManager& Merge() { return MergeManager::Instance(); }
    void MakeVideoBubble() {
        Play("option cell 33=11005", "option bubble 33");
        Merge().SetBoardItemBubbleType(1, Cell, Main);
    }
    void ExpectBubbleAges() {
        const int before = Merge().GetBubbleLeftCdTime(Cell, Main);
        Run(1.1);
        EXPECT_LT(Merge().GetBubbleLeftCdTime(Cell, Main), before);
    }
    static bool OfferTip(int coins, int extraCoins = 0, ResList tokens = {{UserData::Diamond, 9}},
                         Query<ResList> tokensNow = {}) {
        StorageOrderItem order;
        order.headId = 101;
        order.rewardIds.Add(UserData::Coin);
        order.rewardNums.Add(coins);
        order.extraRewardIds.Add(UserData::Coin);
        order.extraRewardNums.Add(extraCoins);
        tokens.insert(tokens.begin(), {UserData::Coin, coins});
        return TipRewardModule::Instance().CanShow(order, tokens, std::move(tokensNow));
    }
    static int Tokens() { return UserData::Instance().GetRes(UserData::Diamond); }
};

TEST_F(AdOffersTest, TheBarOpensABubbleForAWatchedVideoOnly) {
    StartWithAds();
    MakeVideoBubble();
    Play("tap cell 33");
    constexpr auto button = "Root/BottomGroup/Bttns/TaskBtn/Rv2";
    EXPECT_TRUE(Find(UINameConst::MergeMain, button).IsActive()) << "it appears with the selection";
    for (const char* outcome : {"skip", "expired", "fail"}) {
        Watch(UINameConst::MergeMain, button, outcome);
        ASSERT_TRUE(Merge().IsBubble(Cell, Main)) << outcome;
        ExpectBubbleAges();
    }
    Watch(UINameConst::MergeMain, button);
    EXPECT_TRUE(Merge().IsOpen(Cell, Main));
    EXPECT_EQ(Get("cell", "33"), 11005);
}

// Such a video does not cover the game, so the game hears of the return while the video still runs.
TEST_F(AdOffersTest, ABubbleRestsBehindAnInHouseVideoAcrossTheBackground) {
    StartWithAds();
    MakeVideoBubble();
    Play("server ad-splitter 1", "until in-house-ready = true", "tap cell 33", "run 1.1");
    Tap(UINameConst::MergeMain, "Root/BottomGroup/Bttns/TaskBtn/Rv2");
    Play("run 1", "pause", "resume");
    const int seconds = Merge().GetBubbleLeftCdTime(Cell, Main);
    Run(3);
    EXPECT_EQ(Merge().GetBubbleLeftCdTime(Cell, Main), seconds);
    Tap("Device/UIAdSpot", "Bar/Close");
    AwaitOutcome();
    ExpectBubbleAges();
}

TEST_F(AdOffersTest, AVideoShortensTheRestOfAProducer) {
    StartWithAds();
    Play("option cell 33=100004", "option rest 33", "tap cell 33");
    ASSERT_NEAR(BoardRules::FindOffer(Main, Cell).seconds, 360, 1);
    Watch(UINameConst::MergeMain, "Root/BottomGroup/Bttns/TaskBtn/Rv1");
    EXPECT_NEAR(BoardRules::FindOffer(Main, Cell).seconds, 57, 4);
}

TEST_F(AdOffersTest, TheLuckyBubbleStaysAfterAFailureAndGoesWithItsBubble) {
    constexpr auto window = UINameConst::UIPopupLuckBubbleRv;
    StartWithAds();
    MakeVideoBubble();
    Play("tap cell 30");
    BoardHooks::Instance().videoBubbleMade.Raise(Main, Cell);
    EXPECT_FALSE(IsOpen(window)) << "a newcomer gets no pop-up";

    Segment().LuckyBubblePopup = 1;
    BoardHooks::Instance().videoBubbleMade.Raise(Main, Cell);
    Watch(window, "Root/WatchButton", "fail");
    ExpectBubbleAges();
    Watch(window, "Root/WatchButton");
    EXPECT_FALSE(IsOpen(window));
    EXPECT_TRUE(Merge().IsOpen(Cell, Main));
    EXPECT_EQ(MergeBoard::Of(Main)->SelectIndex(), Cell) << "the bar would tell of another item than the frame";

    AwaitVideo();
    MakeVideoBubble();
    BoardHooks::Instance().videoBubbleMade.Raise(Main, Cell);
    ASSERT_TRUE(IsOpen(window));
    Play("clock +60", "run 1.1");
    EXPECT_FALSE(IsOpen(window));
}

TEST_F(AdOffersTest, LeavingTheShopEmptyHandedOffersTheGiftThatIsPaid) {
    constexpr auto window = UINameConst::UIPopupShopRv;
    StartWithAds();
    auto& shop = ShopAdHooks::Get();
    shop.OnShopOpened();
    shop.OnShopOperation();
    shop.OnShopClosed();
    EXPECT_FALSE(IsOpen(window));

    auto leaveEmptyHanded = [&] {
        shop.OnShopOpened();
        shop.OnShopClosed();
        return IsOpen(window);
    };
    EXPECT_TRUE(leaveEmptyHanded());
    Play("run 1", "back", "run 1");
    EXPECT_FALSE(leaveEmptyHanded()) << "the player has just said no";
    Play("clock +1801");

    // The rewards take turns, so a second draw would give the gems.
    auto& bonus = const_cast<Ad::Bonus&>(*AdConfigManager::Instance().GetConfig<Ad::Bonus>().Find(5));
    bonus.RewardFormat = 1;
    bonus.Rewardid.assign({UserData::Coin, UserData::Diamond});
    bonus.Num.assign({70, 2});
    Play("option coins 0", "option gems 0");
    EXPECT_TRUE(leaveEmptyHanded());
    Watch(window, "Root/ItemGroup/WatchButton");
    EXPECT_FALSE(IsOpen(window));
    EXPECT_EQ(Get("coins"), 70);
    EXPECT_EQ(Get("gems"), 0);

    Play("clock +1801");
    AwaitVideo();
    bonus.RewardFormat = 0;
    bonus.Rewardid.assign({987654});
    EXPECT_FALSE(leaveEmptyHanded()) << "this version does not know the gift";
}

TEST_F(AdOffersTest, TheKeyThatLeavesTheShopDoesNotCloseTheOfferToo) {
    StartWithAds();
    Play("option open Shop/UIStore", "run 1", "back", "until window Merge/UIPopupShopRv 2", "run 0.3", "back",
         "run 0.7");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupShopRv)) << "nobody can have read it";
    Play("back", "run 1");
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupShopRv));
}

// Most packs bring something else than gems. What was bought before belongs to another visit.
TEST_F(AdOffersTest, WhoeverHasPaidInTheShopIsNotAskedWhyTheyTookNothing) {
    StartWithAds();
    auto& shop = ShopAdHooks::Get();
    auto buy = [this] { Play("server billing accept", "option buy 4700", "run 2", "until paying = false 90"); };
    shop.OnShopOpened();
    buy();
    shop.OnShopClosed();
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupShopRv));
    buy();
    shop.OnShopOpened();
    shop.OnShopClosed();
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupShopRv));
}

TEST_F(AdOffersTest, NoInterstitialAnswersALogoutFromAnOffer) {
    StartWithAds();
    InterstitialRow(ADConstDefine::IN_SHOP_SOURCE_CLOSE).IfOpen = 1;
    InterstitialRow(ADConstDefine::IN_SHOP_SOURCE_CLOSE).LimitPerDay = 3;
    Clock::Shift(Hour);
    Ad::Counters().passiveInterCompleteOrderNum = 999;
    RunUntil([] { return Ads().CanPlayInterstitial(ADConstDefine::IN_SHOP_SOURCE_CLOSE); });
    AwaitVideo();
    ShopAdHooks::Get().OnShopOpened();
    ShopAdHooks::Get().OnShopClosed();
    ASSERT_TRUE(IsOpen(UINameConst::UIPopupShopRv));
    const int skipped = SavedHome().adConfigLocal->judgingData->skipRvNum;
    Play("option logout");
    EXPECT_FALSE(Ads().IsPlayingAd());
    EXPECT_EQ(SavedHome().adConfigLocal->judgingData->skipRvNum, skipped);
}

TEST_F(AdOffersTest, TheShopOffersNothingAboveAWindowThatOpenedByItself) {
    StartWithAds();
    auto& shop = ShopAdHooks::Get();
    for (bool isPoppingUp : {true, false}) {
        std::optional<WindowTurn> turn;
        if (isPoppingUp) turn.emplace();
        shop.OnShopOpened();
        shop.OnShopClosed();
        EXPECT_EQ(IsOpen(UINameConst::UIPopupShopRv), !isPoppingUp);
    }
}

TEST_F(AdOffersTest, OnlyALargeOrderWithTokensBringsATip) {
    StartWithFill();
    EXPECT_FALSE(OfferTip(500, 0, {}));
    EXPECT_FALSE(OfferTip(199));
    SetLevel(6);
    EXPECT_FALSE(OfferTip(500));
    SetLevel(7);
    Segment().TipReward = 1;
    EXPECT_FALSE(OfferTip(500)) << "no interstitial can play";
    Segment().TipReward = 0;
    EXPECT_FALSE(OfferTip(500));
    Segment().TipReward = 2;
    EXPECT_TRUE(OfferTip(150, 50));
    EXPECT_TRUE(IsOpen(Tip));
}

// Both open by themselves while the player is busy on the board.
TEST_F(AdOffersTest, ATapThatWasMeantForTheBoardStartsNoVideo) {
    StartWithAds();
    Segment().LuckyBubblePopup = 1;
    MakeVideoBubble();
    After(&Merge(), 0, [] { BoardHooks::Instance().videoBubbleMade.Raise(Main, Cell); });
    Run(0.25);
    Tap(UINameConst::UIPopupLuckBubbleRv, "Root/WatchButton");
    EXPECT_FALSE(Ads().IsPlayingAd());
    UIManager::Instance().CloseWindow(UINameConst::UIPopupLuckBubbleRv, CloseMode::Destroy);

    TipRewardModule::Instance().IsDebugOpen = true;
    After(&Merge(), 0, [] { OfferTip(250); });
    Run(0.25);
    Tap(Tip, "Root/Button");
    EXPECT_FALSE(Ads().IsPlayingAd());
    Tap(Tip, "Root/ButtonTake");
    Run(0.5);
    EXPECT_TRUE(IsOpen(Tip));
}

TEST_F(AdOffersTest, ATipIsPaidOnceAndItsWindowAlwaysCloses) {
    StartWithAds();
    TipRewardModule::Instance().IsDebugOpen = true;
    struct Case {
        int mode;
        const char *button, *ad;
        int coins, tokens;
    };
    for (const Case& c : {Case{2, "Root/Button", "watch", 76, 5},
                          {2, "Root/ButtonClose", "watch", 38, 0},
                          {1, "Root/ButtonClose", "watch", 38, 0},
                          {1, "Root/ButtonClose", "fail", 0, 0},
                          {0, "Root/ButtonClose", "watch", 0, 0}}) {
        SCOPED_TRACE(Format("{0} {1} {2}", c.mode, c.button, c.ad));
        AwaitVideo();
        RunUntil([] { return !Ads().IsFailedInterstitalByAdNoFilled({}); });
        Play("option coins 0", std::string("server ads ") + c.ad);
        const int tokens = Tokens();
        ASSERT_TRUE(OfferTip(250));
        Segment().TipReward = c.mode;
        Run(0.5);
        Tap(Tip, c.button);
        Play("back");  // an impatient player
        Run(1);
        EXPECT_FALSE(IsOpen(Tip));
        EXPECT_EQ(Get("coins"), c.coins);
        EXPECT_EQ(Tokens() - tokens, c.tokens);
        CollectRewards();
    }
}

TEST_F(AdOffersTest, NobodyLeavesAnOfferWhileItsVideoIsOnTheWay) {
    StartWithAds();
    TipRewardModule::Instance().IsDebugOpen = true;
    for (std::string ad : {"skip", "no-fill", "expired", "fail", "lose", "late", "watch"}) {
        SCOPED_TRACE(ad);
        AwaitVideo();
        Play("option coins 0");
        ASSERT_TRUE(OfferTip(250));
        Segment().TipReward = 2;
        Run(1.1);
        Play("server ads " + ad);
        Tap(Tip, "Root/Button");
        constexpr const char* waysOut[] = {"back", "tap Merge/UIPopupTipRewardMain Root/ButtonClose",
                                           "finger 0 down 9 9", "finger 0 up 9 9"};
        for (size_t tries = 0; Ads().IsPlayingAd(); ++tries) {
            ASSERT_TRUE(IsOpen(Tip));
            Play(waysOut[tries % std::size(waysOut)], "run 0.02");
        }
        Run(1);
        EXPECT_EQ(Get("coins"), ad == "watch" ? 76 : 0);
        EXPECT_EQ(IsOpen(Tip), ad != "watch");
        UIManager::Instance().CloseAllWindows();
    }
}

TEST_F(AdOffersTest, ATipPromisesAndPaysNoTokensOfAnEndedEvent) {
    StartWithAds();
    TipRewardModule::Instance().IsDebugOpen = true;
    Play("option coins 0", "server ads watch");
    const int before = Tokens();
    ResList running{{UserData::Diamond, 9}};
    ASSERT_TRUE(OfferTip(250, 0, running, Unowned([&running] { return running; })));
    running.clear();
    Run(0.5);
    Tap(Tip, "Root/Button");
    Run(1);
    EXPECT_EQ(Get("coins"), 76);
    EXPECT_EQ(Tokens(), before);
}

}
