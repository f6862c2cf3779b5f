#pragma once
#include <string_view>

#include "framework/SceneFsm.h"

namespace Game {

// Names the screen that an analytics event comes from. Windows themselves are not reported.
struct GameViewBIManager {
    static std::string_view GetViewTag() {
        return Framework::SceneFsm::Current() == Framework::StatusType::Game ? "game" : "home";
    }
};

}
