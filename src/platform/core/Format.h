#pragma once
// Texts with numbered places, the same on every system whatever its locale:
//   Format("{0} of {1:N0}", 3, 12500) == "3 of 12,500"
// Known forms: {0}, {0:D2}, {0:N0}, {0:N1}, {0:F1}, {0:0.0}, {0:#0.0}; {{ and }} stand for braces.
// A faulty pattern comes back as it is.
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace Platform {

class FormatArg {
public:
    enum class Kind : uint8_t { Int, UInt, Single, Double, Text, Bool };
    template <class T>
        requires std::is_arithmetic_v<T> || std::is_enum_v<T>
    FormatArg(T value) {
        if constexpr (std::is_same_v<T, bool>) kind = Kind::Bool, integer = value;
        else if constexpr (std::is_same_v<T, float>) kind = Kind::Single, number = value;
        else if constexpr (std::is_floating_point_v<T>) kind = Kind::Double, number = value;
        else if constexpr (std::is_unsigned_v<T>) kind = Kind::UInt, integer = static_cast<int64_t>(value);
        else kind = Kind::Int, integer = static_cast<int64_t>(value);
    }
    FormatArg(const char* value) : kind(Kind::Text), text(value ? value : "") {}
    FormatArg(std::string_view value) : kind(Kind::Text), text(value) {}
    FormatArg(const std::string& value) : kind(Kind::Text), text(value) {}

    Kind kind;
    int64_t integer = 0;
    double number = 0;
    std::string_view text;
};

std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
    if constexpr (sizeof...(Args) == 0) return FormatList(pattern, {});
    else {
        const FormatArg list[] = {FormatArg(args)...};
        return FormatList(pattern, list);
    }
}

}
