#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Bridgekit {

// Text helpers of the plugin layer, most of them for the format of native messages.
class Util {
public:
    using Parts = std::vector<std::string>;

    static Parts Split(std::string_view text, char delimiter);   // keeps empty parts, so there is always one
    static Parts DecodeOrvaneMessage(std::string_view message);  // an empty text has no parts
    static Parts DecodeStructString(std::string_view text);
    static std::string EncodeStructString(std::span<const std::string> parts);

    // Maps 0 to the smaller bound and 1 to the larger one, rounding up.
    static int Float01MapToInteger(float value01, int a, int b);
    // Removes every character outside the Basic Multilingual Plane.
    static std::string RemoveEmojiFromString(std::string_view text);
    // Returns 36 characters that are unique across runs and devices, which the game's seeded numbers are not.
    static std::string NewGuid();
};

}
