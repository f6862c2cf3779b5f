#pragma once
// A registry row for the window of an event's own board. While it is open, only its own steps count: those rows of the
// guide table that have this guideType.
#include <string_view>

namespace Game {

struct LessonBoard {
    std::string_view window;
    int guideType;
};

}
