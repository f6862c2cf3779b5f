#pragma once
// Base64 with the standard alphabet, "=" padding and no line breaks.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string ToBase64(std::string_view bytes);
void AppendBase64(std::string& text, std::string_view bytes);
std::optional<std::string> FromBase64(std::string_view text);  // empty if the text is not valid Base64

}
