#include "spare/texts/Ciphers.h"

#include "platform/core/Log.h"
#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

namespace {

constexpr size_t aesBlock = 16;

std::string LittleEndian(std::u16string_view text) {
    std::string bytes;
    for (char16_t unit : text) bytes += {static_cast<char>(unit), static_cast<char>(unit >> 8)};
    return bytes;
}

}

std::optional<std::string> AESUtils::AESEncrypt(std::string_view bytes) {
    const std::string vector = Platform::SecureRandomBytes(aesBlock);
    size_t padding = aesBlock - bytes.size() % aesBlock;
    std::string plain = vector + std::string(bytes) + std::string(padding, static_cast<char>(padding));
    auto ciphered = Platform::EncryptAesCfb(std::move(plain), ConfigurationController::Instance()._AesKey, vector);
    if (!ciphered) Platform::Log::Info("the AES key has a wrong length");
    return ciphered;
}

// In CFB mode each ciphered block is the vector of the next one.
std::optional<std::string> AESUtils::AESDecrypt(std::string_view bytes) {
    if (bytes.size() < aesBlock) return std::nullopt;
    auto plain = Platform::DecryptAesCfb(std::string(bytes.substr(aesBlock)),
                                         ConfigurationController::Instance()._AesKey, bytes.substr(0, aesBlock));
    size_t padding = plain ? static_cast<unsigned char>(plain->back()) : 0;
    if (padding == 0 || padding > aesBlock) {
        Platform::Log::Info("the AES key or the message is wrong");
        return std::nullopt;
    }
    return plain->substr(0, plain->size() - padding);
}

std::optional<std::string> RC4::Encrypt(std::u16string_view key, std::u16string_view text) {
    if (key.empty()) return std::nullopt;
    return Platform::ToBase64(Platform::Rc4(LittleEndian(key), LittleEndian(text)));
}

std::optional<std::u16string> RC4::Decrypt(std::u16string_view key, std::string_view base64) {
    auto ciphered = Platform::FromBase64(base64);
    if (key.empty() || !ciphered) return std::nullopt;
    const std::string bytes = Platform::Rc4(LittleEndian(key), *std::move(ciphered));
    std::u16string text;
    for (size_t i = 0; i + 1 < bytes.size(); i += 2)
        text += static_cast<char16_t>(static_cast<uint8_t>(bytes[i]) | static_cast<uint8_t>(bytes[i + 1]) << 8);
    return text;
}

}
