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

std::string RijndaelManager::Encrypt(std::string text) const {
    return Platform::ToBase64(Platform::EncryptAesCbc(std::move(text), key, vector).value_or(""));
}

std::optional<std::string> RijndaelManager::Decrypt(std::string_view text) const {
    std::optional<std::string> bytes = Platform::FromBase64(text);
    return bytes ? Platform::DecryptAesCbc(*std::move(bytes), key, vector) : std::nullopt;
}

}
