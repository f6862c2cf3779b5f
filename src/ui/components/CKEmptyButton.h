#pragma once
#include "framework/Game.h"
#include "platform/core/Callback.h"
#include "platform/draw/Drawable.h"

namespace Game {

// An invisible rectangle that catches touches, for a button or a blocker.
class CKEmptyRaycast : public Drawable {
public:
    CKEmptyRaycast() { catchesTouches = true; }
    void Draw(DrawList&) override {}
};

// An invisible area inside a CKScrollView, which tells it of taps.
class CKEmptyButton : public CKEmptyRaycast {
public:
    CallbackList<> OnPointClick;
    void OnClick() { OnPointClick.Raise(); }
};

}
