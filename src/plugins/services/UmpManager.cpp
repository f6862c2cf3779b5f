#include "plugins/services/UmpManager.h"

namespace Bridgekit {

using namespace Platform;

namespace {

void LogFormError(const ConsentService::FormError& error) {
    Log::Error("UMP: {0}", error.message);
    Log::Error("UMP: {0}", error.code);
}

}

void UmpManager::Init() {
    ConsentService::Get().Update({.tagForUnderAgeOfConsent = false}, {this, &UmpManager::OnConsentInfoUpdated});
}

void UmpManager::OnConsentInfoUpdated(const FormError* error) {
    Log::Debug("UMP: OnConsentInfoUpdated");
    if (error) return LogFormError(*error);
    if (!ConsentService::Get().IsFormAvailable()) return Log::Debug("UMP: OnConsentInfoUpdated not available");
    LoadForm();
}

void UmpManager::LoadForm() {
    Log::Debug("UMP: LoadForm");
    ConsentService::Get().LoadForm({this, &UmpManager::OnLoadConsentForm});
}

void UmpManager::OnLoadConsentForm(const Form* form, const FormError* error) {
    constexpr const char* statusNames[] = {"Unknown", "NotRequired", "Required", "Obtained"};
    Log::Debug("UMP: OnLoadConsentForm");
    if (error) return LogFormError(*error);
    consentForm = *form;
    ConsentService& service = ConsentService::Get();
    if (service.GetStatus() != ConsentService::Status::Required)
        return Log::Debug("UMP: OnConsentInfoUpdated {0}", statusNames[static_cast<int>(service.GetStatus())]);
    service.Show(*consentForm, {this, &UmpManager::OnFormClosed});
}

void UmpManager::OnFormClosed(const FormError* error) {
    Log::Debug("UMP: OnLoadConsentForm");
    error ? LogFormError(*error) : LoadForm();
}

}
