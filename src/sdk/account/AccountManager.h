#pragma once
// The player's login at the game server: by device, by the token of the last login, by a social account, an Apple id or
// an e-mail address, and what is bound to the account. A token that ran out is renewed by itself; who is logged out is
// logged in again every half minute once the game has asked for a login.
//
//   AccountManager::Instance().Login({this, &LoginWindow::OnLoggedIn});
#include <functional>
#include <memory>
#include <string>

#include "framework/Manager.h"
#include "platform/core/Callback.h"
#include "platform/time/Routine.h"
#include "sdk/core/OutsideServices.h"

namespace Protocol {
class CLogin;
class SLogin;
enum ErrorCode : int;
}

namespace Sdk {

enum class LoginStatus {
    Logout,        // no usable token and no login under way
    LoginLocking,  // a login is under way; no second one may begin
    Login,
    TokenExpired,  // to be renewed
};

class AccountManager : public Framework::Manager<AccountManager> {
public:
    using Result = Platform::Callback<bool>;           // with the check of the server's copy of the save
    using CodeResult = Platform::Callback<bool, int>;  // and the number of the error, 0 when it went well

    LoginStatus Status() const { return loginStatus; }
    bool HasLogin() const { return loginStatus == LoginStatus::Login; }
    const std::string& Token() const { return token; }
    const std::string& RefreshToken() const { return refreshToken; }
    const Protocol::SLogin* LoginResult() const { return loginResult.get(); }  // null before this run's first login

    // The way is chosen by what is known of the player. `cancelled`: the player closed the sign-in of another service.
    void Login(Result result = nullptr, Platform::Callback<> cancelled = nullptr);
    void LoginWithEmailAndPassword(const std::string& email, const std::string& password, Result result);
    void LoginWithEmailAndVerifyCode(const std::string& email, const std::string& code, Result result);
    // Called whenever Login found or made a login.
    Platform::CallbackList<> loggedIn;

    // Binding joins an outside account to this player. One that belongs to another player logs in as that player.
    bool HasBindFacebook() const;
    bool HasBindApple() const;
    bool HasBindEmail() const;
    const std::string& GetFacebookId() const;
    void BindFacebook(Result result, Platform::Callback<> cancelled = nullptr);
    void BindApple(Result result, Platform::Callback<> cancelled = nullptr);
    void EmailAccountC2SSendAddress(const std::string& address, CodeResult result);  // mails a code to the player
    void EmailAccountBindEmailVerify(const std::string& address, const std::string& code, CodeResult result);
    void LogoutWithFacebook(Result result);
    void LogoutWithApple(Result result);
    void LogoutWithEmailAccount(Result result);

    // Forgets the login, for another player or a deleted account.
    void Clear();
    // The server has deleted the account, but the player plays on. The next login brings a new one for their save.
    void LeaveDeletedAccount();
    // For whoever leaves: sends the save once more, so that nothing is missing where they go on, and then calls `next`.
    Platform::Routine SendSave(double patience, std::function<void()> next);

    // The server refuses our token; the account was used on another device.
    void OnTokenExpire();
    void OnRefreshTokenExpire();
    // No login by itself before the player asks for one. It would end the one on their other device.
    void WaitForPlayer() { loginCalled = false; }
    // Gives up a token whose time is over by the device's clock, so that requests wait for a new one and do not fail.
    void RenewTokenIfDue();

    void InitImmediately() override;
    void OnFrame() override;

private:
    void RefreshActiveDays();
    bool CanLoginByItself() const;
    bool IsRenewing() const;
    void CheckProfile(int attempts, Result result);
    Platform::Routine ResumeLogin(Result result, Platform::Callback<> cancelled);
    void LoginWithDeviceId(Result result);
    void Relogin(Result result);
    void RequestLogin(Protocol::CLogin& request, Result result);
    void ForgetGroups();
    void OnLoginFailure(Protocol::ErrorCode error, const std::string& message);
    void OnLoginSuccess(const Protocol::SLogin& response);
    void UpdateStorageAfterLogin(const Protocol::SLogin& response);
    void OnProfileReplaced();

    // In AccountBinding.cpp, the same for both kinds of outside accounts.
    template <class Social>
    void SignIn(Result result, Platform::Callback<> cancelled, std::function<void(const SignInService::Answer&)> next);
    template <class Social>
    void LoginWith(const SignInService::Answer& answer, Result result);
    template <class Social>
    void Bind(Result result, Platform::Callback<> cancelled);
    template <class Social>
    Platform::Routine BindAfterLogin(SignInService::Answer answer, Result result);
    template <class Social>
    void Unbind(Result result);
    void LoginWithBoundAccount(Result result, Platform::Callback<> cancelled);
    bool ReauthFacebookToken(Result result);  // returns false if none is due

    LoginStatus loginStatus = LoginStatus::Logout;
    std::string token, refreshToken;
    uint64_t tokenExpire = UINT64_MAX;  // device milliseconds
    std::shared_ptr<Protocol::SLogin> loginResult;
    bool loginCalled = false;
    double autoLoginTimer = 0, activeTimer = 0;
};

}

extern template class Framework::Manager<Sdk::AccountManager>;
