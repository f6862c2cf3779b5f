#pragma once
// The names of an enum's values from -1 to 126, as the source spells them. They are for people: the inspector shows
// them, and nothing that is saved or sent may depend on them.
#include <bit>
#include <cstdint>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Platform {

struct EnumName {
    int64_t value;
    std::string_view name;
};

namespace Detail {

// The compiler writes a value by its name, and as "(Fruit)9" if it has none.
template <auto value>
constexpr std::string_view NameOfValue() {
    std::string_view text = __PRETTY_FUNCTION__;
    text.remove_prefix(text.find("value = ") + sizeof("value = ") - 1);
    text = text.substr(0, text.find_first_of(";]"));
    if (text.find(')') != text.npos) return {};
    return text.substr(text.rfind(':') + 1);
}

template <class Enum, int... steps>
std::vector<EnumName> ListNames(std::integer_sequence<int, steps...>) {
    using Number = std::underlying_type_t<Enum>;
    std::vector<EnumName> names;
    auto add = [&](Number value, std::string_view name) {
        if (!name.empty()) names.push_back({static_cast<int64_t>(value), name});
    };
    (add(static_cast<Number>(steps - 1), NameOfValue<std::bit_cast<Enum>(static_cast<Number>(steps - 1))>()), ...);
    return names;
}

}

template <class Enum>
const std::vector<EnumName>& NamesOf() {
    static const std::vector<EnumName> names = Detail::ListNames<Enum>(std::make_integer_sequence<int, 128>());
    return names;
}

}
