#include "sdk/storage/SaveComparison.h"

#include <algorithm>

#include "sdk/storage/StorageManager.h"
#include "sdk/storage/records/Common.h"

namespace Sdk {

namespace {

uint64_t Player() {
    return SavedCommon().playerId;
}

}

bool SaveComparison::IsDone() {
    return !StorageManager::Instance().IsInConflict() && Instance().comparedPlayer == Player() &&
           !Instance().IsDoubted();
}

void SaveComparison::Doubt(uint64_t player) {
    doubtedPlayer = player;
    interval = firstInterval;
}

void SaveComparison::Trust() {
    doubtedPlayer.reset();
    if (IsDone()) done.Raise();
}

bool SaveComparison::IsDoubted() const {
    return doubtedPlayer && Player() == *doubtedPlayer;
}

void SaveComparison::Finish() {
    comparedPlayer = Player();
    interval = firstInterval;
    Trust();
}

bool SaveComparison::IsDueAgain(double seconds) {
    if ((passed += seconds) < interval) return false;
    passed = 0;
    interval = std::min(2 * interval, longestInterval);
    return true;
}

}
