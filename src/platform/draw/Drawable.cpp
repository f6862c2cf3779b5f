#include "platform/draw/Drawable.h"

#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"

namespace Platform {

void Drawable::MarkDirty() {
    GetNode().MarkDirty();
}
void Drawable::PreferredSizeChanged() {
    LayoutChanged(GetNode());
}

bool Drawable::Covers(Vec2 local) const {
    return GetNode().LocalRect().Contains(local);
}

void Drawable::SetColor(Color value) {
    if (color == value) return;
    color = value;
    MarkDirty();
}

void Drawable::SetWorldOrder(int layer, int order) {
    if (worldLayer == layer && worldOrder == order) return;
    worldLayer = layer, worldOrder = order;
    MarkDirty();
}

}
