#include "platform/data/Digest.h"

#include <openssl/evp.h>

#include <array>
#include <fstream>
#include <memory>

namespace Platform {

namespace {

using Context = std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)>;

std::string Digest(const EVP_MD* kind, std::string_view bytes) {
    std::string digest(static_cast<size_t>(EVP_MD_get_size(kind)), '\0');
    EVP_Digest(bytes.data(), bytes.size(), reinterpret_cast<unsigned char*>(digest.data()), nullptr, kind, nullptr);
    return digest;
}

}

std::string Md5(std::string_view bytes) {
    return Digest(EVP_md5(), bytes);
}
std::string Sha1(std::string_view bytes) {
    return Digest(EVP_sha1(), bytes);
}

std::string Sha1(std::initializer_list<std::string_view> parts) {
    Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_sha1(), nullptr);
    for (std::string_view part : parts) EVP_DigestUpdate(context.get(), part.data(), part.size());
    std::string digest(20, '\0');
    EVP_DigestFinal_ex(context.get(), reinterpret_cast<unsigned char*>(digest.data()), nullptr);
    return digest;
}

std::optional<std::string> Md5OfFile(const std::string& path) {
    std::ifstream file(path, std::ios::binary);
    Context context(EVP_MD_CTX_new(), EVP_MD_CTX_free);
    EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
    std::array<char, 65536> piece;
    while (file.read(piece.data(), piece.size()) || file.gcount())
        EVP_DigestUpdate(context.get(), piece.data(), static_cast<size_t>(file.gcount()));
    if (!file.eof()) return std::nullopt;
    std::string digest(16, '\0');
    EVP_DigestFinal_ex(context.get(), reinterpret_cast<unsigned char*>(digest.data()), nullptr);
    return digest;
}

std::string Hex(std::string_view bytes, bool upperCase) {
    const char* digits = upperCase ? "0123456789ABCDEF" : "0123456789abcdef";
    std::string text;
    text.reserve(bytes.size() * 2);
    for (unsigned char byte : bytes) (text += digits[byte >> 4]) += digits[byte & 15];
    return text;
}

}
