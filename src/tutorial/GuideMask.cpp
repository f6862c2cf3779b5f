#include "tutorial/GuideMask.h"

#include <algorithm>
#include <cmath>

#include "config/global/GuideTables.h"
#include "platform/core/Clock.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Screen.h"
#include "platform/time/Tween.h"
#include "platform/widgets/HoleMask.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr double MeasureInterval = 0.1;
constexpr float DimAlpha = 0.5f, OpeningSeconds = 0.3f, OpeningMargin = 260;

}

void GuideMask::OnCreate() {
    GetNode().Require<HoleMask>();
}

void GuideMask::SetConfig(const Config::TableGuide* row, std::string param) {
    hole.Rest();
    hasTarget = false;
    clickRadius = MIN_RADIUS;
    config = row;
    if (!row) return Log::Error("tutorial Mask setConfig config is null");
    targetParam = std::move(param);
    auto type = static_cast<GuideTargetType>(int(row->targetType));
    hasTopLayers = !GuideSubSystem::Instance().GetTopLayers(type, targetParam).empty();
    UpdateCenterAndRange();
}

// The hole stands still under a finger, or it would run after the item that is being dragged.
void GuideMask::OnFrame() {
    if (!config || config->stopHoleMaskUpdate || Clock::GameTime() < nextUpdate || !Input::Touches().empty()) return;
    nextUpdate = Clock::GameTime() + MeasureInterval;
    UpdateCenterAndRange();
}

Rect GuideMask::AreaOf(const Node& target) const {
    Vec3 corners[4];
    target.GetWorldCorners(corners);
    Vec2 a = GetNode().ToLocal(corners[0]).XY(), b = GetNode().ToLocal(corners[2]).XY();
    return {std::min(a.x, b.x), std::min(a.y, b.y), std::abs(a.x - b.x), std::abs(a.y - b.y)};
}

Vec2 GuideMask::WordToCanvasPos(Vec2 screenPoint) const {
    return ScreenToLocal(screenPoint, GetNode());
}

void GuideMask::UpdateCenterAndRange() {
    if (!config) return;
    const GuideSubSystem& guide = GuideSubSystem::Instance();
    if (const Node* target = guide.GetTarget(*config, targetParam)) {
        hasTarget = true;
        Rect area = AreaOf(*target);
        Vec2 size = area.Size();
        targetCenter = area.Center();
        if (config->holeMask) {
            hole.center = targetCenter;
            auto moveTargets = guide.GetMoveTarget(static_cast<GuideTargetType>(int(config->targetType)));
            if (!moveTargets.empty()) {
                Rect other = AreaOf(*moveTargets.front());
                Vec2 apart = other.Center() - targetCenter;
                hole.center = targetCenter + apart / 2;
                size = {std::abs(apart.x) + std::max(size.x, other.Size().x),
                        std::abs(apart.y) + std::max(size.y, other.Size().y)};
            }
            hole.center = hole.center + Vec2{config->holeOffsetX, config->holeOffsetY};
            hole.radius = config->holeRadius;
            if (config->holeWidth > 0) size.x = config->holeWidth;
            if (config->holeHeight > 0) size.y = config->holeHeight;
            if (config->radius > 0) size = size * float(config->radius);
            hole.size = size;
        }
        clickRadius = std::max({size.x, size.y, MIN_RADIUS});
    }
    Draw();
}

void GuideMask::LightUp(const Rect& area) {
    constexpr float corner = 36;
    hole = {area.Center(), area.Size(), corner};
    Draw();
}

void GuideMask::PlayOpening() {
    opened = 0;
    Draw();
    Tween::KillOf(this);
    Callback<float> step(this, [this](float share) {
        opened = share;
        Draw();
    });
    Tween::Float(0, 1, OpeningSeconds, step).SetTarget(this);
}

void GuideMask::Draw() {
    if (!config) return;
    HoleMask& mask = *GetNode().Get<HoleMask>();
    float margin = hole.size.x > 0 ? (1 - opened) * OpeningMargin : 0;
    mask.SetHole({hole.center, hole.size + Vec2{margin, margin}, hole.radius + margin / 2});
    mask.SetColor(Color::Hex(0, config->clearMask ? 0 : DimAlpha * opened));
}

bool GuideMask::IsRaycastLocationValid(Vec2 screenPoint) const {
    if (!config || config->blockAll || !hasTarget) return true;
    bool hasHole = hole.size.x > 0 && hole.size.y > 0;
    if (!hasHole && !hasTopLayers) return true;
    Vec2 away = WordToCanvasPos(screenPoint) - (hasHole ? hole.center : targetCenter);
    Vec2 size = hasHole ? hole.size : Vec2{clickRadius, clickRadius};
    return std::abs(away.x) > std::max(size.x, MIN_RADIUS) / 2 || std::abs(away.y) > std::max(size.y, MIN_RADIUS) / 2;
}

}
