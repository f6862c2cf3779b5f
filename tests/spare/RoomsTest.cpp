#include "decoration/room/ui/bubbles/BubbleFDG.h"
#include "platform/SceneTest.h"
#include "platform/data/Json.h"
#include "spare/rooms/BubbleLabelInfo.h"
#include "spare/rooms/RoomNodeConfig.h"
#include "spare/rooms/UIBubbleIcon.h"

using namespace Game;

TEST_F(SceneTest, APinnedBubblePushesButIsNeverReported) {
    struct Loose final : IFDGNode {
        int Id() const override { return 2; }
        float Size() const override { return 100; }
        bool IsPin() const override { return false; }
        Vec2 GetPosition() const override { return {60, 0}; }
    } loose;
    UIBubbleIcon pinned(1, *Node::Create("Pinned", &Node::Root()));
    std::map<int, Vec2> reported;
    BubbleFDG().StartSimulatePos({&pinned, &loose}, Unowned([&](int id, Vec2 position) { reported[id] = position; }));
    ASSERT_EQ(reported.size(), 1u);
    EXPECT_NEAR(reported[2].x, 101, 2);
    EXPECT_EQ(reported[2].y, 0);
}

TEST_F(SceneTest, APanelsButtonLiesTowardsTheMiddle) {
    Node *area = Node::Create("Area", &Node::Root()), *panel = Node::Create("Panel", area);
    const struct {
        Vec2 at, button;
        float angle, arrow;
    } cases[] = {{{-10, 10}, {200, -200}, 45, -45},
                 {{10, 10}, {-200, -200}, 315, 45},
                 {{-10, -10}, {200, 200}, 135, -135},
                 {{0, 0}, {-200, 200}, 225, 135}};
    for (const auto& c : cases) {
        panel->SetLocalPosition(c.at);
        BubbleLabelInfo info(*panel, *area);
        EXPECT_EQ(info.DragOrgPos.XY(), c.button);
        EXPECT_NEAR(info.Angle, c.angle, 0.01);
        EXPECT_EQ(info.Angle45, c.arrow);
    }
}

TEST(RoomNodeConfigTest, ReadsItsOffsetsByName) {
    RoomNodeConfig node;
    ASSERT_TRUE(ReadJson(R"({"id": 7, "items": [{"offsets": {"8_1": {"offsetY": 3}}}]})", node));
    EXPECT_EQ(node.items.front().offsets.Find("8_1")->offsetY, 3);
}
