#pragma once
// The names of an enum's values from -1 to 126, as the source spells them. They are for people: the inspector shows
// them, and nothing that is saved or sent may depend on them.
#include <algorithm>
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

// One function for all values of an enum: the compiler spells them out in its name, "{Fruit::Apple, Fruit::Pear,
// (Fruit)2}", where a value without a name has brackets.
template <auto... values>
std::vector<EnumName> ListNames() {
    std::string_view text = __PRETTY_FUNCTION__;
    text = text.substr(0, text.rfind('}'));
    text.remove_prefix(text.find("= ") + sizeof("= {") - 1);  // Clang writes "= <".
    std::vector<EnumName> names;
    for (int64_t value : {static_cast<int64_t>(values)...}) {
        std::string_view word = text.substr(0, text.find(','));
        if (word.find(')') == word.npos) names.push_back({value, word.substr(word.rfind(':') + 1)});
        text.remove_prefix(std::min(text.size(), word.size() + sizeof(", ") - 1));
    }
    return names;
}

template <class Enum, int... steps>
std::vector<EnumName> ListNames(std::integer_sequence<int, steps...>) {
    return ListNames<std::bit_cast<Enum>(static_cast<std::underlying_type_t<Enum>>(steps - 1))...>();
}

}

template <class Enum>
const std::vector<EnumName>& NamesOf() {
    static const std::vector<EnumName> names = Detail::ListNames<Enum>(std::make_integer_sequence<int, 128>());
    return names;
}

}
