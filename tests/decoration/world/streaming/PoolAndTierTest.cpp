#include "GameTest.h"
#include "decoration/world/camera/LongPressArrowComponent.h"
#include "decoration/world/streaming/QualityMgr.h"
#include "decoration/world/streaming/ViewObjectPoolManager.h"
#include "platform/assets/Assets.h"
#include "platform/device/DeviceFacts.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class DeviceTierTest : public GameTest {
protected:
    ~DeviceTierTest() override {
        DeviceFacts::Get() = facts;
        Assets::AllowLargeAtlases(true);
        Screen::SetSize(768, 1366);
    }
    const DeviceFacts facts = DeviceFacts::Get();
};

}

using ViewPoolTest = GameTest;

TEST_F(ViewPoolTest, GrowsByDoublingAndTakesEachViewBackOnce) {
    ExpectError("####");
    ExpectError("Nothing to pool");
    StartGame();
    ViewObjectPoolManager pools("Pools");
    Node* arrow = pools.SpawnViewObject(LongPressArrowComponent::ViewPath);
    arrow->SetParent(UIRoot::Instance().mWorldUIRoot);
    arrow->Get<LongPressArrowComponent>()->Show({100, 100});
    Run(0.2);
    const Image& fill = *arrow->Find("Arrow")->Get<Image>();
    EXPECT_GT(fill.FillAmount(), 0.3f);
    for (int i = 0; i < 3; ++i) pools.SpawnViewObject(LongPressArrowComponent::ViewPath);
    pools.RecycleAllSpawnedObjects();
    Run(0.1);
    EXPECT_EQ(fill.FillAmount(), 0);
    EXPECT_EQ(pools.Root()->Child(0)->ChildCount(), 1 + 2 + 4);

    pools.RecycleViewObject(arrow);
    EXPECT_FALSE(pools.SpawnViewObject("Prefabs/Nothing"));
    pools.Release();
    EXPECT_TRUE(pools.SpawnViewObject(LongPressArrowComponent::ViewPath));
}

TEST_F(DeviceTierTest, FollowsTheMemoryOfAnAndroidPhone) {
    using enum QualityMgr::QualityLevel;
    DeviceFacts::Get().system = "Android 9";
    for (auto [memory, level] : {std::pair{1999, VeryLow}, {2000, Low}, {2100, Medium}, {3000, High}, {0, High}}) {
        DeviceFacts::Get().memoryMb = memory;
        QualityMgr::Instance().Start();
        EXPECT_EQ(QualityMgr::Level(), level) << memory;
    }
    EXPECT_EQ(Screen::Width(), 768);
    Screen::SetSize(1080, 1920);
    DeviceFacts::Get().memoryMb = 2000;
    QualityMgr::Instance().Start();
    EXPECT_EQ(Screen::Width(), 957);
    EXPECT_EQ(Screen::Height(), 1699);
    EXPECT_FALSE(Assets::PrefersLargeAtlases());
}
