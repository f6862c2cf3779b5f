#pragma once
#include "platform/core/Callback.h"

namespace Platform {

class Node;

// Raised when the player has pressed any button or toggle, before its own listeners hear of it.
//   ControlPressed().Add({this, [this](Node& control) { ... }});
CallbackList<Node&>& ControlPressed();
// Raised when they have all heard of it. The control may be gone by then.
CallbackList<>& ControlAnswered();

}
