#pragma once
#include <functional>
#include <string>

#include "framework/Game.h"
#include "platform/input/Input.h"
#include "platform/time/Routine.h"
#include "platform/time/Task.h"
#include "ui/windows/WindowTurn.h"

namespace Game {

// Blocks input for a sequence on the home screen, except while a dialogue or a pop-up needs it, and keeps windows away
// that do not belong to it. Keep it as a local of the sequence's routine, so that it ends with it.
class SequenceLock {
public:
    explicit SequenceLock(std::string reason) : reason(std::move(reason)), lock(nullptr, this->reason) {}
    Routine WaitFor(Task<> task);
    Routine WaitUntil(std::function<bool()> isOver);
    void Release() { lock.Release(); }

private:
    std::string reason;
    InputLock lock;
    WindowTurn turn;
};

}
