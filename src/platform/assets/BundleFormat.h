#pragma once
// The file format of bundles, shared by Bundle and BundleWriter. All numbers are little endian.
//
//   header    32 bytes, see Header
//   index     own name, number of entries, then for each: name in lower case, kind, packing, offset, size on disk,
//             size in memory, checksum; then for each texture among them: width, height
//   payloads  back to back
//
// With a key, everything after the header is encrypted with AES in counter mode, which allows random access.
#include <algorithm>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"

namespace Platform::BundleFormat {

inline constexpr char Magic[7] = {'Q', 'O', 'L', 'A', 'B', 0, 0};
// An older program refuses bundles with a higher one. Publish them under a new VersionCode (see docs/operating.md).
inline constexpr uint8_t Version = 2;

struct Header {
    char magic[7];
    uint8_t version;
    uint8_t seed[8];     // of the cipher; all zero: plain
    uint32_t indexSize;  // bytes of name and entries that follow the header
    uint32_t indexSum;
    uint64_t fileSize;
};
static_assert(sizeof(Header) == 32);

enum class Packing : uint8_t { None, Deflated, Zstd };  // version 1 deflated, and later ones use zstd

struct Entry {
    std::string name;
    AssetKind kind = AssetKind::Any;
    Packing packing = Packing::None;
    uint64_t offset = 0, stored = 0, size = 0;
    uint32_t sum = 0;
    uint32_t width = 0, height = 0;  // of a texture; 0 in old bundles, which tell them only behind the pixels
};

constexpr uint32_t ChecksumOfNothing = 1;
uint32_t Checksum(const void* data, size_t size, uint32_t ofWhatCameBefore = ChecksumOfNothing);
// Encrypts or decrypts in place; `offset` is the position in the file.
void Cipher(std::string_view key, const uint8_t (&seed)[8], uint64_t offset, void* data, size_t size);

// Serialises numbers and strings. Reading past the end returns zeros and sets `failed`.
class Output {
public:
    template <class T>
    void Number(T value) {
        bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }
    void Text(std::string_view text) {
        Number(static_cast<uint16_t>(text.size()));
        bytes.append(text);
    }
    std::string bytes;
};

class Input {
public:
    explicit Input(std::string_view bytes) : rest(bytes) {}
    template <class T>
    T Number() {
        T value{};
        std::string_view part = Take(sizeof value);
        if (!part.empty()) std::memcpy(&value, part.data(), sizeof value);
        return value;
    }
    std::string Text() { return std::string(Take(Number<uint16_t>())); }
    bool failed = false;

private:
    std::string_view Take(size_t size) {
        if (size > rest.size()) {
            failed = true;
            rest = {};
            return {};
        }
        std::string_view part = rest.substr(0, size);
        rest.remove_prefix(size);
        return part;
    }
    std::string_view rest;
};

}
