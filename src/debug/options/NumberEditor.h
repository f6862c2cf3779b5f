#pragma once
// The bounds and the step with which the panel edits a numeric option. Scripts are not held to them.
//
//   feature.Add(NumberEditor{.option = "anti-aliasing", .NumberRange = {.Min = 1, .Max = 8}});
#include <limits>
#include <string>

#include "framework/Game.h"

namespace Game {

struct NumberRangeAttribute {
    double Min = std::numeric_limits<double>::lowest(), Max = std::numeric_limits<double>::max();
};

struct NumberEditor {
    std::string option;
    NumberRangeAttribute NumberRange = {};
    double Increment = 1;
};

}
