#pragma once
// The definition of a particle effect with its emitters and trails. Effects are written in effects/*.xml (see
// assets/README.md) and played by a Particles component.
//
//   <effect>
//     <particles sprite="star" burst="6" life="0.4" speed="160 220" size="24" grows="0.5 1 0"/>
//   </effect>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

// Each particle picks a random value in this range.
struct Range {
    float min = 0, max = 0;
};

// Interpolates linearly between evenly spaced keys over a particle's life. With no keys the value is constant.
struct Curve {
    std::vector<float> keys;
    float At(float share) const;
};
struct Gradient {
    std::vector<Color> keys;
    Color At(float share) const;
};

// One kind of particle. Lengths in layout units, times in seconds, angles in degrees.
struct Emitter {
    std::vector<SpritePtr> sprites;  // each particle picks one, or with `playsSprites` cycles through all
    bool playsSprites = false;
    std::vector<Color> tints;  // each particle picks one
    bool glows = false;        // additive blending
    bool isRibbon = false;     // a trail behind the node, `size` wide, that fades after `life`

    // How many, when and where.
    Range burst;        // emitted at the start
    float rate = 0;     // particles per second
    float perUnit = 0;  // for each unit that the node moves
    float delay = 0, duration = 0;
    bool loops = false;
    Vec2 area;           // a rectangle around the node
    float ring = 0;      // a circle around the node
    bool stays = false;  // particles stay in world space when the node moves

    // Each particle.
    Range life{1, 1};
    Range direction;  // away from the middle unless it is given
    bool hasDirection = false;
    Range speed, size{20, 20}, angle, spin;
    Range flutter;   // flips per second, like falling paper
    Vec2 force;      // acceleration in units per second squared
    float drag = 0;  // share of the speed that is lost in a second, roughly
    bool facesMotion = false;
    Curve grows;
    Gradient colors;
};

struct Effect {
    std::vector<Emitter> emitters;  // the first one lies at the back
};
using EffectPtr = std::shared_ptr<const Effect>;

template <>
inline constexpr AssetKind KindOf<const Effect> = AssetKind::Effect;

// Never returns null: errors are reported and the faulty element is skipped.
EffectPtr ReadEffect(std::string_view xml, const std::function<SpritePtr(const std::string& name)>& findSprite,
                     const std::function<void(int line, const std::string& what)>& complain);

// Registers the loader for effects. Views::Begin calls it.
void BeginEffects();
EffectPtr FindEffect(std::string_view name);  // logs and returns null if it is missing

}
