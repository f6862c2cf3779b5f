#include "decoration/world/camera/LongPressArrowComponent.h"

#include "platform/scene/Node.h"
#include "platform/widgets/Image.h"
#include "ui/windows/UIRoot.h"

namespace Game {

void LongPressArrowComponent::Show(Vec2 screenPos) {
    constexpr float FillSeconds = 0.5f;
    GetNode().SetActive(true);
    GetNode().SetLocalPosition(UIRoot::Instance().ScreenToLocal(screenPos));
    Empty();
    if (Node* arrow = GetNode().Find("Arrow"))
        filling = Tween::Fill(*arrow, 1, FillSeconds).OnEnd(Callback<>(this, &LongPressArrowComponent::Hide));
}

void LongPressArrowComponent::Hide() {
    GetNode().SetActive(false);
}

void LongPressArrowComponent::Empty() {
    filling.Kill();
    if (Node* arrow = GetNode().Find("Arrow")) arrow->Require<Image>()->SetFill(Image::Fill::Clockwise, 0);
}

}
