#pragma once
// Runs the program: one frame after another, in this order.
//   1 clocks advance; main-thread queue; answers of workers     7 tweens, then delayed and repeating calls
//   2 pointer and key input                                     8 start steps again; late steps
//   3 fixed steps (50 a second, at most 5 a frame)              9 layout, then drawing
//   4 start steps of components shown since                    10 end-of-frame waits; one that begins here ends next
//   frame 5 frame steps, in order of creation                        11 deferred destruction 6 routines that are due
#include "platform/core/Callback.h"

namespace Platform {

class DrawList;

class App {
public:
    // One frame of the given length. Tests and play scripts call it directly.
    static void Frame(double realSeconds);
    static const DrawList& LastFrame();  // what step 9 produced; unchanged pictures are not built anew
    static uint64_t PictureNumber();     // another one when LastFrame shows something new

    static void Pause(bool paused);  // and the preferences are written
    static void Focus(bool hasFocus);
    static void LowMemory();
    static void RequestQuit();  // the loop ends after this frame
    static bool QuitRequested();
    static bool IsQuitting();  // from the first quit step on: service accessors create nothing any more
    static void Quit();        // all quit steps, the last writes, the preferences, then destruction of the whole tree
    static CallbackList<>& LastWrites();
    static void Begin();  // a new run in the same process; tests go on after Quit with it
};

}
