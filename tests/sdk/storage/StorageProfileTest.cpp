#include <deque>

#include "platform/Cover.h"
#include "platform/core/Threads.h"
#include "platform/data/Preferences.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/ProfileServer.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/SaveFile.h"
#include "sdk/storage/StorageTest.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

using namespace Sdk;
using Result = ProfileServer::Result;

namespace {

// What the server keeps, and how the connection to it is. Answers wait until the test lets them come.
struct World {
    std::optional<ServerProfile> copy;
    bool network = true, login = true, loseAnswer = false, fail = false, refuse = false;
    int updates = 0;
    std::function<void(const ServerProfile&)> onUpdateSent = [](const ServerProfile&) {};
    std::deque<std::function<void()>> answers;

    // An upload leaves only after a worker has written the save.
    static void LetDiskFinish() {
        Platform::WaitForWorkers();
        Platform::DrainMainQueue();
    }
    void AnswerNext() {
        auto next = std::move(answers.front());
        answers.pop_front();
        next();
    }
    void Answer() {
        for (LetDiskFinish(); !answers.empty(); LetDiskFinish()) AnswerNext();
    }
};

class FakeServer : public ProfileServer {
public:
    explicit FakeServer(World& world) : world(world) {}
    bool HasNetwork() const override { return world.network; }
    bool HasLogin() const override { return world.login; }
    void Get(uint64_t oldVersion, OnAnswer onAnswer) override {
        Send([this, oldVersion] { return Compare(oldVersion); }, onAnswer);
    }
    void Create(const ServerProfile& profile, OnAnswer onAnswer) override {
        Send(
            [this, profile] {
                if (world.copy) return Answer{Result::Failed, "ProfileExistsError", "", {}};
                world.copy = profile;
                return Answer{Result::Success, "", "", {}};
            },
            onAnswer);
    }
    void Update(const ServerProfile& profile, uint64_t oldVersion, OnAnswer onAnswer) override {
        world.onUpdateSent(profile);
        Send(
            [this, profile, oldVersion] {
                Answer answer = Compare(oldVersion);
                if (answer.result != Result::Success) return answer;
                ++world.updates;
                world.copy = profile;
                return Answer{Result::Success, "", "", profile};
            },
            onAnswer);
    }
    void Report(Protocol::CommonGameEventType, std::vector<std::string>) override {}

private:
    Answer Compare(uint64_t oldVersion) const {
        if (!world.copy) return {Result::NoProfile, "ProfileNotExistsError", "", {}};
        if (world.copy->version == oldVersion && !world.copy->force) return {Result::Success, "", "", {}};
        return {Result::OtherVersion, "ProfileVersionConflictionError", "", *world.copy};
    }
    void Send(std::function<Answer()> work, OnAnswer onAnswer) {
        world.answers.push_back([this, work, onAnswer] {
            if (world.refuse) return onAnswer({Result::Refused, "UnknownError", "HTTP status 413", {}});
            if (world.fail) return onAnswer({Result::Failed, "NetworkError", "", {}});
            Answer answer = work();
            onAnswer(world.loseAnswer ? Answer{Result::Failed, "HttpTimeoutError", "", {}} : answer);
        });
    }
    World& world;
};

class StorageProfileTest : public StorageTest, public Platform::Object {
protected:
    StorageProfileTest() {
        EventManager::Subscribe<ProfileConflictEvent>({this, &StorageProfileTest::OnConflict});
        EventManager::Subscribe<ProfileReplacedEvent>({this, &StorageProfileTest::OnReplaced});
    }
    void OnConflict(const ProfileConflictEvent&) { ++conflicts; }
    void OnReplaced(const ProfileReplacedEvent&) { ++replacements; }

    void StartOnline() { Restart().SetProfileServer(std::make_unique<FakeServer>(world)); }
    // The answer to the login's question, or none while it waits.
    std::optional<bool> Login(uint64_t player = 1) {
        SavedCommon().playerId = player;
        auto result = std::make_shared<std::optional<bool>>();
        Storage().GetOrCreateProfile([result](bool success) { *result = success; });
        world.Answer();
        return *result;
    }
    void Upload() {
        Frame(91);
        world.Answer();
    }
    static Saved<int>& Level() { return SavedHome().level; }
    // Another device plays on with the server's copy.
    void PlayElsewhere(int level, uint64_t version) {
        world.copy = {R"({"StorageCommon":{"playerId":1},"StorageHome":{"level":)" + std::to_string(level) + "}}",
                      version};
    }

    World world;
    int conflicts = 0, replacements = 0;
};

}

TEST_F(StorageProfileTest, ANewPlayerGetsACopyThatFollowsEveryNinetySeconds) {
    StartOnline();
    Level() = 1;
    EXPECT_EQ(Login(), true);
    ASSERT_TRUE(world.copy);
    EXPECT_EQ(world.copy->version, Storage().RemoteVersionACK());
    Upload();
    EXPECT_EQ(world.updates, 0);

    for (int level : {2, 3}) {
        Level() = level;
        Upload();
        EXPECT_EQ(world.updates, level - 1);
        EXPECT_NE(world.copy->json.find("\"level\":" + std::to_string(level)), std::string::npos);
        Level() = 9;
        Frame(89);
        World::LetDiskFinish();
        EXPECT_TRUE(world.answers.empty());
    }

    world.login = false;
    SavedCommon().extensions.Set("a", "b");
    Frame();
    World::LetDiskFinish();
    EXPECT_TRUE(world.answers.empty());
    world.login = true;
    Frame();
    world.Answer();
    EXPECT_EQ(world.updates, 3);
    EXPECT_EQ(conflicts, 0);
}

// Payments wait for it.
TEST_F(StorageProfileTest, TheSaveIsComparedAsSoonAsThereIsANetworkAgain) {
    StartOnline();
    world.fail = true;
    EXPECT_EQ(Login(), false);
    world.network = false;
    for (int second = 0; second < 600; ++second) Frame(1);
    EXPECT_TRUE(world.answers.empty());

    world.network = true;
    world.fail = false;
    for (int second = 0; second < 6; ++second) Frame(1);
    world.Answer();
    EXPECT_TRUE(SaveComparison::IsDone());
}

TEST_F(StorageProfileTest, LostAnswersAreUnderstoodAfterARestart) {
    for (bool atCreation : {true, false}) {
        SCOPED_TRACE(atCreation);
        world = {};
        StartOnline();
        Level() += 1;
        if (!atCreation) Login();
        world.loseAnswer = true;
        Level() += 1;
        if (atCreation)
            Login();
        else
            Upload();
        world.loseAnswer = false;
        Level() += 1;
        StartOnline();
        EXPECT_EQ(Login(), true);
        EXPECT_EQ(Storage().RemoteVersionACK(), world.copy->version);
        Upload();
        EXPECT_EQ(world.copy->version, StorageManager::LocalVersion());
        EXPECT_EQ(conflicts, 0);
        Reinstall();
    }
}

TEST_F(StorageProfileTest, AnUploadFollowsItsNoteToTheDiskAndGoesOnWithoutADisk) {
    ExpectError("player.save");
    StartOnline();
    Login();
    world.onUpdateSent = [&](const ServerProfile& sent) {
        uint64_t noted = 0;
        SaveFile(folder).Read([&](const SaveFile::State& state) { return noted = state.remoteVersionSyn, true; });
        EXPECT_EQ(noted, sent.version);
    };
    Level() = 2;
    Upload();
    EXPECT_EQ(world.updates, 1);

    world.onUpdateSent = [](const ServerProfile&) {};
    std::filesystem::create_directory(folder + "/player.save.new");  // Every write fails.
    Level() = 3;
    Upload();
    EXPECT_EQ(world.updates, 2);
    std::filesystem::remove(folder + "/player.save.new");
}

// No later frame may come, and nobody tells of a player who leaves while a video covers the game.
TEST_F(StorageProfileTest, WhoeverLeavesOrWatchesAVideoHasSentTheirSave) {
    StartOnline();
    Login();
    for (auto leave : {&Platform::App::Pause, &Platform::CoverGame}) {
        Level() += 1;
        leave(true);
        ASSERT_EQ(world.answers.size(), 1u);
        world.AnswerNext();
        leave(false);
    }
    EXPECT_EQ(world.updates, 2);
}

TEST_F(StorageProfileTest, AnyOfSeveralUnansweredUploadsIsRecognised) {
    for (bool playsOn : {false, true}) {
        SCOPED_TRACE(playsOn);
        world = {};
        Reinstall();
        StartOnline();
        Login();
        Level() = 2;
        world.fail = true;
        Upload();
        if (playsOn) Level() = 3;
        world.fail = false;
        world.loseAnswer = true;
        Upload();
        world.loseAnswer = false;
        StartOnline();
        EXPECT_EQ(Login(), true);
        EXPECT_EQ(conflicts, 0);
    }
}

TEST_F(StorageProfileTest, ClearAllLeavesNoPlayerAndNoPreferences) {
    StartOnline();
    Level() = 7;
    Login();
    int runs = 0;
    for (int i = 0; i < 2; ++i) StorageManager::RunOnce([&] { ++runs; });
    EXPECT_EQ(runs, 1);
    Storage().ClearAll();
    EXPECT_EQ(StorageManager::LocalVersion() + Storage().RemoteVersionACK() + Storage().RemoteVersionSYN(), 0u);
    EXPECT_EQ(replacements, 1);
    EXPECT_FALSE(Platform::Preferences::Has("RunOnce"));
    StartOnline();
    EXPECT_EQ(Level(), 0);
}

TEST_F(StorageProfileTest, AnotherDevicesCopyOfTheSameVersionIsNoLostAnswer) {
    StartOnline();
    Login();
    Level() = 5;
    PlayElsewhere(70, StorageManager::LocalVersion());
    Upload();
    EXPECT_EQ(conflicts, 1);
    Level() = 6;
    Upload();
    EXPECT_NE(world.copy->json.find("70"), std::string::npos);
}

TEST_F(StorageProfileTest, TwoStatesLeaveTheChoiceToThePlayer) {
    for (bool server : {true, false}) {
        SCOPED_TRACE(server);
        StartOnline();
        SavedCommon().firebaseInstanceId = "token";
        Level() = 3;
        Login();
        PlayElsewhere(50, 1000);
        conflicts = replacements = 0;
        std::optional<bool> done;
        Storage().GetOrCreateProfile([&](bool success) { done = success; });
        world.Answer();
        EXPECT_EQ(conflicts, 1);
        EXPECT_FALSE(done);
        int updates = world.updates;
        Level() = 4;
        Upload();
        EXPECT_EQ(world.updates, updates);

        Storage().ResolveProfileConfict(*world.copy, server);
        EXPECT_EQ(done, true);
        EXPECT_EQ(Level(), server ? 50 : 4);
        EXPECT_EQ(replacements, server);
        EXPECT_EQ(SavedCommon().firebaseInstanceId, "token");
        EXPECT_EQ(StorageManager::LocalVersion(), 1001u);
        Upload();
        EXPECT_EQ(world.copy->version, 1001u);
        StartOnline();
        EXPECT_EQ(Level(), server ? 50 : 4);
        world = {};
        Reinstall();
    }
}

// While the player makes up their mind, the login expires, and the next one asks the server again.
TEST_F(StorageProfileTest, EveryLoginHearsOfTheChoiceForWhichItWaits) {
    for (bool isSettledByServer : {false, true}) {
        SCOPED_TRACE(isSettledByServer);
        StartOnline();
        Login();
        const uint64_t known = Storage().RemoteVersionACK();
        PlayElsewhere(50, 1000);
        int heard = 0;
        for (int login = 0; login < 2; ++login) {
            if (login == 1 && isSettledByServer) world.copy->version = known;
            Storage().GetOrCreateProfile([&](bool success) { heard += success; });
            world.Answer();
        }
        if (!isSettledByServer) {
            EXPECT_EQ(heard, 0);
            Storage().ResolveProfileConfict(*world.copy, true);
        }
        EXPECT_EQ(heard, 2);
        world = {};
        Reinstall();
    }
}

// At a start with a renewed login both the renewal and the login window ask.
TEST_F(StorageProfileTest, ChecksThatWaitForTheSameAnswerLeadToOneChoice) {
    for (bool isForced : {false, true}) {
        SCOPED_TRACE(isForced);
        StartOnline();
        Login();
        PlayElsewhere(50, 1000);
        world.copy->force = isForced;
        conflicts = replacements = 0;
        int heard = 0;
        for (int check = 0; check < 3; ++check) Storage().GetOrCreateProfile([&](bool success) { heard += success; });
        world.Answer();
        EXPECT_EQ(conflicts, !isForced);
        if (!isForced) Storage().ResolveProfileConfict(*world.copy, true);
        EXPECT_EQ(heard, 3);
        EXPECT_EQ(replacements, 1);
        world = {};
        Reinstall();
    }
}

// The window with the question may be gone by then, as after the loading.
TEST_F(StorageProfileTest, TheChoiceIsOfferedAgainAfterALoginWithoutAnAnswer) {
    StartOnline();
    Login();
    PlayElsewhere(50, 1000);
    EXPECT_EQ(Login(), std::nullopt);
    world.fail = true;
    EXPECT_EQ(Login(), false);
    world.fail = false;
    Level() = 2;
    Upload();
    EXPECT_EQ(conflicts, 2);
}

// However this device lost its state, the good copy on the server stays until somebody chooses.
TEST_F(StorageProfileTest, AnEmptyOrForeignStateNeverOverwritesTheCopy) {
    StartOnline();
    Level() = 40;
    Login();
    for (uint64_t player : {1u, 2u}) {
        if (player == 1) {  // a new installation
            Reinstall();
            StartOnline();
        } else {  // another account, whose copy by chance has the same version
            PlayElsewhere(70, Storage().RemoteVersionACK());
        }
        std::string json = world.copy->json;
        EXPECT_EQ(Login(player), std::nullopt);
        Upload();
        EXPECT_EQ(world.copy->json, json);
        Storage().ResolveProfileConfictWithServer();
    }
    EXPECT_EQ(conflicts, 2);
    EXPECT_EQ(Level(), 70);
}

TEST_F(StorageProfileTest, AKillAfterALoginDuringAnUploadMixesNoVersions) {
    StartOnline();
    Level() = 40;
    Login();
    Level() = 41;
    Frame(91);  // its answer does not come any more
    World::LetDiskFinish();
    SavedCommon().playerId = 2;
    Storage().GetOrCreateProfile([](bool) {});
    Storage().SaveAndWait();
    PlayElsewhere(70, world.copy->version);

    world.answers.clear();
    StartOnline();
    EXPECT_EQ(Login(2), std::nullopt);
    EXPECT_EQ(conflicts, 1);
}

TEST_F(StorageProfileTest, ALateAnswerToTheFirstUploadSaysNothingAboutTheNextPlayer) {
    StartOnline();
    Level() = 40;
    SavedCommon().playerId = 1;
    Storage().GetOrCreateProfile([](bool) {});
    world.AnswerNext();  // There is no copy yet.
    World::LetDiskFinish();
    SavedCommon().playerId = 2;
    std::optional<bool> done;
    Storage().GetOrCreateProfile([&](bool success) { done = success; });
    world.AnswerNext();  // The copy has been made, and by chance the next player's has the same version.
    EXPECT_FALSE(SaveComparison::IsDone());
    PlayElsewhere(70, world.copy->version);
    world.Answer();
    EXPECT_EQ(done, std::nullopt);
    EXPECT_EQ(conflicts, 1);
}

// The save of a deleted player has no owner, but still the versions.
TEST_F(StorageProfileTest, TheVersionsOfADeletedPlayerSayNothingAboutTheNextOne) {
    StartOnline();
    Level() = 40;
    Login();
    world.login = false;
    Storage().Clear();
    Storage().SaveAndWait();
    world.login = true;
    PlayElsewhere(70, world.copy->version);
    StartOnline();
    EXPECT_EQ(Login(2), std::nullopt);
    Upload();
    EXPECT_NE(world.copy->json.find("70"), std::string::npos);
}

// The login of the last run goes on with a new save, which gets its owner only from the chosen copy.
TEST_F(StorageProfileTest, ANewSaveUnderAnOldLoginAsksOnce) {
    for (bool useServer : {true, false}) {
        SCOPED_TRACE(useServer);
        conflicts = 0;
        StartOnline();
        PlayElsewhere(50, 1000);
        EXPECT_EQ(Login(0), std::nullopt);
        Storage().ResolveProfileConfict(ServerProfile(*world.copy), useServer);
        EXPECT_EQ(Login(), true);
        EXPECT_EQ(conflicts, 1);
        world = {};
        Reinstall();
    }
}

TEST_F(StorageProfileTest, AMissingCopyOfADoubtedPlayerIsReportedAndNotMade) {
    int missing = 0;
    SaveComparison::Instance().missing.Add({this, [&missing] { ++missing; }});
    StartOnline();
    SaveComparison::Instance().Doubt(1);
    EXPECT_EQ(Login(), false);
    EXPECT_EQ(missing, 1);
    EXPECT_FALSE(world.copy);
    EXPECT_FALSE(SaveComparison::IsDone());

    EXPECT_EQ(Login(2), true) << "another player";
    SaveComparison::Instance().Doubt(2);
    EXPECT_EQ(Login(2), true);
    EXPECT_TRUE(SaveComparison::IsDone());
}

TEST_F(StorageProfileTest, ABrokenCopyChangesNothingAndAForcedOneAsksNobody) {
    ExpectError("[json] the server's copy");
    StartOnline();
    Level() = 7;
    Login();
    for (const char* broken : {"", "null", "{\"StorageHome\":{\"level\":9", "{\"StorageHome\":{\"level\":\"x\"}}"}) {
        world.copy = {broken, 500};
        Login();
        EXPECT_TRUE(Storage().IsInConflict());
        Storage().ResolveProfileConfict(*world.copy, true);
        EXPECT_TRUE(Storage().IsInConflict());
        EXPECT_EQ(Level(), 7);
    }
    EXPECT_EQ(replacements, 0);
    conflicts = 0;
    PlayElsewhere(1, 3);
    world.copy->force = true;
    EXPECT_EQ(Login(), true);
    EXPECT_EQ(Level(), 1);
    EXPECT_EQ(conflicts, 0);
    EXPECT_EQ(replacements, 1);
}

TEST_F(StorageProfileTest, OnlyACopyThatIsStillRefusedOnAnotherDayIsNewsAndOnlyOnce) {
    ExpectError("goes on refusing the save");
    auto refusals = [this](int count) {
        for (int i = 0; i < count; ++i) {
            Level() += 1;
            Upload();
        }
        return RefusedCopy::Instance().IsNews();
    };
    StartOnline();
    Login();
    world.refuse = true;
    EXPECT_FALSE(refusals(2));
    world.refuse = false;
    EXPECT_FALSE(refusals(1));
    world.refuse = true;
    EXPECT_FALSE(refusals(3)) << "a part of the server may be down";
    Platform::Clock::Sleep(50'000);
    EXPECT_TRUE(refusals(1));
    RefusedCopy::Instance().SetTold();
    EXPECT_FALSE(refusals(3));
    world.refuse = false;
    EXPECT_FALSE(refusals(1));
    world.refuse = true;
    EXPECT_FALSE(refusals(3));
    Platform::Clock::Sleep(50'000);
    EXPECT_TRUE(refusals(1)) << "it may be another player's copy";
}
