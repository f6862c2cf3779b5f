#include "ui/windows/WindowTurn.h"

#include "framework/Singleton.h"

namespace Game {

namespace {

struct WindowTurns : Singleton<WindowTurns> {
    std::shared_ptr<const void> all = std::make_shared<char>();
};

}

WindowTurn::WindowTurn() : held(WindowTurns::Instance().all) {}

bool WindowTurn::IsTaken() {
    return WindowTurns::Instance().all.use_count() > 1;
}

}
