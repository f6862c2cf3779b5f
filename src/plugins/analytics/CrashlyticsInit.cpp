#include "plugins/analytics/CrashlyticsInit.h"

#include "platform/time/Timers.h"
#include "plugins/SDK.h"
#include "plugins/Shorthands.h"
#include "plugins/analytics/FirebasePlugin.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/account.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/PluginEvents.h"
#include "sdk/core/Utils.h"

namespace Bridgekit {

namespace {

constexpr double tokenRetrySeconds = 10;

}

void CrashlyticsInit::OnStart() {
    AppServices::Get().CheckAndFixDependencies({this, &CrashlyticsInit::OnDependenciesChecked});
}

void CrashlyticsInit::OnDependenciesChecked(AppServices::Status status) {
    const char* statusName = status == AppServices::Status::Available ? "Available" : "UnavailableOther";
    Log::Debug("Firebase CheckAndFixDependenciesAsync() : {0}", statusName);
    if (status != AppServices::Status::Available) {
        Log::Debug("Firebase Plugin.Initialized5");
        return Log::Error("Could not resolve all Firebase dependencies: {0}", statusName);
    }
    Log::Debug("Firebase Plugin.Initialized1");
    AppServices& services = AppServices::Get();
    Log::Debug("Firebase Init Messaging");
    services.onTokenReceived.Add({this, &CrashlyticsInit::OnTokenReceived});
    services.onMessageReceived.Add({this, &CrashlyticsInit::OnMessageReceived});
    Log::Debug("Firebase DynamicLinks Initialize ");
    services.onDynamicLink.Add({this, &CrashlyticsInit::OnDynamicLink});
    Log::Debug("Firebase Plugin.Initialized2");

    FirebaseState::Instance().Initialized = true;
    if (auto& plugin = SDK::GetInstance().firebasePlugin) plugin->Use();
    Log::Debug("Firebase Plugin.Initialized4");
    Sdk::ChangeableConfig::Instance().FetchData();
}

void CrashlyticsInit::OnFrame() {
    const uint64_t player = KnownPlayerId();
    if (FirebaseState::Instance().Initialized && player != 0 && player != toldPlayerId) {
        const std::string id = std::to_string(player);
        AppServices::Get().SetAnalyticsUserId(id);
        AppServices::Get().SetCrashReportUserId(id);
        // Messages to this player have to reach this phone from now on.
        if (toldPlayerId != 0 && !Sdk::SavedCommon().firebaseInstanceId.empty()) tokenUpdated = true;
        toldPlayerId = player;
    }
    if (tokenUpdated && Sdk::AccountManager::Instance().HasLogin() && Sdk::APIManager::Instance().HasNetwork())
        SendToken();
}

void CrashlyticsInit::OnTokenReceived(const std::string& token) {
    Log::Debug("Firebase Received Registration Token: ");
    Sdk::EventManager::Trigger(Sdk::FirebaseInstanceIdReceived{token});
    Sdk::BIManager::Instance().SendCommonGameEvent(Protocol::COMMON_GAME_EVENT_TYPE_FIREBASE_ID_UPDATED, {token});
    if (Sdk::StorageManager::Instance().Inited()) Sdk::SavedCommon().firebaseInstanceId = token;
    tokenUpdated = true;
}

void CrashlyticsInit::SendToken() {
    tokenUpdated = false;
    Protocol::CBindFirebase request;
    request.set_firebase_instance_id(std::string(Sdk::SavedCommon().firebaseInstanceId));
    auto retry = [this](Protocol::ErrorCode, const std::string&, const auto*) {
        Log::Debug("new firebase token sent to server failed, retrying");
        After(this, tokenRetrySeconds, [this] { tokenUpdated = true; });
    };
    Sdk::APIManager::Instance().Send<Protocol::CBindFirebase, Protocol::SBindFirebase>(
        request, [](const auto&) { Log::Debug("new firebase token sent to server"); }, {this, retry});
}

void CrashlyticsInit::OnMessageReceived(const std::optional<AppServices::Texts>& data) {
    std::string pairs;
    for (const auto& [key, value] : data.value_or(AppServices::Texts()))
        pairs += Format("Key:{0} Value: {1}", key, value);
    if (!pairs.empty()) Log::Debug("Firebase Received a new message: {0}", pairs);
    Sdk::EventManager::Trigger(Sdk::FireBaseOnMessageReceivedEvent{data});
}

void CrashlyticsInit::OnDynamicLink(const std::string& url) {
    std::string_view host = url;
    if (size_t scheme = host.find("://"); scheme != host.npos) host.remove_prefix(scheme + 3);
    host = host.substr(0, host.find_first_of(":/?#"));
    Log::Debug("Received dynamic link {0}", url);
    Log::Debug("Received dynamic link Host {0}", host);
    Log::Debug("Received dynamic link HostType {0}",
               host.find_first_not_of("0123456789.") == host.npos ? "IPv4" : "Dns");
    Log::Debug("Received dynamic link Query {0}", url.substr(std::min(url.find('?'), url.size())));
    Sdk::EventManager::Trigger(Sdk::DeepLinkEvent::Data(Sdk::Utils::ParseQueryString(url)));
}

}
