#pragma once
// Polled input, and the locks that block all input.
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/core/Math.h"
#include "platform/core/Object.h"

namespace Platform {

class Control;
class Node;

enum class TouchPhase : uint8_t { Began, Moved, Still, Ended, Cancelled };
struct Touch {
    int pointer;
    TouchPhase phase;
    Vec2 position, delta;  // screen pixels from the lower left corner
};

// Blocks all input, including the back key, while it is held. A press in progress is released without a click in the
// next input step. Hold a lock as a local or a member:
//   InputLock lock(this, "item flies home");
class InputLock {
public:
    InputLock() = default;
    InputLock(const Object* owner, std::string reason);  // also ends with its owner, which may be null
    void Release();                                      // for all copies of this lock
    bool IsHeld() const;
    static uint64_t Taken();  // the number of locks taken so far

private:
    struct Entry;
    struct Registry;
    static Registry& All();
    std::shared_ptr<Entry> entry;
    friend class Input;
};

class Input {
public:
    static constexpr double DoubleTap = 0.3;  // seconds from its first half to the second

    static const std::vector<Touch>& Touches();   // the mouse counts as the first touch while its button is down
    static bool IsTouched();                      // also by a finger that Touches leaves out, as it is ignored
    static bool WentDown(Vec2* where = nullptr);  // this frame, whichever widget took it
    static bool IsOverWidget(int pointer = 0);    // also the mouse with no button down, and beside the screen
    static bool BackPressed();                    // true for one frame per press
    static Vec2 Wheel();                          // notches to the right and up
    static Node* Selected();                      // the last pressed widget; null after a press on empty space
    static void Select(Control* control);         // like a press; accepts null
    static void SetMultiTouch(bool on);           // when off, further fingers are ignored while one is down

    static bool IsLocked();
    static std::vector<std::string> LockReasons();
    // A simple on/off switch backed by one internal lock. New code should hold an InputLock.
    static bool IsOn();
    static void SetOn(bool on);
    static void ReleaseForgottenLocks();  // on entering the main states; logs what it finds

    // Input from the window, tests and play scripts enters here and takes effect in the next input step. Events that
    // follow the start or end of a touch are delayed one more step, so quick taps are never missed. Pointer 0 is also
    // the mouse and may move without a press. A cancelled touch ends at its last position.
    static void Feed(int pointer, TouchPhase phase, Vec2 screenPosition);
    static void FeedWheel(Vec2 notches, Vec2 screenPosition);
    static void FeedBack();
    static void FeedText(const std::string& utf8);
    static void Step();   // the input step of the frame
    static void Begin();  // a new run, in which no finger has met the screen yet
};

}
