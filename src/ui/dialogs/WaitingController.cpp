#include "ui/dialogs/WaitingController.h"

#include <algorithm>

#include "platform/core/Clock.h"
#include "platform/widgets/Image.h"
#include "ui/dialogs/WaitingManager.h"

namespace Game {

int WaitingManager::OpenWindow(float timeOut, float delayTime, Callback<> onTimeout) {
    static int number = 0;
    UIManager::Open<WaitingController>({timeOut, delayTime, std::move(onTimeout), ++number});
    return number;
}

bool WaitingManager::End(int wait) {
    auto* window = UIManager::Opened<WaitingController>();
    return window && window->End(wait);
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
    if (waits.empty()) {
        spinner->SetActive(false);
        SetDimAlpha(args.delay > 0 ? 0 : originAlpha);  // the backdrop blocks touches either way
    }
    waits.push_back(args);
    Start(this, ShowCircle(args.delay));
    Log::Info("Waiting Show");
}

bool WaitingController::End(int wait) {
    const size_t ended = std::erase_if(waits, [wait](const WaitingArgs& other) { return other.number == wait; });
    if (waits.empty()) CloseNow();
    return ended > 0;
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
    for (WaitingArgs& wait : waits) wait.timeOut -= passed;
    auto isOver = std::ranges::find_if(waits, [](const WaitingArgs& wait) { return wait.timeOut <= 0; });
    if (isOver == waits.end()) return;
    const WaitingArgs over = *isOver;
    Guarded("a time-out callback", over.onTimeout);  // it may wait once more
    WaitingManager::End(over.number);
}

}
