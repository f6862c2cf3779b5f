#pragma once
// Ciphers for texts and bytes that leave the game. An empty optional means a wrong key or damaged input.
#include <optional>
#include <string>
#include <string_view>

namespace Sdk {

// AES in CFB mode under the build's `_AesKey`. Every message begins with its own random vector.
struct AESUtils {
    static std::optional<std::string> AESEncrypt(std::string_view bytes);
    static std::optional<std::string> AESDecrypt(std::string_view bytes);
};

// Ciphers the UTF-16 form of a text and gives it as Base64. For bytes use Platform::Rc4.
struct RC4 {
    static std::optional<std::string> Encrypt(std::u16string_view key, std::u16string_view text);
    static std::optional<std::u16string> Decrypt(std::u16string_view key, std::string_view base64);
};

}
