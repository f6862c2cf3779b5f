#pragma once
// Number conversions that are independent of the system locale and defined for every input.
#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdint>
#include <limits>
#include <optional>
#include <string_view>
#include <vector>

namespace Platform {

// Truncates towards zero and clamps to the range of T. NaN becomes 0.
template <class T = int>
T ToWhole(double value) {
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(std::numeric_limits<T>::min())) return std::numeric_limits<T>::min();
    if (value >= static_cast<double>(std::numeric_limits<T>::max())) return std::numeric_limits<T>::max();
    return static_cast<T>(value);
}

// Rounds halves to the even neighbour: 2.5 gives 2, 3.5 gives 4.
template <class T = int>
T RoundHalfEven(double value) {
    return ToWhole<T>(std::nearbyint(value));
}

// Parses the whole string as a number. A leading "+" and surrounding blanks are allowed.
template <class T>
std::optional<T> ParseNumber(std::string_view text) {
    while (!text.empty() && (text.front() == ' ' || text.front() == '\t')) text.remove_prefix(1);
    while (!text.empty() && (text.back() == ' ' || text.back() == '\t')) text.remove_suffix(1);
    if (text.size() > 1 && text[0] == '+' && text[1] != '-') text.remove_prefix(1);
    T value{};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}
extern template std::optional<int> ParseNumber(std::string_view);

// Parses a separated list of integers, skipping invalid entries.
std::vector<int> ParseNumbers(std::string_view text, char separator);

}
