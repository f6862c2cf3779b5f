#include "ui/privacy/PrivacyPolicyController.h"

#include "common/events/EventEnum.h"
#include "common/view/ScreenShape.h"
#include "protocol/AnalyticsNames.h"
#include "services/analytics/GameBIManager.h"
#include "ui/privacy/UIPopupPolicyController.h"

namespace Game {

void PrivacyPolicyController::PrivateAwake() {
    ScreenShape::FitPopUp(Child("PrivacyPolicy"));
    BindClick("PrivacyPolicy/UI/AgreeButton", [this] { Agree(); });
    BindClick("PrivacyPolicy/UI/BtnPrivacyPolicy", [] { UIManager::Open<UIPopupPolicyController>(Policy::Privacy); });
    BindClick("PrivacyPolicy/UI/BtnTermsOfService", [] { UIManager::Open<UIPopupPolicyController>(Policy::Terms); });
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
