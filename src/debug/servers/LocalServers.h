#pragma once
#include <cstdint>
#include <memory>

#include "framework/Game.h"
#include "framework/SubSystem.h"

namespace Local {
class Services;
}

namespace Game {

// Runs the game server and the resource server inside a development build, unless its settings name other servers.
// They keep their data in the data folder, follow the game's clock and stop when the run ends.
class LocalServers : public GlobalSystem<LocalServers>, public IInitable {
public:
    LocalServers();
    ~LocalServers() override;

    // Returns the running servers, for `server` switches and tests. Throws ScriptFailure if there are none.
    static Local::Services& Get();
    static bool IsRunning() { return Instance().services != nullptr; }

    // Call this before the game starts to play without servers and without a network.
    void Disable() { isDisabled = true; }
    // Call this before the game starts to let the calendar of events run. Scripts and tests choose their events.
    void RunCalendar() { runsCalendar = true; }
    // Lets the server's clock run ahead of the device's.
    void SetClockAhead(int64_t ms);

    void Init() override;

private:
    std::unique_ptr<Local::Services> services;
    int64_t clockAheadMs = 0;
    bool isDisabled = false, runsCalendar = false;
};

}
