#pragma once
// Placeholders for a node or component that a view lacks. They are outside the tree, so using them has no effect.
#include "platform/scene/Node.h"

namespace Platform {

inline Node& StandInNode() {
    static Ref<Node> made;
    if (!made) made = Node::Create("missing");
    return *made;
}

template <class T>
T& StandIn() {
    static Ref<T> made;
    if (!made) made = static_cast<T*>(StandInNode().AttachUncreated(TypeOf<T>()));
    return *made;
}

}
