#include "decoration/world/ui/UIPopupMaskController.h"

#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/widgets/Image.h"

namespace Game {

namespace {

constexpr auto MaskImage = "Root/Mask";

}

void UIPopupMaskController::OnOpen() {
    if (!args.camera) {
        args.onComplete();
        After(this, 0, [this] { CloseNow(); });
        return;
    }
    Callback<> faded(this, &UIPopupMaskController::OnFadeOutComplete);
    if (args.targetScene == MaskArgs::Scene::Room) {
        constexpr float cameraFocusSize = 5, zoomSeconds = 0.4f, coverSeconds = 0.5f;
        SetMaskAlpha(0.4f);
        if (args.isPlayCameraAni) Tween::CameraSize(*args.camera, cameraFocusSize, zoomSeconds).SetEase(Ease::InBack);
        Tween::Fade(Child(MaskImage), 1, coverSeconds).SetEase(Ease::OutSine).OnEnd(faded);
    } else {
        constexpr float cameraDefaultSize = 8, zoomSeconds = 0.5f, switchDelay = 0.3f, clearSeconds = 1;
        SetMaskAlpha(1);
        After(this, switchDelay, args.onComplete);
        if (args.isPlayCameraAni) Tween::CameraSize(*args.camera, cameraDefaultSize, zoomSeconds);
        Tween::Fade(Child(MaskImage), 0, clearSeconds).OnEnd(faded);
    }
}

void UIPopupMaskController::SetMaskAlpha(float alpha) {
    auto& mask = Child<Image>(MaskImage);
    mask.SetColor(mask.GetColor().WithAlpha(alpha));
}

void UIPopupMaskController::OnFadeOutComplete() {
    constexpr float clearSeconds = 0.2f;
    if (args.targetScene == MaskArgs::Scene::World) {
        Log::Info("切换到世界场景，相机聚焦");
        return CloseNow();
    }
    Log::Info("切换到房间场景，相机恢复");
    args.onComplete();
    Tween::Fade(Child(MaskImage), 0, clearSeconds).SetEase(Ease::OutSine).OnEnd({this, [this] { CloseNow(); }});
}

}

template const Platform::ComponentType& Platform::TypeOf<Game::UIPopupMaskController>();
