/*
 * Turns named settings into a private copy of a shared particle effect. A module's Set converts a
 * value, stores it under its "Module.name" key and has Rebuild derive the whole effect anew from
 * the untouched original, so the result depends on the stored settings and not on the order in
 * which they came. Get answers from the same store and falls back to the original's first emitter.
 * The Assign and ValueOf overloads translate between JSON values and emitter fields, and
 * ForEachSetting pairs each field with its key for both directions. Of must run first, since it
 * captures the original that the rest relies on.
 */
#include "decoration/room/view_config/ParticleSystem.h"

#include <algorithm>

#include "platform/core/Log.h"
#include "platform/effects/Particles.h"
#include "platform/scene/Node.h"

namespace Game {

namespace {

// --- Between the values of variants and those of an emitter

std::vector<float> KeysOf(const ParticleCurve& curve) {
    if (curve.mode == ParticleCurve::Constant) return {curve.constantMax};
    if (curve.mode == ParticleCurve::TwoConstants) return {curve.constantMin, curve.constantMax};
    // Both curve modes are read from curveMax alone. Keys 0.5 and 1 with a multiplier of 40 become
    // 20 and 40.
    std::vector<float> keys = curve.curveMax;
    for (float& key : keys) key *= curve.curveMultiplier;
    return keys;
}

// Reduces a value to its extremes: a curve with keys 3, 8 and 5 gives the range 3 to 8, and one
// without keys gives a default range.
Range RangeOf(const ParticleCurve& curve) {
    std::vector<float> keys = KeysOf(curve);
    return keys.empty() ? Range{} : Range{std::ranges::min(keys), std::ranges::max(keys)};
}

ParticleCurve CurveOf(Range range) {
    ParticleCurve curve;
    curve.constantMax = range.max;
    // Equal ends need just constantMax, which the default mode reads; 2 to 5 becomes TwoConstants
    // instead.
    if (range.min == range.max) return curve;
    curve.mode = ParticleCurve::TwoConstants;
    curve.constantMin = range.min;
    return curve;
}

JsonValue GradientOf(const std::vector<Color>& colors, ParticleGradient::Mode mode) {
    ParticleGradient gradient;
    gradient.mode = mode;
    for (Color color : colors) {
        ParticleColor& key = gradient.gradientMax.emplace_back();
        key.r = color.r, key.g = color.g, key.b = color.b, key.a = color.a;
    }
    return ToJsonValue(gradient);
}

void Assign(bool& to, const JsonValue& value) {
    to = value.As<bool>();
}

void Assign(Range& to, const JsonValue& value) {
    to = RangeOf(FromJsonValue<ParticleCurve>(value));
}

void Assign(float& to, const JsonValue& value) {
    // A float field can stand behind a Curve member as well as a plain Float one. A curve arrives
    // as an object and is cut down to its highest value, so a range of 2 to 5 gives 5.
    to = value.IsObject() ? RangeOf(FromJsonValue<ParticleCurve>(value)).max : value.As<float>();
}

void Assign(Vec2& to, const JsonValue& value) {
    to = FromJsonValue<VectorCfg>(value).ToVec3().XY();
}

void Assign(Curve& to, const JsonValue& value) {
    to.keys = KeysOf(FromJsonValue<ParticleCurve>(value));
}

void Assign(std::vector<Color>& to, const JsonValue& value) {
    auto gradient = FromJsonValue<ParticleGradient>(value);
    std::vector<ParticleColor> keys = gradient.gradientMax;
    // Modes other than the two handled here take their colours from gradientMax, which is also
    // where GradientOf puts them.
    if (gradient.mode == ParticleGradient::OneColor) keys = {gradient.colorMax};
    if (gradient.mode == ParticleGradient::TwoColors) keys = {gradient.colorMin, gradient.colorMax};
    to.clear();
    for (const ParticleColor& key : keys) to.push_back({key.r, key.g, key.b, key.a});
}

JsonValue ValueOf(bool value, VariantKind) {
    return value;
}

JsonValue ValueOf(Range value, VariantKind) {
    return ToJsonValue(CurveOf(value));
}

JsonValue ValueOf(float value, VariantKind kind) {
    // The shape has to follow the member's kind, because Get's result is compared with values that
    // Convert has stored as curve objects or plain numbers.
    return kind == VariantKind::Curve ? ValueOf(Range{value, value}, kind) : ToJsonValue(value);
}

JsonValue ValueOf(Vec2 value, VariantKind) {
    VectorCfg vector;
    vector.Set(value);
    return ToJsonValue(vector);
}

JsonValue ValueOf(const Curve& value, VariantKind) {
    ParticleCurve curve;
    curve.mode = ParticleCurve::OneCurve;
    // The keys already include any earlier multiplier, so 1 keeps KeysOf from scaling them twice.
    curve.curveMultiplier = 1;
    curve.curveMax = value.keys;
    return ToJsonValue(curve);
}

JsonValue ValueOf(const std::vector<Color>& value, VariantKind) {
    return GradientOf(value, ParticleGradient::RandomColor);
}

// --- The settings that an emitter has

template <class Visit>
void ForEachSetting(Emitter& emitter, Visit visit) {
    visit("Main.duration", emitter.duration);
    visit("Main.loop", emitter.loops);
    visit("Main.startDelay", emitter.delay);
    visit("Main.startLifetime", emitter.life);
    visit("Main.startSpeed", emitter.speed);
    visit("Main.startSize", emitter.size);
    visit("Main.startRotation", emitter.angle);
    visit("Main.startColor", emitter.tints);
    visit("Emission.rateOverTime", emitter.rate);
    visit("Emission.rateOverDistance", emitter.perUnit);
    visit("Shape.radius", emitter.ring);
    visit("Shape.scale", emitter.area);
    visit("Shape.alignToDirection", emitter.facesMotion);
    visit("LimitVelocityOverLifetime.drag", emitter.drag);
    visit("ForceOverLifetime.x", emitter.force.x);
    visit("ForceOverLifetime.y", emitter.force.y);
    visit("ColorOverLifetime.color", emitter.colors.keys);
    visit("SizeOverLifetime.size", emitter.grows);
    visit("RotationOverLifetime.y", emitter.flutter);
    visit("RotationOverLifetime.z", emitter.spin);
    visit("TextureSheetAnimation.enabled", emitter.playsSprites);
}

// These are not fields of an emitter; Rebuild sees to them.
constexpr std::string_view SimulationSpace = "Main.simulationSpace", GravityModifier = "Main.gravityModifier",
                           SortingOrder = "Renderer.sortingOrder", SortingLayer = "Renderer.sortingLayerID";
constexpr int LocalSpace = 0, WorldSpace = 1;
constexpr float Gravity = 981;  // layout units per second squared
constexpr int MostCycles = 16;

// Tells whether Rebuild reacts to a key, either as one of the four special cases or as a setting
// of an emitter.
bool HasEffect(std::string_view key) {
    bool isFollowed = key == SimulationSpace || key == GravityModifier || key == SortingOrder || key == SortingLayer;
    // A switch matters if its module has at least one setting here: "Shape.enabled" is cut to
    // "Shape.", which "Shape.radius" starts with. Other keys are looked up whole.
    const std::string_view module = key.ends_with(".enabled") ? key.substr(0, key.find('.') + 1) : key;
    Emitter any;
    ForEachSetting(any, [&](std::string_view name, const auto&) { isFollowed |= name.starts_with(module); });
    return isFollowed;
}

}

ParticleSystem* ParticleSystem::Of(Node* node) {
    Particles* particles = node ? node->Get<Particles>() : nullptr;
    if (!particles || !particles->GetEffect() || particles->GetEffect()->emitters.empty()) return nullptr;
    auto* system = node->Require<ParticleSystem>();
    // By now the node may play a rebuilt effect. Capturing that as the original would apply every
    // setting a second time.
    if (system->original) return system;
    system->original = particles->GetEffect();
    // Rebuild drops the first emitter's own burst and creates bursts from this list alone, so the
    // original burst must be entered here as one certain cycle or it would vanish at the first
    // change.
    if (Range count = system->original->emitters.front().burst; count.max > 0) {
        PSBurst& burst = system->bursts.emplace_back();
        burst.count = CurveOf(count);
        burst.cycleCount = 1;
        burst.probability = 1;
    }
    return system;
}

// Looks for a stored value first, then for the original emitter's field, and last takes a default
// that fits the member's kind.
JsonValue ParticleSystem::Module::Get(const VariantMember& member) const {
    std::string key = prefix + std::string(member.name);
    if (auto set = system.settings.find(key); set != system.settings.end()) return set->second;

    // ForEachSetting wants an emitter it may modify, so it gets a copy and the shared effect stays
    // as it is.
    Emitter emitter = system.original->emitters.front();
    if (key == SimulationSpace) return emitter.stays ? WorldSpace : LocalSpace;
    // A module counts as on until it is switched off, in line with isOff in Rebuild. Where the
    // emitter has a matching field, as for "TextureSheetAnimation.enabled", the loop below
    // replaces this default.
    bool isOnByDefault = member.name == "enabled" || member.name == "useAutoRandomSeed";
    JsonValue value = isOnByDefault ? JsonValue(true) : VariantUtils::Zero(member.kind);
    ForEachSetting(emitter, [&](std::string_view name, const auto& field) {
        if (name == key) value = ValueOf(field, member.kind);
    });
    return value;
}

bool ParticleSystem::Module::Set(const VariantMember& member) {
    std::optional<JsonValue> value = VariantUtils::Convert(member.kind, member.value);
    // An unreadable value leaves both the settings and the running effect as they were.
    if (!value) return false;
    std::string key = prefix + std::string(member.name);
    // Checking the store as well limits the warning to the first time a key is set.
    if (!HasEffect(key) && !system.settings.contains(key)) Log::Warning("the particle setting {0} has no effect", key);
    system.settings[key] = std::move(*value);
    system.Rebuild();
    return true;
}

void ParticleSystem::SetBursts(std::vector<PSBurst> value) {
    bursts = std::move(value);
    Rebuild();
}

// Derives the effect from the original and the stored settings, then hands it to the node's
// Particles. The first emitter carries the steady stream, the effect's other emitters stay
// unchanged, and bursts are appended behind them.
void ParticleSystem::Rebuild() {
    auto find = [this](std::string_view key) {
        auto set = settings.find(key);
        return set == settings.end() ? nullptr : &set->second;
    };
    auto isOff = [&](std::string_view setting) {
        // Maps a setting to its module's switch, for example "Shape.radius" to "Shape.enabled". A
        // switch that was not set counts as on.
        const JsonValue* enabled = find(std::string(setting.substr(0, setting.find('.'))) + ".enabled");
        return enabled && !enabled->As<bool>();
    };

    // Starting from the original each time keeps relative changes, such as the gravity below, from
    // adding up over several calls.
    auto effect = std::make_shared<Effect>(*original);
    Emitter steady = effect->emitters.front();
    // A module that is off resets its fields even if they have stored values. Those values stay in
    // the store and return when the module is switched on again.
    ForEachSetting(steady, [&](std::string_view name, auto& field) {
        if (isOff(name))
            field = {};
        else if (const JsonValue* value = find(name))
            Assign(field, *value);
    });
    if (const JsonValue* space = find(SimulationSpace)) steady.stays = space->As<int>() == WorldSpace;
    // Must come after the loop, which may overwrite force.y. A share of 0.5 subtracts 490.5 from
    // whatever force is there by then.
    if (const JsonValue* share = find(GravityModifier))
        steady.force.y -= Gravity * RangeOf(FromJsonValue<ParticleCurve>(*share)).max;
    // The burst list now stands for this burst; keeping it would emit the particles twice.
    steady.burst = {};
    effect->emitters.front() = steady;

    // An emitter has one burst, so each cycle gets an emitter of its own. An unlikely burst is a smaller one.
    Emitter once = steady;
    // The copy has all settings applied, but without this it would also repeat the steady stream
    // for each cycle.
    once.rate = once.perUnit = 0;
    for (const PSBurst& burst : bursts)
        for (int cycle = 0; !isOff("Emission") && cycle < std::clamp<int>(burst.cycleCount, 1, MostCycles); ++cycle) {
            Range count = RangeOf(burst.count);
            // With a probability of 0.5, a count of 4 to 10 becomes 2 to 5 in every cycle.
            once.burst = {count.min * burst.probability, count.max * burst.probability};
            // For a start delay of 0, a time of 1 and an interval of 0.5, three cycles start at 1,
            // 1.5 and 2.
            once.delay = steady.delay + burst.time + static_cast<float>(cycle) * burst.repeatInterval;
            effect->emitters.push_back(once);
        }

    // Relies on Of, which attaches this component only to a node with Particles.
    Particles& particles = *GetNode().Get<Particles>();
    particles.SetEffect(effect);
    // Layer and order belong to the Particles component and not to the effect. Each line passes
    // the other half back unchanged, so either can be set alone.
    if (const JsonValue* order = find(SortingOrder)) particles.SetWorldOrder(particles.WorldLayer(), order->As<int>());
    if (const JsonValue* layer = find(SortingLayer)) particles.SetWorldOrder(layer->As<int>(), particles.WorldOrder());
}

}
