#pragma once
// Read-outs that lie over the game and let touches through. With the settings of a release they show nothing.
#include <string>

#include "debug/panels/DebugModel.h"
#include "debug/panels/ImGuiPanel.h"

namespace Game {

// Shows the frame rate and the device's ids.
class ShowFPS : public ImGuiPanel {
public:
    static constexpr float fpsMeasuringDelta = 1;  // seconds
    void OnCreate() override;

private:
    void Build() override;

    std::string fpsText, idsText;
    int frameCount = 30;
    float time = 1;
};

// The switch of ShowFPS, whose button is in the console. The preferences keep its state.
struct FpsButtonController {
    static constexpr auto CloseFPSSaveKey = "CloseFPSSaveKey";  // 1 while the read-out is on
    static void Restore();
    static void OnClickRootButton();
};

// Shows the state of the account, the save, the store and the ads, and refreshes it every second.
class ShowNetwork : public ImGuiPanel {
public:
    static std::string StatusText();
    void updateUI() { networkText = StatusText(); }

private:
    void Build() override;

    std::string networkText;
    double nextUpdate = 0;
};

}
