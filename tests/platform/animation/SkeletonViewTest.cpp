#include "platform/animation/SkeletonView.h"

#include "platform/SceneTest.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/Image.h"

using namespace Platform;

namespace {

class SkeletonViewTest : public SceneTest {
protected:
    SkeletonViewTest() {
        Node::Create("Arm", &view->GetNode())->Attach<Image>();
        view->SetData(ReadController(R"(<animation>
            <state name="work"><track node="Arm" angle="0, 40 at 0.4 Linear"/><call name="start" at="0"/></state>
            <state name="idle"><track node="Arm" angle="10"/></state>
            <state name="nod"><track node="Arm" shift="0 0, 0 -4 at 0.4 Linear"/></state>
            <skin name="gold"><track node="Arm" color="#FFFF00"/></skin>
        </animation>)",
                                     nullptr,
                                     [](int line, const std::string& text) { ADD_FAILURE() << line << ": " << text; }));
        view->mixTime = 0;
    }
    static void Frame(double seconds = 0.1) { SceneTest::Frame(seconds); }
    float Angle() { return view->GetNode().Find("Arm")->LocalAngle(); }
    // Notes each pass.
    SkeletonEntryPtr Play(const char* animation, bool loop, float timeScale = 1) {
        auto entry = view->Set(0, animation, loop);
        entry->timeScale = timeScale;
        view->Advance(0);
        entry->completed.Add(Unowned([this](SkeletonEntry&) { notes += "c"; }));
        entry->called.Add(Unowned([this](const std::string& name) { notes += name + " "; }));
        return entry;
    }
    SkeletonView* view = Node::Create("view", &root)->Attach<SkeletonView>();
    std::string notes;
};

}

TEST_F(SkeletonViewTest, CompletesOnceAndRestsWhileHidden) {
    auto entry = Play("work", false);
    Frame();
    Frame();
    EXPECT_NEAR(Angle(), 20, 1e-3);
    view->GetNode().SetActive(false);
    Frame(5);
    view->GetNode().SetActive(true);
    EXPECT_FALSE(entry->isComplete);
    Frame(), Frame();
    EXPECT_TRUE(entry->isComplete);
    EXPECT_NEAR(Angle(), 40, 1e-3);
    Frame(5);
    EXPECT_EQ(notes, "c");
}

TEST_F(SkeletonViewTest, WhatIsMissingCompletesToo) {
    for (bool loop : {false, true}) {
        notes.clear();
        Play("sleep", loop);
        EXPECT_EQ(notes, "");
        Frame();
        Frame();
        EXPECT_EQ(notes, "c");
    }
    view->SetData(nullptr);
    Play("work", false);
    Frame();
    EXPECT_EQ(notes, "cc");
}

TEST_F(SkeletonViewTest, GoesRoundBothWays) {
    auto entry = Play("work", true);
    Frame(0.3);
    EXPECT_NEAR(Angle(), 30, 1e-3);
    Frame(0.2);
    EXPECT_NEAR(Angle(), 10, 1e-3);
    EXPECT_EQ(notes, "start c");

    notes.clear();
    entry = Play("work", false, -2);
    EXPECT_NEAR(Angle(), 40, 1e-3);
    Frame();
    EXPECT_NEAR(Angle(), 20, 1e-3);
    EXPECT_EQ(notes, "");
    Frame();
    EXPECT_NEAR(Angle(), 0, 1e-3);
    EXPECT_EQ(notes, "c");
}

TEST_F(SkeletonViewTest, MixesOnASwitchAndDresses) {
    Play("work", false);
    Frame(0.4);
    view->mixTime = 0.2f;
    Play("idle", true);
    EXPECT_NEAR(Angle(), 40, 1e-3);
    Frame(0.1);
    EXPECT_NEAR(Angle(), 25, 1e-3);
    EXPECT_TRUE(view->SetSkin("gold"));
    EXPECT_FALSE(view->SetSkin("silver"));
    EXPECT_EQ(view->GetNode().Find("Arm")->Get<Image>()->GetColor(), Color::Hex(0xFFFF00));
}

TEST_F(SkeletonViewTest, AStillPoseFadesInToItsEnd) {
    view->mixTime = 0.2f;
    Play("work", /*loop=*/false);
    for (int frame = 0; frame < 5; ++frame) Frame();
    Play("idle", /*loop=*/true);
    for (int frame = 0; frame < 4; ++frame) Frame();
    EXPECT_NEAR(Angle(), 10, 1e-3);
}

TEST_F(SkeletonViewTest, ACopyStartsByItself) {
    EXPECT_TRUE(AttachAnimator(view->GetNode(), view->Data()));  // as views do it
    EXPECT_FALSE(view->GetNode().Get<Animator>());
    view->startAnimation = "work";
    view->startLoops = false;
    Node* copy = Node::Copy(view->GetNode(), &root);
    auto entry = copy->Get<SkeletonView>()->Current(0);
    ASSERT_TRUE(entry);
    EXPECT_EQ(entry->name, "work");
    Frame(), Frame();
    EXPECT_GT(copy->Find("Arm")->LocalAngle(), 5);
    EXPECT_EQ(Angle(), 0);
}

TEST_F(SkeletonViewTest, WhoBeginsAnewInTheMiddleOfANodStaysInPlace) {
    Node* copy = nullptr;
    for (int i = 0; i < 5; ++i) {
        Play("nod", true);
        Frame(0.2);
        copy = Node::Copy(view->GetNode(), &root);
        view->ClearAll();
    }
    Play("nod", true);
    EXPECT_NEAR(view->GetNode().Find("Arm")->AnchoredPosition().y, 0, 1e-3);
    copy->Get<SkeletonView>()->Set(0, "nod", true);
    copy->Get<SkeletonView>()->Advance(0);
    EXPECT_NEAR(copy->Find("Arm")->AnchoredPosition().y, 0, 1e-3);
}
