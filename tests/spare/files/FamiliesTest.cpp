/*
 * Checks how resource families derive bundle paths, checksums and download addresses from their
 * settings, how a placeholder file is added to a folder, and how a letter's JSON is read. The
 * tests work on shared instances, so the order of setup matters and changed state is put back.
 */
#include "platform/data/Json.h"
#include "sdk/ServerTest.h"
#include "spare/files/CommonResUtils.h"
#include "spare/files/MapResConfigController.h"
#include "spare/files/SceneResConfigController.h"
#include "spare/services/ServerDocuments.h"

using namespace Platform;
using namespace Sdk;

namespace {

using FamiliesTest = ServerTest;

TEST_F(FamiliesTest, AFamilyPlacesItsBundles) {
    EXPECT_EQ(MapResFakeInfo(false, "a", "b").GetDownLoadUrl(), "");
    auto& settings = SettingsOfRun<SceneResConfigController>::Instance();
    // Filled before the controller is requested below, which takes its addresses and its first
    // bundle entry from this record.
    settings.isRead = ReadJson(R"({"Res_Server_URL_Release": "r/", "Res_Server_URL_Beta": "b/", "ResVersionCode": 7,
                                   "FakeVersionInfos": [{"LocalABPath": "old.ab", "Md5": "kept"}]})",
                               settings.record, {.source = "test"});
    SceneResConfigController& family = *SceneResConfigController::Instance();
    RoomFolderInfo rooms;
    rooms.Path = "Rooms/R1";
    family.FakeVersionInfos.emplace_back(rooms, "Room");
    BaseVersionFileItem item;
    item.versionCode = 7, item.targetPath = "7/rooms/r1/room.ab", item.md5 = "new";
    // Only the entry that matches the item gets the new checksum; the one read from the settings
    // keeps its own.
    family.RefreshMd5({{"room", item}}, /*isIos=*/false);

    // The path is looked up in lower case although the folder was given as Rooms/R1.
    const RoomResFakeInfo* room = family.GetRoomResInfoByABPath("rooms/r1/room.ab");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->GetPlatformMd5(), "new");
    EXPECT_EQ(family.FakeVersionInfos[0].GetPlatformMd5(), "kept");
    EXPECT_EQ(room->DependenciesBundleNames, (std::vector<std::string>{"dummymaterial.ab", "rooms/r1/item.ab"}));
    ConfigurationController::Instance().version = VersionStatus::Release;
    // The address is the server for the current version, the platform and the item's targetPath.
    // The initial address uses the beta server even in a release.
    EXPECT_EQ(room->GetDownLoadUrl(), "r/android/7/rooms/r1/room.ab");
    EXPECT_EQ(room->GetDownLoadUrlForInitial(), "b/android/7/rooms/r1/room.ab");
    // The instance is shared, so the version is put back for the tests that follow.
    ConfigurationController::Instance().version = VersionStatus::Debug;
}

TEST_F(FamiliesTest, APlaceholderFillsANewFolderAndReplacesNothing) {
    const std::string path = folder / "new", file = path + "/placeholder.txt";
    // The message about the successful creation is logged as an error and has to be announced.
    ExpectError("成功创建");
    CommonResUtils::AddPlaceholderFile(path);
    EXPECT_EQ(Files::Read(file), "this is a placeholder_file for buildAssetBundles\n");
    Files::Write(file, "own");
    // A second call must leave a file that already exists untouched.
    CommonResUtils::AddPlaceholderFile(path);
    EXPECT_EQ(Files::Read(file), "own");
}

TEST_F(FamiliesTest, ALetterIsReadWithItsRewards) {
    LetterRewards letter;
    ASSERT_TRUE(ReadJson(R"({"content": {"coin": 5}, "__v": 2})", letter, {.source = "test"}));
    EXPECT_EQ(letter.content.coin, 5);
    // The revision is stored under the key __v.
    EXPECT_EQ(letter.revision, 2);
}

}
