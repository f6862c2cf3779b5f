#include "decoration/world/ShownWorldTest.h"
#include "decoration/world/streaming/DynamicMapManager.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/WorldSprite.h"
#include "platform/draw/software/SoftwareScreen.h"

using namespace Game;
using StreamingTest = ShownWorldTest;

TEST_F(StreamingTest, LooksGoThreeSecondsAfterTheCameraLeftAndFreeTheirPictures) {
    EnterWorld(1);
    const Vec2 gate{9, 7}, farCorner{28, 40};
    Ref<Node> view = Deco().FindItem(OakSignpost)->ViewNode();
    ASSERT_TRUE(view);
    std::weak_ptr<Texture> picture = view->GetInChildren<WorldSprite>()[0]->GetSprite()->texture;

    Look(farCorner);
    Run(2.5);
    Look(gate);
    Run(4);
    EXPECT_TRUE(view) << "a short trip keeps the view";
    Look(farCorner);
    Run(4);
    EXPECT_FALSE(view);
    EXPECT_TRUE(picture.expired());
    Look(gate);
    Run(0.1);
    EXPECT_TRUE(Shows(OakSignpost));
}

TEST_F(StreamingTest, NoPlaceOnScreenIsMissingHoweverTheCameraWanders) {
    EnterWorld(50);
    Screen::SetSize(768, 1024);
    Random dice(5);
    for (int trip = 0; trip < 14; ++trip) {
        Map().FocusPosition({dice.Float(0, 32), dice.Float(0, 44)}, 10 / 7.f, dice.Float(1.5f, 2.5f));
        while (Map().IsFocusing()) {
            Run(1. / 60);
            // The largest look reaches this far from its foot.
            Rect near{Centre().x - 7.5f - 2, Centre().y - 10 - 2, 15 + 4, 20 + 2};
            for (const auto& [id, node] : DecoWorld::NodeLib)
                ASSERT_TRUE(!near.Contains(node->ViewNode()->Position().XY()) || Shows(node->CurrentItem()->Id()))
                    << id << " on trip " << trip;
        }
    }
    Screen::SetSize(768, 1366);
}

TEST_F(StreamingTest, TheGroundHasNoSeamAtOddZooms) {
    EnterWorld();
    SoftwareScreen screen(Screen::Width(), Screen::Height());
    for (auto [corner, scale] : {std::pair{Vec2{0, 0}, 0.613f}, {Vec2{32, 44}, 1.377f}}) {
        Look(corner, scale);
        Frame();
        screen.Clear({0, 0, 0, 0});
        screen.Draw(App::LastFrame());
        EXPECT_EQ(std::ranges::count_if(screen.Pixels(), [](uint32_t pixel) { return pixel >> 24 < 250; }), 0);
        EXPECT_LE(App::LastFrame().Calls().size(), 40u);
    }
}

TEST_F(StreamingTest, TheNeighbourhoodEndsAtTheEdgesOfTheGrid) {
    StartGame();
    auto& grid = DynamicMapConfigManager::Instance();
    grid.InitConfig(1);
    auto around = [&](int index) {
        std::vector<int> indices;
        for (const Chunk* chunk : grid.GetNeighbourhood(index)) indices.push_back(chunk->index);
        return indices;
    };
    EXPECT_THAT(around(3), testing::ElementsAre(3, 2, 7, 6));
    EXPECT_THAT(around(5), testing::ElementsAre(5, 4, 6, 1, 9, 0, 8, 10, 2));
    grid.InitConfig(2);
    EXPECT_THAT(around(0), testing::IsEmpty());
}
