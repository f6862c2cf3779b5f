#pragma once
// The consent service of the ad networks. It keeps the player's answer itself. Consent is not required on the desktop,
// unless a script says so.
#include <optional>
#include <string>

#include "platform/device/services/DeviceService.h"

namespace Platform {

class ConsentService : public DeviceService<ConsentService> {
public:
    static constexpr const char* name = "consent";

    enum class Status { Unknown, NotRequired, Required, Obtained };
    struct FormError {
        int code;
        std::string message;
    };
    struct Form {
        int number;
    };
    struct Request {
        bool tagForUnderAgeOfConsent;
    };
    using OnEnd = Callback<const FormError*>;  // null is a success

    void Update(Request request, OnEnd onEnd);
    Status GetStatus() const;
    bool IsFormAvailable() const { return GetStatus() >= Status::Required; }
    void LoadForm(Callback<const Form*, const FormError*> onEnd);
    void Show(const Form& form, OnEnd onEnd);
    void Reset();

    void PretendRequired(bool isRequired);  // for scripts and tests; it outlives the run

private:
    bool isUpdated = false;
    int formsLoaded = 0;
};

}
