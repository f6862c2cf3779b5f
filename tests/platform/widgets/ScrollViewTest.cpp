#include "platform/widgets/ScrollView.h"

#include "platform/input/InputTest.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Button.h"

using namespace Platform;

namespace {

// A window of 200 x 300 with content of 200 x 1000, hung up at its top.
class ScrollViewTest : public InputTest {
protected:
    ScrollViewTest() {
        Node* window = Add("window", canvas, {-100, -150, 200, 300});
        view = window->Attach<ScrollView>();
        content = Node::Create("content", window);
        content->SetAnchors({0, 1}, {1, 1});
        content->SetPivot({0.5f, 1});
        content->SetSizeDelta({0, 1000});
        content->SetAnchoredPosition({});
        view->SetContent(content);
        view->settings.horizontal = false;
        view->moved.Add(Unowned([this](Vec2 to) { told.push_back(to.y); }));
        Frame();
        told.clear();
    }
    float Y() const { return content->AnchoredPosition().y; }
    void Wait(float seconds) {
        for (; seconds > 0; seconds -= 0.02f) Frame();
    }
    ScrollView* view;
    Node* content;
    std::vector<float> told;
};

}

TEST_F(ScrollViewTest, ContentFollowsTheFingerGlidesOnAndTells) {
    int clicks = 0;
    Add("row", content, {-100, -500, 200, 1000})->Attach<Button>()->clicked.Add(Unowned([&] { ++clicks; }));
    Press({0, 0});
    Move({0, 20});
    Move({0, 40});
    Move({9, 60});
    EXPECT_EQ(content->AnchoredPosition(), Vec2(0, 44)) << "along its open axis only, after the first 16";
    EXPECT_EQ(told.size(), 3u);
    EXPECT_GT(view->Velocity().y, 500);
    Release({3, 60});
    Wait(0.2f);
    EXPECT_GT(Y(), 120);
    Press({0, 0});
    float caught = Y();
    Wait(0.2f);
    EXPECT_EQ(Y(), caught) << "a press holds it";
    Release({0, 0});
    EXPECT_EQ(clicks, 0) << "nobody can have aimed at what flew by";
    Tap({0, 0});
    EXPECT_EQ(clicks, 1);
}

TEST_F(ScrollViewTest, ASecondFingerTakesTheListOver) {
    Input::SetMultiTouch(true);
    Press({0, 0}, 0);
    Move({0, 60}, 0);
    Press({0, -140}, 1);
    Move({0, -100}, 1);
    const float held = Y();
    Move({0, 70}, 0);
    EXPECT_EQ(Y(), held);
    Release({0, 70}, 0);
    Move({0, -90}, 1);
    EXPECT_NEAR(Y(), held + 10, 0.01f);
}

// A ranking that arrives late scrolls to the player's row.
TEST_F(ScrollViewTest, AFingerKeepsTheListWhileCodeScrollsIt) {
    for (bool isDraggedFirst : {false, true}) {
        SCOPED_TRACE(isDraggedFirst);
        view->SetVerticalPosition(1);
        if (!isDraggedFirst) Tween::Scroll(*view, {0, 0}, 0.3f), Wait(0.1f);
        Press({0, 0});
        Move({0, 20});
        if (isDraggedFirst) Tween::Scroll(*view, {0, 0}, 0.3f);
        const float held = Y();
        Wait(0.1f);
        Move({0, 30});
        EXPECT_NEAR(Y(), held + 10, 0.01f);
        view->settings.glides = false;
        Release({0, 30});
        Wait(0.4f);
        EXPECT_NEAR(Y(), held + 10, 0.01f) << "nor does it go on afterwards";
    }
}

TEST_F(ScrollViewTest, PositionsCountFromBelowAndCodeThatMovesItTellsToo) {
    EXPECT_EQ(view->VerticalPosition(), 1);
    view->SetVerticalPosition(0);
    EXPECT_EQ(Y(), 700);
    Frame();
    view->SetContentPosition({0, 350});
    Frame();
    Frame();
    EXPECT_EQ(told, (std::vector<float>{0, 0.5f}));
}

TEST_F(ScrollViewTest, EndsAreFirmElasticOrFree) {
    struct Case {
        ScrollView::Ends ends;
        float least, most, rest;
    };
    for (const Case& c : {Case{ScrollView::Ends::Clamped, 0, 0, 0},
                          {ScrollView::Ends::Elastic, -80, -30, 0},
                          {ScrollView::Ends::Free, -84, -84, -84}}) {
        SCOPED_TRACE(static_cast<int>(c.ends));
        view->settings.ends = c.ends;
        view->settings.glides = false;
        view->SetContentPosition({});
        Press({0, 0});
        Move({0, -100});
        EXPECT_GE(Y(), c.least - 0.01f);
        EXPECT_LE(Y(), c.most + 0.01f);
        Release({0, -100});
        Wait(1);
        EXPECT_NEAR(Y(), c.rest, 0.01f);
        // The same for code that puts it past its end.
        view->SetContentPosition({0, 800});
        Wait(1);
        EXPECT_NEAR(Y(), c.ends == ScrollView::Ends::Free ? 800 : 700, 0.01f);
    }
}

TEST_F(ScrollViewTest, SmallContentRestsAndDividesNothing) {
    content->SetSizeDelta({0, 200});
    EXPECT_EQ(view->VerticalPosition(), 1);
    view->SetVerticalPosition(0.3f);
    Press({0, 0});
    Move({0, 60});
    Release({0, 60});
    Input::FeedWheel({0, -2}, ToScreen({0, 0}));
    Wait(0.5f);
    EXPECT_EQ(Y(), 0);

    int taps = 0;
    auto* button = Add("button", content, {-50, -100, 100, 100})->Attach<Button>();
    button->clicked.Add(Unowned([&] { ++taps; }));
    button->GetNode().SetInset(Node::Edge::Top, 50, 100);
    for (float height : {200.f, 1000.f}) {
        content->SetSizeDelta({0, height});
        Press({0, 40});
        Move({0, 60});
        Release({0, 60});
        EXPECT_EQ(taps, 1) << "a slip ends a tap only when something scrolls";
    }
}

TEST_F(ScrollViewTest, TheWheelScrollsWhatIsBelowIt) {
    Input::FeedWheel({0, -1}, ToScreen({0, 0}));
    Frame();
    EXPECT_EQ(Y(), 80);
    Input::FeedWheel({0, -1}, ToScreen({300, 0}));
    Frame();
    EXPECT_EQ(Y(), 80);

    view->settings.horizontal = true, view->settings.vertical = false;
    content->SetSizeDelta({800, 1000});
    const float left = content->AnchoredPosition().x;
    for (Vec2 notches : {Vec2{1, 0}, Vec2{0, -1}}) Input::FeedWheel(notches, ToScreen({0, 0})), Frame();
    EXPECT_EQ(content->AnchoredPosition().x, left - 160) << "either wheel scrolls sideways";
}

TEST_F(ScrollViewTest, ADerivedViewSnapsToItsPagesWithTheLastMovement) {
    struct Pages : ScrollView {
        void OnEndDrag(PointerEvent& event) override {
            ScrollView::OnEndDrag(event);
            Stop();
            last = event.delta.y;
            SetContentPosition({0, last > 1 ? 300.f : 0.f});
        }
        float last = 0;
    };
    Node& window = view->GetNode();
    view->RemoveNow();
    auto* pages = window.Attach<Pages>();
    pages->SetContent(content);
    Press({0, 0});
    Move({0, 50});
    Release({0, 55});
    EXPECT_EQ(pages->last, 5);
    Wait(0.5f);
    EXPECT_EQ(Y(), 300);
}

TEST_F(ScrollViewTest, ItMayBeDestroyedOrEmptiedInAnyStep) {
    view->moved.Add(Unowned([this](Vec2) { content->DestroyNow(); }));
    Press({0, 0});
    Move({0, 50});
    Move({0, 100});
    Release({0, 100});
    EXPECT_EQ(view->Position(), Vec2());
    EXPECT_EQ(Errors(), 0u);
}
