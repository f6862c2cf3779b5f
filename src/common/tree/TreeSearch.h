#pragma once
// Searches below a node, beyond Node's own Find, FindDeep and GetInChildren. They include hidden nodes, go depth first,
// and never test the node at which they start.
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Log.h"
#include "platform/scene/Node.h"

namespace Game {

namespace ViewObjectVisitor {
template <class Visit>
void VisitChildren(const Node& start, Visit visit) {
    std::vector<Node*> all;
    start.CollectDescendants(all);
    for (Node* node : all) visit(*node);
}
template <class Condition>
std::vector<Node*> FindChildrenInCondition(const Node& start, Condition condition) {
    std::vector<Node*> found;
    VisitChildren(start, [&](Node& node) {
        if (condition(node)) found.push_back(&node);
    });
    return found;
}
template <class Condition>
Node* FindChildInCondition(const Node& start, Condition condition) {
    for (Node* child : start.Children())
        if (Node* found = condition(*child) ? child : FindChildInCondition(*child, condition)) return found;
    return nullptr;
}
inline std::vector<Node*> FindChildren(const Node& start, std::string_view name) {
    return FindChildrenInCondition(start, [name](const Node& node) { return node.Name() == name; });
}
template <class T>
T* FindComponentInChildren(const Node& start) {
    Node* found = FindChildInCondition(start, [](const Node& node) { return node.Get<T>() != nullptr; });
    return found ? found->Get<T>() : nullptr;
}
}

namespace ExtendMethods {
// These two are for optional nodes: they return null without a log line. The second adds a missing component.
template <class T>
T* GetComponent(const Node* owner, std::string_view path) {
    Node* node = owner ? owner->Find(path) : nullptr;
    return node ? node->Get<T>() : nullptr;
}
template <class T>
T* GetComponentDefault(const Node* owner, std::string_view path = {}) {
    Node* node = owner ? owner->Find(path) : nullptr;
    return node ? node->Require<T>() : nullptr;
}
}

namespace CommonUtils {
// Collects the components of the numbered children "Item1", "Item2" and so on, up to the number of children.
template <class T>
std::vector<T*> FindChildren(const Node& parent, const std::string& prefixKey, int startIdx = 1) {
    std::vector<T*> found;
    for (int i = startIdx; i <= parent.ChildCount(); ++i) {
        std::string name = prefixKey + std::to_string(i);
        Node* child = parent.Find(name);
        if (!child) Log::Warning("Find<T> -> Not find '{0}' in {1}", name, parent.Name());
        if (T* component = child ? child->Get<T>() : nullptr) found.push_back(component);
    }
    return found;
}
}

}
