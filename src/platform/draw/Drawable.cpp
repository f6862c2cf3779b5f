#include "platform/draw/Drawable.h"

#include "platform/scene/Node.h"

namespace Platform {

void Drawable::Touch() { GetNode().Touch(); }

void Drawable::SetColor(Color value) {
    if (color == value) return;
    color = value;
    Touch();
}

}
