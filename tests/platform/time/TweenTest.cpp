/*
 * Checks tweens, sequences and paths on a single node in a scene. End and step callbacks made by
 * Note append to notes, so one string shows which calls came and in what order. Time moves only
 * through Frame, a tenth of a second unless told otherwise, and a tween changes its target in
 * those steps or when it is killed with completion.
 */
#include "platform/time/Tween.h"

#include <cmath>
#include <limits>

#include "platform/SceneTest.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/time/Path.h"
#include "platform/widgets/Image.h"

using namespace Platform;

namespace {

class TweenTest : public SceneTest {
protected:
    ~TweenTest() override {
        // Callbacks made by Note point to this fixture, so no tween may outlive it.
        Tween::KillAll();
        Clock::SetScale(1);
    }
    static void Frame(double seconds = 0.1) { SceneTest::Frame(seconds); }
    static void Frames(int count) {
        while (count-- > 0) Frame();
    }
    Callback<> Note(std::string text) {
        return Unowned([this, text] { notes += text; });
    }
    Node* node = Node::Create("node", &root);
    std::string notes;
};

}

TEST_F(TweenTest, RunsFromWhatItFindsToTheExactEnd) {
    // Delay and run take 0.2 + 0.4 seconds, six frames. The step callback comes from the second
    // frame on, when the delay is over: four times by the fifth frame and a fifth time just before
    // the end.
    Tween::MoveLocalX(*node, 10, 0.4f).SetEase(Ease::OutExpo).SetDelay(0.2f).OnStep(Note("s")).OnEnd(Note("e"));
    node->SetLocalPosition({1, 5});  // read only after the delay
    Frame();
    node->SetLocalPosition({2, 5});
    Frame();
    EXPECT_FLOAT_EQ(node->LocalPosition().x, 2);
    node->SetLocalPosition({2, 7});  // the other axis is somebody else's
    Frames(3);
    EXPECT_GT(node->LocalPosition().x, 9);
    EXPECT_LT(node->LocalPosition().x, 10);
    EXPECT_EQ(notes, "ssss");
    Frame();
    // Exact on purpose: the plain formula 1 - 2^-10 would leave x at about 9.992, so the last step
    // has to write the target value itself.
    EXPECT_EQ(node->LocalPosition().x, 10);
    EXPECT_EQ(node->LocalPosition().y, 7);
    EXPECT_EQ(notes, "ssssse");
    Frames(2);
    EXPECT_EQ(notes, "ssssse");
}

TEST_F(TweenTest, TheUnnamedEasingIsQuadraticOut) {
    Tween::Scale(*node, 0, 1);
    Frames(5);
    // Halfway, quadratic out has covered 1 - 0.5 * 0.5 = 0.75 of the way from 1 to 0. A linear run
    // would be at 0.5.
    EXPECT_NEAR(node->LocalScale().x, 0.25f, 1e-5f);
}

TEST_F(TweenTest, NoTimeEndsInTheNextStep) {
    // A negative time counts as none. The tween begun inside the end call has no time either, but
    // waits for the next step, so "f" needs a second frame.
    Tween::Scale(*node, 3, -1).OnEnd(Unowned([this] {
        notes += "e";
        Tween::Scale(*node, 4, 0).OnEnd(Note("f"));
    }));
    EXPECT_EQ(node->LocalScale().x, 1);
    Frame(0);
    EXPECT_EQ(node->LocalScale().x, 3);
    EXPECT_EQ(notes, "e");
    Frame(0);
    EXPECT_EQ(notes, "ef");
}

TEST_F(TweenTest, TurnsTheShortestWay) {
    node->SetLocalAngle(350);
    // From 350 to 30 is 40 degrees through 360 or 320 the other way. Half of the short way is 370,
    // which reads as 10.
    Tween::Rotate(*node, {0, 0, 30}, 1).SetEase(Ease::Linear);
    Frames(5);
    EXPECT_NEAR(node->LocalAngle(), 10, 1e-3);
    Frames(5);
    EXPECT_NEAR(node->LocalAngle(), 30, 1e-3);
}

TEST_F(TweenTest, FadesTheGroupOrThePicture) {
    auto* image = node->Attach<Image>();
    Tween::Fade(*node, 0, 0);
    Frame();
    EXPECT_EQ(image->Alpha(), 0);
    // With a group on the node the fade goes to the group, and the picture keeps the 0 it had.
    auto* group = node->Attach<CanvasGroup>();
    Tween::Fade(*node, 0.5f, 0);
    Frame();
    EXPECT_EQ(group->Alpha(), 0.5f);
    EXPECT_EQ(image->Alpha(), 0);
    Tween::Fade(*Node::Create("bare", &root), 0, 0).OnEnd(Note("e"));  // its end comes all the same
    Frame();
    EXPECT_EQ(notes, "e");
}

TEST_F(TweenTest, IntsRoundHalfToEven) {
    Tween::Int(1, 3, 1, Unowned([this](int64_t value) { notes += std::to_string(value); })).SetEase(Ease::Linear);
    for (int i = 0; i < 4; ++i) Frame(0.25);
    // Ties go to the even neighbour, 1.5 up and 2.5 down; rounding them away from zero would give
    // "2233".
    EXPECT_EQ(notes, "2223");  // 1.5, 2, 2.5, 3
}

TEST_F(TweenTest, Loops) {
    // A pass lasts four frames. Nine frames are two passes and a quarter, hence 0.25; five frames
    // back and forth are a quarter of the way back, hence 0.75. After 405 frames 101 passes are
    // over, so the next runs backwards. A count of -1 has no end, and the largest int must not
    // upset the arithmetic.
    struct Case {
        int count;
        LoopKind kind;
        int frames;
        float expected;
        const char* notes;
    } cases[] = {
        {3, LoopKind::Restart, 9, 0.25f, ""},
        {3, LoopKind::Restart, 12, 1, "e"},
        {2, LoopKind::BackAndForth, 5, 0.75f, ""},
        {2, LoopKind::BackAndForth, 8, 0, "e"},
        {-1, LoopKind::Restart, 401, 0.25f, ""},
        {std::numeric_limits<int>::max(), LoopKind::BackAndForth, 405, 0.75f, ""},
    };
    for (const Case& c : cases) {
        notes.clear();
        // A tween takes its start from what it finds, so each case has to set the scale back
        // first.
        node->SetLocalScale(0.f);
        Tween tween = Tween::Scale(*node, 1, 0.4f).SetEase(Ease::Linear).SetLoops(c.count, c.kind).OnEnd(Note("e"));
        Frames(c.frames);
        EXPECT_NEAR(node->LocalScale().x, c.expected, 1e-4) << c.count << " after " << c.frames;
        EXPECT_EQ(notes, c.notes) << c.count << " after " << c.frames;
        // Cases that are still running would go on writing to the node during the next one.
        tween.Kill();
    }
}

TEST_F(TweenTest, Killing) {
    Node* other = Node::Create("other", &root);
    // Enters four tweens: one on node, two on other, and a delay without a target. The first two
    // share a name, so killing by target and killing by name overlap.
    auto begin = [&] {
        notes.clear();
        node->SetLocalScale(0.f), other->SetLocalScale(0.f);
        Tween::Scale(*node, 1, 1).SetName("grow").OnEnd(Note("a"));
        Tween::Scale(*other, 1, 1).SetName("grow").OnEnd(Note("b"));
        Tween::Scale(*other, 2, 1).SetLoops(-1).OnEnd(Note("!"));  // endless ones just stop
        Tween::Delayed(1, Note("c"));
    };
    begin();
    EXPECT_EQ(Tween::KillOf(node, true), 1);
    EXPECT_EQ(notes, "a");
    EXPECT_EQ(node->LocalScale().x, 1);
    EXPECT_EQ(Tween::KillNamed("grow", true), 1);  // the other is over
    EXPECT_EQ(notes, "ab");
    // Null matches nothing, not even the delay, which has no target.
    EXPECT_EQ(Tween::KillOf(nullptr), 0);
    Tween::KillAll();
    Frames(20);
    EXPECT_EQ(notes, "ab");
    begin();
    // Without completion the scale stays where it was and neither end call comes; the delay has no
    // such name and still gives its "c".
    Tween::KillNamed("grow");
    Frames(10);
    EXPECT_EQ(notes, "c");
    EXPECT_EQ(node->LocalScale().x, 0);
    Tween::KillAll();
}

TEST_F(TweenTest, KillingAllWithCompletionCallsAfterTheSweep) {
    // All tweens are put to their end values before the first end call, so this one already reads
    // x as 7. The inner KillAll completes only the tween just begun, giving "new"; the move is off
    // the list by then, and its "m" follows when the outer call goes on.
    Tween::Scale(*node, 5, 1).OnEnd(Unowned([this] {
        notes += std::to_string(static_cast<int>(node->LocalPosition().x));
        Tween::Delayed(0.1f, Note("new"));  // not swept along
        Tween::KillAll(true);
    }));
    Tween::MoveLocalX(*node, 7, 1).OnEnd(Note("m"));
    Tween::KillAll(true);
    EXPECT_EQ(notes, "7newm");
}

TEST_F(TweenTest, WhatAnEndCallHeldMayBeginAnotherWhenItGoes) {
    for (int i = 0; i < 3; ++i) {
        // The pointer does not own the node; its deleter serves as a hook. It runs when the
        // finished tween lets go of its callback, so a new tween is entered while an old one is
        // being cleared away. All three must survive that.
        std::shared_ptr<const void> held(node, [this](const void*) { Tween::Delayed(0.1f, Note("e")); });
        Tween::Delayed(0.1f, Unowned([held] {}));
    }
    Frames(4);
    EXPECT_EQ(notes, "eee");
}

TEST_F(TweenTest, ADeadTargetEndsItSilently) {
    Tween tween = Tween::Scale(*node, 5, 1).OnEnd(Note("e"));
    node->SetActive(false);
    Frame();
    EXPECT_GT(node->LocalScale().x, 1);  // hidden nodes change too
    node->DestroyNow();
    // The handle knows at once, without waiting for a step.
    EXPECT_FALSE(tween.IsRunning());
    Frames(10);
    EXPECT_EQ(notes, "");
    EXPECT_EQ(Errors(), 0u);
}

TEST_F(TweenTest, ClocksAndFailures) {
    Clock::SetScale(0);
    Tween::Delayed(0.2f, Note("game"));
    Tween::Delayed(0.2f, Note("real")).SetClock(ClockKind::Real);
    // An exception in the setter ends this tween without its end call and logs one error; the
    // others run on.
    Tween::Float(0, 1, 0.1f, [](float) { throw std::runtime_error("rain"); })
        .SetClock(ClockKind::Real)
        .OnEnd(Note("!"));
    Frames(3);
    EXPECT_EQ(notes, "real");
    EXPECT_EQ(Errors(), 1u);  // it ended alone
}

TEST_F(TweenTest, SequencesKeepTheirOrderWhateverTheFrames) {
    for (double frame : {0.05, 0.4, 10.0}) {
        notes.clear();
        node->SetLocalPosition({0, 0});
        node->SetLocalScale(1.f);
        // Times within the sequence: a at 0, the first move until 0.5, then the jump to 50, the
        // second move until 1 with the scale beside it, a pause until 2, and d at 3, which makes
        // the whole 3 long. With the delay it ends at 3.5.
        auto sequence = Sequence()
                            .Call(Note("a"))
                            .Append(Tween::MoveLocalX(*node, 10, 0.5f).OnEnd(Note("b")))
                            .Call(Unowned([this] {
                                // The second move must start from here, so it may read its start
                                // only after this call, even when one frame of ten seconds covers
                                // both.
                                node->SetLocalPosition({50, 0});
                            }))
                            .Append(Tween::MoveLocalX(*node, 60, 0.5f).OnEnd(Unowned([this] {
                                notes += node->LocalPosition().x == 60 ? "c" : "?";
                            })))
                            .Join(Tween::Scale(*node, 2, 0.1f))
                            .Interval(1)
                            .InsertCall(3, Note("d"));  // past the end so far
        sequence.SetDelay(0.5f).OnEnd(Note("e"));
        Frame(0.45);
        EXPECT_EQ(notes, "");
        // Stops at 3.4 or later, and the extra tenth below reaches 3.5 for small frames. With 0.4
        // the last check is at 3.25, still before the end.
        for (double time = 0.45; time < 3.4; time += frame) {
            EXPECT_TRUE(sequence.IsRunning());
            Frame(frame);
        }
        Frame(0.1);
        EXPECT_EQ(notes, "abcde") << frame;
        EXPECT_EQ(node->LocalPosition().x, 60);
        EXPECT_EQ(node->LocalScale().x, 2);
    }
}

TEST_F(TweenTest, SequencesLoopWithAllTheirParts) {
    struct Case {
        LoopKind kind;
        const char* notes;
        float places[8];  // every 0.1 s
    } cases[] = {
        {LoopKind::Restart, "ab|ab|", {5, 10, 15, 20, 5, 10, 15, 20}},
        {LoopKind::BackAndForth, "ab|", {5, 10, 15, 20, 15, 10, 5, 0}},
    };
    for (const Case& c : cases) {
        notes.clear();
        node->SetLocalPosition({0, 0});
        Sequence sequence;
        sequence.Call(Note("a"))
            .Append(Tween::MoveLocalX(*node, 10, 0.2f).SetEase(Ease::Linear).OnEnd(Note("b")))
            .Append(Tween::MoveLocalX(*node, 20, 0.2f).SetEase(Ease::Linear).OnEnd(Note("|")))
            .SetLoops(2, c.kind);
        for (float place : c.places) {
            Frame();
            // A pass that begins anew ends first.
            EXPECT_NEAR(node->LocalPosition().x, place, 1e-3) << c.notes;
        }
        EXPECT_FALSE(sequence.IsRunning());
        EXPECT_EQ(notes, c.notes);
    }
}

TEST_F(TweenTest, CompletingASequenceRunsWhatIsLeft) {
    Sequence sequence;
    sequence.Append(Tween::Scale(*node, 2, 1).OnEnd(Note("a")))
        .Call(Note("b"))
        .Append(Tween::Scale(*node, 3, 1).OnEnd(Note("c")));
    sequence.OnEnd(Note("e"));
    Frames(12);
    EXPECT_EQ(notes, "ab");
    // At 1.2 seconds a and b are behind it, so completing adds only the second end and that of the
    // sequence.
    sequence.Kill(true);
    EXPECT_EQ(notes, "abce");
    EXPECT_EQ(node->LocalScale().x, 3);

    Sequence stopped;
    // Both calls lie at time 0 and fall into the same step, yet killing from the first holds back
    // the second and the end call.
    stopped.Call(Unowned([&] { stopped.Kill(); })).Call(Note("!")).OnEnd(Note("!"));
    Frames(2);
    EXPECT_EQ(notes, "abce");
}

TEST_F(TweenTest, PathsBeginAtTheirFirstPoint) {
    node->SetPosition({9, 9});
    Tween::Path(*node, {{1, 0}, {1, 1}, {4, 1}}, 1, false).SetEase(Ease::Linear);
    Frame(0);
    EXPECT_EQ(node->Position(), Vec3(1, 0));
    Frame(0.5);  // at an even speed
    // The way is 1 + 3 = 4 long, so half of it is one up and one along. Sharing time by points
    // instead would give the corner (1, 1).
    EXPECT_EQ(node->Position(), Vec3(2, 1));

    Path smooth({{0, 0}, {1, 1}, {2, 0}}, true);
    EXPECT_EQ(smooth.At(0.5f), Vec3(1, 1));
    EXPECT_EQ(smooth.At(1), Vec3(2, 0));
    Vec3 round = smooth.At(0.45f);
    EXPECT_GT(round.y, 0.93f);  // the corner is rounded: a straight way would be at 0.9
    // Equal points make a way of length 0, which must not be divided by.
    EXPECT_EQ(Path({{3, 3}, {3, 3}}, true).At(0.5f), Vec3(3, 3));
    EXPECT_EQ(Path({}, false).At(0.5f), Vec3());
}
