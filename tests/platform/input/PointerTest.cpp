// What a finger tells the nodes below it.
#include "platform/input/Pointer.h"

#include "platform/input/InputTest.h"

using namespace Platform;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

using Heard = std::vector<std::string>;
// Shared by all ears, so that the order between different nodes can be checked as well.
Heard heard;

// Notes down what its node hears.
class Ear : public Component, public PointerDownReceiver, public PointerUpReceiver, public ClickReceiver {
public:
    void OnPointerDown(PointerEvent&) override { Note("down"); }
    void OnPointerUp(PointerEvent&) override { Note("up"); }
    void OnClick(PointerEvent&) override { Note("click"); }

protected:
    void Note(const char* what) { heard.push_back(GetNode().Name() + " " + what); }
};

class DragEar : public Ear, public DragReceiver {
public:
    void OnBeginDrag(PointerEvent&) override { Note("begin"); }
    void OnDrag(PointerEvent& event) override {
        Note("drag");
        // Summed up to show how much of the finger's way the drags report.
        moved += event.delta;
    }
    void OnEndDrag(PointerEvent&) override { Note("end"); }
    Vec2 moved;
};

class PointerTest : public InputTest {
protected:
    // The list outlives a single test and has to start empty for each.
    PointerTest() { heard.clear(); }
    // Hands over what was heard and empties the list, so each check sees only what came since the
    // last one.
    static Heard Take() { return std::exchange(heard, {}); }
};

}

TEST_F(PointerTest, AReleaseTellsUpBeforeTheEndOfTheDrag) {
    Node* board = Add("board", canvas, {-100, -100, 200, 200});
    auto* ear = board->Attach<DragEar>();
    Press({0, 0});
    Move({5, 0});
    // Five units are still a slip and start no drag.
    EXPECT_THAT(Take(), ElementsAre("board down"));
    Move({17, 0});
    Move({500, 0});
    EXPECT_THAT(Take(), ElementsAre("board begin", "board drag", "board drag"));
    // The drag begins with the move from 5 to 17 and reports 12, then 483. The first five units,
    // passed before it began, are not made up for.
    EXPECT_EQ(ear->moved, Vec2(495, 0));
    Release({500, 0});
    EXPECT_THAT(Take(), ElementsAre("board up", "board end"));
}

TEST_F(PointerTest, AClickNeedsPressAndReleaseOnOneNodeAndNoDragBetween) {
    Node* list = Add("list", canvas, {-300, -300, 600, 600});
    Node* button = Add("button", list, {-50, -50, 100, 100});
    Add("picture", button, {-50, -50, 100, 100});
    // Only the button listens. The picture in front of it takes the hit, and the press climbs to
    // the nearest node that wants it.
    button->Attach<Ear>();
    struct Case {
        const char* name;
        std::vector<Vec2> way;
        // Whether the list listens for drags in this case. If it does, a long way takes the press
        // from the button.
        bool listMoves;
        Heard heard;
    };
    // The first point of a way is pressed, the last released, those between are moves. A slip of
    // (11, 11), about 15.6 units, still clicks, while 20 units let the list take over. The button
    // then hears its up before the drag begins and gets no click, even though the finger returns
    // to it.
    for (const Case& c : std::vector<Case>{
             {"tap", {{0, 0}, {0, 0}}, true, {"button down", "button up", "button click"}},
             {"small slip", {{0, 0}, {11, 11}}, true, {"button down", "button up", "button click"}},
             {"slip over its edge", {{45, 0}, {55, 0}}, true, {"button down", "button up", "button click"}},
             {"long way that nobody drags", {{-40, 0}, {40, 0}}, false, {"button down", "button up", "button click"}},
             {"release beside it", {{0, 0}, {0, 200}}, false, {"button down", "button up"}},
             {"press beside it", {{0, 200}, {0, 0}}, false, {}},
             {"there and back", {{0, 0}, {0, 200}, {0, 0}}, false, {"button down", "button up", "button click"}},
             {"taken by the list",
              {{0, 0}, {0, 20}, {0, 0}},
              true,
              {"button down", "button up", "list begin", "list drag", "list drag", "list end"}},
         }) {
        SCOPED_TRACE(c.name);
        // Silences all but the drags, so that the list adds nothing else to what is expected of
        // the button.
        struct ListEar : DragEar {
            void OnPointerDown(PointerEvent&) override {}
            void OnPointerUp(PointerEvent&) override {}
            void OnClick(PointerEvent&) override {}
        };
        if (c.listMoves) list->Attach<ListEar>();
        Press(c.way.front());
        for (size_t i = 1; i + 1 < c.way.size(); ++i) Move(c.way[i]);
        Release(c.way.back());
        EXPECT_EQ(Take(), c.heard);
        // Gone at once, as the next case may need a list that does not drag.
        if (c.listMoves) list->Get<ListEar>()->RemoveNow();
    }
}

TEST_F(PointerTest, ALockEndsAPressWhereItWasWithoutAClick) {
    Node* button = Add("button", canvas, {-50, -50, 100, 100});
    button->Attach<Ear>();
    Press({0, 0});
    Take();
    {
        // Holds until the end of this block.
        InputLock lock(nullptr, "a flight");
        EXPECT_THAT(heard, IsEmpty()) << "not inside the locking call";
        // The pressed node learns of the lock in the next frame: it hears up, so that it does not
        // stay pressed, but no click.
        Move({10, 0});
        EXPECT_THAT(Take(), ElementsAre("button up"));
        Release({10, 0});
        Tap({0, 0});
        // Still held when the lock ends, for the release below.
        Press({0, 0});
    }
    Release({0, 0});
    EXPECT_THAT(Take(), IsEmpty()) << "a press that began under the lock stays unseen";
    Tap({0, 0});
    EXPECT_THAT(Take(), ElementsAre("button down", "button up", "button click"));
}

TEST_F(PointerTest, ASecondFingerPressesOnlyWhereSeveralAreAllowed) {
    Add("left", canvas, {-200, 0, 100, 100})->Attach<Ear>();
    Add("right", canvas, {100, 0, 100, 100})->Attach<Ear>();
    for (bool several : {false, true}) {
        Input::SetMultiTouch(several);
        Press({-150, 50}, 0);
        Press({150, 50}, 1);
        // Where only one finger is allowed, the second is not even listed among the touches, and
        // its release goes unheard too.
        EXPECT_EQ(Input::Touches().size(), several ? 2u : 1u);
        Release({150, 50}, 1);
        Release({-150, 50}, 0);
        if (several)
            EXPECT_THAT(Take(),
                        ElementsAre("left down", "right down", "right up", "right click", "left up", "left click"));
        else
            EXPECT_THAT(Take(), ElementsAre("left down", "left up", "left click"));
    }
}

TEST_F(PointerTest, ADoubleTapOnAWindowThatClosesLeavesAloneWhatLiesBelow) {
    // Closes its whole window, as a close button does.
    struct Cross : Ear {
        void OnClick(PointerEvent&) override { GetNode().Parent()->Destroy(); }
    };
    auto makeWindow = [&](const char* name) {
        Node* window = Node::Create(name, canvas);
        window->Attach<Canvas>();
        return window;
    };
    Node* home = makeWindow("home");
    Add("icon", home, {-50, -50, 100, 100})->Attach<Ear>();
    // Once with a listening icon under the closed window and once with nothing there; the taps
    // have to be swallowed in both.
    for (Node* below : {home, &root}) {
        SCOPED_TRACE(below->Name());
        // Lets the taps of the round before lapse, so that they do not count as part of this one.
        Frame(0.5);
        home->SetActive(below == home);
        Add("cross", makeWindow("shop"), {-50, -50, 100, 100})->Attach<Cross>();
        Tap({0, 0});
        Take();
        for (int quickTaps = 0; quickTaps < 6; ++quickTaps) {
            Frame(0.2);
            Press({5, 5});
            EXPECT_TRUE(Input::Touches().empty()) << "the lane asks for them";
            Release({5, 5});
            EXPECT_THAT(Take(), IsEmpty());
        }
        // The seventh tap follows after the same pause as the six before it, so the guard has to
        // end even while the tapping goes on.
        Frame(0.2);  // By now they are meant for what has come.
        Press({5, 5});
        EXPECT_FALSE(Input::Touches().empty());
        Release({5, 5});
    }
}

// The counterpart of the test above: here the window stays open and only the tapped row goes, so
// the next row may be pressed at once.
TEST_F(PointerTest, QuickTapsPressWhateverTheirWindowShowsThere) {
    Node* list = Node::Create("list", canvas);
    list->Attach<Canvas>();
    struct Row : Ear {
        void OnClick(PointerEvent& event) override {
            Ear::OnClick(event);
            GetNode().Destroy();
        }
    };
    // Added from back to front, so that "first" lies on top.
    for (const char* name : {"third", "second", "first"}) Add(name, list, {-50, -50, 100, 100})->Attach<Row>();
    for (int i = 0; i < 3; ++i) Tap({0, 0}), Frame(0.1);
    std::erase_if(heard, [](const std::string& what) { return !what.ends_with("click"); });
    EXPECT_THAT(Take(), ElementsAre("first click", "second click", "third click"));
}

TEST_F(PointerTest, QuickTapsKeepPaceWithAFingerOnASlowPhone) {
    Add("tree", canvas, {-50, -50, 100, 100})->Attach<Ear>();
    constexpr int framesASecond = 10, tapsASecond = 7, seconds = 3;
    // Tap n is due after n / 7 s. Compared in whole numbers, the loop feeds 21 taps over 30
    // frames, each with press and release in the same frame.
    for (int frame = 0, taps = 0; frame < seconds * framesASecond; ++frame, Frame(1.0 / framesASecond))
        for (; taps * framesASecond <= frame * tapsASecond; ++taps)
            Feed(TouchPhase::Began, {0, 0}), Feed(TouchPhase::Ended, {0, 0});
    const auto clicks = std::ranges::count_if(heard, [](const std::string& what) { return what.ends_with("click"); });
    // If each tap took two frames of its own, 30 frames would hold only 15 clicks; at least 19 are
    // asked for.
    EXPECT_GE(clicks, seconds * tapsASecond - 2);
}

TEST_F(PointerTest, AListenerMayDestroyWhatIsPressed) {
    struct Bomb : Component, PointerUpReceiver {
        void OnPointerUp(PointerEvent&) override { GetNode().DestroyNow(); }
    };
    Node* button = Add("button", canvas, {-50, -50, 100, 100});
    // Attached before the other ear so that it hears the release first. The node is then gone in
    // the middle of a drag, and neither the up nor the end of the drag may reach the DragEar.
    button->Attach<Bomb>();
    button->Attach<DragEar>();
    Press({0, 0});
    Move({20, 0});
    Take();
    Release({20, 0});
    EXPECT_THAT(Take(), IsEmpty());
    EXPECT_EQ(Errors(), 0u);
}

TEST_F(PointerTest, EventsCanBePassedOnByHand) {
    Node* content = Add("content", canvas, {-300, -300, 600, 600});
    Node* cell = Add("cell", content, {-50, -50, 100, 100});
    // Covers the whole screen, so that nothing behind it hears a touch by itself.
    Node* shield = Add("shield", canvas, {-384, -683, 768, 1366});
    content->Attach<Ear>();
    shield->Attach<Ear>();
    Press({0, 0});
    EXPECT_THAT(Take(), ElementsAre("shield down"));
    auto below = HitAll(ToScreen({0, 0}));
    ASSERT_EQ(below.size(), 3u);
    EXPECT_EQ(below[1].node, cell);
    PointerEvent event;
    // SendTo asks this one node, which has no ear; SendUpwards climbs to the first that has one
    // and returns it.
    EXPECT_FALSE(SendTo(*cell, PointerEventKind::Click, event));
    EXPECT_EQ(SendUpwards(*cell, PointerEventKind::Click, event), content);
    EXPECT_THAT(Take(), ElementsAre("content click"));
}
