#pragma once
// Moves nodes between parents and clears them away. Null nodes are ignored.
#include <algorithm>
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

namespace TransformExtension {
inline void Reset(Node* node) {
    if (!node) return;
    node->SetLocalScale(1);
    node->SetLocalAngles({});
    node->SetLocalPosition({});
}
inline int GetActiveChildCount(const Node& node) {
    return static_cast<int>(std::ranges::count_if(node.Children(), &Node::IsActiveSelf));
}
}

namespace CommonUtils {
// Puts a node at its new parent's pivot, upright and at scale 1. Node::SetParent keeps the placement instead.
inline void AddChild(Node* parent, Node* child) {
    if (!parent || !child) return;
    child->SetParent(parent);
    TransformExtension::Reset(child);
}
// Unlike Node::DestroyChildren, this leaves the parent empty at once.
inline void ClearChildViewObject(Node* parent) {
    if (!parent) return;
    for (Node* child : std::vector(parent->Children())) {
        child->SetParent(nullptr);
        child->Destroy();
    }
}
}

namespace ExtendMethods {
inline void SafeActive(Node* node, bool active) {
    if (node) node->SetActive(active);
}
inline void SafeActive(Component* component, bool active) {
    if (component) component->GetNode().SetActive(active);
}
}

}
