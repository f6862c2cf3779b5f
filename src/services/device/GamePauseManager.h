#pragma once
// Pauses the music while the game is in the background, and logs how long it was away and why. A feature that hands
// over to another application registers its reason first.
#include <cstdint>
#include <vector>

#include "framework/Game.h"
#include "framework/SubSystem.h"
#include "platform/core/Callback.h"

namespace Game {

class GamePauseManager : public GlobalSystem<GamePauseManager>, public IOnApplicationPause {
public:
    enum PauseReasonMask : uint8_t {
        BindFacebook = 1,
        LikeUs = 2,
        RateUs = 4,
        Pay = 8,
        Share = 16,
        ShowOfferWall = 32
    };

    void RegisterPauseReason(PauseReasonMask mask) { pauseReason |= mask; }
    void AddCallback(Callback<> callback) { onResume.push_back(std::move(callback)); }  // runs at the next resume
    void OnApplicationPause(bool pause) override;

private:
    uint8_t pauseReason = 0;
    std::vector<Callback<>> onResume;
    double pauseTime = 0;
};

}
