#include "plugins/account/LoginAdapter.h"

#include <utility>

#include "platform/core/Log.h"

namespace Sdk {

const Bridgekit::UserInfo* LoginAdapter::GetUserInfo() {
    if (!IsLoggedIn()) Login();
    return Plugin() ? Plugin()->GetUserInfo() : nullptr;
}

const Bridgekit::UserInfo* LoginAdapter::Login(Handler handler) {
    if (IsLoggedIn()) return GetUserInfo();
    if (auto* plugin = Begin(std::move(handler))) plugin->Login(Permissions());
    return nullptr;
}

void LoginAdapter::LogOut(Handler handler) {
    if (auto* plugin = Begin(std::move(handler))) plugin->Logout();
}

Bridgekit::IUserLogin* LoginAdapter::Begin(Handler handler) {
    if (!Plugin())
        handler("", nullptr, {.err = Bridgekit::Constants::kErrorNotInitialize});
    else if (handler)
        callback = std::move(handler);
    return Plugin();
}

LoginAdapter::Handler LoginAdapter::Finisher(const Platform::Object* owner, std::string_view failureLine,
                                             std::string_view successLine) {
    return {owner, [=, this](const std::string& pluginId, const UserInfo* user, const Bridgekit::SDKError& error) {
                std::string_view line = error.IsSuccess() ? successLine : failureLine;
                if (!line.empty()) Platform::Log::Info(line, error.errmsg);
                std::exchange(callback, {})(pluginId, user, error);
            }};
}

}
