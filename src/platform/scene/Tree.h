#pragma once
// The machinery behind nodes and components: who is active, which steps are due, what is to be destroyed. App runs its
// steps; everybody else works with Node and Component.
//
// Steps may change the tree while it is walked. That is safe because a destroyed node or component keeps its memory
// until Sweep, which no step is running in.
#include <cstdint>

#include "platform/scene/Component.h"

namespace Platform {

class Node;

class Tree {
public:
    // Steps of the frame.
    static void RunStarts();                          // of components shown since; also of those shown by these steps
    static void RunSteps(ComponentType::Steps step);  // Frame, Late or Fixed, in order of creation
    static void Sweep();                              // destroys what was asked to be destroyed

    // Program signals. `hiddenToo`: every created component, else only active ones.
    static void Signal(const char* name, bool hiddenToo, void (*call)(Component&));

    // Something on screen looks different since the last drawing.
    static void Touch() { ++changes; }
    static uint64_t Changes() { return changes; }

private:
    friend class Node;
    friend class Component;

    static void UpdateActive(Node& top);  // after a change of its own flag or parent
    static void SetActiveInTree(Node& top, bool active);
    static void Create(Node& node);
    static void Create(Component& component);
    static void Settle(Component& component);  // shows or hides it if that is due
    static void DestroyLater(Node& node);
    static void RemoveLater(Component& component);
    static void End(Node& top);  // hidden and destroyed steps from the top downwards, then out of the tree
    static void EndSteps(Node& node);
    static void End(Component& component);
    static void Bury(Node& node);  // no Ref reaches it any more; the memory goes with the next sweep
    static void Bury(Component& component);
    static void List(Component& component, ComponentType::Steps step);
    static void FreeMemory();

    static uint64_t changes;
};

}
