#include "ui/privacy/PrivacyModel.h"

#include "framework/Feature.h"
#include "platform/data/Preferences.h"
#include "sdk/storage/records/Home.h"
#include "ui/privacy/PrivacyPolicyController.h"
#include "ui/privacy/UIPopupPolicyController.h"

namespace Game {

namespace {

constexpr const char* consentKey = "GDPR";

}

bool PrivacyModel::ShouldShowPrivacy() const {
    return !Preferences::Has(consentKey) && !SavedHome().privacy_agreed;
}

void PrivacyModel::TryToShowPrivacy() {
    if (ShouldShowPrivacy()) UIManager::Open<PrivacyPolicyController>();
}

void PrivacyModel::SetPrivacyAgreed(bool agreed) {
    if (agreed) Preferences::SetInt(consentKey, 1);
    SavedHome().privacy_agreed = agreed;
}

void AddPrivacy(Feature& feature) {
    feature.Provide<PrivacyModel>();
    UIManager::Instance()._WindowMetaPublic(PrivacyPolicyController::Path, UIWindowLayer::Tips, /*addUIMask=*/false);
    feature.Window<PrivacyPolicyController>(PrivacyPolicyController::Path);
    // Above the question of consent.
    UIManager::Instance()._WindowMetaPublic(UIPopupPolicyController::Path, UIWindowLayer::Tips, /*addUIMask=*/false);
    feature.Window<UIPopupPolicyController>(UIPopupPolicyController::Path, Policy::Privacy);
}

}
