/*
 * Records how one particle system differs from another and replays that record on a third.
 * Serialize compares the two systems module by module, with the table in ModuleVariants saying
 * which members exist and of what kind, and writes just the modules that differ. Deserialize finds
 * each module by its key, reads its members into a copy of the table entry and puts them on the
 * destination through ParticleSystem::Module. Bursts and materials do not fit the table, so
 * PSSpecialVariant carries them under a key of its own.
 */
#include "decoration/room/view_config/ParticleSystemVariantUtils.h"

#include <algorithm>

#include "decoration/room/view_config/ParticleSystem.h"
#include "platform/assets/Assets.h"
#include "platform/core/Format.h"
#include "platform/core/Log.h"
#include "sdk/asset/PathManager.h"

namespace Game {

namespace {

constexpr std::string_view SpecialKey = "Home.Core.PSSpecialVariant";

// A table entry. Its members serve as a blank form: users copy them and fill in the copy.
struct ModuleVariant {
    std::string_view module;
    Variant members;

    // Both directions depend on this key: Serialize writes a module under it and Deserialize
    // searches the table by it. "Main" gives "Home.Core.PSMainVariant", so renaming a module makes
    // existing texts pass it by.
    std::string Key() const { return Format("Home.Core.PS{0}Variant", module); }
};

// The modules and their members, in the order of writing.
const std::vector<ModuleVariant>& ModuleVariants() {
    using enum VariantKind;
    // clang-format off
    static const std::vector<ModuleVariant> all = {
        {"Common",
         {{"useAutoRandomSeed", Bool}, {"randomSeed", UInt}}},
        {"Main",
         {{"duration", Float}, {"loop", Bool}, {"prewarm", Bool}, {"startDelay", Curve}, {"startLifetime", Curve},
          {"startSpeed", Curve}, {"startSize3D", Bool}, {"startSize", Curve}, {"startSizeX", Curve},
          {"startSizeY", Curve}, {"startSizeZ", Curve}, {"startRotation3D", Bool}, {"startRotation", Curve},
          {"startRotationX", Curve}, {"startRotationY", Curve}, {"startRotationZ", Curve}, {"flipRotation", Float},
          {"startColor", Gradient}, {"gravityModifier", Curve}, {"simulationSpace", Enum}, {"simulationSpeed", Float},
          {"useUnscaledTime", Bool}, {"scalingMode", Enum}, {"playOnAwake", Bool}, {"emitterVelocityMode", Enum},
          {"maxParticles", Int}, {"stopAction", Enum}, {"cullingMode", Enum}, {"ringBufferMode", Enum},
          {"ringBufferLoopRange", Vector2}}},
        {"Emission",
         {{"enabled", Bool}, {"rateOverTime", Curve}, {"rateOverDistance", Curve}}},
        {"Shape",
         {{"enabled", Bool}, {"shapeType", Enum}, {"angle", Float}, {"radius", Float}, {"donutRadius", Float},
          {"radiusThickness", Float}, {"arc", Float}, {"arcMode", Enum}, {"arcSpread", Float}, {"arcSpeed", Curve},
          {"length", Float}, {"position", Vector3}, {"rotation", Vector3}, {"scale", Vector3},
          {"alignToDirection", Bool}, {"randomDirectionAmount", Float}, {"sphericalDirectionAmount", Float},
          {"randomPositionAmount", Float}}},
        {"VelocityOverLifetime",
         {{"enabled", Bool}, {"x", Curve}, {"y", Curve}, {"z", Curve}, {"space", Enum}, {"orbitalX", Curve},
          {"orbitalY", Curve}, {"orbitalZ", Curve}, {"orbitalOffsetX", Curve}, {"orbitalOffsetY", Curve},
          {"orbitalOffsetZ", Curve}, {"radial", Curve}, {"speedModifier", Curve}}},
        {"LimitVelocityOverLifetime",
         {{"enabled", Bool}, {"separateAxes", Bool}, {"limit", Curve}, {"limitX", Curve}, {"limitY", Curve},
          {"limitZ", Curve}, {"space", Enum}, {"dampen", Float}, {"drag", Curve}, {"multiplyDragByParticleSize", Bool},
          {"multiplyDragByParticleVelocity", Bool}}},
        {"ForceOverLifetime",
         {{"enabled", Bool}, {"x", Curve}, {"y", Curve}, {"z", Curve}, {"space", Enum}, {"randomized", Bool}}},
        {"ColorOverLifetime",
         {{"enabled", Bool}, {"color", Gradient}}},
        {"SizeOverLifetime",
         {{"enabled", Bool}, {"separateAxes", Bool}, {"size", Curve}, {"x", Curve}, {"y", Curve}, {"z", Curve}}},
        {"SizeBySpeed",
         {{"enabled", Bool}, {"separateAxes", Bool}, {"size", Curve}, {"x", Curve}, {"y", Curve}, {"z", Curve},
          {"range", Vector2}}},
        {"RotationOverLifetime",
         {{"enabled", Bool}, {"separateAxes", Bool}, {"x", Curve}, {"y", Curve}, {"z", Curve}}},
        {"TextureSheetAnimation",
         {{"enabled", Bool}, {"mode", Enum}, {"numTilesX", Int}, {"numTilesY", Int}, {"animation", Enum},
          {"rowMode", Enum}, {"timeMode", Enum}, {"speedRange", Vector2}, {"frameOverTime", Curve}, {"fps", Float},
          {"startFrame", Curve}, {"cycleCount", Int}, {"uvChannelMask", Enum}}},
        {"Renderer",
         {{"renderMode", Enum}, {"cameraVelocityScale", Float}, {"velocityScale", Float}, {"lengthScale", Float},
          {"normalDirection", Float}, {"sortMode", Enum}, {"sortingFudge", Float}, {"minParticleSize", Float},
          {"maxParticleSize", Float}, {"alignment", Enum}, {"flip", Vector3}, {"allowRoll", Bool}, {"pivot", Vector3},
          {"renderingLayerMask", UInt}, {"shadowCastingMode", Enum}, {"receiveShadows", Bool}, {"shadowBias", Float},
          {"motionVectorGenerationMode", Enum}, {"sortingLayerID", Int}, {"sortingOrder", Int},
          {"lightProbeUsage", Enum}, {"reflectionProbeUsage", Enum}}},
    };
    // clang-format on
    return all;
}

Asset LoadMaterial(const std::string& name) {
    // An empty name yields an empty asset, so a variant can also take a material away.
    if (name.empty()) return {};
    return Assets::Load(PathManager::ROOM_COMMON_MATERIAL_PATH + ("/" + name), AssetKind::Material);
}

}

// Bursts are recorded as a whole list: if one field of one burst differs, all of the changed
// system's bursts are kept.
void PSSpecialVariant::Variants(const ParticleSystem& source, const ParticleSystem& changed) {
    // Comparing the JSON texts covers the nested count curves too. The flag is separate from the
    // list because an empty list is a valid change, namely that all bursts were removed.
    use_bursts = WriteJson(source.Bursts()) != WriteJson(changed.Bursts());
    bursts.clear();
    if (use_bursts) bursts = changed.Bursts();
}

void PSSpecialVariant::Cover(ParticleSystem& destination) const {
    // This rebuilds the destination's effect, while the materials below are merely stored on the
    // component.
    if (use_bursts) destination.SetBursts(bursts);
    if (use_shareMaterial || use_trailMaterial) Log::Warning("particles draw their own sprites, without a material");
    if (use_shareMaterial) destination.sharedMaterial = LoadMaterial(shareMaterial);
    if (use_trailMaterial) destination.trailMaterial = LoadMaterial(trailMaterial);
}

// Returns the JSON text of what `changed` has different from `source`; two equal systems give an
// empty object.
std::string ParticleSystemVariantUtils::Serialize(ParticleSystem& source, ParticleSystem& changed) {
    JsonValue json(JsonValue::Kind::Object);
    PSSpecialVariant special;
    special.Variants(source, changed);
    // The special part is stored as JSON text inside the JSON, unlike the modules, which are
    // nested objects. Deserialize accepts both forms for it through JsonTextOf.
    if (special.HasChange()) json.Set(SpecialKey, WriteJson(special));

    // Copied on purpose: the table is shared and static, and flags set in it would leak into later
    // calls.
    for (ModuleVariant variant : ModuleVariants()) {
        Variant& members = variant.members;
        ParticleSystem::Module before(source, variant.module), after(changed, variant.module);
        // Marks the members whose values differ and stores the values of `changed` in them.
        VariantUtils::Variants(members, before, after);
        if (variant.module == "Common") {
            // Found by position, so useAutoRandomSeed and randomSeed must stay the first two
            // members of "Common" in the table.
            VariantMember &useAutoRandomSeed = members[0], &randomSeed = members[1];
            // A seed has no meaning while seeds are chosen automatically, so a difference in it is
            // not recorded.
            if (after.Get(useAutoRandomSeed).As<bool>()) randomSeed.use = false;
        }
        // Has to follow the seed rule above: if the seed was the sole difference, the whole
        // "Common" module is left out.
        if (!VariantUtils::HasChange(members)) continue;
        JsonValue object;
        VariantUtils::Serialize(object, members);
        json.Set(variant.Key(), std::move(object));
    }
    return WriteJson(json);
}

// Applies the modules in the order in which the JSON yields them. The result tells whether the
// text could be read; a member that the destination refuses is logged by Cover and does not change
// it.
bool ParticleSystemVariantUtils::Deserialize(ParticleSystem& destination, const JsonValue& json) {
    for (const auto& [key, value] : json) {
        if (key == SpecialKey) {
            PSSpecialVariant special;
            // Accepts the text that Serialize embeds as well as a plain object.
            if (!ReadJson(JsonTextOf(value), special, {.source = SpecialKey})) return false;
            special.Cover(destination);
            continue;
        }
        // Builds each entry's key and compares it with the one from the JSON.
        auto known = std::ranges::find(ModuleVariants(), key, &ModuleVariant::Key);
        if (known == ModuleVariants().end()) continue;
        // Again a copy, so that values read for this destination do not stay in the shared table.
        Variant members = known->members;
        // The whole module is read before any of it is applied, so one that fails here leaves no
        // partial change.
        if (!value.IsObject() || !VariantUtils::Deserialize(members, value)) return false;
        ParticleSystem::Module target(destination, known->module);
        // Sets the members in table order, whatever their order in the text. Each one that is
        // accepted rebuilds the effect.
        VariantUtils::Cover(members, target);
    }
    return true;
}

}
