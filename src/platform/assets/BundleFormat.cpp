#include "platform/assets/BundleFormat.h"

#include <openssl/evp.h>
#include <zlib.h>

namespace Platform::BundleFormat {

uint32_t Checksum(const void* data, size_t size, uint32_t ofWhatCameBefore) {
    return static_cast<uint32_t>(adler32_z(ofWhatCameBefore, static_cast<const Bytef*>(data), size));
}

void Cipher(std::string_view key, const uint8_t (&seed)[8], uint64_t offset, void* data, size_t size) {
    if (key.empty() || size == 0) return;
    uint8_t secret[EVP_MAX_MD_SIZE];
    EVP_Digest(key.data(), key.size(), secret, nullptr, EVP_sha256(), nullptr);

    uint8_t counter[16];
    std::memcpy(counter, seed, 8);
    uint64_t block = offset / 16;
    for (int i = 0; i < 8; ++i) counter[15 - i] = static_cast<uint8_t>(block >> (8 * i));

    EVP_CIPHER_CTX* context = EVP_CIPHER_CTX_new();
    EVP_EncryptInit_ex(context, EVP_aes_256_ctr(), nullptr, secret, counter);
    int written = 0;
    uint8_t skipped[16] = {};
    EVP_EncryptUpdate(context, skipped, &written, skipped, static_cast<int>(offset % 16));
    auto* bytes = static_cast<uint8_t*>(data);
    for (size_t done = 0; done < size;) {
        int part = static_cast<int>(std::min<size_t>(size - done, 1 << 30));
        EVP_EncryptUpdate(context, bytes + done, &written, bytes + done, part);
        done += part;
    }
    EVP_CIPHER_CTX_free(context);
}

}
