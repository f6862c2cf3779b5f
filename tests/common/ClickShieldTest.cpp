#include "common/view/ShieldButtonOnClick.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

class ClickShieldTest : public SceneTest {
protected:
    void Tap() {
        PointerEvent tap;
        button.OnClick(tap);
    }
    void Wait(int tenths) {
        for (int i = 0; i < tenths; ++i) Frame(0.1);
    }

    Node& node = *Node::Create("button", &root);
    Button& button = *node.Attach<Button>();
    int taps = 0;
};

// Windows bind their buttons anew whenever they show something else.
TEST_F(ClickShieldTest, TheShieldStaysWhenAButtonGetsAnotherMeaning) {
    node.Attach<ShieldButtonOnClick>();
    Wait(1);
    button.clicked.RemoveAll();
    button.clicked.Add(Unowned([&] { ++taps; }));
    Tap();
    Tap();
    EXPECT_EQ(taps, 1);
}

// The shelf is drawn anew a moment after each purchase, and says whether anything is left.
TEST_F(ClickShieldTest, NeitherShieldNorWindowUndoesWhatTheOtherSays) {
    button.clicked.Add(Unowned([&] { ++taps; }));
    node.Attach<ShieldButtonOnClick>();
    Wait(1);
    Tap();
    Wait(2);
    button.SetInteractable(true);
    Tap();
    EXPECT_EQ(taps, 1) << "a second tap is most often a slip";
    Wait(10);
    Tap();
    EXPECT_EQ(taps, 2);

    Wait(2);
    button.SetInteractable(false);
    Wait(10);
    Tap();
    EXPECT_EQ(taps, 2) << "there is nothing left to buy";
}

TEST_F(ClickShieldTest, ACopyOfAButtonThatRestsWakesToo) {
    button.Rest(1);
    auto& copy = *Node::Copy(node, &root)->Get<Button>();
    EXPECT_FALSE(copy.CanBeUsed());
    Wait(11);
    EXPECT_TRUE(copy.CanBeUsed());
}

}
