#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "framework/SceneFsm.h"
#include "framework/SceneHooks.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/assets/Bundle.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceSystem.h"
#include "platform/views/Views.h"
#include "platform/widgets/Image.h"
#include "program/loading/LoadingTransitionController.h"
#include "sdk/account/AccountManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/ResourceUpdate.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/ConfigurationController.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

struct MockRooms : RoomScene {
    MOCK_METHOD(void, UpdateRoomChapterStorage, (), (override));
    MOCK_METHOD(bool, AddMissingBundles, (VersionManager::UpdateFiles&), (override));
    MOCK_METHOD(bool, IsLastRoomOnDevice, (), (const, override));
    MOCK_METHOD(void, EnterRoom, (int, Callback<>), (override));
    MOCK_METHOD(bool, IsRoomReady, (), (const, override));
    MOCK_METHOD(int, LastRoomId, (), (const, override));
    MOCK_METHOD(int, CurRoomId, (), (const, override));
    MOCK_METHOD(void, Show, (), (override));
    MOCK_METHOD(void, Hide, (), (override));
    MOCK_METHOD(void, CloseDetail, (), (override));
    MOCK_METHOD(void, Release, (), (override));
    MOCK_METHOD(void, UpdateBubbles, (), (override));
    MOCK_METHOD(void, PlayCarAnimation, (), (override));
    MOCK_METHOD(void, ShowBubbles, (bool), (override));
    MOCK_METHOD(void, ChooseBubble, (int), (override));
    MOCK_METHOD(Task<>, ShowRewardBox, (), (override));
    MOCK_METHOD(bool, HideMapWidgets, (), (override));
};

class LoadingTest : public GameTest {
protected:
    static constexpr auto notice = UINameConst::UINotice;
    static constexpr auto first = "Root/ButtonGroup/ButtonNew", second = "Root/ButtonGroup/ButtonReturn",
                          close = "Root/BgPopupBoand/ButtonClose";

    static constexpr auto bundleList = "/resources/android/Version.";

    // A first start asks no server, so these tests look at the second.
    void LaunchAgain(const char* option = "run 0") {
        StartGame(Network::LocalServers);
        Play(option);
        QuitGame();
        Launch(Network::LocalServers);
    }
    void AwaitNotice() { Play("until window Common/UIPopupNotice 120", "run 0.5"); }
};
class LoadingLong : public LoadingTest {};

TEST_F(LoadingTest, WithoutANetworkTheLoginWindowLeadsToOfflinePlay) {
    Preferences::SetInt("GDPR", 1);
    Launch();
    Play("launch", "expect texts has Quiet Orchard Lane", "until loading > 50", "expect texts has Sweeping the lane",
         "until window Home/UILogin", "expect loading = -1", "run 0.7", "back");
    EXPECT_TRUE(IsOpen(notice));
    Play("run 0.5", "back", "run 0.5", "tap Home/UILogin FacebookButton", "until window Common/UIPopupNotice",
         "run 0.5", "back", "run 0.5", "tap Home/UILogin PlayButton", "until state LoadWorld", "expect loading = 100",
         "until state Home");
    EXPECT_FALSE(IsOpen(UINameConst::UILogin));
    EXPECT_GT(Show("energy").As<int>(), 0);
}

TEST_F(LoadingTest, TheGameBeginsWithoutASlowLoginAndOnlyOnce) {
    constexpr auto login = "/api/account/login";
    ExpectError("login failed");
    Preferences::SetInt("GDPR", 1);
    Launch(Network::LocalServers);
    LocalServers::Get().Add({.path = login, .status = 503});
    Play("until window Home/UILogin 60");

    int entries = 0;
    const Object owner;
    SceneHooks::Instance().loggedIn.Add(LoginStep::Other, {&owner, [&] { ++entries; }});
    LocalServers::Get().Add({.path = login, .delayMs = 19'000});
    Play("run 1", "tap Home/UILogin PlayButton", "until state Home 16", "run 15");
    EXPECT_TRUE(AccountManager::Instance().HasLogin());
    EXPECT_EQ(entries, 1);
}

TEST_F(LoadingTest, WhoeverSignsInWhileTheFirstLoginHangsWaitsForTheirAccount) {
    Preferences::SetInt("GDPR", 1);
    Launch(Network::LocalServers);
    LocalServers::Get().Add({.path = "/api/account/login", .delayMs = 15'000});
    LocalServers::Get().Add({.path = "/api/account/facebook", .delayMs = 5'000});
    Play("server sign-in accept", "until window Home/UILogin 60", "run 1", "tap Home/UILogin FacebookButton",
         "until state Home");
    EXPECT_TRUE(AccountManager::Instance().HasBindFacebook());
}

TEST_F(LoadingTest, NothingLoadsWithoutConsent) {
    struct Gate : PrivacyGate {
        bool ShouldShowPrivacy() const override { return !isAgreed; }
        void TryToShowPrivacy() override { ++questions; }
        void SetPrivacyAgreed(bool agreed) override { isAgreed = agreed; }
        bool isAgreed = false;
        int questions = 0;
    } gate;
    Launch();
    gate.Use();
    Play("run 5", "expect loading = 0");
    EventEnum::GDPR_REFUSED.Raise();
    EXPECT_EQ(gate.questions, 2);
    EventEnum::GDPR_ACCEPTED.Raise();
    EXPECT_TRUE(gate.isAgreed);
    Play("until state Login");
}

TEST_F(LoadingTest, AForcedUpdateNeverLetsThePlayerIn) {
    LaunchAgain();
    LocalServers::Get().SetDocument("minSupportAppVer", R"({"google": 999999, "force": {"google": true}})");
    Preferences::SetFloat("CheckAppVersionWaitTime", 3);
    AwaitNotice();
    Play("back", "run 0.5");
    Tap(notice, first);
    EXPECT_THAT(DeviceSystem::LastAddress(), testing::HasSubstr("orchard"));
    Play("run 5", "expect loading < 21", "expect texts has Please update");
}

TEST_F(LoadingTest, AForcedUpdateHoldsThePlayerAlsoOnASlowLine) {
    LaunchAgain();
    LocalServers::Get().SetDocument("minSupportAppVer", R"({"google": 999999, "force": {"google": true}})");
    LocalServers::Get().Add({.times = -1, .delayMs = 4000});
    AwaitNotice();
    Play("expect texts has Please update", "run 15", "expect state = Loading");
}

TEST_F(LoadingTest, ASuggestedUpdateCanBeClosed) {
    LaunchAgain();
    LocalServers::Get().SetDocument("minSupportAppVer", R"({"google": 999999})");
    AwaitNotice();
    Tap(notice, close);
    Play("until state Home 120");
}

TEST_F(LoadingTest, WithoutAListOfBundlesThePlayerCanRetryOrPlayOffline) {
    ExpectError("no list of bundles");
    LaunchAgain();
    LocalServers::Get().Add({.path = bundleList, .times = -1, .status = 503});
    AwaitNotice();
    Tap(notice, first);
    Play("expect loading < 5", "run 0.3");
    AwaitNotice();
    Tap(notice, second);
    Play("until state Login");
    EXPECT_TRUE(VersionManager::Instance().OfflineMode());
    GoToBoard();
}

TEST_F(LoadingLong, ABrokenDownloadIsFetchedByTheRetry) {
    LaunchAgain();
    constexpr auto group = "Building", bundle = "decoration/worlds/world1/prefabs/building/102/1021031.ab";
    ResourceUpdate::Instance().needed.Add(Unowned([&](VersionManager::UpdateFiles& files) {
        files = VersionManager::Instance().GetUpdateFilesDict(group, bundle);
    }));
    LocalServers::Get().Add({.path = "/resources/android/v", .times = -1, .damage = true});
    AwaitNotice();
    EXPECT_FALSE(IsBundleDownloaded(bundle));
    LocalServers::Get().ClearFaults();
    Tap(notice, first);
    Play("until state Home 300");
    EXPECT_TRUE(IsBundleDownloaded(bundle));
}

TEST_F(LoadingTest, ASlowLineLetsThePlayerInAndTheLaneFollows) {
    LaunchAgain("option deco-mend 10");
    LocalServers::Get().Add({.times = -1, .delayMs = 3000});
    Play("until state Home 30", "expect area-missing 102 > 0", "until area-missing 102 = 0 60");
}

TEST_F(LoadingTest, ASlowPhoneFillsTheBarAsSoonAsAQuickOne) {
    LaunchAgain("option board");
    Play("option frame-rate 10", "until state Login 2.5");
}

TEST_F(LoadingTest, ASilentLoginShowsItsWindowWhichLeadsIn) {
    Preferences::SetInt("GDPR", 1);
    Launch(Network::LocalServers);
    LocalServers::Get().Add({.times = -1, .delayMs = 3'600'000});
    Play("until window Home/UILogin 15", "run 1", "tap Home/UILogin PlayButton", "until state Home 5");
}

TEST_F(LoadingTest, ALineThatFallsSilentKeepsNobodyOut) {
    LaunchAgain("option deco-mend 10");
    Play("until loading > 20");
    LocalServers::Get().Add({.times = -1, .delayMs = 3'600'000});
    Play("until state Home 20", "expect area-missing 102 > 0");
}

TEST_F(LoadingTest, ALostNetworkKeepsNobodyWaitingForTheLane) {
    LaunchAgain("option deco-mend 10");
    Play("until loading > 20", "server offline on", "until state Home 5", "expect area-missing 102 > 0");
}

TEST_F(LoadingTest, ANewBuildReadsNoStylesFromAnOldDownload) {
    StartGame();
    QuitGame();
    Files::Write(FilePathTools::GetBundleLoadPath("Version.txt"), R"({"UniqueID": "an older build"})");
    Files::Write(FilePathTools::GetBundleLoadPath("prefabs.ab"), BundleWriter("prefabs.ab").Bytes());
    GoToBoard();
    EXPECT_THAT(*Files::Read(FilePathTools::GetBundleLoadPath("PatchLog.txt")), testing::HasSubstr("clear"));
}

TEST_F(LoadingLong, ADownloadedViewFindsTheStyleThatCameWithIt) {
    LaunchAgain();
    const std::string served = Files::Join(Files::DataFolder(), "newer/android");
    VersionInfo list = VersionManager::Instance().GetLocalVersion();
    auto offer = [&](const std::string& name, const BundleWriter& bundle) {
        AssetBundleInfo& info = list.ResGroups["UI"].AssetBundles[name];
        info.HashString = info.Md5 = Hex(Md5(bundle.Bytes()));
        Files::Write(served + "/" + list.Version + "/" + name, bundle.Bytes());
    };
    BundleWriter styles("prefabs.ab"), views("prefabs/fresh.ab");
    BundlePtr shipped = Assets::FindBundle("prefabs.ab");
    for (const std::string& name : shipped->Names(AssetKind::Text))
        styles.Add(AssetKind::Text, name, shipped->Load<TextAsset>(name)->text);
    styles.Add(AssetKind::Text, "fresh", R"(<library><style name="fresh" color="#00FF00"/></library>)");
    views.Add(AssetKind::View, "leaf", R"(<image style="fresh"/>)");
    offer("prefabs.ab", styles), offer("prefabs/fresh.ab", views);
    const std::string& code = AssetConfigController::Instance().VersionCode;
    Files::Write(served + "/Version." + code + ".txt", WriteJson(list));
    Local::Services newer({.resourceFolder = served + "/.."});
    ConfigurationController::Instance().Res_Server_URL_Beta = newer.ResourceAddress();

    Play("until state Home 600");
    Node* leaf = Views::TryCreate("Prefabs/Fresh/Leaf", &root);
    ASSERT_TRUE(leaf);
    EXPECT_EQ(leaf->Get<Image>()->GetColor(), Color::Hex(0x00FF00));
}

TEST_F(LoadingTest, ARoomThatNeverLoadsLeadsToTheRetry) {
    StartGame();
    testing::NiceMock<MockRooms> rooms;
    rooms.Use();
    EXPECT_CALL(rooms, EnterRoom(7, testing::_)).Times(2);
    SceneFsm::Get()->ChangeState(StatusType::LoadRoom, {StatusType::Home, 7});
    AwaitNotice();
    ON_CALL(rooms, IsLastRoomOnDevice).WillByDefault(testing::Return(true));
    ON_CALL(rooms, IsRoomReady).WillByDefault(testing::Return(true));
    Tap(notice, first);
    Play("until state Home");
}

TEST_F(LoadingLong, ABarThatStandsStillSaysWhy) {
    LaunchAgain();
    LocalServers::Get().Add({.path = bundleList, .delayMs = 7000});
    Play("until texts has waiting 20", "expect state = Loading");
}

TEST_F(LoadingTest, TheCoverWaitsForItsOwnArrivalBeforeItLeaves) {
    StartGame();
    std::vector<std::string> steps;
    LoadingTransitionController::Show(
        {}, [] { return 0.456f; }, Unowned([&] { steps.push_back("covered"); }));
    LoadingTransitionController::Hide(Unowned([&] { steps.push_back("gone"); }));
    Play("run 0.2", "expect texts has 45.6", "run 1");
    EXPECT_THAT(steps, testing::ElementsAre("covered", "gone"));
    EXPECT_FALSE(IsOpen(UINameConst::LoadingTransition));
}

}
