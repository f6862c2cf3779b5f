// Tests the kit with two small events of its own, which leave their prizes uncollected until the end.
#include <stdexcept>

#include "ExpectError.h"
#include "events/hunts/dig/GardenTreasureModel.h"
#include "events/kit/EventLife.h"
#include "events/kit/EventSetup.h"
#include "events/kit/guides/WindowLessons.h"
#include "events/kit/model/EventModel.h"
#include "events/kit/model/EventPopUps.h"
#include "events/kit/views/EventSkins.h"
#include "events/kit/views/PrizeList.h"
#include "game/economy/UserData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/widgets/ListView.h"
#include "platform/widgets/Slider.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Journeys.h"
#include "sdk/storage/records/ScoreEvents.h"
#include "services/player/CoolingTimeManager.h"
#include "ui/windows/UINameConst.h"

using namespace Game;

namespace {

constexpr std::string_view TrackWindow = "Samples/EventTrack";
constexpr std::string_view TrackIcon = "Dc_GameDayLoop";

RewardTrack ThreePrizes() {
    RewardTrack track;
    track.Add({3, 100, {{UserData::Diamond, 5}, {11002, 1}}});
    track.Add({1, 10, {{UserData::Coin, 30}}});
    track.Add({2, 40, {{UserData::Energy, 20}}});
    return track;
}

ResList ReachNextPrize(Saved<int>& score) {
    RewardTrack track = ThreePrizes();
    score = track.Next(score)->score;
    return track.Steps()[static_cast<size_t>(track.Reached(score) - 1)].rewards;
}

template <class Taken>
void ClaimPrizes(int score, Taken& taken) {
    UserData::Instance().AddRes(ThreePrizes().TakeDue(score, taken), {});
}

std::string textInUse;

EventInfo SampleInfo(std::string_view key) {
    return {.key = key,
            .type = key,
            .unlock = FuncUnlockType::DayLoop,
            .loadSheets =
                [](std::string_view json) {
                    textInUse = json;
                    return true;
                },
            .endReason = {Protocol::ITEM_CHANGE_REASON_LEVEL_UP}};
}

class OneRecordEvent : public EventModel<StorageDayLoop>, public OneActivity<OneRecordEvent> {
public:
    OneRecordEvent() : EventModel(SampleInfo("one_record"), &StorageHome::dayLoop) {}
    using EventModel::StartDeadline;
    bool isFaulty = false;
    int runsBegun = 0, cleanedUp = 0;
    int64_t preview = 0, farewell = 0;
    std::vector<EventPhase> phases;
    std::vector<bool> scheduled;  // for each call, whether the run could be played

private:
    int64_t PreviewLength() const override { return preview; }
    int64_t FarewellLength() const override { return farewell; }
    void OnPhaseBegins(EventPhase phase) override { phases.push_back(phase); }
    void OnScheduled() override { scheduled.push_back(IsRunning()); }
    void OnRunBegins(StorageDayLoop&) override { ++runsBegun; }
    void CleanUp(StorageDayLoop&) override { ++cleanedUp; }
    ResList Settle(StorageDayLoop& record) override {
        if (isFaulty) throw std::runtime_error("a faulty event");
        return ThreePrizes().TakeDue(record.totalScore, record.getRewardIds);
    }
};

class RecordPerRunEvent : public EventModel<StorageButterflyWorkShop>, public OneActivity<RecordPerRunEvent> {
public:
    RecordPerRunEvent() : EventModel(SampleInfo("record_per_run"), &StorageHome::butterflyWorkShop) {}

private:
    ResList Settle(StorageButterflyWorkShop& record) override {
        return ThreePrizes().TakeDue(record.stageStore, record.stage);
    }
};

class TrackSample : public EventWindow<> {};

class EventKitTest : public EventLife {
protected:
    static OneRecordEvent& One() { return OneRecordEvent::Instance(); }
    static RecordPerRunEvent& PerRun() { return RecordPerRunEvent::Instance(); }
    static size_t SavedRuns() { return SavedHome().butterflyWorkShop.Count(); }

    static void LogOut() {
        Presence::Instance().End();
        ActivityManager::Instance().Suspend();
    }
    void LogIn() {
        Presence::Instance().Begin();
        ActivityManager::Instance().Resume();  // which asks in vain
        Run(0.5);
    }

    void BeforeStart() override {
        Feature& feature = Feature::Create("SampleEvents");
        EventSetup one(feature, One(),
                       {.earn = [] { return ReachNextPrize(One().Storage().totalScore); },
                        .claim = [] { ClaimPrizes(One().Storage().totalScore, One().Storage().getRewardIds); }});
        one.Window<TrackSample>(TrackWindow);
        one.SkinnedWindow<TrackSample>("Activity/Sample/UIMain");
        one.Entry({.key = TrackIcon,
                   .view = "Prefabs/Samples/EventBoardEntry",
                   .open = [] { UIManager::Instance().OpenWindow(TrackWindow); },
                   .redDot = [] { return ThreePrizes().Reached(One().Storage().totalScore); }});
        EventSetup(feature, PerRun(),
                   {.earn = [] { return ReachNextPrize(PerRun().Storage().stageStore); },
                    .claim = [] { ClaimPrizes(PerRun().Storage().stageStore, PerRun().Storage().stage); }});
    }
    void AfterStart() override {
        for (const char* ownerOfRecord : {"OPS_EVENT_TYPE_DAY_LOOP", "OPS_EVENT_TYPE_BUTTERFLY_WORKSHOP"})
            if (ActivityEntityBase* model = ActivityManager::Instance().Find(ownerOfRecord)) model->Release();
    }
};

TEST_F(EventKitTest, AnEventWithOneRecordLivesItsLife) {
    Begin();
    Live("one_record");
}

TEST_F(EventKitTest, AnEventWithARecordPerRunLeavesNoneBehind) {
    Begin();
    PerRun().Storage().stageStore = 0;
    EXPECT_EQ(SavedRuns(), 0u);
    Live("record_per_run");
    EXPECT_EQ(SavedRuns(), 1u);  // that of the run which the model still holds
}

TEST_F(EventKitTest, ALaterEndKeepsTheRecord) {
    Begin();
    Play("option event-join one_record", "option event-earn one_record");
    EventTrials::Schedule(One(), {.end = 100 * 3600});
    EXPECT_EQ(One().runsBegun, 1);
    EXPECT_EQ(One().Storage().totalScore, 10);
    EXPECT_EQ(One().Storage().activityEndTime, static_cast<int64_t>(One().EndTime));

    Play("option event-reset one_record");
    EXPECT_EQ(One().runsBegun, 2);
    EXPECT_EQ(One().Storage().totalScore, 0);
}

TEST_F(EventKitTest, TheBoardsOfARunThatARowEndsDaysAgoStayForADay) {
    Begin();
    Play("option event-join one_record", "run 1");
    constexpr int day = 86400;
    EventTrials::Schedule(One(), {.start = -9 * day, .end = -5 * day});
    Run(2);
    EXPECT_TRUE(One().HasEnded());
    EXPECT_EQ(One().cleanedUp, 0);
    Clock::PassPaused(day);
    ActivityManager::Instance().UpdateActivityState();
    EXPECT_GT(One().cleanedUp, 0);
}

TEST_F(EventKitTest, WhatIsLeftIsPaidAtOnceAndShownAfterwardsAlsoBesideAFaultyEvent) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-join record_per_run",
         "option event-earn record_per_run", "run 1", "clock +200000");
    int told = 0;
    PerRun().endWindows = {Unowned([&told] { return ++told > 0; })};
    One().isFaulty = true;
    ExpectError("a faulty event");
    AnswerWithoutEvents();
    Play("expect coins = 30", Format("until window {0} 3", UINameConst::UIPopupActivityUnCollectReward), "run 2");
    EXPECT_EQ(told, 0) << "the end is told after the prize";
    Dismiss();
    Play("expect coins = 30");
    EXPECT_EQ(told, 1);
}

TEST_F(EventKitTest, WhatEndedWeeksAgoIsPaidInOneWindow) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-earn one_record",
         "option event-join record_per_run", "option event-earn record_per_run", "run 1", "clock +1209600");
    AnswerWithoutEvents();
    Play("expect coins = 60", Format("until window {0} 3", UINameConst::UIPopupActivityUnCollectReward));
    EXPECT_FALSE(One().HasEndNews());
    EXPECT_FALSE(One().ShowSettledNow() || PerRun().ShowSettledNow());
}

TEST_F(EventKitTest, TheEndIsToldWhileThePopUpQueueKeepsAskingForPrizes) {
    Begin();
    Play("option event-join one_record");
    int told = 0;
    One().endWindows = {Unowned([&told] { return ++told > 0; })};
    One().SetTempEndTime(1);
    for (int i = 0; i < 20; ++i) {
        EXPECT_FALSE(One().ShowSettledNow());
        Run(0.2f);
    }
    EXPECT_EQ(told, 1);
}

TEST_F(EventKitTest, ThePopUpQueueTellsThePrizeFirstEvenInTheSecondOfTheEnd) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-earn one_record");
    One().EndTime = static_cast<uint64_t>(APIManager::Now());
    EXPECT_TRUE(One().ShowSettledNow());
    Play("expect coins = 30");
}

TEST_F(EventKitTest, NothingIsPaidBeforeAnAnswerHasToldTheTimeOrAtTheLoginWindow) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-earn one_record");
    APIManager::Instance().TrustDeviceClock(false);
    Play("clock +200000", "run 3", "expect coins = 0");
    LogOut();
    APIManager::Instance().TrustDeviceClock();
    Play("run 3", "expect coins = 0");
    LogIn();
    AnswerWithoutEvents();
    Play("expect coins = 30");
}

TEST_F(EventKitTest, ARunThatTheScheduleHasDroppedGoesOnToItsEndForWhoeverLogsInAgain) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-earn one_record");
    EventTrials::Schedule(One(), {.end = 60});
    LogOut();
    LogIn();
    AnswerWithoutEvents();
    EXPECT_TRUE(One().IsRunning());
    Play("run 1", "expect coins = 0", "clock +60", "run 1.1", "expect coins = 30");
}

// The server may have prolonged the run meanwhile, and only the next answer tells.
TEST_F(EventKitTest, ALongBreakInTheBackgroundEndsNoRunBeforeTheNextAnswer) {
    Begin();
    Play("option coins 0", "option event-join one_record", "option event-earn one_record");
    Play("pause", "clock +200000", "resume", "run 3", "expect coins = 0");
    AnswerWithoutEvents();
    Play("run 3", "expect coins = 30");
}

TEST_F(EventKitTest, AnotherTextWaitsUntilTheEventsWindowsAreClosed) {
    const std::string first = R"({"sheet": []})", second = R"({"sheet": [{"Id": 1}]})", third = R"({"other": []})";
    auto schedule = [this, end = int64_t{7200}](const char* run, const std::string& text) mutable {
        EventTrials::Schedule(One(), {.id = run, .end = ++end, .config = text});
        Run(1.1);
    };
    auto open = [this] {
        UIManager::Instance().OpenWindow(TrackWindow);
        Run(1);
    };
    Begin();
    EventTrials::RaiseLevelFor(One());
    schedule("a run", first);
    open();
    schedule("a run", second);
    EXPECT_EQ(textInUse, first);
    Dismiss();
    EXPECT_EQ(textInUse, second);

    open();
    schedule("a run", third);
    schedule("a run", second);
    Dismiss();
    EXPECT_EQ(textInUse, second) << "the server has taken it back";

    open();
    schedule("a run", third);
    schedule("the next run", first);
    EXPECT_EQ(textInUse, first);
    Dismiss();
    EXPECT_EQ(textInUse, first) << "it was for the last run";

    open();
    schedule("the next run", second);
    LogOut();
    Dismiss();
    LogIn();
    EXPECT_EQ(textInUse, first);
    schedule("the next run", second);
    EXPECT_EQ(textInUse, second);
}

// What a row changes must also reach a run that can only be played later.
TEST_F(EventKitTest, ARowIsTakenUpWithItsFilesAndAgainWhenTheRunCanBePlayed) {
    Begin();
    EventTrials::RaiseLevelFor(One());
    EventTrials::Schedule(One(), {.id = "first"});
    Run(2);
    EXPECT_EQ(One().scheduled, std::vector{true});
    One().scheduled.clear();
    One().preview = 60'000;
    EventTrials::Schedule(One(), {.id = "with a preview", .hasPreview = true});
    Play("run 2", "clock +60", "run 2");
    EXPECT_EQ(One().scheduled, (std::vector{false, true}));
}

TEST_F(EventKitTest, WhatAnOldRunPaysAtAStartCountsInTheNewOnes) {
    Begin();
    Play("option event-join record_per_run", "option event-earn record_per_run");
    QuitGame();
    Begin();
    Play("clock +300000");
    bool wasRunning = false;
    UserData::Instance().coinsEarned.Add(UserData::CounterOrder::Other,
                                         Unowned([&](int, int) { wasRunning = One().IsRunning(); }));
    Protocol::SGetResActivities schedule;
    for (const TimedEvent* event :
         {static_cast<const TimedEvent*>(&PerRun()), static_cast<const TimedEvent*>(&One())}) {
        Protocol::ResActivity& row = *schedule.add_activities();
        row.set_activity_id(std::string(event->Guid()));
        row.set_activity_type(std::string(event->Guid()));
        row.set_start_time(APIManager::Instance().GetServerTime() - 1000);
        row.set_end_time(row.start_time() + 3'600'000);
    }
    ActivityManager::Instance().ParseActivityServerData(schedule);
    EXPECT_TRUE(wasRunning);
}

TEST_F(EventKitTest, AWindowClosesWithItsPhaseOrRunAndAPlayersDeadlineSettlesTheEvent) {
    using enum EventPhase;
    constexpr int64_t hour = 3'600'000;
    Begin();
    One().preview = 2 * hour;
    One().farewell = 3 * hour;
    EventTrials::RaiseLevelFor(One());
    EventTrials::Schedule(One(), {.id = "phased", .end = 10 * 3600, .hasPreview = true});
    One().phases.clear();
    const struct {
        const char* wait;
        EventPhase phase;
        const char* timeLeft;
    } steps[] = {{"run 2", Preview, "01:59:57"},
                 {"clock +7200", Running, "04:59:55"},
                 {"clock +18000", Farewell, "02:59:53"},
                 {"clock +10800", Closed, "00:00:00"}};
    for (const auto& step : steps) {
        Play(step.wait);
        EXPECT_EQ(One().Phase(), step.phase) << step.wait;
        EXPECT_EQ(One().IsRunning(), step.phase == Running);
        EXPECT_EQ(One().HasTimeLeft(), step.phase != Closed);
        EXPECT_EQ(One().HasEnded(), step.phase == Closed);
        EXPECT_EQ(One().PhaseTimeText(), step.timeLeft);
        Run(1);
        EXPECT_FALSE(IsOpen(TrackWindow)) << "since " << step.wait;
        if (step.phase != Closed) UIManager::Instance().OpenWindow(TrackWindow);
        Run(1);
    }
    EXPECT_EQ(One().phases, (std::vector{Preview, Running, Farewell, Closed}));

    EventTrials::Schedule(One(), {.id = "next"});
    UIManager::Instance().OpenWindow(TrackWindow);
    Run(0.5);
    EventTrials::Schedule(One(), {.id = "after it"});
    Run(1);
    EXPECT_FALSE(IsOpen(TrackWindow)) << "the run was replaced";

    One().StartDeadline(30);
    Play("option coins 0", "option event-earn one_record", "run 1", "clock +1800", "run 1", "expect coins = 30");
    EXPECT_EQ(One().Phase(), Over);
    EXPECT_TRUE(One().HasEnded());
    EXPECT_FALSE(One().IsAvailable());
}

TEST_F(EventKitTest, AWindowThatWasSeenPopsUpAgainOnlyWithNewsOrOnAnotherDay) {
    Begin();
    EventTrials::RaiseLevelFor(One());
    One().preview = 3'600'000;
    auto begin = [](const char* run) {
        EventTrials::Schedule(One(), {.id = run, .end = 90 * 3600, .hasPreview = true});
    };
    auto popsUp = [this] {
        CoolingTimeManager::RemoveCooling(CoolingTimeManager::CDType::OtherDay, "sample");
        const bool hasOpened = PopUpDaily("sample", TrackWindow);
        Dismiss();
        return hasOpened;
    };
    auto lookByHand = [this] {
        UIManager::Instance().OpenWindow(TrackWindow);
        Dismiss();
    };
    begin("first");
    lookByHand();
    EXPECT_FALSE(popsUp());
    One().SetPreviewLeft(0);
    Run(1.5);
    EXPECT_TRUE(popsUp()) << "the event has begun";
    EXPECT_FALSE(popsUp());

    Play("clock +46790");  // ten seconds before midnight
    UIManager::Instance().OpenWindow(TrackWindow);
    Run(15);
    Dismiss();
    EXPECT_FALSE(popsUp()) << "closed after midnight";
    Play("clock +86400");
    EXPECT_TRUE(popsUp()) << "on the next day";
    begin("second");
    EXPECT_TRUE(popsUp()) << "a new run";

    UIManager::Instance().OpenWindow(TrackWindow);
    StorageManager::Instance().Clear();
    EventManager::Trigger(ProfileReplacedEvent{.clear = true});
    Play("run 1", "option home");
    EventTrials::RaiseLevelFor(One());
    begin("second");
    EXPECT_TRUE(popsUp()) << "another player has not seen it";
}

TEST_F(EventKitTest, TheIconOpensAWindowThatClosesWhenTheTimeIsUp) {
    Begin();
    Play("option event-join one_record", "option event-earn one_record", "run 2");
    Node* icon = ActivityDynamicEntryManager::Instance().FindCreatedEntry(TrackIcon);
    ASSERT_TRUE(icon && icon->IsActive());
    EXPECT_TRUE(icon->Child("Root/RedPoint").IsActive());

    int landings = 0;
    EventIcon::FlyTokens(TrackIcon, 10, {}, Unowned([&] { ++landings; }));
    EXPECT_EQ(landings, 0);
    Run(2);
    EXPECT_EQ(landings, 1);

    Tap(UINameConst::MergeMain, Format("Root/TaskList/Viewport/Content/{0}", TrackIcon));
    Run(1);
    Play("clock +200000", "run 1.5");
    EXPECT_FALSE(IsOpen(TrackWindow));
    EXPECT_FALSE(icon->IsActive());
    EventIcon::FlyTokens(TrackIcon, 10, {}, Unowned([&] { ++landings; }));
    EXPECT_EQ(landings, 2);
}

TEST_F(EventKitTest, ALessonEndsWithTheTimeOfItsWindow) {
    constexpr auto lesson = GardenTreasureStart;
    Begin();
    Play("option event-join one_record", "option guide-forget " + std::to_string(int(lesson)));
    UIManager::Instance().OpenWindow(TrackWindow);
    Run(1);
    ASSERT_TRUE(TeachAt(Find(TrackWindow, "Root"), lesson));
    Run(1);
    EXPECT_TRUE(GuideSubSystem::Instance().IsShowingGuide());
    Play("clock +200000", "run 1.1");
    EXPECT_FALSE(GuideSubSystem::Instance().IsShowingGuide());
}

TEST_F(EventKitTest, ALongTrackHasOnlyTheRowsInSightAndPaysWhatIsTapped) {
    Begin();
    Play("option event-join one_record");
    UIManager::Instance().OpenWindow(TrackWindow);
    Run(1);
    RewardTrack track;
    for (int i = 1; i <= 30; ++i) track.Add({100 + i, i * 10, {{UserData::Coin, i}}});

    auto& prizes = *Find(TrackWindow, "Root/Prizes").Get<PrizeList>();
    Node& content = *prizes.GetNode().Get<ListView>()->Content();
    std::vector<int> collected, reached;
    prizes.isTaken = Unowned([&](int id) { return std::ranges::count(collected, id) > 0; });
    prizes.collect = Unowned([&](int id) { collected.push_back(id), prizes.Refresh(); });
    prizes.reached = Unowned([&](const RewardTrack::Step& step) { reached.push_back(step.id); });
    auto shows = [&](int id, std::string_view state) { return prizes.RowOf(id)->Child(state).IsActive(); };

    prizes.Show(track, 10);
    prizes.MoveTo(35);
    Run(2);
    EXPECT_EQ(reached, (std::vector{102, 103}));
    EXPECT_TRUE(shows(103, "Due"));
    EXPECT_TRUE(shows(104, "Locked"));
    EXPECT_FALSE(prizes.RowOf(130));
    EXPECT_FLOAT_EQ(content.Child<Slider>("Bar").Value(), 140 * 3);  // between the third prize and the fourth

    Tap(TrackWindow, "Root/Prizes/Viewport/Content/102/Due");
    EXPECT_EQ(collected, std::vector{102});
    EXPECT_TRUE(shows(102, "Taken"));
    Tap(TrackWindow, "Root/Prizes/Viewport/Content/102");
    EXPECT_EQ(collected, std::vector{102});

    prizes.ScrollTo(130);
    Run(0.1);
    EXPECT_TRUE(shows(130, "Locked"));
    EXPECT_LT(content.ChildCount(), 12);

    Node::Copy(*prizes.RowOf(130), &content)->SetName("Last");
    prizes.Show(track, 300);
    EXPECT_EQ(prizes.RowOf(130)->Name(), "Last");
    EXPECT_TRUE(shows(130, "Due"));
    EXPECT_TRUE(prizes.RowOf(130)->IsActive());
}

TEST_F(EventKitTest, AWindowHasAViewForEverySkinThatARunNames) {
    constexpr std::string_view path = "Activity/Sample/UIMain";
    EXPECT_EQ(EventSkins::PathOf(path, "Autumn"), "Activity/SamplellllllAutumn/UIMain");
    for (const char* skin : {"", "../Device", "a b"})
        EXPECT_EQ(EventSkins::PathOf(path, skin), "Activity/SamplellllllDefault/UIMain") << skin;

    Begin();
    EventSkins::Use(One(), "Autumn");
    EventSkins::Use(One(), "Autumn");
    for (const char* skin : {"Default", "Autumn"})
        EXPECT_TRUE(UIManager::Instance().FindWindowClass(EventSkins::PathOf(path, skin))) << skin;
}

TEST_F(EventKitTest, ADailyPopUpStaysDueUntilItHasOpened) {
    Begin();
    auto fails = [] { return false; };
    auto opens = [] { return true; };
    EXPECT_FALSE(PopUpDaily("sample", fails));
    EXPECT_TRUE(PopUpDaily("sample", opens));
    EXPECT_FALSE(PopUpDaily("sample", opens));
    Play("clock +86400");
    EXPECT_TRUE(PopUpDaily("sample", opens));
}

TEST(RewardTrackTest, ProgressCountsStepsAndTheWayBetweenThem) {
    struct Case {
        int score, reached;
        float ofStep, ofTrack;
    };
    for (Case c :
         {Case{-5, 0, 0, 0}, {5, 0, 0.5f, 0.5f / 3}, {10, 1, 0, 1.f / 3}, {70, 2, 0.5f, 2.5f / 3}, {999, 3, 1, 1}}) {
        SCOPED_TRACE(c.score);
        EXPECT_EQ(ThreePrizes().Reached(c.score), c.reached);
        EXPECT_FLOAT_EQ(ThreePrizes().ShareOfStep(c.score), c.ofStep);
        EXPECT_FLOAT_EQ(ThreePrizes().ShareOfTrack(c.score), c.ofTrack);
    }
    EXPECT_EQ(RewardTrack().ShareOfTrack(5), 0);
}

TEST(RewardTrackTest, AStepIsTakenOnceAndOnlyWhenItIsReached) {
    StorageDayLoop record;
    const RewardTrack track = ThreePrizes();
    EXPECT_TRUE(track.Take(3, 99, record.getRewardIds).empty());
    EXPECT_EQ(track.Take(2, 99, record.getRewardIds), (ResList{{UserData::Energy, 20}}));
    EXPECT_EQ(track.CountDue(99, record.getRewardIds), 1);
    EXPECT_EQ(track.TakeDue(99, record.getRewardIds), (ResList{{UserData::Coin, 30}}));
    EXPECT_TRUE(track.TakeDue(99, record.getRewardIds).empty());
}

}
