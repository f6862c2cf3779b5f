#pragma once
// Announces the results of one login provider, on the main thread. The user record may be null.
//
//   SDK::GetInstance().loginDispatcher->onLoginOver.Add({this, &SocialLogin::OnLoginOver});
//   void SocialLogin::OnLoginOver(const std::string& pluginId, const UserInfo* user, const SDKError& error);
#include <string>

#include "framework/Singleton.h"
#include "platform/core/Callback.h"
#include "plugins/login/IUserLogin.h"

namespace Bridgekit {

using UserLoginCallback = Platform::Callback<const std::string& /*pluginId*/, const UserInfo*, const SDKError&>;

class UserLoginDispatcher : public Framework::Singleton<UserLoginDispatcher> {
public:
    static UserLoginDispatcher& GetInstance() { return Instance(); }  // the providers use those of the facade instead

    using Listeners = Platform::CallbackList<const std::string&, const UserInfo*, const SDKError&>;
    Listeners onLoginOver, onLogoutOver, onRefreshUserInfoOver, onChangePermissionOver, onReauthAccessTokenOver;

    void ProcessLoginOver(const std::string& pluginId, const UserInfo* user, const SDKError& error) {
        Raise(onLoginOver, pluginId, user, error);
    }
    void ProcessLogoutOver(const std::string& pluginId, const UserInfo* user, const SDKError& error) {
        Raise(onLogoutOver, pluginId, user, error);
    }
    void ProcessRefreshUserInfoOver(const std::string& pluginId, const UserInfo* user, const SDKError& error) {
        Raise(onRefreshUserInfoOver, pluginId, user, error);
    }
    void ProcessChangePermissionOver(const std::string& pluginId, const UserInfo* user, const SDKError& error) {
        Raise(onChangePermissionOver, pluginId, user, error);
    }
    void ProcessReauthAccessTokenOver(const std::string& pluginId, const UserInfo* user, const SDKError& error) {
        Raise(onReauthAccessTokenOver, pluginId, user, error);
    }

private:
    // The listeners get a copy, because one of them may log out, which destroys the provider's record.
    static void Raise(const Listeners& listeners, std::string pluginId, const UserInfo* user, const SDKError& error) {
        const UserInfo copy = user ? *user : UserInfo{};
        listeners.Raise(pluginId, user ? &copy : nullptr, error);
    }
};

}
