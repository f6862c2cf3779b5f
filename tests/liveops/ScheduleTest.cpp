#include <chrono>
#include <filesystem>
#include <stdexcept>

#include "ExpectError.h"
#include "GameTest.h"
#include "common/events/EventEnum.h"
#include "debug/servers/LocalServers.h"
#include "game/economy/UserData.h"
#include "game/merge/model/MergeEvent.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "liveops/schedule/CollectionActivityMonitor.h"
#include "liveops/schedule/ScheduleJson.h"
#include "liveops/slots/Aux_ItemBase.h"
#include "local/Services.h"
#include "platform/assets/Assets.h"
#include "platform/core/Clock.h"
#include "platform/data/Digest.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/widgets/Text.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/asset/FilePathTools.h"
#include "sdk/storage/records/Common.h"

using namespace Game;

namespace {

constexpr int64_t Hour = 3'600'000, Day = 24 * Hour;

class CountingModel : public ActivityEntityBase {
public:
    explicit CountingModel(std::string type) : type(std::move(type)) { Init(); }
    std::string_view Guid() const override { return type; }
    bool CanDownLoadRes() const override { return isReady; }
    void InitFromServerData(const ActivityRun& run) override {
        ActivityEntityBase::InitFromServerData(run);
        if (isBroken) throw std::runtime_error("a broken model");
        config = run.configJson;
        ++runs;
    }
    void UpdateActivityState() override {
        ++updates;
        if (isBroken) throw std::runtime_error("a broken model");
    }

    std::string type, config;
    bool isReady = true, isBroken = false;
    int runs = 0, updates = 0;
};

class ScheduleTest : public GameTest {
protected:
    static ActivityManager& Manager() { return ActivityManager::Instance(); }
    static uint64_t Now() { return APIManager::Instance().GetServerTime(); }
    static int Requests() { return LocalServers::Get().CountRequests("/api/activity/res_activity"); }

    Protocol::ResActivity& List(const std::string& type, const std::vector<std::string>& files = {}) {
        Protocol::ResActivity& row = *schedule.add_activities();
        row.set_activity_id(type + "1");
        row.set_activity_type(type);
        row.set_start_time(Now() - Hour);
        row.set_end_time(Now() + Hour);
        row.set_reward_end_time(Now() + 2 * Hour);
        for (const std::string& file : files) row.add_resource_path(file);
        return row;
    }
    void Apply() { Manager().ParseActivityServerData(schedule); }
    void ApplyAndDownload() {
        Apply();
        while (Manager().IsDownloading()) Run(0.05);
    }
    // Names a bundle of the built assets as a schedule row would.
    static std::string Entry(const std::string& name, const std::string& tag) {
        const std::string bytes = Files::Read(Files::Join(Files::ShippedFolder(), "prefabs/" + name + ".ab")).value();
        return Format("prefabs_{0}_{1}_{2}.ab", name, tag, Hex(Md5(bytes)));
    }
    // Registers a model for the one scheduled event that has no views, in place of the game's own.
    static std::unique_ptr<CountingModel> DollsModel() {
        if (ActivityEntityBase* real = Manager().Find("OPS_EVENT_TYPE_MATRESHKAS")) real->Release();
        return std::make_unique<CountingModel>("OPS_EVENT_TYPE_MATRESHKAS");
    }

    Protocol::SGetResActivities schedule;
};

}

TEST_F(ScheduleTest, BothWindowsExcludeTheirBounds) {
    StartGame();
    CountingModel model("A");
    EXPECT_FALSE(model.IsOpened() || model.IsInReward());
    Protocol::ResActivity& row = List("A");
    const struct {
        int64_t start, end, rewardEnd;
        bool manualEnd, isOpen, isInReward;
    } cases[] = {
        {0, 5, 9, false, false, false},  {-1, 1, 9, false, true, false},   {-5, 0, 9, false, false, false},
        {-5, -1, 1, false, false, true}, {-5, -1, 0, false, false, false}, {-1, 1, 9, true, false, false},
        {-5, -1, 1, true, false, false},
    };
    for (const auto& test : cases) {
        row.set_start_time(Now() + test.start);
        row.set_end_time(Now() + test.end);
        row.set_reward_end_time(Now() + test.rewardEnd);
        row.set_manual_end(test.manualEnd);
        Apply();
        EXPECT_EQ(model.IsOpened(), test.isOpen) << &test - cases;
        EXPECT_EQ(model.IsInReward(), test.isInReward) << &test - cases;
        EXPECT_EQ(model.ActiveActivityGuid(), test.isOpen ? "A" : "");
    }
    EXPECT_EQ(model.GetActivityLeftTimeString(), "00:00:00");
    model.SetTempEndTime(2 * 86400 + 5 * 3600);
    EXPECT_EQ(model.GetActivityLeftTimeString(), "2d 5h");
    const auto start = static_cast<int64_t>(model.StartTime);
    EXPECT_EQ(model.GetDayNum(start + Day - 1), 0);
    EXPECT_EQ(model.GetDayNum(start + Day), 1);
    EXPECT_EQ(model.GetDayNum(start - Day - 1), -1);
}

TEST_F(ScheduleTest, OnlyChangedRowsReachAModelThatIsReady) {
    StartGame();
    CountingModel model("A"), early("B");
    early.isReady = false;
    List("Unknown");
    List("B");
    Protocol::ResActivity& row = List("A");
    Apply();
    row.set_config("new sheets");
    early.isReady = true;
    EXPECT_FALSE(early.IsInitFromServer());
    Apply();
    EXPECT_EQ(model.runs, 1);
    EXPECT_EQ(model.updates, 2);
    EXPECT_TRUE(early.IsOpened());

    row.set_activity_id("A2");
    Apply();
    EXPECT_EQ(model.config, "new sheets");
    schedule.Clear();
    Apply();
    EXPECT_TRUE(model.IsOpened());

    ExpectError("register A to config hub repeated.");
    CountingModel twin("A");
    Manager().Register(twin);
    EXPECT_EQ(Manager().Find("A"), &model);
}

TEST_F(ScheduleTest, OneOfSeveralRunsOfAnEventIsChosen) {
    StartGame();
    CountingModel model("A");
    struct Run {
        const char* id;
        int64_t start, end, rewardEnd;
        bool manualEnd = false;
    };
    const Run past{"past", -9, -8, -7}, older{"older", -19, -18, -17}, inReward{"reward", -5, -1, 2},
        open{"open", -1, 3, 4}, next{"next", 1, 6, 7}, later{"later", 8, 9, 10}, stopped{"stopped", -1, 3, 4, true},
        alsoOpen{"open2", -2, 3, 4};
    const struct {
        std::vector<Run> runs;
        std::string chosen;
    } cases[] = {
        {{next, inReward, open, past}, "open"},
        {{alsoOpen, open}, "open"},  // the player is in that one
        {{next, past, inReward}, "reward"},
        {{later, next, past}, "next"},
        {{older, past, stopped, next}, "next"},
        {{older, past}, "past"},
        {{later, older, past}, "past"},  // it may still be prolonged
        {{later}, "later"},
    };
    auto list = [this](const std::vector<Run>& runs) {
        schedule.Clear();
        for (const Run& run : runs) {
            Protocol::ResActivity& row = List("A");
            row.set_activity_id(run.id);
            row.set_start_time(Now() + run.start * Hour);
            row.set_end_time(Now() + run.end * Hour);
            row.set_reward_end_time(Now() + run.rewardEnd * Hour);
            row.set_manual_end(run.manualEnd);
        }
        Apply();
    };
    for (const auto& test : cases) {
        const int runs = model.runs;
        list(test.runs);
        EXPECT_EQ(model.ActivityId, test.chosen);
        EXPECT_LE(model.runs, runs + 1) << "only the chosen run reaches the model";
    }
    for (const Run& run : {open, alsoOpen, open}) {
        list({run});
        EXPECT_EQ(model.ActivityId, run.id);
    }
    list({open, next});
    const uint64_t now = Now();
    APIManager::Instance().SaveServerTime(now + 5 * Hour + Hour / 2);
    Play("set-clock -120");
    Apply();
    EXPECT_EQ(model.ActivityId, "open") << "one of two clocks that disagree begins no other run";
    APIManager::Instance().SaveServerTime(now);
    model.ActivityId.clear();
    Manager().Suspend();
    Manager().Resume();
    list({alsoOpen, open});
    EXPECT_EQ(model.ActivityId, "open") << "the player goes on with their run also after a restart";
}

TEST_F(ScheduleTest, ARunWithoutAnIdLeavesTheOneInProgressAlone) {
    StartGame();
    CountingModel model("A");
    List("A");
    Apply();
    schedule.Clear();
    List("A").clear_activity_id();
    ExpectError("without an id");
    Apply();
    EXPECT_EQ(model.ActivityId, "A1");
    EXPECT_TRUE(model.IsOpened());
}

TEST_F(ScheduleTest, ABrokenModelHarmsNoOtherAndIsTriedAgain) {
    StartGame();
    CountingModel broken("A"), sound("B");
    broken.isBroken = true;
    List("A");
    List("B");
    ExpectError("a broken model");
    Apply();
    EXPECT_FALSE(broken.IsOpened());
    EXPECT_TRUE(sound.IsOpened());
    EXPECT_EQ(sound.updates, 1);
    broken.isBroken = false;
    Apply();
    EXPECT_TRUE(broken.IsOpened());
}

TEST_F(ScheduleTest, TheScheduleIsRenewedEveryThreeMinutesAndKeptCiphered) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("option frame-rate 4", "server event dolls", "expect event dolls = open");
    EXPECT_TRUE(ActivityManager::ActivityCacheData().starts_with(R"({"Activities":[{"ActivityId":"68-hand1",)"));
    EXPECT_EQ(Preferences::GetText("ACTIVITY_DATA_CACHE").find("Activities"), std::string::npos);

    const int requests = Requests();
    LocalServers::Get().StopEvent("dolls");
    Run(170);
    Manager().RequestActivityInfosFromServer();
    EXPECT_EQ(model->updates, 2);
    EXPECT_EQ(Requests(), requests);
    Play("until event dolls = over 20");
    EXPECT_EQ(Requests(), requests + 1);
}

TEST_F(ScheduleTest, AFirstAnswerThatWasLostIsAskedForAgainSoonAndThenLessOften) {
    constexpr auto path = "/api/activity/res_activity";
    for (const int lost : {1, 3, -1}) {
        Launch(Network::LocalServers);
        auto model = DollsModel();
        LocalServers::Get().StartEvent("dolls");
        LocalServers::Get().Add({.path = path, .times = lost, .status = 503});
        Play("option home", "option frame-rate 4");
        const int requests = Requests();
        Run(30);
        EXPECT_EQ(model->IsOpened(), lost > 0) << lost << " answers were lost";
        if (lost < 0) {
            Run(600);
            EXPECT_LE(Requests() - requests, 10) << "a server that is down must not be hammered";
        }
        model.reset();
        QuitGame();
    }
}

TEST_F(ScheduleTest, AnOutageInARunsLastMinutesIsNoticedBeforeItsEnd) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("option frame-rate 4", "server event dolls", "server event-end dolls 120", "server schedule");
    const int requests = Requests();
    Run(60);
    EXPECT_EQ(Requests(), requests);
    LocalServers::Get().Add({.path = "/api/", .times = -1, .status = 503});
    Play("until event dolls = over 70");
    EXPECT_FALSE(Manager().HasFreshSchedule()) << "the server may prolong the run";
}

TEST_F(ScheduleTest, OneAnswerWithAWrongEndClosesNoRunThatIsOn) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("option frame-rate 4", "server event dolls 864000", "clock +7200", "run 30");
    auto answer = [&](int64_t end, double seconds) {
        LocalServers::Get().EndEvent("dolls", end);
        Manager().FetchNow();
        Run(static_cast<float>(seconds));
        return model->IsOpened();
    };
    EXPECT_TRUE(answer(-Hour, 2));
    EXPECT_TRUE(Manager().IsInDoubt());
    EXPECT_TRUE(answer(Day, 30));
    EXPECT_FALSE(Manager().IsInDoubt());
    LocalServers::Get().Add({.path = "/api/activity/res_activity", .status = 503});
    const int requests = Requests();
    EXPECT_TRUE(answer(Day, 10));
    EXPECT_EQ(Requests(), requests + 2) << "a lost answer is asked for again soon, as before";
    EXPECT_TRUE(answer(-Day, 400)) << "an end before the start is a slip for as long as it stands";
    MyGame::Instance().NotifyPlayerChanged();
    MyGame::Instance().InitManager(/*isLogin=*/true);
    EXPECT_TRUE(answer(-Hour, 2)) << "right after a login, too";
    EXPECT_FALSE(answer(-Hour, 30));
    EXPECT_TRUE(answer(Day, 2)) << "what a row opens counts at once";
    const std::string current = model->ActivityId;
    Play("server event dolls 864000 3600", "run 20");
    EXPECT_EQ(model->ActivityId, current) << "the one that is listed in its place has not begun";
    Play("clock +3601", "server schedule");
    EXPECT_NE(model->ActivityId, current);
    LocalServers::Get().StopEvent("dolls");
    Manager().FetchNow();
    Run(2);
    EXPECT_FALSE(model->IsOpened());
}

TEST_F(ScheduleTest, APhoneThatFindsANetworkAfterMinutesHasItsEventsAtOnce) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls", "option frame-rate 4", "pause", "clock +3600", "server offline on", "resume", "run 300");
    EXPECT_FALSE(Manager().HasFreshSchedule());
    Play("server offline off", "run 12");
    EXPECT_TRUE(Manager().HasFreshSchedule());
}

// No window hears of the sleep, so the game only learns of it when it is over.
TEST_F(ScheduleTest, ALaptopThatHasSleptWithTheGameOnItsScreenAsksAnew) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls");
    Clock::Sleep(3600);
    for (bool paused : {true, false}) App::Pause(paused);
    EXPECT_FALSE(Manager().HasFreshSchedule());
    Run(1);
    EXPECT_TRUE(Manager().HasFreshSchedule());
}

// Some events keep no run in the save, so they cannot tell that a dropped one was another player's.
TEST_F(ScheduleTest, ADroppedRunGoesOnAfterARestartForThePlayerWhoHadIt) {
    struct Model : CountingModel {
        using CountingModel::CountingModel;
        bool HasRecordOf(std::string_view) const override { return true; }
    };
    StartGame();
    auto isOpenFor = [this](uint64_t player) {
        SavedCommon().playerId = player;
        Manager().Suspend();
        Manager().Resume();
        Model model("A");
        Apply();
        return model.IsOpened();
    };
    List("A");
    EXPECT_TRUE(isOpenFor(1));
    schedule.Clear();
    EXPECT_TRUE(isOpenFor(1));
    EXPECT_FALSE(isOpenFor(2));
    EXPECT_TRUE(isOpenFor(1));
    List("B").set_activity_id("A1");
    EXPECT_FALSE(isOpenFor(1)) << "the run has become another event's";
}

TEST_F(ScheduleTest, WhoeverStartsWithoutANetworkGoesOnWithTheirRuns) {
    struct Model : CountingModel {
        using CountingModel::CountingModel;
        bool HasRecordOf(std::string_view run) const override { return run == "A1"; }
    };
    StartGame();
    List("A");
    List("B");
    {
        Model played("A"), unseen("B");
        Apply();
    }
    APIManager::Instance().TrustDeviceClock(false);
    for (const int64_t wrong : {30 * Day, -30 * Day}) {  // by the clock of the device, which is wrong at first
        Clock::Shift(wrong);
        Manager().OnPlayerChanged();  // as after a start, nothing is left in memory
        Model played("A"), unseen("B");
        Manager().Resume();
        Run(6);
        EXPECT_EQ(played.IsOpened(), wrong < 0);
        EXPECT_FALSE(unseen.IsInitFromServer());
        EXPECT_FALSE(Manager().HasFreshSchedule()) << "nothing may be settled by it";
        if (wrong > 0) continue;
        schedule.mutable_activities(0)->set_config("new sheets");
        Apply();
        EXPECT_EQ(played.config, "new sheets");
        EXPECT_TRUE(unseen.IsOpened());
    }
}

TEST_F(ScheduleTest, ASilentLineKeepsNobodyFromTheirRunsForLong) {
    struct Model : CountingModel {
        using CountingModel::CountingModel;
        bool HasRecordOf(std::string_view) const override { return true; }
    };
    StartGame(Network::LocalServers);
    Model model("A");
    List("A");
    Apply();
    LocalServers::Get().Add({.path = "/api/activity/", .times = -1, .delayMs = 60'000});
    Manager().OnPlayerChanged();
    Manager().Resume();
    EXPECT_EQ(model.runs, 1);
    Run(11);
    EXPECT_EQ(model.runs, 2);
    EXPECT_TRUE(Manager().IsFetching());
    EXPECT_FALSE(Manager().HasFreshSchedule());
}

TEST_F(ScheduleTest, AnotherSaveGetsTheRunsAgainOnceItHasLoaded) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls");
    MyGame::Instance().NotifyPlayerChanged();
    Play("server schedule");
    EXPECT_EQ(model->runs, 1);
    MyGame::Instance().InitManager(/*isLogin=*/true);
    EXPECT_EQ(model->runs, 2);
}

// That one may be in runs that have begun since.
TEST_F(ScheduleTest, TheSaveOfAnotherDeviceWaitsForANewAnswer) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls 60");
    const std::string before = model->ActivityId;
    Play("pause", "clock +3600");
    LocalServers::Get().StartEvent("dolls");
    LocalServers::Get().Add({.path = "/api/activity/", .status = 503});
    Play("resume");
    MyGame::Instance().NotifyPlayerChanged();
    model->ActivityId.clear();
    MyGame::Instance().InitManager(/*isLogin=*/true);
    EXPECT_EQ(model->ActivityId, "");
    Play("run 1");
    EXPECT_TRUE(model->IsOpened());
    EXPECT_NE(model->ActivityId, before);
}

TEST_F(ScheduleTest, TheNextPlayerGetsNoneOfTheLastOnesRuns) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls");
    LocalServers::Get().SpoilEvent("dolls", Local::EventFault::Dropped);  // for whoever asks from now on
    for (const auto& [isOther, runs] : {std::pair{false, 2}, {true, 2}}) {
        SavedCommon().playerId += isOther;
        Manager().Suspend();
        Manager().Resume();
        Run(1);
        EXPECT_EQ(model->runs, runs);
        EXPECT_TRUE(Manager().HasFreshSchedule());
    }
}

TEST_F(ScheduleTest, AnAnswerFromBeforeALongBreakGetsNoNewerWithTheNextLogin) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server event dolls", "server offline on", "pause", "clock +3600", "resume");
    Manager().Suspend();
    Manager().Resume();
    EXPECT_TRUE(model->IsOpened());
    EXPECT_FALSE(Manager().HasFreshSchedule());
    Play("server offline off", "run 25");
    EXPECT_TRUE(Manager().HasFreshSchedule());
}

TEST_F(ScheduleTest, ScriptsTakeAnEventThroughItsStates) {
    StartGame(Network::LocalServers);
    auto model = DollsModel();
    Play("server schedule", "expect event dolls = unknown");
    Play("server event dolls 60 2", "expect event dolls = waiting", "run 2.5", "expect event dolls = open");
    Play("server event-drop dolls", "expect event dolls = open", "server event-break dolls", "server event dolls");
    EXPECT_FALSE(model->config.empty());
    Play("server event-end dolls", "expect event dolls = over");
    ExpectError("can not download");
    Play("allow error can not download", "server event-lose-files dolls", "server event dolls");
    Play("expect event dolls = loading", "server event-mend dolls", "server event dolls", "expect event dolls = open");
}

TEST_F(ScheduleTest, ARunOpensWhenItsFilesHaveArrivedAndFetchesWhatItNeedsLater) {
    StartGame(Network::LocalServers);
    CountingModel model("A");
    const std::string shop = Entry("shop", "rev1"), device = Entry("device", "rev1");
    Protocol::ResActivity& row = List("A", {shop});
    Apply();
    EXPECT_FALSE(model.IsOpened());
    ApplyAndDownload();
    EXPECT_TRUE(model.IsOpened());
    EXPECT_TRUE(Manager().CheckResExist({"prefabs/shop.ab", "prefabs/shop.ab.rev1"}));
    EXPECT_TRUE(Manager().IsFileNeedDownload(Entry("shop", "rev2")));

    row.add_resource_path(device);
    row.set_end_time(row.end_time() + 1);
    Apply();
    EXPECT_FLOAT_EQ(Manager().GetActivityResourcesDownloadProgress("A1"), 0.5f);
    ApplyAndDownload();
    EXPECT_FLOAT_EQ(Manager().GetActivityResourcesDownloadProgress("A1"), 1);
    EXPECT_TRUE(model.IsOpened());

    Files::Delete(FilePathTools::GetBundleLoadPath("prefabs/shop.ab"));
    Apply();
    EXPECT_FALSE(model.IsOpened());
    ApplyAndDownload();
    EXPECT_TRUE(model.IsOpened() && Manager().CheckResExist({"prefabs/shop.ab"}));
}

TEST_F(ScheduleTest, ARunGoesOnWhileRevisedFilesComeAlsoThoseThatItHadBefore) {
    StartGame(Network::LocalServers);
    CountingModel model("A");
    Protocol::ResActivity& row = List("A", {""});
    for (const char* revision : {"rev1", "rev2", "rev1"}) {
        row.set_resource_path(0, Entry("shop", revision));
        row.set_end_time(row.end_time() + 1);
        const bool wasOpen = model.IsOpened();
        Apply();
        EXPECT_EQ(model.IsOpened(), wasOpen);
        EXPECT_TRUE(Manager().IsDownloading()) << revision;
        ApplyAndDownload();
        EXPECT_TRUE(model.IsOpened());
        // The next revision comes days later.
        const std::string marker = FilePathTools::GetBundleLoadPath(std::string("prefabs/shop.ab.") + revision);
        std::filesystem::last_write_time(marker, std::filesystem::last_write_time(marker) - std::chrono::hours(48));
    }
}

// New views with old pictures would have holes.
TEST_F(ScheduleTest, RevisedFilesOfARunChangeTogether) {
    StartGame(Network::LocalServers);
    CountingModel model("A");
    Protocol::ResActivity& row = List("A", {Entry("shop", "rev1"), Entry("device", "rev1")});
    ApplyAndDownload();
    const std::string shop = Entry("shop", "rev2"), device = Entry("device", "rev2");
    row.set_resource_path(0, shop);
    row.set_resource_path(1, device);
    row.set_end_time(row.end_time() + 1);
    const std::string folder = "/resources/android/activities/A1/";
    LocalServers::Get().Add({.path = folder + device, .times = -1, .status = 404});
    ExpectError("can not download");
    Play("allow error can not download");
    ApplyAndDownload();
    EXPECT_TRUE(model.IsOpened());
    EXPECT_TRUE(Manager().IsFileNeedDownload(shop));
    LocalServers::Get().ClearFaults();
    ApplyAndDownload();
    EXPECT_TRUE(Manager().CheckResMd5Exist({shop, device}));
    EXPECT_EQ(LocalServers::Get().CountRequests("GET " + folder + shop), 1);
}

TEST_F(ScheduleTest, ABundleThatWasCutShortIsFetchedAgainBeforeItsRunOpens) {
    StartGame(Network::LocalServers);
    CountingModel model("A");
    List("A", {Entry("shop", "rev1")});
    ApplyAndDownload();
    ASSERT_TRUE(model.IsOpened());

    const std::string file = FilePathTools::GetBundleLoadPath("prefabs/shop.ab"), whole = Files::Read(file).value();
    Files::Write(file, whole.substr(0, whole.size() / 2));
    Assets::Clear();  // as after a start
    ExpectError("no whole asset bundle");
    Play("allow error no whole asset bundle");
    Apply();
    EXPECT_FALSE(model.IsOpened());
    ApplyAndDownload();
    EXPECT_TRUE(model.IsOpened());
    EXPECT_TRUE(Files::Read(file) == whole);
}

TEST_F(ScheduleTest, EveryBundleThatDoesNotShipWithAnEventComesWithItsRun) {
    StartGame(Network::LocalServers);
    std::vector<std::unique_ptr<CountingModel>> models;
    for (const BundleGroup& group : AssetConfigController::Instance().Groups) {
        if (!group.GroupName.starts_with("Event-")) continue;
        const std::string key = group.GroupName.substr(6), type = LocalServers::Get().EventType(key);
        if (ActivityEntityBase* real = Manager().Find(type)) real->Release();
        models.push_back(std::make_unique<CountingModel>(type));
        for (const BundleState& bundle : group.Paths) EXPECT_FALSE(Assets::FindBundle(bundle.Path + ".ab"));
        Play("server event " + key, "expect event " + key + " = open");
        for (const BundleState& bundle : group.Paths) EXPECT_TRUE(Assets::FindBundle(bundle.Path + ".ab")) << key;
    }
    if (models.empty()) GTEST_SKIP() << "no event has views yet";
}

TEST_F(ScheduleTest, AFailedDownloadIsTriedAgainWithTheNextSchedule) {
    StartGame(Network::LocalServers);
    CountingModel model("A");
    const std::string shop = Entry("shop", "rev1"), device = Entry("device", "rev1");
    List("A", {shop, device});
    LocalServers::Get().Add({.path = "/resources/android/activities/A1/" + shop, .times = -1, .status = 404});
    ExpectError("can not download");
    Play("allow error can not download");
    ApplyAndDownload();
    EXPECT_FALSE(model.IsOpened());
    EXPECT_FALSE(Manager().IsFileNeedDownload(device));
    LocalServers::Get().ClearFaults();
    ApplyAndDownload();
    EXPECT_TRUE(model.IsOpened());
}

TEST_F(ScheduleTest, AFileNameThatLeavesTheDownloadFolderKeepsTheRunClosed) {
    StartGame();
    EXPECT_EQ(Manager().GetFilePath("activity_cat_ui_rev2_0f3a.ab"), "activity/cat/ui.ab");
    for (const char* name : {"", "a_b.ab", ".._save_t_m.ab", "a__t_m.ab", "a/b_t_m.ab", "a_../x_m.ab", "a_t_m.so"})
        EXPECT_EQ(Manager().GetFilePath(name), "") << name;
    CountingModel model("A");
    List("A", {".._save_t_m.ab"});
    ExpectError("a bad name");
    Apply();
    EXPECT_FALSE(model.IsOpened() || Manager().IsDownloading());
}

TEST_F(ScheduleTest, TheJsonFormHasEveryKeyAndRefusesNullTexts) {
    schedule.add_activities();
    EXPECT_EQ(WriteScheduleJson(schedule),
              R"({"Activities":[{"ActivityId":"","ActivityType":"","StartTime":0,"EndTime":0,"RewardEndTime":0,)"
              R"("Config":"","ManualEnd":false,"ResourcePath":[],"ActivitySubType":"","ActivityMode":0,)"
              R"("UserData":"","IsTest":false}]})");
    StartGame();
    List("A", {"one_t_m.ab", "two_t_m.ab"}).set_config(R"({"a":"b"})");
    Protocol::SGetResActivities read;
    ASSERT_TRUE(ReadScheduleJson(WriteScheduleJson(schedule), read));
    EXPECT_EQ(read.SerializeAsString(), schedule.SerializeAsString());
    EXPECT_FALSE(ReadScheduleJson(R"({"Activities":[{"Config":null}]})", read));

    CountingModel model("A");
    schedule.mutable_activities(1)->clear_resource_path();
    ExpectError("without an id");  // the blank row
    ActivityManager::SetActivityCacheData(WriteScheduleJson(schedule));
    Manager().LoadFromCache();
    EXPECT_EQ(model.config, R"({"a":"b"})");
    Preferences::SetText("ACTIVITY_DATA_CACHE", "damaged");
    Manager().LoadFromCache();
    EXPECT_EQ(Preferences::GetText("ACTIVITY_DATA_CACHE"), "");
}

TEST_F(ScheduleTest, OpeningConditionsReadTheLevelAndTheAgeOfTheInstallation) {
    StartGame();
    Play("option level 20");
    auto& installedAt = SavedCommon().installedAt;
    installedAt = static_cast<uint64_t>(Clock::DeviceMs() - 2 * Hour);
    const struct {
        const char *kinds, *parameters;
        bool passes;
    } cases[] = {{"1,5", "10,20", true}, {"1,5", "10,19", false}, {"1", "21", false},   {"2", "99", true},
                 {"3", "7200", true},    {"3", "7201", false},    {"4", "7199", false}, {"1", "", true}};
    for (const auto& test : cases)
        EXPECT_EQ(ActivityManager::CheckOpenType(test.kinds, test.parameters), test.passes) << &test - cases;
    installedAt = static_cast<uint64_t>(Clock::DeviceMs() + Hour);
    EXPECT_TRUE(ActivityManager::CheckOpenType("3", "86400"));
}

TEST_F(ScheduleTest, EntryIconsAppearInEveryPlaceOnceTheirEventAllowsIt) {
    const struct {
        std::string_view key, parent;
        EntryPlace place;
    } icons[] = {{"Dc_HomeCandy", "LeftGroup", EntryPlace::LeftBar},
                 {"Dc_HomePigBank", "RightGroup", EntryPlace::RightBar},
                 {"Dc_HomeCardCollection", "BottomGroup", EntryPlace::CardButton},
                 {"Dc_GameCandy", "Root/TaskList", EntryPlace::OrderStrip},
                 {"Dc_GamePigBankAnim", "PigBoxPoint", EntryPlace::PigBoxPoint},
                 {"Dc_GameGiftBagProgressAnim", "GiftBagProogress", EntryPlace::GiftBagPoint}};
    bool isOpen = false;
    Feature& feature = Feature::Create("TestIcons");
    for (const auto& [key, parent, place] : icons)
        feature.Add(DynamicEntry::Of<Aux_ItemBase>(key, place, "Prefabs/Home/DynamicHome_BindEmail",
                                                   Unowned([&isOpen] { return isOpen; })));
    StartGame();
    auto& entries = ActivityDynamicEntryManager::Instance();
    isOpen = true;
    EXPECT_EQ(entries.GetDynamicEntry("Dc_HomeCandy"), nullptr);  // there is no schedule yet
    isOpen = false;
    Apply();
    EXPECT_EQ(entries.GetDynamicEntry("Dc_HomeCandy"), nullptr);
    isOpen = true;
    Play("option guide-finish", "run 2.1");
    GoToBoard();
    Play("run 1.1", "expect entries has Dc_GameCandy");
    for (const auto& [key, parent, place] : icons) {
        const Node* icon = entries.FindCreatedEntry(key);
        ASSERT_TRUE(icon) << key;
        EXPECT_NE(icon->Path().find(parent), std::string::npos) << icon->Path();
        EXPECT_FALSE(icon->Child<Text>("FreeTag/Text").GetText().starts_with("ui_"));
    }

    const Node* icon = entries.GetDynamicEntry("Dc_GameCandy");
    isOpen = false;
    Apply();
    EXPECT_EQ(entries.GetDynamicEntry("Dc_GameCandy"), icon);
    EXPECT_EQ(entries.GetDynamicEntryBehaviour<Text>("Dc_GameCandy"), nullptr);
}

TEST_F(ScheduleTest, TheMonitorReportsPlayOnceWhileItsGateIsOpen) {
    StartGame();
    Run(0.1);
    bool isOpen = true;
    std::string reports;
    auto monitor = CollectionActivityMonitor::Create(Unowned([&isOpen] { return isOpen; }),
                                                     Unowned([&reports](int type, int count, int target) {
                                                         reports += Format("{0}/{1}/{2} ", type, count, target);
                                                     }));
    auto play = [&] {
        EventEnum::CompleteOrder.Raise();
        MergeEvent::MergeItem.Raise(MergeBoardEnum::Main, 30, 11002);
        UserData::Instance().AddRes(UserData::Coin, 50, {});
        UserData::Instance().ConsumeRes(UserData::Coin, 3, {});
        Run(0.1);
        return std::exchange(reports, {});
    };
    EXPECT_EQ(play(), "");
    monitor.RegisterCollectionEvent();
    monitor.RegisterCollectionEvent();
    EXPECT_EQ(play(), "-4/1/2 -5/1/2 102/50/2 102/50/0 102/3/1 ");
    isOpen = false;
    EXPECT_EQ(play(), "");
    isOpen = true;
    monitor.UnregisterCollectionEvent();
    EXPECT_EQ(play(), "");
}
