#pragma once
#include <string_view>

namespace Game {

// A registry row that sends the tokens of an event to its entry icon while that shows. Events add it with the `tokens`
// of their EventEntry.
struct TokenIcon {
    int resource;
    std::string_view entryKey;
};

}
