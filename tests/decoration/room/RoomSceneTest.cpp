#include <filesystem>
#include <fstream>

#include "config/decoration/DecorationConfigManager.h"
#include "config/room/TableConfigManage.h"
#include "debug/servers/LocalServers.h"
#include "decoration/room/RoomTest.h"
#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/model/RoomItemGraphic.h"
#include "decoration/room/view_config/HomeSkeletonPlayAniamtion.h"
#include "decoration/room/view_config/HomeViewConfig.h"
#include "decoration/world/model/DecoManager.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/draw/WorldSprite.h"
#include "platform/effects/Particles.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Screen.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/VersionManager.h"
#include "services/analytics/PlayerFacts.h"
#include "ui/widgets/AnimControlManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class RoomSceneTest : public RoomTest {
protected:
    // Puts a bundle of texts or views among the downloads, where it hides the shipped one.
    static void Replace(const std::string& bundle, const std::map<std::string, std::string>& texts,
                        AssetKind kind = AssetKind::Text) {
        BundleWriter writer(bundle);
        for (const auto& [name, text] : texts) writer.Add(kind, name, text);
        std::filesystem::path path = FilePathTools::GetBundleLoadPath(bundle);
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path, std::ios::binary) << writer.Bytes();
        Assets::Forget(bundle);
    }

    // Changes a row before its room is entered.
    static Config::TableRoomNode& Row(int nodeId) {
        auto rows = Config::TableConfigManage::GetTableRoomNode(nodeId / 100);
        return const_cast<Config::TableRoomNode&>(
            **std::ranges::find_if(rows, [&](const auto* row) { return row->id == nodeId; }));
    }
    static Node& ViewOf(int nodeId) { return *Place(nodeId).CurrentItem()->Graphic()->Transform(); }

    std::optional<bool> Enter(int roomId) {
        std::optional<bool> answer;
        Rooms().EnterRoom(roomId, Unowned([&](bool entered) { answer = entered; }));
        Run(0.1);
        return answer;
    }

    static std::string Offer(int nodeId) {
        std::string styles;
        for (const RoomItem* item : Place(nodeId).ItemListWithOutOld()) styles += item->Id().back();
        return styles;
    }
};

TEST_F(RoomSceneTest, ANewPlayerKeepsTheHomeThatTheServerChose) {
    Launch(Network::LocalServers);
    Play("server mode rooms", "option home", "expect room = 801", "server mode world");
    EXPECT_EQ(Rooms().RoomChapter(), RoomManager::RoomChapterIdB);
    for (int start = 0; start < 2; ++start) {
        RestartGame();
        Play("run 1", "expect room = 801");
    }
}

TEST_F(RoomSceneTest, ALostAnswerIsAskedForAgainAndOneWithoutTheTestMeansTheRooms) {
    Launch(Network::LocalServers);
    LocalServers::Get().SetDocument("abtests", "{}");
    Play("server lose /api/abtest", "option home", "expect room = 801");
}

TEST_F(RoomSceneTest, ALateAnswerDoesNotTakeAPlayerOffTheLane) {
    Launch(Network::LocalServers);
    LocalServers::Get().Add({.path = "/api/abtest", .times = -1, .loseAnswer = true});
    Play("server mode rooms", "option home", "expect room = -1", "server well");
    for (int start = 0; start < 2; ++start) {
        RestartGame();
        Play("run 1", "expect room = -1");
    }
}

TEST_F(RoomSceneTest, DecoratingOpensSuccessorsAndFinishesTheRoom) {
    ArriveInKitchen();
    Play("option coins 40");
    EXPECT_EQ(ShownAt(80101), "80101_old");
    EXPECT_EQ(Saved().GetNodeStatus(80102), Status::Lock);
    Decorate(80101, 2);
    EXPECT_EQ(Rooms().GetCanDecorationNodeNum(), 1);  // The stove costs 35 and the window 55.
    Decorate(80108, 1, RoomData::Paid::Video);
    for (int node = 80106; node > 80101; --node) Decorate(node, 1);
    EXPECT_EQ(Saved().GetNodeStatus(80106), Status::Received);
    EXPECT_FLOAT_EQ(Rooms().GetRoomDecorationRate(Kitchen), 6.f / 7);
    EXPECT_EQ(Rooms().GetRoomProgress(Kitchen).rvNum, 1);
    EXPECT_EQ(Rooms().CanUnLockNewRoom(), -1);

    Decorate(80107, 3);
    EXPECT_EQ(Rooms().CanUnLockNewRoom(), Bedroom);
    EXPECT_EQ(Rooms().GetNextRoomChapter(ClockShop), -1);
    EXPECT_EQ(Rooms().LastNodeId(), ClockShop);

    Play("option board", "back", "until state BackHome");
    EXPECT_EQ(Entered().Transform()->Position(), Vec3());
    RestartGame();
    EXPECT_EQ(ShownAt(80101), "80101_2");

    EXPECT_EQ(Enter(Bakery), true);
    EXPECT_EQ(Rooms().GetStorageRoomId(), Bakery) << "which the reports name";
    EXPECT_EQ(RoomProgress::Get().Completion(), 0);
}

TEST_F(RoomSceneTest, ATapFindsTheForemostNewPieceAlsoWhileFocused) {
    ArriveInKitchen();
    EXPECT_EQ(Entered().TapNode(Place(80101).ScreenPos()), nullptr);
    Decorate(80104, 1);
    EXPECT_EQ(Entered().TapNode(Place(80101).ScreenPos()), &Place(80104));
    Decorate(80101, 1);
    Entered().FocusOn(80101);
    Run(0.6);
    EXPECT_EQ(Entered().TapNode(Place(80101).ScreenPos()), &Place(80101));
    ExpectNear(Place(80101).WorldPos().XY(), Place(80101).Offset() / 100);
    EXPECT_GE(ScreenToWorld({0, 0}, Camera::Main()).x, -4.321f);  // the room's left edge

    Screen::SetSize(1024, 1366);
    const Vec3 kept = Camera::Main()->GetNode().Position();
    Entered().FocusOn(80101);
    Run(0.6);
    ExpectNear(kept, Camera::Main()->GetNode().Position());
    Screen::SetSize(768, 1366);
    Entered().FocusOff();
    Run(0.6);
    EXPECT_NEAR(ScreenToWorld({0, 0}, Camera::Main()).x, -4.32f, 0.001f);
}

TEST_F(RoomSceneTest, AConfirmationSparklesInItsFamilysColoursAndAnswersOnce) {
    ArriveInKitchen();
    Place(80102).SetItem("80102_2", {.playEffect = true});
    RoomItem& stove = *Place(80102).CurrentItem();
    int dropped = 0, ended = 0;
    stove.OnConfirm(Unowned([&] { ++dropped; }));
    Run(0.2);
    stove.OnConfirm(Unowned([&] { ++ended; }));
    Run(1);
    auto& stars = stove.Graphic()->Transform()->Child<Particles>("01/Sparkle/Stars");
    EXPECT_TRUE(stars.IsShown() && stars.IsAlive());
    const Emitter& burst = stars.GetEffect()->emitters.back();
    EXPECT_GT(burst.area.y, 2 * burst.area.x);
    EXPECT_NEAR(burst.tints.at(2).r, 0x5A / 255.f, 0.001f);
    EXPECT_EQ(ended, 0);
    Run(1.2);
    EXPECT_EQ(std::pair(dropped, ended), std::pair(0, 1));
    EXPECT_FALSE(stars.IsShown() || stove.CanOneTimeChoice());
    Place(80102).ResetDefault();
    EXPECT_EQ(ShownAt(80102), "80102_old");
}

TEST_F(RoomSceneTest, AStyleThatIsConfirmedAtOnceSparklesToTheEnd) {
    ArriveInKitchen();
    Place(80102).SetItem("80102_2");
    RoomItem& stove = *Place(80102).CurrentItem();
    stove.OnSelected();
    Run(0.7);
    stove.SetPlayEffect(true);
    stove.OnConfirm();
    Run(1.3);
    EXPECT_TRUE(stove.Graphic()->Transform()->Child("01/Sparkle/Stars").IsActive());
    Run(1);
    EXPECT_FALSE(stove.Graphic()->Transform()->Child("01/Sparkle/Stars").IsActive());
}

TEST_F(RoomSceneTest, TheBedroomHasAVideoStyleAndACloseUpThatFollowsIt) {
    ArriveInKitchen();
    Play("option room 802", "option coins 1");
    EXPECT_EQ(Rooms().GetCanDecorationNodeNum(), 0);
    EXPECT_EQ(Rooms().GetRoomDecorationCount(Bedroom), 11);
    EXPECT_EQ(Offer(80201), "123");
    Decorate(80201, 1);
    EXPECT_TRUE(Saved().isRVGetAttachedNode(80201));
    EXPECT_EQ(Offer(80201), "4");
    Decorate(80201, 4, RoomData::Paid::Video);
    EXPECT_EQ(Offer(80201), "1234");

    Decorate(80205, 3);
    Entered().UpdateDetailNodesStatus(/*isShow=*/true);
    EXPECT_EQ(ShownAt(80217), "80217_3");
    EXPECT_EQ(Entered().TapNode(Place(80201).ScreenPos()), nullptr);
    Decorate(80209, 2);
    Entered().UpdateDetailNodesStatus(/*isShow=*/false);
    EXPECT_EQ(ShownAt(80214), "80214_2");
    EXPECT_EQ(Place(80217).Transform().LocalPosition(), Room::hidePosition);
}

TEST_F(RoomSceneTest, EveryItemOfEveryRoomLoads) {
    ArriveInKitchen();
    for (int roomId : {Bedroom, Bakery, ClockShop, Barn, Kitchen}) {
        ASSERT_EQ(Enter(roomId), true);
        EXPECT_EQ(Entered().NodeCount(), std::ssize(Config::TableConfigManage::GetTableRoomNode(roomId)));
        for (const auto& node : Entered().AllNodes())
            for (int i = 0; RoomItem* item = node->GetItem(i); ++i) {
                node->SetItem(item->Id());
                EXPECT_TRUE(item->Graphic()->IsLoaded()) << item->Id();
                bool isOffered = !item->IsOld() && !node->Config().iconResName.empty();
                EXPECT_TRUE(!isOffered || item->Icon()) << item->Id();
            }
    }
}

TEST_F(RoomSceneTest, AnEntryThatIsOvertakenFails) {
    ArriveInKitchen();
    std::optional<bool> first;
    Rooms().EnterRoom(Bedroom, Unowned([&](bool entered) { first = entered; }));
    EXPECT_EQ(Enter(Bakery), true);
    EXPECT_EQ(first, false);
}

TEST_F(RoomSceneTest, BrokenFilesLeaveThePlayerInARoomThatWorks) {
    ArriveInKitchen();
    ExpectError("GetRoomError");
    EXPECT_EQ(Enter(0), false);

    ExpectError("Room803/Anim");
    Replace("roomres/803/config/room803.ab", {{"anim", "{\"nodes\": [{"}});
    EXPECT_EQ(Enter(Bakery), false);
    EXPECT_EQ(Rooms().GetRoomId(), Kitchen);

    // The bedroom lacks its views, which is no reason to stay out.
    ExpectError("load resource error");
    ExpectError("cannot load item");
    Replace("roomres/802/prefabs/room802.ab", {});
    Rooms().SaveUnLockStorageRoom(Bakery);
    RestartGame();
    EXPECT_EQ(Rooms().GetRoomId(), Bedroom);
    bool ended = false;
    Place(80201).CurrentItem()->OnConfirm(Unowned([&] { ended = true; }));
    EXPECT_TRUE(ended);
}

TEST_F(RoomSceneTest, AnAnchorFollowsTheItemOfAnotherNode) {
    ArriveInKitchen();
    Replace("roomres/803/config/room803.ab",
            {{"base", R"({"nodes": [{"id": 80301, "items": [{"id": "80301_1"}]}, {"id": 5},
                                    {"id": 80302, "items": [{"id": "80302_1"}, {"id": "80302_2"}]}]})"},
             {"offset", "not read"},
             {"offset_tamsel", R"({"nodes": [{"id": 7}, {"id": 80301, "items": [{"id": "80301_1", "pos": [
                 {"value": {"x": 100}}, {"key": "80302_2", "value": {"x": 200}}]}]}]})"}});
    ASSERT_EQ(Enter(Bakery), true);
    EXPECT_EQ(Entered().NodeCount(), 2);
    EXPECT_EQ(Place(80301).Offset().x, 100);
    Place(80301).SetItem("80301_1");
    Place(80302).SetItem("80302_2");
    EXPECT_EQ(Place(80301).CurrentItem()->WorldPosition().x, 2);
    Place(80302).SetItem("80302_1");
    EXPECT_EQ(Place(80301).CurrentItem()->WorldPosition().x, 1);
}

TEST_F(RoomSceneTest, APieceThatIsNotShownCannotBeTapped) {
    ArriveInKitchen();
    Decorate(80102, 1);
    Vec2 stove = Entered().GetRoomNodeScreenPos(80102);
    ASSERT_EQ(Entered().TapNode(stove), &Place(80102));
    Entered().SetNodeActive(80102, false);
    EXPECT_EQ(Entered().TapNode(stove), nullptr);
    Entered().SetNodeActive(80102, true);
    Entered().ClearAllGraphic();
    EXPECT_EQ(Entered().TapNode(stove), nullptr);
}

TEST_F(RoomSceneTest, AnArrivalHidesItsOwnObjectsAndThenShowsThoseThatItControls) {
    ArriveInKitchen();
    Replace("roomres/803/config/room803.ab", {{"base", R"({"nodes": [{"id": 80301, "items": [{"id": "80301_1"}]},
        {"id": 80302, "items": [{"id": "80302_1"}, {"id": "80302_2"}]}]})"}});
    std::string counter = R"(<view><node name="Loaf" hidden="yes"/></view>)";
    Replace("roomres/803/prefabs/room803.ab",
            {{"room2d_room803", "<view/>"}, {"80302_1", counter}, {"80302_2", counter}, {"80301_1", R"(<view>
                <node name="Smoke"/>
                <figure name="Fire"><sprite name="last" sprite="coin" world-layer="3"/></figure></view>)"}},
            AssetKind::View);
    Config::TableRoomNode& oven = Row(80301);
    oven.showNodes.push_back("80302#Loaf");
    oven.hideNodes.push_back("Smoke");
    oven.orderLayer = 50;
    oven.isLoop = oven.oneTimeClean = true;
    ASSERT_EQ(Enter(Bakery), true);
    Decorate(80301, 1);
    Saved().SetSelectId(80301, "");
    Place(80302).SetItem("80302_1");
    EXPECT_FALSE(ViewOf(80302).Child("Loaf").IsActive());
    Saved().SetSelectId(80301, "80301_1");

    auto& fire = ViewOf(80301).Child<SkeletonView>("Fire");
    auto& flame = fire.Child<WorldSprite>("last");
    fire.SetData(ReadController(R"(<animation><state name="oneTimeClean" length="2"/>
        <state name="first_confirm" length="1"/><state name="Normal" length="1"/></animation>)",
                                {}, [](int, const std::string& what) { ADD_FAILURE() << what; }));
    for (auto [animation, seconds] : {std::pair{"oneTimeClean", 2}, {"first_confirm", 1}}) {
        Place(80301).SetShowNodes(RoomNode::Controlled::Hidden);
        Place(80301).CurrentItem()->OnConfirm();
        Run(seconds - 0.1);
        EXPECT_EQ(fire.Current(0)->name, animation);
        EXPECT_EQ(flame.WorldLayer(), 50);
        EXPECT_FALSE(ViewOf(80301).Child("Smoke").IsActive() || ViewOf(80302).Child("Loaf").IsActive());
        Run(0.2);
        EXPECT_TRUE(fire.Current(0)->name == "Normal" && fire.Current(0)->loops);
        EXPECT_EQ(flame.WorldLayer(), 3);
        EXPECT_TRUE(ViewOf(80301).Child("Smoke").IsActive() && ViewOf(80302).Child("Loaf").IsActive());
    }
    Place(80302).SetItem("80302_2");
    EXPECT_TRUE(ViewOf(80302).Child("Loaf").IsActive());

    Place(80301).CurrentItem()->Graphic()->SetLastRender({nullptr, Assets::FindSprite("gem")});
    EXPECT_EQ(flame.GetSprite()->name, "gem");

    auto* player = ViewOf(80301).Attach<HomeSkeletonPlayAniamtion>();
    player->idleName = "Normal";
    player->playName = "first_confirm";
    for (bool isEnabled : {false, true}) {
        player->SetEnabled(isEnabled);
        EXPECT_EQ(fire.Current(0)->name, isEnabled ? player->playName : player->idleName);
    }
}

TEST_F(RoomSceneTest, ARowCanSetTheFocusAndMakeANodeOneThatIsClearedAway) {
    ArriveInKitchen();
    Row(80301).isClear = true;
    Row(80302).focusX = 1;
    Row(80302).focusScale = 0.5f;
    Row(80304).focusY = -2;
    Row(80304).focusScale = 20;
    Play("option room 803", "run 0.1");
    Camera& camera = Room::GetCamera();
    float whole = camera.OrthographicSize();
    for (auto [nodeId, size] : {std::pair{80302, 0.5f}, {80304, whole - 4}}) {
        Entered().FocusOn(nodeId);
        Run(0.6);
        EXPECT_FLOAT_EQ(camera.OrthographicSize(), size);
        EXPECT_EQ(camera.GetNode().Position(), Vec3(Row(nodeId).focusX, Row(nodeId).focusY, Room::CAMERA_BASE_Z));
    }

    int ended = 0;
    for (int nodeId : {80301, 80302}) Rooms().PlayCleanRoomAnim(&Row(nodeId), Unowned([&] { ++ended; }));
    EXPECT_EQ(ended, 1);  // The counter is no cleaning node.
    Run(2);
    EXPECT_EQ(ended, 2);
    Rooms().ClearAllGraphic();
    EXPECT_TRUE(ViewOf(80301).IsActive());
    EXPECT_FALSE(ViewOf(80302).IsActive());
}

TEST_F(RoomSceneTest, ARoomThatNeedsADownloadIsUnlockedOnTheMapAndNotOffline) {
    ArriveInKitchen(Network::LocalServers);
    Play("server offline on", "run 1");
    Rooms().UnLockRoom(Bakery);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupDownLoadFail));
    EXPECT_FALSE(Rooms().IsUnLock(Bakery));

    Play("server offline off", "run 1", "back", "run 1");
    Rooms().UnLockRoom(Bakery);
    EXPECT_TRUE(IsOpen(UINameConst::UIRoomMap));
    EXPECT_TRUE(Rooms().IsUnLock(Bakery));
}

TEST_F(RoomSceneTest, TwoListenersShareADownloadAndCanTryAgain) {
    ArriveInKitchen(Network::LocalServers);
    ExpectError("not on this device");
    EXPECT_EQ(Enter(Bedroom), false);

    Object house, list;
    std::string heard;
    auto download = [&](const Object& owner) {
        DownloadUtils::DownloadRes({.owner = &owner,
                                    .OnDownloadVersionFileFailed = {&owner, [&] { heard += 'v'; }},
                                    .OnDownloadResFailed = {&owner, [&] { heard += '-'; }},
                                    .OnDownloadFinished = {&owner, [&] { heard += '+'; }}},
                                   Bedroom);
    };
    auto wait = [&] {
        for (int i = 0; i < 600 && DownloadUtils::HasDownloadTask(Bedroom); ++i) Run(0.1);
    };
    Play("server offline on");
    download(house);
    wait();
    EXPECT_TRUE(heard == "-" || heard == "v") << heard;
    EXPECT_EQ(DownloadUtils::GetStatus(Bedroom), DownloadUtils::Status::Missing);

    Play("server offline off", "run 1");
    heard.clear();
    for (const Object* owner : {&house, &list, &house}) download(*owner);
    EXPECT_EQ(DownloadUtils::GetStatus(Bedroom), DownloadUtils::Status::Downloading);
    wait();
    EXPECT_EQ(heard, "++");
    Rooms().UnLockRoom(Bedroom);
    Play("until room = 802", "run 0.1");
    EXPECT_TRUE(Rooms().IsUnLock(Bedroom));
}

TEST_F(RoomSceneTest, TheNewerFilesOfARoomChangeTogether) {
    ArriveInKitchen(Network::LocalServers);
    auto download = [this] {
        DownloadUtils::DownloadRes({}, Bedroom);
        for (int i = 0; i < 600 && DownloadUtils::HasDownloadTask(Bedroom); ++i) Run(0.1);
    };
    download();
    auto& published = const_cast<VersionInfo&>(VersionManager::Instance().GetRemoteVersion());
    for (auto& [name, bundle] : published.ResGroups["RoomRes"].AssetBundles)
        if (name.starts_with("roomres/802/")) bundle.HashString = "newer";
    auto missing = [] { return RoomResSystem::GetRoomNeedDownloadRes(Bedroom, /*checkHash=*/true)->size(); };
    const size_t all = missing();
    ASSERT_GT(all, 1u);
    LocalServers::Get().Add({.path = "/resources/android/v1_0_0/roomres/802/prefabs", .times = -1, .status = 503});
    download();
    EXPECT_EQ(missing(), all);
    LocalServers::Get().ClearFaults();
    download();
    EXPECT_EQ(missing(), 0u);
}

TEST_F(RoomSceneTest, ARoomWhoseDownloadStoppedHalfwayIsNotEnteredEmpty) {
    ArriveInKitchen(Network::LocalServers);
    const std::string first = "roomres/802/config/room802.ab";  // says what stands where
    std::filesystem::create_directories(std::filesystem::path(FilePathTools::GetBundleLoadPath(first)).parent_path());
    std::filesystem::copy_file(FilePathTools::ShippedPath(first), FilePathTools::GetBundleLoadPath(first));
    Assets::Forget(first);
    ExpectError("not on this device");
    EXPECT_EQ(Enter(Bedroom), false);
    EXPECT_EQ(Entered().Id(), Kitchen);

    DownloadUtils::DownloadRes({}, Bedroom);
    for (int i = 0; i < 600 && DownloadUtils::HasDownloadTask(Bedroom); ++i) Run(0.1);
    EXPECT_EQ(Enter(Bedroom), true);
    EXPECT_TRUE(Entered().IsCurrentRoomReady());
}

TEST_F(RoomSceneTest, ARoomStaysOpenWhenItsNextVersionHasMoreFiles) {
    ArriveInKitchen(Network::LocalServers);
    auto& published = const_cast<VersionInfo&>(VersionManager::Instance().GetRemoteVersion());
    published.ResGroups["RoomRes"].AssetBundles["roomres/common/materials/common.ab"].HashString = "newer";
    Rooms().Release();
    EXPECT_EQ(Enter(Kitchen), true);
    Play("server offline on", "run 1");
    UIManager::Instance().OpenHomeWindow(UINameConst::UIRoomMap);
    Play("run 2", "expect house 801 = decorating");
}

TEST_F(RoomSceneTest, APlaceOfTheLaneLeadsIntoItsRoomAndBack) {
    StartGame();
    SkipRoomStories();
    DecoManager& deco = DecoManager::Instance();
    int first = deco.CurrentWorld()->GetSuggestNode()->Id();
    ::Decoration::DecorationConfigManager::nodeBindRoomConfigs.Read(
        Format(R"([{{"id": {0}, "roomIndex": [0]}}])", first));
    Play("option guide-finish", "option world-mend 1", "run 1");
    Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Decration");
    Play("until room = 801 10", "run 3");
    EXPECT_FALSE(deco.IsInWorld);

    Play("option room-furnish 1", "run 2.5");
    Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Decration");
    Run(2);
    EXPECT_TRUE(deco.IsInWorld);
    EXPECT_FALSE(Entered().Transform()->IsActive());
    EXPECT_NE(deco.CurrentWorld()->GetSuggestNode()->Id(), first);
}

TEST_F(RoomSceneTest, HomeStaysAwayWhileTheNextRoomOfAPlaceTellsItsStory) {
    StartGame();
    Play("option guide-finish", "option room 801", "run 0.1");
    Rooms().UnLockRoom(Bedroom);
    Play("until story = true 3", "run 2", "expect story = true");
    EXPECT_FALSE(AnimControlManager::Instance().IsShow(AnimKey::Main_Bottom));
}

TEST_F(RoomSceneTest, APlayerWhoLoggedOutInTheBarnIsBackOnTheLane) {
    StartGame();
    SkipRoomStories();
    Play("option guide-finish", "option room 78903", "run 3", "option logout", "run 1", "option home", "run 3");
    Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Decration");
    Run(2);
    EXPECT_TRUE(DecoManager::Instance().CurrentWorld()->SelectedNode) << "the button only led back to the lane";
}

using RoomSceneLong = RoomSceneTest;

TEST_F(RoomSceneLong, TwentyChangesOfRoomNeedNoMoreMemory) {
    ArriveInKitchen();
    auto tour = [&] {
        for (int roomId : {Bedroom, Bakery, ClockShop, Barn, Kitchen}) ASSERT_EQ(Enter(roomId), true);
    };
    tour();
    double before = Show("memory").As<double>();
    for (int round = 0; round < 4; ++round) tour();
    EXPECT_LT(Show("memory").As<double>(), before * 1.05);
}

}
