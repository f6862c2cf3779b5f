#pragma once
// Fetches the server's schedule of events and hands each changed row to the model of its type, one run for each type.
// It asks while the game loads, and again every three minutes; sooner after an outage, if the events wait for an answer
// that was lost, or if an answer has closed a run that was on.
// One model's error never reaches another model.
#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "framework/Manager.h"
#include "liveops/schedule/ActivityEntityBase.h"
#include "liveops/schedule/ActivityResHotUpdate.h"

namespace Protocol {
class ResActivity;
class SGetResActivities;
}

namespace Game {

class ActivityManager : public Manager<ActivityManager>, public ActivityResHotUpdate {
public:
    static constexpr int SeverActivityDataFetchCD = 180;  // seconds

    // --- The registry

    bool IsRegistered(const ActivityEntityBase* model) const;
    void Register(ActivityEntityBase& model);
    void Unregister(const ActivityEntityBase& model);
    ActivityEntityBase* Find(std::string_view type) const;  // null if no model has that type
    std::vector<ActivityEntityBase*> Models() const;        // in the order of their registration

    // --- The schedule

    CallbackList<> scheduleRead;  // every event knows its run

    // Asks the server, unless it was asked less than three minutes ago; then the models only update their state.
    void RequestActivityInfosFromServer();
    void FetchNow();  // asks the server whenever it was asked last
    bool IsFetching() const { return openRequests > 0; }
    void ParseActivityServerData(const Protocol::SGetResActivities& data);
    void UpdateActivityState();
    // An answer has closed a run that was on, which goes on until the next one agrees.
    bool IsInDoubt() const { return !doubted.empty(); }
    // Whether a row of that run has been handed to a model since the game started.
    bool HasApplied(std::string_view activityId) const { return activityCheckDatas.contains(activityId); }

    // Models read tables and the save, so an answer that arrives before those have loaded, or while nobody has logged
    // in, waits for Resume. After Suspend, every row counts as new.
    void Suspend();
    void Resume();
    void OnPlayerChanged();

    // Where the device keeps the rows of the player's runs, in case the server lists them no more.
    static std::string RowsPath();

    // The last answer as JSON, as it is kept in the preferences. The game writes it but starts without it.
    static std::string ActivityCacheData();
    static void SetActivityCacheData(const std::string& json);
    void LoadFromCache();

    // --- Questions and notifications for all events

    bool IsOpenedRacingActivity() const;  // the coin race, the balloon race or the mole race
    // One has been read since the player came, so every event knows its run, and the server has not had time to prolong
    // one since: the game neither comes from a long time in the background, nor has it asked for a new one in vain.
    // Before that, no event may decide, pay or remove anything for a run.
    bool HasFreshSchedule() const { return initedData && !isOutdated; }
    void OnPurchased(int shopId);

    // Checks conditions on the level and on the age of the installation; OpenType lists the kinds. With a `logStr`, a
    // failed check logs that text and its reasons.
    enum OpenType { MinLevel = 1, MinInstallSeconds = 3, MaxInstallSeconds = 4, MaxLevel = 5 };
    static bool CheckOpenType(std::span<const int> openType, std::span<const int> openTypeParam,
                              const char* logStr = nullptr);
    static bool CheckOpenType(std::string_view openType, std::string_view openTypeParam, const char* logStr = "");
    // Returns whether `cdTime` seconds after `timeout`, which is in Unix seconds, is still to come.
    static bool IsLocalConfigValid(std::string_view timeout, int64_t cdTime);

    void InitImmediately() override;
    void OnPause(bool paused) override;

private:
    // The values of a row that were last handed to a model.
    struct ActivityCheckData {
        std::string ActivityId;
        uint64_t StartTime = 0, EndTime = 0, RewardEndTime = 0;
        bool ManualEnd = false;

        bool operator==(const ActivityCheckData&) const = default;
    };

    const Object* DownloadOwner() const override { return this; }
    void PullOtherRes() override;

    void UpdateActivity();
    void NoteSilence();
    bool IsFetchDue() const;
    bool IsMissingSchedule() const { return !isSuspended && !HasFreshSchedule(); }
    void OnSchedule(const Protocol::SGetResActivities& response);
    void ApplyMemoryCopy();  // the last answer once more, however old it is
    using Row = Protocol::ResActivity;
    using Doubts = std::map<std::string, int64_t>;  // by run id, when the game sent the question whose answer closes it
    enum class Belief : uint8_t { AtOnce, OnceConfirmed };
    void Apply(Protocol::SGetResActivities answer, Belief belief);
    const Row* ChooseRun(const ActivityEntityBase& model, const Row* own, Protocol::SGetResActivities& answer,
                         Doubts* doubts) const;
    bool IsPlayed(const Row& run, const ActivityEntityBase& model) const;
    bool IsConfirmed(const std::string& run, Doubts& doubts) const;
    void SetDoubts(Doubts doubts);
    static Protocol::SGetResActivities KnownRows();
    void ApplyRow(const Protocol::ResActivity& row, ActivityEntityBase& model);
    template <class Call>
    void ForEachModel(Call call);

    std::vector<Ref<ActivityEntityBase>> modules;
    std::map<std::string, ActivityCheckData, std::less<>> activityCheckDatas;  // by run id
    Doubts doubted;
    std::string lastAnswer;
    uint64_t listedFor = 0;     // the player who got that answer; another one may have other runs
    int64_t fetchedAt = -1000;  // real seconds; negative before the first request
    int64_t lookedAt = 0;       // Clock::MsSinceBoot; a few seconds ago while the game runs
    int openRequests = 0;
    int missedAnswers = 0;  // which the events have waited for in vain
    bool initedData = false, isSuspended = true, isOutdated = false;
};

}

extern template class Framework::Manager<Game::ActivityManager>;
