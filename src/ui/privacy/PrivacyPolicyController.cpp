#include "ui/privacy/PrivacyPolicyController.h"

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "platform/device/DeviceSystem.h"
#include "protocol/EventNames.h"
#include "sdk/core/ConfigurationController.h"
#include "services/analytics/GameBIManager.h"

namespace Game {

void PrivacyPolicyController::PrivateAwake() {
    if (ScreenShape::IsLE_16_10()) Child("PrivacyPolicy").SetLocalScale(0.8f);
    BindClick("PrivacyPolicy/UI/AgreeButton", [this] { Agree(); });
    BindClick("PrivacyPolicy/UI/BtnPrivacyPolicy",
              [] { DeviceSystem::OpenAddress(ConfigurationController::Instance().PrivacyPolicyURL); });
    BindClick("PrivacyPolicy/UI/BtnTermsOfService",
              [] { DeviceSystem::OpenAddress(ConfigurationController::Instance().TermsOfServiceURL); });
}

void PrivacyPolicyController::OnOpen() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_PRIVACY_POP);
}

void PrivacyPolicyController::Agree() {
    GameBIManager::Instance().SendGameEvent(Protocol::GAME_EVENT_FTUE_PRIVACY_ACCEPT);
    EventEnum::GDPR_ACCEPTED.Raise();
    CloseNow();
}

}
