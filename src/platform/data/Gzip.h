#pragma once
// Whole texts packed as gzip.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string Gzip(std::string_view bytes);
// None when the text is damaged, cut off, followed by something else, or would unpack to more than `limit` bytes.
std::optional<std::string> Gunzip(std::string_view bytes, size_t limit = 8 << 20);

}
