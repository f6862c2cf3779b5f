#pragma once
#include <string_view>
#include <vector>

#include "ui/windows/UIWindowTypes.h"

namespace Game {

// Describes how the window at a path is shown.
struct WindowRow {
    std::string_view path;
    UIWindowLayer layer = UIWindowLayer::Normal;
    UIWindowType type = UIWindowType::Normal;
    bool addUIMask = false;  // adds a dimmed backdrop that closes the window when tapped
};
const std::vector<WindowRow>& AllWindowMeta();

}
