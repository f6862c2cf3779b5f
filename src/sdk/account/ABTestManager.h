#pragma once
#include <string>

#include "framework/Manager.h"
#include "framework/Presence.h"
#include "platform/time/Timers.h"

namespace Sdk {

// In which group of each A/B test the server put the player. Asked after every login, and again after a lost answer
// until the player enters the game; the group goes into the save, the test's settings stay on this device.
class ABTestManager : public Framework::Manager<ABTestManager> {
public:
    void Init();
    bool IsWaitingForAnswer() const { return *isWaiting; }
    bool HasAnswer() const { return *hasAnswer; }  // in this run
    std::string GetConfig(
        const std::string& key) const;  // the settings of the player's group, often JSON; empty when unknown

    static void Forget();  // the settings were another player's

private:
    Framework::OfPlayer<bool> isWaiting, hasAnswer;
    Platform::TimerHandle nextTry;
};

}

extern template class Framework::Manager<Sdk::ABTestManager>;
