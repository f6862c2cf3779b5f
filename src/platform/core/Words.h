#pragma once
// Parsing helpers for asset files: word lists, colours as "#RRGGBB" or "#RRGGBBAA", and line numbers.
#include <cstddef>
#include <optional>
#include <string_view>
#include <vector>

#include "platform/core/Math.h"

namespace Platform {

std::vector<std::string_view> Words(std::string_view text);  // split at blanks
std::optional<Color> ParseColor(std::string_view code);
int LineAt(std::string_view text, std::ptrdiff_t offset);  // 1-based; the offset is clamped

}
