#include <algorithm>
#include <atomic>
#include <stdexcept>
#include <thread>

#include "common/async/AsyncDemo.h"
#include "common/async/QueueManager.h"
#include "platform/data/Json.h"
#include "sdk/ServerTest.h"
#include "sdk/families/CommonResUtils.h"
#include "sdk/families/MapResConfigController.h"
#include "sdk/families/SceneResConfigController.h"
#include "sdk/tools/ServerDocuments.h"

using namespace Platform;
using namespace Sdk;

namespace {

using SdkToolsTest = ServerTest;

TEST_F(SdkToolsTest, QueuedFunctionsRunAFrameLaterAndFailAlone) {
    using namespace Framework::Async;
    std::string order;
    RunOnMainThread([&] { order += "dropped"; });
    QueueManager::InitAsyncObject();
    ExpectError("a queued function");
    RunOnMainThread([] { throw std::runtime_error("broken"); });
    RunOnMainThread([&] {
        order += "a";
        RunOnMainThread([&] { order += "b"; });
    });
    Frame();
    EXPECT_EQ(order, "a");
    std::atomic<bool> hasRun = false;
    RunOnAsyncThread([&] {
        RunOnMainThread([&] { order += "c"; });
        hasRun = true;
    });
    while (!hasRun) std::this_thread::yield();
    Frame();
    EXPECT_EQ(order, "abc");
}

TEST_F(SdkToolsTest, TheFifthFunctionWaitsForAFreeThread) {
    std::atomic<int> started = 0, ended = 0, mayEnd = 0;
    Framework::Async::AsyncQueue queue;
    for (int number = 1; number <= 5; ++number)
        queue.Enqueue([&, number] {
            ++started;
            EXPECT_TRUE(number < 5 || ended > 0);
            while (mayEnd < number) std::this_thread::yield();
            ++ended;
        });
    while (started < 4) std::this_thread::yield();
    mayEnd = 1;
    while (started < 5) std::this_thread::yield();
    mayEnd = 5;
}

using AsyncDemoLong = ServerTest;

TEST_F(AsyncDemoLong, BothQueuesReportAndTheDemoEndsWithTheRun) {
    Framework::Async::QueueManager::InitAsyncObject();
    for (const char* line : {"Test1 Async", "Test2 Async"}) ExpectError(line);
    Node::Create("Demo", &root)->Attach<Framework::Async::AsyncDemo>();
    auto hasLogged = [](std::string_view start) {
        return std::ranges::any_of(Log::Entries(), [&](const auto& entry) { return entry.text.starts_with(start); });
    };
    while (!hasLogged("Test1") || !hasLogged("Test2")) Frame();
    Node::Root().Find("AsyncManager")->DestroyNow();
}

TEST_F(SdkToolsTest, AFamilyPlacesItsBundles) {
    EXPECT_EQ(MapResFakeInfo(false, "a", "b").GetDownLoadUrl(), "");
    auto& settings = SettingsOfRun<SceneResConfigController>::Instance();
    settings.isRead = ReadJson(R"({"Res_Server_URL_Release": "r/", "Res_Server_URL_Beta": "b/", "ResVersionCode": 7,
                                   "FakeVersionInfos": [{"LocalABPath": "old.ab", "Md5": "kept"}]})",
                               settings.record, {.source = "test"});
    SceneResConfigController& family = *SceneResConfigController::Instance();
    RoomFolderInfo rooms;
    rooms.Path = "Rooms/R1";
    family.FakeVersionInfos.emplace_back(rooms, "Room");
    BaseVersionFileItem item;
    item.versionCode = 7, item.targetPath = "7/rooms/r1/room.ab", item.md5 = "new";
    family.RefreshMd5({{"room", item}}, /*isIos=*/false);

    const RoomResFakeInfo* room = family.GetRoomResInfoByABPath("rooms/r1/room.ab");
    ASSERT_TRUE(room);
    EXPECT_EQ(room->GetPlatformMd5(), "new");
    EXPECT_EQ(family.FakeVersionInfos[0].GetPlatformMd5(), "kept");
    EXPECT_EQ(room->DependenciesBundleNames, (std::vector<std::string>{"dummymaterial.ab", "rooms/r1/item.ab"}));
    ConfigurationController::Instance().version = VersionStatus::Release;
    EXPECT_EQ(room->GetDownLoadUrl(), "r/android/7/rooms/r1/room.ab");
    EXPECT_EQ(room->GetDownLoadUrlForInitial(), "b/android/7/rooms/r1/room.ab");
    ConfigurationController::Instance().version = VersionStatus::Debug;
}

TEST_F(SdkToolsTest, APlaceholderFillsANewFolderAndReplacesNothing) {
    const std::string path = folder / "new", file = path + "/placeholder.txt";
    ExpectError("成功创建");
    CommonResUtils::AddPlaceholderFile(path);
    EXPECT_EQ(Files::Read(file), "this is a placeholder_file for buildAssetBundles\n");
    Files::Write(file, "own");
    CommonResUtils::AddPlaceholderFile(path);
    EXPECT_EQ(Files::Read(file), "own");
}

TEST_F(SdkToolsTest, ALetterIsReadWithItsRewards) {
    LetterRewards letter;
    ASSERT_TRUE(ReadJson(R"({"content": {"coin": 5}, "__v": 2})", letter, {.source = "test"}));
    EXPECT_EQ(letter.content.coin, 5);
    EXPECT_EQ(letter.revision, 2);
}

}
