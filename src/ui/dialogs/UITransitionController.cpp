#include "ui/dialogs/UITransitionController.h"

#include <utility>

#include "platform/scene/Canvas.h"

namespace Game {

UITransitionController* UITransitionController::CurInstance() {
    return UIManager::Opened<UITransitionController>();
}

void UITransitionController::Show(Callback<> cb) {
    if (auto* curtain = UIManager::Open<UITransitionController>()) curtain->onCovered = std::move(cb);
}

void UITransitionController::OnOpen() {
    hasAppeared = isCloseRequested = false;
    Play("appear");
}

void UITransitionController::PrivateAwake() {
    isPlayDefaultAudio = false;
    GetCanvas()->SetOrder(10000);
}

void UITransitionController::TryClose(Callback<> cb) {
    onGone = std::move(cb);
    isCloseRequested = true;
    if (hasAppeared) Play("disappaer");
}

void UITransitionController::OnAnimationCall(const std::string& name) {
    if (name == "OnAppearEnd") {
        if (auto call = std::exchange(onCovered, {})) call();
        hasAppeared = true;
        Play(isCloseRequested ? "disappaer" : "loop");
    } else if (name == "EndTransition") {
        CloseNow();
        if (auto call = std::exchange(onGone, {})) call();
    }
}

}
