#pragma once
#include <span>
#include <string_view>

#include "ui/windows/UIWindowTypes.h"

namespace Game {

struct WindowRow {
    std::string_view path;
    WindowInfo info;
};
// Returns the windows that are not shown as WindowInfo says by itself.
std::span<const WindowRow> AllWindowMeta();

}
