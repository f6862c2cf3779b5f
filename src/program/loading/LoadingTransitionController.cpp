#include "program/loading/LoadingTransitionController.h"

#include "platform/animation/Animator.h"
#include "platform/time/Timers.h"
#include "platform/widgets/Text.h"
#include "services/localization/LocalizationManager.h"
#include "services/view/PlayAnimation.h"
#include "ui/windows/UIRoot.h"

namespace Game {

namespace {

// Plays a clip and returns its length.
float PlayCoverClip(Node& view, const char* clip) {
    auto* animator = view.Get<Animator>();
    if (animator) animator->Play(clip);
    return CommonUtils::GetAnimTime(animator, clip);
}

}

void LoadingTransitionController::Show(LoadingTransitionPara param, Query<float> progressGetter,
                                       Callback<> onShowAnimationFinished) {
    auto* window =
        UIManager::Open<LoadingTransitionController>({std::move(progressGetter), std::move(onShowAnimationFinished)});
    if (window && param.loadingType == LoadingType::Cooking)
        window->Child<Text>("Text").SetText(Localized("UI_loading_desc"));
}

void LoadingTransitionController::Hide(Callback<> onAnimationFinished) {
    auto* window = UIManager::Opened<LoadingTransitionController>();
    if (!window) return;
    window->onHideAnimationFinish = std::move(onAnimationFinished);
    window->readyToHide = true;
}

void LoadingTransitionController::OnOpen() {
    UIRoot::Instance().EnableTouch(false);
    status = Status::Showing;
    readyToHide = false;
    After(this, PlayCoverClip(GetNode(), "LoadingTransition_Appear"), [this] {
        args.onShowAnimationFinished();
        status = Status::Loading;
    });
}

void LoadingTransitionController::OnFixed() {
    if (args.progressGetter) Child<Text>("Text").SetText(Format("{0:#0.0}", args.progressGetter() * 100));
    if (status != Status::Loading || !readyToHide) return;
    status = Status::Hiding;
    After(this, PlayCoverClip(GetNode(), "LoadingTransition_Disappear"), [this] {
        onHideAnimationFinish();
        CloseNow();
    });
}

void LoadingTransitionController::OnCloseWindow(bool) {
    UIRoot::Instance().EnableTouch(true);
}

}
