#include "ui/popups/AutoPopUpUIQueue.h"

#include <set>

#include "common/events/EventEnum.h"
#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "ui/WindowTest.h"
#include "ui/popups/GuideState.h"
#include "ui/popups/Unasked.h"
#include "ui/windows/WindowTurn.h"

using namespace Game;

namespace {

struct PlainWindow : Window<> {};

struct PlainState : IFsmState {
    explicit PlainState(StatusType type) : type(type) {}
    StatusType Type() const override { return type; }
    void Enter(const SceneArguments&) override {}
    StatusType type;
};

// Pop-ups of the moment after a level: first, second, third and fourth in its order.
constexpr const char* names[] = {"UIPopupBindEmailController.CanShow", "CardCollectionActivityModel.CanShowStart",
                                 "UIPopupNewbieRoomStartController.CanShowUI",
                                 "UIPopupIcebreakingPackController.CanShowUI"};
constexpr std::string_view windows[] = {UINameConst::UIMsgBox, UINameConst::UINotice, UINameConst::UIPopupWelcome,
                                        UINameConst::UINotice1};

class AutoPopUpUIQueueTest : public WindowTest {
protected:
    AutoPopUpUIQueueTest() {
        Presence::Instance().Begin();
        Feature& feature = Feature::Create("Test");
        for (int i = 3; i >= 0; --i) {
            feature.Window<PlainWindow>(windows[i]);
            feature.Add(AutoPopUp{names[i], Unowned([this, i] { return due[i] && ui.OpenWindow(opens[i]); })});
        }
        for (std::string_view other : {UINameConst::UIPopupReward, UINameConst::UIPopupNoMoney})
            feature.Window<PlainWindow>(other);
        guide.Use();
    }
    struct Guide : GuideState {
        bool IsShowingGuide() const override { return isShowing; }
        bool isShowing = false;
    } guide;

    void Begin(std::string name = "end") {
        queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::LevelUp, Unowned([this, name] { ended.push_back(name); }));
    }
    SceneFsm& Enter(StatusType scene) {
        auto& scenes = *Node::Create("Start", &root)->Attach<SceneFsm>();
        for (StatusType type : {StatusType::Home, StatusType::Game})
            scenes.AddState(std::make_unique<PlainState>(type));
        scenes.ChangeState(scene);
        Frame();
        return scenes;
    }
    static void Tap() {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Feed(0, phase, {384, 683});
            Run(0.1);
        }
    }
    // Which of the four are open, as digits.
    std::string Open() {
        std::string open;
        for (int i = 0; i < 4; ++i)
            if (ui.GetOpenedWindowByPath(windows[i])) open += std::to_string(i);
        return open;
    }
    void Close(int i) {
        due[i] = false;
        ui.CloseWindow(windows[i], CloseMode::Destroy);
        Run(0.1);
    }

    AutoPopUpUIQueue& queue = AutoPopUpUIQueue::Instance();
    bool due[4] = {true, true, true, true};
    std::string_view opens[4] = {windows[0], windows[1], windows[2], windows[3]};
    std::vector<std::string> ended;
};

TEST_F(AutoPopUpUIQueueTest, OneAfterTheOtherAndThreeAtMost) {
    due[1] = false;
    Begin();
    EXPECT_EQ(Open(), "0");
    Run(5);
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "2");
    Close(2);
    EXPECT_EQ(Open(), "3");
    EXPECT_THAT(ended, testing::IsEmpty());
    Close(3);
    EXPECT_EQ(ended.size(), 1u);

    std::fill(due, due + 4, true);
    EventEnum::MergeItem.Raise();
    Begin();
    for (int i : {0, 1, 2}) Close(i);
    EXPECT_EQ(Open(), "");
    EXPECT_EQ(ended.size(), 2u);
}

TEST_F(AutoPopUpUIQueueTest, AnEndIsToldBeforeAnythingNew) {
    constexpr std::string_view newDay = "Activity.BattlePass_3.BattlePassModel.CanShowRefresh",
                               goodbye = "Activity.BattlePass_4.BattlePassModel.CheckActivityEnd";
    std::vector<std::string_view> asked;
    Feature& seasons = Feature::Create("Seasons");
    for (std::string_view name : {newDay, goodbye}) {
        auto ask = [&asked, name] {
            asked.push_back(name);
            return false;
        };
        seasons.Add(AutoPopUp{.name = name, .popAction = Unowned(ask), .tellsEnd = name == goodbye});
    }
    std::ranges::fill(due, false);
    Begin();
    EXPECT_THAT(asked, testing::ElementsAre(goodbye, newDay));
}

TEST_F(AutoPopUpUIQueueTest, AfterAFewWindowsTheNextOnesWaitForAMerge) {
    due[1] = due[3] = false;  // these two are no pop-ups to the player
    Begin();
    for (int i : {0, 2}) Close(i);
    due[0] = due[2] = true;
    Begin();
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "");
    Begin();
    EXPECT_EQ(Open(), "");
    EventEnum::MergeItem.Raise();
    Begin();
    EXPECT_EQ(Open(), "2");
}

TEST_F(AutoPopUpUIQueueTest, WhoMergesNothingSeesTheNextOnesAfterSomeMinutes) {
    due[1] = due[2] = due[3] = false;
    for (int windowsSeen = 0; windowsSeen < 3; ++windowsSeen) {
        due[0] = true;
        Begin();
        Close(0);
    }
    due[0] = true;
    Begin();
    EXPECT_EQ(Open(), "");
    Clock::PassPaused(300);
    Begin();
    EXPECT_EQ(Open(), "0");
}

// An offer's price lies where Play was when the player reached for it.
TEST_F(AutoPopUpUIQueueTest, AFingerThatIsOnItsWayPressesNothingInAPopUp) {
    Begin();
    Run(0.02);
    UIWindow* offer = ui.GetOpenedWindowByPath(windows[0]);
    ASSERT_TRUE(offer);
    Node& price = *Node::Create("Price", &offer->GetNode());
    price.SetSize({400, 400});
    price.Attach<Image>();
    int bought = 0;
    price.Attach<Button>()->clicked.Add({offer, [&] { ++bought; }});
    auto tap = [] {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Feed(0, phase, {384, 683});
            Frame();
        }
    };
    Run(0.2);
    tap();
    EXPECT_EQ(bought, 0);
    Run(0.3);
    tap();
    EXPECT_EQ(bought, 1);
}

TEST_F(AutoPopUpUIQueueTest, NothingOpensUnderAFinger) {
    Input::Feed(0, TouchPhase::Began, {384, 683});
    Run(0.1);
    Begin();
    Run(1);
    EXPECT_EQ(Open(), "");
    Input::Feed(0, TouchPhase::Ended, {384, 683});
    Run(0.1);
    EXPECT_EQ(Open(), "0");
}

TEST_F(AutoPopUpUIQueueTest, NothingOpensOverWhatThePlayerHasJustOpened) {
    Input::Feed(0, TouchPhase::Began, {384, 683});
    Run(0.1);
    Begin();
    ui.OpenWindow(UINameConst::UIPopupNoMoney);
    Input::Feed(0, TouchPhase::Ended, {384, 683});
    Run(1);
    EXPECT_EQ(Open(), "");
    ui.CloseWindow(UINameConst::UIPopupNoMoney, CloseMode::Destroy);
    Run(0.1);
    EXPECT_EQ(Open(), "0");
}

TEST_F(AutoPopUpUIQueueTest, TheNextWaitsForAllThatTheLastHasLedTo) {
    Begin();
    ui.OpenWindow(UINameConst::UIPopupNoMoney);  // as a button of the first does
    Close(0);
    Run(1);
    EXPECT_EQ(Open(), "");
    EXPECT_TRUE(WindowTurn::IsTaken()) << "nor does anything else come meanwhile";
    ui.CloseWindow(UINameConst::UIPopupNoMoney, CloseMode::Destroy);
    Run(0.1);
    EXPECT_EQ(Open(), "1");
}

TEST_F(AutoPopUpUIQueueTest, TheNextWaitsForThePrizesOfTheLast) {
    Begin();
    InputLock flight(nullptr, "prizes fly");
    Close(0);
    EXPECT_EQ(Open(), "");
    flight.Release();
    Run(0.1);
    EXPECT_EQ(Open(), "1");
}

// As the ranks of a race follow its prizes.
TEST_F(AutoPopUpUIQueueTest, TheNextWaitsAlsoForAWindowThatFollowsThePrizes) {
    Begin();
    InputLock flight(nullptr, "prizes fly");
    Close(0);
    ui.OpenWindow(windows[0]);
    flight.Release();
    Run(0.1);
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "1");
}

TEST_F(AutoPopUpUIQueueTest, ATutorialEndsTheRun) {
    Begin();
    guide.isShowing = true;
    Run(0.1);
    EXPECT_EQ(ended.size(), 1u);
    Close(0);
    EXPECT_EQ(Open(), "");
}

TEST_F(AutoPopUpUIQueueTest, ANewRunWaitsForTheOpenWindowAndReplacesTheOldRun) {
    Begin("old");
    Begin("new");
    EXPECT_EQ(Open(), "0");
    for (int i : {0, 1, 2}) {
        Close(i);
        EXPECT_EQ(Open(), std::to_string(i + 1));
    }
    Close(3);
    EXPECT_THAT(ended, testing::ElementsAre("new"));
}

TEST_F(AutoPopUpUIQueueTest, ARunEndsWithItsScene) {
    SceneFsm& scenes = Enter(StatusType::Home);
    Begin("home");
    queue.PopCustomUI(Unowned([this] { ui.OpenWindow(windows[3]); }));
    scenes.ChangeState(StatusType::Game);  // as the button of a pop-up does that leads to the board
    Close(0);
    EXPECT_EQ(Open(), "");

    Begin("board");
    EXPECT_EQ(Open(), "3");
    Close(3);
    EXPECT_EQ(Open(), "1");
    EXPECT_THAT(ended, testing::IsEmpty());
}

// Some events can be joined nowhere else. One of them comes on the way to the board whatever the player has seen.
TEST_F(AutoPopUpUIQueueTest, WhatHadToWaitOnTheWayToTheBoardComesWhenThePlayerPausesAfterAMerge) {
    Enter(StatusType::Game);
    std::set<int> joined;
    for (auto [name, window] :
         {std::pair{"LimitTimeOrderModel.CanShowJoin", 0}, {"LimitOrderLineModel.CanShowJoin", 1}})
        Registry<AutoPopUp>::Add({.name = name, .popAction = Unowned([this, window, &joined] {
                                                    return joined.insert(window).second &&
                                                           ui.OpenWindow(windows[window]);
                                                })});
    Registry<AutoPopUp>::Add({.name = "SoloRacingModel.CanShowEnd",  // is asked before them
                              .popAction = Unowned([this] { return due[3] && ui.OpenWindow(windows[3]); }),
                              .tellsEnd = true});
    for (int windowsSeen = 0; windowsSeen < 3; ++windowsSeen) {
        ui.OpenWindow(windows[0]);
        Close(0);
    }
    queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::EnterGame);
    EXPECT_EQ(Open(), "0");
    Close(0);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "");
    Tap();
    EventEnum::MergeItem.Raise();
    queue.GameTimeCheckPopUIView();
    std::ranges::fill(due, false);
    due[2] = true;
    Begin();  // a new level brings it
    EXPECT_EQ(Open(), "") << "the player is busy";
    Run(60);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "1");
    Close(1);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "") << "the player has just begun to play";
    Run(60);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "2");
    Close(2);
    Run(60);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "") << "each was offered once";
    joined.clear();
    Run(60);
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "0") << "its next run has begun meanwhile";
}

TEST_F(AutoPopUpUIQueueTest, WhoeverGoesToTheBoardWhileAPrizeFliesIsStillInvited) {
    Enter(StatusType::Game);
    Registry<AutoPopUp>::Add({.name = "LimitTimeOrderModel.CanShowJoin",
                              .popAction = Unowned([this] { return due[0] && ui.OpenWindow(windows[0]); })});
    auto flight = std::make_unique<WindowTurn>();
    queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::EnterGame);
    Tap();
    EXPECT_EQ(Open(), "");
    flight.reset();
    Run(0.1);
    EXPECT_EQ(Open(), "0");
}

// A lesson may lead through some windows, and ends the run.
TEST_F(AutoPopUpUIQueueTest, WhoeverMeetsALessonOnTheWayToTheBoardIsInvitedAfterIt) {
    Enter(StatusType::Game);
    Registry<AutoPopUp>::Add({.name = "LimitTimeOrderModel.CanShowJoin",
                              .popAction = Unowned([this] { return due[0] && ui.OpenWindow(windows[0]); })});
    guide.isShowing = true;
    queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::EnterGame);
    Tap();
    for (int windowsSeen = 0; windowsSeen < 3; ++windowsSeen) {
        ui.OpenWindow(windows[1]);
        Close(1);
    }
    guide.isShowing = false;
    queue.GameTimeCheckPopUIView();
    EXPECT_EQ(Open(), "0");
}

TEST_F(AutoPopUpUIQueueTest, AnAnswerOpensAtOnceNewsAfterARestAndAnInvitationAfterAMerge) {
    Enter(StatusType::Game);
    auto kinds = [] {
        std::string open;
        for (Unasked what : {Unasked::Answer, Unasked::News, Unasked::Invitation}) open += MayOpen(what) ? 'x' : '-';
        return open;
    };
    EXPECT_EQ(kinds(), "xxx");
    Input::Feed(0, TouchPhase::Began, {384, 683});
    Run(0.1);
    EXPECT_EQ(kinds(), "---");
    Input::Feed(0, TouchPhase::Ended, {384, 683});
    Run(0.1);
    EXPECT_EQ(kinds(), "x--");
    Run(10);
    EXPECT_EQ(kinds(), "xxx");
    ui.OpenWindow(windows[0]);
    Run(10);
    Tap();
    Close(0);
    EXPECT_EQ(kinds(), "x--") << "whoever closes a window comes back to go on";
    EventEnum::MergeItem.Raise();
    Run(10);
    for (int windowsSeen = 0; windowsSeen < 3; ++windowsSeen) {
        ui.OpenWindow(windows[0]);
        EXPECT_EQ(kinds(), "---");
        Close(0);
    }
    EXPECT_EQ(kinds(), "xx-");
    EventEnum::MergeItem.Raise();
    EXPECT_EQ(kinds(), "xxx");
    guide.isShowing = true;
    EXPECT_EQ(kinds(), "---");
}

// Each opens every day, and the first in the list would always win. The second one comes while the clock is a year
// ahead.
TEST_F(AutoPopUpUIQueueTest, OneWindowASittingAsksForMoneyAndAllHaveTheirTurn) {
    Enter(StatusType::Home);
    for (auto [name, window] : {std::pair{"ChristmasGiftModel.CanShowUI", 0},
                                {"CardPackModel.CanShowUI", 1},
                                {"RechargeLotteryModel.CanShow", 2}})
        Registry<AutoPopUp>::Add(
            {.name = name,
             .popAction = Unowned([this, window] { return ui.OpenWindow(windows[window]) != nullptr; }),
             .sells = [] { return true; }});
    std::ranges::fill(due, false);
    std::string turns;
    constexpr int64_t year = 365 * int64_t{86'400'000};
    for (int evening = 0; evening < 5; ++evening) {
        for (int wayHome = 0; wayHome < 2; ++wayHome) {
            const bool isAhead = evening == 1 && wayHome == 0;
            if (isAhead) Clock::Shift(year);
            queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::BackHome);
            turns += Open() + " ";
            for (int i : {0, 1, 2}) Close(i);
            if (isAhead) Clock::Shift(-year);
        }
        Clock::PassPaused(86'400);
    }
    EXPECT_EQ(turns, "0  1  1  2  0  ");
}

TEST_F(AutoPopUpUIQueueTest, NothingOpensBetweenTheWindowsOfAnEnding) {
    auto ending = std::make_unique<WindowTurn>();
    Begin();
    Run(1);
    EXPECT_EQ(Open(), "");
    ending.reset();
    Run(0.1);
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "1");
}

TEST_F(AutoPopUpUIQueueTest, AnOpenRewardIsLookedAtFirst) {
    ui.OpenWindow(UINameConst::UIPopupReward);
    Begin();
    Run(1);
    EXPECT_EQ(Open(), "");
    EXPECT_FALSE(WindowTurn::IsTaken()) << "what answers to it, like the gift for leaving the shop, may still come";
    ui.CloseWindow(UINameConst::UIPopupReward, CloseMode::Destroy);
    Run(0.1);
    EXPECT_EQ(Open(), "0");
}

TEST_F(AutoPopUpUIQueueTest, WhatIsQueuedByHandGoesFirst) {
    Begin();
    queue.PopCustomUI(Unowned([this] { ui.OpenWindow(windows[3]); }));
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "3");
    Close(3);
    EXPECT_EQ(Open(), "1");
}

TEST_F(AutoPopUpUIQueueTest, WhatIsQueuedByHandWaitsForWhatThePlayerHasOpened) {
    ui.OpenWindow(UINameConst::UIPopupNoMoney);
    queue.PopCustomUI(Unowned([this] { ui.OpenWindow(windows[3]); }));
    Run(1);
    EXPECT_EQ(Open(), "");
    ui.CloseWindow(UINameConst::UIPopupNoMoney, CloseMode::Destroy);
    Run(0.1);
    EXPECT_EQ(Open(), "3");
}

TEST_F(AutoPopUpUIQueueTest, WhatIsQueuedByHandGoesWithThePlayer) {
    ui.OpenWindow(UINameConst::UIPopupNoMoney);
    queue.PopCustomUI(Unowned([this] { ui.OpenWindow(windows[3]); }));
    Run(0.1);
    Presence::Instance().End();  // as a deleted account does, in the midst of a scene
    ui.CloseWindow(UINameConst::UIPopupNoMoney, CloseMode::Destroy);
    Run(0.1);
    EXPECT_EQ(Open(), "");
    EXPECT_FALSE(queue.IsRunning());
}

TEST_F(AutoPopUpUIQueueTest, WhatIsQueuedDuringTheLastPopUpFollowsIt) {
    Begin();
    for (int i : {0, 1}) Close(i);
    queue.PopCustomUI(Unowned([this] { ui.OpenWindow(windows[3]); }));
    Close(2);
    EXPECT_EQ(Open(), "3");
    EXPECT_THAT(ended, testing::IsEmpty());
}

TEST_F(AutoPopUpUIQueueTest, NamesOutsideTheOrderAreReported) {
    Registry<AutoPopUp>::Add({.name = "UIPopupRateUsController.CanShow"});
    AutoPopUpUIQueue::CheckNames();
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(AutoPopUpUIQueueTest, OneThatNoListNamesComesLastAtHomeAndNowhereElse) {
    Registry<AutoPopUp>::Add({.name = "rain_barrel.start",
                              .popAction = Unowned([this] { return ui.OpenWindow(UINameConst::UINotice) != nullptr; }),
                              .comesLast = true});
    AutoPopUpUIQueue::CheckNames();
    std::ranges::fill(due, false);
    Begin();
    Run(0.1);
    EXPECT_EQ(Open(), "");
    due[0] = true;  // it stands in the list of that moment
    queue.AutoPopUILogic(AutoPopUpUIQueue::AutoType::BackHome);
    Run(0.1);
    EXPECT_EQ(Open(), "0");
    Close(0);
    EXPECT_EQ(Open(), "1");
}

}
