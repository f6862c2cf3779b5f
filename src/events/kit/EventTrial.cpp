#include "events/kit/EventTrial.h"

#include "common/events/EventEnum.h"
#include "framework/DebugEntries.h"
#include "framework/Registry.h"
#include "game/economy/ExperenceModel.h"
#include "liveops/schedule/ActivityManager.h"
#include "protocol/activity.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"
#include "tutorial/Lessons.h"

namespace Game::EventTrials {

const RegisteredEvent& Find(std::string_view key) {
    for (const RegisteredEvent& event : Registry<RegisteredEvent>::All())
        if (event.model->Info().key == key) return event;
    throw ScriptFailure(Format("no event has the key {0}; program/Features.cpp must list its Add function", key));
}

void Schedule(TimedEvent& event, const TrialRun& run) {
    Protocol::SGetResActivities schedule;
    AddRow(schedule, event, run);
    ActivityManager::Instance().ParseActivityServerData(schedule);
}

void AddRow(Protocol::SGetResActivities& schedule, TimedEvent& event, const TrialRun& run) {
    event.RequireSheets();
    int64_t start = run.hasPreview ? run.start : run.start - event.PreviewTime() / 1000;
    auto fromNow = [](int64_t seconds) {
        return static_cast<uint64_t>(static_cast<int64_t>(APIManager::Instance().GetServerTime()) + seconds * 1000);
    };
    Protocol::ResActivity& row = *schedule.add_activities();
    row.set_activity_id(std::string(event.Info().key) + "-" + run.id);
    row.set_activity_type(std::string(event.Guid()));
    row.set_start_time(fromNow(start));
    row.set_end_time(fromNow(run.end));
    row.set_reward_end_time(fromNow(run.end));
    row.set_manual_end(run.isEndedByHand);
    row.set_config(run.config);
    for (const std::string& file : run.files) row.add_resource_path(file);
}

void RaiseLevelFor(const TimedEvent& event) {
    constexpr int levelOfAllEvents = 20;  // for events whose level stands in their own sheet
    int level = event.Info().unlock ? event.UnlockLevel() : levelOfAllEvents;
    if (ExperenceModel::Instance().GetLevel() >= level) return;
    SavedHome().level = level;
    ExperenceModel::Instance().levelRaised.Raise(level);
    EventEnum::UserDataUpdate.Post(0);
}

void StartAndJoin(TimedEvent& event) {
    RaiseLevelFor(event);
    if (!event.IsActivityOpened()) event.HasSchedule() ? Schedule(event, {}) : event.RestartRun();
    if (!event.CanBePlayed()) throw ScriptFailure(std::string(event.Info().key) + " has no sheets");
    if (event.Phase() == EventPhase::Preview) event.SetPreviewLeft(0);
    Find(event.Info().key).trial.join();
}

void ForgetGuideSteps(const std::vector<int>& steps) {
    for (int step : steps) Lessons::Forget(step);
}

}
