#pragma once
// Cuts, joins and recases short texts. Letter case changes only within ASCII.
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Format.h"

namespace Game {

namespace CommonUtils {
std::string FirstCharToUpper(std::string text);
inline std::string NumString(int /*id*/, int num, const std::string& prefix) {
    return prefix + std::to_string(num);
}
inline bool IsIdValid(int64_t id) {
    return id > 0;
}
inline int GetInvalId() {
    return -1;
}
inline bool IsLevelUnlocked(int /*limitLevel*/) {  // This shortcut is switched off.
    return false;
}
}

namespace StringUtils {
std::string UPPER_UNDERLINE_2_UpperCamelCase(std::string_view name);  // "DAILY_TASK" gives "DailyTask"
}

namespace XUtility {
// "1234567.5" gives "1,234,567.5".
std::string SplitNumberStr(std::string_view number, std::string_view splitStr = ",", int intervalCount = 3);

struct NumPart {
    bool isNumber;
    std::string text;
    bool operator==(const NumPart&) const = default;
};
// "x1,250.5y" gives "x", "1250.5" and "y".
std::vector<NumPart> GetNumParts(std::string_view text);

// Writes "{1,2,}", for logs.
template <class List>
std::string ListToString(const List& list) {
    std::string text = "{";
    for (const auto& element : list) text += Format("{0},", element);
    return text + "}";
}
}

}
