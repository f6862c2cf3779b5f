#pragma once
#include "framework/Game.h"
#include "platform/widgets/ScrollView.h"

namespace Game {

// A scroll view that forgives a shaky finger: a press that ends near its start clicks every CKEmptyButton below it.
class CKScrollView : public ScrollView, public PointerDownReceiver, public PointerUpReceiver {
public:
    static constexpr int MinTapTime = 50;         // milliseconds
    static constexpr float MaxTapDistance = 120;  // pixels

    Callback<> OnTapScreen;  // runs at each press
    bool IsTouched = false;

    void OnPointerDown(PointerEvent& event) override;
    void OnPointerUp(PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event);

private:
    Vec2 touchPoint;
    double touchTime = 0;  // seconds of real time
};

}
