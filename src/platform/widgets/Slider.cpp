/*
 * Keeps a value within a range and translates it both ways between a share of the track and the
 * nodes that show it. A press or drag goes through Follow, which turns the pointer's place into a
 * value for SetValue; that rounds, clamps, redraws and then raises `changed` if the value differs.
 * Show runs the other way, from value to anchors or fill amount.
 */
#include "platform/widgets/Slider.h"

#include <algorithm>
#include <cmath>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/Image.h"

namespace Platform {

float Slider::Share() const {
    // Also works for a reversed range: from 10 to 0, the value 2 gives 0.8.
    return max == min ? 0 : (value - min) / (max - min);
}

void Slider::SetRange(float newMin, float newMax) {
    if (newMin == min && newMax == max) return;
    min = newMin;
    max = newMax;
    SetValue(value);
    // The share depends on the range, so the nodes must be placed again even if the value stayed
    // the same.
    Show();
}

void Slider::SetValue(float newValue) {
    float before = value;
    SetValueSilently(newValue);
    if (value != before) changed.Raise(value);
}

void Slider::SetValueSilently(float newValue) {
    if (whole) newValue = std::round(newValue);
    // std::clamp needs its bounds in order, which a reversed range would break.
    newValue = std::clamp(newValue, std::min(min, max), std::max(min, max));
    if (newValue == value) return;
    value = newValue;
    Show();
}

void Slider::SetWhole(bool on) {
    whole = on;
    // Sets the present value again so that a fraction is rounded at once, which may raise
    // `changed`.
    SetValue(value);
}

void Slider::SetDirection(Direction newDirection) {
    direction = newDirection;
    Show();
}

void Slider::SetFill(Node* node) {
    fill = node;
    Show();
}

void Slider::SetHandle(Node* node) {
    handle = node;
    Show();
}

void Slider::OnCopied(const CopyMap& map) {
    map.Follow(fill);
    map.Follow(handle);
}

void Slider::Show() {
    bool upright = direction == Direction::Up || direction == Direction::Down;
    bool backwards = direction == Direction::Left || direction == Direction::Down;
    // `at` is the place along the track from left or bottom. For a share of 0.3, a slider to the
    // right fills 0 to 0.3 and one to the left fills 0.7 to 1.
    float share = Share(), at = backwards ? 1 - share : share;
    auto place = [&](Node& node, float from, float to) {
        Vec2 low = node.AnchorMin(), high = node.AnchorMax();
        (upright ? low.y : low.x) = from;
        (upright ? high.y : high.x) = to;
        node.SetAnchors(low, high);
    };
    if (fill) {
        auto* image = fill->Get<Image>();
        if (image && image->FillKind() != Image::Fill::None)
            image->SetFillAmount(share);
        else
            place(*fill, backwards ? at : 0, backwards ? 1 : at);
    }
    // Both anchors meet in one point, so the handle keeps its own size along the track.
    if (handle) place(*handle, at, at);
}

void Slider::OnPointerDown(PointerEvent& event) {
    Follow(event);
}
void Slider::OnDrag(PointerEvent& event) {
    Follow(event);
}

void Slider::Follow(const PointerEvent& event) {
    if (!CanBeUsed()) return;
    Node* moving = handle ? handle.Get() : fill.Get();
    // Anchors are fractions of the parent, so the pointer is measured in that same node and the
    // handle lands beneath it.
    const Node& track = moving && moving->Parent() ? *moving->Parent() : GetNode();
    Rect rect = track.LocalRect();
    Vec2 point = ScreenToLocal(event.position, track);
    bool upright = direction == Direction::Up || direction == Direction::Down;
    float length = upright ? rect.height : rect.width;
    if (length <= 0) return;
    // On a track 200 wide that begins at -100, a point at 50 gives 0.75, or 0.25 when the slider
    // runs to the left.
    float share = (upright ? point.y - rect.y : point.x - rect.x) / length;
    if (direction == Direction::Left || direction == Direction::Down) share = 1 - share;
    // A pointer beyond the track counts as its nearer end.
    SetValue(LerpUnclamped(min, max, std::clamp(share, 0.f, 1.f)));
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Slider>();
