#pragma once
#include <span>
#include <string>
#include <string_view>

namespace Platform {

class FormatArg;

// Makes {0:N0} and {0:N1}, which are for players to read, group and point their digits as that language does: "de"
// gives 1.250,5. All other formats stay as they are, for files and servers.
void SetNumberLanguage(std::string_view locale);

// Fills the pattern as FormatList does, but a whole number in a plain {0} is a count to read, and written as {0:N0}.
std::string FormatForPlayer(std::string_view pattern, std::span<const FormatArg> args);

}
