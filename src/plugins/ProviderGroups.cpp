#include "plugins/ProviderGroups.h"

#include <algorithm>

#include "platform/core/Format.h"
#include "platform/data/Json.h"
#include "plugins/ads/IAdsProvider.h"
#include "plugins/analytics/IDataStatProvider.h"

namespace Bridgekit {

std::string GroupServiceProvider::ToString() const {
    std::string text = "{\n";
    for (size_t position = 0; const auto& member : services) {
        const PluginDefine& define = member->m_PluginDefine;
        text += Platform::Format("\tpluginId:{0} pluginType:{1} pluginPosition:{2} version:{3}\n", define.m_PluginParam,
                                 define.m_PluginName, position++, define.m_PluginVersion);
    }
    return text + "}\n";
}

void GroupServiceProvider::DisposePlugin(const std::string& pluginId) {
    for (; !services.empty(); services.pop_back()) services.back()->DisposePlugin(pluginId);
}

void GroupServiceProvider::AddService(std::shared_ptr<IServiceProvider> provider) {
    if (provider && std::ranges::find(services, provider) == services.end()) services.push_back(std::move(provider));
}

// ---- Ads

bool GroupAdsProvider::PlayAds(const AdsUnitDefine& unit) {
    return std::ranges::any_of(
        services, [&](const auto& member) { return dynamic_cast<IAdsProvider&>(*member).PlayAds(unit, ""); });
}

bool GroupAdsProvider::IsAdsReady(const AdsUnitDefine& unit) const {
    return std::ranges::any_of(
        services, [&](const auto& member) { return dynamic_cast<IAdsProvider&>(*member).IsAdsReady(&unit); });
}

void GroupAdsProvider::PreloadAds(const PreloadAdsParam&) {
    for (const auto& member : services) dynamic_cast<IAdsProvider&>(*member).PreloadAds();
}

// ---- Analytics

void GroupDataStatProvider::TrackEvent(const std::string& eventId, int64_t secondsInUTC, const std::string& info) {
    for (const auto& member : services)
        dynamic_cast<IDataStatProvider&>(*member).TrackEvent(eventId, secondsInUTC, info);
}

void GroupDataStatProvider::TrackLogin(const DataStatLogin& login, int64_t secondsInUTC) {
    TrackEvent(Constants::kEventTypeLogin, secondsInUTC, Platform::WriteJson(login));
}

void GroupDataStatProvider::TrackPurchase(const DataStatPurchase& purchase, int64_t secondsInUTC) {
    TrackEvent(Constants::kEventTypePurchase, secondsInUTC, Platform::WriteJson(purchase));
}

void GroupDataStatProvider::TrackLaunch(int64_t secondsInUTC) {
    TrackEvent(Constants::kEventTypeLaunch, secondsInUTC, "");
}

std::string GroupDataStatProvider::GetTrackeeID() const {
    for (const auto& member : services)
        if (std::string id = dynamic_cast<IDataStatProvider&>(*member).GetTrackeeID(); !id.empty()) return id;
    return {};
}

// ---- Logs

void GroupLogProvider::SendLog(const std::string& logFilePath) {
    for (const auto& member : services) dynamic_cast<ILogProvider&>(*member).SendLog(logFilePath);
}

void GroupLogProvider::SendErrorReport(const PARAMErrorReport& report) {
    for (const auto& member : services) dynamic_cast<ILogProvider&>(*member).SendErrorReport(report);
}

}
