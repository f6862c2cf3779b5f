#pragma once
// Small helpers of the SDK: ciphered preferences, dates, texts, player ids, links, draws.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/core/Callback.h"
#include "platform/core/Clock.h"
#include "platform/data/OrderedMap.h"

namespace Platform {
class Node;
}

namespace Sdk {

class Utils {
public:
    // Preferences that nobody can read in the file. What is missing or damaged reads as the fallback.
    static void SaveToLocal(std::string_view key, std::string data);
    static std::string ReadFromLocal(std::string_view key, std::string fallback = {});

    // Times since 1970 by the device's clock.
    static int64_t TotalSeconds();  // rounded
    static int64_t TotalMilliseconds();
    static int64_t GetTimeStamp() { return TotalMilliseconds(); }
    static int64_t GetTimeStampSeconds() { return TotalMilliseconds() / 1000; }
    static int64_t GetTomorrowTimestamp();                      // seconds at the next UTC midnight
    static bool IsSameDay(int64_t seconds1, int64_t seconds2);  // UTC
    static double Countdown(double unixSeconds);                // seconds left; negative afterwards

    // These dates are in UTC, to the second.
    using Date = Platform::LocalDate;
    static Date ParseTime(int64_t seconds);
    static Date ParseTimeMilliSecond(int64_t milliseconds) { return ParseTime(milliseconds / 1000); }
    static Date ParseTimeFromNow(int64_t seconds) { return ParseTime(GetTimeStampSeconds() + seconds); }
    static Date Now() { return ParseTimeFromNow(0); }
    static int64_t GetTimeStamp(const Date& date);  // milliseconds
    static double Countdown(const Date& date) { return Countdown(static_cast<double>(GetTimeStamp(date)) / 1000); }
    static double PastTime(const Date& date) { return -Countdown(date); }

    static std::string GetDateString();  // the local date and time now
    // "yyyy-MM-dd HH:mm:ss" of a time in milliseconds, in the zone as it is now.
    static std::string GetTimeStampDateString(double milliseconds, std::string_view pattern);
    // "%dd %hh:%mm:%ss"; the largest unit named carries the whole duration. One letter stands for no leading zero.
    // "%ms" is milliseconds.
    static std::string GetTimeString(std::string text, int seconds);

    static std::string FormatNumber(double number);  // "12,500"
    static std::string FormatMoney(double amount);   // "$1,250.00"
    static std::string FormatSize(float bytes);      // "0.1K", "1.5K", "12.0M"
    static std::string GetLevelDisplay(int levelId) { return std::to_string(levelId % 100); }

    // Removes the characters of a UTF-8 text for which `isUnwanted` is true.
    static std::string RemoveEmoji(std::string_view text, bool (*isUnwanted)(char32_t));
    static std::string Validate(std::string_view text);     // removes control and invisible characters, and emoji
    static std::string ValidateEx(std::string_view text);   // keeps only "0" to U+1F5F: no blanks, no emoji
    static std::string GetMD5Hash(std::string_view input);  // upper case; a character beyond ASCII counts as "?"
    static std::optional<std::string> ConvertJsonString(std::string_view json);  // indented; none if it is malformed

    // The player's id as players see it, and back; 0 when the text is none.
    static std::string PlayerIdToString(uint64_t playerId);
    static uint64_t StringToPlayerId(std::string_view text);

    // What stands behind the "?" of a link. Names differ by more than letter case; values of one name are joined by
    // ",".
    static Platform::OrderedMap<std::string, std::string> ParseQueryString(std::string_view link);

    // An index, drawn in proportion to its weight; 0 when there is nothing to draw.
    static int RandomByWeight(const std::vector<int>& weights);
    static int RandomByWeight(const Platform::OrderedMap<int, int>& idWeights);  // an id; the last if all weigh 0
    static std::vector<int> GetRandomList(int first, int last);                  // all of them, shuffled

    // Answers in a later frame with the advertising id, whether there is one, and else why not.
    static void GetADIDByPlatformAsync(Platform::Callback<const std::string&, bool, const std::string&> callback);
    static void AmendBuildingRotation(Platform::Node& building);  // snaps the angle about y to a quarter turn
};

}
