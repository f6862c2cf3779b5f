// Local and world transforms and rectangles of nodes.
#include <cmath>

#include "platform/core/Guard.h"
#include "platform/scene/Layout.h"
#include "platform/scene/Node.h"
#include "platform/scene/Tree.h"

namespace Platform {

namespace {

constexpr float toRadians = 3.14159265358979f / 180;

float Turn(float degrees) {
    // fmod keeps the sign of its first argument: -450 leaves -90, which becomes 270.
    float rest = std::fmod(degrees, 360.f);
    return rest < 0 ? rest + 360 : rest;
}

float Divide(float value, float by) {
    return by == 0 ? 0 : value / by;
}
Vec2 Times(Vec2 a, Vec2 b) {
    return {a.x * b.x, a.y * b.y};
}

// A mirrored parent turns its children the other way.
bool IsMirrored(Vec3 scale) {
    // Flipping both axes is a half turn and no mirroring, so only the sign of the product counts.
    return scale.x * scale.y < 0;
}

}

// Placement in the parent.

Vec2 Node::AnchorPoint() const {
    if (!parent) return {};
    // For a 200 by 100 parent with a centred pivot, anchors at (0, 1) give a share of (-0.5, 0.5)
    // and so the point (-100, 50), the parent's upper left corner.
    Vec2 share = rect.anchorMin + Times(rect.anchorMax - rect.anchorMin, rect.pivot) - parent->rect.pivot;
    // Spares the climb through the ancestors that Size may need.
    if (share.x == 0 && share.y == 0) return {};
    return Times(share, parent->Size());
}

Vec3 Node::LocalPosition() const {
    return {AnchorPoint() + rect.anchoredPosition, z};
}

void Node::SetLocalPosition(Vec3 value) {
    RectPlacement place = rect;
    // The inverse of LocalPosition: only the anchored position changes, while anchors and size
    // stay.
    place.anchoredPosition = value.XY() - AnchorPoint();
    Place(place, value.z);
}

void Node::SetLocalScale(Vec3 value) {
    if (scale.x == value.x && scale.y == value.y && scale.z == value.z) return;
    scale = value;
    Moved();
}

Vec3 Node::LocalAngles() const {
    return {Turn(angles.x), Turn(angles.y), Turn(angles.z)};
}

void Node::SetLocalAngles(Vec3 degrees) {
    if (angles.x == degrees.x && angles.y == degrees.y && angles.z == degrees.z) return;
    angles = degrees;
    Moved();
}

// First scaled, then turned around z, x and y, then moved; seen from the front.
Affine Node::LocalAffine() const {
    Vec2 at = AnchorPoint() + rect.anchoredPosition;
    Affine result{scale.x, 0, 0, scale.y, at.x, at.y};
    if (angles.x == 0 && angles.y == 0 && angles.z == 0) return result;
    float cz = std::cos(angles.z * toRadians), sz = std::sin(angles.z * toRadians);
    float cx = std::cos(angles.x * toRadians), sx = std::sin(angles.x * toRadians);
    float cy = std::cos(angles.y * toRadians), sy = std::sin(angles.y * toRadians);
    // Turning by 60 degrees around y alone gives a = 0.5 * scale.x, so the node appears half as
    // wide. Turning by 90 around z alone gives a = 0 and b = scale.x, so its x axis points up.
    result.a = (cz * cy + sz * sx * sy) * scale.x;
    result.b = sz * cx * scale.x;
    result.c = (cz * sx * sy - sz * cy) * scale.y;
    result.d = cz * cx * scale.y;
    return result;
}

// Placement in the world.

const Affine& Node::WorldAffine() const {
    if (!worldKnown) {
        // Asking the parent for its transform caches those of all ancestors first. Moved relies on
        // this.
        world = parent ? parent->WorldAffine() * LocalAffine() : LocalAffine();
        worldKnown = true;
    }
    return world;
}

float Node::WorldScaleZ() const {
    return parent ? parent->WorldScaleZ() * scale.z : scale.z;
}
float Node::WorldZ() const {
    return parent ? parent->WorldZ() + parent->WorldScaleZ() * z : z;
}

Vec3 Node::Position() const {
    const Affine& place = WorldAffine();
    return {place.tx, place.ty, WorldZ()};
}

void Node::SetPosition(Vec3 value) {
    // The local position is measured in the parent's space, so the parent converts it, not this
    // node.
    SetLocalPosition(parent ? parent->ToLocal(value) : value);
}

Vec3 Node::WorldScale() const {
    if (!parent) return scale;
    Vec3 above = parent->WorldScale();
    return {above.x * scale.x, above.y * scale.y, above.z * scale.z};
}

// Under a parent with zero scale the world scale cannot be set, so the local scale is kept.
void Node::SetWorldScale(Vec3 value) {
    Vec3 above = parent ? parent->WorldScale() : Vec3{1, 1, 1};
    SetLocalScale({above.x == 0 ? scale.x : value.x / above.x, above.y == 0 ? scale.y : value.y / above.y,
                   above.z == 0 ? scale.z : value.z / above.z});
}

float Node::WorldAngle() const {
    float angle = angles.z;
    // Climbs from the parent to the root and flips the sum at each mirrored ancestor. An angle of
    // 30 under a mirrored parent turned by 10 gives 10 - 30 = -20, read as 340.
    for (const Node* node = parent; node; node = node->parent)
        angle = node->angles.z + (IsMirrored(node->scale) ? -angle : angle);
    return Turn(angle);
}

void Node::SetWorldAngle(float degrees) {
    float angle = parent ? degrees - parent->WorldAngle() : degrees;
    // Undoes WorldAngle. Asking for 340 in that example gives 330, then -330, which reads back as
    // 30. The parent's world scale has the combined sign of all mirrorings above, so one check is
    // enough.
    if (parent && IsMirrored(parent->WorldScale())) angle = -angle;
    SetLocalAngles({angles.x, angles.y, angle});
}

Vec3 Node::ToWorld(Vec3 local) const {
    return {WorldAffine().Apply(local.XY()), WorldZ() + WorldScaleZ() * local.z};
}

Vec3 Node::ToLocal(Vec3 point) const {
    // A zero z scale has no inverse, so Divide returns 0 for the local z.
    return {WorldAffine().Inverse().Apply(point.XY()), Divide(point.z - WorldZ(), WorldScaleZ())};
}

// Rectangle.

void Node::SetPlacement(const RectPlacement& value) {
    Place(value, z);
}

// The setters for placement, anchors, pivot, size and local position all end here, so redraws and
// notifications are decided in one place. Setting equal values has no effect.
void Node::Place(const RectPlacement& value, float newZ) {
    auto same = [](Vec2 a, Vec2 b) { return a.x == b.x && a.y == b.y; };
    bool samePlace =
        same(rect.anchorMin, value.anchorMin) && same(rect.anchorMax, value.anchorMax) && same(rect.pivot, value.pivot);
    bool sameSize = samePlace && same(rect.sizeDelta, value.sizeDelta);
    if (sameSize && same(rect.anchoredPosition, value.anchoredPosition) && z == newZ) return;
    // Must be read before rect is replaced. When the size inputs are equal it is not needed, as
    // the check below then stops at sameSize.
    Vec2 before = sameSize ? Vec2{} : Size();
    rect = value;
    z = newZ;
    Moved();
    // A new pivot, or anchors and size delta that balance out, can leave the size as it was, and
    // then nobody is notified.
    if (!sameSize && !same(before, Size())) Resized();
}

void Node::SetAnchors(Vec2 min, Vec2 max) {
    RectPlacement place = rect;
    place.anchorMin = min;
    place.anchorMax = max;
    SetPlacement(place);
}

void Node::SetPivot(Vec2 value) {
    RectPlacement place = rect;
    place.pivot = value;
    SetPlacement(place);
}

void Node::SetAnchoredPosition(Vec2 value) {
    RectPlacement place = rect;
    place.anchoredPosition = value;
    SetPlacement(place);
}

void Node::SetSizeDelta(Vec2 value) {
    RectPlacement place = rect;
    place.sizeDelta = value;
    SetPlacement(place);
}

Vec2 Node::OffsetMin() const {
    return rect.anchoredPosition - Times(rect.sizeDelta, rect.pivot);
}
Vec2 Node::OffsetMax() const {
    return OffsetMin() + rect.sizeDelta;
}

void Node::SetOffsets(Vec2 min, Vec2 max) {
    RectPlacement place = rect;
    place.sizeDelta = max - min;
    // Matches OffsetMin: from (10, 20) to (110, 70) with a centred pivot gives size delta (100,
    // 50) and position (60, 45), and 60 - 50 is 10 again.
    place.anchoredPosition = min + Times(place.sizeDelta, place.pivot);
    SetPlacement(place);
}

Vec2 Node::Size() const {
    Vec2 share = rect.anchorMax - rect.anchorMin;
    if (!parent || (share.x == 0 && share.y == 0)) return rect.sizeDelta;
    // With anchors from 0 to 1 and a size delta of -20, a node in a 300 wide parent is 280 wide.
    return rect.sizeDelta + Times(share, parent->Size());
}

void Node::SetSize(Vec2 value) {
    // The bracket is the part that comes from stretching. In the same example 280 - 300 gives back
    // -20.
    SetSizeDelta(value - (Size() - rect.sizeDelta));
}

Rect Node::LocalRect() const {
    Vec2 size = Size();
    return {-rect.pivot.x * size.x, -rect.pivot.y * size.y, size.x, size.y};
}

void Node::GetWorldCorners(Vec3 corners[4]) const {
    Rect r = LocalRect();
    const Vec2 local[] = {{r.x, r.y}, {r.x, r.Top()}, {r.Right(), r.Top()}, {r.Right(), r.y}};
    for (int i = 0; i < 4; ++i) corners[i] = ToWorld(Vec3{local[i]});
}

void Node::SetInset(Edge edge, float distance, float size) {
    bool upperEnd = edge == Edge::Right || edge == Edge::Top;
    // A pointer to the member lets the same lines handle either axis. The other axis keeps its
    // values.
    float Vec2::*axis = edge == Edge::Left || edge == Edge::Right ? &Vec2::x : &Vec2::y;
    RectPlacement place = rect;
    place.anchorMin.*axis = place.anchorMax.*axis = upperEnd ? 1 : 0;
    place.sizeDelta.*axis = size;
    float pivot = place.pivot.*axis;
    // The position refers to the pivot, not the edge. For the right edge with distance 10, size
    // 100 and a centred pivot it is -10 - 50 = -60, which puts the node's right side 10 inside the
    // parent's.
    place.anchoredPosition.*axis = upperEnd ? -distance - size * (1 - pivot) : distance + size * pivot;
    SetPlacement(place);
}

// Changes.

void Node::Moved() {
    MarkDirty();
    // If this transform is not cached, no descendant's is, so the walk can stop. The redraw is
    // requested before this check because a node may move repeatedly between two look-ups.
    if (!worldKnown) return;
    worldKnown = false;
    for (Node* child : children) child->Moved();
}

void Node::Resized() {
    LayoutChanged(*this);
    // Counts by index and reads the size anew each time, because a callback may add components and
    // so invalidate iterators.
    for (size_t i = 0; i < components.size(); ++i) {
        Component& c = *components[i];
        if (c.created && !c.ended && (c.type->steps & ComponentType::RectChanged))
            Guarded("OnRectChanged", [&] { c.OnRectChanged(); });
    }
    for (size_t i = 0; i < children.size(); ++i) {
        Node& child = *children[i];
        Vec2 share = child.rect.anchorMax - child.rect.anchorMin;
        // Other children keep their size. They may still shift with their anchors, but the Moved
        // call that precedes Resized has already dropped their cached transforms.
        if (share.x != 0 || share.y != 0) child.Resized();
    }
}

}
