#pragma once
// Notes in the save when somebody last played on this device. By these times the player recognises a state of the game,
// and a state that knows all of another one's times has gone on from it.
#include <cstdint>
#include <string>

#include "framework/Manager.h"
#include "platform/data/OrderedMap.h"

namespace Game {

class LastPlay : public Framework::Manager<LastPlay> {
public:
    LastPlay();
    void OnFrame() override;
    void OnPause(bool) override { secondsHere = 0; }

    // By device: what another state must know to take the place of this one. Whoever comes back from another device may
    // tap before the server has told of it. That is nothing to ask about, as long as it has earned them nothing.
    Platform::OrderedMap<std::string, uint64_t> Times() const;

private:
    static constexpr double untilServerAnswers = 10;  // seconds

    const std::string device;  // a second copy of the game on it is another one
    double secondsHere = 0;    // since the start or the last pause
    Platform::OrderedMap<std::string, uint64_t> atArrival;
};

}
