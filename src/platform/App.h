#pragma once
// The frame loop. Each frame runs these steps in order:
//    1. clocks advance; calls posted to the main thread run
//    2. pointer and key input
//    3. OnFixed (50 times a second, at most 5 times a frame)
//    4. OnStart of newly shown components
//    5. OnFrame, in order of creation
//    6. routines that are due
//    7. tweens, then delayed and repeating calls
//    8. OnStart again, then OnLate
//    9. layout, then drawing
//   10. end-of-frame waits; a wait that begins here ends in the next frame
//   11. deferred destruction
#include "platform/core/Callback.h"

namespace Platform {

class DrawList;

class App {
public:
    // One frame of the given length. Tests and play scripts call it directly.
    static void Frame(double realSeconds);
    static const DrawList& LastFrame();  // the result of step 9, rebuilt only when something changed
    static uint64_t PictureNumber();     // changes whenever LastFrame does

    static void Pause(bool paused);  // also writes the preferences
    static void Focus(bool hasFocus);
    static void LowMemory();
    static void RequestQuit();  // the loop ends after this frame
    static bool QuitRequested();
    static bool IsQuitting();  // from the first quit step on: service accessors create nothing any more
    static void Quit();        // all quit steps, the last writes, the preferences, then destruction of the whole tree
    static CallbackList<>& LastWrites();
    static void Begin();  // starts a new run in the same process, as tests do after Quit
};

}
