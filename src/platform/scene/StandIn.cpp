// Stand-ins, and the checked child look-ups that fall back on them.
#include "platform/scene/StandIn.h"

#include "platform/core/Log.h"

namespace Platform {

Node& StandInNode() {
    static Ref<Node> made;
    if (!made) made = Node::Create("missing", Node::Create("missing parent"));  // many ask a node for its parent's size
    return *made;
}

Component& StandIn(const ComponentType& type) {
    for (Component* known : StandInNode().Components())
        if (&known->GetType() == &type) return *known;
    return *StandInNode().AttachUncreated(type);
}

Node& Node::Child(std::string_view path) const {
    if (Node* found = Find(path)) return *found;
    if (this != &StandInNode()) Log::Error("{0} has no child \"{1}\"", Path(), path);
    return StandInNode();
}

Component& Node::MissingComponent(const ComponentType& type) const {
    if (this != &StandInNode()) Log::Error("{0} has no {1}", Path(), type.name);
    return StandIn(type);
}

Node& Component::Child(std::string_view path) const {
    return node->Child(path);
}

}
