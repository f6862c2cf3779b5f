#include "decoration/world/figures/IsometricObject.h"
#include "decoration/world/figures/PathMap.h"
#include "decoration/world/figures/PathMapConfigManager.h"
#include "decoration/world/figures/PathMoveLogic.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

class PathsTest : public SceneTest {
protected:
    static Node* Marker(Vec2 position) {
        Node* node = Node::Create("boat", &Node::Root());
        node->SetPosition(position);
        return node;
    }
    static PathSegment Segment(Node* cp1 = nullptr, Node* cp2 = nullptr) {
        return {Marker({0, 0})->Attach<PathPoint>(), Marker({8, 0})->Attach<PathPoint>(), cp1, cp2};
    }
};

}

TEST_F(PathsTest, SegmentsAreLinesOrCurvesInBothDirections) {
    struct {
        PathSegment segment;
        float length;
        Vec2 atQuarter;
    } cases[] = {{Segment(), 8, {2, 0}},
                 {Segment(Marker({4, 3})), 10, {2, 1.125f}},
                 {Segment(nullptr, Marker({4, 3})), 10, {2, 1.125f}},
                 {Segment(Marker({0, 4}), Marker({8, 4})), 16, {1.25f, 2.25f}}};
    for (auto& [segment, length, atQuarter] : cases) {
        EXPECT_FLOAT_EQ(segment.Distance(), length);
        EXPECT_EQ(PathMap::GetBezierPoint(&segment, 0.25f, /*reverseDirection=*/false), atQuarter);
        EXPECT_EQ(PathMap::GetBezierPoint(&segment, 0.75f, /*reverseDirection=*/true), atQuarter);
    }

    float percent = 0;
    Vec2 at = PathMap::GetBezierPointWithDistance(&cases[0].segment, {}, percent, 2, /*reverseDirection=*/false);
    EXPECT_NEAR(at.x, 2, 0.011f);
    at = PathMap::GetBezierPointWithDistance(&cases[0].segment, at, percent, 50, /*reverseDirection=*/false);
    EXPECT_EQ(at, (Vec2{8, 0}));
    EXPECT_NEAR(percent, 1, 0.002f);
}

TEST_F(PathsTest, ARecordedPathIsReplayedOnePointAFrame) {
    PathMapConfigManager::Instance().Read(R"({"_pathInfos": [{"_pathId": "boat", "_segmentLists": [
        {"_waitTime": 0.25, "_points": [{"_x": 1, "_z": 7}, {"_x": 2}]},
        {},
        {"_autoRotation": true, "_points": [{"_x": 3, "_angle": 40}]}]}]})");
    Node* boat = Marker({});
    boat->Attach<PathMoveLogic>();
    for (float x : {1, 1, 1, 2, 3, 3, 3, 1}) {
        Frame(0.1);
        EXPECT_EQ(boat->Position(), Vec3(x, 0, 7));
        EXPECT_FLOAT_EQ(boat->LocalAngle(), x == 3 ? 40 : 0);
    }
}

TEST_F(PathsTest, DepthFollowsTheFootAndTheFloor) {
    auto* mover = Marker({})->Attach<IsometricMoving>();
    mover->spriteLowerBound = 1;
    mover->SetPosition({2, 3});
    EXPECT_NEAR(mover->GetNode().WorldZ(), 1.1547f, 1e-4f);
    mover->floorHeight = 1;
    Frame();
    EXPECT_NEAR(mover->GetNode().WorldZ(), 1.73205f, 1e-4f);
}
