#pragma once
#include <string_view>

namespace Platform {

// Makes {0:N0} and {0:N1}, which are for players to read, group and point their digits as that language does: "de"
// gives 1.250,5. All other formats stay as they are, for files and servers.
void SetNumberLanguage(std::string_view locale);

}
