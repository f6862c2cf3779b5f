#pragma once
#include <string_view>
#include <vector>

#include "ui/windows/UIWindowTypes.h"

namespace Game {

// One window that can be opened by its path.
struct WindowRow {
    std::string_view path;
    UIWindowLayer layer = UIWindowLayer::Normal;
    UIWindowType type = UIWindowType::Normal;
    bool addUIMask = false;  // a sheet behind it that closes it with a tap
};
const std::vector<WindowRow>& AllWindowMeta();

}
