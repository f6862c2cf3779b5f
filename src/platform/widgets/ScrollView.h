#pragma once
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Platform {

// Moves its content behind a window: by finger, with a glide afterwards, by mouse wheel or by code. The content's
// parent is the window (the viewport), usually with a RectMask. Content smaller than the window does not move.
//
// Positions: the content's anchored position in layout units, or its share of the way: 0 left or bottom, 1 right or
// top. Who wants to act before or after a drag's steps derives and overrides them; `event.delta` is the last movement.
class ScrollView : public Component, public DragReceiver, public WheelReceiver {
public:
    enum class Ends : uint8_t {
        Clamped,  // stops at its ends
        Elastic,  // goes a little beyond and comes back by itself, wherever it was put
        Free,     // goes anywhere
    };
    struct Settings {
        bool horizontal = true, vertical = true;
        Ends ends = Ends::Elastic;
        float elasticity = 0.1f;  // seconds that coming back takes, about
        bool glides = true;
        float glideKept = 0.135f;  // share of the speed that is left after a second
        float wheelStep = 80;      // layout units
    };
    Settings settings;

    Node* Content() const { return content.Get(); }
    void SetContent(Node* node) { content = node; }
    Node* Viewport() const;

    Vec2 ContentPosition() const;
    void SetContentPosition(Vec2 anchored);
    Vec2 Position() const;  // shares
    void SetPosition(Vec2 shares);
    float HorizontalPosition() const { return Position().x; }
    float VerticalPosition() const { return Position().y; }
    void SetHorizontalPosition(float share);
    void SetVerticalPosition(float share);

    Vec2 Velocity() const { return velocity; }  // layout units a second
    void SetVelocity(Vec2 value) { velocity = value; }
    void Stop() { velocity = {}; }
    bool IsDragged() const { return dragged; }

    // With the shares; once a frame in which the content moved, whoever moved it.
    CallbackList<Vec2> moved;

    void OnShow() override;
    void OnLate() override;
    void OnHide() override;
    void OnCopied(const CopyMap& map) override;
    bool TakesDrag() const override { return Scrolls(0) || Scrolls(1); }  // else buttons keep their press
    void OnPressBelow(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent& event) override;
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent& event) override;
    void OnWheel(PointerEvent& event) override;

private:
    struct Way;
    Way WayOf(int axis) const;
    bool Scrolls(int axis) const;
    void Shift(int axis, float distance);
    void Settle(int axis, float seconds);

    Ref<Node> content;
    Vec2 velocity;
    Vec2 lastPosition;            // of the content, in the frame before
    Vec2 pressedAt, draggedFrom;  // finger and content when the drag began
    bool dragged = false;
};

}
