#include "plugins/SDK.h"

#include "platform/net/Http.h"
#include "plugins/ProviderGroups.h"
#include "plugins/ads/AdsEventDispatcher.h"
#include "plugins/ads/AdsManager.h"
#include "plugins/analytics/AdjustPlugin.h"
#include "plugins/analytics/FirebasePlugin.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/login/AppleSignInPlugin.h"
#include "plugins/login/FacebookSDKPlugin.h"
#include "plugins/login/UserLoginDispatcher.h"
#include "plugins/services/APTPlugin.h"
#include "plugins/services/DeepLinkPlugin.h"
#include "plugins/services/UmpManager.h"
#include "plugins/util/Util.h"
#include "protocol/bi.pb.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/DeviceHelper.h"

namespace Bridgekit {

namespace {

// Logs a failure of the step behind its label, so that the start-up goes on.
void Isolated(const char* label, const auto& step) {
    try {
        step();
    } catch (const std::exception& error) {
        Platform::Log::Error("{0}{1}", label, error.what());
    }
}

template <class Provider>
std::shared_ptr<Provider> StartedLogin(std::shared_ptr<UserLoginDispatcher> dispatcher) {
    auto provider = std::make_shared<Provider>(std::move(dispatcher));
    provider->Initialize();
    return provider;
}

}

void SDK::Initialize(bool isLowPowerDevice) {
    if (std::exchange(isInitialized, true)) return;
    Isolated("exceptions :", [&] {
        LoadConfig();
        InitializeAllServices(isLowPowerDevice);
    });
}

void SDK::LoadConfig() {
    PluginsInfoManager::Instance();
}

void SDK::InitializeAllServices(bool isLowPowerDevice) {
    const PluginsInfoManager& plugins = PluginsInfoManager::Instance();
    DeepLinkPlugin::Instance().Init();

    if (plugins.UsePlugin(Constants::FireBase))
        Isolated("Firebase初始化失败 原因：", [&] {
            firebasePlugin = std::make_shared<FirebasePlugin>();
            firebasePlugin->Initialize();
            firebase = firebasePlugin;
        });

    loginDispatcher = std::make_shared<UserLoginDispatcher>();
    if (plugins.UsePlugin(Constants::FaceBook))
        Isolated("Facebook初始化失败 原因：", [&] { loginService = StartedLogin<FacebookSDKPlugin>(loginDispatcher); });

    AppleLoginDispatcher = std::make_shared<UserLoginDispatcher>();
    if (GetiOSAddSignInWithAppleState())
        Isolated("AppleSignInPlugin初始化失败 原因：",
                 [&] { AppleLoginService = StartedLogin<AppleSignInPlugin>(AppleLoginDispatcher); });

    if (plugins.UsePlugin(Constants::Adjust))
        Isolated("Adjust初始化失败 原因：", [&] {
            adjustPlugin = std::make_shared<AdjustPlugin>();
            adjustPlugin->Initialize();
            dataProvider = adjustPlugin;
        });

    m_AdsDispather = std::make_shared<AdsEventDispatcher>();
    Isolated("广告系统初始化失败 原因：", [&] {
        m_AdsManager = &AdsManager::Instance();
        m_AdsManager->Initialize(isLowPowerDevice);
    });

    logService = std::make_shared<GroupLogProvider>();
    Isolated("IAP初始化失败 原因：", [&] { iapManager = PurchaseClient::Get().Create(); });

    if (plugins.UsePlugin(Constants::APT))
        Isolated("Android Performance Tuner初始化失败 原因：", [&] {
            AptPlugin = std::make_shared<APTPlugin>();
            AptPlugin->Initialize();
        });

    UmpManager::Instance().Init();
    Platform::Http::SetDefaultUserAgent(Sdk::DeviceHelper::GetUserAgent());
}

// Only a build for iOS offers it.
bool SDK::GetiOSAddSignInWithAppleState() {
    return false;
}

void SDK::DisposePlugin(const std::string& pluginId) {
    if (loginService) loginService->DisposePlugin(pluginId);
    if (m_AdsManager) m_AdsManager->Clear();
    if (logService) logService->DisposePlugin(pluginId);
    FormatDebug("Bridgekit.DisposePlugin ----> {0} is disposed!", pluginId);
}

std::string SDK::Banner(std::string_view tag, std::string_view format) {
    const std::string rule = std::string(49, '*') + '\n';
    return Platform::Format("{0}{0}      [Bridgekit {1}]      {2}\n{0}{0}", rule, tag, format);
}

void SDK::LogMessageReceived(const std::string& message, const std::string& stackTrace, LogType type) {
    if (type != LogType::Exception) return;
    Protocol::BiEventCommon::ErrorEvent error;
    error.set_errmsg(message);
    error.set_log_type("Exception");
    for (const std::string& line : Util::Split(stackTrace, '\n')) error.add_stacks(line);
    Sdk::BIManager::Instance().SendErrorEvent(error);
}

}

template class Framework::Singleton<Bridgekit::SDK>;
