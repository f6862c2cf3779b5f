#pragma once
#include <string_view>

#include "events/racing/mole/MoleBurrowingRacingModel.h"
#include "platform/core/Format.h"
#include "platform/scene/Node.h"

namespace Game {

// Views have one node for each ground, at a path whose {0} counts from 1. This shows the one at `index` and hides the
// others; -1 hides them all.
inline void ShowMoleGround(Node& view, std::string_view path, int index) {
    for (int ground = 0; ground < MoleBurrowingRacingModel::GroundCount; ++ground)
        view.Child(Format(path, ground + 1)).SetActive(ground == index);
}

}
