#pragma once
#include <string>
#include <string_view>

namespace Local {

// The body of a message on its way: packed when asked, then ciphered with the secret that both ends share.
std::string SealFrame(std::string bytes, std::string_view secret, bool gzip);
std::string OpenFrame(std::string bytes, std::string_view secret, bool gzip);  // throws when the packing is damaged

std::string Sha1Hex(std::string_view bytes);

}
