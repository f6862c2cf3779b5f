#pragma once
// What authors write into attributes: words, and colours as "#RRGGBB" or "#RRGGBBAA". And where they wrote it.
#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/core/Math.h"

namespace Platform {

std::vector<std::string_view> Words(std::string_view text);  // split at blanks
std::optional<Color> ParseColor(std::string_view code);
int LineAt(std::string_view text, std::ptrdiff_t offset);  // from 1; an offset outside counts as the nearest end

}
