#include "liveops/schedule/ActivityEntityBase.h"

#include <algorithm>

#include "common/time/TimeTexts.h"
#include "liveops/schedule/ActivityManager.h"
#include "platform/core/Log.h"
#include "platform/time/Durations.h"
#include "sdk/api/APIManager.h"
#include "sdk/storage/records/Home.h"

namespace Game {
namespace {

uint64_t ServerNow() {
    return APIManager::Instance().GetServerTime();
}

int64_t TimeLeftUntil(uint64_t time) {
    return std::max<int64_t>(static_cast<int64_t>(time - ServerNow()), 0);
}

}

void ActivityEntityBase::Init() {
    if (!ActivityManager::Instance().IsRegistered(this)) ActivityManager::Instance().Register(*this);
}

void ActivityEntityBase::Release() {
    if (ActivityManager::Instance().IsRegistered(this)) ActivityManager::Instance().Unregister(*this);
}

void ActivityEntityBase::InitFromServerData(const ActivityRun& run) {
    ActivityId = run.activityId;
    StartTime = run.startTime;
    EndTime = run.endTime;
    RewardEndTime = std::max(run.rewardEndTime, run.endTime);  // a run without a reward window may name no end of it
    ManualEnd = run.manualEnd;
    SubActivityType = run.activitySubType;
    initedFromServer = true;
}

// ---- Open and reward windows

bool ActivityEntityBase::IsRunOpen(const char* test, bool hasLog) const {
    const uint64_t now = ServerNow();
    const bool startTimeOk = now > StartTime, endTimeOk = now < EndTime;
    auto hasFiles = [this] { return ActivityManager::Instance().IsActivityResourcesDownloaded(ActivityId); };
    if (hasLog)
        Log::Error("{0}: resOk={1}, !ManualEnd={2}, startTimeOk={3}, endTimeOk={4}, ActivityId={5}", test, hasFiles(),
                   !ManualEnd, startTimeOk, endTimeOk, ActivityId);
    return startTimeOk && endTimeOk && !ManualEnd && hasFiles();
}

bool ActivityEntityBase::IsRunInReward() const {
    const uint64_t now = ServerNow();
    return now > EndTime && now < RewardEndTime && !ManualEnd &&
           ActivityManager::Instance().IsActivityResourcesDownloaded(ActivityId);
}

// ---- Time

int64_t ActivityEntityBase::GetActivityLeftTime() const {
    return TimeLeftUntil(EndTime);
}

int64_t ActivityEntityBase::GetActivityRewardLeftTime() const {
    return TimeLeftUntil(RewardEndTime);
}

std::string ActivityEntityBase::GetActivityLeftTimeString() const {
    return CommonUtils::FormatLongToTimeStr(GetActivityLeftTime());
}

std::string ActivityEntityBase::GetActivityRewardLeftTimeString() const {
    return CommonUtils::FormatLongToTimeStr(GetActivityRewardLeftTime());
}

int ActivityEntityBase::GetDayNum(int64_t timeStamp) const {
    if (timeStamp <= 0) timeStamp = static_cast<int64_t>(ServerNow());
    return static_cast<int>((timeStamp - static_cast<int64_t>(StartTime)) / DayMs);
}

void ActivityEntityBase::SetTempEndTime(int seconds) {
    EndTime = ServerNow() + static_cast<uint64_t>(int64_t{seconds} * 1000);
}

bool ActivityEntityBase::IsSkipActivityPreheating() const {
    return SavedHome().skipActivityPreheating;
}

// ---- Files

ActivityEntityBase::ResEntries ActivityEntityBase::GetNeedResList(const std::string&,
                                                                  const ResEntries& allResList) const {
    for (const std::string& entry : allResList) Log::Debug("ActivityManager -> 活动资源 : {0}", entry);
    return allResList;
}

void ActivityEntityBase::UpdateActivityUsingResList(const std::string& activityId, Download download) {
    ActivityManager& manager = ActivityManager::Instance();
    const ResEntries* allRes = manager.GetActivityAllMd5List(activityId);
    if (!allRes) return Log::Error("活动全部资源未初始化");
    manager.UpdateActivityUsingResList(activityId, GetNeedResList(activityId, *allRes));
    manager.CheckSingleActivityResState(activityId);
    if (download == Download::Now) manager.TryPullSingleActivityRes(activityId);
}

}
