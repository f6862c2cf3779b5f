#pragma once
#include <string>
#include <string_view>

namespace Sdk {

// Short texts that ship with the game but should not be read by looking at its files, such as the plugins' settings.
class EncryptDecrypt {
public:
    static std::string Encrypt(std::string text);       // as Base64
    static std::string Decrypt(std::string_view text);  // both are empty for an empty or damaged text
};

}
