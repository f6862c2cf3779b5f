#pragma once
#include <vector>

#include "platform/time/Routine.h"
#include "ui/windows/Window.h"

namespace Game {

struct WaitingArgs {
    float timeOut = 30, delay = 0;  // in seconds
    Callback<> onTimeout;
    int number = 0;
};

// The window behind WaitingManager.
class WaitingController : public Window<WaitingArgs> {
public:
    void PrivateAwake() override;
    bool OnBack() override { return true; }
    void OnFrame() override;
    void OnCloseWindow(bool /*destroy*/) override { waits.clear(); }
    bool End(int wait);

private:
    void OnOpen() override;
    Routine ShowCircle(float delay);
    void SetDimAlpha(float alpha);

    Ref<Node> spinner;
    float originAlpha = 1;
    std::vector<WaitingArgs> waits;
};

}
