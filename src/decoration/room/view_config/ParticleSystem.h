#pragma once
#include <map>
#include <string>
#include <vector>

#include "decoration/room/view_config/ParticleValues.h"
#include "decoration/room/view_config/VariantUtils.h"
#include "platform/effects/Effect.h"
#include "platform/scene/Component.h"

namespace Game {

// Tunes the Particles of its node by named settings, without changing the effect that all instances share. It works on
// the effect's first emitter. Settings that an emitter has nothing like, such as shadows, are kept and do nothing,
// which the log tells their author.
class ParticleSystem : public Component {
public:
    static ParticleSystem* Of(Node* node);  // attaches it if necessary; null if the node plays no particles

    // One group of settings, such as "Main" or "Shape".
    class Module final : public VariantTarget {
    public:
        Module(ParticleSystem& system, std::string_view name) : system(system), prefix(std::string(name) + ".") {}
        JsonValue Get(const VariantMember& member) const override;
        bool Set(const VariantMember& member) override;

    private:
        ParticleSystem& system;
        std::string prefix;
    };

    const std::vector<PSBurst>& Bursts() const { return bursts; }
    void SetBursts(std::vector<PSBurst> value);
    Asset sharedMaterial, trailMaterial;

private:
    void Rebuild();

    EffectPtr original;
    std::map<std::string, JsonValue, std::less<>> settings;  // those that were set, by "Module.name"
    std::vector<PSBurst> bursts;
};

}
