#pragma once
// Ciphers what the game keeps on the device, under the key that the build brings along. What was written with one key
// can be read with no other. Make it on the main thread; then any thread may use it.
#include <optional>
#include <string>
#include <string_view>

namespace Sdk {

class RijndaelManager {
public:
    RijndaelManager();
    bool HasKey() const;  // without one nothing can be read, and nothing must be overwritten

    // AES-256 in CBC mode. Both return none for an empty or damaged input. Texts and bytes are the same to them.
    std::optional<std::string> EncryptStringToBytes(std::string plainText) const;
    std::optional<std::string> DecryptStringFromBytes(std::string cipherText) const;

    // These give and take the form in which it is stored.
    std::string Encrypt(std::string text) const;                      // as Base64; empty for an empty text
    std::optional<std::string> Decrypt(std::string_view text) const;  // none when it is damaged

private:
    std::string key, vector;
};

}
