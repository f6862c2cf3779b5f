#pragma once
// Tells of every window that opens or closes, by its path.
//
//   WindowHooks::Instance().opened.Add({this, &SeenWindows::NoteOpened});
#include <string_view>

#include "framework/Game.h"
#include "framework/Singleton.h"
#include "platform/core/Callback.h"

namespace Game {

struct WindowHooks : Singleton<WindowHooks> {
    CallbackList<std::string_view> opened;  // it is about to show itself
    CallbackList<std::string_view> closed;
};

}
