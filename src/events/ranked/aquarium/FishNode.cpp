#include "events/ranked/aquarium/FishNode.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <string>
#include <utility>

#include "platform/core/Clock.h"
#include "platform/core/Random.h"
#include "platform/scene/Node.h"
#include "platform/time/Tween.h"
#include "platform/views/Views.h"

namespace Game {

namespace {

constexpr float nearest = 6, farthest = 8;  // depths
constexpr float avoidanceRadius = 1;

// Half the width of what the camera sees, for each unit of depth.
constexpr float spread = 0.577f;
// The same for how far up and down they swim: the tank is lower than it is wide.
constexpr float highest = 0.27f;

// `x` and `y` are shares of the picture.
Vec3 PlaceInView(float x, float y, float depth) {
    return {(2 * x - 1) * spread * depth, (2 * y - 1) * spread * depth, depth};
}

Vec3 RandomPlaceInView() {
    Random& dice = Random::Shared();
    const float depth = dice.Float(nearest, farthest), x = dice.Float(-0.1f, 1.1f);
    return PlaceInView(x, dice.Float(0.3f, 0.7f), depth);
}

// Turns a direction by a share of the angle to another one.
Vec3 TurnTowards(Vec3 from, Vec3 to, float share) {
    constexpr float almostNone = 0.001f;
    const float angle = std::acos(std::clamp(from.x * to.x + from.y * to.y + from.z * to.z, -1.f, 1.f));
    if (angle < almostNone) return to;
    // Whoever turns back does so by way of the depth.
    if (std::sin(angle) < almostNone) return TurnTowards(from, Vec3(to.x, to.y, to.z + 0.1f).Normalized(), share);
    return (from * std::sin((1 - share) * angle) + to * std::sin(share * angle)).Normalized();
}

}

void FishNode::Init(const std::vector<int>& looks) {
    const float side = std::max(GetNode().Size().x, GetNode().Size().y);
    water = &Child("Image");
    water->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    water->SetSizeDelta({side, side});
    for (const Swimmer& fish : std::exchange(swimmers, {}))
        if (fish.node) fish.node->Destroy();
    for (int look : looks) {
        swimmers.push_back(MakeFish(look, RandomPlaceInView()));
        Show(swimmers.back());
    }
}

FishNode::Swimmer FishNode::MakeFish(int look, Vec3 place) const {
    return {.node = Views::Create("Activity/FishCulture/enemy" + std::to_string(look), water.Get()), .place = place};
}

void FishNode::AddNewFish(int look) {
    constexpr float seconds = 0.5f, distance = 4;
    auto fish = std::make_shared<Swimmer>(MakeFish(look, PlaceInView(0.5f, 0.5f, nearest)));
    auto approach = [this, fish](float depth) {
        fish->place.z = depth;
        Show(*fish);
    };
    approach(nearest - distance);
    Tween::Float(nearest - distance, nearest, seconds, {this, approach})
        .SetEase(Ease::InCubic)
        .OnEnd({this, [this, fish] { swimmers.push_back(*fish); }});
}

// --- Steering

void FishNode::OnFrame() {
    for (Swimmer& fish : swimmers) {
        Steer(fish, static_cast<float>(Clock::FrameTime()));
        Show(fish);
    }
}

void FishNode::Steer(Swimmer& fish, float seconds) {
    constexpr float rotationSpeed = 1, avoidanceRotationSpeed = 2, caution = 0.7f, flipSpeed = 8, sideways = 0.2f,
                    none = 1e-5f;
    Vec3 way = WayToTarget(fish);
    const Vec3 away = WayFromOthers(fish);
    const bool avoids = away.Length() > none;
    if (avoids) way = (way + (away - way) * caution).Normalized();
    if (way.Length() > none)
        fish.heading =
            TurnTowards(fish.heading, way, std::min(1.f, (avoids ? avoidanceRotationSpeed : rotationSpeed) * seconds));
    fish.place += fish.heading * (swimSpeed * seconds);
    fish.place.z = std::clamp(fish.place.z, nearest - 1, farthest + 1);
    fish.place.y = std::clamp(fish.place.y, -highest * fish.place.z, highest * fish.place.z);
    if (std::abs(fish.heading.x) > sideways) fish.faces = fish.heading.x > 0 ? -1.f : 1.f;
    fish.side += (fish.faces - fish.side) * std::min(1.f, flipSpeed * seconds);
}

Vec3 FishNode::WayToTarget(Swimmer& fish) {
    if (Clock::GameTime() > fish.newTargetAt || (fish.target - fish.place).Length() < avoidanceRadius) {
        Random& dice = Random::Shared();
        fish.newTargetAt = Clock::GameTime() + dice.Float(5, 8);
        fish.target = RandomPlaceInView();
        swimSpeed = dice.Float(1, 2);
    }
    return (fish.target - fish.place).Normalized();
}

Vec3 FishNode::WayFromOthers(const Swimmer& fish) const {
    Vec3 away;
    for (const Swimmer& other : swimmers) {
        const Vec3 apart = fish.place - other.place;
        if (&other != &fish && apart.Length() < avoidanceRadius) away += apart.Normalized();
    }
    return away.Normalized();
}

void FishNode::Show(const Swimmer& fish) const {
    if (!fish.node) return;
    constexpr float degrees = 57.3f, steepest = 18, thinnest = 0.4f;
    const float size = nearest / fish.place.z;
    const float layoutUnits = water->Size().x / (2 * spread * fish.place.z);
    const float slope = std::clamp(std::asin(std::clamp(fish.heading.y, -1.f, 1.f)) * degrees, -steepest, steepest);
    fish.node->SetAnchoredPosition(fish.place.XY() * layoutUnits);
    fish.node->SetLocalScale({std::copysign(std::max(std::abs(fish.side), thinnest), fish.side) * size, size, 1});
    fish.node->SetLocalAngle(-slope * fish.side);
}

}
