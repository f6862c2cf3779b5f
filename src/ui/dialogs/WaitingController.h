#pragma once
#include <functional>

#include "platform/time/Routine.h"
#include "ui/windows/UIWindow.h"

namespace Platform {
class Image;
}

namespace Game {

// The window of the WaitingManager. Its arguments are the time-out and the delay in seconds.
class WaitingController : public UIWindow {
public:
    std::function<void()> FinishAction;  // when it gives up

    void PrivateAwake() override;
    bool OnBack() override { return true; }
    void OnOpenWindow(const Value::List& objs) override;
    void OnFrame() override;

private:
    Routine ShowCircle(float delay);

    Ref<Image> bg;
    Ref<Node> spinner;
    float Tick = 0, TimeOut = 30, OriginAlpha = 1;
};

}
