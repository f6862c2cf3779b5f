#include "sdk/account/AccountManager.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/core/Number.h"
#include "platform/data/Digest.h"
#include "platform/data/Preferences.h"
#include "platform/device/DeviceFacts.h"
#include "platform/time/Durations.h"
#include "platform/time/Timers.h"
#include "protocol/AnalyticsNames.h"
#include "protocol/Names.h"
#include "protocol/account.pb.h"
#include "protocol/error_code.pb.h"
#include "sdk/account/ABTestManager.h"
#include "sdk/account/ChangeableConfig.h"
#include "sdk/account/GameProfileServer.h"
#include "sdk/account/PlayerPropertiesManager.h"
#include "sdk/account/Shorthands.h"
#include "sdk/api/APIManager.h"
#include "sdk/api/BIManager.h"
#include "sdk/api/ServerDay.h"
#include "sdk/core/ConfigurationController.h"
#include "sdk/core/DeviceHelper.h"
#include "sdk/core/EventManager.h"
#include "sdk/core/SdkEvents.h"
#include "sdk/core/SystemInfomation.h"
#include "sdk/core/Utils.h"
#include "sdk/storage/SaveComparison.h"
#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Profile.h"

namespace Sdk {

namespace Log = Platform::Log;
using namespace Protocol;
using Platform::Clock, Platform::DayMs, Platform::SecondMs;
using Platform::Preferences;
using Platform::Routine;

namespace {

constexpr double autoLoginInterval = 30, activeInterval = 20;  // seconds
constexpr auto tokenKey = "token", refreshTokenKey = "refreshToken", tokenExpireKey = "tokenExpire",
               tokenPlayerKey = "tokenPlayer";
constexpr uint64_t renewalLeadMs = 60'000;  // so that a token does not expire while a request is on its way
constexpr int profileAttempts = 5;
constexpr auto wasSilentKey = "ProfileServerWasSilent";

uint64_t Now() {
    return static_cast<uint64_t>(Clock::DeviceMs());
}
void SendGameEvent(CommonGameEventType type, std::vector<std::string> params = {}) {
    BIManager::Instance().SendCommonGameEvent(type, std::move(params));
}

// The token travels in a header of every request.
bool IsUsableToken(const std::string& token) {
    return !token.empty() && std::ranges::none_of(token, [](unsigned char letter) { return letter < ' '; });
}

template <class Saved>
void Replace(Saved& saved, const std::string& text) {
    if (!text.empty()) saved = text;
}

// After a kill between a login and the next save, the save is another player's, and a lost one is nobody's. Then a new
// login tells who the player is, before their copy on the server is compared with what lies here.
bool IsTokenOfSavedPlayer() {
    const uint64_t player = SavedCommon().playerId;
    const auto noted = Platform::ParseNumber<uint64_t>(Preferences::GetText(tokenPlayerKey));
    return player != 0 && (!noted || *noted == player);  // Older versions of the program noted none.
}

void ForgetBindings(StorageCommon& common) {
    common.extensions.Clear();
    auto forget = [](auto&... fields) { ((fields = ""), ...); };
    forget(common.facebookId, common.facebookName, common.facebookEmail, common.email, common.appleAccountId);
}

// Whoever has chosen no name goes by their number. The save may go on under another one.
void ForgetNumberedName(uint64_t player) {
    auto& name = SavedHome().avatarData->userName;
    if (name == "Player " + Utils::PlayerIdToString(player)) name = "";
}

}

// The state of the login.

void AccountManager::InitImmediately() {
    // Older versions of the program left them in plain text.
    token = Utils::ReadFromLocal(tokenKey, Preferences::GetText(tokenKey));
    refreshToken = Utils::ReadFromLocal(refreshTokenKey, Preferences::GetText(refreshTokenKey));
    tokenExpire = Platform::ParseNumber<uint64_t>(Preferences::GetText(tokenExpireKey)).value_or(UINT64_MAX);
    if (!token.empty() && Now() < tokenExpire && IsTokenOfSavedPlayer())
        loginStatus = LoginStatus::Login;
    else if (!refreshToken.empty())
        loginStatus = LoginStatus::TokenExpired;
    StorageManager::Instance().SetProfileServer(std::make_unique<GameProfileServer>());
    EventManager::Subscribe<ProfileReplacedEvent>({this, [this](const ProfileReplacedEvent&) { OnProfileReplaced(); }});
}

void AccountManager::Clear() {
    token.clear();
    refreshToken.clear();
    loginStatus = LoginStatus::Logout;
    for (const char* key : {tokenKey, refreshTokenKey, tokenExpireKey, tokenPlayerKey}) Preferences::Delete(key);
    ForgetGroups();
}

void AccountManager::LeaveDeletedAccount() {
    Clear();
    ForgetBindings(SavedCommon());
}

// What the server has decided for this player. The next one is asked about anew, and that answer may get lost.
void AccountManager::ForgetGroups() {
    ABTestManager::Forget();
    PlayerPropertiesManager::Forget();
    ChangeableConfig::Instance().ForgetGroups();
}

void AccountManager::OnTokenExpire() {
    token.clear();
    tokenExpire = UINT64_MAX;
    Preferences::Delete(tokenKey);
    Preferences::Delete(tokenExpireKey);
    if (loginStatus == LoginStatus::Login) loginStatus = LoginStatus::TokenExpired;
}

void AccountManager::RenewTokenIfDue() {
    // A token that lives hardly longer than the lead would be renewed without end.
    bool isShortLived = loginResult && loginResult->expire() < 2 * renewalLeadMs;
    if (loginStatus == LoginStatus::Login && !refreshToken.empty() && !isShortLived &&
        Now() + renewalLeadMs >= tokenExpire)
        OnTokenExpire();
}

void AccountManager::OnRefreshTokenExpire() {
    Log::Info("[异地登录] OnRefreshTokenExpire");
    refreshToken.clear();
    Preferences::Delete(refreshTokenKey);
    loginStatus = LoginStatus::Logout;
    EventManager::Trigger(AccountLoginOtherDeviceEvent{});
    SendGameEvent(COMMON_GAME_EVENT_TYPE_ACCOUNT_LOGIN_OTHER_DEVICE);
}

void AccountManager::OnFrame() {
    double passed = Clock::FrameTime();
    // An expired token without one to renew it needs a new login, like being logged out.
    bool loggedOut =
        loginStatus == LoginStatus::Logout || (loginStatus == LoginStatus::TokenExpired && refreshToken.empty());
    if (loginCalled && loggedOut && CanLoginByItself() && (autoLoginTimer += passed) > autoLoginInterval &&
        APIManager::Instance().HasNetwork()) {
        autoLoginTimer = 0;
        Login([](bool success) { Log::Info("AutoLogin result = {0}", success); });
    }
    if (loginStatus == LoginStatus::TokenExpired && !refreshToken.empty())
        Relogin([](bool success) { Log::Info("relogin result = {0}", success); });
    if ((activeTimer += passed) > activeInterval) {
        activeTimer = 0;
        RefreshActiveDays();
    }
}

// The login of an earlier run has expired, and the next one is on its way.
bool AccountManager::IsRenewing() const {
    return loginStatus == LoginStatus::LoginLocking ||
           (loginStatus == LoginStatus::TokenExpired && !refreshToken.empty());
}

// A bound player without a session of their network has to sign in there, and that waits for their tap.
bool AccountManager::CanLoginByItself() const {
    if (!refreshToken.empty()) return true;
    if (HasBindFacebook()) return FacebookSignIn::Find() && FacebookSignIn::Find()->IsSignedIn();
    return !HasBindApple() || AppleSignIn::Find()->IsSignedIn();
}

void AccountManager::RefreshActiveDays() {
    StorageActiveData& active = *SavedCommon().activeData;
    const int64_t last = static_cast<int64_t>(active.lastActiveTime) * SecondMs;
    if (ServerDay::IsToday(last)) return;
    active.totalActiveDays += 1;
    active.lastActiveTime = APIManager::Instance().GetServerTime() / SecondMs;
    active.continuousActiveDays = ServerDay::IsToday(last + DayMs) ? active.continuousActiveDays + 1 : 1;
}

// Logging in.

void AccountManager::Login(Result result, Platform::Callback<> cancelled) {
    loginCalled = true;
    Result withTests = {this, [result](bool success) {
                            result(success);
                            ABTestManager::Instance().Init();
                        }};
    if (HasLogin()) {
        if (!ReauthFacebookToken(withTests)) Start(this, ResumeLogin(withTests, cancelled));
        return loggedIn.Raise();
    }
    if (!refreshToken.empty()) {
        Relogin(nullptr);  // unless that is on its way
        Start(this, ResumeLogin(withTests, cancelled));
        return;
    }
    if (HasBindFacebook() || HasBindApple()) return LoginWithBoundAccount(withTests, cancelled);
    LoginWithDeviceId(withTests);
}

// After a login the save of the former player may still lie here, so a lost answer is asked for again.
void AccountManager::CheckProfile(int attempts, Result result) {
    constexpr double pause = 1;  // seconds
    StorageManager::Instance().GetOrCreateProfile([=, this, self = Platform::Ref(this)](bool success) {
        if (!self) return;
        if (success || attempts <= 1 || !HasLogin()) return result(success);
        Platform::After(
            this, pause, [=, this] { CheckProfile(attempts - 1, result); }, Platform::ClockKind::Real);
    });
}

// For a login of an earlier run. Without an answer the game begins all the same; StorageManager goes on asking. Whoever
// plays where the server cannot be reached waits for it at the first start only.
Routine AccountManager::ResumeLogin(Result result, Platform::Callback<> cancelled) {
    const double patience = Preferences::GetInt(wasSilentKey) ? 0.3 : 3;  // seconds
    const double begin = Clock::RealTime();
    auto isPatient = [=] { return Clock::RealTime() - begin < patience; };
    while (IsRenewing() && isPatient()) co_await Platform::NextFrame();
    if (IsRenewing()) {
        Preferences::SetInt(wasSilentKey, 1);
        result(true);
        co_return;
    }

    StorageManager& storage = StorageManager::Instance();
    auto isAnswered = std::make_shared<bool>(false);
    storage.GetOrCreateProfile([isAnswered](bool success) {
        *isAnswered = true;
        if (success) Preferences::Delete(wasSilentKey);
    });
    while (!*isAnswered && (storage.IsInConflict() || isPatient())) co_await Platform::NextFrame();
    if (!*isAnswered) Preferences::SetInt(wasSilentKey, 1);

    // The account may have been used on another device since. Then the token is refused, and a new login is due.
    while (IsRenewing()) co_await Platform::NextFrame();
    const bool wasRefused = !HasLogin() && refreshToken.empty();
    wasRefused ? Login(result, cancelled) : result(true);
}

Routine AccountManager::SendSave(double patience, std::function<void()> next) {
    constexpr double pause = 1;  // seconds between two tries
    const uint64_t version = StorageManager::LocalVersion();
    const double begin = Clock::RealTime();
    for (double nextTry = begin; StorageManager::Instance().RemoteVersionACK() < version && SaveComparison::IsDone() &&
                                 APIManager::Instance().HasNetwork() && Clock::RealTime() - begin < patience;) {
        if (Clock::RealTime() >= nextTry) {
            storageChanges.syncForceRemote = true;
            nextTry += pause;
        }
        co_await Platform::NextFrame();
    }
    next();
}

void AccountManager::LoginWithDeviceId(Result result) {
    CLogin request;
    request.set_checksum(Platform::Hex(
        Platform::Sha1(DeviceHelper::GetDeviceId() + ConfigurationController::Instance().APIServerSecret())));
    request.set_old_device_id(Platform::DeviceFacts::Get().id);
    RequestLogin(request, result);
}

void AccountManager::Relogin(Result result) {
    CLogin request;
    request.set_refresh_token(refreshToken);
    RequestLogin(request, result);
}

void AccountManager::LoginWithEmailAndPassword(const std::string& email, const std::string& password, Result result) {
    CLogin request;
    request.set_email(email);
    request.set_password(password);
    RequestLogin(request, result);
}

void AccountManager::LoginWithEmailAndVerifyCode(const std::string& email, const std::string& code, Result result) {
    CLogin request;
    request.set_email(email);
    request.set_verify(code);
    RequestLogin(request, result);
}

void AccountManager::RequestLogin(CLogin& request, Result result) {
    if (loginStatus == LoginStatus::LoginLocking) return result(false);
    loginStatus = LoginStatus::LoginLocking;

    const StorageCommon& common = SavedCommon();
    request.set_adjust_id(common.adjustId.Get());
    request.set_invite_code(common.inviteCode.Get());
    request.set_idfa(common.idfa.Get());
    request.set_idfv(common.idfv.Get());
    request.set_gps_adid(common.gaid.Get());
    request.set_firebase_instance_id(common.firebaseInstanceId.Get());
    request.set_group_id(ChangeableConfig::Instance().GetGroups());
    request.set_device_id(DeviceHelper::GetDeviceId());
    request.set_platform(DeviceHelper::GetPlatform());

    SendGameEvent(COMMON_GAME_EVENT_TYPE_LOGIN_START);
    APIManager::Instance().Send<CLogin, SLogin>(
        request,
        {this,
         [=, this](const SLogin& response) {
             if (!IsUsableToken(response.token())) {
                 OnLoginFailure(UNKNOWN_ERROR, "the answer holds no usable token");
                 return result(false);
             }
             OnLoginSuccess(response);
             CheckProfile(profileAttempts, result);
         }},
        {this, [=, this](ErrorCode error, const std::string& message, const SLogin*) {
             OnLoginFailure(error, message);
             result(false);
         }});
}

void AccountManager::OnLoginFailure(ErrorCode error, const std::string& message) {
    SendGameEvent(COMMON_GAME_EVENT_TYPE_LOGIN_FAILURE, {NameOf(error), message});
    loginStatus = LoginStatus::Logout;
    // Playing without a network is normal.
    Log::Write(error == NETWORK_ERROR ? Log::Level::Info : Log::Level::Error,
               Platform::Format("login failed errno = {0} errmsg = {1}", NameOf(error), message));
}

void AccountManager::OnLoginSuccess(const SLogin& response) {
    token = response.token();
    refreshToken = response.refresh_token();
    tokenExpire = response.expire() + Now();
    Utils::SaveToLocal(tokenKey, token);
    Utils::SaveToLocal(refreshTokenKey, refreshToken);
    Preferences::SetText(tokenExpireKey, std::to_string(tokenExpire));
    Preferences::SetText(tokenPlayerKey, std::to_string(response.player_id()));
    Preferences::Flush();
    loginStatus = LoginStatus::Login;
    loginResult = std::make_shared<SLogin>(response);

    StorageCommon& common = SavedCommon();
    if (common.playerId != response.player_id()) {
        if (common.playerId) {
            BIManager::Instance().SendAll();
            ForgetGroups();
            ForgetNumberedName(common.playerId);
        }
        ForgetBindings(common);
    }
    UpdateStorageAfterLogin(response);
    SendGameEvent(COMMON_GAME_EVENT_TYPE_LOGIN_SUCCESS);

    EventManager::Trigger(LoginEvent{});
    APIManager::Instance().HeartBeat();
    ChangeableConfig::Instance().SetGroupId(response.group_id());
    loggedIn.Raise();
}

void AccountManager::UpdateStorageAfterLogin(const SLogin& response) {
    StorageCommon& common = SavedCommon();
    common.playerId = response.player_id();
    Replace(common.facebookId, response.facebook_id());
    Replace(common.facebookName, response.facebook_name());
    Replace(common.facebookEmail, response.facebook_email());
    Replace(common.email, response.email());
    if (!common.installedAt) common.installedAt = response.timestamp();
    Fill(common.adid, SystemInfomation::GetADID());
    Fill(common.country, response.region().country_code());
    Fill(common.region, response.region().region_code());
    Fill(common.timeZone, response.region().time_zone());
    Fill(common.appleAccountId, response.apple_account_id());
}

// The server's copy may be older than what was bound to the account since.
void AccountManager::OnProfileReplaced() {
    if (!HasLogin()) return;
    if (loginResult)
        UpdateStorageAfterLogin(*loginResult);
    else
        OnTokenExpire();  // the new login brings it
}

}

template class Framework::Manager<Sdk::AccountManager>;
