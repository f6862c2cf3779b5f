#include "services/view/PlayAnimation.h"

#include "platform/SceneTest.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"

using namespace Game;

namespace {

class PlayAnimationTest : public SceneTest {
protected:
    PlayAnimationTest() {
        auto figure = std::make_shared<AnimationController>();
        for (auto [name, length] : {std::pair{"open", 0.5f}, {"rest", 0.f}}) {
            Clip clip;
            clip.name = name;
            clip.length = length;
            figure->states.push_back(clip);
        }
        animator->SetController(figure);
    }
    Callback<> Note(const char* what) {
        return Unowned([this, what] { heard.push_back(what); });
    }
    Animator* animator = Node::Create("figure", &root)->Attach<Animator>();
    std::vector<std::string> heard;
};

TEST_F(PlayAnimationTest, WithoutAnimationOneKeepsSilentAndOneCallsAtOnce) {
    Start(animator, CommonUtils::PlayAnimation(nullptr, "open", "", Note("routine")));
    XUtility::PlayAnimation(nullptr, "open", Note("no animator"));
    XUtility::PlayAnimation(animator, "fly", Note("no state"));
    Frame(2);
    EXPECT_THAT(heard, testing::ElementsAre("no animator", "no state"));
}

TEST_F(PlayAnimationTest, BothCallWhenTheClipIsOver) {
    Start(animator, CommonUtils::PlayAnimation(animator, "open", "rest", Note("routine")));
    XUtility::PlayAnimation(animator, "open", Note("twice as fast"), 2);
    Frame(0.2);
    EXPECT_THAT(heard, testing::IsEmpty());
    Frame(0.1);
    EXPECT_THAT(heard, testing::ElementsAre("twice as fast"));
    EXPECT_EQ(animator->CurrentState(), "open");
    Frame(0.3);
    EXPECT_THAT(heard, testing::ElementsAre("twice as fast", "routine"));
    EXPECT_EQ(animator->CurrentState(), "rest");
}

TEST_F(PlayAnimationTest, AFigureRunsBackwards) {
    auto* figure = Node::Create("figure", &root)->Attach<SkeletonView>();
    figure->SetData(animator->Controller());
    figure->startAnimation = "open";
    XUtility::PlaySkeletonAnimation(figure, "open", /*timeScale=*/-2);
    EXPECT_NEAR(figure->Current(0)->time, 0.5, 1e-4);
    Frame(1);  // The task that waits for the animation outlives the figure, so let it end.
}

}
