#include "services/player/CoolingTimeManager.h"

#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"

namespace Game {

namespace {

StorageCoolTime& Saved() {
    return *SavedHome().coolTimeData;
}

}

StorageDictionary<std::string, int64_t>& CoolingTimeManager::GetDictionary(CDType type) {
    return type == CDType::OtherDay ? Saved().otherDay : Saved().lossTime;
}

void CoolingTimeManager::UpdateCoolTime(CDType type, std::string_view key, int64_t time, int64_t interval) {
    GetDictionary(type).Set(key, time);
    if (type == CDType::LossTime) Saved().intervalTime.Set(key, interval);
}

bool CoolingTimeManager::IsCooling(CDType type, std::string_view key) {
    if (!GetDictionary(type).ContainsKey(key)) return false;
    int64_t start = GetDictionary(type).Get(key), now = CommonUtils::GetTimeStamp();
    if (type == CDType::OtherDay) return CommonUtils::IsSameDayWithToday(start);
    if (start > now) GetDictionary(type).Set(key, start = now);  // the clock was ahead and has been put right
    return now - start < GetIntervalTime(key);
}

int64_t CoolingTimeManager::GetStart(CDType type, std::string_view key) {
    const int64_t start = GetDictionary(type).Get(key);
    return start <= CommonUtils::GetTimeStamp() ? start : 0;
}

void CoolingTimeManager::RemoveCooling(CDType type, std::string_view key) {
    if (GetDictionary(type).ContainsKey(key)) GetDictionary(type).Remove(key);
}

void CoolingTimeManager::RemovePastDays(std::string_view prefix) {
    auto& starts = GetDictionary(CDType::OtherDay);
    for (const auto& [key, start] : starts.Copy())
        if (key.starts_with(prefix) && !CommonUtils::IsSameDayWithToday(start)) starts.Remove(key);
}

void CoolingTimeManager::RemoveAllDays(std::string_view prefix) {
    auto& starts = GetDictionary(CDType::OtherDay);
    for (const auto& [key, start] : starts.Copy())
        if (key.starts_with(prefix)) starts.Remove(key);
}

int64_t CoolingTimeManager::GetIntervalTime(std::string_view key) {
    return Saved().intervalTime.Get(key);
}

}
