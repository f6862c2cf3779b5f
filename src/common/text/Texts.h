#pragma once
#include <string_view>

namespace Game {

namespace StringExtension {
// Servers and tables write "none" for an empty string.
inline bool IsEmptyString(std::string_view text) {
    return text.empty() || text == "none";
}
}

namespace CommonUtils {
bool IsEmail(std::string_view email);  // ignores surrounding spaces
}

}
