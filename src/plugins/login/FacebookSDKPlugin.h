#pragma once
// The login provider over the social network. It also writes ads, purchases and forwarded events into that network's
// event log. The game stands still while the network's own screens cover it.
#include <memory>
#include <optional>
#include <string>

#include "platform/device/services/SignIn.h"
#include "plugins/login/UserLoginDispatcher.h"
#include "sdk/core/OutsideServices.h"
#include "sdk/core/SocialPurchaseLog.h"

namespace Bridgekit {

class FacebookSDKPlugin : public IUserLogin, public Sdk::FacebookAppEvents, public Sdk::SocialPurchaseLog {
public:
    using Names = std::vector<std::string>;

    explicit FacebookSDKPlugin(std::shared_ptr<UserLoginDispatcher> dispatcher) : dispatcher(std::move(dispatcher)) {}
    ~FacebookSDKPlugin() override { OnHideOrvane(/*isGameShown=*/true); }
    void Initialize();
    void DisposePlugin(const std::string&) override { m_PluginDefine = {}; }

    // Signing in
    bool CheckLoggedIn() const override;
    void Login(const Permissions& allPermission) override;
    void ReauthToken(const Permissions& allPermission) override;
    void RefreshUserInfo() override;
    void ChangePermission(const Permissions& allPermission) override;
    void Logout() override;

    // The event log
    void LogAdEvent(AD_Type adType, AD_Event_Type eventType) override;
    void LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) override;
    void LogPurchase(double price, const std::string& currency, const Sdk::TrackingParameters& parameters) override;
    void LogAppEvent(const std::string& name, const Sdk::TrackingParameters& parameters) override;

    // The limited login is for players who allow no tracking. Only iOS has it.
    virtual bool IsFacebookLimitedLoginMode() const { return false; }
    std::optional<Platform::SocialNetwork::AccessToken> GetAccessToken() const;
    std::string GetAppId() const;

    static Names decodePermission(const Permissions& codes);
    static Permissions encodePermission(const Names& names);
    static std::string Base64UrlDecode(std::string text);  // throws if the text is not valid

private:
    using Result = Platform::SocialNetwork::Result;

    void OnInitialized();
    void OnHideOrvane(bool isGameShown);
    bool IsTokenExists() const;
    bool IsLimitedTokenExists() const;
    bool HoldsPermissions(const Names& wanted) const;
    void StartLogin(const Names& permissions, Platform::SocialNetwork::OnResult onEnd);
    void StartClassicLogin(const Names& permissions, Platform::SocialNetwork::OnResult onEnd);
    void TakeToken();

    SDKError FinishLogin(const Result* result);
    SDKError FinishReauth(const Result* result);
    SDKError FinishRefresh(const Result* result);
    SDKError FinishPermissionChange(const Result* result);
    // Returns a callback that finishes the operation and then announces its result.
    using Finish = SDKError (FacebookSDKPlugin::*)(const Result*);
    using Announce = void (UserLoginDispatcher::*)(const std::string&, const UserInfo*, const SDKError&);
    Platform::SocialNetwork::OnResult Ending(Finish finish, Announce announce);

    std::shared_ptr<UserLoginDispatcher> dispatcher;
    std::optional<double> lastTimeScale;  // set while the game is covered
};

}
