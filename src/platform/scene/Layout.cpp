/*
 * Collects nodes whose layout is out of date and arranges them in rounds. LayoutChanged queues a
 * node and its parent; StepLayout climbs from each to the outermost group and walks down from
 * there with Arrange. X is finished before Y, since heights may depend on widths. GetLayoutSize
 * supplies the sizes, asking nested groups and drawables. RebuildNow takes the same walk at once,
 * without the queue and into all active children.
 */
#include "platform/scene/Layout.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "platform/core/Guard.h"
#include "platform/draw/Drawable.h"
#include "platform/scene/LayoutElement.h"
#include "platform/scene/LayoutGroup.h"
#include "platform/scene/Node.h"

namespace Platform {

namespace {

// Nested groups settle in a few rounds. The limit keeps two conflicting groups from hanging the frame.
constexpr uint8_t layoutKinds = ComponentType::Layout | ComponentType::Fit;

constexpr int mostRounds = 8;

std::vector<Ref<Node>> due;

// A node's own fitting gives way to a parent group that sets the same axis; otherwise the two
// would overwrite each other's size.
bool IsSizedByParent(const Node& node, Axis axis) {
    auto* group = node.Parent() ? node.Parent()->GetEnabled<LayoutGroup>() : nullptr;
    return group && group->SetsSize(axis);
}

void Arrange(Node& node, Axis axis, bool everythingBelow) {
    auto* fit = node.GetEnabled<FitContent>();
    if (fit && fit->Fits(axis) && !IsSizedByParent(node, axis)) {
        Vec2 size = node.Size();
        Along(size, axis) = GetLayoutSize(node, axis).preferred;
        node.SetSize(size);
    }
    if (auto* group = node.GetEnabled<LayoutGroup>()) group->Place(axis);
    for (size_t i = 0; i < node.Children().size(); ++i) {
        Node& child = *node.Children()[i];
        if (child.IsActiveSelf() && (everythingBelow || child.HadKind(layoutKinds)))
            Arrange(child, axis, everythingBelow);
    }
}

}

LayoutSize GetLayoutSize(const Node& node, Axis axis) {
    LayoutSize request;
    if (auto* group = node.GetEnabled<LayoutGroup>()) request = group->Measure(axis);
    if (node.HadKind(ComponentType::Drawable))
        for (const Component* c : node.Components()) {
            if (c->GetType().kind != ComponentType::Drawable || !c->IsEnabled()) continue;
            Vec2 natural = static_cast<const Drawable*>(c)->PreferredSize(axis == Axis::X ? 0 : node.Size().x);
            request.preferred = std::max(request.preferred, Along(natural, axis));
        }
    if (auto* element = node.GetEnabled<LayoutElement>()) {
        const auto& own = element->GetSizes();
        bool x = axis == Axis::X;
        auto prefer = [](float& value, float wished) {
            if (wished >= 0) value = wished;
        };
        prefer(request.min, x ? own.minWidth : own.minHeight);
        prefer(request.preferred, x ? own.preferredWidth : own.preferredHeight);
        prefer(request.flexible, x ? own.flexibleWidth : own.flexibleHeight);
    }
    // Raising the minimum raises the preferred size with it: minimum 80 and preferred 50 ask for
    // 80.
    request.preferred = std::max(request.preferred, request.min);
    return request;
}

void ShrinkInto(Node& group, Vec2 room) {
    const float width = GetLayoutSize(group, Axis::X).preferred, height = GetLayoutSize(group, Axis::Y).preferred;
    // Each divisor is at least the room, so with positive room the factor does not exceed 1: 200
    // wide into 100 gives 0.5.
    group.SetLocalScale(std::min(room.x / std::max(width, room.x), room.y / std::max(height, room.y)));
}

void RebuildNow(Node& node) {
    for (Axis axis : {Axis::X, Axis::Y}) Arrange(node, axis, true);
}

void LayoutChanged(Node& node) {
    // The flag is exchanged last, so it is set only on a node that is really queued, and a node
    // already waiting is not queued twice.
    for (Node* n : {&node, node.Parent()})
        if (n && n->HadKind(layoutKinds) && n->IsActive() && !std::exchange(n->layoutDue, true)) due.push_back(n);
}

void StepLayout() {
    for (int round = 0; round < mostRounds && !due.empty(); ++round) {
        // A group's preferred size affects its siblings in the enclosing group, so layout starts at the outermost one.
        std::vector<Ref<Node>> now = std::move(due);
        // Changes made while arranging go into this emptied list and wait for the next round, or
        // after the last round for the next step.
        due.clear();
        std::vector<Node*> tops;
        for (const Ref<Node>& ref : now) {
            Node* top = ref.Get();
            if (!top) continue;
            // Cleared before the arranging, and for inactive nodes too, so that later changes can
            // queue the node again.
            top->layoutDue = false;
            if (!top->IsActive()) continue;
            while (top->Parent() && top->Parent()->HadKind(layoutKinds)) top = top->Parent();
            if (std::find(tops.begin(), tops.end(), top) == tops.end()) tops.push_back(top);
        }
        for (Node* top : tops)
            Guarded("layout", [&] {
                for (Axis axis : {Axis::X, Axis::Y}) Arrange(*top, axis, false);
            });
    }
}

}
