#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"

namespace Game {

namespace DeviceCheck {
bool GraphicMemeryLeak();  // whether this phone model is known to run short of graphics memory
}

// Sorts the device into a tier by its memory. The two lowest tiers draw fewer pixels and use the small atlases.
class QualityMgr : public Singleton<QualityMgr> {
public:
    enum class QualityLevel { VeryLow, Low, Medium, High, VeryHigh };
    static QualityLevel Level() { return Instance().level; }  // Medium until Start has run

    void Start();
    // Lowers the resolution to the design size, stretched to the screen's shape. It never raises it.
    void SetDesignContentScale(int designWidth, int designHeight);

private:
    QualityLevel level = QualityLevel::Medium;
    int scaleWidth = 0, scaleHeight = 0;
};

}
