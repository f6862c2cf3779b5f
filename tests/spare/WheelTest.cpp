/*
 * Spins a wheel in simulated frames and checks where it rests, how long it takes and what it
 * reports on the way. Some tests drive a RollerController directly; others go through a
 * RollerView, which waits for a tap and for the answer before it can finish. A result is given as
 * an angle, and the node comes to rest at 360 minus that angle.
 */
#include <algorithm>
#include <cmath>
#include <memory>
#include <utility>

#include "platform/SceneTest.h"
#include "platform/input/Pointer.h"
#include "spare/wheel/RollerView.h"

using namespace Game;

namespace {

class EightSegments : public RollerView {
public:
    using RollerView::RollerView;
    int GetStopIndex() const override { return 3; }
    ElementConfigs BuildRollerElementConfigList() override { return ElementConfigs(8); }
    Node& GetWheelElementTransform(int) override { return *Node::Create("Segment", transform.Get()); }
    Node& GetWheelContentTransform() override { return *Node::Create("Disc", transform.Get()); }
    Task<> GetDataReceiveTask() override { return answer.GetTask(); }
    // Completed by the test, which thus decides when the answer arrives.
    TaskSource<> answer;
};

class WheelTest : public SceneTest {
protected:
    WheelTest() { node.Attach<Image>(); }
    void Tap() {
        PointerEvent event;
        SendTo(node, PointerEventKind::Click, event);
    }
    Node& node = *Node::Create("Wheel", &root);
};

TEST_F(WheelTest, ASpinRestsOnItsResult) {
    // The bounds are seconds. A result that comes after 3 s lengthens the spin by only about 1.5
    // s, because the wheel turns for a while before it needs one. Two seconds of least loop time
    // add their full length, and frames of 10 s still take two frames, hence exactly 20.
    const struct {
        RollerControllerConfig config;
        double resultAfter, frame, least, most;
    } spins[] = {{{}, 0, 0.02, 5.8, 6.22},
                 {{}, 3, 0.02, 7.3, 7.72},
                 {{.leastLoopSpeedTime = 2}, 0, 0.02, 7.8, 8.2},
                 {{.addSpeedTime = 0, .reduceSpeedTime = 0, .bounceBackTime = 0}, 0, 0.02, 0, 0.42},
                 {{}, 0, 10, 20, 20}};
    for (const auto& spin : spins) {
        RollerController controller(node, spin.config);
        Task<bool> task = controller.StartRolling();
        double time = 0;
        for (; time < spin.resultAfter; time += spin.frame) Frame(spin.frame);
        controller.SetResult(350);
        // The limit of 30 s keeps a spin that never ends from hanging the test.
        for (; !task.IsDone() && time < 30; time += spin.frame) Frame(spin.frame);
        // 360 - 350 = 10.
        EXPECT_NEAR(node.LocalAngle(), 10, 0.02);
        EXPECT_GE(time, spin.least);
        EXPECT_LE(time, spin.most);
    }
}

TEST_F(WheelTest, AReplacedPhaseStillLandsAndTheSpeedIsReported) {
    RollerController controller(node, {});
    int begun = 0, ended = 0;
    float fastest = 0, slowest = 0;
    auto windUp = std::make_unique<RollerStateDealClass>(
        RollerState::BounceUp, [](float t) { return -100 * t; }, [](const RollerStateDealClass&) { return 0.5f; },
        Unowned([&] { ++begun; }), Unowned([&] { ++ended; }));
    EXPECT_FALSE(controller.GetState(RollerState::Loop, 1));
    // The new phase takes the place of Idle although it calls itself BounceUp; its two callbacks
    // must each run once.
    EXPECT_TRUE(controller.ReplaceState(RollerState::Idle, std::move(windUp)));
    controller.BindUpdateSpeedProgress(Unowned([&](float speed) {
        fastest = std::max(fastest, speed);
        slowest = std::min(slowest, speed);
    }));
    // The result may be known before the spin starts, and it must still be used: 360 - 90 = 270.
    controller.SetResult(90);
    Task<bool> task = controller.StartRolling();
    for (int i = 0; i < 400; ++i) Frame();
    EXPECT_TRUE(task.IsDone() && begun == 1 && ended == 1);
    EXPECT_NEAR(node.LocalAngle(), 270, 0.02);
    EXPECT_NEAR(fastest, 1, 0.01);
    // Speed is reported relative to the full speed of 1. The wind-up turns backwards by 100 for
    // each unit of time, which appears as -0.1.
    EXPECT_NEAR(slowest, -0.1, 0.01);
}

TEST_F(WheelTest, AWheelWaitsForTheTapAndTheAnswerAndThenCloses) {
    EightSegments wheel(node);
    wheel.Init();
    Task<> use = wheel.PerformRoller();
    Frame(1);
    EXPECT_EQ(wheel.GetWheelContent().LocalAngle(), 0);
    Tap();
    // Twenty seconds are far more than a spin needs, so only the outstanding answer keeps the task
    // open.
    for (int i = 0; i < 20; ++i) Frame(1);
    EXPECT_FALSE(use.IsDone());
    wheel.answer.Complete();
    for (int i = 0; i < 7; ++i) Frame(1);
    EXPECT_TRUE(use.IsDone());
    // Eight segments span 45 degrees each, so stop index 3 lies at 135.
    EXPECT_NEAR(wheel.GetWheelContent().LocalAngle(), 360 - 135, 0.02);
    EXPECT_FALSE(node.IsActive());
}

TEST_F(WheelTest, AWheelMayBeDestroyedWhileItSpins) {
    auto wheel = std::make_unique<EightSegments>(node);
    wheel->Init();
    wheel->answer.Complete();
    Task<> use = wheel->PerformRoller();
    Tap();
    Frame(1);
    // The view goes first and its node after it, in mid-spin. The task must still complete, or
    // whoever awaits it would wait forever.
    wheel.reset();
    node.Destroy();
    for (int i = 0; i < 7; ++i) Frame(1);
    EXPECT_TRUE(use.IsDone());
}

}
