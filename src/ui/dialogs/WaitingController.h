#pragma once
#include "platform/time/Routine.h"
#include "ui/windows/Window.h"

namespace Game {

struct WaitingArgs {
    float timeOut = 30, delay = 0;  // in seconds
    Callback<> onTimeout;
};

// The window behind WaitingManager.
class WaitingController : public Window<WaitingArgs> {
public:
    void PrivateAwake() override;
    bool OnBack() override { return true; }
    void OnFrame() override;

private:
    void OnOpen() override;
    Routine ShowCircle(float delay);
    void SetDimAlpha(float alpha);

    Ref<Node> spinner;
    float waited = 0, originAlpha = 1;
};

}
