#pragma once
// The internals of nodes and components: activation, update lists and deferred destruction. Only App drives it; other
// code uses Node and Component.
//
// Callbacks may change the tree during a walk. This is safe because destroyed nodes and components keep their memory
// until Sweep, which never runs inside a callback.
#include <cstdint>

#include "platform/scene/Component.h"

namespace Platform {

class Node;

class Tree {
public:
    // Steps of the frame.
    static void RunStarts();                          // starts newly shown components, including those shown meanwhile
    static void RunSteps(ComponentType::Steps step);  // Frame, Late or Fixed, in order of creation
    static void Sweep();                              // destroys what was asked to be destroyed

    // Sends an application notification to all active components, or with `hiddenToo` to all created ones.
    static void Signal(const char* name, bool hiddenToo, void (*call)(Component&));

    // Requests a redraw.
    static void MarkDirty() { ++changes; }
    static uint64_t Changes() { return changes; }

private:
    friend class Node;
    friend class Component;

    static void UpdateActive(Node& top);  // after a change of its own flag or parent
    static void SetActiveInTree(Node& top, bool active);
    static void Create(Node& node);
    static void Create(Component& component);
    static void Settle(Component& component);  // calls OnShow or OnHide if its state changed
    static void DestroyLater(Node& node);
    static void RemoveLater(Component& component);
    static void End(Node& top);  // hides and destroys a subtree top down, then detaches it
    static void EndSteps(Node& node);
    static void End(Component& component);
    static void Bury(Node& node);  // nulls its Refs; the next sweep frees the memory
    static void Bury(Component& component);
    static void List(Component& component, ComponentType::Steps step);
    static void FreeMemory();

    static uint64_t changes;
};

}
