/*
 * Converts bytes to Base64 text and back, three bytes to four letters. Encoding appends to a
 * string that is sized up front; decoding looks each letter up in a reverse table built at compile
 * time and gives up at the first group with a wrong one.
 */
#include "platform/data/Base64.h"

#include <array>
#include <cstdint>

namespace Platform {

namespace {

constexpr char letters[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";
// Real values are 0 to 63, so bit 64 is free to mark a character outside the alphabet.
constexpr uint8_t wrong = 64;

constexpr std::array<uint8_t, 256> values = [] {
    std::array<uint8_t, 256> table{};
    table.fill(wrong);
    for (uint8_t i = 0; i < 64; ++i) table[static_cast<unsigned char>(letters[i])] = i;
    return table;
}();

}

std::string ToBase64(std::string_view bytes) {
    std::string text;
    AppendBase64(text, bytes);
    return text;
}

void AppendBase64(std::string& text, std::string_view bytes) {
    const size_t begin = text.size();
    // Rounds up to whole groups, so 4 bytes take (4 + 2) / 3 * 4 = 8 letters. Filling with "="
    // puts the padding in place beforehand.
    text.resize(begin + (bytes.size() + 2) / 3 * 4, '=');
    char* out = text.data() + begin;
    auto byte = [&](size_t i) { return static_cast<uint32_t>(static_cast<unsigned char>(bytes[i])); };
    size_t i = 0;
    for (; i + 3 <= bytes.size(); i += 3) {
        uint32_t three = byte(i) << 16 | byte(i + 1) << 8 | byte(i + 2);
        *out++ = letters[three >> 18];
        *out++ = letters[three >> 12 & 63];
        *out++ = letters[three >> 6 & 63];
        *out++ = letters[three & 63];
    }
    size_t rest = bytes.size() - i;
    if (rest == 0) return;
    // Missing bytes count as zero bits. The single byte 0x4D gives 0x4D0000, whose top two groups
    // are 19 and 16: "TQ==".
    uint32_t last = byte(i) << 16 | (rest == 2 ? byte(i + 1) << 8 : 0);
    *out++ = letters[last >> 18];
    *out++ = letters[last >> 12 & 63];
    if (rest == 2) *out++ = letters[last >> 6 & 63];
}

std::optional<std::string> FromBase64(std::string_view text) {
    if (text.size() % 4) return std::nullopt;
    size_t padding = text.ends_with("==") ? 2 : text.ends_with("=") ? 1 : 0;
    std::string bytes(text.size() / 4 * 3, '\0');
    char* out = bytes.data();
    for (size_t i = 0; i < text.size(); i += 4) {
        auto value = [&](size_t k) -> uint32_t {
            // Only the padding at the end reads as 0. A "=" anywhere else is looked up and found
            // wrong.
            return i + k < text.size() - padding ? values[static_cast<unsigned char>(text[i + k])] : 0;
        };
        uint32_t a = value(0), b = value(1), c = value(2), d = value(3);
        // One test covers all four, as the OR keeps the mark of each.
        if ((a | b | c | d) & wrong) return std::nullopt;
        *out++ = static_cast<char>(a << 2 | b >> 4);
        *out++ = static_cast<char>(b << 4 | c >> 2);
        *out++ = static_cast<char>(c << 6 | d);
    }
    // Each group wrote three bytes; those that stem from padding are cut off, so "TQ==" leaves
    // one.
    bytes.resize(bytes.size() - padding);
    return bytes;
}

}
