#pragma once
// The base of an event's model. It keeps the saved record in step with the schedule: a new run gets a fresh record,
// and a run that is over is settled first. docs/adding-an-event.md walks through a whole event.
//
//   class CandyModel : public EventModel<StorageCandy>, public OneActivity<CandyModel> {
//   public:
//       CandyModel();
//       void AddScore(int score) { if (IsRunning()) Storage().curScore += score; }
//   };
//   CandyModel::CandyModel()  // in a source, which includes sdk/storage/records/Home.h
//       : EventModel({.key = "sweet_machine", .type = "OPS_EVENT_TYPE_CANDY", .unlock = FuncUnlockType::Candy,
//                     .loadSheets = LoadSheets<CandyConfigManager>}, &StorageHome::candy) {}
//
// The record is either one member of the save that serves run after run, or a dictionary with an entry for each run.
// Its members activityId, startTime or startActivityTime, and endTime or activityEndTime are filled in if it has them,
// and so are preheatCompleteTime or preheatEndTime, the end of the preview, and preEndTime, the start of the farewell.
// A single record may name its run by activityKey ("Activity_" and the id) instead of activityId. One that has
// neither keeps its runs apart by itself: it is never cleared for a new run, and never settled.
#include <algorithm>
#include <cstdint>
#include <string>
#include <string_view>

#include "events/kit/model/EndNews.h"
#include "events/kit/model/EventSheets.h"
#include "events/kit/model/TimedEvent.h"
#include "platform/core/Clock.h"
#include "platform/time/Durations.h"
#include "sdk/storage/Record.h"
#include "sdk/storage/records/Home.h"

namespace Game {

template <class Record>
class EventModel : public TimedEvent {
public:
    // Returns the record of the current run; do not keep the reference. Reading never adds anything to the save: before
    // the first row of the schedule, an event with a dictionary gets a blank record that is not saved.
    Record& Storage() const {
        if (single) return *(SavedHome().*single);
        auto record = ActivityId.empty() || currentKey.empty() ? nullptr : (SavedHome().*byRun).Get(currentKey);
        return record ? *record : blank;
    }

    std::string RunOfRecord() const final {
        const std::string_view saved = single ? SavedRunId(Storage()) : std::string_view();
        return saved.empty() ? ActivityId : std::string(saved);
    }

    bool HasRecordOf(std::string_view runId) const final {
        if (byRun) return (SavedHome().*byRun).Get(RecordKey(runId)) != nullptr;
        return !(hasId || hasKey) || SavedRunId(Storage()) == runId;
    }

    using TimedEvent::HasEnded;
    // The same for the run of a saved record, which the schedule may not list any more.
    bool HasEnded(const Record& record) const {
        if (!ActivityId.empty() && &record == &Storage()) return HasEnded();
        return IsEndCertain() && Now() >= SavedEnd(record);
    }
    bool IsLongOver(const Record& record) const { return EndNews::IsOld(EndOf(record)); }
    bool HasEndNews() const final {
        if (single || (SavedHome().*byRun).IsEmpty()) return !IsLongOver(Storage());
        return std::ranges::any_of(SavedHome().*byRun, [this](const auto& run) { return !IsLongOver(*run.value); });
    }

    void RestartRun() final {
        ForgetSavedRuns();
        if (!ActivityId.empty()) InitServerDataFinish();
    }

protected:
    using Records = StorageDictionary<std::string, Record>;
    EventModel(EventInfo info, Sdk::Record<Record> StorageHome::*place) : TimedEvent(std::move(info)), single(place) {}
    EventModel(EventInfo info, Records StorageHome::*place) : TimedEvent(std::move(info)), byRun(place) {}

    // While this is false, a single record stays with the last run. It is asked again when the run can be played.
    virtual bool MayBeginRun() const { return true; }
    // Empties a single record for the next run. Override it to keep what that run inherits.
    virtual void ClearForNewRun(Record& record) { StorageBase::Clear(record); }
    // Runs once for each run, on its fresh record and with its sheets loaded. Choose the player's group here.
    virtual void OnRunBegins(Record& /*record*/) {}
    // Runs when the server prolongs a run that was over at `lastEnd`. Nobody could play until now, so put off what has
    // a time of its own, such as the next steps of rivals.
    virtual void OnProlonged(Record& /*record*/, int64_t /*lastEnd*/) {}
    // Gives the player so many minutes from now, but no more than is left of the run, which the server may prolong.
    // They are kept whole in joinEndTime of the record. When they are over, the event is EventPhase::Over for this
    // player and is settled.
    void StartDeadline(int64_t minutes) {
        Storage().joinEndTime = Now() + minutes * MinuteMs;
        if constexpr (requires(Record & record) { record.joinStartTime; }) Storage().joinStartTime = Now();
    }
    int64_t Deadline() const override {
        if constexpr (requires(Record & record) { record.joinEndTime; })
            return std::min(Storage().joinEndTime.Get(), FarewellStart());
        else
            return 0;
    }
    // Pays for a run that is over or has been replaced: marks what the player has earned but not collected as paid, and
    // returns that. The kit grants it in the same step. It is called again and again, and must then find nothing.
    // `record` need not be that of the current run. The server may still prolong the run, so take away only what is
    // paid for. Boards, orders and robots go in CleanUp, or in OnRunBegins of the next run.
    virtual ResList Settle(Record& /*record*/) { return {}; }
    // What was paid for never turns into energy: it waits for the event that has a use for it.
    virtual bool IsPaidFor(const Record& /*record*/) const { return false; }
    // Takes away what makes the save large. It runs a day after the end, when nobody prolongs the run any more, and
    // also more than once.
    virtual void CleanUp(Record& /*record*/) {}

    // --- Only for events with a dictionary

    // A settled record is deleted when another run takes its place, or a day after its end if none does, unless this
    // returns true.
    virtual bool IsStillNeeded(const Record& /*record*/) const { return false; }
    virtual std::string RecordKey(std::string_view runId) const { return "Activity_" + std::string(runId); }

private:
    static constexpr int64_t longestWait = 24 * 3'600'000;  // for a server that prolongs an ended run
    static constexpr bool hasId = requires(Record & record) { record.activityId; };
    static constexpr bool hasKey = requires(Record & record) { record.activityKey; };

    // Returns the run that a single record belongs to, or nothing if it is blank.
    static std::string_view SavedRunId([[maybe_unused]] const Record& record) {
        if constexpr (hasId) {
            return record.activityId.Get();
        } else if constexpr (hasKey) {
            constexpr std::string_view prefix = "Activity_";
            std::string_view key = record.activityKey.Get();
            return key.starts_with(prefix) ? key.substr(prefix.size()) : key;
        } else {
            return {};
        }
    }

    // Returns 0 if the record does not keep its end.
    static int64_t SavedEnd([[maybe_unused]] const Record& record) {
        if constexpr (requires { record.activityEndTime; })
            return static_cast<int64_t>(record.activityEndTime.Get());
        else if constexpr (requires { record.endTime; })
            return static_cast<int64_t>(record.endTime.Get());
        else
            return 0;
    }
    // The same, or what the schedule has said. An end that nobody knows is news.
    int64_t EndOf(const Record& record) const {
        if (const int64_t saved = SavedEnd(record); saved > 0) return saved;
        return single && !ActivityId.empty() ? static_cast<int64_t>(EndTime) : Now();
    }

    // Settling takes their orders away. The rewards are dropped.
    void ForgetSavedRuns() {
        RequireSheets();
        if (single) {
            if (!SavedRunId(Storage()).empty()) Settle(Storage());
            return StorageBase::Clear(Storage());
        }
        for (const auto& [key, record] : (SavedHome().*byRun).Copy())
            if (record) Settle(*record);
        (SavedHome().*byRun).Clear();
    }

    void CopyRunInto([[maybe_unused]] Record& record) const {
        if constexpr (hasId) record.activityId = ActivityId;
        if constexpr (hasKey) record.activityKey = StorageKey();
        if constexpr (requires { record.startActivityTime; })
            record.startActivityTime = StartTime;
        else if constexpr (requires { record.startTime; })
            record.startTime = StartTime;
        // A row may end a run days ago that was on until now.
        [[maybe_unused]] const auto end = std::max(EndTime, static_cast<uint64_t>(std::min(SavedEnd(record), Now())));
        if constexpr (requires { record.activityEndTime; })
            record.activityEndTime = end;
        else if constexpr (requires { record.endTime; })
            record.endTime = end;
        if constexpr (requires { record.preheatCompleteTime; })
            record.preheatCompleteTime = PreviewEnd();
        else if constexpr (requires { record.preheatEndTime; })
            record.preheatEndTime = PreviewEnd();
        if constexpr (requires { record.preEndTime; }) record.preEndTime = FarewellStart();
        if constexpr (requires { record.isShowEnd; })
            if (HasTimeLeft()) record.isShowEnd = false;  // the run has been prolonged
    }

    void BindRecord() final {
        bool isNew = false;
        if (byRun) {
            currentKey = RecordKey(ActivityId);
            isNew = !(SavedHome().*byRun).Get(currentKey);
            (SavedHome().*byRun).GetOrAdd(currentKey);
        } else if constexpr (hasId || hasKey) {
            isNew = SavedRunId(Storage()) != ActivityId;
            if (isNew && !MayBeginRun()) return;
            if (isNew) ClearForNewRun(Storage());
        }
        const int64_t lastEnd = isNew ? 0 : SavedEnd(Storage());
        CopyRunInto(Storage());
        if (lastEnd > 0 && Now() >= lastEnd && HasTimeLeft()) OnProlonged(Storage(), lastEnd);
        if (isNew) OnRunBegins(Storage());
    }

    // So much time has really passed since the end. The server's clock may be days ahead for an hour.
    static bool IsPast(const Record& record, int64_t wait) {
        return std::min(Now(), Platform::Clock::DeviceMs()) >= SavedEnd(record) + wait;
    }

    // No run in the save can go on. An older one must not touch the boards and orders of one that can. The record of a
    // run that was prolonged while the game was closed still has the old end.
    template <class Test>
    bool AreAllPast(std::string_view runKey, Test isOver) const {
        auto isPast = [](const Record& record) { return SavedEnd(record) > 0 && IsPast(record, longestWait); };
        if (single) return isPast(Storage());
        return std::ranges::all_of(SavedHome().*byRun, [&](const auto& run) {
            return !run.value || (isPast(*run.value) && isOver(*run.value, run.key == runKey));
        });
    }

    // Settles the records for which `isOver(record, isOfThatRun)` holds.
    template <class Test>
    void SettleWhere(std::string_view runId, Test isOver) {
        const std::string runKey = runId.empty() ? "" : RecordKey(runId);
        const bool areAllPast = AreAllPast(runKey, isOver);
        if (areAllPast) attendedRun->clear();  // its own windows have not come to tell it
        auto settle = [&](Record& record, bool isOfThatRun) {
            if (!isOver(record, isOfThatRun)) return false;
            RequireSheets();
            if (!CanBePlayed()) return false;  // without sheets nobody knows what is owed, so that waits
            const ResList owed = Settle(record);
            PaySettled(owed, IsPaidFor(record), EndOf(record));
            if (areAllPast) CleanUp(record);
            return true;
        };
        if (byRun) {
            Records& records = SavedHome().*byRun;
            if (records.IsEmpty()) return;
            for (const auto& [key, record] : records.Copy()) {
                if (!record || !settle(*record, key == runKey) || key == runKey) continue;
                if (IsPast(*record, runKey.empty() ? longestWait : 0) && !IsStillNeeded(*record)) records.Remove(key);
            }
        } else if (std::string_view savedRun = SavedRunId(Storage()); !savedRun.empty()) {
            settle(Storage(), savedRun == runId);
        }
    }

    void SettleOtherRuns(std::string_view runId) final {
        SettleWhere(runId, [](const Record&, bool isOfThatRun) { return !isOfThatRun; });
    }

    // A run that is only missing from the server's answer is not over: its own end decides.
    void SettleEndedRuns() final {
        SettleWhere(ActivityId, [this](const Record& record, bool isCurrent) {
            if (isCurrent) return HasEnded();
            return !ActivityId.empty() || (SavedEnd(record) > 0 && Now() >= SavedEnd(record));
        });
    }

    Sdk::Record<Record> StorageHome::*single = nullptr;
    Records StorageHome::*byRun = nullptr;
    std::string currentKey;
    mutable Record blank;
};

}
