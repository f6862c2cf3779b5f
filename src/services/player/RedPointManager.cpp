#include "services/player/RedPointManager.h"

#include <algorithm>
#include <string>

#include "framework/Game.h"
#include "sdk/storage/records/Home.h"
#include "sdk/storage/records/Progress.h"

namespace Game {

namespace {

// None when the panel never had a dot.
const StorageRedPoint* Find(RedPointType type) {
    return SavedHome().redPoint.Get(static_cast<int>(type)).get();
}

StorageRedPoint& FindOrMake(RedPointType type) {
    return *SavedHome().redPoint.GetOrAdd(static_cast<int>(type));
}

std::string ChildKey(RedPointSubType subType, int id) {
    static constexpr const char* names[] = {"Theme_Bg", "Theme_Face", "Theme_Back", "Theme_Anim"};
    const int number = static_cast<int>(subType);
    const bool isNamed = number >= 0 && number < std::ssize(names);
    return (isNamed ? names[number] : std::to_string(number)) + std::to_string(id);
}

}

void RedPointManager::UpdateRedPoint(RedPointType type, RedPointSubType subType, bool isRed) {
    FindOrMake(type).redPointData.Set(static_cast<int>(subType), isRed);
}

bool RedPointManager::IsRedPoint(RedPointType type) {
    const StorageRedPoint* dots = Find(type);
    return dots &&
           std::any_of(dots->redPointData.begin(), dots->redPointData.end(), [](const auto& dot) { return dot.value; });
}

bool RedPointManager::IsRedPoint(RedPointType type, RedPointSubType subType) {
    const StorageRedPoint* dots = Find(type);
    return dots && dots->redPointData.Get(static_cast<int>(subType));
}

void RedPointManager::UpdateChildRedPoint(RedPointType type, RedPointSubType subType, bool isRed, int id) {
    auto& dots = FindOrMake(type).redPointChildData;
    if (id >= 1) return dots.Set(ChildKey(subType, id), isRed);
    for (const auto& [key, wasRed] : dots.Copy()) dots.Set(key, isRed);
}

bool RedPointManager::IsRedPoint(RedPointType type, RedPointSubType subType, int id) {
    const StorageRedPoint* dots = Find(type);
    return dots && dots->redPointChildData.Get(ChildKey(subType, id));
}

}
