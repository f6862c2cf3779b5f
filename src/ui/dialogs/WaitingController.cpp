#include "ui/dialogs/WaitingController.h"

#include "platform/core/Clock.h"
#include "platform/widgets/Image.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

void WaitingManager::OpenWindow(float timeOut, float delayTime, Callback<> onTimeout) {
    UIManager::Open<WaitingController>({timeOut, delayTime, std::move(onTimeout)});
}

void WaitingManager::CloseWindow() {
    UIManager::Close<WaitingController>();
}

bool WaitingManager::IsOpen() {
    return UIManager::Opened<WaitingController>() != nullptr;
}

void WaitingController::PrivateAwake() {
    isPlayDefaultAudio = false;
    spinner = &Child("Image");
    originAlpha = Child<Image>("").GetColor().a;
}

void WaitingController::OnOpen() {
    waited = 0;
    spinner->SetActive(false);
    if (args.delay > 0) SetDimAlpha(0);  // the backdrop still blocks touches
    Start(this, ShowCircle(args.delay));
    Log::Info("Waiting Show");
}

Routine WaitingController::ShowCircle(float delay) {
    co_await RealSeconds(delay);
    spinner->SetActive(true);
    SetDimAlpha(originAlpha);
}

void WaitingController::SetDimAlpha(float alpha) {
    Image& dim = Child<Image>("");
    dim.SetColor(dim.GetColor().WithAlpha(alpha));
}

void WaitingController::OnFrame() {
    constexpr float degreesPerSecond = 200;
    auto passed = static_cast<float>(Clock::FrameTime());
    spinner->SetLocalAngle(spinner->LocalAngle() - degreesPerSecond * passed);
    waited += passed;
    if (waited < args.timeOut) return;
    Guarded("a time-out callback", args.onTimeout);
    if (waited >= args.timeOut) CloseWindowWithinUIMgr();  // unless the callback has started a new wait
}

}
