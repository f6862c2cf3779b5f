#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Game {

// An author's mark on a view, which remembers where its node stood. It has no behaviour.
class DynamicMapHelp : public Component {
public:
    Vec3 orgPosition;
};

}
