/*
 * Stores the two factors and marks the node dirty only if one of them changed.
 */
#include "platform/scene/Squeeze.h"

#include "platform/scene/Node.h"

namespace Platform {

void Squeeze::Set(float newScale, float newLight) {
    if (scale == newScale && light == newLight) return;
    scale = newScale;
    light = newLight;
    GetNode().MarkDirty();
}

}
