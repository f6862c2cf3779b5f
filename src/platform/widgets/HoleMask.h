#pragma once
#include "platform/draw/Drawable.h"

namespace Platform {

// Dims its node's rectangle except for one rounded hole. The hole blocks touches too unless a TouchFilter on the same
// node lets them through.
class HoleMask : public Drawable {
public:
    HoleMask() { catchesTouches = true; }
    struct Hole {
        Vec2 center, size;  // in the node's own space; no size, no hole
        float corner = 0;   // radius
        bool operator==(const Hole&) const = default;
    };
    void SetHole(const Hole& value);
    void Draw(DrawList& list) override;

private:
    Hole hole;
};

}
