#pragma once
#include <concepts>
#include <string_view>

namespace Game {

// Puts an event's sheets in use, which come as JSON, and returns false if they are of no use. An empty text stands for
// the built-in ones, which lie at `builtIn`.
struct SheetsLoader {
    using Load = bool (*)(std::string_view json);
    constexpr SheetsLoader(std::convertible_to<Load> auto load, const char* builtIn = nullptr)
        : load(load), builtIn(builtIn) {}
    bool operator()(std::string_view json) const { return load(json); }

    Load load;
    const char* builtIn;
};

}
