#pragma once
#include "framework/Game.h"
#include "platform/draw/Material.h"
#include "platform/scene/Component.h"

namespace Game {

// Gives the image of its node a material of its own, to dull what is locked. The fields take effect with Apply.
class FixedColor : public Component {
public:
    float Saturation = 1, Brightness = 1, Contrast = 1, alpha = 1;

    void SetWeblockSaturation();  // dull and see-through
    void SetLockBoxSaturation();  // dull
    void RecoverNormal();
    void Apply();

    void OnDestroy() override;

private:
    MaterialPtr material;
};

}
