#pragma once
#include "platform/scene/Node.h"

namespace Framework {

// Holds a view for generated binding code.
struct CodeGenView {
    Platform::Ref<Platform::Node> viewObject, transform;
};

}
