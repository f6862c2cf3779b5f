// Buttons, sliders and toggles under a finger.
#include "platform/input/InputTest.h"
#include "platform/scene/CanvasGroup.h"
#include "platform/scene/Stage.h"
#include "platform/widgets/Button.h"
#include "platform/widgets/Slider.h"
#include "platform/widgets/Toggle.h"

using namespace Platform;

// Callbacks made by Tell add a mark to told, which shows who was called and in what order. They
// point to the fixture and keep the text by pointer, so it has to be a literal or something that
// lives as long.
class ControlTest : public InputTest {
protected:
    template <class T>
    T* Make(const char* name, Node* parent, Rect rect) {
        return Add(name, parent, rect)->Attach<T>();
    }
    std::string told;
    Callback<> Tell(const char* what) {
        return Unowned([this, what] { told += what; });
    }
};

TEST_F(ControlTest, OnlyTheInnermostButtonHearsATapWhetherUsableOrNot) {
    auto* outer = Make<Button>("outer", canvas, {-200, -200, 400, 400});
    auto* inner = Make<Button>("inner", &outer->GetNode(), {-50, -50, 100, 100});
    outer->clicked.Add(Tell("o"));
    inner->clicked.Add(Tell("i"));
    // Switching the button off in the middle of its own click must not cut off the listeners
    // behind this one, so "j" still comes.
    inner->clicked.Add(Unowned([&] { inner->SetInteractable(false); }));
    inner->clicked.Add(Tell("j"));
    Tap({0, 0});
    EXPECT_EQ(told, "ij") << "all listeners, in order";
    // The inner button is off now but still takes the tap; it does not fall through to the outer
    // one.
    Tap({0, 0});
    EXPECT_EQ(told, "ij");
    Tap({150, 0});
    EXPECT_EQ(told, "ijo");
    canvas->Attach<CanvasGroup>()->SetInteractable(false);
    Tap({150, 0});
    EXPECT_EQ(told, "ijo") << "frozen by a group above";
}

TEST_F(ControlTest, APressedButtonIsDrawnSmallerButTouchedInItsFullSize) {
    auto* button = Make<Button>("button", canvas, {-100, -100, 200, 200});
    Node* copy = nullptr;
    button->clicked.Add(Tell("x"));
    auto drawn = [&] { return Stage::All().front(); };
    // Drawn at 0.94 of its size the button ends at 94, so 99 lies outside the picture. The release
    // there must still count as a click.
    Press({99, 0});
    Frame(0.1);
    EXPECT_FLOAT_EQ(drawn().drawnAt.a, 0.94f * drawn().toScreen.a);
    EXPECT_EQ(drawn().drawnAt.Apply({0, 0}), drawn().toScreen.Apply({0, 0})) << "around its middle";
    EXPECT_LT(drawn().light, 1);
    // Copied while pressed, so that the copy could inherit the shrunken look. Later it must be
    // drawn in full size and have no component more than the original.
    copy = Node::Copy(button->GetNode(), canvas);
    copy->SetFirstSibling();
    Release({99, 0});
    EXPECT_EQ(told, "x");
    Frame(1), Frame(0);
    for (const DrawItem& shown : Stage::All()) EXPECT_EQ(shown.drawnAt, shown.toScreen);
    EXPECT_EQ(copy->Components().size(), button->GetNode().Components().size());
}

TEST_F(ControlTest, ASliderFollowsTheFingerAndStaysInItsRange) {
    auto* slider = Make<Slider>("slider", canvas, {-100, 0, 200, 40});
    Node* fill = Node::Create("fill", &slider->GetNode());
    fill->SetAnchors({0, 0}, {1, 1});
    fill->SetSizeDelta({});
    slider->SetFill(fill);
    std::vector<float> values;
    slider->changed.Add(Unowned([&](float value) { values.push_back(value); }));
    slider->SetRange(0, 10);
    slider->SetWhole(true);
    // The slider runs from -100 to 100, so -42 is 58 / 200 = 0.29 of the way: 2.9, rounded to 3.
    // The move to 300 is held at 10, and the release there tells nothing new.
    Press({-42, 20});
    Move({300, 20});
    Release({300, 20});
    EXPECT_EQ(values, (std::vector<float>{3, 10}));
    EXPECT_EQ(fill->Size(), Vec2(200, 40));
    slider->SetInteractable(false);
    // The middle would give 5 if the slider still listened.
    Tap({0, 20});
    EXPECT_EQ(slider->Value(), 10);
    slider->SetRange(2, 2);
    EXPECT_EQ(slider->Value(), 2);
    EXPECT_EQ(slider->Share(), 0) << "equal ends divide nothing";
}

TEST_F(ControlTest, AGroupKeepsOneToggleOnAndBothTell) {
    auto* group = canvas->Attach<ToggleGroup>();
    Toggle* tabs[3];
    for (int i = 0; i < 3; ++i) {
        // The tabs begin at -150, -50 and 50, so the taps at -100 and 0 hit the middles of the
        // first two.
        tabs[i] = Make<Toggle>("tab", canvas, {-150.f + 100 * static_cast<float>(i), 0, 100, 100});
        tabs[i]->SetGroup(group);
        tabs[i]->changed.Add(Unowned([this, i, group, &tabs](bool on) {
            told += std::to_string(i) + (on ? "+" : "-");
            // The group must have switched before anyone is told: when the old tab hears that it
            // is off, On no longer names it.
            EXPECT_EQ(group->On() == tabs[i], on);
        }));
    }
    Tap({-100, 50});
    Tap({0, 50});
    Tap({0, 50});
    EXPECT_EQ(told, "0+0-1+") << "a tap on the one that is on does nothing";
    // Silent for both sides: the tab that was on goes off without a call as well.
    tabs[2]->SetOnSilently(true);
    EXPECT_EQ(told, "0+0-1+");
    EXPECT_FALSE(tabs[1]->IsOn());

    auto* alone = Make<Toggle>("alone", canvas, {-50, 200, 100, 100});
    Node* mark = Node::Create("mark", &alone->GetNode());
    alone->SetMarks(mark, nullptr);
    // Outside a group a second tap switches the toggle off again. The missing second mark is
    // allowed.
    for (bool on : {true, false}) {
        Tap({0, 250});
        EXPECT_EQ(alone->IsOn(), on);
        EXPECT_EQ(mark->IsActive(), on);
    }
}
