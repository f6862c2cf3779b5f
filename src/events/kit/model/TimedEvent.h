#pragma once
// What windows, icons and tests know of any event: its name, the phase it is in, how long that lasts. It also fixes the
// order in which a row of the schedule reaches an event. Models derive from EventModel<Record>, which adds the record.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "events/kit/model/SheetsLoader.h"
#include "framework/Presence.h"
#include "game/economy/FunctionUnlock.h"
#include "game/economy/ResData.h"
#include "liveops/schedule/ActivityEntityBase.h"
#include "platform/time/Timers.h"
#include "services/analytics/ItemChangeReasonArgs.h"

namespace Platform {
template <class T>
class Field;
}

namespace Game {

namespace Ad {
struct Common;
}

inline constexpr std::string_view NoSchedule = "NoSchedule";  // the event begins and ends by itself

struct EventInfo {
    std::string_view key;                               // begins its text keys; scripts call the event by it
    std::string_view type;                              // under which the server schedules it, or NoSchedule
    std::optional<FunctionUnlock::Key> unlock;          // without one, the event is there at every level
    SheetsLoader loadSheets;                            // LoadSheets<TheConfigManager>
    ItemChangeReasonArgs endReason = {};                // for what is paid after the end
    Platform::Field<int> Ad::Common::*group = nullptr;  // the column with the player's group; needs AdTables.h
    bool opensEarly = false;                            // two levels before its unlock level
};

// Where the player stands in a run. Things count only while it is running.
enum class EventPhase : uint8_t {
    Closed,    // no run is open, its files are not here yet, or the player's level is too low
    Preview,   // it is announced and counts down to its start
    Running,   // most events have only this phase
    Farewell,  // the last hours, to look at the result or to spend what is left
    Over,      // the player's own deadline has passed, while others still play
};

class TimedEvent : public ActivityEntityBase {
public:
    const EventInfo& Info() const { return info; }
    // The group of the player's segment, which chooses rows of the sheets. It may change while a run lasts, so most
    // events note it in OnRunBegins.
    int PlayerGroup(int withoutSegment = 1) const;

    bool HasSchedule() const { return info.type != NoSchedule; }
    int UnlockLevel() const;  // 0 for an event that is there at every level
    bool IsUnlocked() const final;
    EventPhase Phase() const;
    // Every rule begins with this test: the run is open, its files are here, the player's level is high enough, and it
    // is neither in its preview nor in its farewell.
    bool IsRunning() const { return Phase() == EventPhase::Running; }
    // Its icons show and its windows stay prepared. Override it for something that outlasts the run.
    virtual bool IsAvailable() const;
    // The preview is over, and perhaps the whole run. Tokens that were promised in it may come later.
    bool IsPastPreview() const { return IsInitFromServer() && IsUnlocked() && Now() > PreviewEnd(); }
    // What icons and windows count down: the time to the next phase in milliseconds. It is 0 only when there is none.
    int64_t PhaseTimeLeft() const;
    std::string PhaseTimeText() const;
    // What the player gets now is for this run, also before it begins and while its files are on the way.
    bool HasTimeLeft() const;
    // The run is over, or the player's own deadline, and nobody doubts it: the event may say goodbye and take away.
    // Without a network, or while the device's clock is in doubt, a run without time left has not ended, since the
    // server may prolong it.
    bool HasEnded() const;

    // Names the run that the saved record belongs to. The schedule may not list it any more.
    virtual std::string RunOfRecord() const { return ActivityId; }
    bool CanBePlayed() const { return sheetsRun.has_value(); }  // false if not even the built-in sheets are sound
    // Loads the sheets of the last run, or the built-in ones, unless a row of the schedule has brought some.
    void RequireSheets();
    void ForgetPlayer();  // another save has taken the place of this one; the schedule brings the run again
    // Shows what Settle has paid without waiting, for an event's turn in the pop-up queue. Returns false if there is
    // nothing to show.
    bool ShowSettledNow();
    virtual bool HasEndNews() const { return true; }  // for the windows below; see EndNews.h
    // What has been paid and not shown yet is left to a window of the event's own.
    virtual bool TellsByItself() const { return false; }
    // The event's own windows about the end of a run, in their order. Each opens if the player has not seen it yet.
    // EventSetup::EndPopUp adds them.
    std::vector<Query<bool>> endWindows;

    // The look of the run, for an event with several; see EventSkins.h.
    virtual std::string SkinName() const { return {}; }

    // --- Called by the schedule

    std::string_view Guid() const final { return info.type; }
    void InitFromServerData(const ActivityRun& run) final;
    void OnScheduleRead() final;
    void InitServerDataFinish() final;
    void SetTempEndTime(int seconds) final;
    void UpdateActivityState() final;
    // All files, or those of the skins in use.
    ResEntries GetNeedResList(const std::string& activityId, const ResEntries& allResList) const final;
    bool CanDownLoadRes() const override;  // from two levels below the unlock level

    // --- For debug options and tests

    virtual void RestartRun() = 0;     // forgets the player's progress, also that of past runs
    void SetPreviewLeft(int seconds);  // moves the start of the run so that its preview ends then
    int64_t PreviewTime() const;       // milliseconds; 0 if the player skips previews

protected:
    explicit TimedEvent(EventInfo info) : info(std::move(info)) {}

    // Add the skins of past runs that still have something to show.
    virtual std::vector<std::string> SkinsInUse() const { return {SkinName()}; }
    // Opens the event's own windows about the end as soon as the screen is free. The kit calls it when the run is over.
    void TellEnd();
    // Grants what is owed for something that has ended, and shows it as soon as the screen is free. Settle does not
    // need it: the kit does that with its answer.
    void PaySettled(const ResList& rewards, bool isPaidFor, int64_t endTime = Now());

    static int64_t Now();  // in server milliseconds
    // HasEnded() asks this, and so does an event with ends of its own, such as that of a week: the schedule has been
    // read since the player came, so nobody has prolonged the run, and the clock is not in doubt.
    bool IsEndCertain() const;
    // This player was in the game while that run was on, and no other has taken its place. The event's own windows then
    // tell and pay what was decided in it, also after its end. Settle pays what is older.
    bool HasAttended(std::string_view runId) const;

    // --- The phases of a run. Look the lengths up in the sheets, in milliseconds.

    virtual int64_t PreviewLength() const { return 0; }
    virtual int64_t FarewellLength() const { return 0; }
    int64_t PreviewEnd() const { return static_cast<int64_t>(StartTime) + PreviewTime(); }
    int64_t FarewellStart() const { return static_cast<int64_t>(EndTime) - FarewellLength(); }
    virtual int64_t Deadline() const { return 0; }  // the player's own end in server time; 0 if they have none

    // --- Hooks, in their order

    // Runs whenever sheets and record are in place, also before Settle after a restart at which the schedule does not
    // list the run any more. Rebuild here whatever the model derives from them, and change nothing else.
    virtual void OnSheets() {}
    // Runs after OnSheets when the run has its record. Bring in line what that has copied from older sheets (targets,
    // prizes, prices), except for what has been taken. With the same sheets it changes nothing.
    virtual void FollowSheets() {}
    // Runs after each changed row of the schedule and after each login, when every event knows its run, and again when
    // the run can be played: its files may come after its row. Pay here what new sheets complete (WhenScreenIsFree).
    virtual void OnScheduled() {}
    // Runs within a second when the run enters a phase, also the one in which the game finds it.
    virtual void OnPhaseBegins(EventPhase /*phase*/) {}
    // Runs at each look at the schedule, also when the event has no run.
    virtual void OnScheduleChecked() {}
    // Shows what Settle has paid, once the screen is free. Override it to show the event's own end window.
    virtual void ShowSettled(const ResList& rewards);

private:
    template <class Record>
    friend class EventModel;

    // The life of a run. The schedule takes all events from one step to the next together, so that each may ask the
    // others: first all get their rows, then their records, then they are told. From there on the clock goes on.
    enum class Step : uint8_t {
        None,     // the schedule has not named a run since the player came
        Row,      // times and sheets are those of the run, but the record may still be that of the last one
        Record,   // the record is that of the run, and follows its sheets
        Told,     // OnScheduled has run
        Playing,  // it has run again since the run can be played
        Over,     // the run has ended for this player, and what was left is paid
    };

    struct Owed {
        ResList rewards;
        bool isPaidFor;
        int64_t endTime;
    };

    virtual void BindRecord() = 0;
    virtual void SettleOtherRuns(std::string_view runId) = 0;
    virtual void SettleEndedRuns() = 0;

    bool HasRun() const { return IsInitFromServer() || !HasSchedule(); }
    bool IsRunOver() const { return HasSchedule() && (ManualEnd || GetActivityLeftTime() == 0); }
    bool BindRun();
    void Tell();
    void Watch();
    void NoticeEnd();

    void TakeNextSheets();
    void LoadSheetsOf(std::string runId);

    void Grant(const Owed& settled);
    bool HasUntold() const;
    void TellFreshEnd();
    void ShowNext();  // if the screen is free

    const EventInfo info;
    OfPlayer<Step> step;
    TimerHandle watch;
    OfPlayer<std::optional<EventPhase>> begunPhase;  // of this run
    OfPlayer<std::string> attendedRun;
    std::optional<std::string> sheetsRun;  // to which the sheets in use belong; none if they cannot be played
    OfPlayer<std::string> nextSheets;      // of the run; they wait until none of its windows is open
    std::vector<Owed> owed;                // until each event knows its run, since it may count there
    OfPlayer<size_t> untoldEnds;           // so many of the last endWindows have not had their turn yet
};

}
