#pragma once

namespace Game {

// Opens and closes the page of debug options. The page is created when it is first opened and keeps its place and its
// search until the run ends.
struct DebugConsole {
    static void ShowTrigger();  // puts the handle that opens it at the top centre of the screen
    static bool IsOpen();
    static void SetOpen(bool isOpen);
};

}
