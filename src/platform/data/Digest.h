#pragma once
// Hash functions. They return raw bytes, which Hex turns into text.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::optional<std::string> Md5OfFile(const std::string& path);  // empty if the file cannot be read

std::string Hex(std::string_view bytes, bool upperCase = false);

}
