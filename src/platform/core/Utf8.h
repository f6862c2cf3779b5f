#pragma once
// UTF-8 decoding.
#include <string>
#include <string_view>

namespace Platform {

// Returns the code point at `at` and advances past it. Each invalid byte decodes as U+FFFD.
inline char32_t NextCodePoint(std::string_view text, size_t& at) {
    auto byte = [&](size_t i) { return i < text.size() ? static_cast<unsigned char>(text[i]) : 0u; };
    char32_t first = byte(at++);
    int more = first < 0x80                    ? 0
               : first >= 0xC2 && first < 0xE0 ? 1
               : (first & 0xF0) == 0xE0        ? 2
               : first >= 0xF0 && first < 0xF5 ? 3
                                               : -1;
    if (more <= 0) return more == 0 ? first : 0xFFFD;
    char32_t code = first & (0x3F >> more);
    for (int i = 0; i < more; ++i) {
        if ((byte(at + i) & 0xC0) != 0x80) return 0xFFFD;
        code = code << 6 | (byte(at + i) & 0x3F);
    }
    bool valid = code >= (more == 1   ? 0x80u
                          : more == 2 ? 0x800u
                                      : 0x10000u) &&
                 code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF);
    if (!valid) return 0xFFFD;
    at += more;
    return code;
}

// Whether all bytes belong to characters. Peers refuse a whole document or message for a single one that does not.
inline bool IsUtf8(std::string_view text) {
    for (size_t at = 0, start = 0; at < text.size(); start = at)
        if (NextCodePoint(text, at) == 0xFFFD && at - start == 1) return false;
    return true;
}

// Puts U+FFFD in the place of each invalid byte.
inline std::string ToUtf8(std::string_view text) {
    std::string valid;
    for (size_t at = 0, start = 0; at < text.size(); start = at) {
        const bool isInvalid = NextCodePoint(text, at) == 0xFFFD && at - start == 1;
        valid += isInvalid ? "\xEF\xBF\xBD" : text.substr(start, at - start);
    }
    return valid;
}

// Leaves a gap or takes no place: U+3000 is the wide space of Japanese.
constexpr bool IsBlank(char32_t code) {
    return code == ' ' || code == '\t' || code == 0x3000 || code == 0x200B;
}

inline bool IsBlank(std::string_view text) {
    for (size_t at = 0; at < text.size();)
        if (!IsBlank(NextCodePoint(text, at))) return false;
    return true;
}

}
