#pragma once
#include <string_view>

#include "framework/Game.h"

namespace Game {

// A registry row that tells tests to which event an icon or an automatic pop-up belongs. EventSetup adds them.
struct EventFace {
    std::string_view name;   // the key of the icon, or the name of the pop-up in the queue
    std::string_view event;  // the event's key
};

}
