#pragma once
#include "platform/core/Callback.h"

namespace Platform {

class Node;

// Raised when the player has pressed any button or toggle, before its own listeners hear of it.
//   ControlPressed().Add({this, [this](Node& control) { ... }});
CallbackList<Node&>& ControlPressed();

}
