#pragma once
// Binds the social account to the player, or unbinds it, with the spinner and the messages that belong to that.
#include <string>
#include <string_view>
#include <utility>

#include "framework/Game.h"
#include "framework/SubSystem.h"
#include "platform/core/Callback.h"

namespace Game {

class FaceBookSubSystem : public GlobalSystem<FaceBookSubSystem> {
public:
    static constexpr std::string_view PositionPopUp = "pop", PositionLogin = "login", PositionSetting = "settings";
    using Listener = Callback<bool /*success*/>;

    void Login(std::string_view position);
    void Logout();  // asks first, and returns to the login afterwards

    void RegisterLogin(Listener listener) { loggedIn.Add(std::move(listener)); }
    void UnRegisterLogin(const Listener& listener) { loggedIn.Remove(listener); }
    void RegisterLogout(Listener listener) { loggedOut.Add(std::move(listener)); }
    void UnRegisterLogout(const Listener& listener) { loggedOut.Remove(listener); }
    // Returns whether a binding has begun since the last call.
    bool BindingMark() { return std::exchange(bindingMark, false); }

private:
    void Bind();
    void OnBound(bool success);
    void Unbind();
    void OnUnbound(bool success);

    std::string startedFrom;  // where the player started the binding
    CallbackList<bool> loggedIn, loggedOut;
    bool bindingMark = false;
    int wait = 0;
};

}
