#pragma once
// What the two sign-in managers share: they pass requests to a login plugin and its answer to the caller. One handler
// waits at a time, so a second request replaces the handler of the first.
#include <functional>
#include <string>
#include <string_view>

#include "plugins/login/UserLoginDispatcher.h"

namespace Sdk {

class LoginAdapter {
public:
    using UserInfo = Bridgekit::UserInfo;
    using Handler = Bridgekit::UserLoginCallback;
    virtual ~LoginAdapter() = default;

    bool IsLoggedIn() const { return Plugin() && Plugin()->CheckLoggedIn(); }
    // Starts a login if there is none, without waiting for it. The result may be null.
    const UserInfo* GetUserInfo();
    // Returns the user who is logged in already, and then never calls the handler. Otherwise it returns null.
    const UserInfo* Login(Handler handler = {});
    void LogOut(Handler handler = {});

protected:
    virtual Bridgekit::IUserLogin* Plugin() const = 0;  // null if the service is not there
    virtual Bridgekit::IUserLogin::Permissions Permissions() const { return {}; }

    // Stores the handler, unless it is empty, and returns the plugin. Without one, the handler gets a failure.
    Bridgekit::IUserLogin* Begin(Handler handler);
    // Returns a listener for the plugin's dispatcher that logs the outcome and calls the waiting handler.
    Handler Finisher(const Platform::Object* owner, std::string_view failureLine, std::string_view successLine = {});

private:
    Handler callback;
};

}
