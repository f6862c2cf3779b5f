// The real game, with its shipped list of bundles, against a hostile resource server and a failing disk.
#include <filesystem>

#include "GameTest.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/core/Threads.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/ResourceUpdate.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/records/Game.h"
#include "ui/dialogs/NoticeUIData.h"

using namespace Game;

class SafetyTest : public GameTest {};

TEST_F(SafetyTest, AnUpdateBringsAtlasesButNeverSettings) {
    Feature& feature = Feature::Create("Test");
    bool isUpdated = false;
    feature.ScriptKey("updated", [&] { return isUpdated; });
    StartGame(Network::LocalServers);
    GoToBoard();
    Assets::SetPixelsPerUnit(2);
    const std::string key = ConfigurationController::AsShipped().RijndaelKey;

    // The server offers the shipped list with all atlases of two kinds changed, and settings of its own.
    const std::string served = Files::Join(Files::DataFolder(), "hostile/android");
    VersionInfo list = VersionManager::Instance().GetLocalVersion();
    auto offer = [&](const char* group, const std::string& name, const std::string& bytes) {
        AssetBundleInfo& bundle = list.ResGroups[group].AssetBundles[name];
        bundle.HashString = "changed";
        bundle.Md5 = Hex(Md5(bytes));
        Files::Write(served + "/" + list.Version + "/" + name, bytes);
    };
    for (const char* name :
         {"spriteatlas/mergeatlas/hd.ab", "spriteatlas/mergeatlas/sd.ab", "spriteatlas/spotatlas/sd.ab"})
        offer("LocalSpriteAtlas", name, Files::Read(FilePathTools::ShippedPath(name)).value());
    BundleWriter settings("settings.ab");
    settings.Add(AssetKind::Text, "configurationcontroller", R"({"RijndaelKey": "the key of somebody else, 32 long"})");
    offer("UI", "settings.ab", settings.Bytes());
    const std::string& code = AssetConfigController::Instance().VersionCode;
    Files::Write(served + "/Version." + code + ".txt", WriteJson(list));
    Local::Services hostile({.resourceFolder = served + "/.."});
    ConfigurationController::Instance().Res_Server_URL_Beta = hostile.ResourceAddress();

    VersionManager::Instance().EndProtect();
    ResourceUpdate::Instance().Run(
        {&feature, [&](auto result) { isUpdated = result == ResourceUpdate::Result::Updated; }});
    Play("until updated = true 600");
    EXPECT_THAT(Files::List(FilePathTools::GetBundleLoadPath()),
                testing::ElementsAre("PatchLog.txt", "Version.txt", "spriteatlas/mergeatlas/hd.ab",
                                     "spriteatlas/spotatlas/sd.ab"));

    // However such a file came there, it is not read.
    Files::Write(FilePathTools::GetBundleLoadPath("settings.ab"), settings.Bytes());
    Assets::Clear();
    EXPECT_EQ(ConfigurationController::AsShipped().RijndaelKey, key);
}

// The styles and templates that all views share are read before anything is on the screen.
TEST_F(SafetyTest, ADamagedDownloadOfTheSharedViewsKeepsNobodyOut) {
    ExpectError("is damaged");
    GoToBoard();
    const std::string download = FilePathTools::GetBundleLoadPath("prefabs.ab");
    std::string bytes = Files::Read(FilePathTools::ShippedPath("prefabs.ab")).value();
    bytes[bytes.size() / 2] ^= 1;
    Files::Write(download, bytes);
    RestartGame();
    GoToBoard();
    EXPECT_FALSE(Files::Size(download));
}

TEST_F(SafetyTest, ASaveWithNullsIsPlayed) {
    GoToBoard();
    StorageMergeBoard& board = *SavedGame().mergeBoards.Get(0);
    board.items.Set(0, nullptr);
    for (auto* list : {&board.bags, &board.rewards}) list->Add(nullptr);
    RestartGame();
    GoToBoard();
    Play("expect cell 0 = -1", "expect bag = []", "expect queue = []", "drag cell 30 31", "run 0.5",
         "expect cell 31 = 100004");
}

TEST_F(SafetyTest, ThePlayerIsToldOnceThatSavingFails) {
    ExpectError("player.save");
    constexpr auto notice = "Common/UIPopupNotice";
    auto playOn = [&](const char* change) {
        Play(change, "run 6");
        WaitForWorkers();
        Run(2);
    };
    GoToBoard();
    WaitForWorkers();
    std::filesystem::create_directory(Files::Join(Files::DataFolder(), "player.save.new"));
    playOn("option coins 50");
    Run(1);
    Tap(notice, "Root/ButtonGroup/ButtonNew");
    playOn("option coins 60");
    EXPECT_FALSE(IsOpen(notice));
}

TEST_F(SafetyTest, ThePlayerIsToldOnceThatTheServerRefusesTheSave) {
    ExpectError("goes on refusing the save");
    constexpr auto notice = "Common/UIPopupNotice";
    StartGame(Network::LocalServers);
    LocalServers::Get().Add({.path = "PUT /api/profile", .times = -1, .status = 413});
    Play("option frame-rate 10", "option coins 50", "run 400");
    EXPECT_FALSE(IsOpen(notice)) << "it may pass";
    Play("clock +50000", "option coins 55", "run 400");
    Tap(notice, "Root/ButtonGroup/ButtonNew");
    RestartGame();
    Play("option coins 60", "run 400");
    EXPECT_FALSE(IsOpen(notice));
}

// Every file of every event fails on a full disk, over and over.
TEST_F(SafetyTest, ThePlayerIsToldOnceThatDownloadsFindNoRoom) {
    constexpr auto notice = "Common/UIPopupNotice";
    GoToBoard();
    auto fail = [this] {
        EventManager::Trigger(DownloadFileEvent{"event.ab", "DiskFullException"});
        Run(1);
    };
    CommonUtils::OpenCommonConfirmWindow({.DescString = "a question"});
    fail();
    Tap(notice, "Root/ButtonGroup/ButtonNew");
    Run(1);
    fail();
    EXPECT_TRUE(IsOpen(notice)) << "only the question was open before";
    Tap(notice, "Root/ButtonGroup/ButtonNew");
    Run(1);
    fail();
    EXPECT_FALSE(IsOpen(notice));
}
