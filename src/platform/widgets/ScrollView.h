#pragma once
#include "platform/core/Callback.h"
#include "platform/core/Math.h"
#include "platform/input/Pointer.h"
#include "platform/scene/Component.h"

namespace Platform {

// Scrolls its content by dragging with inertia, by mouse wheel or from code. The content's parent is the viewport,
// which usually has a RectMask. Content smaller than the viewport does not move.
//
// A position is either the content's anchored position in layout units or a normalised one, where 0 is left or bottom
// and 1 is right or top. Override the drag callbacks to add behaviour; `event.delta` is the last movement.
class ScrollView : public Component, public DragReceiver, public WheelReceiver {
public:
    enum class Ends : uint8_t {
        Clamped,  // stops at its ends
        Elastic,  // overscrolls a little and springs back
        Free,     // goes anywhere
    };
    struct Settings {
        bool horizontal = true, vertical = true;
        Ends ends = Ends::Elastic;
        float elasticity = 0.1f;  // approximate seconds to spring back
        bool glides = true;
        float glideKept = 0.135f;  // fraction of the speed left after one second
        float wheelStep = 80;      // layout units
    };
    Settings settings;
    bool isHeld = false;  // neither a finger nor the wheel moves it

    Node* Content() const { return content.Get(); }
    void SetContent(Node* node) { content = node; }
    Node* Viewport() const;

    Vec2 ContentPosition() const;
    void SetContentPosition(Vec2 anchored);
    // Moves the content to make up for a change inside it. A drag or glide goes on from the new place at its old speed.
    void Rebase(Vec2 distance);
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

    // Raised with the normalised position once in each frame in which the content moved, for any reason.
    CallbackList<Vec2> moved;

    void OnShow() override;
    void OnLate() override;
    void OnHide() override;
    void OnCopied(const CopyMap& map) override;
    bool TakesDrag() const override { return !isHeld && (Scrolls(0) || Scrolls(1)); }  // else buttons keep their press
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
    void Grip();
    void Settle(int axis, float seconds);

    Ref<Node> content;
    Vec2 velocity;
    Vec2 lastPosition;            // of the content, in the frame before
    Vec2 pressedAt, draggedFrom;  // finger and content when the drag began
    Vec2 finger;                  // where it is now, in the viewport
    bool dragged = false;
    int holder = 0;  // the finger that drags it: of several, the last
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::ScrollView>();
