#pragma once
// In place of a part that a view lacks: a node or component outside the tree. Whatever is done to it, nobody sees it.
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
