#include <numeric>
#include "common/view/FitInScreen.h"
#include "common/view/ScrollTo.h"

#include "platform/SceneTest.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/LayoutGroup.h"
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

TEST_F(ViewPlacesTest, SidewaysListsCentreATarget) {
    Node* view = Make("view", screen, {300, 100});
    Node* content = Make("content", view, {1300, 100});
    auto* scroll = view->Attach<ScrollView>();
    scroll->SetContent(content);
    Node* step = Make("step", content, {100, 100}, {200, 0});
    CommonUtils::HorizontallyAlign(*scroll, *step, 1);
    EXPECT_NEAR(view->ToLocal(step->Position()).x, -50, 0.5f);
    EXPECT_EQ(
        CommonUtils::CalculateHorizontalNormalizedPosition(*scroll, *Make("first", content, {100, 100}, {-600, 0})), 0);
}

TEST_F(ViewPlacesTest, GridsScrollToTheRowOfAVisibleCell) {
    Node* view = Make("view", screen, {400, 300});
    Node* content = Make("content", view, {400, 1090});
    content->SetAnchors({0.5f, 1}, {0.5f, 1});
    content->SetPivot({0.5f, 1});
    content->Attach<GridLayout>()->SetRules({.spacing = {0, 10}});
    auto* scroll = view->Attach<ScrollView>();
    scroll->SetContent(content);
    std::vector<int> cells(80);
    std::iota(cells.begin(), cells.end(), 0);
    auto isEven = [](int cell) { return cell % 2 == 0; };
    for (auto [target, y] : {std::pair(16, 220.f), {17, 220.f}, {78, 770.f}}) {
        CommonUtils::ScrollVertically2Cell(cells, target, isEven, std::equal_to(), *scroll,
                                           {.colsPerRow = 4, .viewportHeight = 300});
        EXPECT_EQ(scroll->ContentPosition().y, y) << target;
    }
}

TEST_F(ViewPlacesTest, BubblesStayOnTheScreen) {
    Node* inside = Make("inside", screen, {200, 100}, {100, 100});
    EXPECT_EQ(XUtility::SetUIRectInScreen(inside).x, 0);
    Node* outside = Make("outside", screen, {200, 100}, {350, -500});
    Vec3 move = XUtility::SetUIRectInScreen(outside);
    EXPECT_NEAR(move.x, -0.66f, 0.001f);
    EXPECT_NEAR(move.y, 0.38f, 0.001f);
    EXPECT_NEAR(outside->AnchoredPosition().x, 284, 0.01f);
    Node* wide = Make("wide", screen, {1536, 100}, {500, 0});
    XUtility::SetUIRectInScreen(wide);
    EXPECT_NEAR(wide->LocalScale().x, 0.5f, 0.001f);
    EXPECT_NEAR(wide->AnchoredPosition().x, 0, 0.01f);
}

}
