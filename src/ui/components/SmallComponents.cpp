#include "framework/Feature.h"
#include "sdk/online/Texture2DFactory.h"
#include "services/media/LoadVideoClip.h"
#include "services/render/RenderTextureFactory.h"
#include "ui/components/ButtonLongPress.h"
#include "ui/components/CKEmptyButton.h"
#include "ui/components/CKScrollView.h"
#include "ui/components/CircleText.h"
#include "ui/components/FixedColor.h"
#include "ui/components/KeepProportionScaleByRect.h"
#include "ui/components/LRViewObjectLogic.h"
#include "ui/components/PointerEventCustomHandler.h"

namespace Game {

void AddSmallComponents(Feature& feature) {
    RegisterComponents<ButtonLongPress, CKEmptyButton, CKEmptyRaycast, CKScrollView, CircleText, FixedColor,
                       KeepProportionScaleByRect, LoadVideoClip, LRViewObjectLogic, PointerEventCustomHandler>();
    feature.SubSystem<RenderTextureFactory>(SubSystemOrder::RenderTextureFactory);
    feature.SubSystem<Sdk::Texture2DFactory>(SubSystemOrder::Texture2DFactory);
}

}
