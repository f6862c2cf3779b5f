#pragma once
// Reads numbers, vectors and colours from configuration texts. Nothing here throws or depends on the locale.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/motion/Quaternion.h"
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/core/Number.h"

namespace Game {

// These give 0 or false, silently, for what they cannot read or what is out of range.
namespace StringExtension {
// Rewrites "1,200.00-" as "-1200". The text is empty if it has a fraction other than zeros.
std::string PlainWholeNumber(std::string_view text);
template <class T>
T ToWholeNumber(std::string_view text) {
    return ParseNumber<T>(PlainWholeNumber(text)).value_or(0);
}
inline constexpr auto ToSbyte = ToWholeNumber<int8_t>;
inline constexpr auto ToShort = ToWholeNumber<int16_t>;
inline constexpr auto ToUShort = ToWholeNumber<uint16_t>;
inline constexpr auto ToInt = ToWholeNumber<int>;
inline constexpr auto ToUInt = ToWholeNumber<uint32_t>;
inline constexpr auto ToLong = ToWholeNumber<int64_t>;
inline constexpr auto ToULong = ToWholeNumber<uint64_t>;
uint8_t ToByte(std::string_view text);   // takes only a sign and digits
float ToFloat(std::string_view text);    // takes an exponent, but no thousands separators
double ToDouble(std::string_view text);  // takes both, a trailing sign, "(5)" for -5 and the currency sign "¤"
long double ToDecimal(std::string_view text);
bool ToBool(std::string_view text);
std::optional<Color> HexToColor(std::string_view hex);  // "RRGGBB" or "RRGGBBAA"
}

// These log an error for what they cannot read, and give 0, the origin or white.
namespace StringUtils {
std::vector<std::string_view> Split(std::string_view text, char separator);  // keeps empty parts
int StringToInt(std::string_view text);
uint32_t StringToUInt(std::string_view text);
std::vector<int> StringToIntList(std::string_view text);  // "1,,3" gives 1, 0, 3
Vec3 StringToVector3(std::string_view text);
Color StringToColor(std::string_view hex);

struct PosAndRot {
    Vec3 position{1, 1, 1};
    Quaternion rotation;
    float fov = 55;
};
bool ParsePosAndRot(std::string_view text, PosAndRot& result);  // "1,2,3;0,90,0;60"; a failure gives the defaults
}

namespace CommonUtils {
using StringUtils::StringToInt;
using StringUtils::StringToIntList;
}

}
