#include "ui/privacy/UIPopupPolicyController.h"

#include "platform/device/DeviceSystem.h"
#include "platform/widgets/ScrollView.h"
#include "platform/widgets/Text.h"
#include "sdk/core/ConfigurationController.h"
#include "services/localization/LocalizationManager.h"

namespace Game {

namespace {

constexpr const char *Sheet = "Root/Paper/Sheet", *Content = "Root/Paper/Sheet/Viewport/Content";

}

void UIPopupPolicyController::PrivateAwake() {
    BindClick("Root/Paper/Browser", [this] {
        const ConfigurationController& build = ConfigurationController::Instance();
        DeviceSystem::OpenAddress(args == Policy::Terms ? build.TermsOfServiceURL : build.PrivacyPolicyURL);
    });
}

void UIPopupPolicyController::OnOpen() {
    const bool isTerms = args == Policy::Terms;
    Child<Text>("Root/Paper/Title").SetText(Localized(isTerms ? "UI_setting_terms" : "UI_setting_privacy"));
    Child(Content).Child("Terms").SetActive(isTerms);
    Child(Content).Child("Privacy").SetActive(!isTerms);
    Child<ScrollView>(Sheet).SetVerticalPosition(1);
}

}
