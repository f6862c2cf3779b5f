#pragma once
// What windows, icons and tests know of any event: its name, whether it runs, how long. It also fixes the order in
// which a row of the schedule reaches an event. Models derive from EventModel<Record>, which adds the saved record.
#include <optional>
#include <string>
#include <string_view>

#include "events/core/schedule/ActivityEntityBase.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ResData.h"
#include "platform/time/Timers.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Game {

struct EventInfo {
    std::string_view key;                       // begins its text keys; scripts call the event by it
    std::string_view type;                      // under which the server schedules it
    std::optional<FuncUnlockType> unlock;       // without one, the event is there at every level
    void (*loadSheets)(std::string_view json);  // LoadSheets<TheConfigManager>
    ItemChangeReasonArgs endReason = {};        // for what is paid after the end
};

class TimedEvent : public ActivityEntityBase {
public:
    const EventInfo& Info() const { return info; }

    bool IsUnlocked() const final;
    // The run is open, its files are here and the player's level is high enough. Every rule begins with this test.
    bool IsRunning() const { return IsOpened() && IsUnlocked(); }
    // Its icons show and its windows stay prepared. Override it for something that outlasts the run.
    virtual bool IsAvailable() const { return IsRunning(); }
    // The run's time is up, or the server has ended it. A run that has not begun has not ended.
    bool HasEnded() const;

    // Loads the built-in sheets, unless a row of the schedule has brought some.
    void RequireSheets();

    // --- Called by the schedule

    std::string_view Guid() const final { return info.type; }
    void InitFromServerData(const ActivityRun& run) final;
    void InitServerDataFinish() final;
    void SetTempEndTime(int seconds) final;
    void UpdateActivityState() final;
    bool CanDownLoadRes() const override;  // from two levels below the unlock level

    // Forgets the player's progress in the current run, for the debug options.
    virtual void RestartRun() = 0;

protected:
    explicit TimedEvent(EventInfo info) : info(std::move(info)) {}

    // Runs when the sheets and the record are in place: after each changed row of the schedule, and after another save
    // has replaced the one in use. Rebuild here whatever the model derives from them.
    virtual void OnScheduled() {}
    // Runs at each look at the schedule, also when the event has no run.
    virtual void OnScheduleChecked() {}
    // Shows what Settle has paid, once the screen is free. Override it to show the event's own end window.
    virtual void ShowSettled(const ResList& rewards);
    // Shows it without waiting, for an event's turn in the pop-up queue. Returns false if there is nothing to show.
    bool ShowSettledNow();

private:
    template <class Record>
    friend class EventModel;

    virtual void BindRecord() = 0;
    virtual void SettleOtherRuns(std::string_view runId) = 0;
    virtual void SettleEndedRuns() = 0;

    static bool IsPast(int64_t serverTime);
    void PaySettled(const ResList& rewards);
    void TryShowSettled();

    const EventInfo info;
    bool hasSheets = false;
    ResList unseen;  // is paid, but has not been shown yet
    TimerHandle waitingToShow;
};

}
