#include <algorithm>
#include <ranges>

#include "platform/draw/Drawable.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Node.h"
#include "platform/scene/Stage.h"

namespace Platform {

namespace {

bool LetsThrough(const Node& node, Vec2 at) {
    for (const Component* component : node.Components())
        if (auto* filter = dynamic_cast<const TouchFilter*>(component);
            filter && component->IsActiveAndEnabled() && !filter->Catches(at))
            return true;
    return false;
}

// Visits the drawables front to back until `isEnough`.
std::vector<Hit> HitUntil(Vec2 at, size_t isEnough) {
    std::vector<Hit> hits;
    for (const DrawItem& shown : Stage::All() | std::views::reverse) {
        if (hits.size() >= isEnough || (shown.inWorld && !hits.empty() && !hits.front().inWorld)) break;
        if (!shown.catchesTouches || !shown.drawable->catchesTouches || !shown.Covers(at)) continue;
        Node& node = shown.drawable->GetNode();
        if (std::ranges::find(hits, &node, &Hit::node) != hits.end() || LetsThrough(node, at)) continue;
        hits.push_back({&node, node.ToWorld(shown.toScreen.Inverse().Apply(at)), shown.inWorld});
    }
    return hits;
}

}

std::vector<Hit> HitAll(Vec2 at) {
    return HitUntil(at, SIZE_MAX);
}

Hit HitTop(Vec2 at) {
    auto hits = HitUntil(at, 1);
    return hits.empty() ? Hit{} : hits.front();
}

}
