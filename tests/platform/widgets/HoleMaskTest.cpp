#include "platform/widgets/HoleMask.h"

#include "platform/SceneTest.h"
#include "platform/draw/Pictures.h"

using namespace Platform;

using HoleMaskTest = SceneTest;

TEST_F(HoleMaskTest, EverythingButTheRoundedHoleIsDimmedOnce) {
    Node* node = Node::Create("mask", &root);
    node->SetPivot({0, 0});
    node->SetSize({100, 100});
    auto* mask = node->Attach<HoleMask>();
    mask->SetColor({1, 1, 1, 0.5f});
    SoftwareScreen screen(100, 100);
    struct Case {
        const char* name;
        HoleMask::Hole hole;
        std::vector<Vec2> clear, dim;
    };
    for (const Case& c : std::vector<Case>{
             {"none", {}, {}, {{50, 50}, {0, 0}, {99, 99}}},
             {"round",
              {{50, 50}, {40, 40}, 20},
              {{50, 50}, {31, 50}, {50, 68}},
              {{31, 31}, {25, 50}, {2, 2}, {97, 50}, {50, 97}}},
             {"square", {{50, 50}, {40, 40}, 0}, {{33, 33}, {66, 66}}, {{25, 25}, {75, 50}}},
             {"over the edge", {{0, 50}, {40, 40}, 5}, {{1, 50}, {18, 50}}, {{30, 50}, {1, 20}, {1, 80}}},
             {"outside", {{200, 50}, {40, 40}, 5}, {}, {{50, 50}, {98, 50}, {98, 2}}},
         }) {
        SCOPED_TRACE(c.name);
        mask->SetHole(c.hole);
        DrawList list;
        mask->Draw(list);
        screen.Clear();
        screen.Draw(list);
        auto lightAt = [&](Vec2 at) { return int(screen.PixelAt(int(at.x), 99 - int(at.y)) & 255); };
        for (Vec2 at : c.clear) EXPECT_EQ(lightAt(at), 0) << at.x << " " << at.y;
        for (Vec2 at : c.dim) EXPECT_NEAR(lightAt(at), 128, 1) << at.x << " " << at.y;
    }
}
