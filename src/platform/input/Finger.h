#pragma once
#include "platform/input/Pointer.h"

namespace Platform {

// One finger's (or the mouse's) way over the screen: it hovers, presses, drags and lets go, and tells the nodes below.
// Input owns the fingers and moves them in the input step.
class Finger {
public:
    explicit Finger(int pointer) { event.pointer = pointer; }

    int Pointer() const { return event.pointer; }
    Vec2 Position() const { return event.position; }
    bool IsPressing() const { return pressing; }
    // A lock was taken since this press began.
    bool IsInterrupted() const;

    void PassBy(Vec2 to) { event.position = to; }  // moves without telling anybody
    void Press(Vec2 at);
    void Move(Vec2 to);
    void Release();
    void BreakOff();  // released where it last was, without a click

    // The finger is on the screen, but nobody is to see it until it is lifted.
    bool isDown = false, isIgnored = false;
    // It began or ended in this step: what follows waits for the next one.
    bool hasSettled = false;

private:
    void LookBelow(Vec2 at);
    void HoverOver(Node* node);
    void LetGo(Node* clicked);

    PointerEvent event;
    Ref<Node> upTaker, clickTaker, dragTaker, hovered;
    uint64_t locksAtPress = 0;
    bool pressing = false;
};

}
