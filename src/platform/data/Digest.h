#pragma once
// Digests as raw bytes; Hex makes text of them.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

std::string Md5(std::string_view bytes);
std::string Sha1(std::string_view bytes);
std::optional<std::string> Md5OfFile(const std::string& path);  // none when the file cannot be read

std::string Hex(std::string_view bytes, bool upperCase = false);

}
