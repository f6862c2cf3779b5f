#include "liveops/groups/GamePlayTimeTracker.h"

#include "platform/core/Clock.h"

namespace Game {

void GamePlayTimeData::StartTracking() {
    if (isSpecialPaused || isTracking) return;
    sessionStartTime = Clock::RealTime();
    isTracking = true;
}

void GamePlayTimeData::StopTracking() {
    if (!isTracking) return;
    totalPlayTimeSeconds += Clock::RealTime() - sessionStartTime;
    isTracking = false;
}

void GamePlayTimeData::PauseTracking(bool isPaused) {
    isSpecialPaused = isPaused;
    isPaused ? StopTracking() : StartTracking();
}

void GamePlayTimeData::ResetTracking() {
    totalPlayTimeSeconds = 0;
    isTracking = false;
    StartTracking();
}

float GamePlayTimeData::GetTotalPlayTime() const {
    return static_cast<float>(totalPlayTimeSeconds + (isTracking ? Clock::RealTime() - sessionStartTime : 0));
}

void GamePlayTimeTracker::StartTracking(std::string_view placeId, bool isReset) {
    GamePlayTimeData& clock = clocks[placeId];
    isReset ? clock.ResetTracking() : clock.StartTracking();
}

void GamePlayTimeTracker::PauseTracking(std::string_view placeId, bool isPaused) {
    if (GamePlayTimeData* clock = clocks.Find(placeId)) clock->PauseTracking(isPaused);
}

void GamePlayTimeTracker::StopTracking(std::string_view placeId) {
    if (GamePlayTimeData* clock = clocks.Find(placeId)) clock->StopTracking();
}

float GamePlayTimeTracker::GetTotalPlayTime(std::string_view placeId) const {
    const GamePlayTimeData* clock = clocks.Find(placeId);
    return clock ? clock->GetTotalPlayTime() : 0;
}

void GamePlayTimeTracker::StartAllTracking() {
    for (auto& [key, clock] : clocks) clock.StartTracking();
}

void GamePlayTimeTracker::StopAllTracking() {
    for (auto& [key, clock] : clocks) clock.StopTracking();
}

}
