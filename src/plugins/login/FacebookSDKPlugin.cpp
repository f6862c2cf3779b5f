#include "plugins/login/FacebookSDKPlugin.h"

#include <algorithm>
#include <stdexcept>

#include "platform/core/Clock.h"
#include "platform/data/Base64.h"
#include "platform/data/Json.h"
#include "plugins/SDK.h"
#include "plugins/Shorthands.h"
#include "plugins/config/PluginsInfoManager.h"
#include "plugins/util/Util.h"

namespace Bridgekit {

namespace {

constexpr const char* noResultText = "result is null, but token is illigal, this shouldn't happen";

SocialNetwork& Network() {
    return SocialNetwork::Get();
}

SDKError Cancelled(std::string text) {
    return {Constants::kErrorUserCanceled, 0, std::move(text)};
}

SDKError NetworkFailure(std::string text) {
    return {Constants::kErrorChannelError, -1, std::move(text)};
}

SDKError NotLoggedIn() {
    return {Constants::kErrorNotLogin, 0, "should login first"};
}

}

// ---- Starting

void FacebookSDKPlugin::Initialize() {
    m_PluginDefine = {"", Constants::FaceBook, "1.0"};
    if (Network().IsInitialized()) {
        OnInitialized();
    } else {
        auto config = PluginsInfoManager::Instance().GetPluginConfig<FacebookConfigInfo>(Constants::FaceBook);
        Network().Init(config ? config->AppID.c_str() : "", {this, &FacebookSDKPlugin::OnInitialized},
                       {this, &FacebookSDKPlugin::OnHideOrvane});
    }
    Log::Debug("FacebookSDKPlugin.Initialize ----> the fb appId is {0}", GetAppId());
}

void FacebookSDKPlugin::OnInitialized() {
    if (!Network().IsInitialized())
        return SDK::FormatWarning("FacebookSDKPlugin ----> Failed to Initialize Facebook SDK");
    Network().ActivateApp();
    FacebookAppEvents::Use();
    SocialPurchaseLog::Use();
}

// A second hiding keeps the first scale, or the game would come back at scale 0.
void FacebookSDKPlugin::OnHideOrvane(bool isGameShown) {
    if (isGameShown == !lastTimeScale) return;
    if (isGameShown) return Clock::SetScale(*std::exchange(lastTimeScale, std::nullopt));
    lastTimeScale = Clock::Scale();
    Clock::SetScale(0);
}

std::string FacebookSDKPlugin::GetAppId() const {
    return Network().AppId();
}

// ---- Permissions and tokens

FacebookSDKPlugin::Names FacebookSDKPlugin::decodePermission(const Permissions& codes) {
    Names names;
    if (std::ranges::count(codes, Constants::kUserPermissionBasicInfo)) names = {"public_profile", "email"};
    if (std::ranges::count(codes, Constants::kUserPermissionPublish)) names.push_back("publish_actions");
    if (std::ranges::count(codes, Constants::kUserPermissionFriendList)) names.push_back("user_friends");
    return names;
}

// The list always begins with the publish code, so that code does not prove the permission.
IUserLogin::Permissions FacebookSDKPlugin::encodePermission(const Names& names) {
    Permissions codes{Constants::kUserPermissionPublish};
    if (std::ranges::count(names, "public_profile")) codes.push_back(Constants::kUserPermissionBasicInfo);
    if (std::ranges::count(names, "publish")) codes.push_back(Constants::kUserPermissionPublish);
    if (std::ranges::count(names, "user_friends")) codes.push_back(Constants::kUserPermissionFriendList);
    return codes;
}

std::string FacebookSDKPlugin::Base64UrlDecode(std::string text) {
    std::ranges::replace(text, '-', '+');
    std::ranges::replace(text, '_', '/');
    const size_t missing = (4 - text.size() % 4) % 4;
    auto bytes = missing == 3 ? std::nullopt : FromBase64(text.append(missing, '='));
    if (!bytes) throw std::invalid_argument("Illegal base64url string!");
    return *bytes;
}

std::optional<SocialNetwork::AccessToken> FacebookSDKPlugin::GetAccessToken() const {
    return Network().CurrentAccessToken();
}

bool FacebookSDKPlugin::IsTokenExists() const {
    if (IsFacebookLimitedLoginMode()) return IsLimitedTokenExists();
    auto token = GetAccessToken();
    return token && token->expiresAt > Clock::DeviceMs();
}

bool FacebookSDKPlugin::IsLimitedTokenExists() const {
    const auto& token = Network().authenticationToken;
    if (!token) return false;
    if (token->nonce != PluginSettings::Get().limitedLoginNonce) {
        Log::Debug("facebook token nonce check error!nonce={0}", token->nonce);
        return false;
    }
    const Util::Parts parts = Util::Split(token->text, '.');
    if (parts.size() != 3) {
        Log::Debug("facebook Token is not valid JWT");
        return false;
    }
    JsonValue payload;
    try {
        if (!ReadJson(Base64UrlDecode(parts[1]), payload, {.source = "a login token"}))
            throw std::invalid_argument("the payload is not JSON");
    } catch (const std::exception& error) {
        Log::Debug("facebook token error format = {0}", error.what());
        return false;
    }
    if (!payload.Has("exp")) return false;
    const double expiry = payload["exp"].As<double>(), now = static_cast<double>(Clock::DeviceMs()) / 1000;
    Log::Debug("facebook limited token, Expiration: {0}, UtcNow: {1}, isE={2}", expiry, now, expiry > now);
    return expiry > now;
}

bool FacebookSDKPlugin::HoldsPermissions(const Names& wanted) const {
    const Names held = GetAccessToken()->permissions;
    bool holdsAll = true;
    for (const std::string& name : wanted) {
        if (std::ranges::count(held, name)) continue;
        Log::Debug("FacebookSDKPlugin.Login ----> permission {0} requested is not exists", name);
        holdsAll = false;
    }
    if (!holdsAll) Log::Debug("FacebookSDKPlugin.Login ----> because permission not satisfy, we still will login.");
    return holdsAll;
}

// Makes a new user record from the valid token.
void FacebookSDKPlugin::TakeToken() {
    UserInfo& user = userInfo.emplace(UserInfo{.status = Constants::kLoginStatusUserLogin});
    if (IsFacebookLimitedLoginMode()) {
        user.userToken = Network().authenticationToken->text;
        user.userId = Network().profileUserId;
        user.facebookMode = 1;
        return;
    }
    const SocialNetwork::AccessToken token = *GetAccessToken();
    user.userToken = token.text;
    user.userId = token.userId;
    user.userPermissions = encodePermission(token.permissions);
    for (const std::string& permission : token.permissions) Log::Debug("{0}", permission);
}

// ---- Signing in

bool FacebookSDKPlugin::CheckLoggedIn() const {
    return userInfo && Network().IsLoggedIn();
}

SocialNetwork::OnResult FacebookSDKPlugin::Ending(Finish finish, Announce announce) {
    return {this, [this, finish, announce](const Result* result) {
                const SDKError error = (this->*finish)(result);
                ((*dispatcher).*announce)(Constants::FaceBook, GetUserInfo(), error);
            }};
}

void FacebookSDKPlugin::StartLogin(const Names& permissions, SocialNetwork::OnResult onEnd) {
    if (!IsFacebookLimitedLoginMode()) return StartClassicLogin(permissions, onEnd);
    Network().LogInLimited(permissions, PluginSettings::Get().limitedLoginNonce, onEnd);
}

void FacebookSDKPlugin::StartClassicLogin(const Names& permissions, SocialNetwork::OnResult onEnd) {
    if (std::ranges::count(permissions, "publish_actions"))
        Network().LogInWithPublishPermissions(permissions, onEnd);
    else
        Network().LogInWithReadPermissions(permissions, onEnd);
}

void FacebookSDKPlugin::Login(const Permissions& allPermission) {
    Log::Debug("FacebookSDKPlugin.Login");
    const Names permissions = decodePermission(allPermission);
    const auto onEnd = Ending(&FacebookSDKPlugin::FinishLogin, &UserLoginDispatcher::ProcessLoginOver);
    if (IsTokenExists()) {
        const bool isLimited = IsFacebookLimitedLoginMode();
        Log::Debug("FacebookSDKPlugin.Login {0}----> there is a existing token", isLimited ? "LIMITED " : "");
        if (isLimited || HoldsPermissions(permissions)) return onEnd(nullptr);
    }
    StartLogin(permissions, onEnd);
}

SDKError FacebookSDKPlugin::FinishLogin(const Result* result) {
    const char* mode = IsFacebookLimitedLoginMode() ? "Limited" : "";
    // A token of an earlier login may still be valid, but the player has said no to this one.
    if (result && result->cancelled) {
        Log::Debug("FacebookSDKPlugin.{0}AuthCallback ----> login canceled", mode);
        return Cancelled("user canceled");
    }
    if (IsTokenExists()) {
        TakeToken();
        return {};
    }
    if (!result) {
        SDK::FormatWarning("FacebookSDKPlugin.{0}AuthCallback ----> {1}", mode, noResultText);
        return {Constants::kErrorUnknown, 0, noResultText};
    }
    Log::Debug("FacebookSDKPlugin.{0}AuthCallback ----> login error {1}", mode, result->error);
    return NetworkFailure(result->error);
}

void FacebookSDKPlugin::ReauthToken(const Permissions& allPermission) {
    Log::Debug("facebooksdk ReauthToken 1");
    StartLogin(decodePermission(allPermission),
               Ending(&FacebookSDKPlugin::FinishReauth, &UserLoginDispatcher::ProcessReauthAccessTokenOver));
}

SDKError FacebookSDKPlugin::FinishReauth(const Result* result) {
    if (!result) return {Constants::kErrorUnknown, 0, Format("ReAuthCallback {0}", noResultText)};
    if (result->cancelled) return Cancelled("ReAuthCallback user canceled");
    if (!IsTokenExists()) {
        Log::Debug("FacebookSDKPlugin.{0}ReAuthCallback ----> login error {1}",
                   IsFacebookLimitedLoginMode() ? "Limited" : "", result->error);
        return NetworkFailure(result->error);
    }
    TakeToken();
    return {};
}

void FacebookSDKPlugin::RefreshUserInfo() {
    Log::Debug("FacebookSDKPlugin.Refreshing UserInfo");
    Network().GraphGet("/me?fields=name,id,email,picture",
                       Ending(&FacebookSDKPlugin::FinishRefresh, &UserLoginDispatcher::ProcessRefreshUserInfoOver));
}

SDKError FacebookSDKPlugin::FinishRefresh(const Result* result) {
    if (!result) return {Constants::kErrorUnknown, 0, noResultText};
    if (result->cancelled) return Cancelled("canceled");
    if (!result->error.empty()) return NetworkFailure(result->error);
    if (!userInfo) return NotLoggedIn();
    auto text = [&](const char* key) {
        const JsonValue& value = result->values[key];
        return value.GetKind() == JsonValue::Kind::Text ? value.As<std::string>() : "";
    };
    userInfo->userName = text("name");
    userInfo->email = text("email");
    Log::Debug("FacebookSDKPlugin.Refreshing UserInfo {0}  {1}", userInfo->userName, userInfo->email);
    return {};
}

void FacebookSDKPlugin::ChangePermission(const Permissions& allPermission) {
    Log::Debug("FacebookSDKPlugin.ChangePermission");
    StartClassicLogin(decodePermission(allPermission), Ending(&FacebookSDKPlugin::FinishPermissionChange,
                                                              &UserLoginDispatcher::ProcessChangePermissionOver));
}

SDKError FacebookSDKPlugin::FinishPermissionChange(const Result* result) {
    if (!result) return {Constants::kErrorUnknown, 0, noResultText};
    if (result->cancelled) {
        Log::Debug("FacebookSDKPlugin.PermissionCallback ----> permission canceled");
        return Cancelled("user canceled");
    }
    if (!result->error.empty()) {
        Log::Debug("FacebookSDKPlugin.PermissionCallback ----> permisssion error {0}", result->error);
        return NetworkFailure(result->error);
    }
    auto token = GetAccessToken();
    if (!userInfo || !token) return NotLoggedIn();
    userInfo->userToken = token->text;
    userInfo->userId = token->userId;
    userInfo->status = Constants::kLoginStatusUserLogin;
    userInfo->userPermissions = encodePermission(token->permissions);
    return {};
}

void FacebookSDKPlugin::Logout() {
    Network().LogOut();
    userInfo.reset();
    dispatcher->ProcessLogoutOver(Constants::FaceBook, nullptr, {});
}

// ---- The event log

void FacebookSDKPlugin::LogAdEvent(AD_Type adType, AD_Event_Type eventType) {
    if (adType != AD_Type::Interstitial && adType != AD_Type::RewardVideo) return Log::Warning("Ad Type Not Supported");
    if (eventType != AD_Event_Type::Impression && eventType != AD_Event_Type::Click)
        return Log::Warning("Ad Event Type Not Supported");
    if (!Network().IsInitialized()) return;
    Network().LogAppEvent(eventType == AD_Event_Type::Impression ? "AdImpression" : "AdClick", 1,
                          {{"ad_type", adType == AD_Type::Interstitial ? "Interstitial" : "Rewarded"}});
}

void FacebookSDKPlugin::LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) {
    LogPurchase(price, currency, {{"product_id", productId}});
}

void FacebookSDKPlugin::LogPurchase(double price, const std::string& currency,
                                    const Sdk::TrackingParameters& parameters) {
    if (Network().IsInitialized()) Network().LogPurchase(price, currency, parameters);
}

void FacebookSDKPlugin::LogAppEvent(const std::string& name, const Sdk::TrackingParameters& parameters) {
    Network().LogAppEvent(name, parameters.empty() ? std::nullopt : std::optional(0.0), parameters);
}

}
