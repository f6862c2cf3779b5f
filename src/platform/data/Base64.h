#pragma once
// Bytes as text: the standard alphabet, padded with "=", without line breaks.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string ToBase64(std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // none when anything in the text is out of place

}
