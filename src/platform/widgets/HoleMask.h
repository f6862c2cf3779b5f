#pragma once
#include "platform/draw/Drawable.h"

namespace Platform {

// A sheet over its node's rectangle with one rounded hole in it: everything is dimmed but what the player should look
// at. It catches touches in the hole too; a TouchFilter beside it says where they go through.
class HoleMask : public Drawable {
public:
    HoleMask() { catchesTouches = true; }
    struct Hole {
        Vec2 center, size;  // in the node's own space; no size, no hole
        float corner = 0;   // radius
        bool operator==(const Hole&) const = default;
    };
    const Hole& GetHole() const { return hole; }
    void SetHole(const Hole& value);
    void Draw(DrawList& list) override;

private:
    Hole hole;
};

}
