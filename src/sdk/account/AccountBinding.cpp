// Signing in with accounts at other services, and binding them to the player.
#include "platform/core/Log.h"
#include "platform/data/Preferences.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/AccountManager.h"
#include "sdk/account/Shorthands.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/StorageManager.h"

namespace Sdk {

namespace Log = Platform::Log;
using namespace Protocol;
using Platform::Preferences, Platform::Routine;

namespace {

constexpr auto reauthKey = "FBAccessTokenReauth";

// `next` comes even if the comparison has no answer, since StorageManager goes on asking. It hears whether the player
// is still the same.
void CompareSave(const std::function<void(bool isSamePlayer)>& next) {
    const uint64_t player = SavedCommon().playerId;
    StorageManager::Instance().GetOrCreateProfile([=](bool) { next(SavedCommon().playerId == player); });
}

void Report(CommonGameEventType step) {
    BIManager::Instance().SendCommonGameEvent(step);
}

struct Facebook {
    using CBind = CBindFacebook;
    using SBind = SBindFacebook;
    using CUnbind = CUnbindFacebook;
    using SUnbind = SUnbindFacebook;
    static constexpr auto name = "facebook";
    static constexpr ErrorCode ownedByOther = FACEBOOK_ALREADY_BINDED_ERROR;
    static SignInService* Service() { return FacebookSignIn::Find(); }
    static auto& Id() { return SavedCommon().facebookId; }
    static bool IsComplete(const SignInService::Answer& answer) { return !answer.token.empty(); }
    static void Vouch(auto& request, const SignInService::Answer& answer) {
        request.set_facebook_token(answer.token);
        request.set_is_facebook_limited_mode(answer.limited);
    }
    static void OnBound(const SBind& response) {
        Fill(SavedCommon().facebookId, response.facebook_id());
        Fill(SavedCommon().facebookName, response.facebook_name());
        Fill(SavedCommon().facebookEmail, response.facebook_email());
    }
};

struct Apple {
    using CBind = CBindApple;
    using SBind = SBindApple;
    using CUnbind = CUnbindApple;
    using SUnbind = SUnbindApple;
    static constexpr auto name = "apple";
    static constexpr ErrorCode ownedByOther = APPLE_ID_ALREADY_BINDED_ERROR;
    static SignInService* Service() { return AppleSignIn::Find(); }
    static auto& Id() { return SavedCommon().appleAccountId; }
    static bool IsComplete(const SignInService::Answer& answer) {
        return !answer.token.empty() && !answer.authorizationCode.empty();
    }
    static void Vouch(auto& request, const SignInService::Answer& answer) {
        request.set_apple_identity_token(answer.token);
        request.set_apple_authorization_code(answer.authorizationCode);
    }
    static void OnBound(const SBind& response) { Fill(SavedCommon().appleAccountId, response.apple_account_id()); }
};

}

// Logging in.

template <class Social>
void AccountManager::SignIn(Result result, Platform::Callback<> cancelled,
                            std::function<void(const SignInService::Answer&)> next) {
    if (!Social::Service()) return result(false);
    Social::Service()->Login({this, [=](const SignInService::Answer& answer) {
                                  if (answer.end == SignInService::Answer::End::Cancelled && cancelled)
                                      cancelled();
                                  else if (answer.end != SignInService::Answer::End::Success ||
                                           !Social::IsComplete(answer))
                                      result(false);
                                  else
                                      next(answer);
                              }});
}

template <class Social>
void AccountManager::LoginWith(const SignInService::Answer& answer, Result result) {
    loginCalled = true;
    CLogin request;
    Social::Vouch(request, answer);
    RequestLogin(request, result);
}

void AccountManager::LoginWithBoundAccount(Result result, Platform::Callback<> cancelled) {
    if (HasBindFacebook())
        SignIn<Facebook>(result, cancelled, [=, this](const auto& answer) { LoginWith<Facebook>(answer, result); });
    else
        SignIn<Apple>(result, cancelled, [=, this](const auto& answer) { LoginWith<Apple>(answer, result); });
}

bool AccountManager::ReauthFacebookToken(Result result) {
    if (Preferences::GetInt(reauthKey) != 1) return false;
    Report(COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_POP);
    EventManager::Trigger(ReauthFacebookAccessTokenPopEvent{});
    auto onAnswer = [=, this](const SignInService::Answer& answer) {
        if (answer.end != SignInService::Answer::End::Success || answer.token.empty()) {
            Report(COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_FAILURE);
            EventManager::Trigger(ReauthFacebookAccessTokenFailureEvent{});
            return result(false);
        }
        Report(COMMON_GAME_EVENT_TYPE_REAUTH_FACEBOOK_ACCESS_TOKEN_SUCCESS);
        EventManager::Trigger(ReauthFacebookAccessTokenSuccessEvent{});
        Preferences::SetInt(reauthKey, 0);
        LoginWith<Facebook>(answer, result);
    };
    if (FacebookSignIn* facebook = FacebookSignIn::Find())
        facebook->ReauthFacebookToken({this, onAnswer});
    else
        onAnswer({});
    return true;
}

// Binding.

template <class Social>
void AccountManager::Bind(Result result, Platform::Callback<> cancelled) {
    if (!Social::Id().empty()) return result(true);
    SignIn<Social>(result, cancelled, [=, this](const SignInService::Answer& answer) {
        Start(this, BindAfterLogin<Social>(answer, result));
    });
}

// A login that is under way decides whether there is a player to bind the account to.
template <class Social>
Routine AccountManager::BindAfterLogin(SignInService::Answer answer, Result result) {
    while (IsRenewing()) co_await Platform::NextFrame();
    if (!HasLogin()) {
        if (SavedCommon().playerId) ForgetGroups();  // The account may be another player's.
        LoginWith<Social>(answer, result);
        co_return;
    }
    typename Social::CBind request;
    Social::Vouch(request, answer);
    APIManager::Instance().Send<typename Social::CBind, typename Social::SBind>(
        request,
        {this,
         [=](const auto& response) {
             Social::OnBound(response);
             CompareSave([=](bool isSamePlayer) { result(isSamePlayer); });
         }},
        {this, [=, this](ErrorCode error, const std::string& message, const auto*) {
             Log::Error("bind {0} failure errno {1} errmsg {2}", Social::name, NameOf(error), message);
             if (error != Social::ownedByOther) return result(false);
             auto leave = [=, this, self = Platform::Ref(this)](bool) {
                 constexpr double patience = 10;  // seconds
                 if (!self) return;
                 Start(this, SendSave(patience, [=, this] {
                           Clear();
                           LoginWith<Social>(answer, result);
                       }));
             };
             // Nothing is sent before the comparison. After a start without a network that may be hours of play.
             SaveComparison::IsDone() ? leave(true) : CompareSave(leave);
         }});
}

template <class Social>
void AccountManager::Unbind(Result result) {
    if (!Social::Service()) return result(false);
    typename Social::CUnbind request;
    request.set_device_id(DeviceHelper::GetDeviceId());
    APIManager::Instance().Send<typename Social::CUnbind, typename Social::SUnbind>(
        request,
        {this,
         [=, this](const auto&) {
             Social::Service()->LogOut({this, [=](bool success) {
                                            if (success) Social::Id() = "";
                                            result(success);
                                        }});
         }},
        {this, [=](ErrorCode, const std::string&, const auto*) { result(false); }});
}

bool AccountManager::HasBindFacebook() const {
    return !SavedCommon().facebookId.empty();
}
const std::string& AccountManager::GetFacebookId() const {
    return SavedCommon().facebookId;
}
bool AccountManager::HasBindApple() const {
    return AppleSignIn::Find() && !SavedCommon().appleAccountId.empty();
}
bool AccountManager::HasBindEmail() const {
    return !SavedCommon().email.empty();
}
void AccountManager::BindFacebook(Result result, Platform::Callback<> cancelled) {
    Bind<Facebook>(result, cancelled);
}
void AccountManager::BindApple(Result result, Platform::Callback<> cancelled) {
    Bind<Apple>(result, cancelled);
}
void AccountManager::LogoutWithFacebook(Result result) {
    Unbind<Facebook>(result);
}
void AccountManager::LogoutWithApple(Result result) {
    Unbind<Apple>(result);
}

// The e-mail address.

void AccountManager::LogoutWithEmailAccount(Result result) {
    CUnbindEmailVerify request;
    request.set_device_id(DeviceHelper::GetDeviceId());
    APIManager::Instance().Send<CUnbindEmailVerify, SUnbindEmailVerify>(
        request,
        {this,
         [=](const auto&) {
             SavedCommon().email = "";
             result(true);
         }},
        {this, [=](ErrorCode, const std::string&, const auto*) { result(false); }});
}

void AccountManager::EmailAccountC2SSendAddress(const std::string& address, CodeResult result) {
    CSendEmailVerify request;
    request.set_email(address);
    APIManager::Instance().Send<CSendEmailVerify, SSendEmailVerify>(
        request, {this, [=](const auto&) { result(true, 0); }},
        {this, [=](ErrorCode error, const std::string& message, const auto*) {
             Log::Error(" [EmailAccount] send address failure, errorCode: {0}, errorMsg: {1}", error, message);
             result(false, error);
         }});
}

void AccountManager::EmailAccountBindEmailVerify(const std::string& address, const std::string& code,
                                                 CodeResult result) {
    CBindEmailVerify request;
    request.set_email(address);
    request.set_verify(code);
    APIManager::Instance().Send<CBindEmailVerify, SBindEmailVerify>(
        request,
        {this,
         [=](const SBindEmailVerify& response) {
             Fill(SavedCommon().email, response.email());
             CompareSave([=](bool isSamePlayer) { result(isSamePlayer, 0); });
         }},
        {this, [=](ErrorCode error, const std::string&, const auto*) { result(false, error); }});
}

}
