#pragma once
// Placeholders for a node or component that a view lacks. They are outside the tree, so using them has no effect.
#include "platform/scene/Node.h"

namespace Platform {

Node& StandInNode();
Component& StandIn(const ComponentType& type);

template <class T>
T& StandIn() {
    return static_cast<T&>(StandIn(TypeOf<T>()));
}

}
