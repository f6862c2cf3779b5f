#include "sdk/core/EncryptDecrypt.h"

#include "platform/data/Base64.h"
#include "platform/data/Cipher.h"
#include "sdk/core/ConfigurationController.h"

namespace Sdk {

std::string EncryptDecrypt::Encrypt(std::string text) {
    if (text.empty()) return "";
    auto bytes = Platform::EncryptAesEcb(std::move(text), ConfigurationController::Instance().TextKey);
    return bytes ? Platform::ToBase64(*bytes) : "";
}

std::string EncryptDecrypt::Decrypt(std::string_view text) {
    auto bytes = Platform::FromBase64(text);
    if (bytes && !bytes->empty())
        bytes = Platform::DecryptAesEcb(std::move(*bytes), ConfigurationController::Instance().TextKey);
    return bytes.value_or("");
}

}
