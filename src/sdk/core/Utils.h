#pragma once
// Small helpers of the SDK: ciphered preferences, dates, player ids, links, draws.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/OrderedMap.h"

namespace Sdk {

class Utils {
public:
    // Preferences that nobody can read in the file. What is missing or damaged reads as the fallback.
    static void SaveToLocal(std::string_view key, std::string data);
    static std::string ReadFromLocal(std::string_view key, std::string fallback = {});

    // Times since 1970 by the device's clock.
    static int64_t TotalSeconds();  // rounded
    static int64_t TotalMilliseconds();
    static int64_t GetTimeStamp();  // milliseconds of local time, counted from the local 1970: moves with summer time
    static int64_t GetTomorrowTimestamp();                      // seconds at the next UTC midnight
    static bool IsSameDay(int64_t seconds1, int64_t seconds2);  // UTC

    // "yyyy-MM-dd HH:mm:ss" of a time in milliseconds, in the zone as it is now.
    static std::string GetTimeStampDateString(double milliseconds, std::string_view pattern);
    // "%dd %hh:%mm:%ss"; the largest unit named carries the whole duration. One letter stands for no leading zero.
    static std::string GetTimeString(std::string text, int seconds);

    // The player's id as players see it, and back; 0 when the text is none.
    static std::string PlayerIdToString(uint64_t playerId);
    static uint64_t StringToPlayerId(std::string_view text);

    // What stands behind the "?" of a link. Names differ by more than letter case; values of one name are joined by
    // ",".
    static Platform::OrderedMap<std::string, std::string> ParseQueryString(std::string_view link);

    // An index, drawn in proportion to its weight; 0 when there is nothing to draw.
    static int RandomByWeight(const std::vector<int>& weights);
};

}
