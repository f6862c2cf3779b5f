/*
 * Reads numbers, truth values, colors and vectors out of text. The number readers of
 * StringExtension give 0 in silence for text they cannot read, while those of StringUtils go
 * through OrLogged, which logs the text and returns a fallback. Split cuts lists and compound
 * values into parts for the readers of single values.
 */
#include "common/text/Parsing.h"

#include <algorithm>
#include <cctype>
#include <charconv>

#include "platform/core/Log.h"
#include "platform/core/Words.h"

namespace Game {

namespace {

std::string_view WithoutBlanks(std::string_view text) {
    constexpr const char* blanks = " \t\r\n\v\f";
    // Text of blanks alone becomes empty: the first search fails and everything is removed, then
    // npos + 1 wraps to 0.
    text.remove_prefix(std::min(text.find_first_not_of(blanks), text.size()));
    return text.substr(0, text.find_last_not_of(blanks) + 1);
}

// Moves a trailing sign to the front and drops the thousands separators.
std::string WithoutGrouping(std::string_view given) {
    std::string text(WithoutBlanks(given));
    if (text.ends_with('-') || text.ends_with('+')) std::rotate(text.begin(), text.end() - 1, text.end());
    size_t firstDigit = text.find_first_of("0123456789"), point = std::min(text.find_first_of(".eE"), text.size());
    // Commas go only between the first digit and the point or exponent: 1,234.5 becomes 1234.5,
    // but a comma behind the point stays.
    if (firstDigit < point) {
        auto end = text.begin() + static_cast<std::ptrdiff_t>(point);
        text.erase(std::remove(text.begin() + static_cast<std::ptrdiff_t>(firstDigit), end, ','), end);
    }
    return text;
}

template <class T>
std::optional<T> FiniteNumber(std::string_view text) {
    std::optional<T> number = ParseNumber<T>(WithoutBlanks(text));
    return number && std::isfinite(*number) ? number : std::nullopt;
}

template <class T>
T AnyNumber(std::string_view given) {
    constexpr std::string_view currencySign = "¤";
    std::string text(WithoutBlanks(given));
    if (size_t at = text.find(currencySign); at != std::string::npos) text.erase(at, currencySign.size());
    // Parentheses mark a negative amount: (1,234) becomes -1,234 here and -1234 in
    // WithoutGrouping.
    if (text.starts_with('(') && text.ends_with(')')) text = '-' + text.substr(1, text.size() - 2);
    return FiniteNumber<T>(WithoutGrouping(text)).value_or(0);
}

template <class T>
T OrLogged(std::optional<T> value, std::string_view text, T fallback = {}) {
    if (!value) Log::Error("cannot read \"{0}\"", text);
    return value.value_or(fallback);
}

}

std::string StringExtension::PlainWholeNumber(std::string_view given) {
    std::string text = WithoutGrouping(given);
    size_t point = text.find('.');
    if (point == std::string::npos) return text;
    // 1,200.00 arrives as 1200.00 and gives 1200, while 1200.5 gives an empty string. Text without
    // a point has already been returned unchecked.
    return text.find_first_not_of('0', point + 1) == std::string::npos ? text.substr(0, point) : "";
}

uint8_t StringExtension::ToByte(std::string_view text) {
    return ParseNumber<uint8_t>(WithoutBlanks(text)).value_or(0);
}

float StringExtension::ToFloat(std::string_view text) {
    return FiniteNumber<float>(text).value_or(0);
}

double StringExtension::ToDouble(std::string_view text) {
    return AnyNumber<double>(text);
}

long double StringExtension::ToDecimal(std::string_view text) {
    return AnyNumber<long double>(text);
}

bool StringExtension::ToBool(std::string_view text) {
    // Only the word true counts, in upper or lower case; 1 is false. std::tolower needs the
    // unsigned char.
    return std::ranges::equal(WithoutBlanks(text), std::string_view("true"),
                              [](unsigned char given, char wanted) { return std::tolower(given) == wanted; });
}

std::optional<Color> StringExtension::HexToColor(std::string_view hex) {
    // The digits come without a leading #. Of 8 or more the first 8 are used, otherwise the first
    // 6, so a seventh is dropped.
    return ParseColor('#' + std::string(hex.substr(0, hex.size() >= 8 ? 8 : 6)));
}

std::vector<std::string_view> StringUtils::Split(std::string_view text, char separator) {
    std::vector<std::string_view> parts;
    // Since begin may equal the size, a trailing separator adds an empty part, and empty text
    // gives one empty part. The parts are views, so the text must outlive them.
    for (size_t begin = 0; begin <= text.size(); begin += parts.back().size() + 1)
        parts.push_back(text.substr(begin, text.find(separator, begin) - begin));
    return parts;
}

int StringUtils::StringToInt(std::string_view text) {
    return OrLogged(ParseNumber<int>(WithoutBlanks(text)), text);
}

uint32_t StringUtils::StringToUInt(std::string_view text) {
    return OrLogged(ParseNumber<uint32_t>(WithoutBlanks(text)), text);
}

std::vector<int> StringUtils::StringToIntList(std::string_view text) {
    std::vector<int> numbers;
    for (std::string_view part : Split(text, ',')) numbers.push_back(StringToInt(part));
    return numbers;
}

Vec3 StringUtils::StringToVector3(std::string_view text) {
    std::vector<std::string_view> parts = Split(text, ',');
    // Pads missing parts with empty ones and drops the surplus: 1,2,3,4 gives 1,2,3. A single
    // unreadable part discards the whole vector.
    parts.resize(3);
    auto x = FiniteNumber<float>(parts[0]), y = FiniteNumber<float>(parts[1]), z = FiniteNumber<float>(parts[2]);
    return OrLogged(x && y && z ? std::optional(Vec3{*x, *y, *z}) : std::nullopt, text);
}

Color StringUtils::StringToColor(std::string_view hex) {
    uint32_t rgb = 0;
    auto [end, error] = std::from_chars(hex.data(), hex.data() + hex.size(), rgb, 16);
    // std::from_chars stops at the first character that is no hex digit, so without the check of
    // the end 12G would pass as 0x12.
    bool isRead = error == std::errc() && end == hex.data() + hex.size();
    return OrLogged(isRead ? std::optional(Color::Hex(rgb)) : std::nullopt, hex);
}

bool StringUtils::ParsePosAndRot(std::string_view text, PosAndRot& result) {
    result = {};
    std::vector<std::string_view> parts = Split(text, ';');
    if (parts.size() != 3) return false;
    // The third part decides the outcome. In 1,2,3;0,90,0;60 it is 60; if it cannot be read, the
    // other two are not looked at. An unreadable position or rotation is only logged, and the
    // method still returns true.
    std::optional<float> fov = FiniteNumber<float>(parts[2]);
    result.fov = OrLogged(fov, text, result.fov);
    if (fov) result = {StringToVector3(parts[0]), Quaternion::Euler(StringToVector3(parts[1])), *fov};
    return fov.has_value();
}

}
