#include "events/kit/EventLife.h"

#include <cstdlib>

#include "ExpectError.h"
#include "events/kit/EventFace.h"
#include "events/kit/SheetTexts.h"
#include "events/kit/views/EventIcon.h"
#include "events/kit/views/EventWindow.h"
#include "framework/Feature.h"
#include "framework/Registry.h"
#include "game/economy/EnergyModel.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/data/Json.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Home.h"
#include "ui/popups/AutoPopUpUIQueue.h"
#include "ui/windows/WindowTurn.h"

using namespace Game;

namespace {

constexpr int64_t RunSeconds = 80 * 3600;  // longer than any player's own deadline

// Returns nothing if that is no list of racers.
std::optional<int> MyScore(const JsonValue& racers) {
    for (const auto& racer : racers)
        if (racers.IsList() && racer.value["isMe"].As<bool>()) return racer.value["score"].As<int>();
    return std::nullopt;
}

// Lists what has gone or is different now. Times may differ, what was blank may have been filled, and rivals move on.
void ListChanges(const JsonValue& before, const JsonValue& now, const std::string& path, std::string& changes) {
    constexpr int64_t earliestTime = 1'600'000'000;
    const bool wasBlank = before.GetKind() < JsonValue::Kind::List && !before.As<bool>() && !before.As<double>();
    const bool isRivalsGain = path.find("/robotList/") != std::string::npos && now.As<double>() > before.As<double>();
    const bool endsAgain = path.ends_with("/isEnd") && !now.As<bool>();  // a farewell was on
    if (before == now || wasBlank || isRivalsGain || endsAgain || now.As<int64_t>() > earliestTime) return;
    if (MyScore(before) && MyScore(before) == MyScore(now) && before.Count() == now.Count()) return;  // by rank
    if (before.GetKind() < JsonValue::Kind::List || before.Count() > now.Count()) {
        changes += Format("{0}: {1} > {2}\n", path, WriteJson(before).substr(0, 60), WriteJson(now).substr(0, 60));
        return;
    }
    for (size_t i = 0; i < before.Count(); ++i) {
        const auto& [name, value] = before.begin()[i];
        ListChanges(value, before.IsList() ? now[i] : now[name], Format("{0}/{1}", path, name), changes);
    }
}

void ExpectUnreadableSheets() {
    constexpr std::string_view start = "[json] the server's";
    for (const Log::Entry& error : Log::Entries(Log::Level::Error))  // an event without sheets has none
        if (error.text.starts_with(start)) return ExpectError(std::string(start));
}

// Includes those of a screen that is hidden at the moment.
std::vector<EventIcon*> ShownEventIcons() {
    std::vector<EventIcon*> icons;
    for (const DynamicEntry& entry : Registry<DynamicEntry>::All()) {
        const Node* view = ActivityDynamicEntryManager::Instance().FindCreatedEntry(entry.key);
        if (view && view->IsActiveSelf() && view->Get<EventIcon>()) icons.push_back(view->Get<EventIcon>());
    }
    return icons;
}

// A tap on the album's icon, for example, opens a pack that another event has paid.
bool IsOfOther(std::string_view key, const EventIcon& icon) {
    const EventFace* face = Registry<EventFace>::Find(&EventFace::name, icon.GetNode().Name());
    return face && face->event != key;
}

}

void EventLife::Live(const std::string& eventKey) {
    SCOPED_TRACE("the event " + eventKey);
    key = eventKey;
    due.clear();
    constexpr bool needsSchedule = true;
    const struct {
        const char* name;
        void (EventLife::*play)();
        bool needsSchedule = false;
    } stages[] = {
        {"before its start, and locked by level", &EventLife::WaitForTheStart},
        {"in its preview", &EventLife::SeeThePreview, needsSchedule},
        {"killed in the middle of a reward, then missing from an answer", &EventLife::JoinAndGetKilled},
        {"another player signs in during a reward", &EventLife::LetAnotherPlayerIn},
        {"ended with something uncollected", &EventLife::EndWhilePlaying},
        {"a new run, under a clock that is wrong for a moment", &EventLife::MisreadTheClock, needsSchedule},
        {"replaced under its open window by a run with a broken sheet", &EventLife::ReplaceByRunWithBrokenSheet,
         needsSchedule},
        {"ended while the game was closed", &EventLife::EndWhileTheGameIsClosed},
        {"ended by hand", &EventLife::EndByHand, needsSchedule},
        {"a bundle that does not come", &EventLife::LoseABundle, needsSchedule},
        {"its run comes again with other texts", &EventLife::HearOtherSheets, needsSchedule},
        {"another text comes behind its open window", &EventLife::HearOtherSheetsBehindItsWindow, needsSchedule},
        {"another player has another text of the run", &EventLife::LetAnotherPlayerHearAnotherText, needsSchedule},
        {"its prizes change while some wait", &EventLife::GetOtherPrizesWhileSomeWait, needsSchedule},
        {"ended by the clock alone", &EventLife::EndByTheClockAlone, needsSchedule},
        {"prolonged after its end", &EventLife::ComeBack, needsSchedule},
        {"prolonged after its prizes were paid and the game was started anew", &EventLife::ComeBackPaid, needsSchedule},
        {"past its end without a network", &EventLife::PassTheEndOffline, needsSchedule},
        {"prolonged while the game was closed, beside the record of an older run", &EventLife::ComeBackBesideAnOlderRun,
         needsSchedule},
    };
    for (const auto& stage : stages) {
        if (stage.needsSchedule && !Model().HasSchedule()) continue;
        SCOPED_TRACE(stage.name);
        (this->*stage.play)();
        if (HasFailure()) return;
    }
}

void EventLife::LeaveClosed(const std::string& eventKey, const std::string& run) {
    // A spin that waits for the player, and a place of the lane that the league did not have before.
    const std::set<std::string_view> news = {"RechargeLotteryModel.CanShow", "RecoverCoinModel.CanShowNewNodeTipUI"};
    SCOPED_TRACE("the event " + eventKey);
    key = eventKey;
    if (!Model().HasSchedule()) Model().RestartRun();
    EventTrials::RaiseLevelFor(Model());
    Schedule({.id = run});
    for (const bool hasJoined : {false, true}) {
        SCOPED_TRACE(hasJoined ? "joined" : "not joined");
        if (hasJoined) Join();
        Run(2.5);  // the icons follow
        Dismiss();
        hasDismissed = false;
        OpenIcons();
        if (!hasDismissed) continue;  // It has no icon yet.
        for (const AutoPopUp& popUp : Registry<AutoPopUp>::All()) {
            const EventFace* face = Registry<EventFace>::Find(&EventFace::name, popUp.name);
            if (!face || face->event != key || news.contains(popUp.name)) continue;
            EXPECT_FALSE(popUp.popAction())
                << popUp.name << " opens by itself, though the player has had the event open";
            Dismiss();
        }
    }
    if (Model().HasSchedule()) Schedule({.id = run, .isEndedByHand = true});
    Dismiss();
}

// It either does not show itself or can be played.
void EventLife::JoinInANewGroup(const std::string& eventKey) {
    constexpr int newGroup = 77;
    SCOPED_TRACE("the event " + eventKey);
    key = eventKey;
    if (!Model().Info().group) return;
    auto& group = const_cast<Ad::Common*>(AdConfigHandle::Instance().GetCommon())->*Model().Info().group;
    const int known = std::exchange(group, newGroup);
    EventTrials::RaiseLevelFor(Model());
    BeginRun({.id = "new group"});
    Run(2.5);  // the icons follow
    const bool hasIcon = std::ranges::any_of(ShownEventIcons(), [this](const EventIcon* icon) {
        const EventFace* face = Registry<EventFace>::Find(&EventFace::name, icon->GetNode().Name());
        return face && face->event == key;
    });
    EXPECT_TRUE(!hasIcon || Earn()) << "its icon leads to nothing";
    Schedule({.id = "new group", .isEndedByHand = true});
    Dismiss();
    group = known;
}

// --- The stages

void EventLife::WaitForTheStart() {
    if (!Model().HasSchedule()) Model().RestartRun();
    EventTrials::RaiseLevelFor(Model());
    Schedule({.id = "first", .start = 600, .hasPreview = true});
    if (Model().HasSchedule()) ExpectNothingShown();

    int level = Show("level").As<int>();
    int unlockLevel = Model().UnlockLevel();
    if (unlockLevel > 1) Play(Format("option level {0}", unlockLevel - 1));
    Play("clock +601");
    if (unlockLevel > 1) ExpectNothingShown();
    Play(Format("option level {0}", level));
    EXPECT_TRUE(Model().HasSchedule() ? Model().IsAvailable() : Model().IsRunning());  // its icon waits for `join`
}

// Icons and windows are there, but what would earn a reward earns nothing, then or later.
void EventLife::SeeThePreview() {
    if (Model().Phase() == EventPhase::Preview) {
        OpenIcons();
        Amounts before = CountEverything();
        ResList unearned = EventTrials::Find(key).trial.earn();
        Dismiss();
        Amounts now = CountEverything();
        for (const ResData& reward : unearned) EXPECT_EQ(now[reward.id], before[reward.id]) << reward.id;
        OpenWindowOfIcon();
        Play(Format("clock +{0}", Model().PhaseTimeLeft() / 1000 + 1));
        Run(1.5);
        Dismiss();
    }
    EXPECT_TRUE(Model().IsRunning());
}

void EventLife::JoinAndGetKilled() {
    Join();
    FillEnergy();
    owned = CountEverything();
    pays = Earn();
    Run(0.3);

    Restart();
    AnswerWithoutEvents();
    Schedule({.id = "first"});
    OpenIcons();
    Board();
    OpenIcons();
    AnswerWithoutEvents();
    EXPECT_TRUE(Model().IsRunning());
}

// It shows a time after the end, at which the game looks at the schedule, and is then put right.
void EventLife::MisreadTheClock() {
    constexpr int64_t hour = 3'600'000;
    Schedule({.id = "second"});
    Join();
    Schedule({.id = "second", .end = 3 * 3600});  // longer than a farewell
    Clock::Shift(4 * hour);
    Run(1.5);
    AnswerWithoutEvents();
    Dismiss();
    Clock::Shift(-4 * hour);
    AnswerWithoutEvents();
    Dismiss();
    EXPECT_TRUE(Model().IsRunning());
    EXPECT_EQ(Earn(), pays) << "a new run must start afresh, and go on";
}

void EventLife::LetAnotherPlayerIn() {
    Earn();
    Run(0.3);
    const std::string mine = SignInAnother({.id = "first"});
    Amounts theirThings = CountEverything();
    AnswerWithoutEvents();
    OpenIcons();
    EXPECT_EQ(CountEverything(), theirThings) << "what the other player has won";
    const Amounts mineDue = due;
    Join();
    EXPECT_EQ(Earn(), pays) << "the run is there for the second player, too";
    due = mineDue;

    SignIn(mine, {.id = "first"});
    EXPECT_TRUE(Model().IsRunning());
}

void EventLife::EndWhilePlaying() {
    Earn();
    OpenWindowOfIcon();
    StayAway(RunSeconds);
    Run(1);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
    ExpectNothingShown();
}

void EventLife::ReplaceByRunWithBrokenSheet() {
    OpenWindowOfIcon();
    Schedule({.id = "third", .config = R"({"sheets": [{"Id": )"});
    ExpectUnreadableSheets();
    ExpectEverythingPaidOnce();
    EXPECT_TRUE(Model().IsRunning());
}

void EventLife::EndWhileTheGameIsClosed() {
    if (!Model().HasSchedule()) Model().RestartRun();
    Join();
    EXPECT_EQ(Earn(), pays) << "the built-in sheets must stand in for the broken ones";
    StayAway(RunSeconds);
    Restart();
    AnswerWithoutEvents();
    Board();
    ExpectEverythingPaidOnce();
    ExpectNothingShown();
}

void EventLife::EndByHand() {
    Schedule({.id = "fourth"});
    Join();
    Earn();
    Schedule({.id = "fourth", .isEndedByHand = true});
    ExpectEverythingPaidOnce();
    ExpectNothingShown();
}

void EventLife::LoseABundle() {
    ExpectError("can not download");
    Schedule({.id = "fifth", .files = {"prefabs_activity_lostdefault_1_00000000000000000000000000000000.ab"}});
    ExpectNothingShown();
    StayAway(RunSeconds);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// Sheets of no use leave the run those that it has. Other prizes change what is shown and what is paid.
void EventLife::HearOtherSheets() {
    const JsonValue builtIn = SheetTexts::LoadBuiltIn(Model());
    const JsonValue first = SheetTexts::MultiplyPrizes(builtIn, 2), second = SheetTexts::MultiplyPrizes(builtIn, 3),
                    third = SheetTexts::MultiplyPrizes(builtIn, 4);
    const std::string text = SheetTexts::ToText(first);
    const struct {
        const char* name;
        std::string text;
        const JsonValue& inUse;
    } answers[] = {
        {"the first", text, first},
        {"none", "", first},
        {"cut off", text.substr(0, text.size() / 2), first},
        {"without sheets", "{}", first},
        {"other prizes", SheetTexts::ToText(second), second},
        {"without some rows", SheetTexts::ToText(SheetTexts::DropLastRows(third)), second},
    };
    for (int64_t end = RunSeconds; const auto& answer : answers) {
        SCOPED_TRACE(answer.name);
        TrialRun run{.id = "sixth", .end = ++end, .config = answer.text};
        &answer == answers ? BeginRun(run) : Schedule(run);
        ExpectUnreadableSheets();
        EXPECT_EQ(SheetTexts::FindOther(answer.inUse), "");
    }
    Earn();
    StayAway(2 * RunSeconds);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// What a window shows stays true until it is closed. Only the times hold at once. Sheets that wait until the run is
// over pay nothing again.
void EventLife::HearOtherSheetsBehindItsWindow() {
    const JsonValue builtIn = SheetTexts::LoadBuiltIn(Model()), next = SheetTexts::MultiplyPrizes(builtIn, 2);
    BeginRun({.id = "watched"});
    OpenWindowOfIcon();
    const uint64_t end = Model().EndTime;
    Schedule({.id = "watched", .end = 2 * RunSeconds, .config = SheetTexts::ToText(next)});
    EXPECT_GT(Model().EndTime, end);
    Run(1.5);
    EXPECT_EQ(SheetTexts::FindOther(EventWindows::IsOneOpen(Model()) ? builtIn : next), "");
    Dismiss();
    EXPECT_EQ(SheetTexts::FindOther(next), "");
    Earn();
    Dismiss();
    OpenWindowOfIcon();
    Schedule({.id = "watched", .end = 1, .config = SheetTexts::ToText(next)});
    Run(2.5);
    Dismiss();
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// When the first player is back, the server's sheets are missing.
void EventLife::LetAnotherPlayerHearAnotherText() {
    const JsonValue builtIn = SheetTexts::LoadBuiltIn(Model()), text = SheetTexts::MultiplyPrizes(builtIn, 2),
                    theirs = SheetTexts::MultiplyPrizes(builtIn, 3);
    BeginRun({.id = "shared", .config = SheetTexts::ToText(text)});
    Earn();
    Dismiss();
    const std::string mine = SignInAnother({.id = "shared", .config = SheetTexts::ToText(theirs)});
    EXPECT_EQ(SheetTexts::FindOther(theirs), "");
    SignIn(mine, {.id = "shared"});
    EXPECT_EQ(SheetTexts::FindOther(text), "");
    StayAway(2 * RunSeconds);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// What the player has won but not collected is owed as the event's windows promise it now.
void EventLife::GetOtherPrizesWhileSomeWait() {
    constexpr int times = 2;
    const JsonValue builtIn = SheetTexts::LoadBuiltIn(Model());
    if (builtIn.Count() == 0) return;  // its prizes are fixed
    BeginRun({.id = "dearer"});
    Earn();
    Dismiss();
    Amounts now = CountEverything();
    std::erase_if(due, [](const auto& reward) { return !UserData::IsResource(reward.first); });  // items may be drawn
    for (auto& [id, count] : due) {
        const int paid = now[id] - owned[id];
        if (paid < count) count = paid + (count - paid) * times;
    }
    Schedule({.id = "dearer",
              .end = RunSeconds + 1,
              .config = SheetTexts::ToText(SheetTexts::MultiplyPrizes(builtIn, times))});
    StayAway(2 * RunSeconds);
    AnswerWithoutEvents();
    SCOPED_TRACE("the record keeps the old prizes; its model needs FollowSheets");
    ExpectEverythingPaidOnce();
}

void EventLife::EndByTheClockAlone() {
    // No server answers the game's greetings here, and each silence puts off the ends. So begin right after one.
    for (int second = 0; second < 300 && ActivityManager::Instance().HasFreshSchedule(); ++second) Run(1);
    BeginRun({.id = "seventh"});
    Earn();
    Schedule({.id = "seventh", .end = 1});
    Run(2.5);
    ExpectPaid();
    ExpectEverythingPaidOnce();

    // At the next start the last schedule comes before an answer has told the time.
    const JsonValue before = WhatIsKept();
    APIManager::Instance().TrustDeviceClock(false);
    Schedule({.id = "seventh", .end = 0});
    ExpectKept(before);
    APIManager::Instance().TrustDeviceClock();
}

void EventLife::ComeBack() {
    BeginRun({.id = "eighth"});
    Schedule({.id = "eighth", .end = 60});
    Dismiss();
    const JsonValue before = WhatIsKept();
    Play("clock +61");
    AnswerWithoutEvents();
    Dismiss();
    Prolong("eighth", before);
}

void EventLife::ComeBackPaid() {
    BeginRun({.id = "paid"});
    Earn();
    Schedule({.id = "paid", .end = 60});
    Play("clock +61");
    Restart();
    AnswerWithoutEvents();
    Board();
    ExpectPaid();
    Schedule({.id = "paid"});
    Run(1.5);
    Earn();
    StayAway(RunSeconds);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// An answer has told the time, but no other follows until the network is back.
void EventLife::PassTheEndOffline() {
    BeginRun({.id = "ninth"});
    Earn();
    Dismiss();
    Schedule({.id = "ninth", .end = 60});
    Dismiss();
    const JsonValue before = WhatIsKept();
    APIManager::Instance().SaveServerTime(APIManager::Instance().GetServerTime());
    Play("clock +61", "run 2");
    ActivityManager::Instance().FetchNow();  // in vain
    ActivityManager::Instance().UpdateActivityState();
    ExpectNothingShown();
    ExpectKept(before);
    APIManager::Instance().TrustDeviceClock();
    Run(2);
    SCOPED_TRACE("the network is back, and the server may have prolonged the run");
    ExpectKept(before);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// The first row after a start comes before the model knows its run.
void EventLife::ComeBackBesideAnOlderRun() {
    BeginRun({.id = "tenth"});
    Earn();
    Dismiss();
    BeginRun({.id = "eleventh"});
    Schedule({.id = "eleventh", .end = 60});
    Dismiss();
    const JsonValue before = WhatIsKept();
    Play("clock +61");
    Restart();
    AnswerWithoutEvents();
    Board();
    Prolong("eleventh", before);
}

// The server prolongs a run that was over. It goes on with all that the player had. What they claim then is theirs at
// once, and the end does not pay it again.
void EventLife::Prolong(const std::string& run, const JsonValue& before) {
    EXPECT_FALSE(Model().IsRunning());
    Schedule({.id = run});
    Run(1.5);
    ExpectKept(before);
    Earn();
    EventTrials::Find(key).trial.claim();
    {
        SCOPED_TRACE("claimed; if it waits for a tap, its EventTrial needs the step `claim`");
        ExpectEverythingPaidOnce();
    }
    StayAway(RunSeconds);
    AnswerWithoutEvents();
    ExpectEverythingPaidOnce();
}

// --- The game

void EventLife::Begin() {
    Start();
    Board();
}

void EventLife::Start() {
    BeforeStart();
    StartGame();
    AfterStart();
    NoteScreens();
}

void EventLife::StartWith(const Protocol::SGetResActivities& schedule) {
    Launch();
    Feature& answer = Feature::Create("FirstAnswer");
    answer.OnInitManager(ManagerStep::Other, {&answer, [schedule](bool isLogin) {
                                                  if (isLogin)
                                                      ActivityManager::Instance().ParseActivityServerData(schedule);
                                              }});
    Play("option home");
    NoteScreens();
}

void EventLife::NoteScreens() {
    Play("option frame-rate 10");
    screenWindows.clear();
    for (UIWindow* window : UIManager::Instance().ShownWindows()) screenWindows.insert(window->WindowName());
}

void EventLife::Restart() {
    QuitGame();
    Start();
}

void EventLife::SignIn(const std::string& player, const TrialRun& run) {
    StorageManager::Instance().Clear();
    StorageManager::Instance().FromJson(player);
    EventManager::Trigger(ProfileReplacedEvent{.clear = true});
    Play("run 1", "option home");
    EventTrials::RaiseLevelFor(Model());
    Schedule(run);
    Board();
}

std::string EventLife::SignInAnother(const TrialRun& run) {
    const std::string mine = StorageManager::Instance().ToJson();
    SignIn(R"({"StorageCommon": {"playerId": 2}})", run);
    FillEnergy();
    return mine;
}

void EventLife::Board() {
    GoToBoard();
    for (UIWindow* window : UIManager::Instance().ShownWindows())
        if (window->WindowName().starts_with("Merge/")) screenWindows.insert(window->WindowName());
    Dismiss();
}

std::vector<std::string> EventLife::RegisteredKeys() {
    if (const char* only = std::getenv("EVENT")) return {only};
    std::vector<std::string> keys;
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All()) keys.emplace_back(event.model->Info().key);
    return keys;
}

void EventLife::AnswerWithoutEvents() {
    ActivityManager::Instance().ParseActivityServerData({});
}

void EventLife::Dismiss() {
    constexpr int quietSeconds = 3, patience = 120, backKeyTries = 20;
    int quiet = 0;
    std::string lastClosed;
    for (int second = 0; second < patience && quiet < quietSeconds; ++second) {
        Run(1);
        quiet = WindowTurn::IsTaken() ? 0 : quiet + 1;  // another window may follow
        for (UIWindow* window : UIManager::Instance().ShownWindows()) {
            if (screenWindows.contains(window->WindowName())) continue;
            quiet = 0;
            lastClosed = window->WindowName();
            hasDismissed = true;
            if (second >= backKeyTries || !window->PressBack()) window->CloseNow();
            break;
        }
    }
    EXPECT_EQ(quiet, quietSeconds) << "windows keep opening, last " << lastClosed;
    Play("until idle 20");
}

Amounts EventLife::CountEverything() {
    constexpr int lastResource = 999;
    Amounts all = CountBelongings();
    for (int id = 1; id <= lastResource; ++id)
        if (UserData::IsResource(id)) all[id] = UserData::Instance().GetRes(id);
    return all;
}

std::vector<std::string> EventLife::ShownIcons() {
    std::vector<std::string> icons;
    for (const EventIcon* icon : ShownEventIcons()) {
        const Node* dot = icon->GetNode().Find("Root/RedPoint");
        icons.push_back(Format("{0}{1}", icon->GetNode().Name(), dot && dot->IsActiveSelf() ? " with news" : ""));
    }
    return icons;
}

// --- The event

void EventLife::Schedule(TrialRun run) {
    if (!Model().HasSchedule()) return;
    if (run.end == TrialRun().end) run.end = RunSeconds;
    EventTrials::Schedule(Model(), run);
}

void EventLife::BeginRun(TrialRun run) {
    Schedule(std::move(run));
    Join();
    FillEnergy();
    due.clear();
    owned = CountEverything();
}

void EventLife::Join() {
    ASSERT_TRUE(Model().IsRunning());
    EventTrials::Find(key).trial.join();
    Dismiss();
}

bool EventLife::Earn() {
    ResList rewards = EventTrials::Find(key).trial.earn();
    for (const ResData& reward : WhatArrives(rewards)) due[reward.id] += reward.count;
    return !rewards.empty();
}

// None comes back by itself then.
void EventLife::FillEnergy() {
    EnergyModel::Instance().SetEnergyFull();
}

// The player leaves because the energy is gone. By the time they look again it has all come back, and whatever was paid
// meanwhile comes on top.
void EventLife::StayAway(int64_t seconds) {
    EnergyModel& energy = EnergyModel::Instance();
    owned[UserData::Energy] += energy.MaxEnergy() - energy.EnergyNumber();
    energy.SetEnergy(0);
    Play(Format("clock +{0}", seconds));
}

void EventLife::OpenIcons() {
    Dismiss();
    for (Ref<EventIcon> icon : ShownEventIcons()) {
        if (!icon || !icon->GetNode().IsActive() || IsOfOther(key, *icon)) continue;
        icon->OnButtonClick();
        Dismiss();
    }
}

void EventLife::OpenWindowOfIcon() {
    Dismiss();
    for (Ref<EventIcon> icon : ShownEventIcons()) {
        if (!icon || !icon->GetNode().IsActive() || IsOfOther(key, *icon)) continue;
        icon->OnButtonClick();
        return Run(1);
    }
}

void EventLife::ExpectNothingShown() {
    Run(2.5);  // the screens look for icons and pop-ups every two seconds
    EXPECT_FALSE(Model().IsRunning());
    for (const EventIcon* icon : ShownEventIcons()) {
        const EventFace* face = Registry<EventFace>::Find(&EventFace::name, icon->GetNode().Name());
        const TimedEvent* other = face && face->event != key ? EventTrials::Find(face->event).model : nullptr;
        bool isOthers = other && (!other->HasSchedule() || other->IsRunning());
        EXPECT_TRUE(isOthers) << icon->GetNode().Name() << " is shown";
    }
    for (const EventWindowRow& window : Registry<EventWindowRow>::All())
        EXPECT_FALSE(window.event == &Model() && IsOpen(window.path)) << window.path << " is open";
}

void EventLife::ExpectEverythingPaidOnce() {
    Dismiss();
    ExpectPaid();
}

void EventLife::ExpectPaid() {
    Amounts now = CountEverything();
    for (const auto& [id, count] : due) {
        const int paid = now[id] - owned[id];
        EXPECT_EQ(paid, count) << "of the reward " << id
                               << (paid > count
                                       ? ": a claim must take it off what the record owes, and Settle must clear that"
                                       : ": Settle must return what waits, and the trial's claim collect it");
    }
}

JsonValue EventLife::WhatIsKept() const {
    JsonValue save, kept, orders;
    EXPECT_TRUE(ReadJson(StorageManager::Instance().ToJson(), save));
    auto isOfRun = [this](const std::string& text) { return text.find(Model().ActivityId) != std::string::npos; };
    for (const auto& [name, record] : save["StorageHome"]) {
        if (name == "coolTimeData" || !isOfRun(WriteJson(record))) continue;  // it forgets at midnight
        kept.Set(name, record);
        for (const auto& [run, each] : record)  // if it is a dictionary
            if (isOfRun(run)) kept.Set(name, each);
    }
    for (const auto& order : save["StorageOrder"]["orders"])
        orders.Set(order.value["id"].As<std::string>(), order.value);
    kept.Set("orders", orders);
    kept.Set("boards", save["StorageGame"]["mergeBoards"]);
    return kept;
}

void EventLife::ExpectKept(const JsonValue& before) {
    std::string changes;
    ListChanges(before, WhatIsKept(), "", changes);
    EXPECT_TRUE(changes.empty()) << changes;
}
