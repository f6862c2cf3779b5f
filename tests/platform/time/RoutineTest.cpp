/*
 * Checks when routines go on after a wait and what ends them. The small routines below add letters
 * to a shared string as they pass each point, so a test reads the order of events from it.
 * Starting one runs it at once up to its first wait, and frames carry it further. Most of them
 * keep a Held, whose mark shows the moment their locals are released, whether they finished, were
 * stopped or threw.
 */
#include "platform/time/Routine.h"

#include <stdexcept>
#include <string>

#include "platform/SceneTest.h"
#include "platform/time/Task.h"

using namespace Platform;

namespace {

class RoutineTest : public SceneTest {
protected:
    ~RoutineTest() override {
        // Routines still waiting write to notes when they are released, so they must go while that
        // member is alive. The clock's scale is shared too and may have been left at 0.
        StopAllShared();
        Clock::SetScale(1);
    }
    static void Frame(double seconds = 0.1) { SceneTest::Frame(seconds); }
    std::string notes;
};

class Owner : public Component {};

// Notes when it goes: a stand-in for an input lock.
struct Held {
    std::string& notes;
    char mark;
    ~Held() { notes += mark; }
};

Routine Walk(std::string& notes, Wait wait) {
    notes += 'a';
    co_await wait;
    notes += 'b';
}

Routine Hold(std::string& notes, char mark) {
    Held held{notes, mark};
    // Longer than any test lasts, so a '!' would mean that the wait was cut short and the routine
    // went on instead of being released.
    co_await Seconds(1000);
    notes += '!';
}

// The task is taken by value and so lives as long as the routine that waits for it.
Routine HoldUntil(std::string& notes, char mark, Task<> task) {
    Held held{notes, mark};
    co_await task;
    notes += '!';
}

Routine HidesItself(std::string& notes, Ref<Node> node) {
    Held held{notes, '/'};
    co_await NextFrame();
    node->SetActive(false);
    notes += 'h';
    co_await NextFrame();
    notes += '!';
}

Routine Outer(std::string& notes, RoutineHandle inner) {
    // Waits for a routine that was started separately and has a life of its own, unlike the part
    // in WithPart.
    co_await Finished(inner);
    notes += 'o';
}

Routine Inner(std::string& notes, int frames) {
    while (frames-- > 0) co_await NextFrame();
    notes += 'i';
}

Routine WithPart(std::string& notes, int frames) {
    Held held{notes, '/'};
    // Awaiting the routine itself makes it a part of this one: it runs within it and is stopped
    // along with it.
    co_await Inner(notes, frames);
    notes += 'o';
}

Routine StopsAll(std::string& notes) {
    Held held{notes, '/'};
    co_await NextFrame();
    StopAllShared();
    notes += 's';
    co_await NextFrame();
    notes += '!';
}

Routine EveryFramesEnd(std::string& notes, char mark, int times) {
    while (times-- > 0) {
        co_await EndOfFrame();
        notes += mark;
    }
}

Routine Throws(std::string& notes) {
    Held held{notes, '/'};
    co_await NextFrame();
    throw std::runtime_error("no bread");
}

}

TEST_F(RoutineTest, WaitsLastUntilALaterFrame) {
    bool asked = true;
    struct Case {
        const char* name;
        // A function, so that each wait is made just before its routine starts.
        std::function<Wait()> wait;
        int frames;
    } cases[] = {
        {"next frame", [] { return NextFrame(); }, 1},
        {"no time", [] { return Seconds(0); }, 1},
        {"less than no time", [] { return RealSeconds(-1); }, 1},
        {"half a second", [] { return Seconds(0.5); }, 5},
        {"half a real second", [] { return RealSeconds(0.5); }, 5},
        {"condition", [&] { return Until([&] { return asked; }); }, 1},
        {"nothing started", [] { return Finished(RoutineHandle()); }, 1},
    };
    for (const Case& c : cases) {
        notes.clear();
        auto routine = StartShared(Walk(notes, c.wait()));
        StepRoutines();  // this frame's step comes after the start
        // Runs all but the last of the expected frames: half a second at 0.1 a frame makes four
        // here, and the fifth below ends the wait. Waits that are met from the start still last
        // one frame.
        for (int i = 1; i < c.frames; ++i) Frame();
        EXPECT_EQ(notes, "a") << c.name;
        EXPECT_TRUE(routine.IsRunning()) << c.name;
        Frame();
        EXPECT_EQ(notes, "ab") << c.name;
        EXPECT_FALSE(routine.IsRunning()) << c.name;
    }
}

TEST_F(RoutineTest, StoppingReleasesWhatItHeldAndWhoWaits) {
    RoutineHandle held = StartShared(Hold(notes, 'x'));
    StartShared(Outer(notes, held));
    Frame();
    EXPECT_EQ(notes, "");
    held.Stop();
    // Stopping again does nothing; the mark is written once.
    held.Stop();
    EXPECT_EQ(notes, "x");
    Frame();
    // A stopped routine counts as finished for whoever waits for it, but the waiting one goes on
    // in the next frame, not inside Stop.
    EXPECT_EQ(notes, "xo");
}

TEST_F(RoutineTest, StoppingTheOuterOneLeavesARoutineOfItsOwnAlone) {
    RoutineHandle inner = StartShared(Inner(notes, 2));
    RoutineHandle outer = StartShared(Outer(notes, inner));
    outer.Stop();
    Frame(), Frame();
    // Stopping the one that waits leaves the inner one running to its end, and no 'o' follows.
    EXPECT_EQ(notes, "i");
}

TEST_F(RoutineTest, APartEndsWithItsRoutine) {
    StartShared(WithPart(notes, 0));
    EXPECT_EQ(notes, "i");  // the part ended in its first step, the whole goes on in a later frame
    Frame();
    EXPECT_EQ(notes, "io/");
    notes.clear();
    StartShared(WithPart(notes, 2));
    Frame(), Frame();
    // When the part ends in a later frame, the whole goes on in that same frame.
    EXPECT_EQ(notes, "io/");
    notes.clear();
    RoutineHandle whole = StartShared(WithPart(notes, 2));
    whole.Stop();
    Frame(), Frame();
    // The part is gone with the whole, so its 'i' does not come in the frames after.
    EXPECT_EQ(notes, "/");
}

TEST_F(RoutineTest, OneThatStopsAllFinishesItsStep) {
    StartShared(Hold(notes, 'x'));
    RoutineHandle self = StartShared(StopsAll(notes));
    Frame();
    // The other routine is released inside the call, hence 'x' first. The caller cannot be torn
    // down in the middle of its step, so it still writes 's' and ends at its next wait.
    EXPECT_EQ(notes, "xs/");
    EXPECT_FALSE(self.IsRunning());
    Frame();
    EXPECT_EQ(notes, "xs/");
}

TEST_F(RoutineTest, EndsOfFramesComeInOrderAndOnceAFrame) {
    StartShared(EveryFramesEnd(notes, '1', 2));
    StartShared(EveryFramesEnd(notes, '2', 3));
    // Each routine waits for the next end of frame right after its mark, which must not be met
    // again in the same frame. In the third frame the first routine has finished.
    for (const char* expected : {"12", "1212", "12122"}) {
        Frame();
        EXPECT_EQ(notes, expected);
    }
}

TEST_F(RoutineTest, AFailureEndsTheRoutineAlone) {
    ExpectError("no bread");
    StartShared(Throws(notes));
    StartShared(Walk(notes, NextFrame()));
    Frame();
    // Walk writes 'a' when started. In the frame the first routine throws and releases its Held,
    // and the second still goes on.
    EXPECT_EQ(notes, "a/b");
    EXPECT_NE(Log::Entries().back().text.find("no bread"), std::string::npos);
}

TEST_F(RoutineTest, FixedStepsAndAStandingClock) {
    Frame(0.02);
    StartShared(Walk(notes, FixedStep()));
    // Half a fixed step is not enough; the second 0.01 completes it.
    Frame(0.01);
    EXPECT_EQ(notes, "a");
    Frame(0.01);
    EXPECT_EQ(notes, "ab");
    Clock::SetScale(0);
    StartShared(Walk(notes, Seconds(0.1)));
    // At a scale of 0 no game time passes, so five seconds do not end a wait of 0.1.
    Frame(5);
    EXPECT_EQ(notes, "aba");
}

TEST_F(RoutineTest, EndsWithItsOwnerAtOnce) {
    struct Case {
        const char* name;
        std::function<void(Node& parent, Owner& owner)> end;
        bool ends;
    } cases[] = {
        {"hidden with its parent and shown again", [](Node& p, Owner&) { p.SetActive(false), p.SetActive(true); },
         true},
        {"removed", [](Node&, Owner& o) { o.RemoveNow(); }, true},
        {"destroyed with its parent", [](Node& p, Owner&) { p.DestroyNow(); }, true},
        {"stopped", [](Node&, Owner& o) { StopAll(&o); }, true},
        {"disabled", [](Node&, Owner& o) { o.SetEnabled(false); }, false},
        {"another node hidden", [](Node& p, Owner&) { Node::Create("other", p.Parent())->SetActive(false); }, false},
    };
    for (const Case& c : cases) {
        notes.clear();
        TaskSource<> source;
        Node* parent = Node::Create("parent", &root);
        Owner* owner = Node::Create("node", parent)->Attach<Owner>();
        auto waiting = Start(owner, HoldUntil(notes, 'x', source.GetTask()));
        Start(owner, Hold(notes, 'y'));
        // Ending the owner must release both routines inside this call, in the order they were
        // started. Hiding ends them even if the node is shown again straight away, while disabling
        // the component does not.
        c.end(*parent, *owner);
        EXPECT_EQ(notes, c.ends ? "xy" : "") << c.name;
        EXPECT_NE(waiting.IsRunning(), c.ends) << c.name;
        // Completing the task resumes a routine that still waits at once, without a frame, giving
        // "!x". Where the routine has ended, it must not be resumed any more.
        source.Complete();
        EXPECT_EQ(notes, c.ends ? "xy" : "!x") << c.name;
    }
}

TEST_F(RoutineTest, OnAHiddenNodeItLastsUntilItsNextStep) {
    Node* node = Node::Create("node", &root);
    Owner* owner = node->Attach<Owner>();
    node->SetActive(false);
    // A hidden owner does not prevent the start: the routine runs to its first wait and is checked
    // when its next step is due.
    Start(owner, Walk(notes, NextFrame()));
    node->SetActive(true);  // shown in time
    Frame();
    EXPECT_EQ(notes, "ab");
    node->SetActive(false);
    auto late = Start(owner, Walk(notes, NextFrame()));
    // Hiding some other node must not end the routine early; it ends in the frame below, without
    // its 'b'.
    Node::Create("other", &root)->SetActive(false);
    EXPECT_TRUE(late.IsRunning());
    Frame();
    EXPECT_FALSE(late.IsRunning());
    EXPECT_EQ(notes, "aba");
}

TEST_F(RoutineTest, OneThatHidesItsNodeFinishesItsStep) {
    Node* node = Node::Create("node", &root);
    Start(node->Attach<Owner>(), HidesItself(notes, node));
    Frame(), Frame();
    // The step that hides its own node runs on to its next wait, so 'h' is written before the
    // release, and the last '!' is not reached.
    EXPECT_EQ(notes, "h/");
}
