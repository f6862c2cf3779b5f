#include "services/device/GamePauseManager.h"

#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "services/audio/AudioManager.h"

namespace Game {

void GamePauseManager::OnApplicationPause(bool pause) {
    Log::Info("OnApplicationPause, pause = {0}", pause);
    if (pause) {
        pauseTime = Clock::RealTime();
        AudioManager::PauseAllMusic();
        return;
    }
    Log::Info("pause time : {0},  pause reason = {1}", Clock::RealTime() - pauseTime, pauseReason);
    for (const Callback<>& callback : std::exchange(onResume, {})) Guarded("a resume callback", callback);
    pauseReason = 0;
    AudioManager::ResumeAllMusic();
}

}
