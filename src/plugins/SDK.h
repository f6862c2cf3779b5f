#pragma once
// The facade through which the game reaches the outside services. SDKManagerPack starts it once, after the gameplay
// subsystems. Any field may be null: before the start, when the plugin configuration leaves the service out, or when it
// failed to start. Treat null as a service that is not there.
//
//   if (auto& login = SDK::GetInstance().loginService) login->Login({Constants::kUserPermissionBasicInfo});
#include <memory>
#include <string>
#include <string_view>

#include "framework/Replaceable.h"
#include "framework/Singleton.h"
#include "platform/core/Log.h"

namespace Bridgekit {

class AdjustPlugin;
class AdsEventDispatcher;
class AdsManager;
class APTPlugin;
class FirebasePlugin;
class GroupLogProvider;
class IDataStatProvider;
class IUserLogin;
class UserLoginDispatcher;

enum class LogType { Error, Assert, Warning, Log, Exception };

// The purchase client belongs to the store, which provides this to have it created in its turn.
class PurchaseClient : public Framework::Replaceable<PurchaseClient> {
public:
    virtual Platform::Object* Create() { return nullptr; }
};

class SDK : public Framework::Singleton<SDK> {
public:
    static SDK& GetInstance() { return Instance(); }

    void Initialize(bool isLowPowerDevice);  // only the first call counts, even if it failed
    static bool GetiOSAddSignInWithAppleState();
    void DisposePlugin(const std::string& pluginId);
    void Clear() {}

    std::shared_ptr<UserLoginDispatcher> loginDispatcher, AppleLoginDispatcher;
    std::shared_ptr<IUserLogin> loginService, AppleLoginService;
    std::shared_ptr<AdsEventDispatcher> m_AdsDispather;
    Platform::Ref<AdsManager> m_AdsManager;
    std::shared_ptr<GroupLogProvider> logService;
    Platform::Ref<Platform::Object> iapManager;
    // These three are set even if their start failed.
    std::shared_ptr<AdjustPlugin> adjustPlugin;
    std::shared_ptr<FirebasePlugin> firebasePlugin;
    std::shared_ptr<APTPlugin> AptPlugin;
    // These are adjustPlugin and firebasePlugin, once they have started.
    std::shared_ptr<IDataStatProvider> dataProvider, firebase;

    // These log a line inside a banner of asterisks.
    static void FormatDebug(std::string_view format, const auto&... args) {
        Platform::Log::Debug(Banner("log", format), args...);
    }
    static void FormatWarning(std::string_view format, const auto&... args) {
        Platform::Log::Warning(Banner("warning", format), args...);
    }
    static void FormatError(std::string_view format, const auto&... args) {
        Platform::Log::Error(Banner("error", format), args...);
    }
    // Sends an exception to the game's analytics and ignores every other type.
    static void LogMessageReceived(const std::string& message, const std::string& stackTrace, LogType type);

private:
    static std::string Banner(std::string_view tag, std::string_view format);
    static void LoadConfig();
    void InitializeAllServices(bool isLowPowerDevice);

    bool isInitialized = false;
};

}

extern template class Framework::Singleton<Bridgekit::SDK>;
