/*
 * Takes components through creation, showing, starting, stepping, hiding and destruction, and
 * calls their handlers on the way. Settle compares whether a component should be shown with
 * whether it is, and queues newly shown ones on the lists that RunStarts and RunSteps work
 * through. Destruction comes in stages: End runs the callbacks, Bury cuts the Refs, and FreeMemory
 * deletes once the callbacks of a sweep are over. Handlers may change the tree while it is being
 * worked on, so many loops use indices, flags are set before calls, and state is read again
 * afterwards.
 */
#include "platform/scene/Tree.h"

#include <algorithm>
#include <string>
#include <utility>

#include "platform/core/Guard.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/time/Routine.h"

namespace Platform {

uint64_t Tree::changes = 1;

namespace {

// An update list in order of creation. Hidden components are dropped on the next run, and new ones wait in `added`.
struct StepList {
    std::vector<Component*> members, added;
};
StepList frameSteps, lateSteps, fixedSteps;
std::vector<Component*> toStart;

std::vector<Ref<Node>> toDestroy;
std::vector<Ref<Component>> toRemove;
std::vector<Node*> deadNodes;
std::vector<Component*> deadComponents;
uint32_t lastNumber = 0;

// The affected nodes are collected before any callback runs. One stack serves all changes, including nested ones.
std::vector<Node*> concerned;
// A stretch of that stack from `first` up to but not including `end`. A change nested in a
// callback pushes beyond `end` and cuts back to it when done. The vector may reallocate meanwhile,
// so readers use indices.
struct Concerned {
    const size_t first = concerned.size();
    size_t end = first;
    ~Concerned() { concerned.resize(first); }
};

StepList& ListOf(ComponentType::Steps step) {
    return step == ComponentType::Frame ? frameSteps : step == ComponentType::Late ? lateSteps : fixedSteps;
}

// Keeps an exception from a handler inside this call, so the other components still get theirs.
template <class Call>
void Step(Component& component, const char* name, Call&& call) {
    try {
        call();
    } catch (...) {
        LogFailure((std::string(name) + " of " + component.TypeName() + " at " + component.GetNode().Path()).c_str());
    }
}

}

// Active or not.

void Tree::UpdateActive(Node& top) {
    bool active = top.activeSelf && top.parent && top.parent->activeInTree;
    if (active != top.activeInTree) SetActiveInTree(top, active);
}

void Tree::SetActiveInTree(Node& top, bool active) {
    if (!active) StopRoutinesBelow(top);
    Concerned nodes;
    auto collect = [&](auto& self, Node& node) -> void {
        node.activeInTree = active;
        concerned.push_back(&node);
        for (Node* child : node.children)
            if (child->activeSelf) self(self, *child);
    };
    collect(collect, top);
    nodes.end = concerned.size();
    LayoutChanged(top);
    MarkDirty();

    // Creation runs over the whole subtree before anything in it is shown, so an OnShow can use
    // components elsewhere in it. A callback may have switched a node off again, hence the second
    // check.
    if (active)
        for (size_t i = nodes.first; i < nodes.end; ++i)
            if (concerned[i]->activeInTree) Create(*concerned[i]);
    for (size_t i = nodes.first; i < nodes.end; ++i) {
        Node* node = concerned[i];
        for (size_t c = 0; c < node->components.size(); ++c) Settle(*node->components[c]);
    }
}

void Tree::Create(Node& node) {
    for (size_t i = 0; i < node.components.size(); ++i) Create(*node.components[i]);
}

void Tree::Create(Component& component) {
    if (component.created || component.ended) return;
    // Set before the call, so that a nested change can't create it twice.
    component.created = true;
    component.number = ++lastNumber;
    Step(component, "OnCreate", [&] { component.OnCreate(); });
}

void Tree::Settle(Component& component) {
    bool show = component.node->activeInTree && component.enabled && !component.ended;
    if (show == component.shown) return;
    if (show) Create(component);
    component.shown = show;
    if (!show) {
        Step(component, "OnHide", [&] { component.OnHide(); });
        return;
    }
    uint8_t steps = component.type->steps;
    // Without an OnStart it counts as started at once. Otherwise RunSteps passes it over until
    // RunStarts has reached it.
    if (!component.started) {
        if (steps & ComponentType::Start)
            List(component, ComponentType::Start);
        else
            component.started = true;
    }
    for (auto step : {ComponentType::Frame, ComponentType::Late, ComponentType::Fixed})
        if (steps & step) List(component, step);
    Step(component, "OnShow", [&] { component.OnShow(); });
}

// Steps of the frame.

void Tree::List(Component& component, ComponentType::Steps step) {
    // A component hidden and shown again before the next run is still on its list and mustn't be
    // added twice.
    if (component.listed & step) return;
    component.listed |= step;
    (step == ComponentType::Start ? toStart : ListOf(step).added).push_back(&component);
}

void Tree::RunStarts() {
    for (size_t i = 0; i < toStart.size(); ++i) {
        Component& component = *toStart[i];
        // Cleared even if the start is skipped, so that a component hidden too early is queued
        // again when next shown.
        component.listed &= ~ComponentType::Start;
        if (!component.shown || component.started) continue;
        component.started = true;
        Step(component, "OnStart", [&] { component.OnStart(); });
    }
    toStart.clear();
}

void Tree::RunSteps(ComponentType::Steps step) {
    auto& [members, added] = ListOf(step);
    if (!added.empty()) {
        auto older = [](const Component* a, const Component* b) { return a->number < b->number; };
        std::sort(added.begin(), added.end(), older);
        size_t middle = members.size();
        members.insert(members.end(), added.begin(), added.end());
        added.clear();
        // Both halves are sorted by number: members 1, 4, 9 and added 2, 7 become 1, 2, 4, 7, 9.
        std::inplace_merge(members.begin(), members.begin() + static_cast<std::ptrdiff_t>(middle), members.end(),
                           older);
    }
    // Steps add to `added` only, so `members` stays as it is during the walk.
    size_t kept = 0;
    // Survivors move forward over dropped entries. If the second of three is hidden, the third
    // moves to index 1 and the list shrinks to 2.
    for (Component* component : members) {
        if (!component->shown) {
            component->listed &= ~step;
            continue;
        }
        members[kept++] = component;
        if (!component->started) continue;
        if (step == ComponentType::Frame)
            Step(*component, "OnFrame", [&] { component->OnFrame(); });
        else if (step == ComponentType::Late)
            Step(*component, "OnLate", [&] { component->OnLate(); });
        else
            Step(*component, "OnFixed", [&] { component->OnFixed(); });
    }
    members.resize(kept);
}

void Tree::Signal(const char* name, bool hiddenToo, void (*call)(Component&)) {
    // A copy, because handlers may change the tree. Its pointers last until Sweep, and the state
    // of a component is checked when its turn comes.
    std::vector<Component*> all;
    Node::Root().Walk(hiddenToo,
                      [&](const Node& node) { all.insert(all.end(), node.components.begin(), node.components.end()); });
    for (Component* component : all)
        if (!component->ended && (hiddenToo ? component->created : component->shown))
            Step(*component, name, [&] { call(*component); });
}

// Destruction.

void Tree::DestroyLater(Node& node) {
    toDestroy.push_back(&node);
}
void Tree::RemoveLater(Component& component) {
    toRemove.push_back(&component);
}

void Tree::End(Node& top) {
    if (top.ended) return;
    top.dying = true;
    // Hides the whole subtree first, so that its OnHide calls come before EndSteps starts with
    // OnDestroy.
    if (top.activeInTree) SetActiveInTree(top, false);
    if (!top.ended) EndSteps(top);  // OnHide may have destroyed it
    if (top.buried) return;         // or OnDestroy may have destroyed an ancestor
    if (top.parent) std::erase(top.parent->children, &top);
    Bury(top);
    top.parent = nullptr;
}

void Tree::EndSteps(Node& node) {
    node.dying = node.ended = true;
    for (size_t i = 0; i < node.components.size(); ++i) End(*node.components[i]);
    // Callbacks may remove or add children, so repeat until none is left.
    for (bool found = true; found;) {
        found = false;
        for (size_t i = 0; i < node.children.size(); ++i) {
            if (node.children[i]->ended) continue;
            found = true;
            EndSteps(*node.children[i]);
        }
    }
}

void Tree::End(Component& component) {
    if (component.ended) return;
    // With `ended` set, Settle finds that the component shouldn't be shown and calls OnHide if it
    // was. One that was never created gets no OnDestroy.
    component.removed = component.ended = true;
    Settle(component);
    if (component.created) Step(component, "OnDestroy", [&] { component.OnDestroy(); });
    if (component.KnownLife()) StopAll(&component);  // a running routine knows its owner
}

void Tree::Bury(Component& component) {
    if (std::exchange(component.buried, true)) return;
    component.EndLife();
    deadComponents.push_back(&component);
}

void Tree::Bury(Node& node) {
    node.buried = true;
    for (Component* component : node.components) Bury(*component);
    node.EndLife();
    deadNodes.push_back(&node);
    for (Node* child : node.children) Bury(*child);
}

void Tree::Sweep() {
    // Anything that these callbacks destroy goes in the same sweep.
    for (size_t n = 0, c = 0; n < toDestroy.size() || c < toRemove.size();) {
        if (n < toDestroy.size()) {
            // Null if the node was buried earlier in the sweep, for example with its parent or by
            // a second request.
            if (Node* node = toDestroy[n].Get()) End(*node);
            ++n;
        } else {
            if (Component* component = toRemove[c].Get()) component->RemoveNow();
            ++c;
        }
    }
    toDestroy.clear();
    toRemove.clear();
    FreeMemory();
}

void Tree::FreeMemory() {
    if (deadComponents.empty() && deadNodes.empty()) return;
    auto forget = [](std::vector<Component*>& list) { std::erase_if(list, [](Component* c) { return c->ended; }); };
    // The update lists need cleaning only if a dead component is still on one. This must come
    // before the delete, as the lists hold plain pointers.
    if (std::any_of(deadComponents.begin(), deadComponents.end(), [](Component* c) { return c->listed != 0; }))
        for (auto* list : {&toStart, &frameSteps.members, &frameSteps.added, &lateSteps.members, &lateSteps.added,
                           &fixedSteps.members, &fixedSteps.added})
            forget(*list);
    // A destructor may end further nodes: take what is there, and leave the rest to the next sweep.
    std::vector<Component*> components = std::move(deadComponents);
    std::vector<Node*> nodes = std::move(deadNodes);
    deadComponents.clear();
    deadNodes.clear();
    for (Component* component : components) {
        // A component removed from a living node is still in that node's list. Components are
        // deleted before nodes because this line reads the node.
        if (!component->node->ended) std::erase(component->node->components, component);
        delete component;
    }
    for (Node* node : nodes) delete node;
}

}
