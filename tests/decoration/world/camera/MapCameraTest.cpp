#include "common/events/EventDispatcher.h"
#include "common/events/EventEnum.h"
#include "decoration/world/ShownWorldTest.h"
#include "decoration/world/camera/WorldHost.h"
#include "platform/animation/Animator.h"
#include "platform/widgets/Image.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/windows/UIRoot.h"

using namespace Game;
using testing::ElementsAre;

namespace {

class MapCameraTest : public ShownWorldTest {
protected:
    static void Swipe(Vec2 step) {
        Vec2 at{384, 683};
        Press(at);
        for (int i = 0; i < 5; ++i) Move(at += step);
        Lift(at);
    }
};

struct WatchedHome : WorldHost {
    void ShowHomeUI(bool shown) override { isShown = shown; }
    void StartGuideLogic() override { ++guideStarts; }

    bool isShown = true;
    int guideStarts = 0;
};

}

TEST_F(MapCameraTest, ASwipeGlidesOnAndComesToRest) {
    EnterWorld();
    float fingerGlide = 0;
    for (auto pointer : {PinchMapComponent::Pointer::Finger, PinchMapComponent::Pointer::Mouse}) {
        Map().pointer = pointer;
        Look({16, 22});
        Swipe({-20, 0});
        float lifted = Centre().x;
        EXPECT_NEAR(lifted, 17.025f, 0.002f);
        Run(1);
        float rest = Centre().x;
        EXPECT_GT(rest - lifted, fingerGlide + 0.5f);
        fingerGlide = rest - lifted;
        Run(0.2);
        EXPECT_EQ(Centre(), (Vec2{rest, 22}));
    }

    InputLock lock(nullptr, "test");
    Vec2 before = Centre();
    Swipe({-20, 0});
    EXPECT_EQ(Centre(), before);
}

TEST_F(MapCameraTest, TheGroundStaysUnderTheFingerAtAnyFrameRateAndAcrossWidgets) {
    EnterWorld();
    Node* widget = Node::Create("Widget", UIRoot::Instance().mWorldUIRoot);
    widget->Attach<Image>();  // in the middle of the screen
    for (double rate : {30., 60., 144.}) {
        Look({16, 22}, 0.8f);
        Vec2 at{184, 683};
        Vec3 grabbed = ScreenToWorld(at, Deco().GetCamera());
        Press(at);
        int framesOverWidget = 0;
        for (int i = 0; i < 10; ++i) {
            Input::Feed(0, TouchPhase::Moved, at += {40, 2});
            Frame(1 / rate);
            framesOverWidget += Input::IsOverWidget();
        }
        Lift(at += {15, 0});
        EXPECT_GT(framesOverWidget, 0);
        EXPECT_LT((WorldToScreen(grabbed, Deco().GetCamera()) - at).Length(), 0.1f) << rate;
    }

    Look({16, 22});
    Press({484, 683});
    for (float x = 464; x >= 384; x -= 20) Move({x, 683});
    Lift({384, 683});
    ASSERT_TRUE(Input::IsOverWidget());
    float lifted = Centre().x;
    Run(1);
    EXPECT_GT(Centre().x, lifted + 0.5f);
}

TEST_F(MapCameraTest, TheViewNeverLeavesTheWorldAtAnyZoomOrScreenShape) {
    EnterWorld();
    Move({384, 600});  // An earlier test may have left the mouse over a button.
    for (int height : {1024, 1700, 1366}) {
        Screen::SetSize(768, height);
        for (Vec2 corner : {Vec2{0, 0}, Vec2{32, 44}}) {
            Look(corner, 0.6f);
            for (int notch = 0; notch < 12; ++notch) Input::FeedWheel({0, -1}, {384, 600}), Frame();
            EXPECT_FLOAT_EQ(Map().GetRelativeCameraScale(), 1);
            Swipe(corner.x == 0 ? Vec2{30, 30} : Vec2{-30, -30});
            Vec2 pixels = corner.x == 0 ? Vec2{} : Vec2{768, float(height)};
            EXPECT_LT((ScreenToWorld(pixels, Deco().GetCamera()).XY() - corner).Length(), 1e-3f) << height;
        }
    }
    Screen::SetSize(1600, 900);
    Input::FeedWheel({0, -1}, {800, 400}), Frame();
    EXPECT_NEAR(ScreenToWorld({0, 450}, Deco().GetCamera()).x, 0, 1e-3f);
    EXPECT_NEAR(ScreenToWorld({1600, 450}, Deco().GetCamera()).x, 32, 1e-3f);
    View().Camera().FocusArea(104);  // as when the area is complete
    Run(1.1);
    EXPECT_NEAR(ScreenToWorld({1600, 450}, Deco().GetCamera()).x, 32, 1e-3f);
    Screen::SetSize(768, 1366);
}

TEST_F(MapCameraTest, APinchZoomsByTheDistanceOfTheFingers) {
    EnterWorld();
    Look({16, 22});
    Input::Feed(1, TouchPhase::Began, {400, 600});
    Press({300, 600});
    Move({275, 600});
    EXPECT_NEAR(Map().CurrentCameraScale(), 0.8f, 1e-4f);
    Move({10, 600});
    EXPECT_FLOAT_EQ(Map().GetRelativeCameraScale(), -1);
    Input::Feed(1, TouchPhase::Ended, {400, 600});
    Lift({10, 600});
    EXPECT_EQ(Centre(), (Vec2{16, 22}));
}

TEST_F(MapCameraTest, EveryMoveReportsItsEndOnce) {
    EnterWorld();
    int ends = 0;
    Callback<> count(&Deco(), [&] { ++ends; });
    WorldCamera& camera = View().Camera();
    camera.FocusArea(104, count);
    Run(0.3);
    camera.FocusNode(Signpost, count);  // replaces the move to the pond
    Run(1.5);
    EXPECT_EQ(ends, 2);
    EXPECT_NEAR(Map().CurrentCameraScale(), 0.62f, 1e-4f);
    EXPECT_NEAR(Centre().x, 9.85f, 1e-3f);

    camera.FocusArea(104, count);
    Map().Reset();
    camera.FocusAreaIn(999, {}, count);
    camera.FocusNodeList({}, 1, count);
    Run(0.1);
    EXPECT_EQ(ends, 5);

    ASSERT_TRUE(camera.TryWorldIntroduceCameraAnimation());
    EXPECT_TRUE(Input::IsLocked());
    Run(2);
    EXPECT_FALSE(Input::IsLocked());
}

TEST_F(MapCameraTest, ATapBouncesAMendedPlaceAndALongPressSelectsIt) {
    EnterWorld(1);
    int selections = 0;
    std::vector<bool> arrows;
    auto& bus = EventDispatcher::Instance();
    bus.AddEventListener(EventEnum::SELECT_NODE, {&Deco(), [&](const BaseEvent&) { ++selections; }});
    EventEnum::SHOW_OR_HIDE_LONG_PRESS_ARROW.Listen({&Deco(), [&](bool shown, Vec2) { arrows.push_back(shown); }});
    Look({9, 8});
    auto press = [&](Vec2 world, double seconds, Vec2 drift = {}) {
        Vec2 pixels = WorldToScreen(world, Deco().GetCamera());
        Press(pixels);
        Move(pixels + drift);
        Run(seconds);
        Lift(pixels + drift);
        Frame();
    };
    const Vec2 sign{9.85f, 5.2f}, brokenGate{8.6f, 8.7f}, grass{12, 4};
    const Node& place = *Deco().FindNode(Signpost)->ViewNode();

    press(brokenGate, 0.6), press(grass, 0.6), press(sign, 0.6, {25, 0});
    EXPECT_EQ(selections, 0);
    EXPECT_THAT(arrows, ElementsAre());
    EXPECT_FALSE(place.Get<Animator>());
    press(sign, 0.05);
    Frame();
    EXPECT_NE(place.LocalScale().y, 1);
    EXPECT_EQ(selections, 0);
    press(sign, 0.4);
    EXPECT_THAT(arrows, ElementsAre(true, false)) << "the arrow goes with the finger";
    EXPECT_EQ(selections, 0);
    Screen::SetSize(2 * Screen::Width(), 2 * Screen::Height());  // a thumb slips by more pixels on a sharp phone
    press(sign, 0.6, {25, 0});
    EXPECT_THAT(arrows, ElementsAre(true, false, true));
    EXPECT_EQ(selections, 1);
    EXPECT_EQ(Deco().CurrentWorld()->SelectedNode->Id(), Signpost);
}

TEST_F(MapCameraTest, TheOpeningGivesTheInterfaceBackWithOrWithoutItsDialogues) {
    EnterWorld();
    WatchedHome home;
    home.Use();
    StorySubSystem& story = StorySubSystem::Instance();
    int openings = 0;
    for (int dialogues : {2, 0}) {  // they play only once
        Map().PlayOpenAni();
        Run(4.3);
        for (int told = 0; told < dialogues; ++told) {
            EXPECT_TRUE(story.IsShowing());
            EXPECT_FALSE(home.isShown || Input::IsLocked());
            story.ExitStory();
            Run(0.7);
        }
        EXPECT_TRUE(home.isShown);
        EXPECT_FALSE(story.IsShowing() || Input::IsLocked());
        EXPECT_EQ(home.guideStarts, ++openings);
        EXPECT_FALSE(View().Content()->Find("Surface/Yun2")->IsActive());
    }
}
