#pragma once
#include <optional>
#include <string>

#include "ui/windows/Window.h"

namespace Game {

struct CommonHintArgs {
    std::optional<std::string> text;  // already localised; without one the view keeps its own
};

// A hint that plays its animation once and closes.
class CommonHintController : public Window<CommonHintArgs> {
    void OnOpen() override;

    RoutineHandle playing;
};

}
