#include "ui/dialogs/Dialogs.h"

#include "ui/dialogs/UIPopupHintTipsController.h"
#include "ui/dialogs/UIPopupMsgBoxController.h"
#include "ui/dialogs/UIPopupNoticeController.h"
#include "ui/dialogs/UITransitionController.h"
#include "ui/dialogs/WaitingController.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void AddDialogs(Feature&) {
    UIManager::AddWindowClass<UIPopupNoticeController>(UINameConst::UINotice);
    UIManager::AddWindowClass<UIPopupMsgBoxController>(UINameConst::UIMsgBox);
    UIManager::AddWindowClass<UIPopupHintTipsController>(UINameConst::UIPopupHintTips);
    UIManager::AddWindowClass<WaitingController>(UINameConst::UIWaiting);
    UIManager::AddWindowClass<UITransitionController>(UINameConst::UITransition);
}

}
