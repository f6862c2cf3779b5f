#include "config/decoration/DecorationConfigManager.h"
#include "debug/features/NextPlace.h"
#include "decoration/world/ShownWorldTest.h"
#include "decoration/world/figures/PlayerManager.h"
#include "decoration/world/streaming/DynamicMapConfigManager.h"
#include "platform/animation/Animator.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/CanvasGroup.h"

using namespace Game;

namespace {

constexpr PlayerType June = PlayerType::Chief, ButtonTheDog = PlayerType::Dog, Tomas = PlayerType::Hero;
constexpr int Gate = 101102, Bridge = 104105, LilyBed = 104104;
using Status = PlayerStatusType;

class WorldFiguresTest : public ShownWorldTest {
protected:
    static PlayerManager& Players() { return PlayerManager::Instance(); }
    static Vec2 Foot(PlayerType type) { return Players().GetPlayer(type)->Position().XY(); }
    static float Alpha(PlayerType type) { return Players().GetPlayer(type)->Get<CanvasGroup>()->Alpha(); }
    static std::string Pose(PlayerType type) { return Players().GetAnimator(type)->CurrentState(); }
    static Status StatusOf(PlayerType type) { return Players().GetPlayerStatus(type)->statusType; }
    static bool IsDrawn(PlayerType type) { return Players().GetFigure(type)->Graphic().Renders()[0]->IsShown(); }
    static Vec2 PlaceAt(int configId, PlayerType type) {
        return PlayerManager::GetVector3(PlayerManager::FindInfo(configId, type)->position).XY();
    }
    static void PlayOnce(PlayerType type, const char* name, int times = 1) {
        Players().SwitchPlayerStatus(type, Status::PlayAnim, 0.1f, -1, {.animName = name, .playNum = times});
    }
    // Mends the whole lane, and finds each player's way from every place to the next.
    template <class See>
    static void SeeAllRoutes(See see) {
        for (DecoNode* node = NextPlace(*Deco().CurrentWorld()); node;) {
            const int from = node->Config().npcConfigId;
            node->Buy();
            node->UnlockNextAfterFirstBuy();
            node = NextPlace(*Deco().CurrentWorld());
            const int to = node ? int(node->Config().npcConfigId) : 30;
            const Footpaths paths(Players().walks);
            for (PlayerType type : AllPlayers) see(paths, paths.FindRoute(PlaceAt(from, type), PlaceAt(to, type)), to);
        }
    }
    template <class Test>
    bool RunUntil(double seconds, Test isDone) {
        for (; seconds > 0 && !isDone(); seconds -= 0.05) Frame(0.05);
        return isDone();
    }
};

}

TEST_F(WorldFiguresTest, TheyCheerAMendedPlaceAndWalkToTheNext) {
    EnterWorld();
    for (PlayerType type : AllPlayers) EXPECT_EQ(Foot(type), PlaceAt(Signpost, type));
    Play("option world-build 1011011");
    ASSERT_TRUE(RunUntil(6, [] { return Pose(June) == "happy"; }));
    ASSERT_TRUE(RunUntil(3, [] { return Pose(June) == "walk"; }));

    Vec2 last = Foot(June);
    ASSERT_TRUE(RunUntil(8, [&] {
        EXPECT_LT((Foot(June) - std::exchange(last, Foot(June))).Length(), 0.2f);
        EXPECT_NEAR(Players().GetPlayer(June)->WorldZ(), DepthOfFoot(last.y), 1e-3f);
        return std::ranges::all_of(AllPlayers, [](PlayerType type) { return StatusOf(type) == Status::Idle; });
    }));
    Run(0.3);
    for (PlayerType type : AllPlayers) EXPECT_EQ(Foot(type), PlaceAt(Gate, type));
    EXPECT_EQ(Pose(June), "stand");
    EXPECT_FLOAT_EQ(Players().GetPlayer(Tomas)->LocalAngles().y, 180);
}

TEST_F(WorldFiguresTest, OnlyWaterKeepsAnybodyFromWalkingToTheNextPlace) {
    EnterWorld();
    std::vector<std::string> fadedOver;
    SeeAllRoutes([&](const Footpaths&, const std::optional<Route>& route, int to) {
        if (!route) fadedOver.push_back(std::to_string(to));
    });
    fadedOver.erase(std::unique(fadedOver.begin(), fadedOver.end()), fadedOver.end());
    EXPECT_EQ(fadedOver, (std::vector<std::string>{"104104", "104105"}));  // the far bank, before there is a bridge
}

TEST_F(WorldFiguresTest, NobodyWalksThroughATreeOrABush) {
    EnterWorld();
    const std::vector<float>& trunks = DynamicMapConfigManager::Instance().GetDynamicMap()->trunks;
    auto hitsTrunk = [&](const Route& route) {
        for (size_t i = 1; i < route.size(); ++i)
            for (float share = 0; share <= 1; share += 0.02f) {
                Vec2 foot = Lerp(route[i - 1].position, route[i].position, share);
                for (size_t at = 0; at < trunks.size(); at += 2)
                    if ((foot - Vec2{trunks[at], trunks[at + 1]}).Length() < 0.3f) return true;
            }
        return false;
    };
    int bent = 0;
    SeeAllRoutes([&](const Footpaths& paths, std::optional<Route> route, int to) {
        if (!route || !hitsTrunk(*route)) return;
        ++bent;
        paths.AvoidTrees(*route);
        EXPECT_FALSE(hitsTrunk(*route)) << "to " << to;
    });
    EXPECT_GT(bent, 0);
}

TEST_F(WorldFiguresTest, TheGateOpensForThemAndClosesBehindThem) {
    constexpr int Bench = 101104;
    constexpr float GateLine = 8.32f;
    EnterWorld(2);
    Run(1);
    const Node* leaf = Deco().FindNode(Gate)->CurrentItem()->ViewNode()->FindDeep("Swing");
    ASSERT_TRUE(leaf);
    EXPECT_EQ(leaf->LocalScale().x, 1);
    Players().WalkPlayers(Deco().FindNode(Bench));
    for (PlayerType type : AllPlayers) ASSERT_LT(Foot(type).y, GateLine);
    ASSERT_TRUE(RunUntil(
        6, [] { return std::ranges::any_of(AllPlayers, [](PlayerType type) { return Foot(type).y > GateLine; }); }));
    EXPECT_LT(leaf->LocalScale().x, 0.2f);
    Run(5);
    EXPECT_EQ(leaf->LocalScale().x, 1);
}

TEST_F(WorldFiguresTest, TheyCrossTheStreamByTheBridgeAndInFrontOfIt) {
    EnterWorld(35);
    ASSERT_TRUE(Deco().FindNode(Bridge)->IsFinish());
    Players().UpdatePlayersState(Deco().FindNode(104203), 0, Animate::No);
    Players().WalkPlayers(Deco().FindNode(104205));
    ASSERT_TRUE(RunUntil(8, [] { return Foot(June).x > 17.5f && Foot(June).y < 18; }));
    EXPECT_LT(Foot(June).x, 18);
    EXPECT_LT(Players().GetPlayer(June)->WorldZ(), Deco().FindNode(Bridge)->ViewNode()->WorldZ());
    ASSERT_TRUE(RunUntil(8, [] { return StatusOf(June) == Status::Idle; }));
    EXPECT_NEAR(Players().GetPlayer(June)->WorldZ(), DepthOfFoot(Foot(June).y), 1e-3f);
}

TEST_F(WorldFiguresTest, WithoutAWayTheyFadeOverAndRestOffScreen) {
    EnterWorld();
    Players().WalkPlayers(Deco().FindNode(LilyBed));
    Run(0.8);
    EXPECT_EQ(Alpha(June), 0);
    EXPECT_EQ(Foot(June), PlaceAt(Signpost, June));
    Run(0.9);
    EXPECT_EQ(Alpha(June), 1);
    EXPECT_EQ(Foot(June), PlaceAt(LilyBed, June));
    EXPECT_EQ(StatusOf(June), Status::Idle);
    EXPECT_FALSE(IsDrawn(June) || Players().GetAnimator(June)->IsEnabled());
    Look(Foot(June));
    Run(0.2);
    EXPECT_TRUE(IsDrawn(June) && Players().GetAnimator(June)->IsEnabled());
}

TEST_F(WorldFiguresTest, AnimationsReturnToIdlingUnlessTheyLoop) {
    EnterWorld();
    PlayOnce(Tomas, "idle2", 3);
    PlayOnce(June, "weak02");
    Run(2.3);
    EXPECT_EQ(Pose(Tomas), "idle2");
    Run(0.3);
    EXPECT_EQ(Pose(Tomas), "stand");

    EXPECT_FALSE(RunUntil(6.5, [] { return Pose(ButtonTheDog) != "idle"; }));
    ASSERT_TRUE(RunUntil(15, [] { return Pose(ButtonTheDog) == "idle3" || Pose(ButtonTheDog) == "idle4"; }));
    EXPECT_TRUE(RunUntil(3, [] { return Pose(ButtonTheDog) == "idle"; }));

    Players().SwitchPlayerStatusIdle(nullptr);
    EXPECT_EQ(Pose(June), "weak02");  // she stays seated
    Players().SwitchPlayerStatus(June, Status::None, 0);
    EXPECT_EQ(Players().GetPlayerStatus(June), nullptr);
}

TEST_F(WorldFiguresTest, APlaySceneEndsAtTheSuggestedNodeAndUnloadingLeavesNothingRunning) {
    EnterWorld(2);
    int next = Deco().CurrentWorld()->GetSuggestNode()->Id();
    Players().PlayAnimation(*Deco().FindNode(Signpost));
    ASSERT_TRUE(RunUntil(3, [] { return Foot(June) == PlaceAt(Signpost, June); }));
    EXPECT_EQ(Pose(June), "happy");
    ASSERT_TRUE(RunUntil(3, [] { return !Players().IsPlayAnim() && StatusOf(June) == Status::Idle; }));
    EXPECT_EQ(Foot(June), PlaceAt(next, June));
    EXPECT_EQ(Alpha(June), 1);

    Players().WalkPlayers(Deco().FindNode(Signpost));
    Run(0.2);
    Ref<Node> before = Players().GetPlayer(June);
    Play("option doors-furnish", "option world-mend 48", "run 0.6");
    EXPECT_FALSE(before);
    EXPECT_EQ(Foot(June), PlaceAt(30, June));
}

TEST_F(WorldFiguresTest, JuneAndButtonArriveWithTheVan) {
    EnterWorld();
    Map().PlayOpenAni();
    Run(2);
    EXPECT_FALSE(IsDrawn(June) || IsDrawn(ButtonTheDog));
    EXPECT_TRUE(IsDrawn(Tomas));
    ASSERT_TRUE(RunUntil(3, [] { return IsDrawn(June) && Pose(June) == "walk"; }));
    EXPECT_TRUE(RunUntil(5, [] { return Foot(June) == PlaceAt(Signpost, June); }));
}
