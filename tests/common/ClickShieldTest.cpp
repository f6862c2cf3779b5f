#include "common/view/ShieldButtonOnClick.h"
#include "platform/SceneTest.h"

using namespace Game;

namespace {

class ClickShieldTest : public SceneTest {};

TEST_F(ClickShieldTest, WakesOnlyTheButtonsThatItHasPutToSleep) {
    Node* node = Node::Create("button", &root);
    auto* button = node->Attach<Button>();
    bool isSoldOut = false;
    button->clicked.Add(Unowned([&] { button->SetInteractable(!isSoldOut); }));
    node->Attach<ShieldButtonOnClick>();
    Frame(0.1);
    button->clicked.Raise();
    EXPECT_FALSE(button->Interactable()) << "a second tap is most often a slip";
    for (int i = 0; i < 12; ++i) Frame(0.1);
    EXPECT_TRUE(button->Interactable());

    isSoldOut = true;
    button->clicked.Raise();
    for (int i = 0; i < 12; ++i) Frame(0.1);
    EXPECT_FALSE(button->Interactable()) << "there is nothing left to buy";
}

}
