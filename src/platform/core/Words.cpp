/*
 * Splits text into words, reads hex colours and turns offsets into line numbers.
 */
#include "platform/core/Words.h"

#include <algorithm>
#include <charconv>

namespace Platform {

// The words are views into the text, so its characters must outlive them.
std::vector<std::string_view> Words(std::string_view text) {
    std::vector<std::string_view> words;
    size_t at = 0;
    while (at < text.size()) {
        size_t begin = text.find_first_not_of(" \n\t", at);
        if (begin == std::string_view::npos) break;
        at = std::min(text.find_first_of(" \n\t", begin), text.size());
        words.push_back(text.substr(begin, at - begin));
    }
    return words;
}

std::optional<Color> ParseColor(std::string_view code) {
    if ((code.size() != 7 && code.size() != 9) || code[0] != '#') return std::nullopt;
    uint32_t hex = 0;
    const char* end = code.data() + code.size();
    auto [rest, error] = std::from_chars(code.data() + 1, end, hex, 16);
    // Parsing stops at the first character that is no hex digit, so "#12G456" leaves a rest and is
    // refused.
    if (error != std::errc() || rest != end) return std::nullopt;
    // With nine characters the lowest byte is alpha: "#FF000080" gives colour 0xFF0000 and alpha
    // 128 / 255, about 0.5.
    return code.size() == 9 ? Color::Hex(hex >> 8, static_cast<float>(hex & 255) / 255) : Color::Hex(hex);
}

int LineAt(std::string_view text, std::ptrdiff_t offset) {
    // A line break at the offset itself is not counted; it belongs to the line it ends.
    auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, static_cast<std::ptrdiff_t>(text.size()));
    return 1 + static_cast<int>(std::count(text.begin(), end, '\n'));
}

}
