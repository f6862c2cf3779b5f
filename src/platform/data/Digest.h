#pragma once
// Hash functions. They return raw bytes, which Hex turns into text.
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::string Sha1(std::initializer_list<std::string_view> parts);  // as if they were one text
std::optional<std::string> Md5OfFile(const std::string& path);    // empty if the file cannot be read

std::string Hex(std::string_view bytes, bool upperCase = false);

}
