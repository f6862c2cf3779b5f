#include "GameTest.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"
#include "services/render/RenderTextureFactory.h"

using namespace Game;

namespace {

using SamplesTest = GameTest;

TEST_F(SamplesTest, TheMovingWidgetsWork) {
    constexpr auto sample = "Samples/MovingWidgets";
    GoToBoard();
    Play("option open Samples/MovingWidgets", "run 0.35");
    Node& window = Find(sample, "Root");
    EXPECT_GT(window.Child("Figures/Late/Figure/Body").LocalPosition().y, 20);
    Run(2);
    EXPECT_NEAR(window.Child("Others/Curve/Star").LocalPosition().x,
                window.Child("Others/Curve/Goal").LocalPosition().x, 0.1);

    EXPECT_FALSE(window.Child("Pager/Left").IsActiveSelf());
    for (int page = 1; page < 6; ++page) {
        Tap(sample, "Root/Pager/Right");
        Run(1.1);
    }
    EXPECT_TRUE(window.Child("Pager/Left").IsActiveSelf());
    EXPECT_FALSE(window.Child("Pager/Right").IsActiveSelf());
}

TEST_F(SamplesTest, TheInterfaceCanBePhotographedAndShared) {
    Screen::SetSize(1024, 1366);
    GoToBoard();
    Play("option open Samples/Pictures", "run 0.5", "tap Samples/Pictures Root/Share", "run 1");
    EXPECT_EQ(Find("Common/ShareNotice", "Root/Card/Frame/Picture").Get<Image>()->GetSprite()->size.x, Screen::Width());
    Vec3 ribbon[4];
    Find("Common/ShareNotice", "Root/Ribbon").GetWorldCorners(ribbon);
    EXPECT_LT(WorldToScreen(ribbon[1]).y, Screen::Height()) << "it stands out of a tablet's screen";
}

TEST_F(SamplesTest, TheAntiAliasingOptionRedrawsATextureWhoseCameraIsOff) {
    GoToBoard();
    Play("option open Samples/SmallWidgets", "run 0.5");
    const TexturePtr& texture = Find("Samples/SmallWidgets", "Root/Others/Scene/Picture").Get<RawImage>()->GetTexture();
    const std::vector<uint8_t> before = texture->Pixels();
    Play("option anti-aliasing 4");
    EXPECT_EQ(RenderTextureFactory::Instance().AntiAliasing(), 4);
    EXPECT_NE(texture->Pixels(), before);
}

}
