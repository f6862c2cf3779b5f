/*
 * Imitates a consent service whose answer and requirement live in the preferences, while the
 * knowledge that they are current lasts only for the run. Update must succeed before GetStatus
 * tells more than Unknown.
 */
#include "platform/device/services/ConsentService.h"

#include "platform/data/Preferences.h"

namespace Platform {

void ConsentService::Update(Request request, OnEnd onEnd) {
    Note("update, under age {0}", request.tagForUnderAgeOfConsent);
    // Connect runs here in the capture, so its exception reaches the caller of Update, not the
    // timer.
    Later([this, onEnd, isWorking = Connect()] {
        isUpdated = isWorking;
        const FormError error{1, "the consent information cannot be updated"};
        onEnd(isWorking ? nullptr : &error);
    });
}

ConsentService::Status ConsentService::GetStatus() const {
    if (!isUpdated) return Status::Unknown;
    if (!Preferences::GetInt(PreferenceKey("required"))) return Status::NotRequired;
    // The presence of an answer counts, not its value: a refusal is stored as 0 and still gives
    // Obtained.
    return Preferences::Has(PreferenceKey("answer")) ? Status::Obtained : Status::Required;
}

void ConsentService::LoadForm(Callback<const Form*, const FormError*> onEnd) {
    Note("load");
    Later([onEnd, form = Form{++formsLoaded}] { onEnd(&form, nullptr); });
}

void ConsentService::Show(const Form& form, OnEnd onEnd) {
    Note("show {0}", form.number);
    auto onAnswer = [this, onEnd](bool accepted) {
        Note(accepted ? "agreed" : "refused");
        Preferences::SetInt(PreferenceKey("answer"), accepted);
        Later([onEnd] { onEnd(nullptr); });
    };
    // An opened sheet ends through onAnswer, otherwise the error below does it, so onEnd gets one
    // result.
    if (DeviceScreens::Get().openSheet({.kind = DeviceScreens::SheetKind::Consent, .onAnswer = {this, onAnswer}}))
        return;
    Later([onEnd, error = FormError{3, "there is no screen for the form"}] { onEnd(&error); });
}

void ConsentService::Reset() {
    Note("reset");
    isUpdated = false;
    Preferences::Delete(PreferenceKey("answer"));
}

void ConsentService::PretendRequired(bool isRequired) {
    Preferences::SetInt(PreferenceKey("required"), isRequired);
}

}
