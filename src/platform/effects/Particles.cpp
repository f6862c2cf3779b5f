#include "platform/effects/Particles.h"

#include <numbers>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/draw/DrawList.h"
#include "platform/scene/Canvas.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

namespace {

constexpr size_t MostParticles = 300, MostKnots = 100;
constexpr float LongestStep = 0.07f;  // a long frame must not skip a whole effect
constexpr float Radians = std::numbers::pi_v<float> / 180;

Vec2 Towards(float degrees) {
    return {std::cos(degrees * Radians), std::sin(degrees * Radians)};
}
float ScaleOf(const Affine& a) {
    return std::sqrt(std::abs(a.Determinant()));
}

// Between evenly spread keys.
template <class T>
T Between(const std::vector<T>& keys, float share) {
    float at = std::clamp(share, 0.f, 1.f) * static_cast<float>(keys.size() - 1);
    size_t first = std::min(static_cast<size_t>(at), keys.size() - 1), second = std::min(first + 1, keys.size() - 1);
    return LerpUnclamped(keys[first], keys[second], at - static_cast<float>(first));
}

}

float Curve::At(float share) const {
    return keys.empty() ? 1 : Between(keys, share);
}
Color Gradient::At(float share) const {
    return keys.empty() ? Color{} : Between(keys, share);
}

void Particles::SetEffect(EffectPtr value) {
    if (value == effect) return;
    effect = std::move(value);
    Play();
}

void Particles::Play() {
    static uint32_t plays = 0;
    random.Seed(++plays);
    running.assign(effect ? effect->emitters.size() : 0, {});
    isFirstStep = true;
    isStopped = false;
    MarkDirty();
}

void Particles::Stop() {
    isStopped = true;
}

bool Particles::IsAlive() const {
    for (size_t i = 0; i < running.size(); ++i) {
        const Emitter& emitter = effect->emitters[i];
        const Running& run = running[i];
        bool isOver = isStopped || (!emitter.loops && emitter.perUnit == 0 && !emitter.isRibbon && run.hasBurst &&
                                    run.time >= emitter.delay + emitter.duration);
        if (!isOver || !run.particles.empty() || !run.knots.empty()) return true;
    }
    return false;
}

Affine Particles::OwnSpace() const {
    // In the interface a node's space is in layout units already.
    float unit = GetNode().GetInParents<Canvas>() ? 1 : 1 / Screen::unitsPerWorldUnit;
    return GetNode().WorldAffine() * Affine{unit, 0, 0, unit, 0, 0};
}

void Particles::OnHide() {
    if (playsOnce) GetNode().SetActive(false);
}

void Particles::OnLate() {
    if (!IsAlive()) return;
    Vec2 position = GetNode().Position().XY();
    if (isFirstStep) lastPosition = position;
    float seconds = isFirstStep ? 0 : std::min(static_cast<float>(Clock::FrameTime()), LongestStep);
    isFirstStep = false;
    for (size_t i = 0; i < running.size(); ++i) Step(effect->emitters[i], running[i], seconds);
    lastPosition = position;

    bool shows =
        std::ranges::any_of(running, [](const Running& run) { return !run.particles.empty() || run.knots.size() > 1; });
    if (shows || showed) MarkDirty();
    showed = shows;
    if (playsOnce && !IsAlive()) GetNode().SetActive(false);
}

void Particles::Step(const Emitter& emitter, Running& run, float seconds) {
    float slower = std::exp(-emitter.drag * seconds);
    for (Particle& p : run.particles) {
        p.age += seconds;
        p.velocity = (p.velocity + emitter.force * (p.scale * seconds)) * slower;
        p.at += p.velocity * seconds;
        p.angle += p.spin * seconds;
    }
    std::erase_if(run.particles, [](const Particle& p) { return p.age >= p.life; });
    for (Knot& knot : run.knots) knot.age += seconds;
    std::erase_if(run.knots, [&](const Knot& knot) { return knot.age >= emitter.life.max; });

    run.time += seconds;
    if (isStopped || run.time < emitter.delay) return;
    Vec2 position = GetNode().Position().XY();
    if (emitter.isRibbon) {
        if (run.knots.size() < MostKnots && (run.knots.empty() || (run.knots.back().at - position).Length() > 1e-4f))
            run.knots.push_back({position, 0, emitter.size.max * ScaleOf(OwnSpace())});
        return;
    }
    if (emitter.loops && emitter.duration > 0 && run.time >= emitter.delay + emitter.duration) {
        run.time -= emitter.duration;
        run.hasBurst = false;
    }
    if (!std::exchange(run.hasBurst, true))
        Emit(emitter, run, static_cast<int>(std::lround(Draw(emitter.burst))), position, position);
    float scale = ScaleOf(OwnSpace());
    if (emitter.loops || run.time < emitter.delay + emitter.duration) run.owed += emitter.rate * seconds;
    if (scale > 0) run.owed += emitter.perUnit * (position - lastPosition).Length() / scale;
    int due = static_cast<int>(run.owed);
    run.owed -= static_cast<float>(due);
    Emit(emitter, run, due, lastPosition, position);
}

// Spread along the way of the node, and evenly in all directions.
void Particles::Emit(const Emitter& emitter, Running& run, int count, Vec2 from, Vec2 to) {
    Affine space = OwnSpace();
    float scale = emitter.stays ? ScaleOf(space) : 1;
    for (int i = 0; i < count && run.particles.size() < MostParticles; ++i) {
        float share = (static_cast<float>(i) + random.Float(0.25f, 0.75f)) / static_cast<float>(count);
        Vec2 start{random.Float(-0.5f, 0.5f) * emitter.area.x, random.Float(-0.5f, 0.5f) * emitter.area.y};
        if (emitter.ring > 0) start += Towards(share * 360) * emitter.ring;
        Vec2 way = emitter.hasDirection
                       ? Towards(emitter.direction.min + (emitter.direction.max - emitter.direction.min) * share)
                   : start.Length() > 1 ? start.Normalized()
                                        : Towards(share * 360);
        Particle p{};
        p.at = start;
        p.velocity = way * Draw(emitter.speed);
        p.angle = Draw(emitter.angle);
        if (emitter.stays) {
            Vec2 origin = space.Apply({});
            p.at = space.Apply(start) - origin + from + (to - from) * share;
            p.velocity = space.Apply(p.velocity) - origin;
            p.angle += GetNode().WorldAngle();
        }
        p.life = std::max(Draw(emitter.life), 0.01f);
        p.size = Draw(emitter.size) * scale;
        p.scale = scale;
        p.spin = Draw(emitter.spin);
        p.flutter = Draw(emitter.flutter);
        p.phase = random.Float(0, 1);
        if (!emitter.tints.empty())
            p.tint = emitter.tints[static_cast<size_t>(random.Int(0, static_cast<int>(emitter.tints.size())))];
        if (!emitter.sprites.empty())
            p.sprite = static_cast<uint16_t>(random.Int(0, static_cast<int>(emitter.sprites.size())));
        run.particles.push_back(p);
    }
}

void Particles::Draw(DrawList& list) {
    static const Sprite plain;
    const Affine place = list.Placement(), world = GetNode().WorldAffine();
    if (std::abs(world.Determinant()) < 1e-12f) return;
    const Affine view = place * world.Inverse();
    for (size_t i = 0; i < running.size(); ++i) {
        const Emitter& emitter = effect->emitters[i];
        if (emitter.isRibbon) {
            list.SetPlacement(view);
            DrawRibbon(list, emitter, running[i]);
            continue;
        }
        const Affine space = emitter.stays ? view : view * OwnSpace();
        for (const Particle& p : running[i].particles) {
            float share = p.age / p.life, size = p.size * emitter.grows.At(share);
            size_t count = emitter.sprites.size();
            size_t number = emitter.playsSprites
                                ? std::min(static_cast<size_t>(share * static_cast<float>(count)), count - 1)
                                : p.sprite;
            const Sprite& sprite = count ? *emitter.sprites[number] : plain;
            float longer = std::max(sprite.size.x, sprite.size.y);
            Vec2 box = longer > 0 ? sprite.size * (size / longer) : Vec2{size, size};
            if (p.flutter > 0) box.x *= std::cos((p.flutter * p.age + p.phase) * 360 * Radians);
            Vec2 right =
                emitter.facesMotion && p.velocity.Length() > 1e-3f ? p.velocity.Normalized() : Towards(p.angle);
            list.SetPlacement(space * Affine{right.x, right.y, -right.y, right.x, p.at.x, p.at.y});
            list.AddSprite(sprite, {-box.x / 2, -box.y / 2, box.x, box.y}, color * p.tint * emitter.colors.At(share),
                           emitter.glows ? Blend::Add : Blend::Normal);
        }
    }
    list.SetPlacement(place);
}

// Draws a trail through the recorded points. Its tail keeps the authored taper however short it is.
void Particles::DrawRibbon(DrawList& list, const Emitter& emitter, const Running& run) const {
    static const Sprite plain;
    const auto& knots = run.knots;
    if (knots.size() < 2) return;
    std::vector<Vec2> points, texels;
    std::vector<uint16_t> corners;
    std::vector<Color> tints;
    for (size_t i = 0; i < knots.size(); ++i) {
        const Knot& knot = knots[i];
        Vec2 along = (knots[std::min(i + 1, knots.size() - 1)].at - knots[i ? i - 1 : 0].at).Normalized();
        float share = 1 - static_cast<float>(i) / static_cast<float>(knots.size() - 1),
              half = knot.width * emitter.grows.At(share) / 2;
        Vec2 side = Vec2{-along.y, along.x} * half;
        points.insert(points.end(), {knot.at + side, knot.at - side});
        texels.insert(texels.end(), {{share, 0}, {share, 1}});
        tints.insert(tints.end(), 2, color * emitter.colors.At(share));
        if (i == 0) continue;
        auto at = static_cast<uint16_t>(2 * i);
        for (int corner : {-2, 0, 1, -2, 1, -1}) corners.push_back(static_cast<uint16_t>(at + corner));
    }
    const Sprite& sprite = emitter.sprites.empty() ? plain : *emitter.sprites[0];
    list.AddMesh(sprite, points, texels, corners, {}, emitter.glows ? Blend::Add : Blend::Normal, tints);
}

}
