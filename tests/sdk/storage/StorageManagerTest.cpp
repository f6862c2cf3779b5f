#include "sdk/storage/StorageManager.h"

#include <sys/mman.h>
#include <sys/wait.h>

#include <atomic>
#include <climits>
#include <csignal>
#include <fstream>

#include "platform/core/Clock.h"
#include "platform/core/Lockstep.h"
#include "platform/core/Random.h"
#include "platform/core/Threads.h"
#include "platform/data/Files.h"
#include "platform/data/JsonValue.h"
#include "platform/device/DeviceFacts.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageDocument.h"
#include "sdk/storage/StorageTest.h"
#include "sdk/storage/records/Shop.h"

using namespace Sdk;

namespace {

class StorageManagerTest : public StorageTest {
protected:
    uint64_t SavesOf(double seconds) {
        auto stamp = [] { return static_cast<uint64_t>(SavedCommon().updatedAt); };
        uint64_t saves = 0;
        for (double t = 0; t < seconds - 1e-9; t += 0.25) {
            uint64_t before = stamp();
            Frame(0.25);
            saves += stamp() != before;
        }
        return saves;
    }
};

}

TEST_F(StorageManagerTest, SavesChangesFiveSecondsAfterTheLastSave) {
    Start();
    SavesOf(6);
    EXPECT_EQ(SavesOf(20), 0u);
    SavedHome().level = 2;
    EXPECT_EQ(SavesOf(0.25), 1u);
    SavedHome().level = 3;
    EXPECT_EQ(SavesOf(5), 0u);
    EXPECT_EQ(SavesOf(0.25), 1u);
    SavedCommon().email = "a@b.example";
    EXPECT_EQ(SavesOf(0.25), 1u);

    uint64_t version = StorageManager::LocalVersion();
    SavedHome().level = 4;
    Restart();
    EXPECT_EQ(SavedHome().level, 4);
    EXPECT_EQ(StorageManager::LocalVersion(), version + 1);
    EXPECT_EQ(SavesOf(20), 0u);
}

TEST_F(StorageManagerTest, TellsWhenTheProgramWasReplacedByANewerOne) {
    std::string heard;
    Platform::Object owner;
    EventManager::Subscribe<NativeVersionChanged>(
        {&owner, [&](const NativeVersionChanged& event) { heard += event.oldVersion + ">" + event.newVersion + " "; }});
    auto& device = Platform::DeviceFacts::Get();
    int version = device.versionCode;
    for (int code : {10, 10, 11}) {
        device.versionCode = code;
        Restart();
        EXPECT_EQ(SavedCommon().deviceModel, device.model);
    }
    EXPECT_EQ(heard, "10>11 ");
    device.versionCode = version;
}

TEST_F(StorageManagerTest, LearnsWhereTheInstallCameFromOnce) {
    struct Attribution : AttributionService {
        void TrackEvent(const std::string&, const TrackingParameters&) override {}
        void SetPartnerParameter(const std::string&, const std::string&) override {}
        Source GetSource() const override { return {.network = network}; }
        void SetSessionParameter(const std::string& name, const std::string& value) override { told = name + value; }
        std::string network, told;
    } attribution;
    attribution.Use();
    for (const char* network : {"", "first", "second"}) {
        attribution.network = network;
        Restart();
    }
    auto& common = SavedCommon();
    EXPECT_EQ(common.marketing->network, "first");
    EXPECT_EQ(attribution.told, "");
    for (int player : {12, 13}) {
        common.playerId = static_cast<uint64_t>(player);
        Frame(0.1);
        EXPECT_EQ(attribution.told, "playerId" + std::to_string(player));
    }
}

TEST_F(StorageManagerTest, RootsAndRecordsStayTheSameObjects) {
    Start();
    StorageGuide& guide = *SavedHome().guide;
    SavedHome().level = 5;
    Storage().Release();
    SavedHome().level = 6;
    Storage().Reload();
    EXPECT_EQ(SavedHome().level, 5);
    EXPECT_EQ(&*SavedHome().guide, &guide);
}

TEST_F(StorageManagerTest, ADamagedSaveGivesWayToTheOneBefore) {
    ExpectError("cannot be read");
    const struct {
        const char* what;
        std::function<void(std::string&)> harm;
    } cases[] = {
        {"cut off", [](std::string& text) { text.resize(text.size() / 2); }},
        {"emptied", [](std::string& text) { text.clear(); }},
        {"one letter", [](std::string& text) { text[text.size() / 3] ^= 1; }},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Reinstall();
        auto damage = [&](const std::string& name) {
            std::ifstream in(folder + name);
            std::string text(std::istreambuf_iterator<char>(in), {});
            c.harm(text);
            std::ofstream(folder + name) << text;
        };
        Start();
        SavedHome().level = 1;
        Restart();
        SavedHome().level = 2;
        Storage().GetNode().DestroyNow();
        Platform::Log::ClearEntries();
        damage("/player.save");
        Start();
        EXPECT_EQ(SavedHome().level, 1);
        EXPECT_GE(Errors(), 1u);
        EXPECT_TRUE(std::filesystem::exists(folder + "/player.save.damaged"));

        Storage().Release();
        damage("/player.save");
        damage("/player.save.old");
        Storage().Reload();
        EXPECT_EQ(SavedHome().level, 0);
        EXPECT_EQ(StorageManager::LocalVersion() + Storage().RemoteVersionACK() + Storage().RemoteVersionSYN(), 0u);
    }
}

// A release with a wrong key costs nobody their progress once the next one brings the right key back.
TEST_F(StorageManagerTest, ASaveComesBackWithItsKey) {
    ExpectError("cannot be read");
    auto& key = ConfigurationController::Instance().RijndaelKey;
    const std::string right = key, wrong(right.size(), 'x'), worse(right.size(), 'y');
    Start();
    SavedHome().level = 9;
    const struct {
        const std::string& key;
        int found, reached;
    } releases[] = {{right, 9, 10}, {wrong, 0, 3}, {wrong, 3, 4},   {right, 10, 11}, {wrong, 4, 5}, {worse, 0, 6},
                    {wrong, 5, 7},  {worse, 6, 8}, {right, 11, 12}, {wrong, 7, 8},   {worse, 8, 9}, {right, 12, 13}};
    for (const auto& release : releases) {
        Storage().GetNode().DestroyNow();
        key = release.key;
        Start();
        EXPECT_EQ(SavedHome().level, release.found);
        EXPECT_EQ(LostSave::Instance().isNews, release.found == 0);
        for (int i = 0; i < 3; ++i) SavedHome().level = release.reached, Storage().SaveAndWait();
    }
}

TEST_F(StorageManagerTest, AnUnreadableSaveIsNeverOverwritten) {
    const Platform::Lockstep lockstep;  // spares the pauses between two attempts
    ExpectError("[files]");
    Start();
    SavedHome().level = 42;
    Storage().GetNode().DestroyNow();
    // A link to itself is there and cannot be read, not even by the administrator.
    namespace fs = std::filesystem;
    const std::string save = folder + "/player.save";
    fs::remove(save + ".old");
    fs::rename(save, folder + "/good");
    fs::create_symlink(save, save);

    EXPECT_EQ(Start().GetProblem(), StorageManager::Problem::Unreadable);
    for (int level : {1, 2, 3}) SavedHome().level = level, SavesOf(6);
    Storage().GetNode().DestroyNow();
    EXPECT_TRUE(fs::is_symlink(save));
    EXPECT_FALSE(fs::exists(save + ".old"));

    fs::rename(folder + "/good", save);
    EXPECT_EQ(Start().GetProblem(), StorageManager::Problem::None);
    EXPECT_EQ(SavedHome().level, 42);
}

// The player must not stand before the same notice for ever.
TEST_F(StorageManagerTest, ASaveThatStaysUnreadableIsPutAside) {
    const Platform::Lockstep lockstep;
    ExpectError("[files]");
    ExpectError("cannot be read");
    ExpectError("The document is empty");
    namespace fs = std::filesystem;
    const std::string save = folder + "/player.save", old = save + ".old";
    const struct {
        const char* what;
        std::function<void()> harm;
        int starts;
    } cases[] = {
        {"folders", [&] { fs::create_directory(save), fs::create_directories(old + "/x"); }, 1},
        {"gigabytes", [&] { std::ofstream{save}, fs::resize_file(save, 3ull << 30), std::ofstream{old}; }, 1},
        {"read errors", [&] { fs::create_symlink(save, save), fs::create_symlink(old, old); }, 3},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Reinstall();
        c.harm();
        for (int start = 1; start <= c.starts; ++start) {
            const bool isLast = start == c.starts;
            if (isLast) Platform::Clock::Shift(10 * 60'000);  // whoever starts again at once must not lose the save
            EXPECT_EQ(Restart().GetProblem(), isLast ? Storage().Problem::None : Storage().Problem::Unreadable);
            EXPECT_EQ(LostSave::Instance().isNews, isLast);
        }
        SavedHome().level = 3;
        EXPECT_TRUE(Storage().SaveAndWait());
        Restart();
        EXPECT_EQ(SavedHome().level, 3);
        EXPECT_FALSE(LostSave::Instance().isNews);
    }
}

TEST_F(StorageManagerTest, TimesOfASaveCanBeComparedWithoutAnOverflow) {
    EXPECT_TRUE(Storage().FromJson(R"({"StorageHome": {"energyTorrent": {"maxStartTime": -9223372036854775808}},
        "StorageOrder": {"orderRefreshTime": {"a": 9223372036854775807}}})"));
    EXPECT_EQ(SavedHome().energyTorrent->maxStartTime, -(int64_t{1} << 53));
    EXPECT_EQ(SavedOrders().orderRefreshTime.Get("a"), int64_t{1} << 53);
}

TEST_F(StorageManagerTest, AFailedSaveIsTriedAgainWithoutAnotherChange) {
    ExpectError("player.save");
    auto problemAfterSaving = [] {
        Frame(6);
        Platform::WaitForWorkers();
        Frame();
        return Storage().GetProblem();
    };
    Start();
    problemAfterSaving();
    std::filesystem::create_directory(folder + "/player.save.new");
    SavedHome().level = 9;
    EXPECT_EQ(problemAfterSaving(), StorageManager::Problem::Unwritable);
    std::filesystem::remove(folder + "/player.save.new");
    EXPECT_EQ(problemAfterSaving(), StorageManager::Problem::None);
    StorageDocument found;
    SaveFile(folder).Read([&](const SaveFile::State& state) { return found.FromJson(state.document, "a save"); });
    EXPECT_EQ(found.home->level, 9);
}

TEST_F(StorageManagerTest, ASaveOfOnlyTheFourValuesLoadsAndItsNullsAreMended) {
    const RijndaelManager cipher;
    Platform::JsonValue file;
    file.Set("StorageData", cipher.Encrypt(R"({"StorageCommon": {"updatedAt": 900},
        "StorageHome": {"level": 5, "currency": {"currency_102": null}},
        "StorageGame": {"mergeBoards": {"0": {"width": 2, "height": 1, "items": [null, {"id": 7}],
            "bags": [null, {"id": 8}]}, "1": null}}})"));
    file.Set("StorageVersion", cipher.Encrypt("30"));
    file.Set("RemoteStorageVersion", cipher.Encrypt("20"));
    file.Set("RemoteVersionLocal", cipher.Encrypt("25"));
    Platform::Files::Write(folder + "/player.save", Platform::WriteJson(file));
    Storage().Init(folder);
    EXPECT_EQ(SavedHome().level, 5);
    EXPECT_EQ(StorageManager::LocalVersion(), 30u);
    EXPECT_EQ(Storage().RemoteVersionSYN(), 25u);

    EXPECT_EQ(Storage().ToJson().find("null"), std::string::npos);
    const StorageMergeBoard& board = *SavedGame().mergeBoards.Get(0);
    EXPECT_EQ(board.items[0]->id, -1);
    EXPECT_EQ(board.items[1]->id, 7);
    EXPECT_EQ(board.bags.Count(), 1u);

    ExpectError("impossible size");
    for (std::string broken : {R"("width": 70000, "height": 70000)", R"("width": 0, "height": 1, "items": [{}])",
                               R"("width": 7, "height": 9, "items": [{}])"})
        EXPECT_FALSE(Storage().FromJson(R"({"StorageGame": {"mergeBoards": {"0": {)" + broken + "}}}}")) << broken;
    EXPECT_EQ(SavedGame().mergeBoards.Get(0)->width, 2);
}

// Else it would ask which progress to keep, though only another device has gone on.
TEST_F(StorageManagerTest, AnEarlierVersionBelievesTheTimesOfPlay) {
    Start().SaveAndWait();
    Platform::JsonValue file;
    ASSERT_TRUE(Platform::ReadJson(Platform::Files::Read(folder + "/player.save").value_or(""), file));
    EXPECT_TRUE(file["KnowsPlays"].As<bool>());
}

TEST_F(StorageManagerTest, SumsStopAtTheEndsOfTheirRange) {
    SavedHome().exp = INT_MAX - 1;
    EXPECT_EQ(SavedHome().exp += 5, INT_MAX);
    EXPECT_EQ(SavedHome().exp -= int64_t{1} << 40, INT_MIN);
    auto& cents = SavedCommon().revenueUSDCents;
    cents = 3;
    EXPECT_EQ(cents += -1, 2u);
    EXPECT_EQ(cents -= 5, 0u);
}

// Children play and are killed at any moment, again and again in the same folder. What the next start finds must be the
// state after one whole frame, and no older than what had been written for sure.
TEST_F(StorageManagerTest, AKillLosesNothingThatWasSavedAndMixesNothing) {
    // In a process of its own: a child must not inherit worker threads that are not there.
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    setenv("LD_BIND_NOW", "1", 1);  // its children need not look up the same names again
    auto killMany = [this] {
        Platform::Log::SetEcho(Platform::Log::Level::Silent);
        struct Progress {
            std::atomic<int> frames, written;
        };
        auto& progress =
            *new (mmap(nullptr, 4096, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0)) Progress{};
        auto& random = Platform::Random::Shared();
        int last = 0;
        for (int kill = 0; kill < 200; ++kill) {
            int framesToLive = random.Int(-1, 40);  // below 0 it dies while it starts
            progress.frames = 0;
            pid_t child = fork();
            if (child == 0) {
                Start().SetLocalInterval(0.05);
                for (int turn = SavedHome().exp + 1;; ++turn) {
                    SavedHome().exp = turn;
                    SavedOrders().onlyId = turn;
                    auto& words = SavedCommon().abtests;
                    for (int i = 0; i < 300; ++i) words.Set(std::to_string(i), std::to_string(turn));
                    Frame(0.02);
                    ++progress.frames;
                    if (turn % 16) continue;
                    Storage().Release();
                    progress.written = turn;
                    Storage().Reload();
                }
            }
            do usleep(static_cast<useconds_t>(random.Int(0, 1000)));
            while (progress.frames < framesToLive);
            ::kill(child, SIGKILL);
            int end = 0;
            waitpid(child, &end, 0);

            StorageDocument found;
            SaveFile file(folder);
            bool isThere = SaveFile::Found::Save == file.Read([&](const SaveFile::State& state) {
                return found.FromJson(state.document, "a save");
            });
            int turn = found.home->exp;
            bool isOne = !isThere || (found.order->onlyId == turn && found.common->abtests.Count() == 300u);
            for (const auto& [key, value] : found.common->abtests) isOne &= value == std::to_string(turn);
            if (!isOne || turn < progress.written || turn < last || Errors() > 0 || WTERMSIG(end) != SIGKILL) {
                fprintf(stderr, "kill %d: found %d of %d\n", kill, turn, progress.written.load());
                _exit(1);
            }
            last = turn;
        }
        _exit(last > 200 ? 0 : 2);
    };
    EXPECT_EXIT(killMany(), testing::ExitedWithCode(0), "");
}
