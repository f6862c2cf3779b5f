#pragma once
// Texts with numbered places, the same on every system whatever its locale:
//   Format("{0} of {1:N0}", 3, 12500) == "3 of 12,500"
// Known forms: {0}, {0:D2}, {0:N0}, {0:N1}, {0:F1} and pictures of 0 and # like {0:00}, {0:0.0}, {0:#0.0};
// {{ and }} stand for braces. A faulty pattern comes back as it is. Halves are rounded away from zero, counted on the
// shortest decimal form: 1.005 with two decimals is 1.01, as anybody would expect who sees the number.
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
        return FormatList(pattern, list);
    }
}

// The shortest text that reads back as the same number: "4.99", "3", "1e+30".
std::string NumberText(double value);
std::string NumberText(float value);

// yyyy M MM d dd H HH h hh m mm s ss tt stand for the parts of the date, everything else for itself.
std::string FormatDate(std::string_view pattern, const LocalDate& date);

}
