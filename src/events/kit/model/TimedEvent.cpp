#include "events/kit/model/TimedEvent.h"

#include <algorithm>
#include <string>
#include <utility>

#include "common/time/TimeTexts.h"
#include "events/kit/model/EndNews.h"
#include "events/kit/model/RunSheets.h"
#include "events/kit/views/EventSkins.h"
#include "events/kit/views/EventWindow.h"
#include "game/economy/RewardExchange.h"
#include "game/economy/UserData.h"
#include "liveops/groups/AdConfigHandle.h"
#include "liveops/groups/AdTables.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/assets/Assets.h"
#include "platform/core/Log.h"
#include "sdk/api/APIManager.h"
#include "ui/popups/Unasked.h"

namespace Game {

int TimedEvent::UnlockLevel() const {
    constexpr int levelsEarly = 2;
    if (!info.unlock) return 0;
    return FunctionUnlock::GetUnlockValue(*info.unlock) - (info.opensEarly ? levelsEarly : 0);
}

bool TimedEvent::IsUnlocked() const {
    if (!info.unlock) return true;
    return info.opensEarly ? FunctionUnlock::IsUnlockSoon(*info.unlock) : FunctionUnlock::IsOpen(*info.unlock);
}

int TimedEvent::PlayerGroup(int withoutSegment) const {
    const Ad::Common* segment = AdConfigHandle::Instance().GetCommon();
    return segment && info.group ? int{segment->*info.group} : withoutSegment;
}

int64_t TimedEvent::Now() {
    return APIManager::Now();
}

// --- Phases

EventPhase TimedEvent::Phase() const {
    if (!CanBePlayed() || (HasSchedule() && *step < Step::Record) || !IsOpened() || !IsUnlocked())
        return EventPhase::Closed;
    int64_t now = Now(), deadline = Deadline();
    if (now <= PreviewEnd()) return EventPhase::Preview;
    if (deadline > 0 && now >= deadline) return EventPhase::Over;
    return now < FarewellStart() ? EventPhase::Running : EventPhase::Farewell;
}

int64_t TimedEvent::PhaseTimeLeft() const {
    switch (Phase()) {
        case EventPhase::Preview: return PreviewEnd() - Now() + 1;  // its last millisecond is part of it
        case EventPhase::Running: {
            int64_t deadline = Deadline();
            return (deadline > 0 ? std::min(deadline, FarewellStart()) : FarewellStart()) - Now();
        }
        case EventPhase::Farewell: return GetActivityLeftTime();
        default: return 0;
    }
}

std::string TimedEvent::PhaseTimeText() const {
    return CommonUtils::FormatLongToTimeStr(PhaseTimeLeft());
}

bool TimedEvent::IsAvailable() const {
    EventPhase phase = Phase();
    return phase != EventPhase::Closed && phase != EventPhase::Over;
}

int64_t TimedEvent::PreviewTime() const {
    int64_t length = PreviewLength();
    return length > 0 && IsSkipActivityPreheating() ? 0 : length;
}

void TimedEvent::SetPreviewLeft(int seconds) {
    StartTime = static_cast<uint64_t>(Now() + seconds * int64_t{1000} - PreviewTime() - 1);
    InitServerDataFinish();
}

bool TimedEvent::HasTimeLeft() const {
    if (!HasRun() || IsRunOver()) return false;
    const int64_t deadline = Deadline();
    return deadline <= 0 || Now() < deadline;
}

bool TimedEvent::HasEnded() const {
    return HasRun() && !HasTimeLeft() && (ManualEnd || IsEndCertain());
}

// What begins and ends by itself goes on without a network.
bool TimedEvent::IsEndCertain() const {
    return !HasSchedule() || (ActivityManager::Instance().HasFreshSchedule() && APIManager::Instance().IsTimeCertain());
}

bool TimedEvent::HasAttended(std::string_view runId) const {
    return !runId.empty() && runId == ActivityId && runId == *attendedRun && IsUnlocked();
}

bool TimedEvent::CanDownLoadRes() const {
    return !info.unlock || FunctionUnlock::IsUnlockSoon(*info.unlock);
}

ActivityEntityBase::ResEntries TimedEvent::GetNeedResList(const std::string& activityId,
                                                          const ResEntries& allResList) const {
    if (SkinName().empty()) return ActivityEntityBase::GetNeedResList(activityId, allResList);
    const std::vector<std::string> skins = SkinsInUse();
    ResEntries needed;
    for (const std::string& file : allResList)
        if (std::ranges::any_of(skins, [&](const std::string& skin) { return EventSkins::IsFileOf(skin, file); }))
            needed.push_back(file);
    return ActivityEntityBase::GetNeedResList(activityId, needed);
}

// --- The life of a run

// What is left of another run is settled by its own sheets.
void TimedEvent::InitFromServerData(const ActivityRun& run) {
    const bool isOther = run.activityId != ActivityId;
    if (isOther) {
        if (HasAttended(ActivityId)) TellEnd();  // the next run may come before the end has been noticed
        attendedRun->clear();
        begunPhase->reset();
    }
    *step = Step::Row;
    SettleOtherRuns(run.activityId);
    ActivityEntityBase::InitFromServerData(run);
    *nextSheets = run.configJson;
    if (isOther || !EventWindows::IsOneOpen(*this)) TakeNextSheets();
    Log::Debug("InitConfig:{0}", Guid());
    IsInited = true;
}

void TimedEvent::OnScheduleRead() {
    if (*step == Step::Row) BindRun();
}

void TimedEvent::UpdateActivityState() {
    if (!watch.IsRunning()) watch = Every(Presence::Owner(), "WatchEvent", 0, 1, [this] { Watch(); });
    if (*step < Step::Record && !BindRun()) *step = Step::None;
    for (const Owed& settled : std::exchange(owed, {})) Grant(settled);
    if (*step == Step::Record) Tell();
    if (IsEndCertain()) SettleEndedRuns();
    OnScheduleChecked();
}

void TimedEvent::InitServerDataFinish() {
    if (BindRun()) Tell();
}

// Returns false if there is no run that can be played. It begins with the player's groups, so it does not begin while a
// damaged table knows none.
bool TimedEvent::BindRun() {
    if (ActivityId.empty() || sheetsRun != ActivityId) return false;
    if (!HasRecordOf(ActivityId) && !AdConfigHandle::Instance().GetCommonByUserTypeId()) return false;
    BindRecord();
    *step = std::max(*step, Step::Record);
    OnSheets();
    FollowSheets();
    // The record may have another skin now.
    if (!SkinName().empty() && !ManualEnd) UpdateActivityUsingResList(ActivityId, Download::Now);
    return true;
}

void TimedEvent::Tell() {
    *step = IsRunning() ? Step::Playing : Step::Told;
    OnScheduled();
}

void TimedEvent::Watch() {
    ShowNext();
    if (*step == Step::None) return;
    if (!nextSheets->empty() && !EventWindows::IsOneOpen(*this)) {
        TakeNextSheets();
        InitServerDataFinish();
    }
    if (HasEnded()) {
        NoticeEnd();
    } else if (IsRunning()) {
        *attendedRun = ActivityId;
        if (*step != Step::Playing) InitServerDataFinish();
    } else {
        *step = Step::Told;
    }
    const EventPhase phase = Phase();
    if (std::exchange(*begunPhase, phase) != phase) OnPhaseBegins(phase);
}

void TimedEvent::NoticeEnd() {
    if (std::exchange(*step, Step::Over) == Step::Over) return;
    SettleEndedRuns();
    TellFreshEnd();
}

void TimedEvent::SetTempEndTime(int seconds) {
    ActivityEntityBase::SetTempEndTime(seconds);
    InitServerDataFinish();
}

// The save in use is another player's now. Until the schedule has found its record there, the event has no run.
void TimedEvent::ForgetPlayer() {
    const bool bringsOwnSheets = !HasSchedule() && sheetsRun;
    ActivityId.clear();
    sheetsRun.reset();
    initedFromServer = IsInited = false;
    if (bringsOwnSheets) RequireSheets();
}

// --- Sheets

// Without new sheets, or if they are refused, the run keeps those that it has.
void TimedEvent::TakeNextSheets() {
    const RunSheets next{ActivityId, std::exchange(*nextSheets, {})};
    if (!next.text.empty() && next.KeepsRowsOf(RunSheets::Read(info.key)) && info.loadSheets(next.text)) {
        next.Write(info.key);
        sheetsRun = next.run;
    } else if (sheetsRun != next.run) {
        LoadSheetsOf(next.run);
    }
}

// The built-in sheets are for a run to which the server has sent none. They may have lost rows since it began with
// them. So what it was played with comes first then, as long as this version can use it. An event without a schedule
// has a run only once the player has begun it.
void TimedEvent::LoadSheetsOf(std::string runId) {
    RunSheets kept = RunSheets::Read(info.key);
    if (runId.empty()) runId = kept.run;
    if (kept.run != runId || (!HasSchedule() && !HasRecordOf(runId))) kept = {};
    auto load = [&](std::string_view text) {
        if (info.loadSheets(text)) sheetsRun = runId;
        return CanBePlayed();
    };
    sheetsRun.reset();
    bool isWhole = false;
    if (kept.isBuiltIn || kept.text.empty()) {
        auto shipped = info.loadSheets.builtIn ? Assets::Load<TextAsset>(info.loadSheets.builtIn) : nullptr;
        const RunSheets builtIn{runId, shipped ? shipped->text : "", true};
        isWhole = builtIn.KeepsRowsOf(kept);
        if (isWhole && load({})) return builtIn.Write(info.key);
    }
    if (!kept.text.empty() && !load(kept.text) && !isWhole) load({});
}

// A run that ended while the game was closed is no longer listed.
void TimedEvent::RequireSheets() {
    if (!sheetsRun) LoadSheetsOf({});
    if (CanBePlayed()) OnSheets();
}

// --- What is left at the end

void TimedEvent::PaySettled(const ResList& rewards, bool isPaidFor, int64_t endTime) {
    if (rewards.empty()) return;
    if (*step == Step::Row) return owed.push_back({rewards, isPaidFor, endTime});
    Grant({rewards, isPaidFor, endTime});
}

void TimedEvent::Grant(const Owed& settled) {
    const auto& [rewards, isPaidFor, endTime] = settled;
    ResList granted = rewards;
    if (isPaidFor) std::erase_if(granted, LaterUse::PutIfRefused);
    if (!granted.empty() && info.endReason.reason == Protocol::ItemChangeReason{})
        Log::Error("{0} pays after its end and needs an .endReason for that", info.key);
    UserData::Instance().AddRes(granted, info.endReason);
    EndNews::AddPrizes(info.key, isPaidFor ? rewards : WhatArrives(rewards), endTime);
}

bool TimedEvent::HasUntold() const {
    return !TellsByItself() && EndNews::HasPrizes(info.key);
}

void TimedEvent::ShowNext() {
    if (!HasUntold() && *untoldEnds == 0) return;
    if (!MayOpen(Unasked::Invitation) || ShowSettledNow()) return;
    while (*untoldEnds > 0)
        if (endWindows[endWindows.size() - (*untoldEnds)--]()) return;
}

// The queue may ask in the second before the event has noticed its end.
bool TimedEvent::ShowSettledNow() {
    if (*step != Step::None && HasEnded()) NoticeEnd();
    if (EndNews::ShowOldPrizes()) return true;
    if (!HasUntold()) return false;
    RequireSheets();  // the program may have ended since then
    ShowSettled(EndNews::TakePrizes(info.key));
    TellFreshEnd();  // comes next
    return true;
}

// Who comes back after days would see one goodbye after another. What ended without them has its turn in the pop-up
// queue, which opens only a few windows at a time.
void TimedEvent::TellFreshEnd() {
    if (!HasEnded() || !IsRunOver() || HasAttended(ActivityId)) TellEnd();
}

void TimedEvent::TellEnd() {
    *untoldEnds = endWindows.size();
}

void TimedEvent::ShowSettled(const ResList& rewards) {
    EndNews::ShowPrizes(info.key, rewards, /*isOfLastTime=*/IsRunning());
}

}
