/*
 * Encrypts, decrypts and checks signatures through OpenSSL's EVP interface, with RC4 written out
 * by hand. The AES functions differ only in the cipher and direction they pass to Aes, which
 * checks the sizes, works inside the buffer it was given and returns it cut to the final length. A
 * failing step there gives an empty optional, while IsSignedBy answers a failure with false.
 */
#include "platform/data/Cipher.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <array>
#include <memory>
#include <numeric>
#include <utility>

namespace Platform {

namespace {

unsigned char* Bytes(std::string& text) {
    return reinterpret_cast<unsigned char*>(text.data());
}
const unsigned char* Bytes(std::string_view text) {
    return reinterpret_cast<const unsigned char*>(text.data());
}

constexpr size_t blockSize = 16;

std::optional<std::string> Aes(const EVP_CIPHER* cipher, bool encrypt, std::string bytes, std::string_view key,
                               std::string_view vector) {
    size_t size = bytes.size();
    if (size == 0 || size > INT32_MAX - blockSize || (!encrypt && size % blockSize)) return std::nullopt;
    // OpenSSL reads as many bytes as the cipher needs without knowing the length of these views,
    // so a shorter key or vector would be read past its end.
    if (key.size() != static_cast<size_t>(EVP_CIPHER_get_key_length(cipher)) ||
        vector.size() != static_cast<size_t>(EVP_CIPHER_get_iv_length(cipher)))
        return std::nullopt;

    std::unique_ptr<EVP_CIPHER_CTX, decltype(&EVP_CIPHER_CTX_free)> context(EVP_CIPHER_CTX_new(), EVP_CIPHER_CTX_free);
    // Padding adds 1 to 16 bytes, so encryption needs room for one more block: in CBC, 20 bytes
    // become 32 and 16 bytes also become 32.
    bytes.resize(size + (encrypt ? blockSize : 0));
    int done = 0, rest = 0;
    // The steps must run in this order, and the first failure skips the others. The final step
    // writes behind the bytes already done; when decrypting with padding, it also checks and
    // removes that padding, so damaged input usually fails here.
    if (!EVP_CipherInit_ex(context.get(), cipher, nullptr, Bytes(key), Bytes(vector), encrypt) ||
        !EVP_CipherUpdate(context.get(), Bytes(bytes), &done, Bytes(bytes), static_cast<int>(size)) ||
        !EVP_CipherFinal_ex(context.get(), Bytes(bytes) + done, &rest))
        return std::nullopt;
    // Cuts off the unused room after encryption, or the padding after decryption.
    bytes.resize(static_cast<size_t>(done + rest));
    return bytes;
}

const EVP_CIPHER* CfbFor(std::string_view key) {
    // Any other length falls through to the 256-bit cipher, whose key check in Aes then refuses
    // it.
    return key.size() == 16 ? EVP_aes_128_cfb128() : key.size() == 24 ? EVP_aes_192_cfb128() : EVP_aes_256_cfb128();
}

}

std::optional<std::string> EncryptAesCbc(std::string bytes, std::string_view key, std::string_view vector) {
    return Aes(EVP_aes_256_cbc(), true, std::move(bytes), key, vector);
}
std::optional<std::string> DecryptAesCbc(std::string bytes, std::string_view key, std::string_view vector) {
    return Aes(EVP_aes_256_cbc(), false, std::move(bytes), key, vector);
}
std::optional<std::string> EncryptAesEcb(std::string bytes, std::string_view key) {
    // ECB uses no vector, so its vector length is 0 and the empty view passes the check in Aes.
    return Aes(EVP_aes_128_ecb(), true, std::move(bytes), key, {});
}
std::optional<std::string> DecryptAesEcb(std::string bytes, std::string_view key) {
    return Aes(EVP_aes_128_ecb(), false, std::move(bytes), key, {});
}
std::optional<std::string> EncryptAesCfb(std::string bytes, std::string_view key, std::string_view vector) {
    return Aes(CfbFor(key), true, std::move(bytes), key, vector);
}
std::optional<std::string> DecryptAesCfb(std::string bytes, std::string_view key, std::string_view vector) {
    return Aes(CfbFor(key), false, std::move(bytes), key, vector);
}

std::string SecureRandomBytes(size_t count) {
    std::string bytes(count, '\0');
    RAND_bytes(Bytes(bytes), static_cast<int>(count));
    return bytes;
}

// The key stream is combined by XOR, so a second call with the same key restores the input.
std::string Rc4(std::string_view key, std::string bytes) {
    if (key.empty()) return {};
    std::array<unsigned char, 256> state;
    std::iota(state.begin(), state.end(), static_cast<unsigned char>(0));
    unsigned char j = 0;
    for (size_t i = 0; i < state.size(); ++i) {
        // The cast wraps the sum at 256, which keeps j a valid index. A short key is repeated over
        // all 256 steps.
        j = static_cast<unsigned char>(j + state[i] + static_cast<unsigned char>(key[i % key.size()]));
        std::swap(state[i], state[j]);
    }
    // Both indexes start again from 0 for the key stream; the state stays as the key has shuffled
    // it.
    unsigned char i = j = 0;
    for (char& byte : bytes) {
        // As an unsigned char, i wraps from 255 to 0 by itself. It is raised before use, so the
        // first byte uses index 1.
        j = static_cast<unsigned char>(j + state[++i]);
        std::swap(state[i], state[j]);
        byte = static_cast<char>(byte ^ state[static_cast<unsigned char>(state[i] + state[j])]);
    }
    return bytes;
}

bool IsSignedBy(std::string_view publicKey, std::string_view bytes, std::string_view signature) {
    // The result is null if the key has the wrong length, which is why key is tested before it is
    // used.
    std::unique_ptr<EVP_PKEY, decltype(&EVP_PKEY_free)> key(
        EVP_PKEY_new_raw_public_key(EVP_PKEY_ED25519, nullptr, Bytes(publicKey), publicKey.size()), EVP_PKEY_free);
    std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    // Ed25519 does its own hashing, so no digest is named. The comparison with 1 matters, since
    // OpenSSL may report errors as negative numbers, which would otherwise count as true.
    return key && EVP_DigestVerifyInit(context.get(), nullptr, nullptr, nullptr, key.get()) == 1 &&
           EVP_DigestVerify(context.get(), Bytes(signature), signature.size(), Bytes(bytes), bytes.size()) == 1;
}

}
