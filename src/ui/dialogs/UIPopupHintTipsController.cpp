#include "ui/dialogs/UIPopupHintTipsController.h"

#include "platform/animation/Animator.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"

namespace Game {

Routine UIPopupHintTipsController::HideLater(int tip, Callback<> callBack) {
    co_await Seconds(CommonUtils::GetAnimTime(GetNode().Get<Animator>(), UIAnimationConst::Appear) + 1);
    if (callBack) callBack();
    if (tips == tip) CloseWindowWithinUIMgr();
}

void UIPopupHintTipsController::ShowTips(const std::string& info, Callback<> callBack) {
    UIManager::Open<UIPopupHintTipsController>({info, std::move(callBack)});
}

void UIPopupHintTipsController::ShowNoConnection() {
    ShowTips(Localized("UI_NTWORKXNET_Content"));
}

void UIPopupHintTipsController::OnOpen() {
    constexpr float widestLine = 620, slack = 4;
    Node& root = Child("Root");
    Text& text = root.Child<Text>("Text");
    text.SetText(args.info);
    Vec2 padding = root.Size() - text.GetNode().Size();
    root.SetSize(text.PreferredSize(widestLine) + padding + Vec2{slack, slack});
    Child<Animator>("").Play(UIAnimationConst::Appear);
    Start(this, HideLater(++tips, args.callBack));  // A shared routine would end with the loading of the lane.
}

}
