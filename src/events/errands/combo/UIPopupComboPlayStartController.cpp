#include "events/errands/combo/UIPopupComboPlayStartController.h"

#include "events/errands/combo/ComboPlayModel.h"
#include "events/kit/guides/WindowLessons.h"

namespace Game {

// The steps of its lessons.
constexpr GuideTriggerPosition ComboPlayStart{2701};
constexpr GuideTargetType ComboPlayHelp{2702};
constexpr GuideTriggerPosition ComboPlayHelpDesc{2703};

static void TeachAfterFirstLook(const UIWindow& window, GuideTriggerPosition position) {
    constexpr double firstLook = 2.5;
    TeachAfter(window, firstLook, [position] { GuideSubSystem::Instance().Trigger(position); });
}

void UIPopupComboPlayStartController::PrivateAwake() {
    EventNotice::PrivateAwake();
    Node* help =
        BindClick("Root/HelpButton", [] { UIManager::Instance().OpenHomeWindow(UINameConst::UIComboPlayHelp); });
    GuideSubSystem::Instance().RegisterTarget(ComboPlayHelp, help, {.topLayers = {help}});
}

void UIPopupComboPlayStartController::OnOpen() {
    EventNotice::OnOpen();
    TeachAfterFirstLook(*this, ComboPlayStart);
}

void UIComboPlayHelpController::OnOpen() {
    EventNotice::OnOpen();
    TeachAfterFirstLook(*this, ComboPlayHelpDesc);
}

}
