#pragma once
#include "common/events/EventEnum.h"
#include "platform/time/Routine.h"
#include "sdk/native/SableNativeBridge.h"

namespace Game {

// Announces the first orientation and every later turn of the screen. UIManager runs it on phones whose notch moves
// with the orientation.
Routine SetFullScreenIOS();

}
