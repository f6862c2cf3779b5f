#pragma once
// The body of a message on its way: packed where that pays, then ciphered with the secret that both ends share.
#include <optional>
#include <string>
#include <string_view>

namespace Protocol {

std::string SealFrame(std::string bytes, std::string_view secret, bool packed);
std::optional<std::string> OpenFrame(std::string bytes, std::string_view secret, bool packed);  // none: damaged

}
