#include "common/view/FitInScreen.h"
#include "common/view/ScrollTo.h"
#include "platform/SceneTest.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/ScrollView.h"

using namespace Game;

namespace {

class ViewPlacesTest : public SceneTest {
protected:
    ViewPlacesTest() {
        Screen::SetSize(768, 1024);
        screen->Attach<ScreenCanvas>();
    }
    static Node* Make(const char* name, Node* parent, Vec2 size, Vec2 place = {}) {
        Node* node = Node::Create(name, parent);
        node->SetSizeDelta(size);
        node->SetAnchoredPosition(place);
        return node;
    }
    Node* screen = Node::Create("screen", &root);
};

TEST_F(ViewPlacesTest, ListsScrollToWhatMatters) {
    Node* view = Make("view", screen, {300, 300});
    Node* content = Make("content", view, {300, 1300});
    auto* scroll = view->Attach<ScrollView>();
    scroll->settings.horizontal = false;
    scroll->SetContent(content);
    scroll->SetPosition({0, 1});
    Node* row = Make("row", content, {300, 100}, {200, -100});
    int calls = 0;
    auto run = [&](Node* target, CommonUtils::MoveTargetType point, float skip = 0) {
        CommonUtils::ScrollViewMoveTarget(*scroll, *target, *view, Unowned([&] { ++calls; }), 0.3f, skip, point, point);
        int atOnce = calls;
        for (int i = 0; i < 30; ++i) Frame();
        return atOnce;
    };
    EXPECT_EQ(run(row, CommonUtils::MoveTargetType::Middle), 0);
    EXPECT_NEAR(view->ToLocal(row->Position()).y, 0, 0.5f);
    EXPECT_EQ(run(row, CommonUtils::MoveTargetType::Top), 1);
    EXPECT_NEAR(view->ToLocal(row->Position()).y, 100, 0.5f);
    EXPECT_EQ(run(row, CommonUtils::MoveTargetType::Middle, 100), 3);  // near enough
    EXPECT_NEAR(view->ToLocal(row->Position()).y, 100, 0.5f);
    EXPECT_EQ(run(Make("last", content, {300, 100}, {0, -600}), CommonUtils::MoveTargetType::Top), 3);
    EXPECT_NEAR(scroll->VerticalPosition(), 0, 0.001f);
}

TEST_F(ViewPlacesTest, BubblesStayOnTheScreen) {
    Node* inside = Make("inside", screen, {200, 100}, {100, 100});
    EXPECT_EQ(XUtility::SetWidgetRectInScreen(inside).x, 0);
    Node* outside = Make("outside", screen, {200, 100}, {350, -500});
    Vec3 move = XUtility::SetWidgetRectInScreen(outside);
    EXPECT_NEAR(move.x, -0.66f, 0.001f);
    EXPECT_NEAR(move.y, 0.38f, 0.001f);
    EXPECT_NEAR(outside->AnchoredPosition().x, 284, 0.01f);
    Node* wide = Make("wide", screen, {1536, 100}, {500, 0});
    XUtility::SetWidgetRectInScreen(wide);
    EXPECT_NEAR(wide->LocalScale().x, 0.5f, 0.001f);
    EXPECT_NEAR(wide->AnchoredPosition().x, 0, 0.01f);
}

}
