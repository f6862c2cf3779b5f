#include "ads/buttons/AdPlacementMonitor.h"

#include <utility>

#include "ads/rules/AdLogicManager.h"
#include "platform/core/Clock.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Button.h"
#include "protocol/AnalyticsNames.h"
#include "sdk/api/BIManager.h"

namespace Game {

namespace {

bool IsInsideScreen(const Node& node) {
    const Vec3 world = node.Position();
    const Vec2 pixel = Camera::ViewOf(Camera::Interface()).Apply({world.x, world.y});
    return pixel.x > 0 && pixel.x < static_cast<float>(Screen::Width()) && pixel.y > 0 &&
           pixel.y < static_cast<float>(Screen::Height());
}

}

template <class T>
void AdPlacementMonitor::BindAs(Node& node, std::string_view placement, CustomCheck check) {
    if (node.Get<T>()) return Log::Error("$已经绑定了");
    AdPlacementMonitor& monitor = *node.Attach<T>();
    monitor.placementId = placement;
    monitor.customCheck = std::move(check);
    monitor.button = node.Get<Button>();
    if (placement.empty()) Log::Error("placementId为无效值");
    if (!monitor.button) Log::Error("需要绑定在button上");
}

void AdPlacementMonitor::OnCreate() {
    registry = &AdLogicManager::Instance();
    registry->RegisterPlacementMonitor(*this);
}

void AdPlacementMonitor::OnDestroy() {
    if (registry) registry->UnregisterPlacementMonitor(*this);
}

void AdPlacementMonitor::Check() {
    constexpr double shortestGap = 0.1;
    if (Clock::RealTime() - lastCheckTime <= shortestGap) return;
    lastCheckTime = Clock::RealTime();
    if (placementId.empty() || !button) return;

    const bool isExposed =
        button->IsActiveAndEnabled() && button->Interactable() && CanShowAd() && (!customCheck || customCheck());
    const bool wasExposed = std::exchange(validShould, isExposed);
    if (!isExposed || wasExposed) return;
    ReportExposure();
    ++AdLogicManager::Instance().ValidShouleTotalCnt;
}

// ---- Rewarded videos

void AdRewardedVideoPlacementMonitor::Bind(Node& button, std::string_view placement, CustomCheck check) {
    BindAs<AdRewardedVideoPlacementMonitor>(button, placement, std::move(check));
}

void AdRewardedVideoPlacementMonitor::Release(Node& button) {
    if (auto* monitor = button.Get<AdRewardedVideoPlacementMonitor>()) monitor->RemoveNow();
}

bool AdRewardedVideoPlacementMonitor::CanShowAd() const {
    return IsInsideScreen(GetNode()) &&
           AdLogicManager::Instance().ShouldShowRV(placementId, AdLogicManager::Report::Nothing);
}

void AdRewardedVideoPlacementMonitor::ReportExposure() const {
    BIManager::Instance().SendCommonMonetizationAdEvent(Protocol::COMMON_MONETIZATION_EVENT_REWARD_VIDEO_SHOULD_DISPLAY,
                                                        placementId);
    Log::Debug("曝光检测 激励广告位：{0} 曝光一次", placementId);
}

// ---- Offer walls

void AdOfferWallPlacementMonitor::Bind(Node& button, std::string_view placement, CustomCheck check) {
    BindAs<AdOfferWallPlacementMonitor>(button, placement, std::move(check));
}

void AdOfferWallPlacementMonitor::ReportExposure() const {
    BIManager::Instance().SendCommonMonetizationAdEvent(Protocol::COMMON_MONETIZATION_EVENT_OFFERWALL_AD_SHOULD_DISPLAY,
                                                        placementId);
    Log::Debug("曝光检测 offerwall广告位：{0} 曝光一次", placementId);
}

}
