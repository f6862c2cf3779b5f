#pragma once
#include "framework/Singleton.h"
#include "plugins/SDK.h"
#include "plugins/account/LoginAdapter.h"
#include "sdk/account/AccountManager.h"

namespace Sdk {

// The account's way to the device maker's sign-in. Do not use it before the plugins have started.
class AppleLoginManager : public Framework::Singleton<AppleLoginManager>, public LoginAdapter {
public:
    AppleLoginManager() {
        auto& dispatcher = Bridgekit::SDK::GetInstance().AppleLoginDispatcher;
        if (!dispatcher) return;
        dispatcher->onLoginOver.Add(Finisher(this, "apple登录失败{0}"));
        dispatcher->onLogoutOver.Add(Finisher(this, "解绑apple失败{0}", "解绑apple成功"));
    }

    static bool IsCurrentPlatformSupported() { return false; }  // only that maker's own devices have it
    static bool CanShowAppleLogin() {
        return !AccountManager::Instance().HasBindApple() && IsCurrentPlatformSupported();
    }

private:
    Bridgekit::IUserLogin* Plugin() const override { return Bridgekit::SDK::GetInstance().AppleLoginService.get(); }
};

}
