#include "ui/components/FixedColor.h"

#include <memory>

#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"

namespace Game {

void FixedColor::SetWeblockSaturation() {
    alpha = 0.7f;
    SetLockBoxSaturation();
}

void FixedColor::SetLockBoxSaturation() {
    Saturation = 0.6f;
    Brightness = 0.85f;
    Apply();
}

void FixedColor::RecoverNormal() {
    Saturation = Brightness = Contrast = alpha = 1;
    Apply();
}

void FixedColor::Apply() {
    auto* image = GetNode().Get<Image>();
    if (!image) return;
    material = std::make_shared<Material>(Material{"FixColor", Saturation, Brightness, Contrast, alpha, {}});
    image->SetMaterial(material);
}

void FixedColor::OnDestroy() {
    if (auto* image = GetNode().Get<Image>(); image && image->GetMaterial() == material) image->SetMaterial(nullptr);
}

}
