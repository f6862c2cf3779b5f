#pragma once
// The login provider over the device maker's sign-in. It can sign in and out; the other operations throw.
#include <memory>
#include <stdexcept>
#include <string>

#include "platform/device/services/SignIn.h"
#include "plugins/login/UserLoginDispatcher.h"

namespace Bridgekit {

class AppleSignInPlugin : public IUserLogin {
public:
    static constexpr const char* AppleUserIdKey = "AppleUserId";  // the preference with the last user's id

    explicit AppleSignInPlugin(std::shared_ptr<UserLoginDispatcher> dispatcher) : dispatcher(std::move(dispatcher)) {}
    void Initialize();
    void DisposePlugin(const std::string&) override { m_PluginDefine = {}; }
    void OnUpdate();

    bool CheckLoggedIn() const override { return userInfo.has_value(); }
    void Login(const Permissions&) override { AttemptNormalLogin(); }
    void Logout() override;
    void AttemptNormalLogin();
    void AttemptQuickLogin();  // falls back to the normal login, unless the player cancels
    void CheckCredentialStatusForUserId(const std::string& userId);

    void ReauthToken(const Permissions&) override { NotImplemented(); }
    void RefreshUserInfo() override { NotImplemented(); }
    void ChangePermission(const Permissions&) override { NotImplemented(); }
    void LogAdEvent(AD_Type, AD_Event_Type) override { NotImplemented(); }
    void LogPurchaseEvent(double, const std::string&, const std::string&) override { NotImplemented(); }

private:
    [[noreturn]] static void NotImplemented() { throw std::logic_error("this sign-in does not support the operation"); }
    void OnSuccess(const Platform::DeviceSignIn::Credential& credential);
    void OnFailure(const Platform::DeviceSignIn::Error& error);

    std::shared_ptr<UserLoginDispatcher> dispatcher;
    Platform::Ref<Platform::DeviceSignIn> authManager;  // null if the platform has no such sign-in
};

}
