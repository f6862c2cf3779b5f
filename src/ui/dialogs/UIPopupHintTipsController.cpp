#include "ui/dialogs/UIPopupHintTipsController.h"

#include "platform/time/Routine.h"
#include "platform/widgets/Text.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

Routine UIPopupHintTipsController::HideLater(Ref<UIPopupHintTipsController> window, int tip, std::function<void()> callBack) {
    co_await Seconds(1.3);
    if (callBack) callBack();
    if (window && window->tips == tip) window->CloseWindowWithinUIMgr();
}

void UIPopupHintTipsController::ShowTips(const std::string& info, std::function<void()> callBack) {
    auto* window = dynamic_cast<UIPopupHintTipsController*>(UIManager::Instance().OpenWindow(UINameConst::UIPopupHintTips));
    if (!window) return;
    window->GetItem<Text>("Root/Text")->SetText(info);
    StartShared(HideLater(window, ++window->tips, std::move(callBack)));
}

}
