#include "ui/dialogs/Dialogs.h"

#include "framework/Presence.h"
#include "framework/SceneFsm.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/widgets/Image.h"
#include "services/localization/TimeWords.h"
#include "ui/WindowTest.h"
#include "ui/dialogs/NoticeUIData.h"
#include "ui/dialogs/UIPopupMsgBoxController.h"
#include "ui/dialogs/UIPopupNoticeController.h"
#include "ui/dialogs/UITransitionController.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/popups/GuideState.h"

using namespace Game;

namespace {

constexpr const char *OK = "Root/ButtonGroup/ButtonNew", *No = "Root/ButtonGroup/ButtonReturn",
                     *Close = "Root/BgPopupBoand/ButtonClose", *Message = "Root/MiddleGroup/TextHint";

class DialogsTest : public WindowTest {
protected:
    DialogsTest() { AddDialogs(Feature::Create("Dialogs")); }
    Callback<> Note(std::string what) {
        return Unowned([this, what] { heard.push_back(what); });
    }
    bool IsOpen(std::string_view path) { return ui.GetOpenedWindowByPath(path) != nullptr; }
    std::vector<std::string> heard;
};

TEST_F(DialogsTest, EachAnswerIsGivenOnce) {
    const struct { const char *button, *answer; } answers[] = {{OK, "yes"}, {No, "no"}, {Close, "no"}};
    for (const auto& [button, answer] : answers) {
        CommonUtils::OpenCommonConfirmWindow({.DescString = "Sell the tree?",
                                              .OKCallback = Note("yes"),
                                              .HasCancelButton = true,
                                              .CancelCallback = Note("no")});
        EXPECT_EQ(Read(UINameConst::UINotice, Message), "Sell the tree?");
        EXPECT_EQ(Read(UINameConst::UINotice, std::string(OK) + "/Text"), "OK");
        EXPECT_EQ(ui.GetOpenedWindowByPath(UINameConst::UINotice)->GetCanvas()->Order(), 200);
        heard.clear();
        Press(UINameConst::UINotice, button);
        Press(UINameConst::UINotice, button == OK ? No : OK);  // too late
        ui.Back();
        Run(1);
        EXPECT_THAT(heard, testing::ElementsAre(answer));
        EXPECT_FALSE(ui.GetWindowByPath(UINameConst::UINotice));
    }
}

TEST_F(DialogsTest, AnAnswerMayLeadToTheNextQuestion) {
    CommonUtils::OpenCommonConfirmWindow({.OKCallback = Unowned([this] {
                                              CommonUtils::OpenCommonConfirmWindow(
                                                  {.DescString = "Really?", .OKCallback = Note("really")});
                                          })});
    Press(UINameConst::UINotice, OK);
    Run(1);
    EXPECT_EQ(Read(UINameConst::UINotice, Message), "Really?");
    Press(UINameConst::UINotice, OK);
    EXPECT_THAT(heard, testing::ElementsAre("really"));
}

TEST_F(DialogsTest, AQuestionEndsWithTheWindowThatAsksIt) {
    auto window = std::make_unique<Object>();
    CommonUtils::OpenCommonConfirmWindow(
        {.OKCallback = {window.get(), [] {}}, .CancelCallback = Note("no"), .IsLockSystemBack = true});
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
    window.reset();
    Run(1);
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
    EXPECT_THAT(heard, testing::ElementsAre("no"));
}

// One after the other: an open question, a spinner, locked input, a drag and a story each hold the next one up.
TEST_F(DialogsTest, WhatComesByItselfWaitsUntilThePlayerCanAnswerIt) {
    struct Story : StoryState {
        bool IsShowingStory() const override { return isShowing; }
        bool isShowing = false;
    } story;
    story.Use();
    auto& scenes = *Node::Create("Start", &root)->Attach<SceneFsm>();
    auto shown = [this] { return IsOpen(UINameConst::UINotice) ? Read(UINameConst::UINotice, Message) : ""; };
    auto tell = [](const char* text) { CommonUtils::TellInTurn({.DescString = text}); };
    tell("The account is new.");
    Run(1);
    EXPECT_EQ(shown(), "") << "nobody has logged in";
    Presence::Instance().Begin();
    Run(1);
    EXPECT_EQ(shown(), "") << "the lane is loading";
    scenes.ClientLogin = true;
    Run(0.1);
    EXPECT_EQ(shown(), "The account is new.");

    for (const char* text : {"No video.", "The account is new.", "The goods are late.", "No video.", "No money."})
        tell(text);
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Leave?"});
    UIPopupNoticeController::Withdraw("The goods are late.");
    Run(1);
    EXPECT_EQ(shown(), "Leave?");
    const int wait = WaitingManager::OpenWindow(30);
    Press(UINameConst::UINotice, OK);
    Run(1);
    EXPECT_EQ(shown(), "");
    InputLock lock(nullptr, "a flight");
    WaitingManager::End(wait);
    Run(1);
    EXPECT_EQ(shown(), "");
    Input::Feed(0, TouchPhase::Began, {5, 5});
    lock.Release();
    Run(1);
    EXPECT_EQ(shown(), "");
    Input::Feed(0, TouchPhase::Ended, {5, 5});
    story.isShowing = true;
    Run(1);
    EXPECT_EQ(shown(), "");
    story.isShowing = false;
    for (const char* text : {"No video.", "No money."}) {
        Run(1);
        EXPECT_EQ(shown(), text);
        Press(UINameConst::UINotice, OK);
    }
    Run(1);
    EXPECT_EQ(shown(), "");
}

TEST_F(DialogsTest, WhatWaitsForAPlayerIsNotToldToTheNext) {
    Presence::Instance().Begin();
    for (const char* text : {"No video.", "No money."}) CommonUtils::TellInTurn({.DescString = text});
    Presence::Instance().End();
    Press(UINameConst::UINotice, OK);
    Presence::Instance().Begin();
    Run(1);
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
}

TEST_F(DialogsTest, AQuestionKeepsNoPictureOfTheOneBefore) {
    auto picture = [this] { return Find(UINameConst::UINotice, OK).Get<Image>()->GetSprite(); };
    CommonUtils::OpenCommonConfirmWindow({});
    const SpritePtr usual = picture(), own = std::make_shared<Sprite>();
    CommonUtils::OpenCommonConfirmWindow({.OkButtonSprite = own});
    EXPECT_EQ(picture(), own);
    CommonUtils::OpenCommonConfirmWindow({});
    EXPECT_EQ(picture(), usual);
}

TEST_F(DialogsTest, TheSecondDialogAnswersAfterItHasClosedExceptForCancel) {
    const struct {
        const char *button, *answer;
        bool noTween, answersAtOnce;
    } cases[] = {
        {OK, "yes", false, false}, {Close, "no", false, false}, {No, "no", false, true}, {OK, "yes", true, true}};
    for (const auto& [button, answer, noTween, answersAtOnce] : cases) {
        heard.clear();
        CommonUtils::OpenCommon1ConfirmWindow({.OKCallback = Note("yes"),
                                               .HasCancelButton = true,
                                               .CancelCallback = Note("no"),
                                               .NoTweenClose = noTween});
        Press(UINameConst::UINotice1, button);
        EXPECT_EQ(heard.size(), answersAtOnce ? 1u : 0u);
        EXPECT_EQ(IsOpen(UINameConst::UINotice1), !noTween);
        Run(1);
        EXPECT_THAT(heard, testing::ElementsAre(answer));
        EXPECT_FALSE(IsOpen(UINameConst::UINotice1));
    }
}

TEST_F(DialogsTest, TheBackKeyIsNoWayAroundAnAnswer) {
    CommonUtils::OpenCommonConfirmWindow({.OKCallback = Note("yes"), .HasCloseButton = false});
    EXPECT_FALSE(Find(UINameConst::UINotice, Close).IsActive());
    Run(1);
    EXPECT_TRUE(ui.Back());
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
    CommonUtils::OpenCommonConfirmWindow(
        {.HasCancelButton = true, .CancelCallback = Note("replaced"), .IsLockSystemBack = true});
    Run(1);
    EXPECT_TRUE(ui.Back());
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UINotice));
    CommonUtils::OpenCommonConfirmWindow({.CancelCallback = Note("no")});
    Run(1);
    EXPECT_TRUE(ui.Back());
    Run(1);
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
    EXPECT_THAT(heard, testing::ElementsAre("replaced", "no"));
}

TEST_F(DialogsTest, AQuestionThatTakesThePlaceOfAnotherOneRestsAsLong) {
    for (const char* question : {"first", "second"}) {
        CommonUtils::OpenCommonConfirmWindow({.CancelCallback = Note(question)});
        Run(0.4);
    }
    EXPECT_TRUE(ui.Back());
    EXPECT_THAT(heard, testing::ElementsAre("first"));
}

TEST_F(DialogsTest, TheBackKeyClosesAMessageThatAsksNothing) {
    CommonUtils::OpenCommonConfirmWindow({.HasCloseButton = false});
    Run(0.3);
    EXPECT_TRUE(ui.Back());
    Run(1);
    EXPECT_TRUE(IsOpen(UINameConst::UINotice)) << "nobody can have read it";
    EXPECT_TRUE(ui.Back());
    Run(1);
    EXPECT_FALSE(IsOpen(UINameConst::UINotice));
}

TEST_F(DialogsTest, AMessageClosesBeforeItsActionRuns) {
    UIInterface::ShowMsgBox({.content = "Hello", .onButtonOk = Unowned([this] {
                                                     heard.push_back(IsOpen(UINameConst::UIMsgBox) ? "open" : "closed");
                                                 })});
    EXPECT_FALSE(IsOpen(UINameConst::UIMsgBox));
    Frame();
    EXPECT_EQ(Read(UINameConst::UIMsgBox, "GeneralPopupContent/Text"), "Hello");
    EXPECT_FALSE(Find(UINameConst::UIMsgBox, "GeneralPopupContent/ButtonGroup/ButtonCancel").IsActive());
    Press(UINameConst::UIMsgBox, "GeneralPopupContent/ButtonGroup/ButtonOK");
    EXPECT_THAT(heard, testing::ElementsAre("closed"));

    UIPopupMsgBoxController::Popup({.canBackClose = false});
    EXPECT_TRUE(ui.Back());
    EXPECT_TRUE(IsOpen(UINameConst::UIMsgBox));
}

TEST_F(DialogsTest, AClosingQuestionCanBeAskedAnew) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = "First"});
    Run(1);
    Press(UINameConst::UINotice, OK);
    Run(0.06);
    CommonUtils::OpenCommonConfirmWindow({.DescString = "Second"});
    Run(1);
    EXPECT_EQ(Read(UINameConst::UINotice, Message), "Second");
    EXPECT_EQ(Find(UINameConst::UINotice, "Root").LocalScale().x, 1);
}

TEST_F(DialogsTest, TheCurtainCoversEverythingAndGoes) {
    UITransitionController::Show(Note("covered"));
    Run(0.3);
    EXPECT_THAT(heard, testing::IsEmpty());
    Run(2);
    EXPECT_THAT(heard, testing::ElementsAre("covered"));
    UITransitionController::CurInstance()->TryClose(Note("gone"));
    Run(1);
    EXPECT_FALSE(UITransitionController::CurInstance());
    // Asked to go before it has come.
    UITransitionController::Show(Note("covered again"));
    UITransitionController::CurInstance()->TryClose(Note("gone again"));
    Run(2);
    EXPECT_THAT(heard, testing::ElementsAre("covered", "gone", "covered again", "gone again"));
}

TEST_F(DialogsTest, DurationsHaveTwoUnitsInWords) {
    const std::pair<int, const char*> texts[] = {{0, ""},
                                                 {5, "5s"},
                                                 {59 * 60 + 59, "59m59s"},
                                                 {3600, "1h"},
                                                 {86399, "23h59m"},
                                                 {86400 + 59 * 60, "1d"},
                                                 {12 * 86400 + 3 * 3600, "12d3h"}};
    for (const auto& [seconds, text] : texts) EXPECT_EQ(TimeUtils::GetTimeString(seconds), text);
}

TEST_F(DialogsTest, WaitingBlocksAtOnceShowsLaterAndGivesUp) {
    WaitingManager::OpenWindow(10, 0.5f, Note("the first gave up"));
    auto dimmed = [&] { return Find(UINameConst::UIWaiting, "").Get<Image>()->GetColor().a > 0; };
    Run(0.4);
    EXPECT_FALSE(dimmed());
    EXPECT_FALSE(Find(UINameConst::UIWaiting, "Image").IsActive());
    Run(0.2);
    EXPECT_TRUE(dimmed());
    EXPECT_TRUE(Find(UINameConst::UIWaiting, "Image").IsActive());
    const int second = WaitingManager::OpenWindow(10), third = WaitingManager::OpenWindow(10);
    WaitingManager::End(second);
    Run(9.8);
    EXPECT_THAT(heard, testing::ElementsAre("the first gave up"));
    EXPECT_TRUE(WaitingManager::IsOpen()) << "the third goes on";
    WaitingManager::End(third);
    EXPECT_FALSE(WaitingManager::IsOpen());
    WaitingManager::OpenWindow(1);
    Run(1.1);
    EXPECT_FALSE(WaitingManager::IsOpen());
}

}
