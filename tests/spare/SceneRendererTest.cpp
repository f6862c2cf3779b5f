#include "spare/pictures/SceneRenderer.h"

#include "platform/SceneTest.h"
#include "services/render/RenderTextureFactory.h"
#include "spare/pictures/CameraManager.h"
#include "spare/pictures/SceneRenderer2.h"

using namespace Game;

namespace {

class SceneRendererTest : public SceneTest {
protected:
    SceneRendererTest() {
        camera.SetOrthographicSize(100);
        square.SetColor({1, 0, 0, 1});
    }
    // The square covers the middle quarter of the picture.
    int RedAt(int x, int y) const { return image.GetTexture()->Pixels()[(y * 100 + x) * 4]; }

    RenderTextureFactory& factory = RenderTextureFactory::Instance();
    Camera& camera = CameraManager::CreateCamera("camera");
    Image& square = *Node::Create("square", &root)->Attach<Image>();
    RawImage& image = *Node::Create("image")->Attach<RawImage>();
    void TearDown() override {
        image.GetNode().DestroyNow();
        SceneTest::TearDown();
    }
};

TEST_F(SceneRendererTest, TheFactoryKeepsTwoIdleTexturesOfAKind) {
    auto make = [&](int depth = 24) { return factory.Create("", 8, 8, depth); };
    const RenderTexturePtr a = make(), b = make(), c = make();
    c->GetTexture();
    for (const auto& rt : {a, a, b, c}) factory.Destroy(rt);
    EXPECT_FALSE(c->IsCreated());
    EXPECT_NE(make(16), b);
    EXPECT_EQ(make(), b);
    EXPECT_EQ(make(), a);
    EXPECT_NE(make(), c);
    EXPECT_FALSE(factory.Create("", 0, 8, 24));
    EXPECT_EQ(Errors(), 1u);
}

TEST_F(SceneRendererTest, ASceneIsLiveUntilTheLastDelayHasPassed) {
    SceneRenderer renderer("scene", camera, image);
    factory.SetAntiAliasing(4);
    renderer.Render(1);
    EXPECT_EQ(RedAt(70, 70), 255);
    EXPECT_EQ(RedAt(80, 70), 0);
    Frame(0.8);
    renderer.Render(1);
    square.SetColor({0, 1, 0, 1});
    Frame(0.8);
    EXPECT_TRUE(camera.IsEnabled());
    EXPECT_EQ(RedAt(50, 50), 0);
    Frame(0.3);
    EXPECT_FALSE(camera.IsEnabled());
    square.SetColor({1, 0, 0, 1});
    CameraManager::ReRenderAll();
    EXPECT_EQ(RedAt(50, 50), 255);
}

TEST_F(SceneRendererTest, ASnapshotAppearsAfterItsDelay) {
    camera.GetNode().Attach<CameraTextureVisitor>()->RT = std::make_shared<RenderTexture>(100, 100, 24);
    SceneRenderer2 renderer(camera, image);
    renderer.Render(1);
    Frame(0.9);
    EXPECT_FALSE(image.GetTexture());
    for (int i = 0; i < 3; ++i) Frame(0.2);
    ASSERT_TRUE(image.GetTexture());
    EXPECT_EQ(RedAt(50, 50), 255);
    EXPECT_FALSE(camera.IsEnabled());
}

}
