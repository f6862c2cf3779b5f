/*
 * Exercises small helpers for interface nodes: placing rectangles, filling pictures and texts,
 * back key listeners, per-node messages, pointer triggers and extra views. The tests build little
 * node trees, call a helper and read the result from the nodes or from counters that the callbacks
 * raise. Some use the fixture's node and its child below the interface root, others make nodes of
 * their own.
 */
#include "platform/input/Input.h"
#include "platform/widgets/Image.h"
#include "spare/views/BehaviourBridge.h"
#include "spare/views/ComponentSubject.h"
#include "spare/views/Device.h"
#include "spare/views/EventTrigger.h"
#include "spare/views/Parenting.h"
#include "spare/views/UIPopupExtraView.h"
#include "spare/views/UIUtils.h"
#include "spare/views/WidgetRectExtensions.h"
#include "ui/WindowTest.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class SpareViewsTest : public WindowTest {
protected:
    // Must stay declared before child, whose initializer takes this node as its parent.
    Node& node = *Node::Create("node", UIRoot::Instance().mUIRoot);
    Node& child = *Node::Create("child", &node);
};

TEST_F(SpareViewsTest, ARectangleGrowsAroundItsPivotAndIsPlacedByACorner) {
    Node& rect = *Node::Create("Rect", &Node::Root());
    WidgetRectExtensions::SetWidth(rect, 200);
    // The width grows evenly to both sides of a centred pivot: 200 wide and 100 high put the lower
    // left corner at (-100, -50).
    EXPECT_EQ(rect.OffsetMin(), (Vec2{-100, -50}));
    rect.SetPivot({0.25f, 0.25f});
    // With the pivot at a quarter, the right edge lies 150 from it and the bottom 25 below it, so
    // the position is (10 - 150, 20 + 25) = (-140, 45).
    WidgetRectExtensions::SetRightBottomPosition(rect, {10, 20});
    EXPECT_EQ(rect.LocalPosition(), Vec3(-140, 45));
    // The left edge lies 50 from the pivot and the top 75 above it, which gives (10 + 50, 20 - 75)
    // = (60, -55).
    WidgetRectExtensions::SetLeftTopPosition(rect, {10, 20});
    EXPECT_EQ(rect.LocalPosition(), Vec3(60, -55));
}

TEST_F(SpareViewsTest, ABridgeLeavesItsComponentBehind) {
    struct Bridge : BehaviourBridge {
        // The bridge's one task is to add this component; after a frame the bridge is gone and the
        // image remains on the node.
        Component* AddTargetComponent() override { return GetNode().Attach<Image>(); }
    };
    child.Attach<Bridge>();
    Frame();
    EXPECT_FALSE(child.Get<Bridge>());
    EXPECT_TRUE(child.Child<Image>("").IsShown());
}

TEST_F(SpareViewsTest, FillingKeepsAPictureThatCannotBeReplaced) {
    EXPECT_FALSE(UIUtils::GetItem<Image>(&node, "nobody"));
    EXPECT_EQ(Errors(), 1u);
    Image* image = node.Attach<Image>();
    UIUtils::SetAtlasImage(image, "MergeIconAtlas", "item_11002");
    // This picture cannot be loaded, so the atlas sprite set just before has to stay.
    UIUtils::SetImage(image, "no/such/picture");
    Errors();
    EXPECT_TRUE(image->GetSprite());
    UIUtils::SetImage(image, "");
    EXPECT_FALSE(image->GetSprite());
    Text* text = child.Attach<Text>();
    // Without arguments the placeholder is left as it stands instead of failing.
    ExtendMethods::SetFormat(text, "{0}%");
    EXPECT_EQ(text->GetText(), "{0}%");
    // The key is translated and the result lands in the Text on the same node.
    ExtendMethods::SetString(child.Attach<LocalizeText>(), "UI_button_ok");
    EXPECT_EQ(text->GetText(), "OK");
}

TEST_F(SpareViewsTest, TheBackKeyCallsEachListenerAsOftenAsItWasAdded) {
    struct Listener : Platform::Object {
        void OnBack() { ++calls; }
        int calls = 0;
    } listener;
    for (int i = 0; i < 3; ++i) Sdk::Device::Instance().AddBackButtonCallback({&listener, &Listener::OnBack});
    // Callbacks made from the same object and method count as equal, and one removal takes away
    // one of the three entries, not all of them.
    Sdk::Device::Instance().RemoveBackButtonCallback({&listener, &Listener::OnBack});
    Platform::Input::FeedBack();
    // One press must reach the two remaining entries once each; the further frames would reveal a
    // repeated press.
    for (int i = 0; i < 3; ++i) Frame();
    EXPECT_EQ(listener.calls, 2);
}

TEST_F(SpareViewsTest, EachNodeHasItsOwnBus) {
    Node *one = Node::Create("one", &root), *other = Node::Create("other", &root);
    int sum = 0;
    // Without a ComponentSubject on the node nobody can take the message, so Trigger returns
    // false.
    EXPECT_FALSE(SceneObjectSubject::Trigger(one, 1));
    one->Attach<ComponentSubject>(), other->Attach<ComponentSubject>();
    SceneObjectSubject::Subscribe<int>(one, {one, [&](const int& number) { sum += number; }});
    // Only the first message counts: the 4 goes to another node, and 8.0 is a double, which an int
    // subscriber does not receive.
    SceneObjectSubject::Trigger(one, 2), SceneObjectSubject::Trigger(other, 4), SceneObjectSubject::Trigger(one, 8.0);
    EXPECT_EQ(sum, 2);
}

TEST_F(SpareViewsTest, AClearedNodeHasNoChildren) {
    Node& parent = *Node::Create("parent", &root);
    for (int i = 0; i < 3; ++i) Node::Create("child", &parent);
    CommonUtils::ClearChildViewObject(&parent);
    // Checked without a frame in between, so the children must leave the parent during the call
    // itself.
    EXPECT_EQ(parent.ChildCount(), 0);
}

TEST_F(SpareViewsTest, AnEventTriggerTakesDragsOnlyWhenAskedTo) {
    Node& card = *Node::Create("card", &root);
    int presses = 0;
    CommonUtils::AddEventTrigger(card, PointerEventKind::Down, Unowned([&](PointerEvent&) { ++presses; }));
    PointerEvent event;
    SendUpwards(card, PointerEventKind::Down, event), SendUpwards(card, PointerEventKind::Up, event);
    EXPECT_EQ(presses, 1);
    // A trigger for presses must not claim drags, or a parent that wants them would never be
    // found.
    EXPECT_EQ(FindReceiver(&card, PointerEventKind::Drag), nullptr);
    CommonUtils::AddEventTrigger(card, PointerEventKind::Drag, [](PointerEvent&) {});
    EXPECT_EQ(FindReceiver(&card, PointerEventKind::Drag), &card);
}

TEST_F(SpareViewsTest, EveryActiveExtraViewThatHasEndedIsTold) {
    int calls = 0;
    const auto count = Unowned([&calls] { ++calls; });
    struct Ended : UIPopupExtraView {
        void Init() override {}
        bool CanShow() override { return false; }
    };
    EXPECT_FALSE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
    node.Attach<Ended>()->OnViewCanNotShow(count);
    child.Attach<Ended>()->OnViewCanNotShow(count);
    // The check may not stop at the first ended view: both callbacks have to run, which makes
    // calls 2.
    EXPECT_TRUE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
    EXPECT_EQ(calls, 2);
    child.DestroyNow();
    // One view is destroyed and the other inactive, so neither counts any more and the check
    // returns to false.
    node.SetActive(false);
    EXPECT_FALSE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
}

}
