/*
 * Checks how a node's rectangle, position, angle and scale follow from its own values and those of
 * the nodes above it. The fixture hangs a child below a parent of 200 by 100 under the root, and
 * the tests change one of the two and read the result back from the other side. Several go there
 * and back, setting what was just read, to show that both directions of a conversion agree.
 */
#include "platform/SceneTest.h"

using namespace Platform;

namespace {

class PlacementTest : public SceneTest {
protected:
    PlacementTest() { parent->SetSizeDelta({200, 100}); }
    // Declared before child, whose initializer uses it; members are initialized in the order of
    // declaration.
    Node* parent = Node::Create("parent", &root);
    Node* child = Node::Create("child", parent);
};

}

TEST_F(PlacementTest, RectanglesFollowTheirAnchors) {
    struct {
        // Given as lower anchor, upper anchor, pivot, anchored position and size delta. In the
        // third case the anchors span 200 by 100, the delta of -10 leaves 190 by 90, and the
        // pivot, the upper left corner, lies at (-100 + 5, 50 - 5), so the bottom is at 45 - 90 =
        // -45.
        RectPlacement place;
        Rect corners;  // in the parent's space, whose pivot is its middle
    } const cases[] = {
        {{{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {10, 0}, {20, 20}}, {0, -10, 20, 20}},
        {{{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {0, 0}}, {-100, -50, 200, 100}},
        {{{0, 0}, {1, 1}, {0, 1}, {5, -5}, {-10, -10}}, {-95, -45, 190, 90}},
        {{{0, 1}, {0, 1}, {0, 1}, {10, -20}, {30, 40}}, {-90, -10, 30, 40}},
        {{{0, 0}, {1, 0}, {0.5f, 0}, {0, 7}, {-20, 10}}, {-90, -43, 180, 10}},
    };
    for (const auto& [place, corners] : cases) {
        child->SetPlacement(place);
        Vec3 found[4];
        child->GetWorldCorners(found);
        // The corners run from the lower left to the upper left and on to the upper right.
        ExpectNear(found[0], {corners.x, corners.y});
        ExpectNear(found[1], {corners.x, corners.Top()});
        ExpectNear(found[2], {corners.Right(), corners.Top()});
        // Writing back the offsets, and then the local position, must leave the anchored position
        // where it was.
        child->SetOffsets(child->OffsetMin(), child->OffsetMax());
        ExpectNear(child->AnchoredPosition(), place.anchoredPosition);
        child->SetLocalPosition(child->LocalPosition());
        ExpectNear(child->AnchoredPosition(), place.anchoredPosition);
    }
}

TEST_F(PlacementTest, SizeAndInset) {
    child->SetAnchors({0, 0}, {1, 1});
    // With anchors at the parent's edges the size is stored as a difference: 50 - 200 = -150
    // across and 60 - 100 = -40 down. A parent 300 wide therefore gives 300 - 150 = 150.
    child->SetSize({50, 60});
    EXPECT_EQ(child->Size(), (Vec2{50, 60}));
    parent->SetSize({300, 100});
    EXPECT_EQ(child->Size(), (Vec2{150, 60}));
    child->SetInset(Node::Edge::Right, 10, 40);
    child->SetInset(Node::Edge::Bottom, 5, 20);
    EXPECT_EQ(child->Size(), (Vec2{40, 20}));
    // The local position is that of the pivot, here the middle: half the parent's width less the
    // inset of 10 and half of 40, and likewise up from the bottom.
    ExpectNear(child->LocalPosition(), {150 - 10 - 20, -50 + 5 + 10});
}

TEST_F(PlacementTest, WorldPlacementFollowsEveryChangeAbove) {
    child->SetLocalPosition({10, 0, 2});
    ExpectNear(child->Position(), {10, 0, 2});
    parent->SetLocalAngle(90);
    parent->SetLocalScale({2, 2, 3});
    parent->SetLocalPosition({1, 1, 1});
    // Scale comes first, then the turn, then the shift: (10, 0, 2) becomes (20, 0, 6), then (0,
    // 20, 6), then (1, 21, 7).
    ExpectNear(child->Position(), {1, 21, 7});
    EXPECT_NEAR(child->WorldAngle(), 90, 1e-3);
    child->SetPosition({5, 5, 4});
    ExpectNear(child->Position(), {5, 5, 4});
    ExpectNear(child->ToLocal(child->ToWorld(Vec3{3, 4, 5})), {3, 4, 5});
    parent->SetLocalAngle(-30);
    // Angles are read back as a positive turn, so -30 comes out as 330.
    EXPECT_NEAR(parent->LocalAngle(), 330, 1e-3);
}

TEST_F(PlacementTest, ANewParentKeepsWhatIsAsked) {
    Node* other = Node::Create("other", &root);
    other->SetLocalPosition({100, 0});
    // Mirrored but equally large in x and y, so a turned child can keep its exact shape below it;
    // unequal factors would shear it.
    other->SetLocalScale({-2, 2, 1});
    other->SetLocalAngle(30);
    child->SetLocalPosition({7, 8});
    child->SetLocalAngle(20);
    Vec3 place = child->Position();
    Vec3 corner = child->ToWorld({5, 5});
    child->SetParent(other, Keep::World);
    ExpectNear(child->Position(), place);
    ExpectNear(child->ToWorld({5, 5}), corner);
    child->SetParent(parent);
    Vec3 local = child->LocalPosition();
    // Without Keep::World the local values stay and the node moves in the world.
    child->SetParent(other);
    ExpectNear(child->LocalPosition(), local);
}

TEST_F(PlacementTest, AFlatScaleLosesNothing) {
    parent->SetLocalScale({1, 1, 0});
    child->SetPosition({3, 4, 5});
    // A depth scale of 0 puts all below it at the parent's depth, so z is lost while x and y are
    // still met.
    ExpectNear(child->Position(), {3, 4, 0});
    parent->SetLocalScale(0);
    // No local position can reach this place under a scale of 0. The attempt must not store an
    // infinity or NaN, which would stay after the scale is restored.
    child->SetPosition({3, 4, 5});
    parent->SetLocalScale(1);
    EXPECT_TRUE(std::isfinite(child->Position().x));
}

TEST_F(PlacementTest, ATurnedCardGetsNarrowAndShowsItsBack) {
    child->SetLocalAngles({0, 60, 0});
    // A turn of 60 degrees about the upright axis leaves 10 * cos 60 = 5 of the width; 180 degrees
    // mirrors it.
    ExpectNear(child->ToWorld({10, 10}), {5, 10});
    child->SetLocalAngles({0, 180, 0});
    ExpectNear(child->ToWorld({10, 10}), {-10, 10});
}

TEST_F(PlacementTest, SizeAndParentAreSignalled) {
    // Static because a local class cannot use the test's ordinary locals, and reset because
    // statics outlast a run of the test.
    static int resized, moved;
    resized = moved = 0;
    struct Watcher : Component {
        void OnRectChanged() override { ++resized; }
        void OnParentChanged() override { ++moved; }
    };
    child->SetAnchors({0, 0}, {1, 1});
    // Attached after the anchors are set, so that change is not counted. Of the three calls that
    // follow, one alters the child's size: the second repeats the same size and the third just
    // moves the parent.
    child->Attach<Watcher>();
    parent->SetSize({10, 10});
    parent->SetSize({10, 10});
    parent->SetLocalPosition({3, 3});
    EXPECT_EQ(resized, 1);
    parent->SetParent(Node::Create("new", &root));
    // The parent was moved, not the watcher's own node, so the signal reaches nodes further down.
    EXPECT_EQ(moved, 1);
}
