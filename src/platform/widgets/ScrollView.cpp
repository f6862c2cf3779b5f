/*
 * Moves a content node inside its parent, the viewport, by finger, wheel, glide or code. The
 * content's anchored position is the only record of where it is; bounds are measured afresh from
 * both rectangles whenever they are needed. Drags and wheel turns move the content when their
 * events arrive, while OnLate runs once a frame to measure the drag's speed, glide, spring back
 * and report movement. It does so by comparing with lastPosition, which therefore has to be
 * updated after both axes have settled.
 */
#include "platform/widgets/ScrollView.h"

#include "platform/core/Clock.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

namespace {

constexpr float Slightest = 0.01f;    // a distance too small to see, in layout units
constexpr float Slowest = 5;          // a glide below this speed has ended
constexpr float TooFastToAim = 300;   // at what passes by
constexpr float SpeedMemory = 0.05f;  // seconds of a drag that make the speed of its glide

float& Of(Vec2& v, int axis) {
    return axis ? v.y : v.x;
}
float Of(const Vec2& v, int axis) {
    return axis ? v.y : v.x;
}

// The rubber band function and its inverse. Overscroll never exceeds the viewport's length.
float Stretched(float pull, float window) {
    // In a window of 500, a pull of 100 shows as about 49.5, and longer pulls add less and less.
    return 0.55f * pull * window / (0.55f * std::abs(pull) + window);
}
float Pull(float stretched, float window) {
    // The lower limit keeps the divisor above zero when the content is stretched by the window's
    // whole length or more.
    return stretched * window / std::max(window - std::abs(stretched), 0.01f * window) / 0.55f;
}

}

// Content and window along one axis, both in the window's space.
struct ScrollView::Way {
    // `low` is the content's lower edge and `size` its length after scaling. Without a viewport
    // all are 0, which makes Back, Length and Share 0 as well.
    float low, size, windowLow, window, pivot;

    float Length() const { return size - window > Slightest ? size - window : 0; }
    // Returns the offset that moves the content back into bounds. Content smaller than the viewport aligns by its
    // pivot.
    float Back() const {
        // For a window from 0 to 200 and content of 500: `low` at 20 gives -20, at -350 gives 50,
        // and at -100 gives 0, since both ends are covered.
        float back = Length() == 0 ? windowLow + pivot * (window - size) - low
                                   : std::max(std::min(windowLow - low, 0.f), windowLow + window - low - size);
        return std::abs(back) > Slightest ? back : 0;
    }
    // In the same window, `low` at -100 has 100 of 300 behind it, a share of one third.
    float Share() const { return Length() == 0 ? pivot : (windowLow - low) / Length(); }
};

ScrollView::Way ScrollView::WayOf(int axis) const {
    const Node* window = Viewport();
    if (!window) return {};
    Rect inner = content->LocalRect(), outer = window->LocalRect();
    Vec3 at = content->LocalPosition(), scale = content->LocalScale();
    if (axis == 0) return {at.x + inner.x * scale.x, inner.width * scale.x, outer.x, outer.width, content->Pivot().x};
    return {at.y + inner.y * scale.y, inner.height * scale.y, outer.y, outer.height, content->Pivot().y};
}

Node* ScrollView::Viewport() const {
    return content ? content->Parent() : nullptr;
}

Vec2 ScrollView::ContentPosition() const {
    return content ? content->AnchoredPosition() : Vec2{};
}

void ScrollView::SetContentPosition(Vec2 anchored) {
    if (content) content->SetAnchoredPosition(anchored);
}

void ScrollView::Rebase(Vec2 distance) {
    SetContentPosition(ContentPosition() + distance);
    if (!dragged || !Viewport()) return;
    // Moves the reference along, so that the jump is not taken for speed in the next Settle; Grip
    // then starts the drag anew from the finger's present place.
    lastPosition += distance;
    Grip();
}

Vec2 ScrollView::Position() const {
    return {WayOf(0).Share(), WayOf(1).Share()};
}

void ScrollView::SetPosition(Vec2 shares) {
    SetHorizontalPosition(shares.x);
    SetVerticalPosition(shares.y);
}

void ScrollView::SetHorizontalPosition(float share) {
    Way way = WayOf(0);
    // A greater share moves the content towards lower coordinates: from one third to 1 over a
    // length of 300 is -200.
    Shift(0, (way.Share() - share) * way.Length());
}

void ScrollView::SetVerticalPosition(float share) {
    Way way = WayOf(1);
    Shift(1, (way.Share() - share) * way.Length());
}

bool ScrollView::Scrolls(int axis) const {
    if (!(axis ? settings.vertical : settings.horizontal) || !Viewport()) return false;
    return settings.ends == Ends::Free || WayOf(axis).Length() > 0;
}

void ScrollView::Shift(int axis, float distance) {
    if (distance == 0 || !content) return;
    Vec2 position = content->AnchoredPosition();
    Of(position, axis) += distance;
    content->SetAnchoredPosition(position);
}

void ScrollView::OnShow() {
    // Whatever position the content was given before it is shown does not count as movement.
    lastPosition = ContentPosition();
}

void ScrollView::OnHide() {
    dragged = false;
    Stop();
}

void ScrollView::OnCopied(const CopyMap& map) {
    map.Follow(content);
    dragged = isHeld = false;
    Stop();
}

// Drags.

void ScrollView::OnPressBelow(PointerEvent& event) {
    // Has to read the speed before Stop clears it.
    event.dragging = velocity.Length() > TooFastToAim;  // whoever only catches the list presses nothing in it
    Stop();
}

void ScrollView::OnBeginDrag(PointerEvent& event) {
    if (!Viewport()) return;
    dragged = true;
    holder = event.pointer;
    Stop();
    finger = ScreenToLocal(event.position, *Viewport());
    Grip();
}

void ScrollView::Grip() {
    pressedAt = finger;
    draggedFrom = content->AnchoredPosition();
    // Content that is caught beyond its end stays below the finger.
    if (settings.ends == Ends::Elastic)
        for (int axis : {0, 1}) {
            // The drag starts from the pull that would produce the visible overscroll. In a window
            // of 500, content caught 49.5 beyond its end counts as pulled by 100, which OnDrag
            // stretches back to 49.5, so nothing jumps.
            float beyond = -WayOf(axis).Back();
            if (Scrolls(axis)) Of(draggedFrom, axis) += Pull(beyond, WayOf(axis).window) - beyond;
        }
}

void ScrollView::OnDrag(PointerEvent& event) {
    if (!dragged || event.pointer != holder || !Viewport()) return;
    finger = ScreenToLocal(event.position, *Viewport());
    // Computed from the start of the drag rather than from the last step, so a finger that went
    // past an end must come back the same way before the content leaves it.
    Vec2 target = draggedFrom + finger - pressedAt;
    for (int axis : {0, 1}) {
        if (!Scrolls(axis)) continue;
        // The content first goes to the unbounded target, because Back can measure the excess only
        // there; the shift below corrects it.
        Shift(axis, Of(target, axis) - Of(content->AnchoredPosition(), axis));
        if (settings.ends == Ends::Free) continue;
        Way way = WayOf(axis);
        float back = way.Back();
        // An excess of 100 in a window of 500 is taken back by 100 and given 49.5 again when
        // elastic.
        Shift(axis, settings.ends == Ends::Clamped ? back : back + Stretched(-back, way.window));
    }
}

void ScrollView::OnEndDrag(PointerEvent& event) {
    // The speed is kept, and the next Settle turns it into a glide.
    if (event.pointer == holder) dragged = false;
}

void ScrollView::OnWheel(PointerEvent& event) {
    if (isHeld) return;
    // Turning it up shows what lies above, or to the left where nothing scrolls up.
    const Vec2 way{(settings.vertical ? 0 : event.wheel.y) - event.wheel.x, -event.wheel.y};
    for (int axis : {0, 1}) {
        if (Of(way, axis) == 0 || !Scrolls(axis)) continue;
        Stop();
        Shift(axis, Of(way, axis) * settings.wheelStep);
        // The wheel does not overscroll, even with elastic ends.
        if (settings.ends != Ends::Free) Shift(axis, WayOf(axis).Back());
    }
}

// Movement by itself.

void ScrollView::OnLate() {
    if (!Viewport()) return;
    float seconds = static_cast<float>(Clock::UnscaledFrameTime());
    for (int axis : {0, 1}) Settle(axis, seconds);
    Vec2 position = content->AnchoredPosition();
    if (position == lastPosition) return;
    // Stored before the event is raised, so if a listener moves the content, that is reported in
    // the next frame.
    lastPosition = position;
    moved.Raise(Position());
}

void ScrollView::Settle(int axis, float seconds) {
    float& speed = Of(velocity, axis);
    // The drag's speed is divided by this time.
    if (seconds <= 0) return;
    if (!(axis ? settings.vertical : settings.horizontal)) {
        speed = 0;
        return;
    }
    if (dragged) {
        float now = (Of(content->AnchoredPosition(), axis) - Of(lastPosition, axis)) / seconds;
        // Blends the new speed into the old one. A frame of 1/60 s keeps about 72% of the old, and
        // a finger resting for 0.15 s leaves about 5%, so letting go after a pause hardly glides.
        speed = LerpUnclamped(now, speed, std::exp(-seconds / SpeedMemory));
        return;
    }
    float back = settings.ends == Ends::Free ? 0 : WayOf(axis).Back();
    if (back != 0 && settings.ends == Ends::Elastic) {
        // `rest` is the overscroll that remains after this frame: 30 beyond the end with 20
        // remaining shifts the content by -10.
        float rest = Damp(-back, 0, speed, settings.elasticity, seconds);
        // Small remainders snap to the end, so the spring comes to rest.
        if (std::abs(rest) < 0.1f && std::abs(speed) < Slowest) rest = speed = 0;
        Shift(axis, rest + back);
        return;
    }
    if (speed != 0) {
        // Without gliding nothing is kept, so the speed becomes 0 and the content does not move.
        float kept = settings.glides ? std::pow(settings.glideKept, seconds) : 0;
        // Integrates the decaying velocity exactly, whatever the frame's length.
        if (kept > 0) Shift(axis, kept < 1 ? speed * (kept - 1) / std::log(settings.glideKept) : speed * seconds);
        speed *= kept;
        // Decay alone only approaches 0, so a slow glide is cut off.
        if (std::abs(speed) < Slowest) speed = 0;
    }
    // Checked at speed 0 too, so content that shrank or was moved from code also returns to its
    // bounds.
    if (settings.ends == Ends::Clamped)
        if (float beyond = WayOf(axis).Back(); beyond != 0) {
            Shift(axis, beyond);
            speed = 0;
        }
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::ScrollView>();
