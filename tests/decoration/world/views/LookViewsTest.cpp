#include "TestFolder.h"
#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/ShownWorldTest.h"
#include "decoration/world/streaming/WorldFogManager.h"
#include "platform/assets/Assets.h"
#include "platform/data/Files.h"
#include "platform/draw/WorldSprite.h"
#include "platform/scene/Stage.h"

using namespace Game;

namespace {

class LookViewsTest : public ShownWorldTest {
protected:
    static int CountDrawnBelow(const Node* parent) {
        return int(std::ranges::count_if(Stage::All(), [&](const DrawItem& item) {
            return dynamic_cast<WorldRenderer*>(item.drawable) && item.drawable->GetNode().IsDescendantOf(parent) &&
                   item.opacity * item.drawable->Alpha() > 0;
        }));
    }
    static int CountDrawn(int itemId) {
        const Node* view = Deco().FindItem(itemId)->ViewNode();
        return view ? CountDrawnBelow(view) : 0;
    }
};

}

TEST_F(LookViewsTest, APlaceBuildsItselfStepByStepAlsoAfterItWasUnloaded) {
    EnterWorld();
    DecoNode& node = *Deco().FindNode(Signpost);
    const Node& dressing = *node.ViewNode()->Parent()->Find("Dressing/101101");
    EXPECT_TRUE(dressing.Find("before")->IsActive());
    auto watch = [&](int itemId) {
        std::vector<int> counts;
        for (int frame = 0; frame < 180; ++frame) {
            Frame();
            if (int count = CountDrawn(itemId); counts.empty() || counts.back() != count) counts.push_back(count);
        }
        return counts;
    };

    node.Buy();
    Deco().Run(node.BuyFirstItem(OakSignpost, {}));
    EXPECT_THAT(watch(OakSignpost), testing::ElementsAre(0, 1, 2, 3, 4, 5));
    EXPECT_TRUE(node.IsFinish());
    EXPECT_FALSE(Shows(FallenSignpost));
    EXPECT_FALSE(dressing.Find("before")->IsActive());
    EXPECT_TRUE(dressing.Find("after")->IsActive());

    Deco().Run(node.ReplaceItem(EnamelSign, {}, {}));
    EXPECT_TRUE(Shows(EnamelSign) && !Shows(OakSignpost));
    Run(0.1);
    Deco().FindItem(OakSignpost)->UnloadGraphic();
    Deco().Run(node.ReplaceItem(OakSignpost, {.playShowAnim = true}, {}));
    EXPECT_THAT(watch(OakSignpost), testing::ElementsAre(1, 2, 3, 4, 5));
}

TEST_F(LookViewsTest, AVersionOfAnAreaThatComesIntoViewIsDressed) {
    StartGame();
    auto makeVersions = [](int place) {  // no shipped area has any
        for (int id : {102, 103}) {
            auto& row = const_cast<DecoTables::TableAreas&>(*DecoTables::DecorationConfigManager::GetAreaConfig(id));
            row.showArea = row.isDefaultUnlock = place;
            row.isDefaultShow = place > 0 && id == 102;
        }
    };
    makeVersions(1);
    Play("option world-mend 0", "run 0.6");
    auto hasWeeds = [](int nodeId) {
        const Node* weeds =
            Deco().FindNode(nodeId)->ViewNode()->Parent()->Find("Dressing/" + std::to_string(nodeId) + "/before");
        return weeds && weeds->IsActive();
    };
    EXPECT_TRUE(hasWeeds(102102) && !hasWeeds(103102));
    Deco().InstallItem({1031011});
    Run(2);
    EXPECT_TRUE(hasWeeds(103102) && !hasWeeds(102102));
    makeVersions(0);
}

TEST_F(LookViewsTest, ACancelledPreviewBringsTheNeglectedPlaceBack) {
    EnterWorld();
    DecoNode& node = *Deco().FindNode(Signpost);
    for (double seconds : {0.1, 1.0}) {  // during and after its disappearance
        node.PreviewItem(*Deco().FindItem(OakSignpost), DecoNode::Highlight::Yes, Animate::Yes);
        Run(seconds);
        EXPECT_EQ(CountDrawn(OakSignpost), 5);
        node.EndPreview(Animate::No);
        Run(1);
        EXPECT_EQ(CountDrawn(OakSignpost), 0);
        EXPECT_EQ(CountDrawn(FallenSignpost), 1);
    }
}

TEST_F(LookViewsTest, AnUnloadDuringABackgroundLoadIsNotLost) {
    EnterWorld();
    DecoItem& look = *Deco().FindItem(OakSignpost);
    Node* place = look.GetNode().ViewNode();
    int children = place->ChildCount(), ends = 0;
    Callback<> count(&look, [&] { ++ends; });
    look.AsyncLoadGraphic(place, /*isPreview=*/false, count);
    look.UnloadGraphic();
    Run(0.1);
    EXPECT_EQ(place->ChildCount(), children);

    look.AsyncLoadGraphic(place, /*isPreview=*/false, count);
    look.LoadGraphic(place);
    Run(0.1);
    EXPECT_EQ(place->ChildCount(), children + 1);
    EXPECT_EQ(ends, 2);
}

TEST_F(LookViewsTest, ALookWithoutItsBundleShowsTheNeglectedPlaceUntilItArrives) {
    namespace fs = std::filesystem;
    EnterWorld();
    TestFolder device("world-assets");
    const fs::path shipped = fs::absolute(Files::ShippedFolder());
    for (const fs::path& file : fs::recursive_directory_iterator(shipped)) {
        if (file.extension() != ".ab") continue;
        fs::path link = device.path / file.lexically_relative(shipped);
        fs::create_directories(link.parent_path());
        fs::create_symlink(file, link);
    }
    ASSERT_TRUE(fs::remove(device.path / "decoration/worlds/world1/prefabs/building/101/1011011.ab"));
    Assets::SetFolders({device.path});

    Log::ClearEntries();
    Play("option world-build 1011011", "run 2.5");
    EXPECT_TRUE(Deco().FindNode(Signpost)->IsFinish());
    EXPECT_EQ(CountDrawn(OakSignpost), 1);
    EXPECT_EQ(Log::Entries().size(), 1u);

    Assets::SetFolders({Files::ShippedFolder()});
    Deco().FindArea(101)->SetResReady();
    Run(0.2);
    EXPECT_EQ(CountDrawn(OakSignpost), 5);
}

TEST_F(LookViewsTest, ALookThatIsOnlyAMomentShowsWhileItPlays) {
    EnterWorld();
    DecoNode& node = *Deco().FindNode(Signpost);
    auto& row = const_cast<DecoTables::TableNodes&>(node.Config());
    row.hideAfterShow = true;
    node.Buy();
    Deco().Run(node.BuyFirstItem(OakSignpost, {}));
    int most = 0;
    for (int frame = 0; frame < 240; ++frame) {
        Frame();
        most = std::max(most, CountDrawn(OakSignpost));
    }
    EXPECT_EQ(most, 5);
    EXPECT_EQ(CountDrawn(OakSignpost), 0);
    row.hideAfterShow = false;
}

TEST_F(LookViewsTest, EveryLookHasItsPicturesAndCanBeTouched) {
    EnterWorld();
    Log::ClearEntries();
    for (const auto& [id, item] : DecoWorld::ItemLib) {
        item->LoadGraphic(item->GetNode().ViewNode());
        Rect bounds = item->ViewNode()->GetInChildren<WorldSprite>().at(0)->WorldBounds();
        bool isHit = false;
        for (float x = 0.1f; x < 1; x += 0.1f)
            for (float y = 0.1f; y < 1; y += 0.2f) {
                Vec2 point{bounds.x + bounds.width * x, bounds.y + bounds.height * y};
                isHit |= item->TouchTest(WorldToScreen(point, Deco().GetCamera())).result;
            }
        EXPECT_TRUE(isHit) << id;
        item->UnloadGraphic();
    }
    EXPECT_EQ(DecoWorld::ItemLib.Count(), 200u);
    Play("expect log = []");
}

TEST_F(LookViewsTest, TheMillWheelTurnsOnceInEightSeconds) {
    EnterWorld(50);
    Look({23.5f, 24});
    Run(0.2);
    const Node* wheel = View().Content()->FindDeep("LoopTurn");
    ASSERT_TRUE(wheel);
    float before = wheel->LocalAngle();
    Run(1);
    EXPECT_NEAR(std::fmod(before - wheel->LocalAngle() + 360, 360.f), 45, 1);
}

TEST_F(LookViewsTest, TheFogLiftsOnlyFromTheAreaThatOpens) {
    EnterWorld();
    const Node& fog = WorldFogManager::Instance().GetFogMap()->GetNode();
    int pieces = CountDrawnBelow(fog.Find("102"));
    WorldFogManager::Instance().Init();
    EXPECT_EQ(CountDrawnBelow(fog.Find("102")), pieces);
    EXPECT_GT(pieces, 10);

    bool isOpen = false;
    Deco().FindArea(102)->Unlock();
    Deco().TriggerAreaUnlock(102, {&Deco(), [&] { isOpen = true; }});
    Run(3);
    EXPECT_EQ(CountDrawnBelow(fog.Find("102")), pieces);
    Run(2);
    EXPECT_TRUE(isOpen);
    EXPECT_EQ(Deco().FindArea(102)->GetStatus(), DecoArea::Status::MaskRemove);
    EXPECT_EQ(CountDrawnBelow(fog.Find("102")), 0);
    EXPECT_GT(CountDrawnBelow(fog.Find("103")), 10);
}
