// What the lane's tables do not use, on a small world whose views are bare nodes: free and mirrored places, rooms,
// versions of an area, and the order of the steps around an animation.
#include "common/events/EventEnum.h"
#include "decoration/world/DecoTest.h"
#include "decoration/world/model/DecoExtendAreaManager.h"
#include "decoration/world/model/DecoRooms.h"
#include "decoration/world/model/InteractLogicManager.h"
#include "platform/input/Input.h"
#include "platform/time/Timers.h"

using namespace Game;

namespace {

template <class View>
struct BareView : View {
    Ref<Node> node = Node::Create("View", &Node::Root());
    Node* ViewNode() const override { return node.Get(); }
};

struct BareItemView : ItemView {
    bool isShown = false;
    DecoItemTouchResult hit;
    void Show(bool) override { isShown = true; }
    Routine Hide(Animate) override {
        isShown = false;
        co_return;
    }
    DecoItemTouchResult TouchTest(Vec2) override { return hit; }
};

struct CountingAreaView : BareView<AreaView> {
    int timesShown = 0;
    void Show(bool) override { ++timesShown; }
};

struct SlowNodeView : BareView<NodeView> {
    Routine ChangeItem(int, SwapAnimations) override { co_await Seconds(1); }
    Routine ReplaceItem(int, SwapAnimations) override { co_await Seconds(1); }
};

struct SlowWorldView : BareView<WorldView> {
    Node* Content() const override { return node.Get(); }
    void LookAtNodeBySpeed(DecoNode&, Animate, float, int, Callback<> done) override { After(this, 1, done); }
    void PlayAreaFinishCameraAnimation(int, Callback<> done) override { After(this, 1, done); }
};

struct BareViews : DecoViews {
    using DecoViews::Create;
    std::unique_ptr<WorldView> Create(DecoWorld&) override { return std::make_unique<SlowWorldView>(); }
    std::unique_ptr<AreaView> Create(DecoArea&) override { return std::make_unique<CountingAreaView>(); }
    std::unique_ptr<NodeView> Create(DecoNode&) override { return std::make_unique<SlowNodeView>(); }
    std::unique_ptr<ItemView> Create(DecoItem&) override { return std::make_unique<BareItemView>(); }
};

struct TwoRooms : DecoRooms {
    int finishedUpTo = 0;
    int GetRoomIdByChapterIndex(int index) const override { return index + 3; }
    int GetIndexByRoomId(int roomId) const override { return roomId - 3; }
    bool IsFinish(int roomId) const override { return roomId <= finishedUpTo; }
    int CountDecoratedNodes(int roomId) const override { return roomId; }
};

class NodeLinksTest : public DecoTest {
protected:
    // Areas 21 and 22 are versions of one place. Node n has the looks n1 and n2.
    NodeLinksTest() {
        views.Use();
        rooms.Use();
        DecoConfig::WorldConfigs.Read(R"([{"id": 1, "areaIds": [10, 21, 22]}])");
        DecoConfig::AreaConfigList.Read(R"([{"id": 10, "stages": [100], "isDefaultUnlock": 1, "nextAreaId": 21},
            {"id": 21, "showArea": 2, "stages": [210]}, {"id": 22, "showArea": 2, "isDefaultShow": true, "stages": [220]}])");
        DecoConfig::StageList.Read(
            R"([{"id": 100, "nodes": [1, 2, 3, 4, 5, 6, 1]}, {"id": 210, "nodes": [7]}, {"id": 220, "nodes": [8]}])");
        DecoConfig::nodeConfigs.Read(R"([
            {"id": 1, "costId": 102, "price": 5, "defaultItem": 10, "itemList": [11, 12], "hideNodes": [5], "interactLogic": 1},
            {"id": 2, "costId": 102, "price": -1, "itemList": [21, 22], "nodeDepends": 1},
            {"id": 3, "costId": 101, "price": 5, "suggestLevel": -1, "itemList": [31, 32]},
            {"id": 4, "costId": 102, "price": 0, "itemList": [41, 42], "dependNodeIds": [3, 99], "viewDependNodes": [1, 3]},
            {"id": 5, "defaultOwned": true, "itemList": [51, 52]},
            {"id": 6, "defaultOwned": true, "itemList": [61, 62]},
            {"id": 7, "defaultOwned": true, "itemList": [71, 72]},
            {"id": 8, "itemList": [81, 82]}])");
        std::string looks = R"([{"id": 10})";
        for (int node = 1; node <= 8; ++node)
            for (int look : {1, 2}) looks += Format(R"(, {{"id": {0}{1}, "BuildingInArea": "10"}})", node, look);
        DecoConfig::ItemConfigList.Read(looks + "]");
        DecoConfig::nodeBindRoomConfigs.Read(R"([{"id": 3, "roomIndex": [0, 1]}])");
        Enter();
    }

    static BareItemView& Look(int id) { return dynamic_cast<BareItemView&>(Deco().FindItem(id)->Graphic()); }
    static int TimesShown(int areaId) { return dynamic_cast<CountingAreaView&>(Area(areaId).Graphic()).timesShown; }
    static bool IsVisible(int nodeId) { return Place(nodeId).ViewNode()->IsActiveSelf(); }
    static void Choose(int nodeId, int itemId) { EventEnum::SELECT_ONE_ITEM.Raise(nodeId, itemId, true); }
    static void RunFor(double seconds) {
        for (double time = 0; time < seconds; time += 0.1) Frame(0.1);
    }

    BareViews views;
    TwoRooms rooms;
};

TEST_F(NodeLinksTest, FreeAndGivenNodesNeedNoPurchase) {
    EXPECT_EQ(Area(10).Nodes().size(), 6u);
    EXPECT_EQ(Place(2).GetStatus(), NodeStatus::Owned);
    EXPECT_EQ(Place(5).GetStatus(), NodeStatus::Finish);
    EXPECT_EQ(Place(5).CurrentItem()->Id(), 51);
    EXPECT_EQ(World().GetSuggestNode(), &Place(1)) << "only coin nodes are suggested, and the first of equals";

    EXPECT_TRUE(Place(7).Locked());
    Area(21).Unlock();
    EXPECT_EQ(Place(7).CurrentItem()->Id(), 71);
}

TEST_F(NodeLinksTest, ANodeWithRoomsHoldsBackItsFollowersUntilAllRoomsAreDone) {
    Mend(Place(3));
    EXPECT_EQ(Days().TotalNodeNum(), 1) << "only the free coin node counts";
    rooms.finishedUpTo = 3;
    Deco().TransToWorld(3);
    EXPECT_TRUE(Place(4).Locked());
    EXPECT_EQ(Place(3).GetBuildingRoom(), 4);

    rooms.finishedUpTo = 4;
    int expired = 0;
    Deco().bubblesExpired.Add({&World(), [&](DecoNode& node) { expired = node.Id(); }});
    Deco().TransToRoom();
    EXPECT_FALSE(Deco().IsInWorld);
    Deco().TransToWorld(4);
    EXPECT_TRUE(Deco().IsInWorld);
    EXPECT_EQ(expired, 3);
    EXPECT_TRUE(Place(4).UnLocked()) << "a price of 0 is not free";
}

TEST_F(NodeLinksTest, APreviewLeavesNoTrace) {
    uint64_t version = storageChanges.localVersion;
    Choose(1, 11);
    Choose(1, 12);
    EXPECT_FALSE(Look(10).isShown || Look(11).isShown);
    EXPECT_TRUE(Look(12).isShown);
    EXPECT_FALSE(IsVisible(5) || IsVisible(2));

    EventEnum::UNSELECT_NODE.Raise();
    EXPECT_TRUE(Look(10).isShown && IsVisible(5) && IsVisible(2));
    EXPECT_FALSE(Look(12).isShown || Place(1).IsPreview());
    EXPECT_EQ(storageChanges.localVersion, version);
}

TEST_F(NodeLinksTest, AMirroringNodeSwapsItsLookWithTheOther) {
    Mend(Place(1));
    Place(2).ChangeItemSilence(21);
    Look(21).isShown = true;
    Deco().ChangeItemAsync(Place(1), Deco().FindItem(12), DecoManager::Placement::Replace);
    EXPECT_EQ(Place(1).Storage().currentItemId, 12) << "the choice is saved before the animation";
    EXPECT_EQ(Place(1).CurrentItem()->Id(), 11);
    RunFor(1.2);
    EXPECT_EQ(Place(2).CurrentItem()->Id(), 22);
    EXPECT_TRUE(Look(22).isShown);
    EXPECT_FALSE(Look(21).isShown);
}

TEST_F(NodeLinksTest, AViewWaitsForAllItsNodes) {
    Mend(Place(1));
    EXPECT_FALSE(IsVisible(4));
    Mend(Place(3));
    EXPECT_TRUE(IsVisible(4));
}

TEST_F(NodeLinksTest, APlaceLooksTheSameAfterAPreviewAndWhenItIsShownAgain) {
    Choose(4, 41);
    EXPECT_TRUE(IsVisible(4));
    EventEnum::UNSELECT_NODE.Raise();
    EXPECT_FALSE(IsVisible(4)) << "it still waits for two others";

    Mend(Place(1));
    Place(5).ViewNode()->SetActive(true);
    Place(5).ViewDependenceTest();
    EXPECT_FALSE(IsVisible(5)) << "a mended place covers it";
}

TEST_F(NodeLinksTest, TheHiddenVersionOfAnAreaSellsNothing) {
    Area(22).Unlock();
    EXPECT_TRUE(Place(8).SuggestTest());
    Deco().InstallItem({72});
    EXPECT_FALSE(Place(8).SuggestTest());
}

TEST_F(NodeLinksTest, AStageThatAnUpdatePutsBehindAFinishedOneOpens) {
    Area(10).Storage().stagesData.Get(100)->state = DecoStage::Status::Finished;
    DecoConfig::WorldConfigs.Read(R"([{"id": 1, "areaIds": [10]}])");
    DecoConfig::AreaConfigList.Read(R"([{"id": 10, "stages": [100, 101], "isDefaultUnlock": 1}])");
    DecoConfig::StageList.Read(R"([{"id": 100, "nodes": [1], "nextStageId": 101}, {"id": 101, "nodes": [8]}])");
    Enter();
    EXPECT_TRUE(Place(8).UnLocked());
}

TEST_F(NodeLinksTest, SelectingOpensThePanelOnlyWhenTheCameraHasArrived) {
    Hear(EventEnum::SHOW_NODE_BUY);
    Hear(EventEnum::SELECT_NODE);
    Deco().SelectNode(Place(1));
    RunFor(0.5);
    EXPECT_TRUE(heard.empty());
    RunFor(1);
    Deco().SelectNode(Place(5));
    RunFor(1.5);
    World().Select(nullptr, 0, false);
    World().Select(&Place(8), 0, false);
    EXPECT_THAT(heard, testing::ElementsAre("SHOW_NODE_BUY:", "SELECT_NODE: 0 0"));
}

TEST_F(NodeLinksTest, OnlyTheLastPlaceThatIsSelectedOnTheWayOpensItsPanel) {
    Hear(EventEnum::SHOW_NODE_BUY);
    Hear(EventEnum::SELECT_NODE);
    Deco().SelectNode(Place(1));
    RunFor(0.5);
    Deco().SelectNode(Place(5));
    RunFor(1.5);
    EXPECT_THAT(heard, testing::ElementsAre("SELECT_NODE: 0 0"));
}

TEST_F(NodeLinksTest, InstallingSwitchesTheVersionOfAnAreaAndHoldsInputUntilAllIsPlaced) {
    auto& versions = DecoExtendAreaManager::Instance();
    EXPECT_TRUE(versions.CanShowArea(10) && versions.CanShowArea(22));
    int ends = 0, shownBefore = TimesShown(21);
    EXPECT_FALSE(World().CanShowAreaDownload(21)) << "nobody can see it";
    Deco().InstallItem({999, 72, 52}, {&World(), [&] { ++ends; }});
    EXPECT_TRUE(World().CanShowAreaDownload(21));
    EXPECT_TRUE(versions.CanShowArea(21));
    EXPECT_FALSE(versions.CanShowArea(22));
    for (int version : {21, 22}) EXPECT_EQ(TimesShown(version), shownBefore + 1) << version;
    for (int frame = 0; frame < 50 && ends == 0; ++frame) {
        EXPECT_TRUE(Input::IsLocked());
        Frame(0.1);
    }
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(Input::IsLocked());
    EXPECT_EQ(Place(5).CurrentItem()->Id(), 52);

    Enter();
    EXPECT_TRUE(versions.CanShowArea(21));
    versions.UpdateAreaShow(2, 23);
    Enter();
    EXPECT_TRUE(versions.CanShowArea(22)) << "a version that is gone gives way to the default";
}

TEST_F(NodeLinksTest, DroppingTheTreeEndsWhatRunsOnIt) {
    for (double moment : {0.5, 1.6}) {
        bool ended = false;
        Deco().InstallItem({52}, {&Deco(), [&] { ended = true; }});
        RunFor(moment);
        Enter();
        RunFor(3);
        EXPECT_FALSE(ended || Input::IsLocked());
    }
}

TEST_F(NodeLinksTest, TheNextAreaLosesItsMaskWhenTheCameraHasShownIt) {
    int ends = 0;
    Callback<> count(&World(), [&] { ++ends; });
    Area(21).Unlock();
    EXPECT_FALSE(Deco().TriggerAreaUnlock(77, count));
    EXPECT_TRUE(Deco().TriggerAreaUnlock(21, count));
    EXPECT_EQ(Area(21).GetStatus(), AreaStatus::Unlock);
    RunFor(1.5);
    EXPECT_EQ(Area(21).GetStatus(), AreaStatus::MaskRemove);
    EXPECT_EQ(ends, 1);
}

TEST_F(NodeLinksTest, TheNearestLookTakesATouchAndOfEqualsTheLaterOne) {
    EXPECT_EQ(Area(10).NodeTouchTest({}), nullptr);
    Look(51).hit = Look(61).hit = {true, 7};
    EXPECT_EQ(Area(10).NodeTouchTest({}), &Place(6));
    Look(10).hit = {true, 6};
    EXPECT_EQ(Area(10).NodeTouchTest({}), &Place(1));
}

TEST_F(NodeLinksTest, TheStateOfSceneryIsSavedWithThePurchase) {
    DecoConfig::InteractElementList.Read(R"([{"id": 1, "worldId": 1, "path": "Gate", "defaultAnim": "shut"},
        {"id": 2, "worldId": 1, "path": "Nowhere", "defaultAnim": "shut"}])");
    DecoConfig::InteractLogicList.Read(R"([{"id": 1, "elementId": 1, "startAnim": "swing", "endAnim": "open"},
        {"id": 2, "elementId": 1, "startAnim": "rattle"}])");
    Node::Create("Gate", World().ViewNode());
    Deco().ShowWorld(1);
    const auto& states = SavedDecoration().interactElements;
    InteractLogicManager::Instance().Interact(2);
    EXPECT_EQ(states.Get(1), "shut");
    EXPECT_EQ(states.Count(), 1u);

    SetCoins(5);
    Deco().BuyNode(Place(1), 11);
    Deco().ShowWorld(1);
    EXPECT_EQ(states.Get(1), "open");
}

TEST_F(NodeLinksTest, TheWorldIsReadyAMomentAfterItsViewsAreLoaded) {
    float progress = 0;
    Deco().EnterWolrd(1, {&World(), [&](float value) { progress = value; }});
    EXPECT_EQ(progress, 1);
    RunFor(0.25);
    EXPECT_FALSE(Deco().IsWorldReady());
    RunFor(0.25);
    EXPECT_TRUE(Deco().IsWorldReady());
}

}
