#pragma once
// The base of every event that the server schedules. It holds one run and tells whether that run is open now.
//
//   class PigBankModel : public ActivityEntityBase, public OneActivity<PigBankModel> {
//   public:
//       std::string_view Guid() const override { return "OPS_EVENT_TYPE_PIGGY_BANK"; }
//       void InitFromServerData(const ActivityRun& run) override {
//           ActivityEntityBase::InitFromServerData(run);
//           PigBankConfig::Instance().InitConfig(run.configJson);
//           InitServerDataFinish();
//       }
//   };
//   void AddPigBank(Feature& feature) { PigBankModel::InitAuto(feature); }
//
// Nothing closes a run: its times run out. A model gets its run only after the tables have loaded, and gets it again
// when another save has replaced the one in use.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Feature.h"
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

// One row of the schedule. Times are server milliseconds.
struct ActivityRun {
    std::string activityId, activityType;
    uint64_t startTime = 0, endTime = 0, rewardEndTime = 0;
    bool manualEnd = false;
    std::string configJson, activitySubType;
};

class ActivityEntityBase : public Object {
public:
    using ResEntries = std::vector<std::string>;  // entry names; see ActivityResHotUpdate
    static constexpr std::string_view BaseTime = "00:00:00";

    // The type string under which the server schedules the event.
    virtual std::string_view Guid() const = 0;
    void Init();     // registers with the schedule, unless it is registered
    void Release();  // the reverse

    // --- The run

    std::string ActivityId, SubActivityType;
    uint64_t StartTime = 0, EndTime = 0, RewardEndTime = 0;
    bool ManualEnd = false;
    bool IsInited = false;  // for the derived model, which sets it when its own initialisation is complete

    // Stores the run. If an override throws, the error is logged and the row is tried again at the next fetch.
    virtual void InitFromServerData(const ActivityRun& run);
    virtual void InitServerDataFinish() {}  // rebuilds the model from its sheets and its saved record
    // Runs when every event has its row of an answer, before any of them updates its state.
    virtual void OnScheduleRead() {}
    bool IsInitFromServer() const { return initedFromServer; }
    // Whether the player is in that run. Only then does it go on if the schedule has dropped it since the last start.
    virtual bool HasRecordOf(std::string_view /*runId*/) const { return false; }
    std::string StorageKey() const { return "Activity_" + ActivityId; }

    // --- Open and reward windows. Both exclude their bounds, and both need the run's files on the device.

    virtual bool IsOpened(bool hasLog = false) const { return initedFromServer && IsRunOpen("IsOpened", hasLog); }
    virtual bool IsInReward() const { return initedFromServer && IsRunInReward(); }
    // These two stay the plain tests when a model adds its own condition to the two above.
    virtual bool IsActivityOpened(bool hasLog = false) const {
        return initedFromServer && IsRunOpen("IsActivityOpened", hasLog);
    }
    virtual bool IsActivityInReward() const { return initedFromServer && IsRunInReward(); }
    virtual std::string_view ActiveActivityGuid() const { return IsActivityOpened() ? Guid() : std::string_view(); }
    // Whether the player's level is high enough. A model gets its run earlier, so none of the tests above implies it.
    virtual bool IsUnlocked() const { return true; }

    // --- Time

    int64_t GetActivityLeftTime() const;  // milliseconds, never negative
    int64_t GetActivityRewardLeftTime() const;
    virtual std::string GetActivityLeftTimeString() const;
    std::string GetActivityRewardLeftTimeString() const;
    virtual std::string_view GetBaseTime() const { return BaseTime; }
    int GetDayNum(int64_t timeStamp = 0) const;  // whole days since the start; 0 stands for now
    virtual void SetTempEndTime(int seconds);    // moves the end to so many seconds from now
    virtual bool IsSkipActivityPreheating() const;

    // --- Files

    // While this is false, the schedule passes the model's row over.
    virtual bool CanDownLoadRes() const { return true; }
    virtual ResEntries GetNeedResList(const std::string& activityId, const ResEntries& allResList) const;
    enum class Download { Later, Now };
    // Chooses the run's files again. Call it with Now when the event needs another skin.
    void UpdateActivityUsingResList(const std::string& activityId, Download download);
    virtual void CheckOrDownloadOtherRes() {}

    // --- Notifications

    virtual void UpdateActivityState() {}  // after every fetch, and on every return from the board
    virtual void OnPurchased(int /*shopId*/) {}
    virtual void ExecuteActivityChange() {}
    virtual void UpdateSubActivityTime(uint64_t /*startTime*/, uint64_t /*endTime*/, uint64_t /*rewardEndTime*/,
                                       uint64_t /*duration*/, uint64_t /*totalDuration*/) {}
    virtual void LevelComplete() {}
    virtual void LevelFail() {}

protected:
    bool initedFromServer = false;

private:
    bool IsRunOpen(const char* test, bool hasLog) const;
    bool IsRunInReward() const;
};

// Gives a model its one instance, which ends with the run of the program, and its registration.
template <class Model>
class OneActivity {
public:
    static Model& Instance() { return Holder::Instance().model; }
    static void InitAuto(Feature& feature) {
        feature.OnInit([] { Instance().Init(); });
    }

private:
    struct Holder : Singleton<Holder> {
        Model model;
    };
};

}
