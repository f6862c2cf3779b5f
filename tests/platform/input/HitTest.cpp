// What lies below a point of the screen.
#include "platform/input/InputTest.h"
#include "platform/input/Pointer.h"
#include "platform/input/TouchShape.h"
#include "platform/scene/Camera.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/RectMask.h"

using namespace Platform;
using testing::ElementsAre;

namespace {

class HitTest : public InputTest {
protected:
    // Takes layout units from the middle of the screen and returns the names of the nodes hit,
    // front to back.
    static std::vector<std::string> NamesAt(Vec2 at) {
        std::vector<std::string> names;
        for (const Hit& hit : HitAll(ToScreen(at))) names.push_back(hit.node->Name());
        return names;
    }
};

}

TEST_F(HitTest, TheFrontmostComesFirst) {
    Node* window = Add("window", canvas, {-100, -100, 200, 200});
    Node* raised = Add("raised", window, {-100, -100, 200, 200});
    Add("label", window, {-100, -100, 200, 200});
    Add("later window", canvas, {-100, -100, 200, 200});
    // Later siblings lie before earlier ones, and children before their parent.
    EXPECT_THAT(NamesAt({0, 0}), ElementsAre("later window", "label", "raised", "window"));
    // A canvas with an order of its own leaves its place among the siblings: it now lies before
    // the later window too.
    raised->Attach<Canvas>()->SetOrder(5);
    EXPECT_THAT(NamesAt({0, 0}), ElementsAre("raised", "later window", "label", "window"));
    EXPECT_EQ(HitTop(ToScreen({50, 20})).point, Vec3(0.5f, 0.2f));
}

TEST_F(HitTest, WhatIsCutOffHiddenOrLetThroughIsNotHit) {
    // The filter is asked in screen pixels, so 384 is the middle of the screen and not of the
    // node.
    struct RightHalf : Component, TouchFilter {
        bool Catches(Vec2 at) const override { return at.x > 384; }
    };
    Add("back", canvas, {-300, -300, 600, 600});
    Node* view = Add("view", canvas, {-100, -100, 200, 200});
    Node* row = Add("row", view, {-100, -100, 200, 400});
    view->Attach<RectMask>();
    EXPECT_THAT(NamesAt({-50, 50}), ElementsAre("row", "view", "back"));
    // The row reaches up to 300, but the mask of its parent ends at 100.
    EXPECT_THAT(NamesAt({-50, 150}), ElementsAre("back")) << "beyond the mask";
    row->Attach<RightHalf>();
    // A filter speaks for its own node only; the view behind the row is still hit.
    EXPECT_THAT(NamesAt({-50, 50}), ElementsAre("view", "back"));
    EXPECT_THAT(NamesAt({50, 50}), ElementsAre("row", "view", "back"));
    // The group lets touches through for its node and for the children as well, so the row goes
    // too.
    view->Attach<CanvasGroup>()->SetCatchesTouches(false);
    EXPECT_THAT(NamesAt({50, 50}), ElementsAre("back"));
}

TEST_F(HitTest, TheWorldIsTouchedByShapeAndOnlyBesideAllWidgets) {
    Node* camera = Node::Create("Camera", &root);
    camera->Attach<Camera>()->SetRole(Camera::Role::Main);
    Node* pond = Node::Create("pond", &root);
    pond->Attach<TouchShape>()->corners = {{-1, -1}, {1, -1}, {0, 1}};
    EXPECT_THAT(NamesAt({0, 0}), ElementsAre("pond"));
    // A hundred pixels are one unit of the world here: at a height of 0.9 the triangle is only 0.1
    // wide, far from x = 0.9.
    EXPECT_THAT(NamesAt({90, 90}), ElementsAre()) << "in its rectangle, not in its shape";
    EXPECT_TRUE(pond->Get<TouchShape>()->Contains({0.5f, -0.5f}));
    Input::Feed(0, TouchPhase::Moved, ToScreen({0, 0}));
    Frame();
    EXPECT_FALSE(Input::IsOverWidget());
    Input::Feed(0, TouchPhase::Moved, {-10, 40});
    Frame();
    EXPECT_TRUE(Input::IsOverWidget()) << "the margin of a wide window is no part of the world";
    Input::Feed(0, TouchPhase::Moved, ToScreen({0, 0}));
    Frame();
    Add("button", canvas, {-20, -20, 40, 40});
    EXPECT_THAT(NamesAt({0, 0}), ElementsAre("button"));
    // No frame has run since the button was added, so the answer comes from the tree as it is when
    // asked.
    EXPECT_TRUE(Input::IsOverWidget());
}

// With only two of the four edges included, shapes laid side by side do not both claim a point on
// their common edge.
TEST(PolygonTest, LowerAndLeftEdgesBelongToAShape) {
    std::vector<Vec2> square{{0, 0}, {2, 0}, {2, 2}, {0, 2}};
    struct Case {
        Vec2 at;
        bool inside;
    };
    for (const Case& c :
         {Case{{1, 1}, true}, {{1, 0}, true}, {{0, 1}, true}, {{1, 2}, false}, {{2, 1}, false}, {{3, 1}, false}})
        EXPECT_EQ(IsInside(square, c.at), c.inside) << c.at.x << " " << c.at.y;
    // A shape without corners contains nothing.
    EXPECT_FALSE(IsInside({}, {0, 0}));
}
