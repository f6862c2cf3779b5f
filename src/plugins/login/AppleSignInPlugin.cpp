#include "plugins/login/AppleSignInPlugin.h"

#include "platform/core/Log.h"
#include "platform/data/Preferences.h"
#include "platform/time/Timers.h"

namespace Bridgekit {

using namespace Platform;

void AppleSignInPlugin::Initialize() {
    m_PluginDefine = {"", Constants::Apple, "1.0"};
    if (!DeviceSignIn::Get().IsSupported()) return;
    authManager = &DeviceSignIn::Get();
    authManager->onCredentialsRevoked = [](const std::string&) {};
    if (Preferences::Has(AppleUserIdKey)) CheckCredentialStatusForUserId(Preferences::GetText(AppleUserIdKey));
    Every(
        this, "OnUpdate", 0, 0, [this] { OnUpdate(); }, ClockKind::Real);
}

void AppleSignInPlugin::OnUpdate() {
    if (authManager) authManager->Update();
}

void AppleSignInPlugin::CheckCredentialStatusForUserId(const std::string& userId) {
    using State = DeviceSignIn::CredentialState;
    if (!authManager) return;
    authManager->GetCredentialState(userId, [](State state) {
        if (state == State::Revoked || state == State::NotFound) Preferences::Delete(AppleUserIdKey);
    });
}

void AppleSignInPlugin::AttemptNormalLogin() {
    if (!authManager) return OnFailure({DeviceSignIn::ErrorCode::NotHandled, "this platform has no such sign-in"});
    authManager->LogIn({.fullName = true, .email = true}, {this, &AppleSignInPlugin::OnSuccess},
                       {this, &AppleSignInPlugin::OnFailure});
}

void AppleSignInPlugin::AttemptQuickLogin() {
    if (!authManager) return AttemptNormalLogin();
    auto onError = [this](const DeviceSignIn::Error& error) {
        error.code == DeviceSignIn::ErrorCode::Canceled ? OnFailure(error) : AttemptNormalLogin();
    };
    authManager->QuickLogIn({this, &AppleSignInPlugin::OnSuccess}, {this, onError});
}

void AppleSignInPlugin::OnSuccess(const DeviceSignIn::Credential& credential) {
    UserInfo& user = userInfo.emplace(UserInfo{
        .userId = credential.userId, .userToken = credential.userId, .status = Constants::kLoginStatusUserLogin});
    if (credential.isAccountId) {
        Preferences::SetText(AppleUserIdKey, credential.userId);
        user.userName = credential.fullName.value_or("");
        user.email = credential.email.value_or("");
        user.appleIdentityToken = credential.identityToken.value_or("");
        user.appleAuthorizationCode = credential.authorizationCode.value_or("");
    }
    Log::Debug("AppleSignInPlugin----- user id = {0}", user.userId);
    dispatcher->ProcessLoginOver(Constants::Apple, &user, {});
}

void AppleSignInPlugin::OnFailure(const DeviceSignIn::Error& error) {
    using Code = DeviceSignIn::ErrorCode;
    constexpr const char* codeNames[] = {"Unknown", "Canceled", "InvalidResponse", "NotHandled", "Failed"};
    Log::Debug("AppleSignInPlugin----- errCode {0} {1}",
               codeNames[static_cast<int>(error.code) - static_cast<int>(Code::Unknown)], error.text);
    const int code = error.code == Code::Canceled ? Constants::kErrorUserCanceled : Constants::kErrorUnknown;
    dispatcher->ProcessLoginOver(Constants::Apple, GetUserInfo(), {code, 0, error.text});
}

void AppleSignInPlugin::Logout() {
    userInfo.reset();
    dispatcher->ProcessLogoutOver(Constants::Apple, nullptr, {});
}

}
