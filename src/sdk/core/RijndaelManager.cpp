#include "sdk/core/RijndaelManager.h"

#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

RijndaelManager::RijndaelManager()
    : key(ConfigurationController::Instance().RijndaelKey), vector(ConfigurationController::Instance().RijndaelIV) {}

bool RijndaelManager::HasKey() const {
    return key.size() == 32 && vector.size() == 16;
}

std::optional<std::string> RijndaelManager::EncryptStringToBytes(std::string plainText) const {
    return Platform::EncryptAesCbc(std::move(plainText), key, vector);
}

std::optional<std::string> RijndaelManager::DecryptStringFromBytes(std::string cipherText) const {
    return Platform::DecryptAesCbc(std::move(cipherText), key, vector);
}

std::string RijndaelManager::Encrypt(std::string text) const {
    return Platform::ToBase64(EncryptStringToBytes(std::move(text)).value_or(""));
}

std::optional<std::string> RijndaelManager::Decrypt(std::string_view text) const {
    std::optional<std::string> bytes = Platform::FromBase64(text);
    return bytes ? DecryptStringFromBytes(*std::move(bytes)) : std::nullopt;
}

}
