#pragma once
#include <string>
#include <vector>

#include "decoration/room/view_config/ParticleValues.h"

namespace Game {

class ParticleSystem;

// The settings that are no simple properties. Materials are named only by authors; recording never sets them.
struct PSSpecialVariant {
    Field<bool> use_bursts{"use_bursts"};
    Field<std::vector<PSBurst>> bursts{"bursts"};
    Field<bool> use_shareMaterial{"use_shareMaterial"};
    Field<std::string> shareMaterial{"shareMaterial"};
    Field<bool> use_trailMaterial{"use_trailMaterial"};
    Field<std::string> trailMaterial{"trailMaterial"};

    void Variants(const ParticleSystem& source, const ParticleSystem& changed);
    bool HasChange() const { return use_bursts || use_shareMaterial || use_trailMaterial; }
    void Cover(ParticleSystem& destination) const;
};

// Writes and applies the text that lists a particle system's changed settings by module:
//
//   {"Home.Core.PSShapeVariant": {"radius": {"use": true, "value": 40}}}
class ParticleSystemVariantUtils {
public:
    static std::string Serialize(ParticleSystem& source, ParticleSystem& changed);
    // Ignores unknown modules. Stops and returns false at a module that cannot be read; earlier ones stay applied.
    [[nodiscard]] static bool Deserialize(ParticleSystem& destination, const JsonValue& json);
};

}
