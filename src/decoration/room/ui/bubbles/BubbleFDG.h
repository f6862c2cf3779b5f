#pragma once
#include <vector>

#include "decoration/room/ui/bubbles/IFDGNode.h"
#include "platform/core/Callback.h"

namespace Game {

// Pushes overlapping bubbles apart with a force-directed layout. It has no springs and no pull to the centre, so a
// bubble that touches no other stays where it is.
class BubbleFDG {
public:
    // Runs until the layout has settled, for 50 steps at most. Reports each node that is not pinned before it returns.
    void StartSimulatePos(const std::vector<const IFDGNode*>& uiFDGNodes, const Callback<int, Vec2>& onSetPosition);

private:
    struct FDGNode {
        int id;
        float size;
        bool isPinned;
        Vec2 position, velocity = {}, acceleration = {};
    };

    bool Step();  // returns true when the layout has settled
    static void CustomApplyCoulombsLaw(FDGNode& a, FDGNode& b);

    std::vector<FDGNode> fdgGraph;
};

}
