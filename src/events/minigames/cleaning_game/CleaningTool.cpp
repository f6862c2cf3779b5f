#include "events/minigames/cleaning_game/CleaningTool.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

using Config::FlushGameTypes;

struct ToolParts {
    FlushGameTypes type;
    const char *skeleton, *touchPoint, *work, *effect, *optionalEffect;
};

constexpr ToolParts ToolKinds[] = {
    {FlushGameTypes::WaterFlush, "Water_Gun", "Water_Gun/touch_points", "work", "Effect_water", "Effect_water_zi"},
    {FlushGameTypes::Shovel, "Shovel_Tool", "", "work", "Effect_grass", "Effect_shuazi"},
    {FlushGameTypes::LawnMower, "Aspirator_Tool", "", "work", "Effect_grass", nullptr},
    {FlushGameTypes::SprayTool, "Spray_Gun", "", "work2", "Effect_water", nullptr},
    {FlushGameTypes::GrinderTool, "Grinder_Tool", "", "work", "Effect_grass", nullptr},
};

}

void CleaningTool::Enter(const Config::FlushGameStep& row, Callback<> entered) {
    step = &row;
    touchPoint = &GetNode();
    if (!IsWaterGun()) GetNode().SetLocalPosition(Config::PairOf(row.ToolPos));

    auto parts = std::ranges::find(ToolKinds, FlushGameTypes(int(row.Gametype)), &ToolParts::type);
    if (parts != std::end(ToolKinds)) {
        touchPoint = &Child(parts->touchPoint);
        workAnimation = parts->work;
        effects.emplace_back(&Child(parts->effect));
        if (Node* more = parts->optionalEffect ? GetNode().Find(parts->optionalEffect) : nullptr)
            effects.emplace_back(more);
        skeleton = Child(parts->skeleton).Get<SkeletonView>();
    }
    restPosition = touchPoint->LocalPosition();
    if (!skeleton) return entered();

    gunPosition = skeleton->GetNode().LocalPosition();
    skeleton->Set(0, "appear", /*loop=*/false)->completed.Add({this, [this, entered](SkeletonEntry&) {
                                                                   skeleton->Set(0, "idle", /*loop=*/true);
                                                                   entered();
                                                               }});
    skeleton->Advance(0);
}

void CleaningTool::Work(Vec2 pointer) {
    if (isWorking && IsWaterGun()) GiveWay(pointer);
    touchPoint->SetLocalPosition(ScreenToLocal(pointer, *touchPoint->Parent()));
    if (IsWaterGun()) Aim();
    if (isWorking) return;

    isWorking = true;
    for (const Ref<Node>& effect : effects) effect->SetActive(true);
    if (skeleton) skeleton->Set(0, workAnimation, /*loop=*/true);
    AudioManager::StopAllSound();
    AudioManager::PlaySound(static_cast<SoundId>(int(step->SoundID)), Playback::Loop);
}

void CleaningTool::Rest() {
    if (!isWorking) return;
    isWorking = false;
    AudioManager::StopAllSound();
    if (touchPoint) touchPoint->SetLocalPosition(restPosition);
    for (const Ref<Node>& effect : effects)
        if (effect) effect->SetActive(false);
    if (!skeleton) return;
    if (IsWaterGun()) skeleton->GetNode().SetLocalPosition(gunPosition);
    skeleton->Set(0, "idle", /*loop=*/true);
}

Vec3 CleaningTool::TouchPoint() const {
    return touchPoint->Position();
}

// --- The water gun

bool CleaningTool::IsWaterGun() const {
    return step->Gametype == static_cast<int>(FlushGameTypes::WaterFlush);
}

// The gun moves down when the finger comes near it.
void CleaningTool::GiveWay(Vec2 pointer) {
    if (!skeleton) return;
    Node& gun = skeleton->GetNode();
    Vec2 shares = Config::PairOf(step->Param1) * 0.01f;
    float line = ScreenToLocal({0, shares.x * float(Screen::Height())}, *gun.Parent()).y;
    float below = std::max(line - ScreenToLocal(pointer, *gun.Parent()).y, 0.f);
    gun.SetLocalPosition(gunPosition - Vec3{0, shares.y * below});
}

// The splashes go to the touch point. If the gun has a barrel, that turns there too and its jet reaches as far.
void CleaningTool::Aim() {
    for (const Ref<Node>& effect : effects) effect->SetPosition(TouchPoint());
    Node *barrel = GetNode().Find("Water_Gun/Barrel"), *jet = barrel ? barrel->Find("Jet") : nullptr;
    if (!jet) return;
    Vec2 way = (touchPoint->LocalPosition() - barrel->LocalPosition()).XY();
    barrel->SetLocalAngle(std::atan2(-way.x, way.y) * 180 / std::numbers::pi_v<float>);
    jet->SetSize({jet->Size().x, std::max(way.Length() - jet->LocalPosition().y, 0.f)});
}

}
