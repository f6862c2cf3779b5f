#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Tells the player that the lane goes on in a later version. The marker at the end of the world opens it.
class UIPopupMapComingSoonController : public Window<> {};

}
