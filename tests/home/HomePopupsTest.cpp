#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "framework/Registry.h"
#include "framework/SceneFsm.h"
#include "game/economy/UserData.h"
#include "home/popups/OpinionWindows.h"
#include "home/popups/UIPopupNoMoneyController.h"
#include "home/popups/UIPopupRVRewardController.h"
#include "home/popups/UIPopupTaskNewDayController.h"
#include "home/popups/WelcomeWindows.h"
#include "liveops/groups/AdLocalConfigHandle.h"
#include "platform/input/Input.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "sdk/storage/records/Shop.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class HomePopupsTest : public GameTest {
protected:
    void GoHome(Network network = Network::None) {
        StartGame(network);
        Play("option guide-finish", "run 1.5");
    }
    void TapWhenOpen(std::string_view window, std::string_view path) {
        Run(0.6);
        Tap(window, path);
        Run(0.3);
    }
    // Lets the queue ask for a rating, and for nothing else.
    void AskForRating() {
        SavedHome().level = 30;
        SavedCommon().email = "robin@example.org";  // or the e-mail offer comes first
        Play("option level-popups on");
        AutoPopUpUIQueue::Instance().AutoPopUILogic(AutoPopUpUIQueue::AutoType::BackHome,
                                                    Unowned([this] { isQueueDone = true; }));
        Play("until window Home/UIPopupRateUs 1", "option level-popups off");
    }
    void SkipADay() { Play("clock +86400"); }
    static int Gems() { return UserData::Instance().GetRes(UserData::Diamond); }

    bool isQueueDone = false;
};

}

TEST_F(HomePopupsTest, RateUsComesOnceADayUntilItIsAnswered) {
    GoHome();
    EXPECT_FALSE(UIPopupRateUsController::CanShowUI());
    AskForRating();
    EXPECT_FALSE(isQueueDone);
    UIManager::Close<UIPopupRateUsController>();
    Run(0.3);
    EXPECT_TRUE(isQueueDone);
    EXPECT_FALSE(UIPopupRateUsController::CanShowUI());

    for (const char* wayOut : {"tap Home/UIPopupRateUs Root/ButtonClose", "back"}) {
        SavedHome().rateUsFinish = false;
        SkipADay();
        ASSERT_TRUE(UIPopupRateUsController::CanShowUI());
        Play("run 1", wayOut, "run 1");
        SkipADay();
        EXPECT_FALSE(UIPopupRateUsController::CanShowUI()) << wayOut;
    }
}

TEST_F(HomePopupsTest, NoPopUpCoversAMessageToUs) {
    GoHome(Network::LocalServers);
    AskForRating();
    TapWhenOpen(UINameConst::UIPopupRateUs, "Root/LaterButton");
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UIContactUs));
    EXPECT_FALSE(isQueueDone);
    Play("back", "run 1");
    EXPECT_TRUE(isQueueDone);
}

TEST_F(HomePopupsTest, EveryAnswerEndsLikeUsButOnlyALikePays) {
    GoHome();
    SavedHome().level = 30;
    auto ask = [] {
        return Registry<AutoPopUp>::Find(&AutoPopUp::name, "UIPopupLikeUsController.CanShowUI")->popAction();
    };
    auto& owed = SavedHome().storyData->owedDialog;
    owed.Add(101001);
    EXPECT_FALSE(ask()) << "a dialogue comes first";
    owed.Clear();
    owed.Add(7);  // which no table knows any more
    for (auto [button, reward] :
         {std::pair("Root/ButtonClose", 0), {"Root/LaterButton", 0}, {"Root/FirstButton", 10}}) {
        SavedHome().likeUsFinish = false;
        int before = Gems();
        ASSERT_TRUE(ask());
        TapWhenOpen(UINameConst::UIPopupLikeUs, button);
        EXPECT_EQ(Gems() - before, reward) << button;
        SkipADay();
        EXPECT_FALSE(UIPopupLikeUsController::CanShowUI()) << button;
    }
}

TEST_F(HomePopupsTest, WelcomeBackPaysOnceByWhatWasSpent) {
    GoHome();
    EXPECT_FALSE(UIPopupWelcomeBackController::CanShow());
    EXPECT_TRUE(SavedHome().getAdaptReward);
    for (auto [cents, gems] : {std::pair(255, 128), {99'999, 500}}) {
        SavedHome().getAdaptReward = false;
        SavedCommon().revenueUSDCents = cents;
        int before = Gems();
        ASSERT_TRUE(UIPopupWelcomeBackController::CanShow());
        TapWhenOpen(UINameConst::UIPopupWelcomeBack, "Root/PlayButton");
        EXPECT_EQ(Gems() - before, gems);
        EXPECT_TRUE(Input::IsLocked());
        Run(2);
        TapWhenOpen(UINameConst::UIPopupWelcome, "Root/PlayButton");
        EXPECT_FALSE(IsOpen(UINameConst::UIPopupWelcome));
        EXPECT_FALSE(UIPopupWelcomeBackController::CanShow());
    }
}

TEST_F(HomePopupsTest, WelcomeBackWithoutGemsLeavesInputFree) {
    GoHome();
    UIManager::Open<UIPopupWelcomeBackController>();
    TapWhenOpen(UINameConst::UIPopupWelcomeBack, "Root/PlayButton");
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupWelcome));
}

TEST_F(HomePopupsTest, MissingMoneyLeadsToTheBoard) {
    GoHome();
    UIPopupNoMoneyController::ShowUI();
    TapWhenOpen(UINameConst::UIPopupNoMoney, "Root/WindowsGroup/ButtonStart");
    Run(3);
    EXPECT_EQ(SceneFsm::Current(), StatusType::Game);
}

TEST_F(HomePopupsTest, BuyingNoAdsClosesTheOfferAndRemovesItsEntry) {
    GoHome(Network::LocalServers);
    constexpr auto entry = "Root/Views/MainGroup/RightGroup/Viewport/Content/ButtonRemoveAds";
    Play("option level 4", "run 1.1", "server billing accept");
    EventEnum::OnIAPItemPaid.Raise(1);
    EXPECT_FALSE(Find(UINameConst::UIMainHome, "Root").Parent()->Child(entry).IsActive()) << "before the first ad";
    AdLocalConfigHandle::Instance().RefreshAdPlayNum(/*isRv=*/false);
    AdLocalConfigHandle::Instance().InitGroup();  // as each of a newcomer's first starts does
    Run(1.1);
    Tap(UINameConst::UIMainHome, entry);
    TapWhenOpen(UINameConst::UISKIPADS, "Root/UIBg/WindowsGroup/ButtonBuy");
    Play("until paying = false", "run 1");
    EXPECT_TRUE(SavedHome().shopData->gotNoAds);
    EXPECT_FALSE(IsOpen(UINameConst::UISKIPADS));
    EXPECT_FALSE(Find(UINameConst::UIMainHome, "Root").Parent()->Child(entry).IsActive());
}

TEST_F(HomePopupsTest, TheVideoTrackStartsAnewEveryDay) {
    GoHome();
    UIPopupRVRewardController::SetRvRewardId(2);
    EXPECT_EQ(UIPopupRVRewardController::RvRewardId(), 2);
    SkipADay();
    EXPECT_EQ(UIPopupRVRewardController::RvRewardId(), 0);
}

TEST_F(HomePopupsTest, ANewDayClosesByItselfAndThenCallsBack) {
    GoHome();
    bool wasOpen = true;
    UIManager::Open<UIPopupTaskNewDayController>(
        {Unowned([&wasOpen] { wasOpen = IsOpen(UIPopupTaskNewDayController::Path); })});
    Run(4);
    EXPECT_FALSE(wasOpen);
}
