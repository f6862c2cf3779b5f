#include "decoration/world/streaming/QualityMgr.h"
#include "platform/SceneTest.h"
#include "platform/assets/Assets.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Screen.h"
#include "spare/pictures/RuntimeAtlasManager.h"

using namespace Game;

namespace {

class RuntimeAtlasTest : public SceneTest {
protected:
    ~RuntimeAtlasTest() override {
        DeviceFacts::Get() = facts;
        Assets::AllowLargeAtlases(true);
        Screen::SetSize(768, 1366);
    }
    const DeviceFacts facts = DeviceFacts::Get();
};

TEST_F(RuntimeAtlasTest, ARuntimeAtlasKeepsEachSpritesPixelsAndLeavesShadowsAlone) {
    auto make = [](const char* name, uint8_t value, int size) {
        auto texture = std::make_shared<Texture>(name, size, size, std::vector<uint8_t>(4 * size * size, value));
        return std::make_shared<Sprite>(Sprite{name, texture, {0, 0, float(size), float(size)}});
    };
    SpritePtr small = make("small", 10, 4);
    std::vector<WorldSprite*> renderers;
    for (SpritePtr sprite : {small, SpritePtr(make("large", 20, 9)), small, SpritePtr(make("shadow", 30, 4))})
        renderers.emplace_back(Node::Create("Part", &root)->Attach<WorldSprite>())->SetSprite(sprite);
    RuntimeAtlasManager::Instance().Replace(1, &root, /*needPhysicsShape=*/false);
    RuntimeAtlasManager::Instance().GenerateLast(1);

    auto firstByte = [](const Sprite& sprite) {
        return sprite.texture->Pixels()[4 * size_t(sprite.pixels.y * sprite.texture->Width() + sprite.pixels.x)];
    };
    EXPECT_EQ(renderers[0]->GetSprite(), renderers[2]->GetSprite());
    EXPECT_EQ(renderers[0]->GetSprite()->texture, renderers[1]->GetSprite()->texture);
    EXPECT_EQ(firstByte(*renderers[0]->GetSprite()), 10);
    EXPECT_EQ(firstByte(*renderers[1]->GetSprite()), 20);
    EXPECT_EQ(renderers[3]->GetSprite()->name, "shadow");
}

TEST_F(RuntimeAtlasTest, IsSmallOnAPhoneThatRunsOutOfMemory) {
    DeviceFacts& phone = DeviceFacts::Get();
    phone.system = "Android 9";
    phone.memoryMb = 2000;
    phone.model = "SM-J610FN/DS";
    QualityMgr::Instance().Start();
    EXPECT_EQ(RuntimeAtlas(1, 8192, 9).TextureSetting().maxSize, 2048);
}

}
