#include "liveops/schedule/ActivityManager.h"

#include <algorithm>
#include <chrono>
#include <tuple>
#include <utility>

#include "liveops/entries/ActivityDynamicEntryManager.h"
#include "liveops/schedule/ScheduleJson.h"
#include "platform/core/Clock.h"
#include "platform/core/Guard.h"
#include "platform/core/Number.h"
#include "platform/data/BackgroundFiles.h"
#include "platform/data/Files.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"
#include "protocol/Names.h"
#include "protocol/activity.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/asset/AssetConfigController.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/RijndaelManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"

namespace Game {
namespace {

constexpr std::string_view ACTIVITY_DATA_CACHE = "ACTIVITY_DATA_CACHE";
constexpr double FetchCheckSeconds = 5;
constexpr int FirstPatience = 5;  // seconds until the game asks again for an answer that it needs

uint64_t PlayerId() {
    return SavedCommon().playerId;
}

// Writes to the debug log how long each step of a fetch has taken.
class FetchStopWatch {
public:
    void Lap(std::string_view step) {
        const auto now = std::chrono::steady_clock::now();
        const std::chrono::duration<double, std::milli> taken = now - std::exchange(lapStart, now);
        Log::Debug("the schedule of events: {0} took {1:F1} ms", step, taken.count());
    }

private:
    std::chrono::steady_clock::time_point lapStart = std::chrono::steady_clock::now();
};

// The open run comes first, then the one in its reward window, then the next to come, then the latest that is over. Of
// two that are open, the player goes on with the one they are in. The next to come takes over from an ended one only an
// hour before it begins, which is enough for its files: until then, the server may prolong the ended one.
std::tuple<int, uint64_t, bool> RankOfRun(const Protocol::ResActivity& run, uint64_t now,
                                          const std::string& currentId) {
    constexpr uint64_t hourMs = 3'600'000;
    const bool isOther = run.activity_id() != currentId;
    if (now <= run.start_time() && !run.manual_end())
        return {run.start_time() - now <= hourMs ? 2 : 4, run.start_time(), isOther};
    if (now < run.end_time() && !run.manual_end()) return {0, 0, isOther};
    if (now < run.reward_end_time() && !run.manual_end()) return {1, 0, isOther};
    return {3, ~run.end_time(), isOther};
}

// While a clock is in doubt, the run may be on by the other one.
bool IsOn(const Protocol::ResActivity& run) {
    const APIManager& server = APIManager::Instance();
    const auto isOnAt = [&run](uint64_t time) { return run.start_time() < time && time < run.end_time(); };
    return !run.manual_end() && (isOnAt(server.GetServerTime()) ||
                                 (server.IsClockInDoubt() && isOnAt(static_cast<uint64_t>(Clock::DeviceMs()))));
}

// By the server's clock alone. Without an answer or a network, the end may have been moved.
bool IsOver(const Protocol::ResActivity& run) {
    const APIManager& server = APIManager::Instance();
    return run.manual_end() || (server.IsTimeCertain() && server.GetServerTime() >= run.end_time());
}

// Returns the reason why a condition fails, or null.
const char* FailedCondition(int kind, int parameter) {
    const int level = std::max<int>(SavedHome().level, 1);
    // The difference is unsigned: a device clock behind the installation counts as a very long time.
    const uint64_t now = static_cast<uint64_t>(Clock::DeviceMs()), installedAt = SavedCommon().installedAt;
    const auto age = installedAt ? static_cast<int64_t>((now - installedAt) / 1000) : 0;  // 0: never online yet
    switch (kind) {
        case ActivityManager::MinLevel: return level >= parameter ? nullptr : "不满足开启条件: 未满足最大关卡";
        case ActivityManager::MinInstallSeconds:
            return age >= parameter ? nullptr : "不满足开启条件: 不满足最大注册时间";
        case ActivityManager::MaxInstallSeconds:
            return age <= parameter ? nullptr : "不满足开启条件: 不满足最小注册时间";
        case ActivityManager::MaxLevel: return level <= parameter ? nullptr : "不满足开启条件: 小于某一关卡";
        default: return nullptr;
    }
}

}

void ActivityManager::InitImmediately() {
    Every(
        this, "UpdateActivity", 0, FetchCheckSeconds, [this] { UpdateActivity(); }, ClockKind::Real);
    EventManager::Subscribe<ServerSilentEvent>({this, [this](const ServerSilentEvent&) { NoteSilence(); }});
}

// An outage is what runs are prolonged for.
void ActivityManager::NoteSilence() {
    isOutdated = true;
    if (IsMissingSchedule()) missedAnswers = APIManager::Instance().HasNetwork() ? missedAnswers + 1 : 1;
}

// While the game lay in the background or the device slept, it has not asked. So a run whose end has passed may have
// been prolonged.
void ActivityManager::OnPause(bool paused) {
    if (paused || !initedData || Clock::MsSinceBoot() - lookedAt < SeverActivityDataFetchCD * int64_t{1000}) return;
    isOutdated = true;
    FetchNow();
}

// ---- The registry

bool ActivityManager::IsRegistered(const ActivityEntityBase* model) const {
    return model && Find(model->Guid());
}

void ActivityManager::Register(ActivityEntityBase& model) {
    if (IsRegistered(&model)) return Log::Error("register {0} to config hub repeated.", model.Guid());
    modules.push_back(&model);
}

void ActivityManager::Unregister(const ActivityEntityBase& model) {
    if (!std::erase_if(modules, [&](const auto& known) { return known && known->Guid() == model.Guid(); }))
        Log::Error("unregister {0} from config hub cannot be found.", model.Guid());
}

ActivityEntityBase* ActivityManager::Find(std::string_view type) const {
    for (const Ref<ActivityEntityBase>& model : modules)
        if (model && model->Guid() == type) return model.Get();
    return nullptr;
}

std::vector<ActivityEntityBase*> ActivityManager::Models() const {
    std::vector<ActivityEntityBase*> models;
    for (const Ref<ActivityEntityBase>& model : modules)
        if (model) models.push_back(model.Get());
    return models;
}

template <class Call>
void ActivityManager::ForEachModel(Call call) {
    for (const Ref<ActivityEntityBase>& model : std::vector(modules))
        if (model) Guarded("an event", [&] { call(*model); });
}

// ---- Fetching

// After some seconds without an answer, players go on with the runs that they are in, as if it listed none.
void ActivityManager::UpdateActivity() {
    lookedAt = Clock::MsSinceBoot();
    const bool isSilent = missedAnswers > 0 || Clock::RealTime() - fetchedAt >= FirstPatience;
    if (!initedData && !isSuspended && isSilent && !KnownRows().activities().empty()) {
        isOutdated = true;
        Apply({}, Belief::AtOnce);
        activityCheckDatas.clear();  // the first answer may bring other sheets
    }
    if (fetchedAt >= 0 && IsFetchDue()) RequestActivityInfosFromServer();
}

// The events wait for the first answer after a start or a long time in the background. If it was lost, the game asks
// again soon, and then after twice as long each time. Without a network it waits for one.
bool ActivityManager::IsFetchDue() const {
    constexpr int mostDoublings = 6;  // beyond three minutes
    int patience = SeverActivityDataFetchCD;
    if (IsMissingSchedule() && !IsFetching() && missedAnswers > 0) {
        if (!APIManager::Instance().HasNetwork()) return false;
        patience = std::min(patience, FirstPatience << std::min(missedAnswers - 1, mostDoublings));
    }
    return Clock::RealTime() - static_cast<double>(fetchedAt) >= patience;
}

void ActivityManager::RequestActivityInfosFromServer() {
    const bool hasMemoryCopy = !IsFetchDue() && !lastAnswer.empty();
    Log::Debug("本地缓存活动配置是否可用 ? {0}", hasMemoryCopy);
    if (!hasMemoryCopy) return FetchNow();

    Log::Debug("使用已缓存活动配置：{0}", lastAnswer);
    if (!initedData) return ApplyMemoryCopy();
    Log::Debug("活动: 未拉取服务器数据,本地也初始化过了,放弃初始化");
    FetchStopWatch stopWatch;
    UpdateActivityState();
    stopWatch.Lap("updating the models");
}

void ActivityManager::FetchNow() {
    Log::Debug("开始请求服务器活动配置");
    fetchedAt = static_cast<int64_t>(Clock::RealTime());
    const std::string& versionCode = AssetConfigController::Instance().VersionCode;
    const auto version = ParseNumber<uint64_t>(versionCode);
    if (!version) return Log::Error("the version code {0} is no number, so events cannot be fetched", versionCode);

    Protocol::CGetResActivities request;
    request.set_platform(Protocol::PLATFORM_GOOGLE);
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wdeprecated-declarations"  // The server still reads it.
    request.set_version(*version);
#pragma GCC diagnostic pop
    auto onError = [this](Protocol::ErrorCode error, const std::string& message,
                          const Protocol::SGetResActivities* response) {
        --openRequests;
        NoteSilence();
        // A new player's first request comes before the first login, and playing offline is no fault either.
        const bool isExpected = error == Protocol::TOKEN_EXPIRE_ERROR || !APIManager::Instance().HasNetwork();
        Log::Write(isExpected ? Log::Level::Info : Log::Level::Warning,
                   Format("活动: 获取服务器活动配置出错 error code : {0}, string : {1}, message : {2}",
                          Protocol::NameOf(error), message, response ? WriteScheduleJson(*response) : ""));
    };
    auto onSchedule = [this, sent = FetchStopWatch()](const Protocol::SGetResActivities& response) {
        FetchStopWatch stopWatch = sent;
        stopWatch.Lap("the request");
        OnSchedule(response);
        stopWatch.Lap("applying and storing the answer");
    };
    ++openRequests;
    APIManager::Instance().Send<Protocol::CGetResActivities, Protocol::SGetResActivities>(request, {this, onSchedule},
                                                                                          {this, onError});
}

void ActivityManager::OnSchedule(const Protocol::SGetResActivities& response) {
    --openRequests;
    isOutdated = false;  // also if it has to wait for Resume
    listedFor = PlayerId();
    if (!isSuspended) Apply(response, Belief::OnceConfirmed);
    std::string json = WriteScheduleJson(response);
    Log::Debug("获取到服务器活动配置： {0}", json);
    if (json == lastAnswer) return;
    lastAnswer = std::move(json);
    SetActivityCacheData(lastAnswer);
}

void ActivityManager::ApplyMemoryCopy() {
    if (isSuspended || lastAnswer.empty()) return;
    FetchStopWatch stopWatch;
    Protocol::SGetResActivities schedule;
    if (!ReadScheduleJson(lastAnswer, schedule)) {
        Log::Error("本地已缓存活动配置格式错误 : {0}", std::exchange(lastAnswer, {}));
        return FetchNow();
    }
    stopWatch.Lap("reading the copy in memory");
    Log::Debug("活动: 使用本地缓存活动配置");
    Apply(std::move(schedule), Belief::OnceConfirmed);
    stopWatch.Lap("applying the copy");
}

void ActivityManager::Suspend() {
    isSuspended = true;
    initedData = false;
    missedAnswers = 0;
    activityCheckDatas.clear();
    doubted.clear();
}

// The save may come from another device, which is in runs that have begun since the last answer to this one. By that
// answer they would be settled as strange ones.
void ActivityManager::OnPlayerChanged() {
    Suspend();
    lastAnswer.clear();
}

// A new player's first request came before they had logged in, so nobody has answered it. Nor may anybody have done so
// since a long time in the background.
void ActivityManager::Resume() {
    if (!std::exchange(isSuspended, false)) return;
    if (listedFor != PlayerId()) lastAnswer.clear();
    ApplyMemoryCopy();
    if (!HasFreshSchedule() && !IsFetching()) FetchNow();
}

// ---- Applying

void ActivityManager::ParseActivityServerData(const Protocol::SGetResActivities& data) {
    fetchedAt = static_cast<int64_t>(Clock::RealTime());
    isOutdated = false;
    Apply(data, Belief::AtOnce);
}

// The device keeps the row that each of the player's events has got, without its sheets: those lie with the event. So
// a run that is missing from an answer goes on to its end, also over a restart.
void ActivityManager::Apply(Protocol::SGetResActivities answer, Belief belief) {
    struct Choice {
        Ref<ActivityEntityBase> model;
        const Row* run;
        bool isListed;
    };
    Protocol::SGetResActivities known = KnownRows(), rows;
    std::vector<Choice> choices;
    Doubts doubts;
    for (ActivityEntityBase* model : Models()) {
        const auto own = std::ranges::find(known.activities(), model->Guid(), &Row::activity_type);
        const Row* last = own == known.activities().end() ? nullptr : &*own;
        const Row* run = ChooseRun(*model, last, answer, belief == Belief::AtOnce ? nullptr : &doubts);
        if (run) choices.push_back({model, run, run != last});
    }
    if (belief == Belief::OnceConfirmed) SetDoubts(std::move(doubts));
    for (const auto& [model, run, isListed] : choices) {
        if (model && (isListed || (IsOn(*run) && IsPlayed(*run, *model))))
            Guarded("an event", [&] { ApplyRow(*run, *model); });
        if (isListed && !HasApplied(run->activity_id())) continue;
        Row& kept = *rows.add_activities();
        kept = *run;
        kept.clear_config();
    }
    const std::string bytes = rows.SerializeAsString();
    if (bytes != known.SerializeAsString()) BackgroundFiles::Write(RowsPath(), bytes);

    initedData = true;
    CheckActivityResState();
    ForEachModel([](ActivityEntityBase& model) { model.OnScheduleRead(); });
    UpdateActivityState();
    scheduleRead.Raise();
    TryPullActivityRes();
    ActivityDynamicEntryManager::Instance().RegisterAllDynamicEntry();
}

// An event has one run at a time: the one that the player is in, until it is certainly over, and otherwise the best
// that is listed. An end before the start is a slip for as long as it stands, only a run that is on replaces another,
// and what an operator stops by hand is no matter of times.
const ActivityManager::Row* ActivityManager::ChooseRun(const ActivityEntityBase& model, const Row* own,
                                                       Protocol::SGetResActivities& answer, Doubts* doubts) const {
    const uint64_t now = APIManager::Instance().GetServerTime();
    const std::string& current = own ? own->activity_id() : model.ActivityId;
    const Row* best = nullptr;
    Row* listed = nullptr;  // the player's own run
    for (Row& row : *answer.mutable_activities()) {
        if (row.activity_type() != model.Guid()) continue;
        if (row.activity_id().empty()) {  // It would take the place of the run that the player is in.
            Log::Error("the schedule has a run of {0} without an id", row.activity_type());
            continue;
        }
        if (!best || RankOfRun(row, now, current) < RankOfRun(*best, now, current)) best = &row;
        if (own && row.activity_id() == own->activity_id()) listed = &row;
    }
    if (listed && IsOn(*listed)) return listed;
    const auto isListedElsewhere = [&] {  // the row had the wrong type
        return std::ranges::count(answer.activities(), own->activity_id(), &Row::activity_id) > 0;
    };
    if (!best) return own && !IsOver(*own) && !isListedElsewhere() ? own : nullptr;
    if (!doubts || !own || !IsOn(*own) || (listed ? listed->manual_end() : !IsPlayed(*own, model))) return best;

    const bool isSlip = listed ? listed->start_time() > listed->end_time() : !IsOn(*best);
    if (!isSlip && IsConfirmed(own->activity_id(), *doubts)) return best;
    Log::Info("the schedule closes {0}, which goes on until that is certain", own->activity_id());
    if (!listed) return own;
    listed->set_start_time(own->start_time());
    listed->set_end_time(own->end_time());
    listed->set_reward_end_time(own->reward_end_time());
    return listed;
}

bool ActivityManager::IsPlayed(const Row& run, const ActivityEntityBase& model) const {
    return HasApplied(run.activity_id()) || model.HasRecordOf(run.activity_id());
}

// One wrong row, or one server whose clock is days ahead, must not end what is being played. So a second answer, some
// seconds later, has to say the same.
bool ActivityManager::IsConfirmed(const std::string& run, Doubts& doubts) const {
    const auto known = doubted.find(run);
    const int64_t since = known == doubted.end() ? fetchedAt : known->second;
    if (fetchedAt - since >= FirstPatience && !APIManager::Instance().IsClockInDoubt()) return true;
    doubts[run] = since;
    return false;
}

void ActivityManager::SetDoubts(Doubts doubts) {
    if (!IsInDoubt() || doubts.empty()) missedAnswers = 0;  // while a doubt lasts, the game asks less and less often
    doubted = std::move(doubts);
    if (IsInDoubt()) NoteSilence();
}

Protocol::SGetResActivities ActivityManager::KnownRows() {
    Protocol::SGetResActivities known;
    if (known.ParseFromString(BackgroundFiles::Read(RowsPath()))) return known;
    Log::Warning("the events' rows on this device cannot be read");
    return {};
}

std::string ActivityManager::RowsPath() {
    return Files::Join(Files::DataFolder(), Format("events/rows-{0}", PlayerId()));
}

void ActivityManager::ApplyRow(const Protocol::ResActivity& row, ActivityEntityBase& model) {
    const std::string& id = row.activity_id();
    if (!model.CanDownLoadRes()) return Log::Debug("活动: 暂时不下载活动资源  不满足下载活动资源条件  {0}", id);

    const ActivityCheckData values{id, row.start_time(), row.end_time(), row.reward_end_time(), row.manual_end()};
    const auto known = activityCheckDatas.find(id);
    if (known != activityCheckDatas.end() && known->second == values && model.ActivityId == id)
        return Log::Debug("活动: 完全一致,不执行活动初始化  {0}", id);
    Log::Debug("活动: 不一致,执行活动初始化  {0}", id);

    activityCheckDatas.erase(id);  // If the model throws, the row stays unknown and is tried again.
    const ResEntries files(row.resource_path().begin(), row.resource_path().end());
    ForgetReplacedFiles(files);
    SetActivityAllResMd5Dict(id, files);
    model.InitFromServerData({.activityId = id,
                              .activityType = row.activity_type(),
                              .startTime = row.start_time(),
                              .endTime = row.end_time(),
                              .rewardEndTime = row.reward_end_time(),
                              .manualEnd = row.manual_end(),
                              .configJson = row.config(),
                              .activitySubType = row.activity_sub_type()});
    if (!row.manual_end()) model.UpdateActivityUsingResList(id, ActivityEntityBase::Download::Later);
    activityCheckDatas[id] = values;
}

void ActivityManager::UpdateActivityState() {
    if (initedData) ForEachModel([](ActivityEntityBase& model) { model.UpdateActivityState(); });
}

void ActivityManager::PullOtherRes() {
    if (initedData) ForEachModel([](ActivityEntityBase& model) { model.CheckOrDownloadOtherRes(); });
}

// ---- The stored schedule

std::string ActivityManager::ActivityCacheData() {
    return RijndaelManager().Decrypt(Preferences::GetText(ACTIVITY_DATA_CACHE)).value_or("");
}

void ActivityManager::SetActivityCacheData(const std::string& json) {
    Preferences::SetText(ACTIVITY_DATA_CACHE, RijndaelManager().Encrypt(json));
}

void ActivityManager::LoadFromCache() {
    Log::Debug("使用缓存数据初始化活动");
    if (Preferences::GetText(ACTIVITY_DATA_CACHE).empty()) return;
    const std::string json = ActivityCacheData();
    Protocol::SGetResActivities schedule;
    if (!json.empty() && ReadScheduleJson(json, schedule)) return ParseActivityServerData(schedule);
    Log::Warning("本地已缓存活动配置格式错误 : {0}", json);
    SetActivityCacheData("");
}

// ---- Questions and notifications for all events

bool ActivityManager::IsOpenedRacingActivity() const {
    constexpr std::string_view races[] = {"OPS_EVENT_TYPE_COIN_RACE_RACING", "OPS_EVENT_TYPE_BALLOON_RACING",
                                          "OPS_EVENT_TYPE_MOLE_BURROWING_RACING"};
    return std::ranges::any_of(races, [this](std::string_view type) {
        const ActivityEntityBase* race = Find(type);
        return race && race->IsOpened() && race->IsUnlocked();
    });
}

void ActivityManager::OnPurchased(int shopId) {
    ForEachModel([shopId](ActivityEntityBase& model) { model.OnPurchased(shopId); });
}

bool ActivityManager::CheckOpenType(std::span<const int> openType, std::span<const int> openTypeParam,
                                    const char* logStr) {
    if (openTypeParam.size() < openType.size()) {
        Log::Error("an opening condition lacks its parameter");
        return false;
    }
    std::string reasons;
    for (size_t i = 0; i < openType.size(); ++i)
        if (const char* reason = FailedCondition(openType[i], openTypeParam[i])) reasons += reason;
    if (!reasons.empty() && logStr) Log::Info("{0}{1}", logStr, reasons);
    return reasons.empty();
}

bool ActivityManager::CheckOpenType(std::string_view openType, std::string_view openTypeParam, const char* logStr) {
    return openType.empty() || openTypeParam.empty() ||
           CheckOpenType(ParseNumbers(openType, ','), ParseNumbers(openTypeParam, ','), logStr ? logStr : "");
}

bool ActivityManager::IsLocalConfigValid(std::string_view timeout, int64_t cdTime) {
    const auto seconds = ParseNumber<int64_t>(timeout);
    return seconds && *seconds > Utils::TotalSeconds() - cdTime;
}

}

template class Framework::Manager<Game::ActivityManager>;
