// The part of Utils that formats and filters texts.
#include <algorithm>
#include <cmath>
#include <utility>

#include "platform/core/Format.h"
#include "platform/core/Utf8.h"
#include "platform/data/Digest.h"
#include "platform/data/Json.h"
#include "platform/data/JsonValue.h"
#include "sdk/core/Utils.h"

namespace Sdk {

namespace {

using CodeRange = std::pair<char32_t, char32_t>;

// Control, format and private characters, and everything beyond the basic plane.
constexpr CodeRange unprintable[] = {
    {0, 0x1F},        {0x7F, 0x9F},     {0xAD, 0xAD},     {0x600, 0x605},   {0x61C, 0x61C},    {0x6DD, 0x6DD},
    {0x70F, 0x70F},   {0x8E2, 0x8E2},   {0x180E, 0x180E}, {0x200B, 0x200F}, {0x202A, 0x202E},  {0x2060, 0x206F},
    {0xD800, 0xF8FF}, {0xFDD0, 0xFDEF}, {0xFEFF, 0xFEFF}, {0xFFF0, 0xFFFB}, {0xFFFE, 0x10FFFF}};

bool IsUnprintable(char32_t code) {
    return std::ranges::any_of(unprintable,
                               [code](CodeRange range) { return code >= range.first && code <= range.second; });
}

std::string Indented(const Platform::JsonValue& value, const std::string& margin) {
    if (value.Count() == 0) return Platform::WriteJson(value);
    const std::string inner = margin + "    ";
    std::string text;
    for (const auto& [key, member] : value) {
        text += (text.empty() ? "\n" : ",\n") + inner;
        if (value.IsObject()) text += Platform::WriteJson(key) + ": ";
        text += Indented(member, inner);
    }
    text += "\n" + margin;
    return value.IsObject() ? "{" + text + "}" : "[" + text + "]";
}

}

std::string Utils::FormatNumber(double number) {
    return Platform::Format("{0:N0}", number);
}

std::string Utils::FormatMoney(double amount) {
    return Platform::Format("{0}${1:N2}", amount < 0 ? "-" : "", std::abs(amount));
}

std::string Utils::FormatSize(float bytes) {
    constexpr float kilo = 1024, mega = kilo * kilo;
    if (bytes <= 0) return "0K";
    if (bytes < kilo / 10) return "0.1K";
    return bytes < mega ? Platform::Format("{0:F1}K", bytes / kilo) : Platform::Format("{0:F1}M", bytes / mega);
}

std::string Utils::RemoveEmoji(std::string_view text, bool (*isUnwanted)(char32_t)) {
    std::string kept;
    for (size_t at = 0; at < text.size();) {
        size_t begin = at;
        if (!isUnwanted(Platform::NextCodePoint(text, at))) kept += text.substr(begin, at - begin);
    }
    return kept;
}

std::string Utils::Validate(std::string_view text) {
    return RemoveEmoji(text, IsUnprintable);
}

std::string Utils::ValidateEx(std::string_view text) {
    return RemoveEmoji(text, [](char32_t code) { return code < U'0' || code > 0x1F5F; });
}

std::string Utils::GetMD5Hash(std::string_view input) {
    constexpr bool upperCase = true;
    std::string ascii;
    for (size_t at = 0; at < input.size();) {
        char32_t code = Platform::NextCodePoint(input, at);
        ascii += code < 128 ? static_cast<char>(code) : '?';
    }
    return Platform::Hex(Platform::Md5(ascii), upperCase);
}

std::optional<std::string> Utils::ConvertJsonString(std::string_view json) {
    if (json.find_first_not_of(" \t\r\n") == json.npos) return std::string(json);
    Platform::JsonValue value;
    if (!Platform::ReadJson(json, value)) return std::nullopt;
    return value.IsNull() ? std::string(json) : Indented(value, "");
}

}
