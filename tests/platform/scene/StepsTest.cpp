// When the steps of components run, and what they may do meanwhile.
#include <functional>
#include <stdexcept>

#include "platform/SceneTest.h"

using namespace Platform;

namespace {

std::string story;  // steps as they ran: "a.Create a.Show "

// Tells each of its steps, and then does what the test wants done there.
class Teller : public Component {
public:
    void OnCreate() override { Tell("Create"); }
    void OnShow() override { Tell("Show"); }
    void OnStart() override { Tell("Start"); }
    void OnFrame() override { Tell("Frame"); }
    void OnHide() override { Tell("Hide"); }
    void OnDestroy() override { Tell("Destroy"); }
    void OnQuit() override { Tell("Quit"); }
    void OnPause(bool paused) override { Tell(paused ? "Pause" : "Resume"); }

    // Called with the name of each step after it was noted. Tests use it to throw, hide, move or
    // destroy in the middle of a step.
    std::function<void(const std::string&)> then;

private:
    void Tell(const std::string& step) {
        // Written before then is called, so the story has the right order even if that call
        // triggers further steps or throws.
        story += GetNode().Name() + "." + step + " ";
        if (then) then(step);
    }
};

class StepsTest : public SceneTest {
protected:
    StepsTest() { story.clear(); }
    void TearDown() override {
        // The callbacks hold references to locals of the test body, which has returned by now, and
        // the steps that end the tree would still call them.
        for (Teller* teller : root.GetInChildren<Teller>()) teller->then = nullptr;
        SceneTest::TearDown();
    }
    static Teller* Make(const char* name, Node* parent, bool active = true) {
        Node* node = Node::Create(name, parent);
        // Set before attaching, so a teller on a hidden node gets Create and no Show.
        node->SetActive(active);
        return node->Attach<Teller>();
    }
    // Empties the story as it returns it, so each check sees just what ran since the last one.
    static std::string Told() { return std::exchange(story, ""); }
};

}

TEST_F(StepsTest, LifeOfAComponent) {
    Teller* a = Make("a", &root, false);
    // Create runs on attaching even when the node is hidden. Show waits for the node to be shown,
    // and Start for the frame after that.
    EXPECT_EQ(Told(), "a.Create ");
    Frame();
    EXPECT_EQ(Told(), "");
    a->GetNode().SetActive(true);
    EXPECT_EQ(Told(), "a.Show ");
    Frame();
    EXPECT_EQ(Told(), "a.Start a.Frame ");
    // Disabling tells Hide once. While disabled, hiding and showing the node tells nothing.
    a->SetEnabled(false);
    a->GetNode().SetActive(false);
    Frame();
    a->GetNode().SetActive(true);
    EXPECT_EQ(Told(), "a.Hide ");
    a->SetEnabled(true);
    Frame();
    // Show comes again, but Start is told once in a component's life.
    EXPECT_EQ(Told(), "a.Show a.Frame ");
    Ref<Teller> ref = a;
    // Destroy waits for the end of the frame: until then the node is found, the reference holds
    // and the frame step still runs. Hide and Destroy follow together.
    a->GetNode().Destroy();
    EXPECT_EQ(Told(), "");
    EXPECT_TRUE(ref && root.Find("a"));
    Frame();
    EXPECT_EQ(Told(), "a.Frame a.Hide a.Destroy ");
    EXPECT_FALSE(ref || root.Find("a"));
}

TEST_F(StepsTest, WhatAStepShowsStartsInTheSameFrameAndStepsInTheNext) {
    Teller* a = Make("a", &root);
    a->then = [&](const std::string& step) {
        if (step == "Frame" && !root.Find("b")) Make("b", &root);
    };
    Frame();
    // Create and Show run inside the call that makes b, so they come straight after a.Frame. Start
    // follows later in the same frame, while the first Frame step waits for the next one.
    EXPECT_EQ(Told(), "a.Create a.Show a.Start a.Frame b.Create b.Show b.Start ");
    Frame();
    EXPECT_EQ(Told(), "a.Frame b.Frame ");
}

TEST_F(StepsTest, FrameStepsComeInOrderOfCreationAlsoAfterHiding) {
    for (const char* name : {"a", "b", "c"}) Make(name, &root);
    Frame();
    root.Find("a")->SetActive(false);
    // Neither c's new place in the tree nor a's late showing may change the order of the steps.
    root.Find("c")->SetFirstSibling();
    Frame();
    root.Find("a")->SetActive(true);
    Told();
    Frame();
    EXPECT_EQ(Told(), "a.Frame b.Frame c.Frame ");
}

TEST_F(StepsTest, HidingAndEndingGoDownwardsAndSpareAChildThatIsMovedAway) {
    for (const char* when : {"Hide", "Destroy"}) {
        Teller* top = Make("top", &root);
        Node* saved = &Make("saved", &top->GetNode())->GetNode();
        Make("lost", &top->GetNode());
        top->then = [&](const std::string& step) {
            // While the parent's steps run, its children must still be reachable and intact.
            EXPECT_EQ(top->GetNode().Find("lost")->Name(), "lost");
            if (step == when) saved->SetParent(&root);
        };
        Told();
        top->GetNode().DestroyNow();
        // Hide goes through the whole branch before the first Destroy. Moved away in top.Hide,
        // saved has not been reached and hears nothing. Moved in top.Destroy, it was already
        // hidden, so it is shown again below the root.
        EXPECT_EQ(Told(), std::string(when) == "Hide"
                              ? "top.Hide lost.Hide top.Destroy lost.Destroy "
                              : "top.Hide saved.Hide lost.Hide top.Destroy saved.Show lost.Destroy ");
        EXPECT_TRUE(root.Find("saved") == saved && saved->IsActive());
        saved->DestroyNow();
        Frame();
    }
}

TEST_F(StepsTest, StepsMayDestroyWhatComesNext) {
    for (const char* name : {"a", "b", "c"}) Make(name, &root);
    Frame();
    Told();
    root.Find("a")->Get<Teller>()->then = [&](const std::string& step) {
        // Acts once, in the first frame step, and not when b is already gone.
        if (step != "Frame" || !root.Find("b")) return;
        root.Find("b")->DestroyNow();
        // Takes the component and leaves its node, unlike the line above. Both were still due in
        // this frame and must get no Frame step after their end.
        root.Find("c")->Get<Teller>()->RemoveNow();
    };
    Frame();
    EXPECT_EQ(Told(), "a.Frame b.Hide b.Destroy c.Hide c.Destroy ");
    EXPECT_TRUE(root.Find("c") && !root.Find("c")->Get<Teller>());
    // Here the step destroys the very node it runs on.
    root.Find("a")->Get<Teller>()->then = [&](const std::string&) { root.Find("a")->DestroyNow(); };
    Frame();
    EXPECT_EQ(Told(), "a.Frame a.Hide a.Destroy ");
}

TEST_F(StepsTest, AShowStepMayHideItsOwnTree) {
    Teller* top = Make("top", &root, false);
    Make("child", &top->GetNode());
    top->then = [&](const std::string& step) {
        if (step == "Show") top->GetNode().SetActive(false);
    };
    Told();
    top->GetNode().SetActive(true);
    // The child was not yet shown when its parent hid the tree again, so it gets neither Show nor
    // Hide.
    EXPECT_EQ(Told(), "top.Show top.Hide ");
}

TEST_F(StepsTest, AThrowingStepEndsAloneAndComesAgain) {
    Teller* a = Make("a", &root);
    Make("b", &root);
    Frame();
    Told();
    a->then = [](const std::string&) { throw std::runtime_error("no cell"); };
    Frame();
    Frame();
    // The failure neither stops b nor disables a, which is called and fails again in the second
    // frame. Each failure is logged with the exception's text.
    EXPECT_EQ(Told(), "a.Frame b.Frame a.Frame b.Frame ");
    ASSERT_EQ(Errors(), 2u);
    EXPECT_NE(Log::Entries().back().text.find("no cell"), std::string::npos);
}

TEST_F(StepsTest, ARemovedComponentIsNotFoundAndEndsWithTheFrame) {
    Ref<Teller> a = Make("a", &root);
    a->Remove();
    EXPECT_EQ(root.Find("a")->Get<Teller>(), nullptr);
    // The removed one is still alive until the frame ends but no longer counts, so Require has to
    // make a new one.
    Teller* second = root.Find("a")->Require<Teller>();
    Frame();
    EXPECT_FALSE(a);
    EXPECT_EQ(root.Find("a")->Get<Teller>(), second);
    EXPECT_EQ(root.Find("a")->Components().size(), 1u);
}

TEST_F(StepsTest, AllQuitStepsComeBeforeAnyEnd) {
    Make("a", &root);
    Make("b", &root, false);
    Frame();
    Told();
    bool wasQuitting = false;
    // Runs at each of a's steps and keeps the latest answer: false after the pauses, true in the
    // steps of quitting.
    root.Find("a")->Get<Teller>()->then = [&](const std::string&) { wasQuitting = App::IsQuitting(); };
    App::Pause(true);
    App::Pause(false);
    EXPECT_FALSE(wasQuitting);
    Callback<> save([] { story += "save "; });
    App::LastWrites().Add(save);
    App::Quit();
    App::LastWrites().Remove(save);
    // The hidden b hears neither pause nor resume, yet it gets its Quit. The last writes come
    // after all Quit steps and before any Hide or Destroy, so they can save what those steps
    // changed. With no Show before, b has no Hide.
    EXPECT_EQ(Told(), "a.Pause a.Resume a.Quit b.Quit save a.Hide a.Destroy b.Destroy ");
    EXPECT_TRUE(wasQuitting);
    // Starts the application again for whatever runs next.
    App::Begin();
}

// A broken view may lack the node on which a window puts a component with a timer.
TEST_F(StepsTest, WhatWasAttachedToAMissingNodeEndsWithTheGame) {
    ExpectError("has no child");
    // Child logs the missing name and still gives a node to attach to. That node is not in the
    // tree, so the component's end has to come from quitting.
    Ref<Teller> lost = root.Child("nothing").Attach<Teller>();
    App::Quit();
    App::Begin();
    EXPECT_FALSE(lost);
}

TEST_F(StepsTest, FiftyFixedStepsASecondAndFiveAFrameAtMost) {
    static int steps;
    struct Counter : Component {
        void OnFixed() override { ++steps; }
    };
    Node::Create("a", &root)->Attach<Counter>();
    // A frame without time lets the component begin without adding to the time for fixed steps.
    Frame(0);
    struct {
        double seconds;
        int expected;
    } const cases[] = {{0.01, 0}, {0.01, 1}, {0.1, 5}, {3, 5}, {0.02, 1}};
    for (auto [seconds, expected] : cases) {
        steps = 0;
        Frame(seconds);
        EXPECT_EQ(steps, expected) << seconds;
    }
}
