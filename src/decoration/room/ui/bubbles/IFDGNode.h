#pragma once
#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Game {

// What takes part in the layout of a room's bubbles.
class IFDGNode {
public:
    virtual int Id() const = 0;            // of the room node
    virtual float Size() const = 0;        // its diameter
    virtual bool IsPin() const = 0;        // A pinned node pushes the others, but never moves.
    virtual Vec2 GetPosition() const = 0;  // relative to its parent

protected:
    ~IFDGNode() = default;
};

}
