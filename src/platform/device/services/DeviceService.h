#pragma once
// The base of the desktop's stand-ins for a phone's outside services. Like the real ones they answer late, on the main
// thread and in real time, and keep their own state among the preferences. Each has a journal of what it was told, and
// can be made to fail at its start.
#include <deque>
#include <functional>
#include <string>
#include <string_view>

#include "platform/core/Callback.h"
#include "platform/core/Format.h"
#include "platform/scene/Component.h"

namespace Platform {

class DeviceServiceBase : public Component {
public:
    enum class Health { Well, Fails, Throws };
    // The health is kept for the next start of the game, when it takes effect.
    static void SetHealth(std::string_view service, Health health);
    static DeviceServiceBase* Find(std::string_view service);  // null until the service has been used

    const std::deque<std::string>& Journal() const { return journal; }  // the latest lines, oldest first

protected:
    static constexpr double answerSeconds = 0.2;

    static Component& Create(std::string_view service, const ComponentType& type);
    bool Connect() const;  // returns whether the service works, or throws
    void Later(std::function<void()> answer, double seconds = answerSeconds);
    void Note(std::string_view pattern, const auto&... args) { AddLine(Format(pattern, args...)); }
    std::string PreferenceKey(std::string_view name) const;
    static std::string InstallId(std::string_view purpose);  // 32 digits that stay the same on this device

private:
    void AddLine(std::string line);
    std::deque<std::string> journal;
};

// A service is created on first use and ends with the run. T has a static `name`.
template <class T>
class DeviceService : public DeviceServiceBase {
public:
    static T& Get() {
        if (!instance) instance = &static_cast<T&>(Create(T::name, TypeOf<T>()));
        return *instance;
    }

private:
    static inline Ref<T> instance;
};

// The screens that the services would draw themselves on a phone. The game's interface draws them here.
class DeviceScreens : public DeviceService<DeviceScreens> {
public:
    static constexpr const char* name = "screens";

    enum class SheetKind { SignIn, Consent, Review };
    struct Sheet {
        SheetKind kind = SheetKind::SignIn;
        std::string user;
        Callback<bool /*accepted*/> onAnswer;
    };
    struct Spot {
        int creative = 0;
        double seconds = 0;
        bool isRewarded = false;
        bool heedsBackKey = true;  // which closes the spot once it has ended
        Callback<> onCompleted, onClicked, onClosed;
        Query<bool> isHeld;  // the spot stands still meanwhile
    };
    static constexpr int creativeCount = 3;

    // Both return whether the screen has opened. An open screen answers exactly once, however it is closed.
    Query<bool, const Sheet&> openSheet;
    Query<bool, const Spot&> openSpot;  // refuses while another spot is open
    Callback<> closeSpot;
};

}
