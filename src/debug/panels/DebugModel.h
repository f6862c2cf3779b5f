#pragma once
#include <optional>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Game {

struct DebugCfg {
    std::string TitleStr;
    Callback<const std::string&, const std::string&> ClickCallBack;
};

struct DebugTabCfg {
    std::string TitleStr;
    std::vector<DebugCfg> Cfg;
    int Idx = 0;
};

// The switches that the overlays share, and the tabs of the button window. It has no tabs so far.
class DebugModel : public Singleton<DebugModel> {
public:
    bool CloseDebug = false;  // hides all overlays
    bool CloseFPS = true;     // hides the frame rate and the device's ids
    std::optional<std::vector<DebugTabCfg>> Cfg;

    void Init() {
        if (!Cfg) Cfg = GetCfg();
    }
    static std::vector<DebugTabCfg> GetCfg() { return {}; }
    void CloseUI() {}
};

}
