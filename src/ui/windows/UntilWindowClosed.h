#pragma once
#include <string_view>

#include "framework/Game.h"
#include "platform/time/Routine.h"

namespace Game {

// Waits in a routine until no window of this path is open, also if it never opened:
//
//   UIManager::Instance().OpenWindow(UINameConst::UIOrderRacingFail);
//   co_await UntilWindowClosed(UINameConst::UIOrderRacingFail);
Wait UntilWindowClosed(std::string_view path);

}
