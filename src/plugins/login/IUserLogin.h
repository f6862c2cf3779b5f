#pragma once
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "plugins/IServiceProvider.h"
#include "plugins/ads/AdsUnitDefine.h"

namespace Bridgekit {

struct UserInfo {
    std::string userId, userName, userToken, email;
    int status = Constants::kLoginStatusNotLogin;
    std::vector<int> userPermissions;
    std::string appleIdentityToken, appleAuthorizationCode;
    int facebookMode = 0;  // 1 after a limited login

    // Reads the record from the fields of a native message. Throws if the status is not a number.
    static std::optional<UserInfo> Decode(std::span<const std::string> fields, size_t startIndex);
};

// An outside account that the player signs in with. Results arrive through the provider's UserLoginDispatcher; a login
// with a token that is still valid, and a logout, answer inside the call.
class IUserLogin : public IServiceProvider {
public:
    using Permissions = std::vector<int>;  // Constants::kUserPermission...

    const UserInfo* GetUserInfo() const { return userInfo ? &*userInfo : nullptr; }  // null until a login
    int GetUserLoginStatus() const { return userInfo ? userInfo->status : Constants::kLoginStatusUnknown; }
    virtual bool CheckLoggedIn() const = 0;

    virtual void Login(const Permissions& allPermission) = 0;
    virtual void ReauthToken(const Permissions& allPermission) = 0;
    virtual void RefreshUserInfo() = 0;
    virtual void ChangePermission(const Permissions& allPermission) = 0;
    virtual void Logout() = 0;

    virtual void LogAdEvent(AD_Type adType, AD_Event_Type eventType) = 0;
    virtual void LogPurchaseEvent(double price, const std::string& currency, const std::string& productId) = 0;

protected:
    std::optional<UserInfo> userInfo;
};

}
