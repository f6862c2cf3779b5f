#include "decoration/room/RoomTest.h"

#include "config/decoration/DecorationConfigManager.h"
#include "debug/servers/LocalServers.h"
#include "decoration/room/downloads/DownloadUtils.h"
#include "decoration/room/map/RoomMapModel.h"
#include "decoration/room/windows/UIChooseRoomController.h"
#include "decoration/room/windows/UIPopupDownLoadController.h"
#include "decoration/world/model/DecoManager.h"
#include "local/Services.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Text.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"
#include "tutorial/story/StorySubSystem.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

class RoomMapTest : public RoomTest {
protected:
    static constexpr auto Map = UINameConst::UIRoomMap;

    void TapHouse(const std::string& path) { Tap(Map, "Root/Scroll View/Viewport/Content/MapBg/" + path); }
    void OpenMap() {
        Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Decration");
        Run(0.5);
    }
    void SkipStory() {
        ASSERT_TRUE(StorySubSystem::Instance().IsShowing());
        for (int i = 0; i < 20 && StorySubSystem::Instance().IsShowing(); ++i) Play("back", "run 0.5");
    }
    void ConfirmNotice() { Play("run 0.5", "tap Common/UIPopupNotice Root/ButtonGroup/ButtonNew", "run 0.5"); }
    void UnlockNextRoom() {
        Rooms().CanUnLockNewRoom(RoomManager::Offer::InWindow);
        Run(0.5);
        Tap(UINameConst::UIPopupUnlockRoom, "Root/MiddleGroup/ButtonUnlock");
    }
    // The map downloads the bedroom, because it belongs to the current house.
    void FinishCottage() {
        ArriveInKitchen(Network::LocalServers);
        OpenMap();
        Play("until house 801 = decorating", "back", "run 0.5", "option room-furnish 1");
        UnlockNextRoom();
        Play("until room = 802", "run 1");
        SkipStory();
        Play("option room-furnish 1", "run 1");
    }
    static std::string FilesOf(auto room) { return Format("/resources/android/v1_0_0/roomres/{0}/", room); }
    static void BreakDownload(int roomId) {
        LocalServers::Get().Add({.path = FilesOf(roomId), .times = -1, .status = 404});
    }
    static bool Says(const std::string& words) {
        for (const Text* label : Node::Root().GetInChildren<Text>(/*hiddenToo=*/false))
            if (label->GetText().find(words) != std::string::npos) return true;
        return false;
    }
};

TEST_F(RoomMapTest, ANewPlayerDrivesUpTheMapAndIsLedIntoTheKitchen) {
    Launch(Network::LocalServers);
    LocalServers::Get().Add({.path = FilesOf(Bedroom), .times = -1, .delayMs = 60000});
    Play("server mode rooms", "run 2", "tap PrivacyPolicy PrivacyPolicy/UI/AgreeButton",
         "until window Home/UIOpeningStory");
    Play("run 1", "tap Home/UIOpeningStory SkipButton", "run 1");
    EXPECT_TRUE(Input::IsLocked());
    Run(3.5);
    SkipStory();
    Play("until guide = 100", "expect house 801 = download", "run 1", "back", "run 0.5",
         "drag Home/UIRoomMap \"Root/Scroll View/Viewport/Content/MapBg/HouseCottage\" 0 -600", "run 2",
         "expect guide = 100", "tap guide 0", "run 1");
    EXPECT_FALSE(IsOpen(Map)) << "the house's other room is still on its way";
    SkipStory();
    Play("expect room = 801", "until guide = 101");
}

TEST_F(RoomMapTest, TheKitchenStaysWithinReachWhenTheBedroomCannotBeFetched) {
    ArriveInKitchen(Network::LocalServers);
    BreakDownload(Bedroom);
    OpenMap();
    Play("until house 801 = decorating 120", "run 0.5");
    EXPECT_FALSE(Says("Something got lost")) << "nobody has asked for the bedroom";
    TapHouse("HouseCottage");
    Run(0.5);
    EXPECT_FALSE(IsOpen(Map));
}

TEST_F(RoomMapTest, WithoutANetworkOnlyWhoeverAsksForARoomHearsOfIt) {
    ArriveInKitchen(Network::LocalServers);
    BreakDownload(Bedroom);
    Rooms().SaveUnLockStorageRoom(Bedroom);
    Play("server offline on", "run 1.5");
    OpenMap();
    EXPECT_FALSE(IsOpen(UINameConst::UIPopupDownLoadFail));
    TapHouse("HouseCottage");
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupDownLoadFail));
}

TEST_F(RoomMapTest, TheWayBackFromTheBarnLeadsToTheMapWhileTheLastRoomIsMissing) {
    ArriveInKitchen(Network::LocalServers);
    DownloadUtils::DownloadRes({}, Barn);
    for (int i = 0; i < 240 && DownloadUtils::HasDownloadTask(Barn); ++i) Run(0.5);
    Rooms().SaveUnLockStorageRoom(Bedroom);
    Rooms().EnterRoom(Barn);
    ExpectError("not on this device");
    Play("run 1.2", "expect room = 78903");
    Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Return");
    Run(0.5);
    EXPECT_TRUE(IsOpen(Map));
}

TEST_F(RoomMapTest, ADoubleTapOnRoomsLeavesTheMapOpen) {
    ArriveInKitchen();
    Play("expect texts has Rooms");
    for (int i = 0; i < 2; ++i) Tap(UINameConst::UIMainHome, "Root/BottomGroup/Middle/Decration"), Run(0.2);
    Run(1);
    EXPECT_TRUE(IsOpen(Map));
    Tap(Map, "Root/Scroll View/Viewport/ReturnBtn"), Run(1);
    EXPECT_FALSE(IsOpen(Map));
}

TEST_F(RoomMapTest, ClosedHousesStayClosed) {
    ArriveInKitchen();
    OpenMap();
    Play("expect house 801 = decorating", "expect house 803 = locked", "expect house 9000 = coming",
         "expect house 78903 = locked");
    TapHouse("HouseBakery");
    Run(0.2);
    EXPECT_TRUE(Says("Finish the house before"));
    Run(2);
    const Rect screen = Screen::SafeArea();
    Screen::SetSafeArea({0, 0, screen.width, screen.height - 100});  // below a notch
    TapHouse("HouseClocks");                                         // at the upper edge
    Run(0.5);
    Vec3 corners[4];
    UIManager::Instance().GetOpenedWindowByPath(UINameConst::MergeBoardFull)->GetNode().GetWorldCorners(corners);
    EXPECT_LE(WorldToScreen(corners[2]).y, Screen::SafeArea().Top());
    Screen::SetSafeArea(screen);
    Play("drag Home/UIRoomMap Root 0 -600", "run 2");
    TapHouse("HouseSweets");
    Play("run 0.5", "expect room = 801");
    EXPECT_TRUE(IsOpen(Map));
}

TEST_F(RoomMapTest, TheNextHouseIsDownloadedAfterAFailureAndOpened) {
    FinishCottage();
    BreakDownload(Bakery);
    UnlockNextRoom();
    Play("run 1", "expect house 801 = finished", "expect house 803 = unlocking");
    EXPECT_TRUE(Input::IsLocked());
    Node& home = UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIMainHome)->GetNode();
    EXPECT_FALSE(home.Child("Root/BottomGroup/Middle/Decration/BubbleNewUnlock").IsActiveSelf());
    for (int i = 0; i < 240 && !Says("Something got lost"); ++i) Run(0.5);
    ASSERT_TRUE(Says("Something got lost"));
    Play("server well");
    ConfirmNotice();
    TapHouse("HouseBakery");
    Play("expect room = 802", "until window UIStory/UINewStory", "run 1");
    SkipStory();
    Play("expect house 803 = decorating");
    TapHouse("HouseBakery");
    Play("until room = 803", "run 0.5");
    EXPECT_FALSE(IsOpen(Map));
    SkipStory();

    Run(1);
    OpenMap();
    TapHouse("HouseCottage");
    Run(0.5);
    TapHouse("HouseCottage/Room801");
    Play("until room = 801");
}

TEST_F(RoomMapTest, TheRoomsOfAHouseComeIntoViewWhenOnlyItsRoofIsOnTheScreen) {
    ArriveInKitchen();
    for (int room : {Kitchen, Bedroom, ClockShop})
        Play(Format("option room {0}", room), "run 0.2", "option room-furnish 1");
    OpenMap();
    TapHouse("HouseCottage");
    Run(0.5);
    TapHouse("HouseCottage/Room801");
    Play("until room = 801 1");
}

TEST_F(RoomMapTest, ADismissedRoomIsOfferedAgainAndLeavingCancelsItsDownload) {
    FinishCottage();
    Play("server delay 20");
    OpenMap();
    Tap(UINameConst::UIPopupUnlockRoom, "Root/MiddleGroup/ButtonUnlock");
    Run(3.5);
    EXPECT_TRUE(DownloadUtils::HasDownloadTask(Bakery));
    Play("back", "run 0.5", "server well");
    EXPECT_FALSE(DownloadUtils::HasDownloadTask(Bakery));
    Play("until story = true 3", "expect texts has I have taken my boards down");
    SkipStory();
    Run(1);
    OpenMap();
    Play("until house 803 = decorating");
}

TEST_F(RoomMapTest, LeavingTheMapLetsTheRoomOfAnEventArrive) {
    ArriveInKitchen(Network::LocalServers);
    Play("server delay 20");
    Object event;
    DownloadUtils::DownloadRes({.owner = &event}, Barn);
    OpenMap();
    Play("back", "run 0.5", "server well");
    EXPECT_FALSE(IsOpen(Map));
    for (int i = 0; i < 240 && DownloadUtils::HasDownloadTask(Barn); ++i) Run(0.5);
    EXPECT_TRUE(DownloadUtils::IsRoomResReady(Barn));
}

TEST_F(RoomMapTest, ARoomThatCannotBeDownloadedLeavesTheOthersAlone) {
    ArriveInKitchen(Network::LocalServers);
    auto& published = const_cast<VersionInfo&>(VersionManager::Instance().GetRemoteVersion());
    for (auto& [name, bundle] : published.ResGroups["RoomRes"].AssetBundles)
        if (name.starts_with("roomres/common/")) bundle.HashString = "newer";
    BreakDownload(Bakery);
    LocalServers::Get().Add({.path = FilesOf("common"), .times = -1, .delayMs = 8000});
    bool hasArrived = false;
    DownloadUtils::DownloadRes({.OnDownloadFinished = Unowned([&] { hasArrived = true; })}, Barn);
    UIManager::Open<UIPopupDownLoadController>({Bakery});
    Run(1);
    Tap(UINameConst::UIPopupDownLoad, "Root/ButtonGroup/ButtonDown");
    for (int i = 0; i < 240 && DownloadUtils::HasDownloadTask(Barn); ++i) Run(0.5);
    EXPECT_TRUE(Says("Something got lost"));
    EXPECT_TRUE(hasArrived);
}

TEST_F(RoomMapTest, ARoomThatIsEnteredFromTheBoardTellsItsStoryToo) {
    ArriveInKitchen(Network::LocalServers);
    Play("option room-furnish 1");
    UnlockNextRoom();
    Play("until house 802 = decorating", "back", "run 3", "expect room = 801", "expect story = false");
    Rooms().EnterRoom(Bedroom);
    Play("until story = true 3");
}

TEST_F(RoomMapTest, APopUpWaitsForTheStoryBehindADoorOfTheLane) {
    StartGame();
    Play("option guide-finish", "run 1", "option room 803");
    bool isShown = false;
    AutoPopUpUIQueue::Instance().PopCustomUI(Unowned([&] { isShown = true; }));
    Play("until story = true 3");
    EXPECT_FALSE(isShown);
    SkipStory();
    Run(1);
    EXPECT_TRUE(isShown);
}

TEST_F(RoomMapTest, APopUpWaitsUntilTheMapHasClosed) {
    ArriveInKitchen();
    OpenMap();
    bool isShown = false;
    AutoPopUpUIQueue::Instance().PopCustomUI(Unowned([&] { isShown = true; }));
    Run(1);
    EXPECT_FALSE(isShown);
    Play("back", "run 1");
    EXPECT_TRUE(isShown);
}

TEST_F(RoomMapTest, TheOldUsersHouseIsDecidedOnce) {
    ArriveInKitchen();
    RoomMapModel& map = RoomMapModel::Instance();
    Decorate(80101, 1);
    map.WriteOldUserRoom();
    EXPECT_FALSE(map.IsOldUserLimit(Kitchen));

    SavedHome().storyData->oldUserRoomID = 0;
    map.WriteOldUserRoom();
    Play("option room 803", "run 0.2", "option room-furnish 1");
    map.WriteOldUserRoom();
    EXPECT_TRUE(map.IsOldUserLimit(Bedroom));
    EXPECT_FALSE(map.IsOldUserLimit(Bakery));
}

TEST_F(RoomMapTest, TheListDownloadsTheRoomItWasOpenedFor) {
    ArriveInKitchen(Network::LocalServers);
    UIManager::Open<UIChooseRoomController>({Bedroom});
    Play("until room = 802", "run 1");
    EXPECT_FALSE(IsOpen(UINameConst::UIChooseRoom));
    SkipStory();

    UIManager::Open<UIChooseRoomController>();
    Play("run 0.5", "drag Home/UIChooseRoom Root 0 600", "run 2");
    Tap(UINameConst::UIChooseRoom, "Root/Scroll View/Viewport/Content/Room801/NormalGroup/ButtonEnter");
    Play("until room = 801", "run 0.1");
    EXPECT_FALSE(IsOpen(UINameConst::UIChooseRoom));
}

TEST_F(RoomMapTest, ARoomKeepsItsBubblesWhileTheListLeadsToTheMap) {
    ArriveInKitchen(Network::LocalServers);
    UIManager::Open<UIChooseRoomController>({Bakery});
    Play("until window Home/UIRoomMap", "run 10");
    SkipStory();
    Play("back", "run 2", "expect room = 801", "tap room-bubble 80101");
}

TEST_F(RoomMapTest, TheDownloadWindowTriesAgainAndUnlocksItsRoom) {
    ArriveInKitchen(Network::LocalServers);
    UIManager::Open<UIPopupDownLoadController>({Bedroom});
    Play("server offline on", "run 6");
    Tap(UINameConst::UIPopupDownLoad, "Root/ButtonGroup/ButtonDown");
    for (int i = 0; i < 240 && DownloadUtils::HasDownloadTask(Bedroom); ++i) Run(0.5);
    EXPECT_TRUE(Says("no connection"));
    Play("server offline off", "run 6");
    ConfirmNotice();
    Tap(UINameConst::UIPopupDownLoad, "Root/ButtonGroup/ButtonDown");
    Play("until window Home/UIPopupDownLoadFinish", "run 0.5");
    Tap(UINameConst::UIPopupDownLoadFinish, "Root/ButtonGroup/ButtonOk");
    Play("until room = 802");
}

TEST_F(RoomMapTest, OnTheLaneTheRoomsOfAPlaceFollowEachOtherAndLeadBack) {
    StartGame();
    DecoManager& deco = DecoManager::Instance();
    ::Decoration::DecorationConfigManager::nodeBindRoomConfigs.Read(
        Format(R"([{{"id": {0}, "roomIndex": [0, 1]}}])", deco.CurrentWorld()->GetSuggestNode()->Id()));
    Play("option guide-finish", "option room 801", "run 0.1", "option room-furnish 1", "run 2");
    Rooms().CanUnLockNewRoom(RoomManager::Offer::InWindow);
    EXPECT_TRUE(IsOpen(UINameConst::UIPopupUnlockRoom));
    Play("back", "option room 802", "run 0.1", "option room-furnish 1", "run 2");

    Play("option open Home/UIPopupChangeRoom", "run 0.5");
    Tap(UINameConst::UIPopupChangeRoom,
        "Root/MiddleGroup/Scroll View/Viewport/Content/Room0/ContentGroup/ButtonGroup/ButtonUpdate");
    Play("until room = 801", "run 2");

    Rooms().CanUnLockNewRoom(RoomManager::Offer::InWindow);
    EXPECT_TRUE(Rooms().IsUnLock(Bakery));
    Run(0.5);
    Tap(UINameConst::UIPopupRommReturn, "Root/BgPopupBoandBig/ButtonClose");
    Run(2);
    EXPECT_TRUE(deco.IsInWorld);
}

}
