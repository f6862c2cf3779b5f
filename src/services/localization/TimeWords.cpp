#include "services/localization/TimeWords.h"

#include "services/localization/LocalizationManager.h"

namespace Game {

std::string TimeUtils::GetTimeString(int seconds) {
    const struct {
        int count;
        const char* word;
    } units[] = {{seconds / 86400, "UI_common_time_d"},
                 {seconds / 3600 % 24, "UI_common_time_h"},
                 {seconds / 60 % 60, "UI_common_time_m"},
                 {seconds % 60, "UI_common_time_s"}};
    size_t first = 0;
    while (first < 2 && units[first].count == 0) ++first;
    return FormatString(units[first].count, units[first + 1].count, Localized(units[first].word),
                        Localized(units[first + 1].word));
}

std::string TimeUtils::FormatString(int num1, int num2, const std::string& unit1, const std::string& unit2) {
    return (num1 > 0 ? std::to_string(num1) + unit1 : "") + (num2 > 0 ? std::to_string(num2) + unit2 : "");
}

}
