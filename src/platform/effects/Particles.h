#pragma once
#include "platform/core/Random.h"
#include "platform/draw/Drawable.h"
#include "platform/effects/Effect.h"

namespace Platform {

// Plays an effect at its node on game time, restarting each time the node is shown. It works in the world and in the UI
// and sorts like an image.
class Particles : public Drawable {
public:
    const EffectPtr& GetEffect() const { return effect; }
    void SetEffect(EffectPtr value);
    void Play();           // restarts the effect
    void Stop();           // stops emitting; live particles finish
    bool IsAlive() const;  // true while particles are alive or still to be emitted
    // Switches its node off when it is over or out of sight. Otherwise it would play again whenever the view around it
    // comes back.
    bool playsOnce = false;

    void OnShow() override { Play(); }
    void OnHide() override;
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
    // A past position of the node, for trails.
    struct Knot {
        Vec2 at;
        float age, width;
    };
    struct Running {
        float time = 0, owed = 0;  // owed: the fraction of a particle carried to the next step
        bool hasBurst = false;
        std::vector<Particle> particles;
        std::vector<Knot> knots;
    };

    Affine OwnSpace() const;  // layout units around the node to world
    void Step(const Emitter& emitter, Running& running, float seconds);
    void Emit(const Emitter& emitter, Running& running, int count, Vec2 from, Vec2 to);
    void DrawRibbon(DrawList& list, const Emitter& emitter, const Running& running) const;
    float Draw(Range range) { return range.min == range.max ? range.min : random.Float(range.min, range.max); }

    EffectPtr effect;
    std::vector<Running> running;  // one for each emitter
    Random random{1};              // separate, so that effects never change gameplay rolls
    Vec2 lastPosition;
    bool isFirstStep = true, isStopped = false, showed = false;
};

}
