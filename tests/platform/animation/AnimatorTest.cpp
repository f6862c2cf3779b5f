#include "platform/animation/Animator.h"

#include <functional>

#include "platform/SceneTest.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/widgets/Image.h"

using namespace Platform;

namespace {

class Listener : public Component, public AnimationCallReceiver {
public:
    void OnAnimationCall(const std::string& name) override {
        heard += name + " ";
        if (then) then(name);
    }
    std::string heard;
    std::function<void(const std::string&)> then;
};

class AnimatorTest : public SceneTest {
protected:
    AnimatorTest() {
        node->Attach<Listener>();
        Node::Create("Icon", Node::Create("Root", node))->Attach<Image>();
    }
    ~AnimatorTest() override { Clock::SetScale(1); }

    static AnimationControllerPtr Read(std::string_view xml, std::string* problems = nullptr) {
        auto findSprite = [](const std::string& name) {
            auto sprite = std::make_shared<Sprite>();
            sprite->name = name;
            return name == "missing" ? nullptr : sprite;
        };
        return ReadController(xml, findSprite, [problems](int line, const std::string& text) {
            if (problems)
                *problems += std::to_string(line) + ": " + text + "\n";
            else
                ADD_FAILURE() << line << ": " << text;
        });
    }
    Animator& Animate(std::string_view xml) {
        auto* animator = node->Require<Animator>();
        animator->SetController(Read(xml));
        return *animator;
    }
    static void Frame(double seconds = 0.1) { SceneTest::Frame(seconds); }
    std::string Heard() { return std::exchange(node->Get<Listener>()->heard, ""); }

    Node* node = Node::Create("node", &root);
};

constexpr const char* popup = R"(<animation>
  <state name="appear" next="idle">
    <track scale="0, 2 at 0.2 Linear, 1 at 0.3 Linear" alpha="0, 1 at 0.1 Linear"/>
    <track node="Root/Icon" sprite="bud, bloom at 0.2" color="#FF0000, #0000FF80 at 0.2 Linear"/>
    <call name="half" at="0.15"/>
    <call name="end" at="0.3"/>
  </state>
  <state name="idle" loops="yes">
    <track shift="0 0, 10 0 at 0.2 Linear"/>
    <call name="round" at="0.1"/>
  </state>
  <state name="Appear"/>
</animation>)";

}

TEST_F(AnimatorTest, PlaysItsFirstStateThenTheNext) {
    Animator& animator = Animate(popup);
    auto* icon = node->Find("Root/Icon")->Get<Image>();
    EXPECT_EQ(node->LocalScale().x, 0);  // nothing is seen in the wrong pose before the first frame
    EXPECT_EQ(icon->GetSprite()->name, "bud");
    Frame();  // begun in the frame before
    EXPECT_NEAR(node->LocalScale().x, 1, 1e-5);
    EXPECT_EQ(node->Get<CanvasGroup>()->Alpha(), 1);
    EXPECT_NEAR(icon->GetColor().r, 0.5f, 1e-3);
    EXPECT_EQ(icon->GetSprite()->name, "bud");
    EXPECT_EQ(Heard(), "");
    Frame();
    EXPECT_EQ(icon->GetSprite()->name, "bloom");
    EXPECT_EQ(Heard(), "half ");
    Frame();
    EXPECT_EQ(node->LocalScale().x, 1);
    EXPECT_EQ(Heard(), "end ");
    EXPECT_EQ(animator.CurrentState(), "idle");
    Vec2 home = node->AnchoredPosition();
    Frame();  // the state that follows begins with this frame
    EXPECT_EQ(node->AnchoredPosition(), home + Vec2(5, 0));
    node->SetAnchoredPosition(node->AnchoredPosition() + Vec2{100, 0});  // moved by somebody else
    Frame(0.15);
    EXPECT_EQ(node->AnchoredPosition(), home + Vec2(102.5f, 0));
    Frame(10);  // a long frame calls once
    EXPECT_EQ(Heard(), "round round ");
}

TEST_F(AnimatorTest, ShowingIsReplay) {
    Animator& animator = Animate(popup);
    Frame(0.25);
    Frame(0.25);
    node->SetActive(false);
    Frame();
    node->SetActive(true);
    EXPECT_EQ(animator.CurrentState(), "appear");
    EXPECT_EQ(node->LocalScale().x, 0);

    // What another component asks for while the node is being shown counts.
    struct Chooser : Component {
        void OnCreate() override { GetNode().Get<Animator>()->Play("idle"); }
    };
    Node* hidden = Node::Create("hidden", &root);
    hidden->SetActive(false);
    auto* other = static_cast<Animator*>(hidden->AttachUncreated(TypeOf<Animator>()));
    other->SetController(animator.Controller());
    hidden->AttachUncreated(TypeOf<Chooser>());
    hidden->SetActive(true);
    EXPECT_EQ(other->CurrentState(), "idle");
}

TEST_F(AnimatorTest, OneThatResumesGoesOnWhereItWas) {
    Animator& animator = Animate(popup);
    animator.resumes = true;
    Frame(1);
    EXPECT_EQ(animator.CurrentState(), "idle");
    node->SetActive(false);
    Frame();
    node->SetActive(true);
    Frame();
    EXPECT_EQ(animator.CurrentState(), "idle");
}

TEST_F(AnimatorTest, NothingStaysHalfwayAtRest) {
    Animator& animator = Animate(R"(<animation>
      <state name="shown"><track alpha="0, 1 at 0.2"/></state>
      <state name="idle"/>
      <state name="shake"><track scale="1, 2 at 0.2 Linear, 1 at 0.4 Linear"/></state>
      <state name="sway" loops="yes"><track angle="0, 20 at 0.2 Linear, 5 at 0.4 Linear"/></state>
    </animation>)");
    animator.Play("shake");
    Frame();
    Frame();
    EXPECT_GT(node->LocalScale().x, 1);
    node->SetActive(false);
    EXPECT_EQ(node->LocalScale().x, 1);
    node->SetLocalScale(3);  // what is set meanwhile holds
    node->SetActive(true);
    EXPECT_EQ(node->LocalScale().x, 3);

    animator.Play("sway");
    Frame();
    Frame();
    EXPECT_GT(node->LocalAngle(), 0);
    animator.Play("idle");
    EXPECT_EQ(node->LocalAngle(), 0);
}

TEST_F(AnimatorTest, AnswersAboutStates) {
    Animator& animator = Animate(popup);
    Frame();
    EXPECT_FALSE(animator.Play("disappear"));
    EXPECT_EQ(animator.CurrentState(), "appear");
    EXPECT_TRUE(animator.HasState("Appear"));
    EXPECT_FLOAT_EQ(animator.ClipLength("appear"), 0.3f);
    EXPECT_EQ(animator.ClipLength("APPEAR"), 1);
    EXPECT_TRUE(animator.Play("appear", 0.5f));
    EXPECT_NEAR(node->LocalScale().x, 1.5f, 1e-5);
    animator.Advance(0);
    EXPECT_EQ(Heard(), "half ");
}

TEST_F(AnimatorTest, ACallMayPlayAnotherStateOrEndTheView) {
    Animator& animator = Animate(popup);
    node->Get<Listener>()->then = [&](const std::string& name) {
        if (name == "half") animator.Play("Appear");
    };
    Frame(1);
    EXPECT_EQ(Heard(), "half ");  // the end of the first state never comes
    EXPECT_EQ(animator.CurrentState(), "Appear");
    node->Get<Listener>()->then = [&](const std::string&) { node->DestroyNow(); };
    animator.Play("appear");
    Frame(), Frame(1);
    EXPECT_EQ(Errors(), 0u);
}

TEST_F(AnimatorTest, SpeedClockAndFading) {
    Animator& animator = Animate(popup);
    Clock::SetScale(0);
    Frame();
    EXPECT_EQ(node->LocalScale().x, 0);
    animator.clock = ClockKind::Real;
    animator.speed = 0.5f;
    Frame();
    EXPECT_NEAR(node->LocalScale().x, 0.5f, 1e-5);
    animator.speed = 1;
    animator.SetController(
        Read(R"(<animation><state name="a"/><state name="b"><track scale="3" angle="90"/></state></animation>)"));
    animator.CrossFade("b", 0.2f);
    EXPECT_NEAR(node->LocalScale().x, 0.5f, 1e-5);
    Frame();
    EXPECT_NEAR(node->LocalScale().x, 1.75f, 1e-5);
    EXPECT_NEAR(node->LocalAngle(), 45, 1e-3);
    Frame();
    EXPECT_NEAR(node->LocalScale().x, 3, 1e-5);
}

TEST_F(AnimatorTest, TellsWhatIsWrongAndWhere) {
    struct Case {
        const char *xml, *problems;
    } cases[] = {
        {"<animation>\n<state name='a'>", "2: "},
        {"<animation>\n<state name='a' next='b'/></animation>", "2: there is no state \"b\"\n"},
        {"<animation>\n<state name='a'/>\n<state name='a'/></animation>", "3: \"a\" is here twice\n"},
        {"<animation><state name='a'>\n<track scael='1'/></state></animation>", "2: nobody knows scael\n"},
        {"<animation><state name='a'><track\nscale='1, 2 at 0.1 OutBakc'/></state></animation>",
         "1: scale can't have the key \" 2 at 0.1 OutBakc\"\n"},
        {"<animation><state name='a'><track scale='1 at 1, 2'/></state></animation>",
         "1: the keys of scale are not in order of time\n"},
        {"<animation><state name='a'><track place='1'/></state></animation>", "1: place can't have the key \"1\"\n"},
        {"<animation><state name='a'><track sprite='missing'/></state></animation>",
         "1: sprite can't have the key \"missing\"\n"},
        {"<animation><state name='a'><call name='x'/></state></animation>", "1: at wants a number of seconds\n"},
    };
    for (const Case& c : cases) {
        std::string problems;
        auto controller = Read(c.xml, &problems);
        ASSERT_TRUE(controller);
        EXPECT_NE(problems.find(c.problems), std::string::npos) << c.xml << "\n" << problems;
    }
}
