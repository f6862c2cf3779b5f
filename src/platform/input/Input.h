#pragma once
// Input as it can be asked for, and the locks that hold it back.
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

// While any lock lives, widgets, world and polled presses see no input, and the back key is silent. A press under way
// is released where it last was, without a click, in the next input step. Hold locks as locals or members:
//   InputLock lock(this, "item flies home");
class InputLock {
public:
    InputLock() = default;
    InputLock(const Object* owner, std::string reason);  // ends with its owner too; owner may be none
    void Release();                                      // for all copies of this lock
    bool IsHeld() const;
    static uint64_t Taken();  // how many there have been so far

private:
    struct Entry;
    struct Registry;
    static Registry& All();
    std::shared_ptr<Entry> entry;
    friend class Input;
};

class Input {
public:
    static const std::vector<Touch>& Touches();   // the mouse counts as the first touch while its button is down
    static bool WentDown(Vec2* where = nullptr);  // this frame, whichever widget took it
    static bool IsOverWidget(int pointer = 0);    // also the mouse with no button down
    static bool BackPressed();                    // once a press
    static float Wheel();
    static Node* Selected();               // the widget pressed last; none after a press beside all widgets
    static void Select(Control* control);  // as a press does; none is allowed
    static void SetMultiTouch(bool on);    // off: while one finger is down, others are not seen at all
    static bool MultiTouch();

    static bool IsLocked();
    static std::vector<std::string> LockReasons();
    // The plain on/off switch of the game's code: reads and writes one lock of its own.
    static bool IsOn();
    static void SetOn(bool on);
    static void ReleaseForgottenLocks();  // on entering the main states; logs what it finds

    // Where input comes in, from the window, from tests and from play scripts alike. It takes effect in the next input
    // step; what follows the beginning or the end of a touch waits for the step after, so nobody misses a quick tap.
    // Pointer 0 may move without having begun: that is the mouse. A cancelled touch ends where it last was.
    static void Feed(int pointer, TouchPhase phase, Vec2 screenPosition);
    static void FeedWheel(float amount, Vec2 screenPosition);
    static void FeedBack();
    static void FeedText(const std::string& utf8);
    static void Step();  // the input step of the frame
};

}
