#include "platform/input/Input.h"
#include "platform/widgets/Image.h"
#include "ui/WindowTest.h"
#include "ui/animation/AnimCurvePlayer.h"
#include "ui/animation/AnimatorUtils.h"
#include "ui/animation/SkeletonAnimChange.h"
#include "ui/animation/SkeletonAnimController.h"
#include "ui/animation/SkeletonViewEx.h"
#include "ui/components/BehaviourBridge.h"
#include "ui/components/ButtonLongPress.h"
#include "ui/components/CKEmptyButton.h"
#include "ui/components/CKScrollView.h"
#include "ui/components/KeepProportionScaleByRect.h"
#include "ui/components/UIPopupExtraView.h"
#include "ui/components/UIUtils.h"
#include "ui/windows/UIRoot.h"

using namespace Game;

namespace {

class SmallComponentsTest : public WindowTest {
protected:
    static AnimationControllerPtr ThreeStates() {
        auto controller = std::make_shared<AnimationController>();
        controller->states = {{.name = "idle", .length = 1},
                              {.name = "open", .next = "idle", .length = 1},
                              {.name = "shut", .length = 1}};
        return controller;
    }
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

TEST_F(SmallComponentsTest, ABridgeLeavesItsComponentBehind) {
    struct Bridge : BehaviourBridge {
        Component* AddTargetComponent() override { return GetNode().Attach<Image>(); }
    };
    child.Attach<Bridge>();
    Frame();
    EXPECT_FALSE(child.Get<Bridge>());
    EXPECT_TRUE(child.Child<Image>("").IsShown());
}

TEST_F(SmallComponentsTest, EveryActiveExtraViewThatHasEndedIsTold) {
    struct Ended : UIPopupExtraView {
        void Init() override {}
        bool CanShow() override { return false; }
    };
    EXPECT_FALSE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
    node.Attach<Ended>()->OnViewCanNotShow(count);
    child.Attach<Ended>()->OnViewCanNotShow(count);
    EXPECT_TRUE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
    EXPECT_EQ(calls, 2);
    child.DestroyNow();
    node.SetActive(false);
    EXPECT_FALSE(UIPopupExtraView::CheckExtraViewOpenState<Ended>());
}

TEST_F(SmallComponentsTest, FillingKeepsAPictureThatCannotBeReplaced) {
    EXPECT_FALSE(UIUtils::GetItem<Image>(&node, "nobody"));
    EXPECT_EQ(Errors(), 1u);
    Image* image = node.Attach<Image>();
    UIUtils::SetAtlasImage(image, "MergeIconAtlas", "item_11002");
    UIUtils::SetImage(image, "no/such/picture");
    Errors();
    EXPECT_TRUE(image->GetSprite());
    UIUtils::SetImage(image, "");
    EXPECT_FALSE(image->GetSprite());
    Text* text = child.Attach<Text>();
    ExtendMethods::SetFormat(text, "{0}%");
    EXPECT_EQ(text->GetText(), "{0}%");
    ExtendMethods::SetString(child.Attach<LocalizeText>(), "UI_button_ok");
    EXPECT_EQ(text->GetText(), "OK");
}

TEST_F(SmallComponentsTest, AStateReportsItsEndUnlessItWasLeft) {
    auto* animator = node.Attach<Animator>();
    animator->SetController(ThreeStates());
    Callback<Animator&> done = Unowned([this](Animator&) { ++calls; });
    EXPECT_FALSE(ExtendMethods::Play(animator, "unknown", done));
    ExtendMethods::Play(animator, "open", 0.5f, done);
    Frame(0.48);
    EXPECT_EQ(calls, 0);
    Frame(0.1);
    EXPECT_EQ(calls, 1);
    ExtendMethods::Play(animator, "open", done);
    animator->Play("idle");
    Run(2);
    EXPECT_EQ(calls, 1);
    ExtendMethods::Play(animator, "shut", 1.f, done);
    EXPECT_EQ(calls, 2);
}

TEST_F(SmallComponentsTest, AClipReportsItsEndOnce) {
    auto* animation = node.Attach<ClipAnimation>();
    for (float length : {0.f, 0.5f}) {
        calls = 0;
        animation->clip = std::make_shared<Clip>(Clip{.length = length});
        ExtendMethods::Play(animation, count);
        EXPECT_EQ(calls, length == 0);
        Run(0.6);
        EXPECT_EQ(calls, 1);
        EXPECT_FALSE(animation->IsEnabled());
    }
}

TEST_F(SmallComponentsTest, FiguresFollowTheirListOrTheirIndex) {
    auto* figure = node.Attach<SkeletonView>();
    figure->SetData(ThreeStates());
    auto* list = node.Attach<SkeletonAnimController>();
    list->skeletonView = figure;
    list->animationNames = {"shut", "idle", "open"};
    Run(1.5);
    EXPECT_EQ(figure->Current(0)->name, "idle");
    Run(3);
    EXPECT_TRUE(figure->Current(0)->name == "open" && figure->Current(0)->loops);
    auto* change = node.Attach<SkeletonAnimChange>();
    EXPECT_EQ(figure->Current(0)->name, "idle");
    for (int index : {2, 3}) {
        change->AnimationIndex_Int = index;
        Frame();
        EXPECT_EQ(figure->Current(0)->name, "shut");
    }
}

TEST_F(SmallComponentsTest, ALateFigureWaitsForItsStart) {
    auto* figure = node.Attach<SkeletonViewEx>();
    figure->SetData(ThreeStates());
    figure->startAnimation = "idle";
    Run(0.1);
    EXPECT_FALSE(figure->Current(0));
    figure->StartExecute();
    ASSERT_TRUE(figure->Current(0));
    EXPECT_EQ(figure->Current(0)->name, "idle");
}

TEST_F(SmallComponentsTest, ACurvePlayerArrivesAndRests) {
    child.SetPosition({2, 0, 0});
    auto* player = child.Attach<AnimCurvePlayer>();
    player->targetTransform = &node;
    player->TimeAnimationCurve = {{0, 0}, {1, 1}};
    Frame();
    player->isPlay = true;
    Frame(0.5);
    ExpectNear(child.Position(), Lerp(Vec3{2, 0, 0}, node.Position(), 0.5f));
    Frame(0.5);
    EXPECT_FALSE(player->isPlay);
}

}
