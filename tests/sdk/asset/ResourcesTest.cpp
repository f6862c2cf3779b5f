// Bundles on their way from the resource server to those who use them.
#include <chrono>
#include <filesystem>
#include <random>

#include "platform/assets/Assets.h"
#include "platform/assets/BundleWriter.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "protocol/bi.pb.h"
#include "sdk/ServerTest.h"
#include "sdk/api/BIManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/DownloadManager.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/asset/NetworkSubSystem.h"
#include "sdk/asset/ResourceUpdate.h"
#include "sdk/asset/RoomResSystem.h"
#include "sdk/asset/VersionManager.h"
#include "sdk/core/EventManager.h"

using namespace Sdk;
using Platform::Files;

namespace {

constexpr auto table = "configs/merge.ab", level = "configs/level.ab", room = "roomres/1/config/room1.ab";

class ResourcesTest : public ServerTest {
protected:
    using Contents = std::map<std::string, std::string>;  // text by bundle

    ResourcesTest() {
        Publish(folder / "shipped", "v1", {{table, "old"}, {level, "level"}});
        Publish(folder / "published/android/v2", "v2", {{table, "new"}, {level, "level"}, {room, "room"}});
        Files::Move(folder / "published/android/v2/Version.txt", folder / "published/android/Version.1.txt");
        Begin("phone");
    }
    ~ResourcesTest() override { Platform::Assets::SetFolders({}); }

    void Begin(const std::string& device) {
        Start(device);
        Platform::Assets::SetFolders({FilePathTools::GetBundleLoadPath(), Files::ShippedFolder()});
        VersionManager::Instance();
    }

    static std::string Bundle(const std::string& name, const std::string& text) {
        Platform::BundleWriter writer(name);
        writer.Add(Platform::AssetKind::Text, "text", text);
        return writer.Bytes();
    }
    // As the asset builder does it.
    static void Publish(const std::string& folder, const std::string& version, const Contents& contents) {
        VersionInfo info;
        info.Version = version;
        info.UniqueID = version;
        info.EngineVersion = "4.0.0b1";
        for (const auto& [name, text] : contents) {
            std::string bytes = Bundle(name, text);
            Files::Write(Files::Join(folder, name), bytes);
            const bool isTable = name.starts_with("configs/");
            VersionItemInfo& group = info.ResGroups[isTable ? "Data" : "RoomRes"];
            group.UpdateWholeGroup = isTable;
            AssetBundleInfo& bundle = group.AssetBundles[name];
            bundle.AssetBundleName = name;
            bundle.HashString = bundle.Md5 = Platform::Hex(Platform::Md5(bytes));
        }
        std::string text = Platform::WriteJson(info);
        Files::Write(Files::Join(folder, "Version.txt"), text);
        Platform::BundleWriter writer("versionfile.ab");
        writer.Add(Platform::AssetKind::Text, "version", text);
        Files::Write(Files::Join(folder, "versionfile.ab"), writer.Bytes());
    }

    static VersionManager& Versions() { return VersionManager::Instance(); }
    static std::string Text(const std::string& bundle) {
        auto asset = Platform::Assets::Load<Platform::TextAsset>(bundle.substr(0, bundle.size() - 3) + "/text");
        return asset ? asset->text : "";
    }
    static bool LoadVersions() {
        int result = -1;
        Versions().LoadVersionFile(Platform::Unowned([&](bool success) { result = success; }));
        Until([&] { return result >= 0; });
        return result == 1;
    }
    DownloadResult Fetch(const std::string& bundle, const std::string& md5) {
        int ends = 0;
        auto download = DownloadManager::Instance().DownloadInSeconds(
            bundle, md5, Platform::Unowned([&](const DownloadInfo&) { ends++; }));
        Until([&] { return ends > 0; });
        EXPECT_TRUE(download->isFinished);
        EXPECT_EQ(ends, 1);
        return download->result;
    }
    static ResourceUpdate::Result Update() {
        std::vector<ResourceUpdate::Result> ends;
        ResourceUpdate::Instance().Run(
            Platform::Unowned([&](ResourceUpdate::Result result) { ends.push_back(result); }));
        Until([&] { return !ends.empty(); });
        Frame(1);
        EXPECT_EQ(ends.size(), 1u);
        return ends.at(0);
    }
    std::string Offered(const std::string& bundle) { return Versions().GetRemoteVersion().Find(bundle)->Md5; }
};

TEST_F(ResourcesTest, WhatChangedIsDownloadedAndUsedFromThenOn) {
    EXPECT_EQ(Text(table), "old");
    ASSERT_TRUE(LoadVersions());
    auto files = Versions().GetUpdateFilesDict("Data");
    ASSERT_EQ(files.Count(), 1u);
    EXPECT_TRUE(files.Has(table));
    EXPECT_TRUE(Versions().GetUpdateFilesDict("RoomRes").IsEmpty());
    EXPECT_TRUE(Versions().GetUpdateFilesDict("RoomRes", room).Has(room));

    EXPECT_EQ(Fetch(table, files[table]), DownloadResult::Success);
    EXPECT_EQ(Text(table), "new");
    Versions().RefreshRemoteToLocal({table});
    EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").IsEmpty());

    Begin("phone");
    EXPECT_EQ(Text(table), "new");
    EXPECT_EQ(Text(level), "level");
    ASSERT_TRUE(LoadVersions());
    EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").IsEmpty());

    // A newer program brings newer bundles; downloads made for the old one must not hide them.
    EXPECT_FALSE(Versions().IsNeedPatchVersionAfterOverLayInstall());
    Publish(folder / "shipped", "v3", {{table, "newest"}, {level, "level"}});
    Begin("phone");
    ASSERT_TRUE(Versions().IsNeedPatchVersionAfterOverLayInstall());
    Versions().PatchVersionAfterOverLayInstall();
    EXPECT_EQ(Text(table), "newest");
}

TEST_F(ResourcesTest, AGroupIsMergedWholeOrByPiece) {
    ASSERT_TRUE(LoadVersions());
    EXPECT_EQ(Versions().GetUpdateFiles("Data"), std::vector<std::string>{table});
    for (const char* bundle : {table, room}) ASSERT_EQ(Fetch(bundle, Offered(bundle)), DownloadResult::Success);
    Versions().RefreshRemoteToLocal("Data", "");
    EXPECT_TRUE(Versions().GetUpdateFiles("Data").empty());
    EXPECT_EQ(Versions().GetFilesInGroup("Data").size(), 2u);

    Versions().RefreshRemoteToLocal("RoomRes", room);
    EXPECT_EQ(Versions().GetAssetBundleInfo(room).Md5, "") << "this device does not know the group";
    Versions().RefreshRemoteToLocal({room});
    EXPECT_EQ(Versions().GetAssetBundleInfo(room).Md5, Offered(room));
    ExpectError("远端没有资源:nothing.ab");
    Versions().RefreshRemoteToLocal("RoomRes", "nothing.ab");
}

TEST_F(ResourcesTest, WithoutAListFromTheServerDownloadsCountAsCurrent) {
    ExpectError("no list of bundles");
    ASSERT_TRUE(LoadVersions());
    for (const char* bundle : {table, room}) ASSERT_EQ(Fetch(bundle, Offered(bundle)), DownloadResult::Success);
    Versions().RefreshRemoteToLocal({table, room});
    services.SetOnline(false);
    for (bool isOffline : {false, true}) {
        Begin("phone");
        if (isOffline) Versions().StartOfflineMode();
        EXPECT_EQ(LoadVersions(), isOffline);
        EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").IsEmpty());
        EXPECT_TRUE(Versions().GetUpdateFilesDict("RoomRes", room).IsEmpty());
        EXPECT_TRUE(Versions().IsHeld("RoomRes", room, /*checkHash=*/true));
    }
}

TEST_F(ResourcesTest, ADownloadThatWasCutShortIsNotHeld) {
    ExpectError("no whole asset bundle");
    ASSERT_TRUE(LoadVersions());
    ASSERT_EQ(Fetch(room, Offered(room)), DownloadResult::Success);
    Versions().RefreshRemoteToLocal({room});
    const std::string place = FilePathTools::GetBundleLoadPath(room), whole = Files::Read(place).value();
    Files::Write(place, whole.substr(0, whole.size() / 2));
    Begin("phone");
    ASSERT_TRUE(LoadVersions());
    EXPECT_FALSE(Versions().IsHeld("RoomRes", room, /*checkHash=*/false));
    EXPECT_TRUE(Versions().GetUpdateFilesDict("RoomRes", room).Has(room));
}

TEST_F(ResourcesTest, ABundleOfALibraryOfSeveralGamesKeepsItsOwnName) {
    const std::string path = folder / "published/android/Version.1.txt", shared = Bundle("library/rooms.ab", "shared");
    std::string list = Files::Read(path).value();
    const std::string digest = Platform::Hex(Platform::Md5(Bundle(room, "room")));
    for (size_t at = 0; (at = list.find(digest, at)) != std::string::npos;)
        list.replace(at, digest.size(), Platform::Hex(Platform::Md5(shared)));
    Files::Write(path, list);
    Files::Write(folder / "published/android/v2" / room, shared);
    ASSERT_TRUE(LoadVersions());
    ASSERT_EQ(Fetch(room, Offered(room)), DownloadResult::Success);
    EXPECT_EQ(Text(room), "shared") << "before the list of this device tells of it";
    Versions().RefreshRemoteToLocal({room});
    Begin("phone");
    EXPECT_EQ(Text(room), "shared");
    ASSERT_TRUE(LoadVersions());
    EXPECT_TRUE(Versions().IsHeld("RoomRes", room, /*checkHash=*/true));
}

TEST_F(ResourcesTest, ALineEndBehindADigestMakesNoDownload) {
    const std::string path = folder / "published/android/Version.1.txt";
    std::string list = Files::Read(path).value(), digest = Platform::Hex(Platform::Md5(Bundle(level, "level")));
    list.insert(list.find(digest) + digest.size(), "\\n");
    Files::Write(path, list);
    ASSERT_TRUE(LoadVersions());
    EXPECT_FALSE(Versions().GetUpdateFilesDict("Data").Has(level));
}

TEST_F(ResourcesTest, EachStartBringsEverythingUpToDate) {
    ExpectError("version文件都不包含");
    ExpectError("merge.ab is damaged");
    ExpectError("no list of bundles");
    using enum ResourceUpdate::Result;
    const std::string place = FilePathTools::GetBundleLoadPath(table);
    EXPECT_EQ(Update(), Updated);
    EXPECT_EQ(Text(table), "new");
    EXPECT_FALSE(Files::Size(FilePathTools::GetBundleLoadPath(room)));

    Begin("phone");
    int asked = services.CountRequests("/resources");
    EXPECT_EQ(Update(), Current);
    EXPECT_EQ(services.CountRequests("/resources"), asked + 1);

    // The program ended before the download was noted.
    Files::Delete(FilePathTools::GetBundleLoadPath("Version.txt"));
    Begin("phone");
    EXPECT_EQ(Update(), Updated);
    EXPECT_EQ(services.CountRequests("HEAD"), 1);

    // The disk has spoilt it.
    std::string bytes = *Files::Read(place);
    bytes.back() ^= 1;
    Files::Write(place, bytes);
    Begin("phone");
    EXPECT_EQ(Text(table), "old");
    EXPECT_EQ(Update(), Updated);
    EXPECT_EQ(Text(table), "new");

    // Scenes add what they need; one failure ends the update, and the next one may follow at once.
    Begin("phone");
    ResourceUpdate::Instance().needed.Add(
        Platform::Unowned([&](VersionManager::UpdateFiles& files) { files[room] = Offered(room); }));
    services.Add({.path = "HEAD", .times = 4, .refuse = true});
    EXPECT_EQ(Update(), Failed);
    EXPECT_EQ(Update(), Updated);
    EXPECT_EQ(Text(room), "room");

    Begin("phone");
    services.SetOnline(false);
    EXPECT_EQ(Update(), NoList);
}

TEST_F(ResourcesTest, FilesInUseChangeTogetherAndAreFetchedOnce) {
    ExpectError("version文件都不包含");
    const std::string offers = folder / "published/android";
    Publish(offers + "/v2", "v2", {{table, "new"}, {level, "higher"}});
    Files::Move(offers + "/v2/Version.txt", offers + "/Version.1.txt");
    DownloadManager::Instance().SetMaxDownloadsCount(1);
    services.Add({.path = std::string("HEAD /resources/android/v2/") + level, .times = 4, .refuse = true});
    EXPECT_EQ(Update(), ResourceUpdate::Result::Failed);
    EXPECT_EQ(Text(table) + " " + Text(level), "old level");

    Begin("phone");
    EXPECT_EQ(Update(), ResourceUpdate::Result::Updated);
    EXPECT_EQ(Text(table) + " " + Text(level), "new higher");
    EXPECT_EQ(services.CountRequests(std::string("GET /resources/android/v2/") + table), 1);
}

// New scenery names pictures that the old ones lack. A new place on the lane waits for nothing.
TEST_F(ResourcesTest, WhatAStartCanDoWithoutChangesTogetherToo) {
    ExpectError("version文件都不包含");
    constexpr auto scenery = "lane/scenery.ab", pictures = "lane/pictures.ab", place = "lane/place.ab";
    const std::string offers = folder / "published/android";
    Publish(folder / "shipped", "v1", {{table, "table"}, {scenery, "old"}, {pictures, "old"}});
    Publish(offers + "/v2", "v2", {{table, "table"}, {scenery, "new"}, {pictures, "new"}, {place, "place"}});
    Files::Move(offers + "/v2/Version.txt", offers + "/Version.1.txt");
    services.Add({.path = std::string("HEAD /resources/android/v2/") + pictures, .times = 4, .refuse = true});
    for (const char* expected : {"old old place", "new new place"}) {
        Begin("tablet");
        ResourceUpdate::Instance().welcome.Add(Platform::Unowned([&](VersionManager::UpdateFiles& files) {
            for (const char* bundle : {scenery, pictures, place})
                if (!Versions().IsHeld("RoomRes", bundle, /*checkHash=*/true)) files[bundle] = Offered(bundle);
        }));
        EXPECT_EQ(Update(), ResourceUpdate::Result::Current);
        EXPECT_EQ(Text(scenery) + " " + Text(pictures) + " " + Text(place), expected);
    }
    for (const char* bundle : {scenery, pictures, place})
        EXPECT_EQ(services.CountRequests(std::string("GET /resources/android/v2/") + bundle), 1);
    Begin("tablet");
    ASSERT_TRUE(LoadVersions());
    EXPECT_TRUE(Versions().IsHeld("RoomRes", place, /*checkHash=*/true));
}

TEST_F(ResourcesTest, WhatHadBegunToComeGoesWhenItsPublicationIsTakenBack) {
    ExpectError("version文件都不包含");
    ExpectError("no list of bundles");
    auto hasBegun = [](const char* bundle) {
        return Files::Size(FilePathTools::GetBundleLoadPath(bundle) + ".temp").has_value();
    };
    ResourceUpdate::Instance().needed.Add(Platform::Unowned([&](VersionManager::UpdateFiles& files) {
        if (Versions().GetRemoteVersion().Find(room)) files[room] = Offered(room);
    }));
    for (const char* bundle : {table, room})
        services.Add({.path = std::string("GET /resources/android/v2/") + bundle, .times = 4, .cutAfter = 20});
    EXPECT_EQ(Update(), ResourceUpdate::Result::Failed);
    EXPECT_TRUE(hasBegun(table) && hasBegun(room));
    services.SetOnline(false);
    EXPECT_EQ(Update(), ResourceUpdate::Result::NoList);
    EXPECT_EQ(Versions().GetRemoteVersion().Version, "v2") << "else the game would look for no missing file";
    services.SetOnline(true);
    Files::Move(folder / "shipped/Version.txt", folder / "published/android/Version.1.txt");
    EXPECT_EQ(Update(), ResourceUpdate::Result::Current) << "the player tries again";
    Platform::WaitForWorkers();
    Frame(0);
    EXPECT_FALSE(hasBegun(table) || hasBegun(room));
}

// The program ended between the change of the files and that of the list. Then the publication is taken back, or a
// newer program brings the files that the list tells of.
TEST_F(ResourcesTest, AFileThatChangedBehindTheListIsFound) {
    ExpectError("version文件都不包含");
    const std::string offers = folder / "published/android";
    Publish(offers + "/v1", "v1", {{table, "old"}, {level, "level"}});
    const std::string before = *Files::Read(offers + "/v1/Version.txt");
    Files::Move(offers + "/Version.1.txt", offers + "/v2/Version.txt");
    for (const char* device : {"phone", "tablet"}) {
        Files::Write(offers + "/Version.1.txt", *Files::Read(offers + "/v2/Version.txt"));
        Begin(device);
        EXPECT_EQ(Update(), ResourceUpdate::Result::Updated);
        EXPECT_EQ(Text(table), "new");
        Platform::WaitForWorkers();
        const std::string list = FilePathTools::GetBundleLoadPath("Version.txt");
        Files::Write(list, before);
        std::filesystem::last_write_time(list, std::filesystem::file_time_type::clock::now() - std::chrono::hours(1));
        Files::Write(offers + "/Version.1.txt", before);
        Begin(device);
        if (device == std::string_view("phone"))
            EXPECT_EQ(Update(), ResourceUpdate::Result::Updated);
        else
            Versions().PatchVersionAfterOverLayInstall();
        EXPECT_EQ(Text(table), "old") << device;
    }

    // The clock was wrong when it came.
    Begin("phone");
    std::filesystem::last_write_time(FilePathTools::GetBundleLoadPath(table),
                                     std::filesystem::file_time_type::clock::now() + std::chrono::hours(1));
    EXPECT_EQ(Update(), ResourceUpdate::Result::Current);
}

TEST_F(ResourcesTest, AnUpdateIsHalfThroughWhenOneOfTwoFilesIsHere) {
    ExpectError("version文件都不包含");
    DownloadManager::Instance().SetMaxDownloadsCount(1);
    ResourceUpdate& update = ResourceUpdate::Instance();
    update.needed.Add(Platform::Unowned([&](VersionManager::UpdateFiles& files) { files[room] = Offered(room); }));
    bool isOver = false;
    update.Run(Platform::Unowned([&](ResourceUpdate::Result) { isOver = true; }));
    EXPECT_FALSE(update.Progress());
    ASSERT_TRUE(Until([&] { return update.Progress().value_or(0) > 0.4; }));
    EXPECT_NEAR(update.Progress().value(), 0.5, 0.05);
    EXPECT_TRUE(Until([&] { return isOver; }));
}

// The player goes back to the login while the game is loading, and on again.
TEST_F(ResourcesTest, ALoadingThatTakesTheirPlaceAsksForNothingTwice) {
    ExpectError("version文件都不包含");
    const int asked = services.CountRequests("/resources");
    for (bool isListHere : {false, true}) {
        ResourceUpdate::Instance().Run({&Versions(), [](auto) { ADD_FAILURE() << "its loading was left"; }});
        if (isListHere) Until([this] { return services.CountRequests("HEAD") > 0; });
    }
    EXPECT_EQ(Update(), ResourceUpdate::Result::Updated);
    EXPECT_EQ(Text(table), "new");
    EXPECT_EQ(services.CountRequests("/resources"), asked + 1 + 2) << "the list, and the size and the bytes of a file";
}

TEST_F(ResourcesTest, AGameBegunWithoutANetworkLearnsWhatIsOfferedWhenThereIsOne) {
    Platform::Http::PretendReachability(0);
    Begin("phone");
    NetworkSubSystem network;
    network.Init();
    network.Start();
    EXPECT_EQ(Update(), ResourceUpdate::Result::Current);
    for (int i = 0; i < 20; i++) Frame(1);
    EXPECT_FALSE(network.UseNetwork());
    Platform::Http::PretendReachability(2);
    EXPECT_TRUE(Until([&] { return network.UseNetwork(); }, 0.5));
    EXPECT_EQ(Versions().GetRemoteVersion().Version, "v2");
}

TEST_F(ResourcesTest, ANetworkThatIsGoneForASecondHoldsUpNothing) {
    ExpectError("no list of bundles");
    ExpectError("version文件都不包含");
    auto loseNetwork = [this] {
        services.SetOnline(false);
        for (int i = 0; i < 50; i++) Frame(0.02);
        services.SetOnline(true);
    };
    std::optional<ResourceUpdate::Result> end;
    ResourceUpdate::Instance().Run(Platform::Unowned([&](ResourceUpdate::Result result) { end = result; }));
    loseNetwork();
    ASSERT_TRUE(Until([] { return Versions().GetRemoteVersion().Version == "v2"; }));
    loseNetwork();
    ASSERT_TRUE(Until([&] { return end.has_value(); }));
    EXPECT_EQ(*end, ResourceUpdate::Result::Updated);
    EXPECT_EQ(Text(table), "new");
}

TEST_F(ResourcesTest, ADownloadSurvivesFaultsAndAFailedOneChangesNothing) {
    ASSERT_TRUE(LoadVersions());
    std::string big(300'000, 'x');  // bundles are packed, and this cannot be
    std::minstd_rand random;
    for (char& letter : big) letter = static_cast<char>(random() >> 8);
    Publish(folder / "published/android/v2", "v2", {{table, big}});
    std::string md5 = Platform::Hex(*Platform::Md5OfFile(folder / "published/android/v2" / table));
    const std::string url = std::string("GET /resources/android/v2/") + table;

    for (const Local::Fault& fault : std::initializer_list<Local::Fault>{{.path = url, .damage = true},
                                                                         {.path = url, .status = 500},
                                                                         {.path = "HEAD", .refuse = true},
                                                                         {.path = url, .cutAfter = 5000}}) {
        services.Add(fault);
        EXPECT_EQ(Fetch(table, md5), DownloadResult::Success);
        EXPECT_EQ(Text(table), big);
        Files::Delete(FilePathTools::GetBundleLoadPath(table));
        Platform::Assets::Forget(table);
    }

    services.Add({.path = url, .times = 4, .damage = true});
    EXPECT_EQ(Fetch(table, md5), DownloadResult::Md5Error);
    services.SetOnline(false);
    EXPECT_EQ(Fetch(table, md5), DownloadResult::ServerUnreachable);
    services.SetOnline(true);
    EXPECT_EQ(Text(table), "old");
    EXPECT_EQ(Files::List(FilePathTools::GetBundleLoadPath()).size(), 0u);

    // Cut again and again, also by the end of the program, it still arrives; a server that cannot continue begins anew.
    services.Add({.path = url, .times = 4, .cutAfter = 50'000});
    EXPECT_EQ(Fetch(table, md5), DownloadResult::ServerUnreachable);
    Begin("phone");
    ASSERT_TRUE(LoadVersions());
    services.Add({.path = url, .cutAfter = 150'000});  // room for what is missing, not for the whole
    int asked = services.CountRequests(url);
    EXPECT_EQ(Fetch(table, md5), DownloadResult::Success);
    EXPECT_EQ(services.CountRequests(url), asked + 1);
    EXPECT_EQ(Text(table), big);

    Files::Write(FilePathTools::GetBundleLoadPath(std::string(level) + ".temp"), "rubbish of an older file");
    services.Add({.ignoreRange = true});
    EXPECT_EQ(Fetch(level, Offered(level)), DownloadResult::Success);
}

TEST_F(ResourcesTest, ADownloadWithoutRoomLeavesItsOwnToTheOthersAndFollowsThem) {
    ExpectError("No space left");
    ASSERT_TRUE(LoadVersions());
    std::filesystem::create_directories(FilePathTools::GetBundleLoadPath("configs"));
    std::filesystem::create_symlink("/dev/full", FilePathTools::GetBundleLoadPath(std::string(table) + ".temp"));
    services.Add({.path = std::string("GET /resources/android/v2/") + room, .times = 2, .delayMs = 500});
    auto fetchSlowly = [&] { return DownloadManager::Instance().DownloadInSeconds(room, Offered(room), nullptr); };
    const auto other = fetchSlowly();
    EXPECT_EQ(Fetch(table, Offered(table)), DownloadResult::Success);
    EXPECT_EQ(other->result, DownloadResult::Success);

    const auto next = fetchSlowly();
    EXPECT_EQ(Fetch(level, Offered(level)), DownloadResult::Success);
    EXPECT_FALSE(next->isFinished) << "several come at once again";
}

TEST_F(ResourcesTest, AFullDiskIsReportedAndNothingIsLost) {
    ExpectError("No space left");
    ASSERT_TRUE(LoadVersions());
    std::filesystem::create_directories(FilePathTools::GetBundleLoadPath("configs"));
    std::filesystem::create_symlink("/dev/full", FilePathTools::GetBundleLoadPath(std::string(table) + ".temp"));
    int reports = 0;
    EventManager::Subscribe<DownloadFileEvent>(
        {&Versions(), [&](const DownloadFileEvent& event) { reports += event.stage == "DiskFullException"; }});
    EXPECT_EQ(Fetch(table, Offered(table)), DownloadResult::Failed);
    EXPECT_EQ(reports, 4);
    EXPECT_EQ(Text(table), "old");
}

TEST_F(ResourcesTest, ADownloadEndsAtItsAnnouncedSize) {
    ASSERT_TRUE(LoadVersions());
    for (int64_t size : {int64_t{10}, int64_t{1} << 40}) {
        services.Add({.path = "HEAD", .times = 4, .claimSize = size});
        EXPECT_EQ(Fetch(table, Offered(table)), DownloadResult::Failed) << size;
        EXPECT_THAT(Files::List(FilePathTools::GetBundleLoadPath()), testing::IsEmpty());
    }
}

TEST_F(ResourcesTest, ARoomIsReadyWhenItsBundlesAreHereAndAnUnknownOneNever) {
    struct Rooms : RoomResIds {
        std::optional<int> Of(int roomId) const override { return roomId == 70 ? std::optional(1) : std::nullopt; }
    } rooms;
    rooms.Use();
    constexpr bool checkHash = true;
    ASSERT_TRUE(LoadVersions());
    EXPECT_EQ(RoomResSystem::GetRoomNeedDownloadRes(70, checkHash)->at(0).key, room);
    Fetch(room, Offered(room));
    Versions().RefreshRemoteToLocal({room});
    EXPECT_TRUE(RoomResSystem::IsRoomResReady(70, checkHash));
    EXPECT_FALSE(RoomResSystem::IsRoomResReady(1, checkHash));
}

TEST_F(ResourcesTest, BundlesAreCopiedAndFoundByADeepPath) {
    std::string story;
    auto copy = [&](std::vector<std::string> names) {
        DownloadManager::CopyBundleToDownloadFolder({.source = folder / "published/android/v2",
                                                     .destination = FilePathTools::GetBundleLoadPath(),
                                                     .names = names},
                                                    Platform::Unowned([&] { story += "done "; }),
                                                    Platform::Unowned([&](const std::string&) { story += "failed "; }));
        Platform::WaitForWorkers();
        Frame();
    };
    copy({"configs/none", "configs/level"});
    copy({"configs/merge"});
    EXPECT_EQ(story, "failed done ");
    EXPECT_EQ(Platform::Assets::Load<Platform::TextAsset>("Configs/Merge/Deep/Text", "Deep/Text")->text, "new");
}

TEST_F(ResourcesTest, NoNameLeadsOutOfTheFolder) {
    ExpectError("there is no such download");
    ExpectError("names a bundle that cannot be");
    constexpr auto stolen = "../../../stolen.ab";
    Publish(folder / "published/android/v2", "v2", {{stolen, "x"}, {table, "new"}});
    Files::Move(folder / "published/android/v2/Version.txt", folder / "published/android/Version.1.txt");
    ASSERT_TRUE(LoadVersions());
    EXPECT_FALSE(Versions().GetUpdateFilesDict("Data").Has(stolen));  // its digest would be read
    EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").Has(table));
    EXPECT_EQ(Fetch(stolen, "0"), DownloadResult::Failed);
    EXPECT_EQ(Fetch("configs/none.ab", "0"), DownloadResult::Failed);

    for (const char* name : {"", "a.ab", ".._.._stolen_1_0.ab", "_etc_stolen_1_0.ab"}) {
        auto download = DownloadManager::Instance().DownloadInSeconds("77", name, ActivityResType::Activity, nullptr);
        EXPECT_TRUE(Until([&] { return download->isFinished; }));
        EXPECT_EQ(download->result, DownloadResult::Failed) << name;
    }
}

TEST_F(ResourcesTest, FilesOfAnEventCarryTheirDigestInTheirName) {
    std::string bytes = Bundle("cards/spring/page.ab", "flowers"), md5 = Platform::Hex(Platform::Md5(bytes));
    std::string name = "cards_spring_page_3_" + md5 + ".ab";
    Files::Write(folder / "published/android/activities/77" / name, bytes);
    auto download = DownloadManager::Instance().DownloadInSeconds("77", name, ActivityResType::Activity, nullptr);
    ASSERT_TRUE(Until([&] { return download->isFinished; }));
    EXPECT_EQ(download->result, DownloadResult::Success);
    EXPECT_EQ(Text("cards/spring/page.ab"), "flowers");
}

TEST_F(ResourcesTest, EveryAbortedDownloadEndsOnce) {
    ASSERT_TRUE(LoadVersions());
    services.Add({.times = -1, .delayMs = 300});
    std::vector<DownloadResult> results;
    auto note = Platform::Unowned([&](const DownloadInfo& info) { results.push_back(info.result); });
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.DownloadInSeconds(table, Offered(table), note);
    downloads.DownloadInSeconds(room, Offered(room), note);
    auto same = downloads.DownloadInSeconds(room, Offered(room), note);
    Frame();
    downloads.AbortAllDownloadTask();
    EXPECT_TRUE(results.empty());
    ASSERT_TRUE(Until([&] { return results.size() == 3; }));
    EXPECT_THAT(results, testing::Each(DownloadResult::ForceAbort));

    services.ClearFaults();
    EXPECT_EQ(Fetch(room, Offered(room)), DownloadResult::Success);
    EXPECT_EQ(results.size(), 3u);
}

TEST_F(ResourcesTest, ADownloadThatIsAbortedWhileItsSizeArrivesEndsAtOnce) {
    ASSERT_TRUE(LoadVersions());
    services.Add({.path = std::string("GET /resources/android/v2/") + table, .delayMs = 5000});
    DownloadManager& downloads = DownloadManager::Instance();
    auto download = downloads.DownloadInSeconds(table, Offered(table), nullptr);
    Frame();
    Platform::RunOnMain([&] { downloads.AbortAllDownloadTask(); });
    for (int i = 0; i < 5; i++) Frame(0.1);
    EXPECT_TRUE(download->isFinished);
    EXPECT_EQ(download->result, DownloadResult::ForceAbort);
}

TEST_F(ResourcesTest, AbortingByNameLeavesAQueuedFileAlone) {
    ASSERT_TRUE(LoadVersions());
    services.Add({.times = 1, .delayMs = 300});
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.SetMaxDownloadsCount(1);
    auto running = downloads.DownloadInSeconds(table, Offered(table), nullptr);
    auto queued = downloads.DownloadInSeconds(room, Offered(room), nullptr);
    Frame();
    for (const auto& download : {running, queued}) downloads.AbortDownloadTask(download->fileName);
    ASSERT_TRUE(Until([&] { return running->isFinished && queued->isFinished; }));
    EXPECT_EQ(running->result, DownloadResult::ForceAbort);
    EXPECT_EQ(queued->result, DownloadResult::Success);
}

TEST_F(ResourcesTest, TheFirstRunAsksNoServerAndPlaysWithoutANetwork) {
    ExpectError("no list of bundles");
    services.SetOnline(false);
    EXPECT_TRUE(Versions().IsFirstInstall());
    EXPECT_FALSE(LoadVersions());

    Versions().StartProtect();
    Versions().PatchVersionAfterOverLayInstall();
    EXPECT_TRUE(LoadVersions());
    EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").IsEmpty());
    EXPECT_EQ(Text(table), "old");

    Begin("phone");
    EXPECT_FALSE(Versions().IsFirstInstall());
    EXPECT_FALSE(LoadVersions());
    Versions().StartOfflineMode();
    EXPECT_TRUE(LoadVersions());
    EXPECT_TRUE(Versions().GetUpdateFilesDict("Data").IsEmpty());
    services.SetOnline(true);
    for (int i = 0; i < 12; i++) Frame(1);
    EXPECT_FALSE(Versions().OfflineMode());
    EXPECT_TRUE(LoadVersions());
    EXPECT_EQ(Versions().GetUpdateFilesDict("Data").Count(), 1u);
}

TEST_F(ResourcesTest, AnOldProgramHearsWhetherItMustBeReplaced) {
    ExpectError("minSupportAppVer");
    struct Case {
        const char* newest;
        AppUpdateResult result;
    };
    const Case cases[] = {{R"({"google": 10, "force": {"google": true}})", AppUpdateResult::Newest},
                          {R"({"google": 11})", AppUpdateResult::Suggested},
                          {R"({"google": "11", "force": "{\"google\": \"True\"}"})", AppUpdateResult::Force},
                          {R"({"google": 11, "force": 5})", AppUpdateResult::Suggested},
                          {"no json", AppUpdateResult::Newest}};
    Platform::DeviceFacts::Get().versionCode = 10;
    for (const Case& c : cases) {
        services.SetDocument("minSupportAppVer", c.newest);
        Platform::Preferences::SetFloat("CheckAppVersionWaitTime", 3);
        Begin("phone");
        int calls = 0;
        AppUpdateResult result{};
        Versions().CheckAppVersion(Platform::Unowned([&](AppUpdateResult answer) { calls++, result = answer; }), 3);
        ASSERT_TRUE(Until([&] { return calls > 0; }));
        for (int i = 0; i < 5; i++) Frame(1);
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(result, c.result) << c.newest;
    }
}

TEST_F(ResourcesTest, WithADamagedOrLostListOnlyDownloadsOfThisBuildStay) {
    ExpectError("Version.txt");
    for (const std::string list : {"{\"Vers", ""}) {
        SCOPED_TRACE("the list: " + list);
        Begin(list.empty() ? "phone without a list" : "phone");
        Files::Write(FilePathTools::GetBundleLoadPath(table), Bundle(table, "stale"));
        Files::Write(FilePathTools::GetBundleLoadPath(level), Bundle(level, "level"));
        Files::Write(FilePathTools::GetBundleLoadPath("Version.txt"), list);
        ASSERT_TRUE(Versions().IsNeedPatchVersionAfterOverLayInstall());
        if (Versions().IsFirstInstall()) Versions().StartProtect();
        Versions().PatchVersionAfterOverLayInstall();
        EXPECT_EQ(Text(table), "old");
        EXPECT_TRUE(Files::Size(FilePathTools::GetBundleLoadPath(level)));
        EXPECT_FALSE(Versions().IsNeedPatchVersionAfterOverLayInstall());
    }
}

TEST_F(ResourcesTest, AMergedListKeepsTheBuiltInEntriesAndGainsTheOthers) {
    EXPECT_TRUE(Versions().IsNeedCopyFilesToDownloadPath());
    const std::string shipped = Versions().GetLocalVersion().Find(table)->Md5;
    ASSERT_TRUE(LoadVersions());
    const VersionInfo downloaded = Versions().GetRemoteVersion();
    Versions().StartProtectAndMergeDownloadedVersions(&downloaded);
    const VersionInfo stored = Versions().LoadVersionFileInDownloadPath().value();
    EXPECT_EQ(stored.Find(table)->Md5, shipped);
    EXPECT_TRUE(stored.Find("RoomRes", room));
    EXPECT_FALSE(Versions().IsNeedCopyFilesToDownloadPath());
}

TEST_F(ResourcesTest, TheWaitingCheckIsAnsweredByTheServerAlone) {
    services.SetDocument("minSupportAppVer", R"({"google": 999999, "force": {"google": true}})");
    std::vector<AppUpdateResult> results;
    Versions().CheckAppVersionSync(Platform::Unowned([&](AppUpdateResult result) { results.push_back(result); }));
    ASSERT_TRUE(Until([&] { return !results.empty(); }));
    EXPECT_THAT(results, testing::ElementsAre(AppUpdateResult::Force));
    EXPECT_FALSE(Platform::Preferences::Has("CheckAppVersionWaitTime"));
}

TEST_F(ResourcesTest, AnalyticsHearOfEachStepOfADownload) {
    ASSERT_TRUE(LoadVersions());
    services.Add({.path = std::string("GET /resources/android/v2/") + table, .status = 500});
    ASSERT_EQ(Fetch(table, Offered(table)), DownloadResult::Success);
    ASSERT_TRUE(Until([&] { return !services.Events().empty(); }, 0.25));

    const std::string size = std::to_string(*Files::Size(FilePathTools::GetBundleLoadPath(table)));
    std::vector<std::string> steps;
    for (const Protocol::BiEvent& event : services.Events()) {
        Protocol::BiEventCommon payload;
        payload.ParseFromString(event.payload());
        const auto& step = payload.common_game_event();
        if (step.params().empty() || step.params(0) != table) continue;
        steps.push_back(std::to_string(step.common_game_event_type()));
        for (int i = 1; i < step.params_size(); ++i)
            steps.back() += " " + (step.params(i) == size ? "size" : step.params(i));
    }
    EXPECT_THAT(
        steps, testing::ElementsAre("9 0 3", "10 size 3", "14 0", "16 0 500", "9 0 2", "10 size 2", "14 0", "15 size"));
}

TEST(BundleGroup, ItsQueriesTellOurBundlesFromThoseOfTheLibrary) {
    BundleGroup group;
    ASSERT_TRUE(Platform::ReadJson(R"({"Paths": [{"Path": "Configs/Merge", "InInitialPacket": true}, {"Path": "Late"},
        {"Path": "Shared/Fonts", "InInitialPacket": true, "FromOutside": true, "PathOutside": "Lib/Fonts"}]})",
                                   group));
    using enum BundleGroup::Origin;
    EXPECT_THAT(group.GetBundlePaths(Inside), testing::ElementsAre("Configs/Merge", "Late"));
    EXPECT_THAT(group.GetInInitialPacketPaths(Inside), testing::ElementsAre("configs/merge"));
    EXPECT_THAT(group.GetInInitialPacketPaths(Outside), testing::ElementsAre("shared/fonts"));
    EXPECT_TRUE(group.IsInInitialPacket("configs/merge.ab"));
    EXPECT_FALSE(group.IsInInitialPacket("Configs/Merge.ab"));
    EXPECT_EQ(group.GetBundleByPathOutside("lib/fonts.ab"), &group.Paths[2]);

    ExpectError("路径配置重复:Late");
    AssetConfigController settings;
    settings.Groups.push_back(group);
    EXPECT_TRUE(settings.IsPathsNoRepetition());
    settings.Groups[0].Paths.push_back(group.Paths[1]);
    EXPECT_FALSE(settings.IsPathsNoRepetition());
}

}
