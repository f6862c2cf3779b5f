#include "platform/SceneTest.h"
#include "platform/animation/Animator.h"
#include "platform/animation/SkeletonView.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Text.h"
#include "spare/motion/AnimCurvePlayer.h"
#include "spare/motion/AnimatorUtils.h"
#include "spare/motion/Counters.h"
#include "spare/motion/Effects.h"
#include "spare/motion/Followers.h"
#include "spare/motion/SkeletonAnimChange.h"
#include "spare/motion/SkeletonAnimController.h"
#include "spare/motion/SkeletonViewEx.h"
#include "spare/motion/TransformFly.h"
#include "spare/motion/TransformUtil.h"

using namespace Game;

namespace {

class SpareMotionTest : public SceneTest {
protected:
    static AnimationControllerPtr ThreeStates() {
        auto controller = std::make_shared<AnimationController>();
        controller->states = {{.name = "idle", .length = 1},
                              {.name = "open", .next = "idle", .length = 1},
                              {.name = "shut", .length = 1}};
        return controller;
    }
    static void Run(double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) Frame();
    }
    Node& node = *Node::Create("node", &root);
    Node& child = *Node::Create("child", &node);
    int calls = 0;
    Callback<> count = Unowned([this] { ++calls; });
};

TEST_F(SpareMotionTest, AStateReportsItsEndUnlessItWasLeft) {
    auto* animator = node.Attach<Animator>();
    animator->SetController(ThreeStates());
    Callback<Animator&> done = Unowned([this](Animator&) { ++calls; });
    EXPECT_FALSE(ExtendMethods::Play(animator, "unknown", done));
    ExtendMethods::Play(animator, "open", 0.5f, done);
    Frame(0.48);
    EXPECT_EQ(calls, 0);
    Frame(0.1);
    EXPECT_EQ(calls, 1);
    ExtendMethods::Play(animator, "open", done);
    animator->Play("idle");
    Run(2);
    EXPECT_EQ(calls, 1);
    ExtendMethods::Play(animator, "shut", 1.f, done);
    EXPECT_EQ(calls, 2);
}

TEST_F(SpareMotionTest, AClipReportsItsEndOnce) {
    auto* animation = node.Attach<ClipAnimation>();
    for (float length : {0.f, 0.5f}) {
        calls = 0;
        animation->clip = std::make_shared<Clip>(Clip{.length = length});
        ExtendMethods::Play(animation, count);
        EXPECT_EQ(calls, length == 0);
        Run(0.6);
        EXPECT_EQ(calls, 1);
        EXPECT_FALSE(animation->IsEnabled());
    }
}

TEST_F(SpareMotionTest, FiguresFollowTheirListOrTheirIndex) {
    auto* figure = node.Attach<SkeletonView>();
    figure->SetData(ThreeStates());
    auto* list = node.Attach<SkeletonAnimController>();
    list->skeletonView = figure;
    list->animationNames = {"shut", "idle", "open"};
    Run(1.5);
    EXPECT_EQ(figure->Current(0)->name, "idle");
    Run(3);
    EXPECT_TRUE(figure->Current(0)->name == "open" && figure->Current(0)->loops);
    auto* change = node.Attach<SkeletonAnimChange>();
    EXPECT_EQ(figure->Current(0)->name, "idle");
    for (int index : {2, 3}) {
        change->AnimationIndex_Int = index;
        Frame();
        EXPECT_EQ(figure->Current(0)->name, "shut");
    }
}

TEST_F(SpareMotionTest, ALateFigureWaitsForItsStart) {
    auto* figure = node.Attach<SkeletonViewEx>();
    figure->SetData(ThreeStates());
    figure->startAnimation = "idle";
    Run(0.1);
    EXPECT_FALSE(figure->Current(0));
    figure->StartExecute();
    ASSERT_TRUE(figure->Current(0));
    EXPECT_EQ(figure->Current(0)->name, "idle");
}

TEST_F(SpareMotionTest, AFigureIsRewound) {
    auto* figure = node.Attach<SkeletonView>();
    figure->SetData(ThreeStates());
    figure->startAnimation = "open";
    CommonUtils::ResetSkeletonAnim(node, 0.2f);
    EXPECT_NEAR(figure->Current(0)->time, 0.2, 1e-4);
    EXPECT_FALSE(figure->Current(0)->loops);
}

TEST_F(SpareMotionTest, ACurvePlayerArrivesAndRests) {
    child.SetPosition({2, 0, 0});
    auto* player = child.Attach<AnimCurvePlayer>();
    player->targetTransform = &node;
    player->TimeAnimationCurve = {{0, 0}, {1, 1}};
    Frame();
    player->isPlay = true;
    Frame(0.5);
    ExpectNear(child.Position(), Lerp(Vec3{2, 0, 0}, node.Position(), 0.5f));
    Frame(0.5);
    EXPECT_FALSE(player->isPlay);
}

TEST_F(SpareMotionTest, FlyUnitsFollowTheirTargetAndArriveOneAfterAnother) {
    Node *pattern = Node::Create("Pattern", &root), *target = Node::Create("Target", &root),
         *sky = Node::Create("Sky", &root);
    std::vector<int> arrived;
    float total = TransformFly::FlyToTargetTransform(Vec3{}, *target, *pattern, nullptr, *sky,
                                                     TransformFly::FlyData::defaultOne(),
                                                     Unowned([&](int index) { arrived.push_back(index); }));
    EXPECT_FLOAT_EQ(total, 0.8f);
    target->SetPosition({5, 5});
    sky->Child(1)->Destroy();
    Run(0.6);
    EXPECT_THAT(arrived, testing::ElementsAre(0));
    EXPECT_LT((sky->Child(0)->Position() - target->Position()).Length(), 2);
    Run(0.2);
    EXPECT_THAT(arrived, testing::ElementsAre(0, 2));
    EXPECT_EQ(sky->ChildCount(), 0);
}

TEST_F(SpareMotionTest, CountersEndOnTheirValueEvenWithoutTime) {
    Text* text = Node::Create("score", &root)->Attach<Text>();
    int ends = 0;
    Start(text, CommonUtils::DoNumberJump(text, 0, 10, 1, {.prefix = "x", .action = Unowned([&] { ++ends; })}));
    for (int step = 0; step < 15; ++step) Frame(0.034);
    EXPECT_EQ(text->GetText(), "x5");
    for (int step = 0; step < 15; ++step) Frame(0.034);
    EXPECT_EQ(text->GetText(), "x10");
    EXPECT_EQ(ends, 0);
    Frame(0.034);
    EXPECT_EQ(ends, 1);

    Slider* bar = Node::Create("bar", &root)->Attach<Slider>();
    Start(bar, CommonUtils::DoProgressJump(bar, 0, 0.7f, 0.01f, Unowned([&] { ++ends; })));
    EXPECT_EQ(bar->Value(), 0.7f);
    EXPECT_EQ(ends, 2);
    CommonUtils::DoTextAnim(*text, 3, 90, 0.2f);
    Frame(0.2), Frame(0.2);
    EXPECT_EQ(text->GetText(), "90");
}

TEST_F(SpareMotionTest, NodesTurnAndFollow) {
    Quaternion look = TransformUtil::ToRotation({3, 7, 4}, {1, 0, 0}).value();
    ExpectNear(look * Vec3{0, 0, 1}, Vec3{3, 7, 4}.Normalized());
    EXPECT_NEAR((look * Vec3{1, 0, 0}).x, 0, 1e-4);
    EXPECT_GT((look * Vec3{0, 1, 0}).x, 0);
    EXPECT_FALSE(TransformUtil::ToRotationH({0, 5, 0}));
    EXPECT_NEAR(TransformUtil::GetAngleH(TransformUtil::ToRotationH({2, 5, 0}).value()), 90, 1e-3);

    Node& goal = *Node::Create("goal", &root);
    goal.SetPosition({3, 4});
    child.Attach<PositionFollower>()->reference = &goal;
    child.Attach<DistanceWatcher>()->reference = &goal;
    Frame(), Frame();
    ExpectNear(child.Position(), {3, 4});
    EXPECT_FALSE(child.IsActive());
}

}
