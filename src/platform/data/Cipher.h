#pragma once
// Encryption and signature checks. An empty optional means damaged input or a key of the wrong length; logging is left
// to the caller. Buffers are passed by value and processed in place, so move them in.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

// AES with PKCS#7 padding. Empty input is rejected.
std::optional<std::string> EncryptAesCbc(std::string bytes, std::string_view key,
                                         std::string_view vector);  // 32 and 16 bytes
std::optional<std::string> DecryptAesCbc(std::string bytes, std::string_view key, std::string_view vector);
std::optional<std::string> EncryptAesEcb(std::string bytes, std::string_view key);  // 16 bytes
std::optional<std::string> DecryptAesEcb(std::string bytes, std::string_view key);
// Full-block feedback and no padding. The key has 16, 24 or 32 bytes, the vector 16.
std::optional<std::string> EncryptAesCfb(std::string bytes, std::string_view key, std::string_view vector);
std::optional<std::string> DecryptAesCfb(std::string bytes, std::string_view key, std::string_view vector);
std::string SecureRandomBytes(size_t count);

// Encrypts or decrypts with plain RC4, dropping no bytes. An empty key gives an empty result.
std::string Rc4(std::string_view key, std::string bytes);

// Ed25519: a public key of 32 bytes, a signature of 64.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature);

}
