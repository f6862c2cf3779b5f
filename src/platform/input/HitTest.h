#pragma once
#include "platform/input/Pointer.h"

namespace Platform {

// The topmost widget below a point; things of the world are left out.
Hit HitWidget(Vec2 screenPoint);

}
