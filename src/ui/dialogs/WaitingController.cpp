#include "ui/dialogs/WaitingController.h"

#include "platform/core/Clock.h"
#include "platform/widgets/Image.h"
#include "ui/dialogs/WaitingManager.h"
#include "ui/windows/UIManager.h"
#include "ui/windows/UINameConst.h"

namespace Game {

void WaitingManager::OpenWindow(float timeOut, float delayTime, std::function<void()> onTimeout) {
    UIWindow* window = UIManager::Instance().OpenWindow(UINameConst::UIWaiting, {timeOut, delayTime});
    if (auto* waiting = dynamic_cast<WaitingController*>(window)) waiting->FinishAction = std::move(onTimeout);
}

void WaitingManager::CloseWindow() {
    UIManager::Instance().CloseWindow(UINameConst::UIWaiting, true);
}
bool WaitingManager::IsOpen() {
    return UIManager::Instance().GetOpenedWindowByPath(UINameConst::UIWaiting) != nullptr;
}

void WaitingController::PrivateAwake() {
    isPlayDefaultAudio = false;
    bg = GetNode().Get<Image>();
    spinner = FindObj("Image");
    OriginAlpha = bg->GetColor().a;
}

void WaitingController::OnOpenWindow(const Value::List& objs) {
    Tick = 0;
    TimeOut = objs.empty() ? 30 : objs[0].As<float>();
    float delay = objs.size() > 1 ? objs[1].As<float>() : 0;
    spinner->SetActive(false);
    if (delay > 0) bg->SetColor(bg->GetColor().WithAlpha(0));  // it still catches touches
    Start(this, ShowCircle(delay));
}

Routine WaitingController::ShowCircle(float delay) {
    co_await RealSeconds(delay);
    spinner->SetActive(true);
    bg->SetColor(bg->GetColor().WithAlpha(OriginAlpha));
}

void WaitingController::OnFrame() {
    auto passed = static_cast<float>(Clock::FrameTime());
    spinner->SetLocalAngle(spinner->LocalAngle() - 200 * passed);
    Tick += passed;
    if (Tick < TimeOut) return;
    if (auto call = FinishAction) call();
    if (Tick >= TimeOut) CloseWindowWithinUIMgr();  // else the call waits for something new
}

}
