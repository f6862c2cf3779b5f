#include "spare/motion/AutoMotion.h"

#include "platform/SceneTest.h"
#include "platform/widgets/Image.h"
#include "spare/motion/Body2D.h"
#include "spare/motion/TransformUtil.h"

namespace {

namespace Auto = Game::Motion::AutoMotion;
using Game::Quaternion;
using Game::Motion::Easer;
using Game::Motion::EaseType;
using namespace Platform;

class AutoMotionTest : public SceneTest {
protected:
    Node& node = *Node::Create("node", &root);
    Image& image = *node.Attach<Image>();
};

TEST_F(AutoMotionTest, CurvesHaveTheirValues) {
    const std::tuple<EaseType, float, float> cases[] = {{EaseType::QuadOut, 0.5f, 0.75f},
                                                        {EaseType::CubeIn, 0.5f, 0.125f},
                                                        {EaseType::BackIn, 0.5f, -0.0876975f},
                                                        {EaseType::ExpoIn, 0, 1 / 1024.f},
                                                        {EaseType::SineOut, 1 / 3.f, 0.5f},
                                                        {EaseType::ElasticOut, 1, 1 + 1 / 2048.f},
                                                        {EaseType::ElasticInOut, 0.5f, 0.5f},
                                                        {EaseType::Snap, 0.99f, 0},
                                                        {EaseType(20), 0.3f, 0.3f},
                                                        {EaseType(-1), 0.3f, 0.3f}};
    for (auto [type, t, expected] : cases)
        EXPECT_NEAR(Easer(type)(t), expected, type == EaseType::ElasticInOut ? 3e-4 : 1e-5) << int(type);
}

TEST_F(AutoMotionTest, MovesOvershootButColoursDoNot) {
    Frame(0.1);
    image.SetAlpha(0.2f);
    RoutineHandle move = Start(&image, Auto::MoveTo(node, {100, 0}, 1, EaseType::BackOut));
    Start(&image, Auto::ColorTo(image, {1, 1, 1, 0.5f}, 1, EaseType::BackOut));
    float farthest = 0, strongest = 0;
    for (int i = 0; i < 12; ++i, Frame(0.1)) {
        farthest = std::max(farthest, node.LocalPosition().x);
        strongest = std::max(strongest, image.Alpha());
    }
    EXPECT_GT(farthest, 105);
    EXPECT_EQ(strongest, 0.5f);
    EXPECT_EQ(node.LocalPosition().x, 100);
    EXPECT_FALSE(move.IsRunning());
}

TEST_F(AutoMotionTest, FromFormsJumpAtOnceAndShakingEndsAtRest) {
    Frame(0.25);
    Routine back = Auto::CurveFrom(node, {0, 80}, {-40, 0}, 0.5f);
    ExpectNear(node.LocalPosition(), {-40, 0});
    Start(&image, std::move(back));
    ExpectNear(node.LocalPosition(), {-10, 40});
    Frame(0.25), Frame(0.25);

    Clock::SetScale(0);
    RoutineHandle shake = Start(&image, Auto::Shake(&node, 5, 0.5f));
    EXPECT_NE(node.LocalPosition(), Vec3());
    Frame(0.25), Frame(0.25);
    Clock::SetScale(1);
    EXPECT_FALSE(shake.IsRunning());
    EXPECT_EQ(node.LocalPosition(), Vec3());
    EXPECT_FALSE(Start(&image, Auto::Wait(0)).IsRunning());
}

TEST_F(AutoMotionTest, RotationsTakeTheShortWay) {
    Frame(0.5);
    node.SetLocalAngle(350);
    Start(&image, Auto::RotateTo(node, Quaternion::Euler({0, 0, 30}), 1));
    EXPECT_NEAR(node.LocalAngle(), 10, 1e-3);
    ExpectNear(Quaternion::Euler({20, -50, 110}).Angles(), {20, -50, 110});
}

TEST_F(AutoMotionTest, ABodyKeepsTheSpeedsItWasEasedTo) {
    auto& body = *node.Attach<Game::Motion::Body2D>();
    Start(&image, Auto::VelocityTo(body, {2, 0}, 0.1f, EaseType::BackOut));
    Start(&image, Auto::SpinTo(body, 90, 30, 0.1f, EaseType::Linear));
    for (int i = 0; i < 10; ++i) {
        Frame();
        EXPECT_LE(body.velocity.x, 2);
    }
    const Vec3 place = node.Position();
    const float angle = node.LocalAngle();
    Frame(0.5);
    ExpectNear(node.Position(), place + Vec3{1, 0});
    EXPECT_NEAR(node.LocalAngle(), angle + 15, 1e-3);
}

TEST_F(AutoMotionTest, OscillatorsFollowGameTime) {
    Frame(2 - std::fmod(Clock::GameTime(), 2));
    Frame(0.5);
    EXPECT_NEAR(Auto::Loop(2, 0, 10), 2.5, 1e-3);
    EXPECT_NEAR(Auto::Loop(2, 10, 0, 0.25f), 5, 1e-3);
    EXPECT_NEAR(Auto::Wave(2, 4, 10), 10, 1e-3);
}

TEST_F(AutoMotionTest, AHeadingHoldsInTheWorldWhateverTheParentDoes) {
    namespace Turn = Game::TransformUtil;
    Node& child = *Node::Create("child", &node);
    Turn::SetAngleH(node, 90);
    ExpectNear(Turn::GetForward(child), {1, 0, 0});
    Turn::SetRotationH(child, {3, 7, 4});
    Turn::SetRotationH(child, {0, 5, 0});  // Straight up is no heading.
    ExpectNear(Turn::GetForward(child), {0.6f, 0, 0.8f});
    ExpectNear(Turn::GetRight(child), {0.8f, 0, -0.6f});
}

}
