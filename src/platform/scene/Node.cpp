/*
 * Builds and edits the node tree: creating nodes, linking them to parents, ordering siblings,
 * looking them up by path and attaching components. Adopt makes the actual link, after which
 * Create and SetParent let Tree::UpdateActive bring the active state in line with the new place.
 * Structural changes call LayoutChanged and request a redraw, while creating components and ending
 * nodes is handed to Tree. The root is special: it cannot be moved, hidden or destroyed through
 * these methods.
 */
#include "platform/scene/Node.h"

#include <algorithm>

#include "platform/core/Guard.h"
#include "platform/core/Log.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Tree.h"
#include "platform/time/Timers.h"

namespace Platform {

namespace {

// Incremented before use, so the first node gets id 1 and 0 is never the id of a node.
int lastId = 0;

// Nodes store an index into this list. Names are only appended, so stored indices stay valid, and
// index 0 is the layer a new node starts with.
std::vector<std::string>& LayerNames() {
    static std::vector<std::string> names{"Default"};
    return names;
}

}

Node::Node(std::string name) : id(++lastId), name(std::move(name)) {}
Node::~Node() = default;

Node* Node::Create(std::string name, Node* parent) {
    Node* node = new Node(std::move(name));
    if (!parent) return node;
    parent->Adopt(*node);
    Tree::UpdateActive(*node);
    return node;
}

// No parent could pass an active state down to the root, so its flag is set here by hand.
Node& Node::Root() {
    static Node& root = []() -> Node& {
        Node& node = *new Node("Root");
        node.activeInTree = true;
        return node;
    }();
    return root;
}

const std::string& Node::Layer() const {
    return LayerNames()[layer];
}

void Node::SetLayer(std::string_view value, bool withDescendants) {
    auto& names = LayerNames();
    size_t index = static_cast<size_t>(std::find(names.begin(), names.end(), value) - names.begin());
    if (index == names.size()) names.emplace_back(value);
    if (withDescendants)
        Walk(true, [&](const Node& node) { const_cast<Node&>(node).layer = static_cast<uint16_t>(index); });
    layer = static_cast<uint16_t>(index);
    MarkDirty();
}

// Hierarchy.

void Node::Adopt(Node& child) {
    // A refused child keeps its null parent and so stays outside the tree.
    if (ended) {
        Log::Error("{0} is destroyed and takes no new child {1}", name, child.name);
        return;
    }
    child.parent = this;
    children.push_back(&child);
}

void Node::SetParent(Node* newParent, Keep keep) {
    if (newParent == parent || ended || this == &Root()) return;
    if (newParent && newParent->IsDescendantOf(this)) {
        Log::Error("{0} cannot move below its own descendant {1}", Path(), newParent->name);
        return;
    }
    // World values and size depend on the parent, so they are read before the link is cut.
    Vec3 position = Position(), size = WorldScale();
    float angle = WorldAngle();
    Vec2 before = Size();

    // Called here while the old parent is still linked, and again below once the new one is, so
    // that both places hear of the change.
    LayoutChanged(*this);
    if (parent) std::erase(parent->children, this);
    parent = nullptr;
    if (newParent) newParent->Adopt(*this);
    Moved();
    if (keep == Keep::World) {
        SetWorldScale(size);
        SetWorldAngle(angle);
        SetPosition(position);
    }
    // Only a node with stretched anchors can differ here, as its size includes a share of the
    // parent's.
    if (!(Size() == before)) Resized();
    Tree::UpdateActive(*this);
    LayoutChanged(*this);
    Tree::MarkDirty();
    // Listeners may change the tree again; nodes they destroy keep their memory until the sweep.
    std::vector<Component*> listeners;
    // Collected before any call, because a listener may change the child and component lists being
    // walked. The flags are checked again at each call, since an earlier listener may have ended a
    // later one.
    Walk(true, [&](const Node& node) {
        for (Component* c : node.components)
            if (c->type->steps & ComponentType::ParentChanged) listeners.push_back(c);
    });
    for (Component* c : listeners)
        if (c->created && !c->ended) Guarded("OnParentChanged", [&] { c->OnParentChanged(); });
}

Node* Node::Child(int index) const {
    return index >= 0 && index < ChildCount() ? children[static_cast<size_t>(index)] : nullptr;
}

int Node::SiblingIndex() const {
    if (!parent) return 0;
    return static_cast<int>(std::find(parent->children.begin(), parent->children.end(), this) -
                            parent->children.begin());
}

void Node::SetSibling(int index) {
    if (!parent) return;
    auto& row = parent->children;
    auto from = row.begin() + SiblingIndex();
    // Negative indices mean first, and those beyond the end mean last. In A B C D, moving B to
    // index 3 rotates B C D by one and gives A C D B.
    auto to = row.begin() + std::clamp(index, 0, static_cast<int>(row.size()) - 1);
    if (from == to) return;
    if (from < to)
        std::rotate(from, from + 1, to + 1);
    else
        std::rotate(to, from, from + 1);
    LayoutChanged(*this);
    MarkDirty();
}

bool Node::IsDescendantOf(const Node* other) const {
    for (const Node* node = this; node; node = node->parent)
        if (node == other) return true;
    return false;
}

Node* Node::Find(std::string_view path) const {
    const Node* node = this;
    while (node && !path.empty()) {
        size_t end = std::min(path.find('/'), path.size());
        std::string_view step = path.substr(0, end);
        path.remove_prefix(std::min(end + 1, path.size()));
        // Takes the first child of that name and does not backtrack: if two children are called A
        // and only the second has a B, "A/B" yields null.
        auto found = std::find_if(node->children.begin(), node->children.end(),
                                  [&](const Node* child) { return child->name == step; });
        node = found == node->children.end() ? nullptr : *found;
    }
    return const_cast<Node*>(node);
}

Node* Node::FindDeep(std::string_view wanted) const {
    for (Node* child : children) {
        if (child->name == wanted) return child;
        if (Node* found = child->FindDeep(wanted)) return found;
    }
    return nullptr;
}

void Node::CollectDescendants(std::vector<Node*>& into) const {
    for (Node* child : children) {
        into.push_back(child);
        child->CollectDescendants(into);
    }
}

std::string Node::Path() const {
    // Leaves out the root's name, so the result has the form that Find expects when it is called
    // on the root.
    return parent && parent != &Root() ? parent->Path() + "/" + name : name;
}

void Node::SetActive(bool on) {
    if (activeSelf == on || this == &Root()) return;
    activeSelf = on;
    // An ended node still records the flag but no longer passes it on.
    if (!ended) Tree::UpdateActive(*this);
}

// Components.

Component* Node::Attach(std::string_view className) {
    const ComponentType* type = FindComponentType(className);
    if (type) return AttachNew(*type);
    Log::Error("{0}: no component class {1}", Path(), className);
    return nullptr;
}

Component* Node::AttachNew(const ComponentType& type) {
    Component* component = AttachUncreated(type);
    if (!component) return nullptr;
    Tree::Create(*component);
    Tree::Settle(*component);
    MarkDirty();
    return component;
}

Component* Node::AttachUncreated(const ComponentType& type) {
    if (ended || !type.make) {
        Log::Error("{0}: {1} cannot be attached", Path(), type.name);
        return nullptr;
    }
    Component* component = type.make();
    component->node = this;
    component->type = &type;
    components.push_back(component);
    // Bits are only added here. A set bit without a matching component merely costs GetEnabled a
    // search.
    componentKinds |= type.kind;
    return component;
}

bool Node::IsRemoved(const Component* component) {
    return component->removed;
}

void Node::EnsureCreated() {
    std::vector<Node*> all{this};
    CollectDescendants(all);
    // Works on a list gathered beforehand, so children added during creation cannot disturb the
    // loop. They are not visited either.
    for (Node* node : all) Tree::Create(*node);
}

// Destruction.

void Node::Destroy() {
    if (dying || this == &Root()) return;
    dying = true;
    Tree::DestroyLater(*this);
}

void Node::DestroyAfter(double gameSeconds) {
    After(this, gameSeconds, [this] { Destroy(); });
}

void Node::DestroyNow() {
    if (this != &Root()) Tree::End(*this);
}

void Node::DestroyChildren() {
    // Loops over a copy, so changes to the child list cannot upset the iteration.
    for (Node* child : std::vector(children)) child->Destroy();
}

void Node::MarkDirty() {
    if (activeInTree) Tree::MarkDirty();
}

}
