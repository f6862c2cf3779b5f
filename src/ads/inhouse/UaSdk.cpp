// How the in-house client starts, requests ads and shows them.
#include "ads/inhouse/UaSdk.h"

#include <algorithm>
#include <cctype>
#include <ranges>
#include <utility>

#include "ads/inhouse/UaSdkCallbacks.h"
#include "ads/inhouse/UaSdkUtility.h"
#include "ads/inhouse/UaSdkWebViewUtility.h"
#include "framework/SceneFsm.h"
#include "platform/data/Base64.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "platform/device/DeviceFacts.h"
#include "platform/device/services/Attribution.h"
#include "platform/scene/Screen.h"
#include "plugins/Shorthands.h"
#include "plugins/util/Util.h"
#include "protocol/common.pb.h"
#include "protocol/error_code.pb.h"
#include "protocol/ua_platform_api.pb.h"
#include "sdk/api/APIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/Utils.h"

namespace Brightwell::Ad::UA {

using namespace Platform;

namespace {

struct TypeFacts {
    const char *loaded, *loadFailed;
    const char *adType = nullptr, *word = nullptr, *title = nullptr, *deliveryRange = nullptr;
    int seconds = 0;
    const char *displayed = nullptr, *displayFailed = nullptr, *clicked = nullptr, *hidden = nullptr,
               *rewarded = nullptr;
};

const TypeFacts& FactsOf(UaAdvertisementType type) {
    static constexpr TypeFacts facts[] = {
        {"OnRewardedAdLoadedEvent", "OnRewardedAdLoadFailedEvent", "RewardedVideo", "rewarded", "Rewarded", "1", 30,
         "OnRewardedAdDisplayedEvent", "OnRewardedAdFailedToDisplayEvent", "OnRewardedAdClickedEvent",
         "OnRewardedAdHiddenEvent", "OnRewardedAdReceivedRewardEvent"},
        {"OnInterstitialLoadedEvent", "OnInterstitialLoadFailedEvent", "Interstitial", "interstitial", "Interstitial",
         "2", 5, "OnInterstitialDisplayedEvent", "OnInterstitialAdFailedToDisplayEvent", "OnInterstitialClickedEvent",
         "OnInterstitialHiddenEvent"},
        {"OnBannerAdLoadedEvent", "OnBannerAdLoadFailedEvent"}};
    return facts[static_cast<size_t>(type)];
}

void Forward(const char* event, const UaProperties& properties = {}) {
    if (event) UaSdkCallbacks::Instance().ForwardEvent(event, properties);
}

bool IsIos() {
    return Sdk::DeviceHelper::GetPlatform() == Protocol::PLATFORM_IOS;
}

bool IsAndroid() {
    const Protocol::Platform platform = Sdk::DeviceHelper::GetPlatform();
    return platform == Protocol::PLATFORM_GOOGLE || platform == Protocol::PLATFORM_AMAZON;
}

const char* GetCurrentAppStore() {
    return IsIos() ? "1" : IsAndroid() ? "2" : "0";
}

std::string FormEncoded(std::string_view text) {
    std::string encoded;
    for (const char& c : text) {
        const bool isPlain = (c > 0 && std::isalnum(c)) || std::string_view("-_.").find(c) != std::string_view::npos;
        encoded += isPlain ? std::string(1, c) : c == ' ' ? "+" : "%" + Hex({&c, 1});
    }
    return encoded;
}

std::string ExtraDataOf(const Protocol::Advertisement& entry) {
    if (!entry.has_extra_data()) {
        Log::Debug("[UaSdk] Ads without extra data");
        return "{}";
    }
    const Protocol::AdExtraData& data = entry.extra_data();
    Log::Debug("[UaSdk] Ads with extra data {0}", data.model_id());
    JsonValue json;
    json.Set("model_id", data.model_id());
    json.Set("predict_model_id", data.predict_model_id());
    json.Set("predict_rate", data.predict_rate());
    json.Set("predict_weight", data.predict_weight());
    json.Set("predict_ua_origin_price", data.predict_ua_origin_price());
    json.Set("recommend_model_id", data.recommend_model_id());
    const std::string text = WriteJson(json);
    Log::Debug("[UaSdk] Ads with extra data {0}", text);
    return text;
}

// Turns the page's messages about one ad into the events of its type.
class UAAdsEventCallback : public IUaSdkWebViewEventCallback {
public:
    UAAdsEventCallback(UaAdPtr ad, std::string placement, Callback<> onPageLoaded)
        : Advertisement(std::move(ad)),
          Placement(std::move(placement)),
          OnPageLoadedCallback(std::move(onPageLoaded)) {}

    void OnEvent(const std::string& name, const UaProperties&) override {
        Log::Debug("[UASdk] WebView event received: {0}", name);
        if (name == "OnUASdkAdsShown") OnImpression();
        if (name == "OnUASdkAdsClicked") Report(&TypeFacts::clicked);
        if (name == "OnUASdkAdsRewarded") Report(&TypeFacts::rewarded);
        if (name == ClosedMessage) OnClosed();
    }
    void OnPageLoaded() override { std::exchange(OnPageLoadedCallback, nullptr)(); }

private:
    void OnImpression() {
        wasShown = true;
        Report(&TypeFacts::displayed);
    }
    // An ad that never appeared must not count. Its video may be damaged, so the next one is downloaded afresh.
    void OnClosed() {
        Report(wasShown ? &TypeFacts::hidden : &TypeFacts::displayFailed);
        if (!wasShown) UaSdk::Instance().DistrustVideo(*Advertisement);
        UaSdkWebViewUtility::Instance().HideWebView();
    }
    void Report(const char* TypeFacts::*event) const {
        Forward(FactsOf(Advertisement->Type).*event, UaSdk::GenerateAdvertisementProperties(*Advertisement, Placement));
    }

    UaAdPtr Advertisement;
    std::string Placement;
    Callback<> OnPageLoadedCallback;
    bool wasShown = false;
};

}

// ---- Starting

void UaSdk::InitializeSdk() {
    FetchAdjustParameters();
    CheckAndCleanAdsDirectory();
    SetupTemplates();
    UaSdkUtility::AddLooseUpdateListener({this, &UaSdk::OnTickUpdate}, 1);
    // The caller may still subscribe before the event is forwarded.
    UaSdkUtility::EnqueueMainThreadTask({this, [this] {
                                             Forward("OnSdkInitializedEvent");
                                             isInitialized = true;
                                         }});
}

void UaSdk::FetchAdjustParameters() {
    const Attribution& attribution = Attribution::Get();
    adid = attribution.GetAdid();
    if (IsIos()) idfa = attribution.GetAdvertisingId();
    if (IsAndroid()) gpsAdid = attribution.GetAdvertisingId();
}

std::string UaSdk::GetCountryCode() {
    const std::string& region = DeviceFacts::Get().region;
    return region.size() == 2 ? region : "US";
}

// ---- The properties of events

UaProperties UaSdk::GenerateAdvertisementProperties(Text unitId, Type type) {
    UaProperties properties{
        {"AdUnitIdentifier", unitId}, {"NetworkName", "UA"}, {"Revenue", "0.0"}, {"RevenuePrecision", "exact"}};
    if (const char* adType = FactsOf(type).adType) properties["AdType"] = adType;
    return properties;
}

UaProperties UaSdk::GenerateAdvertisementProperties(const UaAdvertisement& ad, Text placement) {
    UaProperties properties{{"Id", ad.Id},
                            {"AdUnitIdentifier", ad.AdUnitIdentifier},
                            {"NetworkName", "UA"},
                            {"Revenue", NumberText(ad.Advertisement->ad_revenue())},
                            {"RevenuePrecision", "exact"},
                            {"Placement", placement},
                            {"CreativeIdentifier", ad.Advertisement->ad_id()},
                            {"AppUrl", ad.Advertisement->google_store_url()},
                            {"ExtraData", ad.ExtraData}};
    if (const char* adType = FactsOf(ad.Type).adType) properties["AdType"] = adType;
    return properties;
}

// ---- Requesting

void UaSdk::Load(Type type, Text unitId) {
    auto isInHand = [this](const UaAdPtr& ad) { return ad->Loaded || downloadingAds.contains(ad->Id); };
    if (std::ranges::any_of(AdsOf(type).list, isInHand) || AdsOf(type).isRequesting) return;

    const TypeFacts& facts = FactsOf(type);
    auto fail = [this, type, unitId] {
        AdsOf(type).isRequesting = false;
        Forward(FactsOf(type).loadFailed, GenerateAdvertisementProperties(unitId, type));
    };
    // Playing offline is no error, and the provider keeps asking.
    auto onError = [fail, &facts](Protocol::ErrorCode code, Text message, const auto*) {
        Log::Debug("[UaSdk] Request for {0} ads failed: {1} - {2}", facts.word, code, message);
        fail();
    };
    auto onAnswer = [this, type, unitId](const Protocol::SGetAdvertisement& response) {
        OnAdvertisements(type, unitId, response);
    };
    try {
        Log::Debug("[UaSdk] Request more {0} ads for {1}", facts.word, unitId);
        Protocol::CGetAdvertisement request;
        request.set_app_store(GetCurrentAppStore());
        request.set_delivery_range(facts.deliveryRange);
        if (!FillExtraRequestParams(request)) return Forward(facts.loadFailed);
        AdsOf(type).isRequesting = true;
        Sdk::APIManager::Instance().Send<Protocol::CGetAdvertisement, Protocol::SGetAdvertisement>(
            request, {this, onAnswer}, {this, onError});
    } catch (const std::exception& error) {
        Log::Error("[UASdk] Request more {0} ads failed: {1}", facts.word, error.what());
        fail();
    }
}

bool UaSdk::FillExtraRequestParams(Protocol::CGetAdvertisement& request) {
    // While the game loads it knows no player, and cannot yet tell one that the session has ended.
    if (const auto* scene = Framework::SceneFsm::Get(); !scene || !scene->ClientInited) return false;
    if (adid.empty()) FetchAdjustParameters();
    if (adid.empty()) {
        Log::Debug("[UaSdk] The attribution device id is missing; the request will be retried later.");
        return false;
    }
    const DeviceFacts& device = DeviceFacts::Get();
    request.set_device_id(device.id);
    request.set_device_model(FormEncoded(device.model));
    request.set_device_type(FormEncoded(device.type));
    request.set_device_name(FormEncoded(device.model));  // the desktop has no name of the player's choosing
    request.set_ad_id(adid);
    request.set_ga_id(gpsAdid);
    request.set_id_fa(idfa);
    request.set_view_width(Screen::Width());
    request.set_view_height(Screen::Height());
    const Sdk::StorageCommon& common = Sdk::SavedCommon();
    request.set_player_id(static_cast<int64_t>(uint64_t(common.playerId)));
    request.set_country(FormEncoded(std::string(common.country)));
    request.set_region(FormEncoded(std::string(common.region)));
    request.set_time_zone(FormEncoded(std::string(common.timeZone)));
    return true;
}

void UaSdk::OnAdvertisements(Type type, Text unitId, const Protocol::SGetAdvertisement& response) {
    AdsOf(type).isRequesting = false;
    int count = 0;
    for (const Protocol::Advertisement& entry : response.advertisement()) {
        if (entry.ad_url().empty()) {
            Log::Warning("[UaSdk] Empty advertisement URL for {0}", entry.ad_id());
            continue;
        }
        Download(AdsOf(type).list.emplace_back(std::make_shared<UaAdvertisement>(
            UaAdvertisement{.Advertisement = std::make_shared<Protocol::Advertisement>(entry),
                            .Id = Bridgekit::Util::NewGuid(),
                            .Type = type,
                            .VideoName = Sdk::Utils::GetMD5Hash(entry.ad_url()) + ".mp4",
                            .AdUnitIdentifier = unitId,
                            .ExtraData = ExtraDataOf(entry)})));
        ++count;
    }
    Log::Debug("[UaSdk] {0} more {1} ads requested", count, FactsOf(type).word);
    if (count > 0) return;
    Log::Debug("[UaSdk] No {0} ads valid, retry in {1} seconds.", FactsOf(type).word, RetryDelayWhenNoAds);
    UaSdkUtility::DelayCall({this, [this, type, unitId] { Load(type, unitId); }}, RetryDelayWhenNoAds);
}

void UaSdk::OnDownloadEnded(const UaAdvertisementDownloadTask& task) {
    UaAdvertisement& ad = *task.Advertisement;
    if (!task.IsFailed) {
        ad.Loaded = true;
        Log::Debug("[UaSdk] Advertisement {0} loaded", ad.Advertisement->ad_url());
        return Forward(FactsOf(ad.Type).loaded, GenerateAdvertisementProperties(ad, ""));
    }
    std::erase(AdsOf(ad.Type).list, task.Advertisement);
    if (AdsOf(ad.Type).list.empty()) Forward(FactsOf(ad.Type).loadFailed, GenerateAdvertisementProperties(ad, ""));
}

// ---- Showing

UaAdPtr UaSdk::FindReady(Type type, Text instanceId) const {
    for (const UaAdPtr& ad : ads[static_cast<size_t>(type)].list | std::views::reverse)
        if (ad->Loaded && (instanceId.empty() || ad->Id == instanceId)) return ad;
    return nullptr;
}

void UaSdk::Show(Type type, Text unitId, Text placement, Text instanceId) {
    const UaAdPtr ad = FindReady(type, instanceId);
    if (!ad) {
        Log::Error("[UaSdk] {0} video ads is not ready yet.", FactsOf(type).title);
        return Load(type, unitId);
    }
    std::erase(AdsOf(type).list, ad);
    MarkUsed(*ad);

    auto play = [this, ad, muted = isMuted ? "true" : "false"] {
        const std::string viewLink = AppendAdvertisingParameters(ad->Advertisement->adjust_view_url(), ad->Id);
        const std::string clickLink = AppendAdvertisingParameters(ad->Advertisement->adjust_click_url(), ad->Id);
        UaSdkWebViewUtility::Instance().Call(Format("playVideo('videos/{0}', {1}, {2}, '{3}', '{4}')", ad->VideoName,
                                                    FactsOf(ad->Type).seconds, muted, ToBase64(viewLink),
                                                    ToBase64(clickLink)));
    };
    UaSdkWebViewUtility::Instance().ShowWebView(
        "ua/video_player.html", std::make_shared<UAAdsEventCallback>(ad, placement, Callback<>(this, play)));
}

std::string UaSdk::AppendAdvertisingParameters(Text link, Text instanceId) const {
    std::string result = link + (link.find('?') == link.npos ? '?' : '&');
    auto add = [&](const char* key, Text value) {
        if (link.find(key) == link.npos) result += key + value + '&';
    };
    if (!adid.empty()) add("adid=", adid);
    if (IsIos()) add("idfa=", idfa);
    if (IsAndroid() && !gpsAdid.empty()) add("gps_adid=", gpsAdid);
    if (IsAndroid() && !fireAdid.empty()) add("fire_adid=", fireAdid);
    result += "label=" + instanceId;
    Log::Debug("[UaSdk] Final url: {0}.", result);
    return result;
}

}
