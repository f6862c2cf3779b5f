#pragma once
#include <optional>

#include "framework/Manager.h"
#include "platform/device/services/ConsentService.h"

namespace Bridgekit {

// Shows the ad networks' consent form at start-up, for as long as consent is required. The consent service keeps the
// answer; the game never reads it. After an error the flow rests until the next run.
class UmpManager : public Framework::Manager<UmpManager> {
public:
    void Init();
    void Reset() { Platform::ConsentService::Get().Reset(); }

private:
    using Form = Platform::ConsentService::Form;
    using FormError = Platform::ConsentService::FormError;

    void OnConsentInfoUpdated(const FormError* error);
    void LoadForm();
    void OnLoadConsentForm(const Form* form, const FormError* error);
    void OnFormClosed(const FormError* error);

    std::optional<Form> consentForm;
};

}
