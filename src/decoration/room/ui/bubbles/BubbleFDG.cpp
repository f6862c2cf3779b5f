#include "decoration/room/ui/bubbles/BubbleFDG.h"

#include <algorithm>

namespace Game {

namespace {

constexpr float fdgRepulsion = 900000, fdgDamping = 0.2f, fdgMovableNodeMass = 3;
constexpr float fdgThreshold = 0.1f;  // of the total kinetic energy

}

void BubbleFDG::StartSimulatePos(const std::vector<const IFDGNode*>& uiFDGNodes,
                                 const Callback<int, Vec2>& onSetPosition) {
    constexpr int mostSteps = 50;
    fdgGraph.clear();
    for (const IFDGNode* node : uiFDGNodes)
        if (!std::ranges::count(fdgGraph, node->Id(), &FDGNode::id))
            fdgGraph.push_back({node->Id(), node->Size(), node->IsPin(), node->GetPosition()});
    for (int step = 0; step < mostSteps; ++step)
        if (Step()) break;
    for (const FDGNode& node : fdgGraph)
        if (!node.isPinned) onSetPosition(node.id, node.position);
}

bool BubbleFDG::Step() {
    constexpr float seconds = 0.03f;
    for (FDGNode& a : fdgGraph)
        for (FDGNode& b : fdgGraph) CustomApplyCoulombsLaw(a, b);
    float energy = 0;
    for (FDGNode& node : fdgGraph) {
        node.velocity = (node.velocity + node.acceleration * seconds) * fdgDamping;
        node.acceleration = {};
        node.position += node.velocity * seconds;
        energy += fdgMovableNodeMass * node.velocity.Length() * node.velocity.Length() / 2;
    }
    return energy < fdgThreshold;
}

void BubbleFDG::CustomApplyCoulombsLaw(FDGNode& a, FDGNode& b) {
    Vec2 apart = a.position - b.position;
    float length = apart.Length(), distance = length + 0.1f;
    if (length == 0 || distance > (a.size + b.size) / 2) return;
    if (!a.isPinned && !b.isPinned) distance /= 2;
    Vec2 push = apart * (fdgRepulsion / length / distance / fdgMovableNodeMass);
    if (!a.isPinned) a.acceleration += push;
    if (!b.isPinned) b.acceleration -= push;
}

}
