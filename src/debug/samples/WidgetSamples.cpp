// `option open Samples/SharedWidgets` shows the shared widgets at work.
#include "common/view/ScrollTo.h"
#include "framework/Feature.h"
#include "game/economy/UserData.h"
#include "game/widgets/CommonRewardItem.h"
#include "platform/scene/Layout.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Slider.h"
#include "services/player/HeadIconNode.h"
#include "spare/motion/AutoMotion.h"
#include "ui/windows/Window.h"

namespace Game {

namespace {

class SharedWidgetsSample : public Window<> {
    void OnOpen() override {
        AvatarViewState me = HeadIconUtils::GetMyViewState(), robot{.HeadIconId = 1, .HeadIconFrameId = 3};
        Child<HeadIconNode>("Root/Heads/Me").SetAvatarViewState(me);
        Child<HeadIconNode>("Root/Heads/Robot").SetAvatarViewState(robot);
        Child<HeadIconNode>("Root/Heads/BoardMe").SetAvatarViewState(me, HeadIconUtils::LeaderBoardMyDefaultFrameId);
        Child<HeadIconNode>("Root/Heads/BoardOther")
            .SetAvatarViewState(robot, HeadIconUtils::LeaderBoardPlayerDefaultFrameId);
        HeadIconNode::BuildMyHeadIconNode(Child("Root/Placeholder"));

        constexpr int anItem = 11003, another = 11202;
        Child<CommonRewardItem>("Root/Cells/Cell1").Init({UserData::Coin, 2500});
        Child<CommonRewardItem>("Root/Cells/Cell2").Init({UserData::Diamond, 1}, ShowCount::Always);
        Child<CommonRewardItem>("Root/Cells/Cell3").Init({anItem, 3});
        Child<CommonRewardItem>("Root/Cells/Cell4").Init({another, 1});
        Child<Slider>("Root/Progress/Slider").SetValue(0.6f);
        Start(this, Animate());
    }

    Routine Animate() {
        CommonUtils::HorizontallyAlign(Child<ScrollView>("Root/Track"), Child("Root/Track/Content/Step7"));
        Node& star = Child("Root/Mover");
        const Vec3 left = star.LocalPosition(), right{-left.x, left.y}, top{0, left.y + 120};
        while (true) {
            co_await Motion::AutoMotion::CurveTo(star, top, right, 1, Motion::EaseType::SineInOut);
            co_await Motion::AutoMotion::Shake(&star, 4, 0.3f);
            co_await Motion::AutoMotion::MoveTo(star, left, 1, Motion::EaseType::BackOut);
        }
    }
};

}

void AddWidgetSamples(Feature& feature) {
    feature.Window<SharedWidgetsSample>("Samples/SharedWidgets");
}

}
