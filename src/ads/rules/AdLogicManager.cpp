#include "ads/rules/AdLogicManager.h"

#include <optional>

#include "ads/buttons/AdPlacementMonitor.h"
#include "ads/rules/AdShorthands.h"
#include "ads/rules/AdSubSystem.h"
#include "common/time/Calendar.h"
#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/time/Durations.h"
#include "platform/time/Timers.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/api/ServerDay.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Order.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

using Bridgekit::AD_Type;

namespace {

using FailReason = AdLogicManager::Reason;
using EventParams = std::vector<std::string>;

constexpr const char* InterstitialLoader = "LoadInterstitials";

// Returns null when the plugin layer has not started it. There are no ads then.
Bridgekit::AdsManager* FindAdsManager() {
    return Bridgekit::SDK::GetInstance().m_AdsManager.Get();
}

void SendAdEvent(Protocol::CommonMonetizationAdEventType event, const std::string& placement, EventParams params = {}) {
    BIManager::Instance().SendCommonMonetizationAdEvent(event, placement, {}, std::move(params));
}

// The game may be ended while the ad covers it, so the event is saved at once.
void SendDisplayEvent(Protocol::CommonMonetizationAdEventType event, const std::string& placement, EventParams params) {
    SendAdEvent(event, placement, std::move(params));
    BIManager::Instance().LocalBackupImmediately();
}

std::string UserGroupText() {
    return UserGroupManager::Instance().GetPlatformUserGroupString();
}

EventParams PlayerProgress() {
    return {UserGroupText(), std::to_string(SavedHome().curRoomId), std::to_string(SavedOrders().finishOrderCount),
            std::to_string(AdConfigHandle::Instance().GetCommonID())};
}

// A gate that nobody has registered never fails.
template <size_t Count>
std::optional<FailReason> FirstFailure(const std::array<AdLogicManager::FailDelegate, Count>& gates,
                                       std::string_view placement) {
    for (size_t reason = 0; reason < Count; ++reason)
        if (gates[reason](placement)) return static_cast<FailReason>(reason);
    return std::nullopt;
}

// These delays outlast a button's second, so a button that keeps asking causes one event, after it has stopped.
int VideoRefusalDelayMs(FailReason reason) {
    switch (reason) {
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_NEWUSERLEVEL:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_OVERDISPLAY:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_SEPERATE_COOLDOWN: return 5100;
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_NOFILL: return 5200;
        default: return 0;
    }
}

int InterstitialRefusalDelayMs(FailReason reason) {
    switch (reason) {
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_PAID:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_NEWUSERLEVEL:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_SEPERATE_COOLDOWN:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_NOFILL:
        case Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_MYSTERY_POWER: return 1000;
        default: return 0;
    }
}

}

void AdLogicManager::InitImmediately() {
    Every(this, "Sweep", 0, 0.1, [this] { SweepMonitors(); });
    Every(
        this, "Refusals", 0.1, 0.1, [this] { SendDueRefusals(); }, ClockKind::Real);
    Every(this, InterstitialLoader, 2, 2, [this] { TryLoadInterstitials(); });
}

// ---- Gates

void AdLogicManager::RegisterFailDelegate(AD_Type type, Reason reason, FailDelegate check) {
    if (type == AD_Type::Unknown || type == AD_Type::CrossPromotion || type == AD_Type::Count)
        return Log::Error("还没支持这种类型");
    fails[static_cast<size_t>(type)].at(reason) = std::move(check);
}

bool AdLogicManager::ShouldShowRV(std::string_view placement, Report report) {
    auto reason = FirstFailure(GatesOf(AD_Type::RewardVideo), placement);
    if (!reason) return true;
    if (report == Report::Failure)
        ReportRefusal(placement, Protocol::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_SHOULD_NOT_DISPLAY, *reason,
                      VideoRefusalDelayMs(*reason));
    Log::Debug("不能曝光激励视频{0}广告位，原因是：{1}", placement, int(*reason));
    return false;
}

bool AdLogicManager::ShouldShowInterstitial(std::string_view placement, Report report) {
    constexpr Reason topReason = Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_MYSTERY_POWER;
    const Gates& gates = GatesOf(AD_Type::Interstitial);
    auto reason = gates[topReason](placement) ? topReason : FirstFailure(gates, placement);
    if (!reason) return true;
    if (report == Report::Failure)
        ReportRefusal(placement, Protocol::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_SHOULD_NOT_DISPLAY, *reason,
                      InterstitialRefusalDelayMs(*reason));
    Log::Debug("不能曝光插屏{0}广告位，原因是：{1}", placement, int(*reason));
    return false;
}

bool AdLogicManager::ShouldShowBanner(std::string_view placement) const {
    return Passes(AD_Type::Banner, placement, "不能曝banner{0}广告位，原因是：{1}");
}

bool AdLogicManager::ShouldShowMrec(std::string_view placement) const {
    return Passes(AD_Type::Mrec, placement, "不能曝Mrec{0}广告位，原因是：{1}");
}

bool AdLogicManager::ShouldShowOfferWall(std::string_view placement) const {
    return Passes(AD_Type::OfferWall, placement, "不能曝OfferWall{0}广告位，原因是：{1}");
}

bool AdLogicManager::Passes(AD_Type type, std::string_view placement, std::string_view logText) const {
    auto reason = FirstFailure(GatesOf(type), placement);
    if (reason) Log::Debug(logText, placement, int(*reason));
    return !reason;
}

// A delayed refusal replaces the one that waits for its placement. They wait in a table and not in the
// DelayActionManager, which would allocate for every button every second.
void AdLogicManager::ReportRefusal(std::string_view placement, EventType event, Reason reason, int delayMs) {
    if (delayMs == 0) return BIManager::Instance().SendCommonMonetizationAdEvent(event, std::string(placement), reason);
    refusals[placement] = {event, reason, Clock::RealTime() + delayMs / 1000.0};
}

void AdLogicManager::SendDueRefusals() {
    for (auto& [placement, refusal] : refusals) {
        if (refusal.due == 0 || Clock::RealTime() < refusal.due) continue;
        refusal.due = 0;
        BIManager::Instance().SendCommonMonetizationAdEvent(refusal.event, placement, refusal.reason);
    }
}

// ---- Plays

void AdLogicManager::PlayRV(std::string_view placement, Outcome done) {
    Log::Debug("尝试展示激励视频 ：{0}", placement);
    AdSubSystem::Instance().isPlayRv = true;
    ++SavedHome().sendBiIndex;
    StartVideo(std::string(placement), Details::Player, std::move(done));
}

bool AdLogicManager::TryShowRewardedVideoInternal(std::string_view placement, Outcome done) {
    Log::Debug("尝试展示激励视频 ：{0}", placement);
    if (!ShouldShowRV(placement, Report::Nothing)) return false;
    StartVideo(std::string(placement), Details::None, std::move(done));
    return true;
}

void AdLogicManager::StartVideo(const std::string& placement, Details details, Outcome done) {
    EventParams params;
    if (details == Details::Player) params = {Format("{0}_{1}", UserGroupText(), SavedHome().sendBiIndex.Get())};
    SendDisplayEvent(Protocol::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_DISPLAY, placement, std::move(params));
    specialOrder = true;
    auto onEnd = [placement, details, done](bool watched) {
        Log::Debug(watched ? "激励视频播放成功" : "激励视频播放取消");
        if (watched) {
            SendAdEvent(Protocol::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_DISPLAY_SUCCESS, placement,
                        details == Details::Player ? PlayerProgress() : EventParams());
            AddRewardWatchCount();
        } else {
            SendAdEvent(Protocol::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_USER_CANCELED, placement);
        }
        done(watched);
    };
    if (auto* ads = FindAdsManager()) return ads->PlayReward({this, onEnd}, placement);
    After(this, 0, [onEnd] { onEnd(false); });
}

void AdLogicManager::PlayInterstital(std::string_view placement, Outcome done) {
    Log::Debug("尝试展示插屏广告 ：{0}", placement);
    StartInterstitial(std::string(placement), Details::Player, std::move(done));
}

bool AdLogicManager::TryShowInterstitialInternal(std::string_view placement, Outcome done) {
    Log::Debug("尝试展示插屏广告 ：{0}", placement);
    if (!ShouldShowInterstitial(placement, Report::Failure)) return false;
    StartInterstitial(std::string(placement), Details::None, std::move(done));
    return true;
}

void AdLogicManager::StartInterstitial(const std::string& placement, Details details, Outcome done) {
    SendDisplayEvent(Protocol::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_DISPLAY, placement,
                     details == Details::Player ? EventParams{UserGroupText()} : EventParams());
    specialOrder = true;
    auto onEnd = [placement, details, done](bool shown) {
        if (shown)
            SendAdEvent(Protocol::COMMON_MONETIZATION_EVENT_INTERSTITIAL_AD_DISPLAY_SUCCESS, placement,
                        details == Details::Player ? PlayerProgress() : EventParams());
        done(shown);
    };
    if (auto* ads = FindAdsManager()) return ads->PlayInterstitial({this, onEnd}, placement);
    After(this, 0, [onEnd] { onEnd(false); });
}

bool AdLogicManager::TryShowBannerInternal(std::string_view placement) {
    Log::Debug("尝试展示Banner ：{0}", placement);
    auto* ads = FindAdsManager();
    if (!ads || !ShouldShowBanner(placement)) return false;
    ads->ShowBanner();
    return true;
}

bool AdLogicManager::TryShowMrecrInternal(std::string_view placement) {
    Log::Debug("尝试展示Mrec ：{0}", placement);
    auto* ads = FindAdsManager();
    if (!ads || !ShouldShowMrec(placement)) return false;
    ads->ShowMrec();
    return true;
}

bool AdLogicManager::TryShowOfferWallInternal(std::string_view placement, const std::string& offerWall, int waitMs,
                                              Outcome beforeShow, Outcome afterShow) {
    Log::Debug("尝试展示OfferWall ：{0}", placement);
    auto* ads = FindAdsManager();
    if (!ads || !ShouldShowOfferWall(placement)) return false;
    const std::string id(placement);
    SendDisplayEvent(Protocol::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_DISPLAY, id, {});
    auto onEnd = [id, afterShow](bool shown) {
        if (shown) SendAdEvent(Protocol::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_DISPLAY_SUCCESS, id);
        afterShow(shown);
    };
    return ads->ShowOfferwall(offerWall, waitMs, std::move(beforeShow), {this, onEnd});
}

// Interstitials are never loaded for a player who has bought their removal.
void AdLogicManager::TryLoadInterstitials() {
    auto* ads = FindAdsManager();
    if (!ads || GatesOf(AD_Type::Interstitial)[Protocol::COMMON_MONETIZATION_EVENT_REASON_AD_PAID]("")) return;
    ads->HandleLoad(AD_Type::Interstitial);
    CancelEvery(this, InterstitialLoader);
}

// ---- The day's videos

void AdLogicManager::AddRewardWatchCount() {
    struct Milestone {
        int videos, bit;
        const char* name;
    };
    constexpr Milestone milestones[] = {{15, 0x1, "RV_DIDREWARD_STAGE_1"},
                                        {20, 0x10, "RV_DIDREWARD_STAGE_2"},
                                        {30, 0x100, "RV_DIDREWARD_STAGE_3"},
                                        {50, 0x1000, "RV_DIDREWARD_STAGE_4"}};
    auto& common = SavedCommon();
    // The reset is due at the midnight that ends the counted day.
    if (!ServerDay::IsToday(common.adCountResetTime * SecondMs - 1)) {
        common.adCountResetTime = CommonUtils::GetTomorrowTimestamp(APIManager::Now());
        common.adCountStageState = 0;
        common.adRewardWatchedCount = 0;
    }
    ++common.adRewardWatchedCount;
    for (const auto& [videos, bit, name] : milestones) {
        if (common.adRewardWatchedCount < videos || (common.adCountStageState & bit)) continue;
        common.adCountStageState |= bit;
        GameBIManager::SendThirdPartyEvent(name);
    }
}

// ---- Monitors

void AdLogicManager::RegisterPlacementMonitor(AdPlacementMonitor& monitor) {
    constexpr size_t mostExpected = 15;
    monitorRV.push_back(&monitor);
    if (monitorRV.size() > mostExpected) Log::Error("$同时监控的广告位数量超过15个，请检测是否存在滥用！！！");
}

void AdLogicManager::UnregisterPlacementMonitor(AdPlacementMonitor& monitor) {
    std::erase_if(monitorRV, [&monitor](const auto& known) { return !known || known.Get() == &monitor; });
}

// It walks a copy, because a check may destroy a monitor.
void AdLogicManager::SweepMonitors() {
    monitorsInSweep = monitorRV;
    for (const Ref<AdPlacementMonitor>& monitor : monitorsInSweep)
        if (monitor) Guarded("a placement monitor", [&monitor] { monitor->Check(); });
}

}

template class Framework::Manager<Game::AdLogicManager>;
