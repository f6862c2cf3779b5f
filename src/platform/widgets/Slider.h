#pragma once
#include "platform/core/Callback.h"
#include "platform/input/Pointer.h"
#include "platform/widgets/Control.h"

namespace Platform {

// Shows a value in a range with a fill node and a handle node. A progress bar is a slider that is not interactable, so
// drags on it scroll the list around it.
class Slider : public Control, public PointerDownReceiver, public DragReceiver {
public:
    enum class Direction : uint8_t { Right, Left, Up, Down };  // where greater values lie

    float Min() const { return min; }
    float Max() const { return max; }
    float Value() const { return value; }
    float Share() const;  // 0 to 1; 0 when both ends are equal
    void SetRange(float newMin, float newMax);
    void SetMin(float newMin) { SetRange(newMin, max); }
    void SetMax(float newMax) { SetRange(min, newMax); }
    void SetValue(float newValue);  // clamped
    void SetValueSilently(float newValue);
    void SetWhole(bool on);  // no fractions
    void SetDirection(Direction value);

    Node* Fill() const { return fill.Get(); }
    void SetFill(Node* node);  // a filled image changes its fill amount, any other node its size
    Node* Handle() const { return handle.Get(); }
    void SetHandle(Node* node);

    CallbackList<float> changed;

    void OnCopied(const CopyMap& map) override;
    bool TakesDrag() const override { return CanBeUsed(); }
    void OnPointerDown(PointerEvent& event) override;
    void OnBeginDrag(PointerEvent&) override {}
    void OnDrag(PointerEvent& event) override;
    void OnEndDrag(PointerEvent&) override {}

private:
    void Follow(const PointerEvent& event);
    void Show();

    float min = 0, max = 1, value = 0;
    bool whole = false;
    Direction direction = Direction::Right;
    Ref<Node> fill, handle;
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Slider>();
