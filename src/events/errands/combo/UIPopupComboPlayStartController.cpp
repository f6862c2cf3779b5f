#include "events/errands/combo/UIPopupComboPlayStartController.h"

#include "events/kit/guides/WindowLessons.h"
#include "platform/time/Timers.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void UIPopupComboPlayStartController::PrivateAwake() {
    EventNotice::PrivateAwake();
    Node* help = BindClick("Root/HelpButton", [] {
        GuideSubSystem::Instance().FinishCurrent(GuideTargetType::ComboPlayHelp);
        UIManager::Instance().OpenHomeWindow(UINameConst::UIComboPlayHelp);
    });
    GuideSubSystem::Instance().RegisterTarget(GuideTargetType::ComboPlayHelp, help, {.topLayers = {help}});
}

void UIPopupComboPlayStartController::OnOpen() {
    EventNotice::OnOpen();
    GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ComboPlayStart);
}

void UIPopupComboPlayStartController::OnCloseWindow(bool /*destroy*/) {
    DropGuideStepAt({GuideTargetType::ComboPlayHelp});
}

void UIComboPlayHelpController::OnOpen() {
    constexpr double firstLook = 1.5;
    EventNotice::OnOpen();
    After(this, firstLook, [] { GuideSubSystem::Instance().Trigger(GuideTriggerPosition::ComboPlayHelpDesc); });
}

}
