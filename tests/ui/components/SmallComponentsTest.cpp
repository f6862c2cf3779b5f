#include "platform/input/Input.h"
#include "ui/WindowTest.h"
#include "ui/components/ButtonLongPress.h"
#include "ui/components/CKEmptyButton.h"
#include "ui/components/CKScrollView.h"
#include "ui/components/KeepProportionScaleByRect.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class SmallComponentsTest : public WindowTest {
protected:
    static void Touch(TouchPhase phase, float x = 0) {
        Input::Feed(0, phase, {384 + x, 683});
        Frame();
    }
    Node& node = *Node::Create("node", UIRoot::Instance().mUIRoot);
    Node& child = *Node::Create("child", &node);
    int calls = 0;
    Callback<> count = Unowned([this] { ++calls; });
};

TEST_F(SmallComponentsTest, AHeldButtonRepeatsUntilThePointerLeaves) {
    node.Attach<CKEmptyRaycast>();
    node.Attach<ButtonLongPress>()->onPress.Add(count);
    Touch(TouchPhase::Began);
    Frame();
    Frame();
    EXPECT_EQ(calls, 3);
    Touch(TouchPhase::Moved, 300);
    Touch(TouchPhase::Ended, 300);
    EXPECT_EQ(calls, 3);
}

TEST_F(SmallComponentsTest, AScrollViewClicksAllButtonsBelowASlowNearRelease) {
    node.Attach<CKScrollView>()->SetContent(&child);
    child.SetSize({600, 600});
    child.Attach<CKEmptyButton>()->OnPointClick.Add(count);
    Node* upper = Node::Create("upper", &child);
    upper->SetSize({600, 600});
    upper->Attach<CKEmptyButton>()->OnPointClick.Add(count);
    const struct {
        double held;
        float moved;
        int clicks;
    } presses[] = {{0, 0, 0}, {1.01, 0, 2}, {0.2, 119, 2}, {0.2, 120, 0}};
    for (const auto& press : presses) {
        calls = 0;
        Touch(TouchPhase::Began);
        Frame(press.held);
        if (press.moved > 0) Touch(TouchPhase::Moved, press.moved);
        Touch(TouchPhase::Ended, press.moved);
        EXPECT_EQ(calls, press.clicks) << press.held << ' ' << press.moved;
    }
}

TEST_F(SmallComponentsTest, AFittedRectangleFollowsBothSizes) {
    auto* fit = node.Attach<KeepProportionScaleByRect>();
    fit->MaxScale = 3;
    node.SetSize({500, 400});
    EXPECT_EQ(child.LocalScale().x, 3);
    node.SetActive(false);
    node.SetActive(true);
    EXPECT_EQ(child.GetInChildren<KeepProportionScaleByRectTarget>().size(), 1u);
    child.SetSize({1000, 100});
    EXPECT_EQ(child.LocalScale().y, 0.5f);
    fit->MinScale = 4;
    fit->UpdateScale();
    EXPECT_EQ(child.LocalScale().y, 4);
}

}
