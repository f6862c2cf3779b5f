// What is drawn, in which order, how dim, and clipped to what.
#include "platform/scene/Stage.h"

#include "platform/SceneTest.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/RectMask.h"
#include "platform/scene/Screen.h"

using namespace Platform;

namespace {

std::string drawn;  // names in the order of drawing

class Patch : public Drawable {
public:
    Patch() { catchesTouches = true; }
    void Draw(DrawList& list) override {
        // Noted before the possible throw, so a patch that fails still appears in the order.
        drawn += GetNode().Name();
        if (breaks) throw std::runtime_error("no picture");
        list.AddRect(GetNode().LocalRect(), color);
    }
    bool breaks = false;
};

class StageTest : public SceneTest {
protected:
    StageTest() { sheet->Attach<ScreenCanvas>(); }
    // By default a node lies in the middle of its parent at 100 by 100, so nested ones overlap and
    // a point at the screen's middle hits them all.
    Node* Add(const char* name, Node* parent, Vec2 at = {}, Vec2 size = {100, 100}) {
        Node* node = Node::Create(name, parent);
        node->SetAnchoredPosition(at);
        node->SetSizeDelta(size);
        node->Attach<Patch>();
        return node;
    }
    static std::string Draw() {
        // Cleared first, so the result holds this frame's calls alone. It is empty both when
        // nothing is visible and when the last picture is reused.
        drawn.clear();
        Frame();
        return drawn;
    }
    // Names of what catches a touch there, topmost first.
    static std::string Under(Vec2 point) {
        std::string names;
        auto all = Stage::All();
        // The stage lists what is shown in drawing order, so going backwards meets the topmost
        // first.
        for (auto shown = all.rbegin(); shown != all.rend(); ++shown)
            if (shown->catchesTouches && shown->Covers(point)) names += shown->drawable->GetNode().Name();
        return names;
    }
    Node* sheet = Node::Create("sheet", &root);
};

}

TEST_F(StageTest, CanvasesDrawByOrderThenTree) {
    Node *a = Add("a", sheet), *b = Add("b", a), *c = Add("c", sheet);
    Add("d", b);
    // Within a canvas a parent comes before its children, and a child's whole branch before the
    // next sibling.
    EXPECT_EQ(Draw(), "abdc");
    // A canvas of its own takes the whole branch along, so d moves with b.
    b->Attach<Canvas>()->SetOrder(2);
    EXPECT_EQ(Draw(), "acbd");
    c->Attach<Canvas>()->SetOrder(2);
    // Equal orders fall back to the order of the tree, where b's branch comes before c.
    EXPECT_EQ(Draw(), "abdc");
    b->Get<Canvas>()->SetOrder(-1);
    // An order below the sheet's puts the branch behind everything on it.
    EXPECT_EQ(Draw(), "bdac");
    b->Get<Patch>()->SetWorldOrder(0, 1);  // stays one above its canvas
    EXPECT_EQ(Draw(), "dabc");
    b->Get<Patch>()->SetWorldOrder(0, 0);
    b->Get<Canvas>()->RemoveNow();
    EXPECT_EQ(Draw(), "abdc");
    a->SetLastSibling();
    // Remove takes effect at the end of the frame, so the next picture still has c's canvas on top
    // and the one after it does not.
    c->Get<Canvas>()->Remove();
    Draw();
    EXPECT_EQ(Draw(), "cabd");  // the canvas went at the end of the last frame
    EXPECT_EQ(Draw(), "");      // nothing changed, so the last picture stands
    EXPECT_EQ(Under({384, 683}), "dbac");
}

TEST_F(StageTest, GroupsDimAndLetTouchesThrough) {
    Node *a = Add("a", sheet), *b = Add("b", a), *c = Add("c", b);
    a->Attach<CanvasGroup>()->SetAlpha(0.5f);
    auto* inner = b->Attach<CanvasGroup>();
    inner->SetAlpha(0.5f);
    inner->SetCatchesTouches(false);
    inner->SetInteractable(false);
    Frame();
    // The top byte of a colour is its alpha. Nested groups multiply: 255 * 0.5 rounds to 128 for
    // a, and 255 * 0.25 to 64 for c.
    EXPECT_EQ(App::LastFrame().Vertices()[0].color >> 24, 128u);
    EXPECT_EQ(App::LastFrame().Vertices().back().color >> 24, 64u);
    // The group on b lets touches through for itself and all below it, which leaves a.
    EXPECT_EQ(Under({384, 683}), "a");
    EXPECT_TRUE(CanvasGroup::AllowsUse(*a) && !CanvasGroup::AllowsUse(*c));
    inner->SetEnabled(false);
    // Switching the group off counts at once for touches, with no frame in between.
    EXPECT_EQ(Under({384, 683}), "cba");
    EXPECT_TRUE(CanvasGroup::AllowsUse(*c));
    a->Get<CanvasGroup>()->SetAlpha(0);
    EXPECT_EQ(Draw(), "");
    // An alpha of 0 stops the drawing but not the catching of touches.
    EXPECT_EQ(Under({384, 683}), "cba");
}

TEST_F(StageTest, MasksCutWhatIsSeenAndHit) {
    Node *view = Add("v", sheet, {0, 0}, {200, 100}), *row = Add("r", view, {100, 0}, {100, 300});
    view->Attach<RectMask>();
    Node* inner = Add("i", row, {0, 50}, {100, 100});
    inner->Attach<RectMask>();
    Add("x", inner, {0, 0}, {400, 400});
    Frame();
    // The screen's middle is (384, 683), one pixel a unit.
    ASSERT_EQ(App::LastFrame().Calls().size(), 2u);
    // The view is 200 by 100 around the middle: 384 - 100 = 284 and 683 - 50 = 633.
    EXPECT_EQ(App::LastFrame().Calls()[0].clip, (Rect{284, 633, 200, 100}));
    // The inner mask covers 434 to 534 across and 683 to 783 up. What it shares with the outer one
    // ends at 484 and 733, leaving 50 by 50.
    EXPECT_EQ(App::LastFrame().Calls()[1].clip, (Rect{434, 683, 50, 50}));
    // The first point lies in both masks, the second just below the inner one, and the third right
    // of the outer one, though still inside the row.
    EXPECT_EQ(Under({440, 690}), "xirv");
    EXPECT_EQ(Under({440, 680}), "rv");
    EXPECT_EQ(Under({490, 690}), "");
    // The row now lies wholly outside the view. It is still asked to draw, but the inner mask's
    // share of the view is empty, so i and x are skipped.
    row->SetAnchoredPosition({500, 0});
    EXPECT_EQ(Draw(), "vr");  // the inner view has nothing left to show
    view->SetAnchoredPosition({2000, 0});
    Frame();
    EXPECT_TRUE(App::LastFrame().Vertices().empty());
}

TEST_F(StageTest, WorldIsDrawnBeforeTheInterfaceByLayerOrderAndDepth) {
    Add("s", sheet);
    for (const char* name : {"a", "b", "c", "d"}) Add(name, &root, {}, {1, 1});
    EXPECT_EQ(Draw(), "s");  // no camera looks at the world
    auto* eye = Node::Create("eye", &root)->Attach<Camera>();
    eye->SetRole(Camera::Role::Main);
    root.Find("a")->Get<Patch>()->SetWorldOrder(1, 0);
    root.Find("b")->Get<Patch>()->SetWorldOrder(0, 1);
    root.Find("d")->SetLocalPosition({0, 0, 5});
    // The layer decides first, then the order in it, then depth with the farthest first: d lies
    // behind c, b has order 1, and a is on layer 1. The interface comes after the whole world.
    EXPECT_EQ(Draw(), "dcbas");
    eye->SetEnabled(false);
    EXPECT_EQ(Draw(), "s");
}

TEST_F(StageTest, CamerasMoveZoomAndReplaceEachOther) {
    Node* node = Node::Create("eye", &root);
    auto* eye = node->Attach<Camera>();
    eye->SetRole(Camera::Role::World);
    // This is half the height seen, so the 1366 pixels show 10 units, from y 15 to y 25 around the
    // camera.
    eye->SetOrthographicSize(5);
    node->SetPosition({10, 20, -10});
    ExpectNear(WorldToScreen({10, 20}, eye), (Vec2{384, 683}));
    ExpectNear(WorldToScreen({10, 25}, eye), (Vec2{384, 1366}));
    // The result lies on the plane z = 0, not at the camera's depth of -10.
    ExpectNear(ScreenToWorld({384, 0}, eye), (Vec3{10, 15, 0}));
    ExpectNear(ViewportToWorld({0.5f, 1}, eye), {10, 25, 0});
    ExpectNear(WorldToViewport({10, 15}, eye), {0.5f, 0});
    // The interface has its own view; its middle is the world's.
    ExpectNear(WorldToScreen({0, 0}), (Vec2{384, 683}));
    Node* box = Add("b", sheet, {100, 0}, {50, 50});
    // A hundred canvas units make one unit of the world.
    ExpectNear(box->Position(), (Vec3{1, 0, 0}));
    // The box has its middle at (484, 683) on the screen and reaches from 459 to 509 across, hence
    // the two points tested below.
    ExpectNear(ScreenToLocal({484, 690}, *box), (Vec2{0, 7}));
    EXPECT_TRUE(RectContainsScreenPoint(*box, {460, 660}));
    EXPECT_FALSE(RectContainsScreenPoint(*box, {510, 660}));

    EXPECT_EQ(Camera::World(), eye);
    auto* second = Node::Create("second", &root)->Attach<Camera>();
    second->SetRole(Camera::Role::World);
    // The last to take the role has it, and while that one is disabled an earlier one stands in.
    EXPECT_EQ(Camera::World(), second);
    second->SetEnabled(false);
    EXPECT_EQ(Camera::World(), eye);
    node->DestroyNow();
    // With eye gone the disabled camera is the one left in this role, and it is still returned.
    // Main is a separate role that no camera took.
    EXPECT_EQ(Camera::World(), second);
    EXPECT_EQ(Camera::Main(), nullptr);
}

TEST_F(StageTest, OneThatFailsToDrawHidesNoOther) {
    Add("a", sheet)->Get<Patch>()->breaks = true;
    Add("b", sheet);
    // The exception ends a's drawing with one logged error; b is drawn all the same.
    EXPECT_EQ(Draw(), "ab");
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(StageTest, TheScreenCanvasFollowsTheScreen) {
    Node* bar = Add("bar", sheet);
    bar->SetAnchors({0, 1}, {1, 1});
    bar->SetPivot({0.5f, 1});
    Screen::SetSize(1536, 2048);
    // The new size reaches the sheet at once, without a frame. At two pixels a unit, the bar's
    // pivot in the middle of the top edge lands at (768, 2048).
    EXPECT_EQ(sheet->Size(), (Vec2{768, 1024}));
    ExpectNear(WorldToScreen(bar->Position()), (Vec2{768, 2048}));
    Screen::SetSize(768, 1366);
}
