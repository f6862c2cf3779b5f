#pragma once
// Things that must not happen again too soon, by a key of the feature's choice. They are remembered in the save.
//
//   if (CoolingTimeManager::IsCooling(CoolingTimeManager::CDType::OtherDay, "RateUs")) return false;
//   CoolingTimeManager::UpdateCoolTime(CoolingTimeManager::CDType::OtherDay, "RateUs");
#include <cstdint>
#include <string>
#include <string_view>

#include "common/time/Calendar.h"
#include "sdk/storage/StorageDictionary.h"

namespace Game {

class CoolingTimeManager {
public:
    enum class CDType : int {
        OtherDay,  // until the device's next midnight
        LossTime,  // for `interval` milliseconds
    };
    static void UpdateCoolTime(CDType type, std::string_view key, int64_t time = CommonUtils::GetTimeStamp(),
                               int64_t interval = 0);
    static bool IsCooling(CDType type, std::string_view key);
    static int64_t GetStart(CDType type, std::string_view key);  // 0 if it has none, or if the clock was ahead
    static void RemoveCooling(CDType type, std::string_view key);
    // For keys with a common beginning: drops those of past days, so that the save does not grow, or all of them.
    static void RemovePastDays(std::string_view prefix);
    static void RemoveAllDays(std::string_view prefix);
    static int64_t GetIntervalTime(std::string_view key);  // stays known after RemoveCooling
    // When each of that kind began, by key.
    static StorageDictionary<std::string, int64_t>& GetDictionary(CDType type);
};

}
