#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/animation/SkeletonView.h"

namespace Game {

// A figure that waits for StartExecute, unless it is created with a `dataPath` and `immediate`.
class SkeletonViewEx : public SkeletonView {
public:
    std::string dataPath;  // names its controller, which is loaded if the figure has none
    bool immediate = true;

    void StartExecute() {
        if (!Data() && !dataPath.empty()) SetData(FindController(dataPath));
        Initialize();
    }
    void OnCreate() override {
        if (immediate && !dataPath.empty()) StartExecute();
    }
    void OnDestroy() override {
        ClearAll();
        SetData(nullptr);
    }
};

}
