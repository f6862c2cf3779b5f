// Pictures in the world: where they lie, what they cover and what touches meet.
#include "platform/SceneTest.h"
#include "platform/draw/Pictures.h"
#include "platform/draw/WorldMesh.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Screen.h"

using namespace Platform;

namespace {

class WorldRendererTest : public SceneTest {
protected:
    // One world unit is one pixel; the middle of a 4 x 4 screen is (0, 0).
    std::string Shown() {
        Screen::SetSize(4, 4);
        auto* camera = Node::Create("camera", &root)->Attach<Camera>();
        camera->SetRole(Camera::Role::Main);
        // The size is half the height of the view: 4 pixels for 2 * 2 units.
        camera->SetOrthographicSize(2);
        Frame();
        return Show(App::LastFrame(), 4, 4);
    }
    // 200 x 100 layout units: 2 x 1 in the world.
    static SpritePtr Make(uint32_t left, uint32_t right) {
        Sprite sprite = MakeSprite(MakeTexture(2, 1, {left, right}));
        // Replaces the size of 2 x 1 that MakeSprite took from the pixels.
        sprite.size = {200, 100};
        sprite.pivot = {0, 0};
        // A triangle, the half of the rectangle below the diagonal from the lower left to the
        // upper right.
        sprite.outline = {{0, 0}, {200, 0}, {200, 100}};
        return std::make_shared<Sprite>(sprite);
    }
};

}

TEST_F(WorldRendererTest, SpritesStandOnTheirPivotInFrontOfWhatHasALowerOrder) {
    auto* front = Node::Create("front", &root)->Attach<WorldSprite>();
    auto* back = Node::Create("back", &root)->Attach<WorldSprite>();
    front->SetSprite(Make(Red, Green));
    back->SetSprite(Make(Blue, Blue));
    // Front was created first, so the order of creation alone would not put it on top. The two
    // overlap from x = 0 to 1, where red must win over blue.
    front->SetWorldOrder(0, 1);
    back->GetNode().SetPosition({-1, 0});
    EXPECT_EQ(Shown(), "....\n.BRG\n....\n....\n");
    EXPECT_EQ(back->WorldBounds(), (Rect{-1, 0, 2, 1}));
    // Turns counterclockwise around the pivot at (-1, 0): 2 x 1 becomes 1 wide and 2 high and now
    // lies to the left, from x = -2 to -1.
    back->GetNode().SetLocalAngle(90);
    Rect turned = back->WorldBounds();
    EXPECT_NEAR(turned.x, -2, 1e-4f);
    EXPECT_NEAR(turned.height, 2, 1e-4f);
    // At x = 1.5 the outline reaches up to 0.75, so 0.2 is inside. At x = 0.5 it ends at 0.25.
    EXPECT_TRUE(front->Covers({1.5f, 0.2f}));
    EXPECT_FALSE(front->Covers({0.5f, 0.8f}));  // in the rectangle, outside the outline
    // Two ways to vanish are tried together: one sprite is switched off, the other fully clear.
    front->SetEnabled(false);
    back->SetColor({1, 1, 1, 0});
    EXPECT_EQ(Shown(), "....\n....\n....\n....\n");
}

TEST_F(WorldRendererTest, MeshesCarryTheirPartOfTheSprite) {
    auto mesh = std::make_shared<Mesh>();
    mesh->points = {{0, 0}, {0, 2}, {2, 2}, {2, 0}};
    // Parts of the sprite from 0 to 1, counted from its top: the lower points have 1, the upper
    // ones 0. From 0.5 to 1 across is the green half, so no red may show.
    mesh->texels = {{0.5f, 1}, {0.5f, 0}, {1, 0}, {1, 1}};
    // Two triangles that share the diagonal from point 0 to point 2.
    mesh->corners = {0, 1, 2, 0, 2, 3};
    auto* shape = Node::Create("shape", &root)->Attach<WorldMesh>();
    shape->SetMesh(mesh);
    shape->SetSprite(std::make_shared<Sprite>(MakeSprite(MakeTexture(4, 1, {Red, Red, Green, Green}))));
    EXPECT_EQ(Shown(), "..GG\n..GG\n....\n....\n");
    EXPECT_EQ(shape->WorldBounds(), (Rect{0, 0, 2, 2}));
    EXPECT_TRUE(shape->Covers({0.5f, 1}));
    EXPECT_FALSE(shape->Covers({2.5f, 1}));
}
