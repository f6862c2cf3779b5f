#include "GameTest.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "debug/script/ScriptHooks.h"
#include "events/kit/guides/EventGuide.h"
#include "framework/Feature.h"
#include "game/economy/EnergyTorrentModel.h"
#include "game/economy/UserData.h"
#include "game/merge/board/MergeBoard.h"
#include "game/merge/board/MergeBoardItem.h"
#include "game/merge/finder/MergeResourceManager.h"
#include "game/merge/guide/MergeGuideLogic.h"
#include "game/merge/model/BoardTools.h"
#include "game/merge/popups/UIPopupMergeInformationController.h"
#include "game/merge/screen/MergeMainController.h"
#include "game/orders/model/BaseOrderManager.h"
#include "game/orders/strip/BaseOrderController.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Format.h"
#include "platform/scene/Screen.h"
#include "protocol/activity.pb.h"
#include "sdk/storage/records/Order.h"
#include "services/localization/LocalizationManager.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/Lessons.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class MergeGuideTest : public GameTest {
protected:
    void SetUp() override { GoToBoard(); }

    static GuideSubSystem& Guide() { return GuideSubSystem::Instance(); }
    static int Current() { return Guide().CurrentConfig() ? int(Guide().CurrentConfig()->id) : 0; }

    // Goes to the board with only these steps left to learn.
    void Learn(std::initializer_list<int> steps) {
        for (int step : steps) Play("option guide-forget " + std::to_string(step));
        MergeGuideLogic::Instance().CheckMergeGuide();
    }
    // Waits for the step, and does what its hand shows.
    void Follow(int step) {
        Play("until guide = " + std::to_string(step) + " 5", "run 0.4");
        Play(Guide().IsTargetTypeGuide(GuideTargetType::MergeItem) ? "drag guide 0 1" : "tap guide 0");
        Run(0.4);
        EXPECT_TRUE(Guide().isFinished(step)) << step;
    }
};

class FirstLessonsTest : public MergeGuideTest, public testing::WithParamInterface<std::pair<int, int>> {};

TEST_P(FirstLessonsTest, TheHandLeadsFromTheFirstMergeToTheFirstOrder) {
    std::pair usual(Screen::Width(), Screen::Height());
    Screen::SetSize(GetParam().first, GetParam().second);
    Learn({110, 281, 282, 111, 121});
    Play("until guide = 110 2", "tap Merge/MergeMain Root/Board", "drag cell 30 29");
    for (int step : {110, 281, 282, 111, 121}) Follow(step);
    Run(1);
    EXPECT_TRUE(!Guide().IsShowingGuide() && Guide().CanProduct() && Guide().CanBackHome());
    Screen::SetSize(usual.first, usual.second);
}
INSTANTIATE_TEST_SUITE_P(Screens, FirstLessonsTest,
                         testing::Values(std::pair(630, 1366), std::pair(768, 1366), std::pair(1024, 1366)));

TEST_F(MergeGuideTest, EitherSaplingMayBeDraggedOntoTheOther) {
    Learn({110});
    Play("until guide = 110 5", "run 0.4", "drag guide 1 0", "run 0.4", "expect guide-finished 110 = true");
}

TEST_F(MergeGuideTest, TheSimplePlayerFollowsTheTutorial) {
    Learn({110, 281, 282, 111, 121});
    Play("option coins 0");  // or it would go home and start the next dialogue
    Play("option story 102001", "option play 12", "expect story = false", "expect guide-finished 121 = true");
}

TEST_F(MergeGuideTest, TheLessonOfTheMultiplierLeavesItOff) {
    const EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    EnergyTorrentModel::Instance().RecordShowStart();
    Play("option level 10", "option coins 0", "option cell 22=100004", "run 1.1");
    for (bool skips : {true, false}) {
        Learn({1511, 1521, 1531, 5051});
        Follow(1511);
        Play("until guide = 1521 5", "run 0.4", "tap guide 0");
        EXPECT_EQ(energy.GetMultiply(), 2);
        Play("until guide = 1531 5");
        if (skips)
            Guide().FinishCurrent(GuideFinish::Skipped);
        else
            Follow(1531);
        EXPECT_EQ(energy.GetMultiply(), 1);
        Play("run 0.5", "expect texts has " + Localized("ui_energy_frenzy_on"), "back", "run 1");
    }
    Play("option play 20");
}

TEST_F(MergeGuideTest, WhoeverSkipsALessonOfTheMultiplierComesBackToTheirOwnFactor) {
    EnergyTorrentModel& energy = EnergyTorrentModel::Instance();
    Play("option level 20", "run 1.1");
    energy.SetMultiply();
    for (int step : {5051, 4000, 4001}) {
        for (int forgotten : {5051, 4000, 4001}) Lessons::Forget(forgotten);
        Guide().Trigger(Config::GlobalConfigManager::GetGuides().Find(step));
        if (step != 4000) energy.SetMultiplyX4();
        EXPECT_EQ(energy.GetMultiply(), step == 4000 ? 2 : 4);
        Guide().FinishCurrent(GuideFinish::Skipped);
        EXPECT_EQ(energy.GetMultiply(), 2) << step;
    }
}

TEST_F(MergeGuideTest, AfterARestartTheLessonOfTheMultiplierComesAgainUnlessItWasSkipped) {
    auto restart = [this] {
        RestartGame();
        Play("tap Home/UIHomeMain Root/BottomGroup/Middle/Play", "until state Game", "run 2");
        MergeGuideLogic::Instance().CheckMergeGuide();
    };
    EnergyTorrentModel::Instance().RecordShowStart();
    Play("option level 10", "option coins 0", "run 1.1");
    Learn({1511, 1521, 1531, 5051});
    Follow(1511);
    Play("until guide = 1521 5", "run 0.4", "tap guide 0", "until guide = 1531 5");
    restart();
    Play("until guide = 1511 5", "run 0.4", "back");
    EXPECT_EQ(EnergyTorrentModel::Instance().GetMultiply(), 1);
    restart();
    EXPECT_EQ(Current(), 0);
}

TEST_F(MergeGuideTest, AfterARestartTheOpenLessonComesAgain) {
    Learn({110, 281, 282, 111, 121});
    for (int step : {110, 281, 282, 111, 121}) {
        Play("until guide = " + std::to_string(step) + " 5");
        RestartGame();
        auto isDone = [](const BoardShortcut& way) {
            return way.order == BoardShortcut::Order::Tutorial || way.advance();
        };
        for (int frame = 0; frame < 600 && !std::ranges::all_of(Registry<BoardShortcut>::All(), isDone); ++frame)
            Run(0.02);
        if (step == 281 || step == 282) Play("until guide > 0 5", "tap guide 0");  // the first tap selects the tree
        Follow(step);
    }
}

TEST_F(MergeGuideTest, TheGiftsOfLevelTwoAreExplainedInTurn) {
    Learn({163, 165, 164, 161, 162});
    Play("option item 100203", "option item 1001");
    for (int step : {163, 165, 164, 161, 162}) Follow(step);
}

TEST_F(MergeGuideTest, ALessonWaitsForTheItemInThePlayersHand) {
    Play("option level 6", "option cell 24=11001", "option cell 25=-1", "option guide-forget 163");
    Play("hold cell 24 25", "option item 100203", "run 1", "expect guide = 0");
    Play("release", "expect cell 25 = 11001", "until guide = 163 0.5");
}

TEST_F(MergeGuideTest, TheHandOnTheTreeLiesOverNoWindow) {
    SavedOrders().finishOrderCount = 2;
    Play("option cell 30=100004", "run 2");
    MergeGuideLogic::Instance().CheckMergeGuide();
    Play("option open Merge/UIPopupMergePackage", "run 3");
    EXPECT_FALSE(IsOpen(UINameConst::MergeResource));
    Play("back", "run 2");
    EXPECT_TRUE(IsOpen(UINameConst::MergeResource));
}

TEST_F(MergeGuideTest, TheHandOnTheRewardsGoesWithThemAndThenWithTheItem) {
    auto isAt = [](Vec3 place) {
        UIWindow* hand = UIManager::Instance().GetOpenedWindowByPath(UINameConst::MergeResource);
        return hand && (hand->GetNode().Position() - place).Length() < 0.5f;
    };
    constexpr int tree = 100004, apple = 11002;
    Play("option item " + std::to_string(tree), "run 1");
    MergeResourceManager::Instance().GetMergeResource(RowOf(apple));
    Run(1);
    const MergeMainController& screen = *MergeMainController::Get();
    EXPECT_TRUE(isAt(screen.rewardBtnPos()));
    Node& strip = BaseOrderController::Instance()->ContentRect();
    strip.SetAnchoredPosition({-300, strip.AnchoredPosition().y});
    EXPECT_TRUE(isAt(screen.rewardBtnPos()));
    strip.SetAnchoredPosition({0, strip.AnchoredPosition().y});
    Play("tap Merge/MergeMain Root/TaskList/Viewport/Content/RewardBtn", "run 2");
    EXPECT_TRUE(isAt(screen.Board()->GetGridPosition(screen.Board()->GetGridById(tree))));
}

TEST_F(MergeGuideTest, TheFirstRestingProducerIsWokenForFree) {
    Play("option energy 100", "drag cell 30 31", "run 0.5", "option guide-forget 1003", "option guide-forget 1011");
    int gems = UserData::Instance().GetRes(UserData::Diamond);
    for (int taps = 0; taps < 60 && !Current(); ++taps) {
        MergeManager::Instance().RemoveBoardItems(MergeBoardEnum::Main, {11001, 11002, 100001});
        Play("tap cell 31", "run 0.1");
    }
    EXPECT_TRUE(Guide().isFinished(1003)) << "the last tap has selected the tree already";
    Follow(1011);
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Diamond), gems);
    EXPECT_GT(MergeManager::Instance().GetLeftProductCount(31, MergeBoardEnum::Main), 0);
}

TEST_F(MergeGuideTest, TheFirstBubbleIsAPresent) {
    MergeManager& model = MergeManager::Instance();
    Play("option cell 32=11005", "option bubble 32", "run 0.5");
    int gems = UserData::Instance().GetRes(UserData::Diamond);
    Learn({1021, 1031});
    Follow(1021);
    Follow(1031);
    Run(1);
    EXPECT_TRUE(model.IsOpen(32, MergeBoardEnum::Main));
    EXPECT_EQ(UserData::Instance().GetRes(UserData::Diamond), gems);
}

TEST_F(MergeGuideTest, ALessonAboutARestOrABubbleThatIsOverWaitsForTheNext) {
    Play("option cell 31=100004", "option cell 32=11005", "run 0.5");
    for (auto [begin, cell, first, second] :
         {std::tuple{"option rest 31", "tap cell 31", 1003, 1011}, {"option bubble 32", "tap cell 32", 1021, 1031}}) {
        Play(begin, "run 0.5");
        Learn({first, second});
        Play("until guide = " + std::to_string(first) + " 5", "run 1", "clock +7200", "run 2", "expect guide = 0");
        EXPECT_FALSE(Guide().isFinished(first));

        Play("option cell 32=11005", begin, "run 0.5");
        MergeGuideLogic::Instance().CheckMergeGuide();
        Follow(first);
        Play("until guide = " + std::to_string(second) + " 5", "run 1", "clock +7200", "run 2", "expect guide = 0");

        const int gems = UserData::Instance().GetRes(UserData::Diamond);
        Play("option cell 32=11005", begin, "run 0.5", cell, "run 0.5",
             "tap Merge/MergeMain Root/BottomGroup/Bttns/TaskBtn/Action");
        EXPECT_TRUE(Guide().isFinished(second)) << "the present has waited";
        EXPECT_EQ(UserData::Instance().GetRes(UserData::Diamond), gems);
        Run(1);
    }
}

// Nobody can wake a hive, and the tree of the lesson before is awake.
TEST_F(MergeGuideTest, ALessonAboutARestPointsAtNoProducerThatIsAwake) {
    Play("option cell 31=100004", "option rest 31", "run 0.5");
    Learn({1003, 1011});
    Play("until guide = 1003 5", "run 1", "clock +7200", "run 2", "expect guide = 0");
    Play("option cell 32=60402", "run 0.5");
    while (!MergeMainController::Get()->Board()->GetItem(32)->IsInProductCD()) Play("tap cell 32", "run 0.5");
    MergeGuideLogic::Instance().CheckMergeGuide();
    EXPECT_EQ(Current(), 0);
}

TEST_F(MergeGuideTest, AnEventsChainHoldsTheOtherEventsBack) {
    ActivityManager::Instance().ParseActivityServerData({});  // icons come with the schedule
    Play("option level 7", "option event-join june_room", "run 2.5", "expect entries has Dc_GameNewbieRoom");
    Config::GlobalConfigManager::ReadGuides(R"([{"id": 1, "triggerPosition": 2007, "targetType": 2007}])");
    MergeGuideLogic& logic = MergeGuideLogic::Instance();

    EventGuides::Instance().BeginGuideChain(GuidedEvent::SummerWatermelon);
    EXPECT_TRUE(Guide().IsShowingGuide());
    logic.CheckMergeGuide();
    EXPECT_EQ(Current(), 0) << "the watermelon check comes after that of the room";
    EXPECT_FALSE(Guide().InGuideChain);

    EventGuides::Instance().BeginGuideChain(GuidedEvent::RecoverCoin);
    logic.CheckMergeGuide();
    EXPECT_EQ(Current(), 1);
    EXPECT_EQ(Guide().CurrentTarget()->Name(), "Dc_GameNewbieRoom");
}

// Another save may be in play by the time at which the windows close.
TEST_F(MergeGuideTest, WhatIsOpenWhenThePlayerLeavesIsNotLearned) {
    constexpr int step = 172, item = 11202;
    Lessons::Forget(step);
    UIManager::Open<UIPopupMergeInformationController>({.item = RowOf(item), .options = {}});
    Play(Format("until guide = {0}", step), "option open Merge/UIPopupEnergyTorrentStart", "option logout", "run 1");
    EXPECT_FALSE(Guide().isFinished(step));
    EXPECT_FALSE(EnergyTorrentModel::Instance().IsShowStart());
}

TEST_F(MergeGuideTest, AnEventsChainEndsWithItsPlayer) {
    EventGuides::Instance().BeginGuideChain(GuidedEvent::RecoverCoin);
    Play("option logout", "run 1", "option home");
    EXPECT_FALSE(Guide().IsShowingGuide());
}

}
