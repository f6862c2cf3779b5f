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
    std::string text;
    for (size_t i = first; i < first + 2; ++i)
        if (units[i].count > 0) text += std::to_string(units[i].count) + Localized(units[i].word);
    return text;
}

}
