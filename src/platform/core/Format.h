#pragma once
// String formatting with numbered placeholders, independent of the system locale:
//   Format("{0} of {1:N0}", 3, 12500) == "3 of 12,500"
// Supported formats are {0}, {0:D2}, {0:N0}, {0:N1}, {0:F1} and digit patterns such as {0:00}, {0:0.0} and {0:#0.0}; {{
// and }} are literal braces. An invalid pattern is returned unchanged. Halves round away from zero, judged by the
// shortest decimal form: 1.005 with two decimals is 1.01.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "platform/core/Wrapper.h"

namespace Platform {

struct LocalDate;

class FormatArg {
public:
    enum class Kind : uint8_t { Int, UInt, Single, Double, Text, Bool };
    template <class T>
    requires std::is_arithmetic_v<T> || std::is_enum_v<T> FormatArg(T value) {
        if constexpr (std::is_same_v<T, bool>)
            kind = Kind::Bool, integer = value;
        else if constexpr (std::is_same_v<T, float>)
            kind = Kind::Single, number = value;
        else if constexpr (std::is_floating_point_v<T>)
            kind = Kind::Double, number = value;
        else if constexpr (std::is_unsigned_v<T>)
            kind = Kind::UInt, integer = static_cast<int64_t>(value);
        else
            kind = Kind::Int, integer = static_cast<int64_t>(value);
    }
    FormatArg(const char* value) : kind(Kind::Text), text(value ? value : "") {}
    FormatArg(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArg(const std::string& value) : kind(Kind::Text), text(value) {}
    template <Wrapper T>
    FormatArg(const T& value) : FormatArg(static_cast<const typename T::Wrapped&>(value)) {}

    Kind kind;
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    if constexpr (sizeof...(Args) == 0)
        return FormatList(pattern, {});
    else {
        const FormatArg list[] = {FormatArg(args)...};
        return FormatList(pattern, {&list[0], sizeof...(Args)});
    }
}

// Returns the shortest string that parses back to the same number: "4.99", "3", "1e+30".
std::string NumberText(double value);
std::string NumberText(float value);

// Formats a date. The tokens are yyyy M MM d dd H HH h hh m mm s ss tt; all other characters are copied.
std::string FormatDate(std::string_view pattern, const LocalDate& date);

}
