#include "ui/windows/UIManager.h"

#include "common/view/ShieldButtonOnClick.h"
#include "platform/input/Input.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Node.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Image.h"
#include "ui/WindowTest.h"

using namespace Game;

namespace {

struct TestWindow : Window<int> {
    void PrivateAwake() override { ++made; }
    void OnOpen() override { opened.push_back(args); }
    void OnReloadWindow() override { ++reloaded; }
    void OnCloseWindow(bool) override {
        if (opensNext) UIManager::Instance().OpenWindow(UINameConst::UINotice);
    }
    void OnCloseClicked() override { AnimCloseWindow(follow); }
    void ClickUIMask() override {
        ++tapsBeside;
        UIWindow::ClickUIMask();
    }
    static inline int made = 0;
    int tapsBeside = 0, reloaded = 0;
    Callback<> follow;
    std::vector<int> opened;
    bool opensNext = false;
};

struct ShowWindow : Window<> {
    using UIWindow::canGoOn;
};

class UIManagerTest : public WindowTest {
protected:
    UIManagerTest() {
        TestWindow::made = 0;
        Feature& feature = Feature::Create("Test");
        for (std::string_view path :
             {UINameConst::UIMsgBox, UINameConst::UINotice, UINameConst::UIPopupWelcome, UINameConst::UICurrencyGroup})
            feature.Window<TestWindow>(path);
        feature.Window<ShowWindow>(UINameConst::UIWaiting);
    }
    TestWindow* Open(std::string_view path, int value = 0) { return UIManager::OpenAt<TestWindow>(path, value); }
    static int Order(UIWindow* window) { return window->GetCanvas()->Order(); }
    static bool TakesPresses(const UIWindow* window) {
        const auto* buttons = window->GetNode().Get<CanvasGroup>();
        return !buttons || buttons->IsInteractable();
    }
};

TEST_F(UIManagerTest, LayersComeBeforeTheOrderOfOpening) {
    TestWindow* box = Open(UINameConst::UIMsgBox);
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    ASSERT_TRUE(box && welcome);
    EXPECT_EQ(Order(box), 5);
    EXPECT_EQ(Order(welcome), 15);
    Open(UINameConst::UIMsgBox, 3);
    EXPECT_EQ(Order(box), 15);
    EXPECT_EQ(Order(welcome), 5);
    TestWindow* currency = Open(UINameConst::UICurrencyGroup);
    EXPECT_EQ(Order(currency), 5);
    EXPECT_THAT(box->opened, testing::ElementsAre(0, 3));
    EXPECT_EQ(TestWindow::made, 3);

    box->GetCanvas()->SetOrder(1000);
    Open(UINameConst::UINotice);
    EXPECT_EQ(Order(box), 1000);
    EXPECT_EQ(ui.GetTopWindow()->WindowName(), UINameConst::UINotice);
}

TEST_F(UIManagerTest, HiddenWindowsStayAndDestroyedOnesAreMadeAnew) {
    TestWindow* box = Open(UINameConst::UIMsgBox);
    EXPECT_TRUE(ui.CloseWindow(UINameConst::UIMsgBox));
    EXPECT_FALSE(ui.GetOpenedWindowByPath(UINameConst::UIMsgBox));
    EXPECT_EQ(Open(UINameConst::UIMsgBox), box);
    Ref<UIWindow> old = box;
    ui.CloseWindow(UINameConst::UIMsgBox, CloseMode::Destroy);
    Frame();
    EXPECT_FALSE(old);
    EXPECT_TRUE(Open(UINameConst::UIMsgBox));
    EXPECT_EQ(TestWindow::made, 2);
    EXPECT_FALSE(ui.CloseWindow("Nobody/Knows"));
}

TEST_F(UIManagerTest, WindowsOfTheStackCloseDownToTheOneThatIsOpenedAgain) {
    for (std::string_view path : {UINameConst::UIMsgBox, UINameConst::UINotice, UINameConst::UIPopupWelcome})
        ASSERT_TRUE(ui.OpenUnregisteredWindow(path));
    ui.OpenUnregisteredWindow(UINameConst::UINotice);
    EXPECT_FALSE(ui.GetWindowByPath(UINameConst::UIPopupWelcome));
    const auto* first = ui.GetOpenedWindowByPath<TestWindow>(UINameConst::UIMsgBox);
    ASSERT_TRUE(first && ui.GetOpenedWindowByPath(UINameConst::UINotice));
    ui.CloseWindow(UINameConst::UINotice);
    EXPECT_EQ(first->reloaded, 1);
}

TEST_F(UIManagerTest, AWindowThatOpensWhileAllCloseGoesToo) {
    Open(UINameConst::UIMsgBox)->opensNext = true;
    ui.CloseAllWindows();
    Frame();
    EXPECT_EQ(TestWindow::made, 2);
    EXPECT_TRUE(root.GetInChildren<TestWindow>(true).empty());
}

// Between two pop-ups, a backdrop that is dark at once flashes.
TEST_F(UIManagerTest, ABackdropFadesInWithItsWindow) {
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    ASSERT_TRUE(welcome);
    Frame();
    auto alpha = [&] { return welcome->GetNode().Child(0)->Require<CanvasGroup>()->Alpha(); };
    EXPECT_LT(alpha(), 0.5f);
    Run(0.5);
    EXPECT_EQ(alpha(), 1);
}

// Quick taps for the board would hit the buttons of a window that opens over it.
TEST_F(UIManagerTest, AWindowTakesPressesAtOnceOnlyIfAButtonHasLedToIt) {
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    EXPECT_FALSE(TakesPresses(welcome));
    Run(0.6);
    EXPECT_TRUE(TakesPresses(welcome));
    Open(UINameConst::UIPopupWelcome);
    EXPECT_TRUE(TakesPresses(welcome)) << "it was open already";

    TestWindow *called = nullptr, *next = nullptr;
    auto* button = Node::Create("Button", &welcome->GetNode())->Attach<Button>();
    button->clicked.Add(Unowned([&] { called = Open(UINameConst::UIMsgBox); }));
    PointerEvent press;
    button->OnClick(press);
    ASSERT_TRUE(called);
    EXPECT_TRUE(TakesPresses(called));
    auto* close = Node::Create("Close", &called->GetNode())->Attach<Button>();
    close->clicked.Add(Unowned([&] { called->AnimCloseWindow(Unowned([&] { next = Open(UINameConst::UINotice); })); }));
    close->OnClick(press);
    for (int frame = 0; frame < 60 && !next; ++frame) Frame();
    ASSERT_TRUE(next);
    EXPECT_TRUE(TakesPresses(next));
}

// It would be gone unread.
TEST_F(UIManagerTest, AWindowThatHasJustOpenedByItselfKeepsTheBackKeyAndAHintDoesNot) {
    Open(UINameConst::UIPopupWelcome);
    Run(0.6);
    TestWindow* box = Open(UINameConst::UIMsgBox);
    EXPECT_TRUE(ui.Back());
    EXPECT_TRUE(ui.GetOpenedWindowByPath(UINameConst::UIMsgBox));
    box->GetNode().Require<CanvasGroup>()->SetCatchesTouches(false);
    EXPECT_TRUE(ui.Back());
    EXPECT_TRUE(ui.GetOpenedWindowByPath(UINameConst::UIMsgBox));
    EXPECT_FALSE(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome));
}

TEST_F(UIManagerTest, TheKeyThatClosesAWindowDoesNotCloseWhatFollowsToo) {
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    welcome->follow = Unowned([&] { Open(UINameConst::UINotice); });
    Run(0.6);
    for (int press = 0; press < 2; ++press) {
        Input::FeedBack();
        Run(0.2);
        EXPECT_FALSE(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome));
        EXPECT_TRUE(ui.GetOpenedWindowByPath(UINameConst::UINotice)) << "nobody can have read it";
    }
}

TEST_F(UIManagerTest, AWindowThatOpensByItselfRestsWhileQuickTapsGoOnAlsoIgnoredOnes) {
    const TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    const InputLock lock(nullptr, "a prize flies");
    for (int tap = 0; tap < 5; ++tap) {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) Input::Feed(0, phase, {384, 683});
        Frame();
        EXPECT_FALSE(TakesPresses(welcome)) << "tap " << tap;
        Run(0.2);
    }
    Run(0.1);
    EXPECT_TRUE(TakesPresses(welcome));
}

// Whoever taps too early need not wait for the button when the show is over.
TEST_F(UIManagerTest, TheFirstPressAfterAShowGoesOnAndNoOther) {
    auto* show = UIManager::OpenAt<ShowWindow>(UINameConst::UIWaiting);
    ASSERT_TRUE(show);
    auto* button = Node::Create("Next", &show->GetNode())->Attach<Button>();
    button->GetNode().Attach<ShieldButtonOnClick>();
    int steps = 0;
    show->BindGoOn("Next", [&] { ++steps; });
    Run(0.6);
    PointerEvent press;
    button->OnClick(press);
    EXPECT_EQ(steps, 0);
    show->canGoOn = true;
    for (int i = 0; i < 2; ++i) button->OnClick(press);
    EXPECT_EQ(steps, 1);
    show->canGoOn = true;
    for (int i = 0; i < 2; ++i) show->OnBack();
    EXPECT_EQ(steps, 2);
    EXPECT_TRUE(show->IsWindowOpened());
}

TEST_F(UIManagerTest, AWindowThatClosesBeforeItHasTakenAPressTakesNone) {
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    ASSERT_TRUE(welcome);
    Run(0.45);
    welcome->AnimCloseWindow();
    Run(0.1);
    ASSERT_TRUE(welcome->IsClosing());
    EXPECT_FALSE(welcome->GetNode().Get<CanvasGroup>()->IsInteractable());
}

TEST_F(UIManagerTest, ABackdropClosesOnlyAfterHalfASecond) {
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    ASSERT_TRUE(welcome);
    EXPECT_TRUE(ui.HavePopUpWindow());
    EXPECT_EQ(welcome->GetNode().Child(0)->Name(), "UIMask (Copy)");
    auto tapBeside = [] {
        Input::Feed(0, TouchPhase::Began, {5, 5});
        Frame();
        Input::Feed(0, TouchPhase::Ended, {5, 5});
        Frame();
        Frame();
    };
    Frame();
    tapBeside();
    EXPECT_TRUE(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome));
    EXPECT_EQ(welcome->tapsBeside, 0);  // windows may answer it in their own way
    Frame(1.5);
    tapBeside();
    EXPECT_FALSE(ui.GetWindowByPath(UINameConst::UIPopupWelcome));
    EXPECT_FALSE(ui.HavePopUpWindow());
}

TEST_F(UIManagerTest, WhatAWindowLeadsToFollowsOnceOnEachWayOut) {
    using Way = void (*)(UIWindow&);
    const Way cross = [](UIWindow& window) { window.OnCloseClicked(); };
    const Way back = [](UIWindow& window) { window.PressBack(); };
    const Way beside = [](UIWindow& window) { window.ClickUIMask(); };
    for (Way first : {cross, back, beside})
        for (Way second : {cross, back, beside}) {
            int followed = 0;
            Ref<TestWindow> welcome = Open(UINameConst::UIPopupWelcome);
            ASSERT_TRUE(welcome);
            welcome->follow = Unowned([&] { ++followed; });
            Frame();
            Frame(1);
            first(*welcome);
            if (ui.GetWindowByPath(UINameConst::UIPopupWelcome)) second(*welcome);
            for (int i = 0; i < 4; ++i) Frame(0.5);
            EXPECT_FALSE(ui.GetWindowByPath(UINameConst::UIPopupWelcome));
            EXPECT_EQ(followed, 1);
        }
}

TEST_F(UIManagerTest, AButtonDoesNothingMoreWhileItsWindowCloses) {
    const auto press = [] {
        for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {
            Input::Feed(0, phase, {384, 683});
            Frame();
        }
    };
    int paid = 0;
    for (int opening = 1; opening <= 2; ++opening) {
        TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
        ASSERT_TRUE(welcome);
        Node& price = *Node::Create("Price", &welcome->GetNode());
        price.SetSize({400, 400});
        price.Attach<Image>();
        price.Attach<Button>()->clicked.Add({welcome, [&] {
                                                 ++paid;
                                                 welcome->AnimCloseWindow({}, CloseMode::Hide);
                                             }});
        Run(0.6);
        press();
        press();
        EXPECT_TRUE(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome)) << "It still closes.";
        EXPECT_EQ(paid, opening);
        for (int i = 0; i < 4; ++i) Frame(0.5);
        EXPECT_FALSE(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome));
    }
}

TEST_F(UIManagerTest, AWindowThatIsOpenedWhileItClosesClosesFirst) {
    int followed = 0;
    TestWindow* welcome = Open(UINameConst::UIPopupWelcome);
    ASSERT_TRUE(welcome);
    Frame();
    welcome->AnimCloseWindow(Unowned([&] { ++followed; }));
    TestWindow* next = Open(UINameConst::UIPopupWelcome, 2);
    EXPECT_EQ(followed, 1);
    for (int i = 0; i < 4; ++i) Frame(0.5);
    ASSERT_EQ(ui.GetOpenedWindowByPath(UINameConst::UIPopupWelcome), next);
    EXPECT_THAT(next->opened, testing::ElementsAre(2));
}

TEST_F(UIManagerTest, WhatCannotBeOpenedSaysWhy) {
    EXPECT_FALSE(ui.OpenWindow("Home/UIMainGroup"));
    EXPECT_FALSE(ui.OpenWindow(UINameConst::UIPopupSet)) << "without a class";
    EXPECT_EQ(ui.GetWindowsCount(), 0);
    EXPECT_GE(Errors(), 2u);
}

}
