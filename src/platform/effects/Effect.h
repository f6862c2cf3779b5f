#pragma once
// What an effect looks like: small pictures that fly, turn, grow and fade, and ribbons behind what moves. Authors write
// effects as effects/*.xml (assets/README.md); a Particles component plays them.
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

// Each particle draws its own value between the two.
struct Range {
    float min = 0, max = 0;
};

// Changes evenly from key to key while a particle lives; none means that nothing changes.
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
    std::vector<SpritePtr> sprites;  // one of them each; with `playsSprites` all of them in turn
    bool playsSprites = false;
    std::vector<Color> tints;  // one of them each
    bool glows = false;        // adds its light to what is below
    bool isRibbon = false;     // a band along the way of the node, `size` wide, that vanishes after `life`

    // How many, when and where.
    Range burst;        // at once when it begins
    float rate = 0;     // a second
    float perUnit = 0;  // for each unit that the node moves
    float delay = 0, duration = 0;
    bool loops = false;
    Vec2 area;           // a rectangle around the node
    float ring = 0;      // a circle around the node
    bool stays = false;  // where it is, when the node moves on

    // Each particle.
    Range life{1, 1};
    Range direction;  // away from the middle unless it is given
    bool hasDirection = false;
    Range speed, size{20, 20}, angle, spin;
    Range flutter;   // turns over so many times a second, like paper
    Vec2 force;      // units a second more in each second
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

// Never none: what is wrong is reported and left out.
EffectPtr ReadEffect(std::string_view xml, const std::function<SpritePtr(const std::string& name)>& findSprite,
                     const std::function<void(int line, const std::string& what)>& complain);

// At start-up: effects come out of bundles from now on. Views do it.
void BeginEffects();
EffectPtr FindEffect(std::string_view name);  // none, with a log line, when there is none

}
