// Lets scripts steer the stand-ins of the outside services, and read what those were told.
#include "ads/inhouse/UaPlugin.h"
#include "ads/inhouse/UaSdk.h"
#include "ads/inhouse/UaSdkWebViewUtility.h"
#include "debug/servers/LocalServers.h"
#include "framework/Feature.h"
#include "local/Services.h"
#include "platform/core/Words.h"
#include "platform/data/JsonValue.h"
#include "platform/data/Preferences.h"
#include "platform/device/services/AppServices.h"
#include "platform/device/services/Attribution.h"
#include "platform/device/services/ConsentService.h"
#include "platform/device/services/DeepLinks.h"
#include "platform/device/services/NativeHost.h"
#include "platform/device/services/SignIn.h"
#include "plugins/SDK.h"
#include "plugins/ads/AdsManager.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/util/Extensions.h"
#include "sdk/storage/records/Common.h"

namespace Game {

namespace {

using Bridgekit::AdsManager;
using Bridgekit::SDK;
using Brightwell::Ad::UA::UaSdk;
using Brightwell::Ad::UA::UaSdkWebViewUtility;

constexpr const char* pluginConfigFaultKey = "debug.plugin-config";

// Returns the enumerator at the word's position in the list.
template <class Enum>
Enum Chosen(std::string_view word, std::string_view choices) {
    int index = Bridgekit::IndexOfEx(Words(choices), word);
    if (index < 0) throw ScriptFailure(Format("{0} is not one of: {1}", word, choices));
    return static_cast<Enum>(index);
}

std::pair<std::string, std::string> FirstWordAndRest(const std::string& text) {
    size_t blank = text.find(' ');
    return {text.substr(0, blank), blank == text.npos ? "" : text.substr(blank + 1)};
}

class FaultyPluginsConfig : public Bridgekit::PluginsConfigResource {
public:
    enum Fault { Well, Broken, Missing };

    std::optional<std::string> Read() const override {
        const int fault = Preferences::GetInt(pluginConfigFaultKey);
        if (fault == Missing) return std::nullopt;
        return fault == Broken ? "damaged" : PluginsConfigResource::Read();
    }
};

// These take effect at the next start of the game.
void AddStartFaults(Feature& feature) {
    feature.Provide<FaultyPluginsConfig>();
    feature.ServerSwitch("plugin-config", [](const std::string& fault) {
        Preferences::SetInt(pluginConfigFaultKey, Chosen<FaultyPluginsConfig::Fault>(fault, "well broken missing"));
    });
    // `server service mediation throws`
    feature.ServerSwitch("service", [](const std::string& text) {
        auto [service, health] = FirstWordAndRest(text);
        Chosen<int>(service,
                    "mediation bidding ad-info attribution analytics social device-sign-in consent review deep-links "
                    "tuner native web-view");
        DeviceServiceBase::SetHealth(service, Chosen<DeviceServiceBase::Health>(health, "well fails throws"));
    });
    feature.ServerSwitch("consent-required", [](bool on) { ConsentService::Get().PretendRequired(on); });
}

void AddAdSwitches(Feature& feature) {
    feature.ServerSwitch("ads", [](const std::string& outcome) {
        if (outcome == "refuse") return Mediation::Get().SetOutcome(Mediation::Outcome::NoFill);
        Mediation::Get().SetOutcome(
            Chosen<Mediation::Outcome>(outcome, "ask watch skip no-fill expired fail lose late"));
    });
    feature.ServerSwitch("ad-revenue", [](double dollars) { Mediation::Get().SetRevenue(dollars); });
    // The game learns of it at once, where it would take up to ten minutes.
    feature.ServerSwitch("ad-splitter", [](double rate) {
        LocalServers::Get().SetDocument("advertisement_splitter", Format(R"({{"rate":{0}}})", rate));
        constexpr float refreshSeconds = 300;
        if (AdsManager* ads = SDK::GetInstance().m_AdsManager.Get()) ads->Update(refreshSeconds);
        UaSdk::Instance().LoadRewardedAd(Bridgekit::UaPlugin::RewardedVideoUnitId);
    });
    feature.ScriptKey("in-house-ready", [] { return UaSdk::Instance().IsRewardedAdReady("", ""); });
    feature.ScriptKey("ad-ready", [] {
        const AdsManager* ads = SDK::GetInstance().m_AdsManager.Get();
        return ads && ads->IsRewardReady();
    });
    feature.ScriptKey("ad-showing",
                      [] { return Mediation::Get().IsShowing() || UaSdkWebViewUtility::Instance().CurrentWebView; });
    feature.Option("ad-play", [] { SDK::GetInstance().m_AdsManager->PlayReward(nullptr, "debug"); });
}

void AddServiceSwitches(Feature& feature) {
    feature.ServerSwitch("sign-in", [](const std::string& outcome) {
        SignInSheet::Get().outcome = Chosen<SignInSheet::Outcome>(outcome, "ask accept cancel fail");
    });
    feature.ServerSwitch("sign-in-user", [](const std::string& user) { SignInSheet::Get().user = user; });
    // The next sign-in leads to another player, who has got as far as this one has by the last upload.
    feature.ServerSwitch("account", [](const std::string& user) {
        SignInSheet::Get().user = user;
        LocalServers::Get().AddPlayer(SignInSheet::Get().UserId(), SavedCommon().playerId);
    });
    feature.ServerSwitch("deep-link", [](const std::string& link) { DeepLinks::Get().PretendOpened(link); });
    // The link of the advertisement by which the player came, which the game gets after its first start.
    feature.ServerSwitch("deferred-link",
                         [](const std::string& link) { Attribution::Get().PretendDeferredDeepLink(link); });
    feature.ServerSwitch("dynamic-link", [](const std::string& link) { AppServices::Get().onDynamicLink.Raise(link); });
    feature.ServerSwitch("push", [](const std::string& pair) {
        AppServices::Get().onMessageReceived.Raise(AppServices::Texts{FirstWordAndRest(pair)});
    });
    feature.ServerSwitch("remote-value", [](const std::string& pair) {
        auto [key, value] = FirstWordAndRest(pair);
        AppServices::Get().PublishValue(key, value);
    });
    // `server attribution NETWORK CAMPAIGN`, or `server attribution Invite CODE`
    feature.ServerSwitch("attribution", [](const std::string& text) {
        auto [source, detail] = FirstWordAndRest(text);
        AttributionRecord record;
        record.trackerName = source;
        record.network = source;
        (source == "Invite" ? record.clickLabel : record.campaign) = detail;
        Attribution::Get().PretendAttribution(record);
    });
    feature.ServerSwitch("notifications", [](bool on) { NativeHost::Get().areNotificationsEnabled = on; });
    feature.ServerSwitch("social-app", [](bool on) { NativeHost::Get().isSocialAppInstalled = on; });

    // `expect told attribution has event dev-purchase`
    feature.ScriptKey("told", [](const std::string& name) {
        JsonValue lines(JsonValue::Kind::List);
        if (const DeviceServiceBase* service = DeviceServiceBase::Find(name))
            for (const std::string& line : service->Journal()) lines.Add(line);
        return lines;
    });
}

}

void AddPluginsDebug(Feature& feature) {
    AddStartFaults(feature);
    AddAdSwitches(feature);
    AddServiceSwitches(feature);
}

}
