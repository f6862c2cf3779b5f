#pragma once
#include "ui/windows/Window.h"

namespace Game {

// Explains the bag, once.
class UIPopupNoBackpackController : public Window<> {};

}
