#include "sdk/storage/SaveComparison.h"

#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace {

uint64_t Player() {
    return StorageManager::GetStorage<StorageCommon>().playerId;
}

}

bool SaveComparison::IsDone() {
    return !StorageManager::Instance().IsInConflict() && Instance().comparedPlayer == Player();
}

void SaveComparison::Finish() {
    comparedPlayer = Player();
    done.Raise();
}

bool SaveComparison::IsDueAgain(double seconds) {
    constexpr double interval = 5;
    return (passed += seconds) >= interval;
}

}
