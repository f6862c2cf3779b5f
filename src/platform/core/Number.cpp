/*
 * Splits text at a separator and keeps the pieces that parse as whole numbers.
 */
#include "platform/core/Number.h"

#include <algorithm>

namespace Platform {

template std::optional<int> ParseNumber(std::string_view);

std::vector<int> ParseNumbers(std::string_view text, char separator) {
    std::vector<int> numbers;
    for (size_t begin = 0; begin <= text.size();) {
        // For the last piece min turns npos into the text's end; npos + 1 would wrap to 0 and
        // start over.
        size_t end = std::min(text.find(separator, begin), text.size());
        if (auto number = ParseNumber<int>(text.substr(begin, end - begin))) numbers.push_back(*number);
        begin = end + 1;
    }
    return numbers;
}

}
