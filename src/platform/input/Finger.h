#pragma once
#include "platform/input/Pointer.h"

namespace Platform {

// Tracks one finger or the mouse through hover, press, drag and release, and sends the events to the nodes under it.
// Input owns the fingers and updates them in the input step.
class Finger {
public:
    explicit Finger(int pointer) { event.pointer = pointer; }

    int Pointer() const { return event.pointer; }
    Vec2 Position() const { return event.position; }
    bool IsPressing() const { return pressing; }
    // Returns true if an input lock was taken since this press began.
    bool IsInterrupted() const;
    // Returns true if a press there goes on with a double tap or with quick taps, and the window that the first of them
    // has met is gone or covered. Nobody can mean what has just appeared. Ask for each press, also for one that a lock
    // holds up.
    bool ComesTooLate(Vec2 at);

    void PassBy(Vec2 to) { event.position = to; }  // moves without sending events
    void Press(Vec2 at);
    void Move(Vec2 to);
    void Release();
    void Cancel();  // releases at the last position without a click

    // An ignored finger is on the screen but sends no events until it is lifted.
    bool isDown = false, isIgnored = false;
    // Set when it began or ended in this step; its later events wait for the next step.
    bool hasSettled = false;

private:
    void LookBelow(Vec2 at);
    void HoverOver(Node* node);
    void LetGo(Node* clicked);

    PointerEvent event;
    Ref<Node> upTarget, clickTarget, dragTarget, hovered;
    LifeRef pressedWindow;    // stays known after the release
    double releaseTime = -1;  // of the last press that counted
    double latestTap = -1;    // also of those that did not
    uint64_t locksAtPress = 0;
    bool pressing = false;
};

}
