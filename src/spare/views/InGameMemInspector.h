#pragma once
#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/scene/Node.h"

namespace Game {

// Switches the memory inspector on and off. Its component is attached by name, since only a development build has it.
class InGameMemInspector : public Singleton<InGameMemInspector> {
public:
    static bool On() { return bool(Instance().node); }
    static void SetOn(bool on) {
        Ref<Node>& node = Instance().node;
        if (on == On()) return;
        if (node) node->Destroy();
        node = on ? Node::Create("InGameMemInspector", &Node::Root()) : nullptr;
        if (const ComponentType* inspector = FindComponentType("MBCodeMemInspector"); inspector && node)
            node->Attach(*inspector);
    }

private:
    Ref<Node> node;
};

}
