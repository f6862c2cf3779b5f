#pragma once
#include <concepts>
#include <string_view>

namespace Game {

// Puts a text in use as an event's sheets, and returns false if it is of no use. An empty one stands for the text that
// ships with the program, which lies at `builtIn`.
struct SheetsLoader {
    using Load = bool (*)(std::string_view json);
    constexpr SheetsLoader(std::convertible_to<Load> auto load, const char* builtIn = nullptr)
        : load(load), builtIn(builtIn) {}
    bool operator()(std::string_view json) const { return load(json); }

    Load load;
    const char* builtIn;
};

}
