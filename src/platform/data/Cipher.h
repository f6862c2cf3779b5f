#pragma once
// Ciphers and the signature check. None means damaged input or a key of the wrong length; nothing is logged, since the
// caller knows what the bytes were. Texts go by value and are ciphered where they lie: move them in.
#include <optional>
#include <string>
#include <string_view>

namespace Platform {

// AES in 128-bit blocks, padded as in PKCS#7. There is no cipher for an empty text.
std::optional<std::string> EncryptAesCbc(std::string bytes, std::string_view key,
                                         std::string_view vector);  // 32 and 16 bytes
std::optional<std::string> DecryptAesCbc(std::string bytes, std::string_view key, std::string_view vector);
std::optional<std::string> EncryptAesEcb(std::string bytes, std::string_view key);  // 16 bytes
std::optional<std::string> DecryptAesEcb(std::string bytes, std::string_view key);

// RC4 from a fresh state, with no bytes dropped. The same call ciphers and deciphers. Without a key nothing
// comes out.
std::string Rc4(std::string_view key, std::string bytes);

// Ed25519: a public key of 32 bytes, a signature of 64.
bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature);

}
