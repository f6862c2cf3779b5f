#include "ui/dialogs/UIPopupHintTipsController.h"

#include "platform/animation/Animator.h"
#include "platform/widgets/Text.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

Routine UIPopupHintTipsController::HideLater(Ref<UIPopupHintTipsController> window, int tip,
                                             std::function<void()> callBack) {
    co_await Seconds(CommonUtils::GetAnimTime(window->GetNode().Get<Animator>(), UIAnimationConst::Appear) + 1);
    if (callBack) callBack();
    if (window && window->tips == tip) window->CloseWindowWithinUIMgr();
}

void UIPopupHintTipsController::ShowTips(const std::string& info, std::function<void()> callBack) {
    auto* window =
        dynamic_cast<UIPopupHintTipsController*>(UIManager::Instance().OpenWindow(UINameConst::UIPopupHintTips));
    if (!window) return;
    window->GetItem<Text>("Root/Text")->SetText(info);
    window->GetNode().Get<Animator>()->Play(UIAnimationConst::Appear);
    StartShared(HideLater(window, ++window->tips, std::move(callBack)));
}

}
