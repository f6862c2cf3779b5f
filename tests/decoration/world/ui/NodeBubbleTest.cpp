#include "LaneTest.h"
#include "decoration/world/ui/KeepScaleAndPosition.h"
#include "decoration/world/ui/UIPopupMaskController.h"
#include "decoration/world/ui/bubbles/NodeBubbleManager.h"
#include "game/merge/model/BoardHooks.h"
#include "home/window/UIHomeMainController.h"
#include "platform/widgets/Image.h"

using namespace Game;

namespace {

class NodeBubbleTest : public LaneTest {
protected:
    using BubbleType = NodeBubbleManager::BubbleType;
    static NodeBubbleManager& Bubbles() { return NodeBubbleManager::Instance(); }
    static bool Glows(int nodeId) {
        return Bubbles().GetBubble(BubbleType::Normal, *Deco().FindNode(nodeId))->Child("PlaceBg/vfx_hint").IsActive();
    }
};

TEST_F(NodeBubbleTest, ABubbleGlowsWhenItsPlaceIsAffordable) {
    Arrive(1, 34);
    EXPECT_FALSE(Glows(Gate));
    EXPECT_EQ(AffordableDecorations::Get().Count(), 0);
    Play("option earn 102 1", "run 0.1");
    EXPECT_TRUE(Glows(Gate));
    EXPECT_FALSE(Glows(Wall));
    EXPECT_EQ(AffordableDecorations::Get().Count(), 1);
}

TEST_F(NodeBubbleTest, BubblesGoWithTheirChunkAndAWantedOneOutlastsTheHiding) {
    Arrive(1, 0);
    Vec2 gate = Deco().FindNode(Gate)->IconTipTransform()->Position().XY();
    Look({26, 38});
    Play("run 4", "expect bubbles = []");
    Look(gate);
    Play("run 0.2", "expect bubbles = [101102,101103]");
    Bubbles().SetBubbleActive(BubbleType::Normal, *Deco().FindNode(Wall));
    Bubbles().SetBubbleActive(false);
    Play("expect bubbles = [101103]");
}

TEST_F(NodeBubbleTest, ABubbleIsAsLargeAsTheButtonsOnEveryScreen) {
    Arrive(1, 0);
    Node& bubble = Bubbles().GetBubble(BubbleType::Normal, *Deco().FindNode(Gate))->GetNode();
    for (auto [width, height] : {std::pair(768, 1366), {1024, 1366}, {1600, 900}}) {
        Screen::SetSize(width, height);
        Run(0.1);
        EXPECT_FLOAT_EQ(bubble.WorldScale().x, Find(HomeWindow, "Root/BottomGroup/Middle/Play").WorldScale().x);
    }
}

TEST_F(NodeBubbleTest, ABubbleStepsOutFromUnderTheEventIcons) {
    Arrive(1, 0);
    const DecoNode& gate = *Deco().FindNode(Gate);
    const Node& bubble = Bubbles().GetBubble(BubbleType::Normal, gate)->GetNode();
    auto place = [&] { return WorldToScreen(gate.IconTipTransform()->Position(), Deco().GetCamera()); };
    auto areaOf = [](const Node& node) {
        Vec3 corners[4];
        node.GetWorldCorners(corners);
        return Rect{corners[0].x, corners[0].y, corners[2].x - corners[0].x, corners[2].y - corners[0].y};
    };
    for (auto side : {UIHomeMainController::AuxUIType::Left, UIHomeMainController::AuxUIType::Right}) {
        Node* icon = Node::Create("Icon", UIHomeMainController::GetAuxController(side)->GetTransform());
        icon->SetSize({92, 700});
        Run(0.1);
        const Vec2 middle = WorldToScreen({areaOf(*icon).Center(), 0});
        const Vec2 camera = Deco().GetCamera()->GetNode().Position().XY();
        Look(camera + gate.IconTipTransform()->Position().XY() - ScreenToWorld(middle, Deco().GetCamera()).XY());
        Run(0.1);
        ASSERT_NEAR(place().x, middle.x, 5);
        EXPECT_FALSE(areaOf(bubble).Overlaps(areaOf(*icon)));
    }
    Look(gate.IconTipTransform()->Position().XY());
    Run(0.1);
    EXPECT_NEAR(WorldToScreen(bubble.Position()).x, place().x, 0.5);
}

TEST_F(NodeBubbleTest, ABubbleBelowTheCountersSinksOverItsPlace) {
    constexpr int Cottage = 101205;
    Arrive(9, 0);
    const DecoNode& cottage = *Deco().FindNode(Cottage);
    const Node& bubble = Bubbles().GetBubble(BubbleType::Normal, cottage)->GetNode();
    const Node& counters = Find(HomeWindow, "Root/Views/MainGroup/TopGroup");
    const float edge = counters.ToWorld({0, counters.LocalRect().y, 0}).y;
    auto topWhenPlaceIs = [&](float above) {
        Look(cottage.IconTipTransform()->Position().XY() - Vec2{0, above});
        Run(0.1);
        return bubble.ToWorld({0, bubble.LocalRect().Top(), 0}).y;
    };
    EXPECT_LT(topWhenPlaceIs(3), edge - 0.5f);
    EXPECT_NEAR(topWhenPlaceIs(5), edge, 0.01);
}

TEST_F(NodeBubbleTest, AReusedViewAnswersOnlyForItsNewKind) {
    Arrive(0, 0);
    DecoNode& node = *Deco().FindNode(Signpost);
    Bubbles().UnLoadBubble(node);
    Node& view = Bubbles().CreateBubble(BubbleType::Get, node)->GetNode();
    Run(0.5);
    Vec2 middle = WorldToScreen(view.ToWorld(view.LocalRect().Center()));
    Press(middle);
    Lift(middle);
    Play("run 1", "expect panel = 0");
}

TEST_F(NodeBubbleTest, TheMaskSwitchesOnceWhileItCoversTheScreen) {
    Arrive(0, 0);
    for (auto [scene, size] : {std::pair(MaskArgs::Scene::Room, 5.f), {MaskArgs::Scene::World, 8.f}}) {
        std::vector<float> alphas;
        auto note = [&] { alphas.push_back(Find(UINameConst::UIPopupMask, "Root/Mask").Get<Image>()->GetColor().a); };
        UIManager::Open<UIPopupMaskController>({scene, Unowned(note), Deco().GetCamera()});
        Play("run 0.1", "back", "run 1.2");
        ASSERT_EQ(alphas.size(), 1u);
        EXPECT_GT(alphas[0], scene == MaskArgs::Scene::Room ? 0.99f : 0.4f);
        EXPECT_FLOAT_EQ(Deco().GetCamera()->OrthographicSize(), size);
        EXPECT_FALSE(IsOpen(UINameConst::UIPopupMask));
    }
}

TEST_F(NodeBubbleTest, ALabelKeepsItsSizeAndPlaceUnderAScaledParent) {
    Node* parent = Node::Create("Parent", &Node::Root());
    Node* label = Node::Create("Label", parent);
    label->SetLocalPosition({4, 2, 0});
    label->Attach<KeepScaleAndPosition>();
    parent->SetLocalScale(Vec3{2, 4, 1});
    Frame(0.1);
    EXPECT_EQ(label->WorldScale(), Vec3(1, 1, 1));
    EXPECT_EQ(label->Position(), Vec3(4, 2, 0));
}

}
