#pragma once
#include "platform/core/Random.h"
#include "platform/draw/Drawable.h"
#include "platform/effects/Effect.h"

namespace Platform {

// Plays an effect at its node, from the beginning each time the node is shown. In the world and in the interface alike:
// it is drawn where an image at its node would be. Runs on game time.
class Particles : public Drawable {
public:
    const EffectPtr& GetEffect() const { return effect; }
    void SetEffect(EffectPtr value);
    void Play();           // anew
    void Stop();           // nothing new comes; what is there ends by itself
    bool IsAlive() const;  // something is there or still to come

    void OnShow() override { Play(); }
    void OnLate() override;  // after everything has moved
    void Draw(DrawList& list) override;

private:
    struct Particle {
        Vec2 at, velocity;
        float age, life, size, scale;
        float angle, spin, flutter, phase;
        Color tint;
        uint16_t sprite;
    };
    // Where the ribbon's node was.
    struct Knot {
        Vec2 at;
        float age, width;
    };
    struct Running {
        float time = 0, owed = 0;  // owed: shares of particles that are due
        bool hasBurst = false;
        std::vector<Particle> particles;
        std::vector<Knot> knots;
    };

    Affine OwnSpace() const;  // layout units around the node to world
    void Step(const Emitter& emitter, Running& running, float seconds);
    void Emit(const Emitter& emitter, Running& running, int count, Vec2 from, Vec2 to);
    void DrawRibbon(DrawList& list, const Emitter& emitter, const Running& running) const;
    float Draw(Range range) { return range.min == range.max ? range.min : dice.Float(range.min, range.max); }

    EffectPtr effect;
    std::vector<Running> running;  // one for each emitter
    Random dice{1};                // its own: looks must not change what the game draws
    Vec2 lastPosition;
    bool isFirstStep = true, isStopped = false, showed = false;
};

}
