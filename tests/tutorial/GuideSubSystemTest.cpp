#include "ExpectError.h"
#include "GameTest.h"
#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "config/global/GlobalConfigManager.h"
#include "config/global/GuideTables.h"
#include "events/errands/sweet_machine/CandyModel.h"
#include "platform/core/Format.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Screen.h"
#include "platform/views/Views.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "services/analytics/GameBIManager.h"
#include "tutorial/GuideMask.h"
#include "tutorial/GuideSubSystem.h"
#include "tutorial/Lessons.h"
#include "tutorial/UIGuidePortraitController.h"
#include "ui/widgets/CloseButton.h"
#include "ui/windows/UINameConst.h"

using namespace Game;
using testing::ElementsAre;

namespace {

// The tests use positions and targets that the merge screen never reports by itself.
constexpr auto Begin = CandyEntrance, Other = CandyPlay;  // 3600, 3601
constexpr auto Candy = CandyEntrance;
constexpr auto Mask = UINameConst::UIGuidePortrait;

class GuideTest : public GameTest {
protected:
    // Starts the game with these steps, and with a button in the middle of the merge screen as their target.
    void UseSteps(const char* json) {
        GoToBoard();
        Config::GlobalConfigManager::ReadGuides(json);
        button = Node::Create("Target", &Find(UINameConst::MergeMain, ""));
        button->Attach<Image>();
        button->Attach<Button>()->clicked.Add(Unowned([this] { ++taps; }));
        Guide().RegisterTarget(Candy, button);
    }
    static GuideSubSystem& Guide() { return GuideSubSystem::Instance(); }
    static int Current() { return Guide().CurrentConfig() ? int(Guide().CurrentConfig()->id) : 0; }
    static bool IsSaved(int id) { return SavedHome().guide->guideFinished.ContainsKey(std::to_string(id)); }
    void TapAt(Vec2 onButton, Vec2 slip = {}) {
        for (auto [phase, place] :
             {std::pair(TouchPhase::Began, onButton), std::pair(TouchPhase::Ended, onButton + slip)}) {
            Input::Feed(0, phase, WorldToScreen(button->ToWorld({place, 0})));
            Run(0.05);
        }
    }

    Node* button = nullptr;
    int taps = 0;
};

TEST_F(GuideTest, AReportPicksTheFirstUnfinishedRowWithItsParameter) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "triggerParam": "a"},
                 {"id": 2, "triggerPosition": 3600, "triggerParam": "none", "preFinish": true},
                 {"id": 3, "triggerPosition": 3601, "preFinish": true},
                 {"id": 4, "triggerPosition": 3601, "guideType": 11}])");
    EXPECT_FALSE(Guide().Trigger(Other)) << "waits for row 2; row 4 belongs to an event board";
    EXPECT_FALSE(Guide().Trigger(Begin, "b"));
    EXPECT_TRUE(Guide().Trigger(Begin));
    EXPECT_EQ(Current(), 2) << "the second row of the table never waits";
    EXPECT_TRUE(Guide().Trigger(Begin, "a"));
    EXPECT_TRUE(Guide().Trigger(Begin));
    EXPECT_EQ(Current(), 1);
    EXPECT_FALSE(Guide().isFinished(2)) << "it was only replaced";
    Guide().ForceFinished(2);
    EXPECT_TRUE(Guide().Trigger(Other));
    Guide().FinishCurrent(GuideFinish::Played);
    EXPECT_TRUE(Guide().isFinished(Other));
    EXPECT_FALSE(Guide().isFinished(Begin));
}

TEST_F(GuideTest, FinishingSavesThenAnnouncesThenChains) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "finishParam": "x", "saveFlag": true,
                  "saveGuideIds": [5], "nextGuideid": 3},
                 {"id": 2, "triggerPosition": 1, "triggerParam": "1"}, {"id": 3},
                 {"id": 5, "saveGuideIds": [6]}, {"id": 6, "saveGuideIds": [5]}])");
    std::vector<int> announced;
    EventDispatcher::Instance().AddEventListener(EventEnum::GuideFinish,
                                                 {button, [&](const BaseEvent& event) {
                                                      announced.push_back(event.Data<Config::TableGuide>(0).id);
                                                      EXPECT_EQ(Current(), 0);
                                                      EXPECT_TRUE(IsSaved(6));
                                                  }});
    Guide().Trigger(Begin);
    Guide().FinishCurrent(Candy, "y");
    Guide().FinishCurrent(CandyPlay, "x");
    EXPECT_EQ(Current(), 1);
    Guide().FinishCurrent(Candy, "x");
    EXPECT_EQ(Current(), 3) << "the chained row replaces the one that GuideEnd started";
    Guide().FinishCurrent(GuideFinish::Played);
    EXPECT_THAT(announced, ElementsAre(1, 3));
    EXPECT_TRUE(Guide().isFinished(3));
    EXPECT_FALSE(IsSaved(3));
}

TEST_F(GuideTest, AStepReportsItsEventByNameOrNumberAndNothingInPlaceOfAnUnknownOne) {
    ExpectError("TryParseGameEventType, parse error");
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "tiggerBi": "6", "finishBi": "game_event_rate_us_4"},
                 {"id": 2, "triggerPosition": 3601, "tiggerBi": "GAME_EVENT_NONE", "finishBi": "99999999999"}])");
    SavedHome().biEvents.Clear();  // or a first-time event would not be sent again
    std::vector<int> sent;
    GameBIManager::Instance().gameEventSent.Add(
        {button, [&](Protocol::GameEventType type, const std::string&, const std::string&) { sent.push_back(type); }});
    for (GuideTriggerPosition position : {Begin, Other}) {
        ASSERT_TRUE(Guide().Trigger(position));
        Guide().FinishCurrent(GuideFinish::Played);
    }
    EXPECT_THAT(sent, ElementsAre(Protocol::GAME_EVENT_RATE_US_5, Protocol::GAME_EVENT_RATE_US_4));
}

TEST_F(GuideTest, NoWayOfEndingAStepLeavesThePlayerLockedOut) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true},
                 {"id": 2, "triggerPosition": 3601, "targetType": 3601}])");
    const std::pair<const char*, std::function<void()>> endings[] = {
        {"dropped", [] { Guide().CloseCurrent(GuideLimits::Lift); }},
        {"replaced by a step without a target", [] { Guide().Trigger(Other); }},
        {"finished", [] { Guide().FinishCurrent(Candy); }},
        {"skipped", [] { Guide().FinishCurrent(GuideFinish::Skipped); }},
        {"its target vanished", [this] { button->SetActive(false); }}};
    for (const auto& [name, end] : endings)
        for (double shownFor : {0.1, 0.5}) {
            Play("option guide-reset");
            button->SetActive(true);
            Guide().Trigger(Begin);
            Run(shownFor);
            EXPECT_EQ(Input::IsLocked(), shownFor < 0.3);
            EXPECT_EQ(Guide().CanProduct(), shownFor < 0.3);
            end();
            Run(2);
            EXPECT_TRUE(!Input::IsLocked() && !IsOpen(Mask) && Guide().CanProduct() && Guide().CanBackHome()) << name;
        }
}

TEST_F(GuideTest, ALockedStepIgnoresReportsUntilItsTimeIsUp) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "lockTime": 2}])");
    Guide().Trigger(Begin);
    for (double wait : {3.0, 1.0}) {
        Run(wait);
        Guide().FinishCurrent(Candy);
        EXPECT_EQ(Current(), 1);
    }
    Run(1.1);
    Guide().FinishCurrent(Candy);
    EXPECT_EQ(Current(), 0);
}

TEST_F(GuideTest, SkippingFinishesTheListedStepsAndTheRestOfTheLesson) {
    UseSteps(R"([{"id": 3, "lesson": 1},
                 {"id": 1, "triggerPosition": 3600, "targetType": 3600, "finishParam": "x", "nextGuideid": 2,
                  "skip": 2, "delaySkip": true, "skipGuides": [2], "lesson": 1},
                 {"id": 2}, {"id": 4, "lesson": 2}, {"id": 5, "lesson": 1}, {"id": 6, "lesson": 1, "guideType": 11}])");
    Guide().Trigger(Begin);
    Run(3);
    EXPECT_FALSE(Find(Mask, "").Child("SkipButton").IsActive());
    Run(0.5);
    Tap(Mask, "SkipButton");
    for (auto [step, isSkipped] : {std::pair(1, true), {2, true}, {3, false}, {4, false}, {5, true}, {6, false}})
        EXPECT_EQ(Guide().isFinished(step), isSkipped) << step;
    EXPECT_EQ(Current(), 0);
}

TEST_F(GuideTest, AStepThatALessonGetsLaterComesOnlyToThoseWhoHaveNotLearnedIt) {
    UseSteps(R"([{"id": 1, "lesson": 1, "saveFlag": true}, {"id": 2, "lesson": 1, "saveFlag": true},
                 {"id": 3, "lesson": 2, "saveFlag": true}, {"id": 4, "lesson": 2, "saveFlag": true}])");
    for (int learned : {1, 2, 3}) Guide().ForceFinished(learned);
    Config::GlobalConfigManager::ReadGuides(R"([{"id": 1, "lesson": 1}, {"id": 5, "lesson": 1}, {"id": 2, "lesson": 1},
                 {"id": 6, "lesson": 1}, {"id": 3, "lesson": 2}, {"id": 4, "lesson": 2}, {"id": 7, "lesson": 2}])");
    Play("option logout", "option home");
    EXPECT_TRUE(Guide().isFinished(5) && Guide().isFinished(6));
    EXPECT_FALSE(Guide().isFinished(4) || Guide().isFinished(7));
    Lessons::Forget(6);
    Guide().ForceFinished(1);
    EXPECT_FALSE(Guide().isFinished(6)) << "the lesson has to be learned again";
}

TEST_F(GuideTest, TheBackKeyAndTheCloseButtonBelowEndALessonThatMayBeSkipped) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "holeMask": true, "skip": 2,
                  "blockAll": true, "nextGuideid": 2, "skipGuides": [2]}, {"id": 2}])");
    button->SetAnchoredPosition({0, 200});
    Node* close = Node::Create("Close", button->Parent());
    close->Attach<Image>();
    close->Attach<Button>()->afterClick.Add(Unowned([this] { ++taps; }));
    close->Attach<CloseButton>();
    for (bool byKey : {true, false}) {
        Play("option guide-reset");
        Guide().Trigger(Begin);
        Run(1);
        if (byKey)
            Play("back");
        else
            TapAt({0, -245}, {0, -10});  // its edge lies between
        EXPECT_TRUE(Guide().isFinished(1) && Guide().isFinished(2) && Current() == 0) << byKey;
        EXPECT_EQ(taps, byKey ? 0 : 1) << "the window below closes only with its own button";
    }
}

TEST_F(GuideTest, OneEventAfterTheOtherTeaches) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "lesson": 1}, {"id": 2, "triggerPosition": 3601, "lesson": 2},
                 {"id": 3, "triggerPosition": 3602, "lesson": 1}, {"id": 4, "triggerPosition": 3603}])");
    constexpr auto Same = CandyInfo, Free = CandyEnd;
    auto teaches = [](GuideTriggerPosition position) {
        const bool isShown = Guide().Trigger(position);
        Guide().CloseCurrent();
        return isShown;
    };
    EXPECT_TRUE(teaches(Begin));
    EXPECT_FALSE(teaches(Other));
    EXPECT_TRUE(teaches(Same)) << "goes on with the first event";
    EXPECT_TRUE(teaches(Free)) << "belongs to none";
    Play("clock +1201");
    EXPECT_TRUE(teaches(Other));
    EXPECT_FALSE(teaches(Begin));
    Play("set-clock -3600");
    EXPECT_TRUE(teaches(Begin)) << "a clock that was wrong holds nothing back";
}

TEST_F(GuideTest, WhoeverPressesTheButtonHasLearnedTheStepOfAnEvent) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "lesson": 1, "nextGuideid": 2},
                 {"id": 2, "targetType": 3600, "lesson": 1},
                 {"id": 3, "triggerPosition": 3601, "targetType": 3600, "lesson": 2},
                 {"id": 4, "triggerPosition": 3602, "targetType": 3600, "lesson": 2, "blockAll": true},
                 {"id": 5, "triggerPosition": 3603, "targetType": 3600},
                 {"id": 6, "triggerPosition": 3603, "targetType": 3601, "lesson": 2}])");
    int stepAtPress = -1;
    button->Get<Button>()->clicked.Add(Unowned([&] { stepAtPress = Current(); }));
    auto press = [&] {
        Run(0.5);
        TapAt({0, 0});
        return stepAtPress;
    };
    Guide().Trigger(Begin);
    EXPECT_EQ(press(), 2) << "the button's own listener may close the window";
    EXPECT_TRUE(Guide().isFinished(1));
    EXPECT_FALSE(Guide().isFinished(2)) << "it wants a press of its own";
    EXPECT_EQ(press(), 0);

    EXPECT_FALSE(Guide().Trigger(Other)) << "the first event has its turn";
    press();
    for (auto [step, isLearned] : {std::pair(3, true), {4, false}, {5, false}, {6, false}})
        EXPECT_EQ(Guide().isFinished(step), isLearned) << step;
    Play("clock +1201");
    EXPECT_FALSE(Guide().Trigger(Other)) << "the player has found the button alone";

    Guide().Trigger(CandyEnd);
    EXPECT_EQ(press(), 5) << "the core game wants more than a press";
}

TEST_F(GuideTest, OnlyTheVisibleHoleLetsTapsThroughOnEveryScreen) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "holeMask": true,
                  "holeWidth": 40, "holeHeight": 40, "holeOffsetX": 10}])");
    Vec2 usual{static_cast<float>(Screen::Width()), static_cast<float>(Screen::Height())};
    for (Vec2 size : {Vec2{315, 683}, Vec2{1536, 2732}, usual}) {
        Screen::SetSize(static_cast<int>(size.x), static_cast<int>(size.y));
        Guide().Trigger(Begin);
        Run(0.5);
        for (auto [x, reaches] : {std::pair(28.f, 1), {32.f, 0}, {-8.f, 1}, {-12.f, 0}}) {
            taps = 0;
            TapAt({x, 0});
            EXPECT_EQ(taps, reaches) << x << " at width " << size.x;
        }
        Guide().CloseCurrent();
    }
}

TEST_F(GuideTest, ATapAnywhereFinishesABlockingStepAndItsLayersReturn) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "blockAll": true}])");
    Node *plain = Node::Create("Plain", button), *own = Node::Create("Own", button);
    own->Attach<Canvas>()->SetOrder(3);
    Guide().RegisterTarget(Candy, button, {.topLayers = {plain, own}});
    Guide().Trigger(Begin);
    Run(0.5);
    int mask = Find(Mask, "").Get<Canvas>()->Order();
    EXPECT_EQ(plain->Get<Canvas>()->Order(), mask + 1);
    EXPECT_EQ(own->Get<Canvas>()->Order(), mask + 2);
    Play("back");
    EXPECT_TRUE(IsOpen(Mask));
    TapAt({0, 0});
    EXPECT_FALSE(Guide().isFinished(1)) << "that tap was on its way before the step showed";
    Run(0.5);
    TapAt({0, 0});
    EXPECT_EQ(taps, 0);
    EXPECT_TRUE(Guide().isFinished(1));
    EXPECT_FALSE(plain->Get<Canvas>());
    EXPECT_EQ(own->Get<Canvas>()->Order(), 3);
}

TEST_F(GuideTest, ATapOnALitPictureFinishesABlockingStepToo) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "blockAll": true}])");
    Node* picture = Node::Create("Picture", button->Parent());
    picture->SetSize({200, 200});
    const Image* image = picture->Attach<Image>();
    ASSERT_TRUE(image->catchesTouches);
    Guide().RegisterTarget(Candy, picture, {.topLayers = {picture}});
    Guide().Trigger(Begin);
    Run(1);
    TapAt({0, 0});
    EXPECT_TRUE(Guide().isFinished(1));
    EXPECT_TRUE(image->catchesTouches);
}

TEST_F(GuideTest, TheTipLeavesTheCardFreeWhoseButtonItPointsAt) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "handsGuide": 1}])");
    Node* card = Node::Create("Card", button->Parent());
    card->SetSize({100, 300});
    card->SetLocalPosition({0, -500, 0});
    button->SetParent(card);
    button->SetSize({90, 50});
    button->SetLocalPosition({0, -120, 0});
    Guide().RegisterTarget(Candy, button, {.topLayers = {card}});
    Guide().Trigger(Begin);
    Run(1);
    const auto& mask = *Find(Mask, "").Get<GuideMask>();
    EXPECT_FALSE(mask.AreaOf(Find(Mask, "UIGuideNPC/BgImage")).Overlaps(mask.AreaOf(*card)));
}

TEST_F(GuideTest, TheTimeLeftDoesNotCoverTheBarThatAStepExplains) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "blockAll": true}])");
    Node* icon = Views::Create("NewbieRoom/DynamicGame_NewbieRoom", button);
    icon->SetActive(true);
    const auto& time = icon->Child<CanvasGroup>("Root/TimeGroup");
    Run(6);
    EXPECT_EQ(time.Alpha(), 1);
    Guide().Trigger(Begin);
    for (int second = 0; second < 9; ++second) {
        Run(1);
        EXPECT_EQ(time.Alpha(), 0);
    }
    TapAt({0, 0});
    Run(6);
    EXPECT_EQ(time.Alpha(), 1);
}

TEST_F(GuideTest, TheMaskStepsAsideWhileAPopUpCoversTheTarget) {
    UseSteps(
        R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "holeMask": true, "skip": 2}])");
    Play("option open Merge/UIPopupEnergyTorrentMain");
    Guide().Trigger(Begin);
    Run(3);
    Play("expect guide = 0", "back", "until guide = 1 2", "back");
    EXPECT_EQ(Current(), 1) << "the key was meant for the pop-up";
    TapAt({0, 0});
    EXPECT_EQ(taps, 1);
}

TEST_F(GuideTest, AWindowThatClosesTakesItsStepAlong) {
    UseSteps(R"([{"id": 1, "triggerPosition": 3600, "targetType": 3600, "rayCast": true, "holeMask": true},
                 {"id": 2, "triggerPosition": 3601, "rayCast": true, "blockAll": true, "nextGuideid": 3},
                 {"id": 3, "rayCast": true, "blockAll": true}])");
    auto expectToGo = [this](int step) {
        Play(Format("until guide = {0} 2", step), "option close Merge/UIPopupEnergyTorrentMain", "expect guide = 0");
        EXPECT_EQ(Current(), 0);
        EXPECT_FALSE(Guide().isFinished(step)) << "it comes again";
    };
    Play("option open Merge/UIPopupEnergyTorrentMain");
    Guide().RegisterTarget(Candy, &Find("Merge/UIPopupEnergyTorrentMain", "Root"));
    Guide().Trigger(Begin);
    expectToGo(1);

    Play("option open Merge/UIPopupEnergyTorrentMain", "option open Merge/UIPopupHintTips");
    Guide().Trigger(Other);
    Play("until guide = 2 2", "option close Merge/UIPopupHintTips", "expect guide = 2");
    Play("option open Common/RewardTip");  // it shows what the next step speaks of
    Guide().FinishCurrent(GuideFinish::Played);
    Play("until guide = 3 2", "option close Common/RewardTip", "expect guide = 3");
    expectToGo(3);
}

}
