#include "decoration/world/camera/PinchMapComponent.h"

#include "config/decoration/DecorationConfigManager.h"
#include "decoration/world/camera/AnimationConfig.h"
#include "decoration/world/camera/WorldOpening.h"
#include "decoration/world/model/DecoManager.h"
#include "framework/SceneFsm.h"
#include "platform/core/Clock.h"
#include "platform/device/DeviceFacts.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"
#include "platform/time/Timers.h"
#include "tutorial/GuideSubSystem.h"

namespace Game {

namespace {

constexpr float FingerGlide = 0.0005f, MouseGlide = 0.01f;  // the share of the speed that is left after a second
constexpr float SlowestGlide = 1;
constexpr float ReboundRate = 3;
constexpr float ZoomPerNotch = 0.1f, MostWheelZoom = 0.5f;
constexpr float DefaultSizeSeconds = 0.2f;

float GlobalNumber(std::string_view key, float fallback) {
    float value = ::Decoration::DecorationConfigManager::GetGlobalConfigNumber(key);
    return value > 0 ? value : fallback;
}

// Read from the screen each time, so that the bounds hold for every shape of window.
Vec2 HalfView(float size) {
    return {size * float(Screen::Width()) / float(Screen::Height()), size};
}

}

void PinchMapComponent::OnCreate() {
    camera = DecoManager::Instance().GetCamera();
    MinCameraSize = GlobalNumber("deco_MinCameraSize", MinCameraSize);
    MaxCameraSize = GlobalNumber("deco_MaxCameraSize", MaxCameraSize);
    OriginCameraSize = GlobalNumber("deco_OriginCameraSize", OriginCameraSize);
    if (Node* marker = GetNode().Find("MinPosition")) minPosition = marker->Position().XY();
    if (Node* marker = GetNode().Find("MaxPosition")) maxPosition = marker->Position().XY();
    Screen::Changed().Add({this, [this] {
                               if (IsShown()) Resize(Size());
                           }});
    FinishPosition = GetNode().Find("FinishPosition");
    const std::string& system = DeviceFacts::Get().system;
    if (system.find("Android") != system.npos || system.find("iOS") != system.npos) pointer = Pointer::Finger;
}

void PinchMapComponent::OnFrame() {
    auto seconds = float(Clock::FrameTime());
    const std::vector<Platform::Touch>& touches = Input::Touches();
    if (touches.empty() || (touches.size() == 1 && touches[0].phase == TouchPhase::Began)) holdsGround = false;
    if (focusEnable) return StepFocus(seconds);
    bool isIdle = touches.empty() && Input::Wheel().y == 0 && moveSpeed == Vec2{};
    if (!isIdle && seconds > 0 && TakesInput()) ReadInput(seconds);
}

void PinchMapComponent::SetCentre(Vec2 position) {
    Node& node = camera->GetNode();
    node.SetPosition({position, node.Position().z});
}

float PinchMapComponent::GetRelativeCameraScale() const {
    float beyond = Size() - OriginCameraSize;
    float range = beyond >= 0 ? MaxCameraSize - OriginCameraSize : OriginCameraSize - MinCameraSize;
    return range > 0 ? beyond / range : 0;
}

// --- Timed moves

void PinchMapComponent::FocusPosition(Vec2 position, float scale, float seconds, Callback<> onFinish) {
    AbandonFocus();
    originPosition = Centre();
    originScale = CurrentCameraScale();
    targetScale = std::min(scale, WholeWorldSize() / OriginCameraSize);
    targetPosition = BoundaryPosition(position, targetScale);
    focusTime = seconds;
    completeCallback = std::move(onFinish);
    focusEnable = true;
}

void PinchMapComponent::FocusDefaultCameraSize(Callback<> onFinish) {
    FocusPosition(targetPosition, 1, DefaultSizeSeconds, std::move(onFinish));
}

void PinchMapComponent::FocusTargetPosition(Vec2 position, float scale) {
    FocusPosition(position, scale, 0);
    StepFocus(0);
}

void PinchMapComponent::StepFocus(float seconds) {
    focusEscapeTime += seconds;
    bool hasArrived = focusEscapeTime >= focusTime;
    float share = hasArrived ? 1 : AnimationConfig::Curve(focusEscapeTime / focusTime);
    camera->SetOrthographicSize(OriginCameraSize * std::lerp(originScale, targetScale, share));
    SetCentre(hasArrived ? targetPosition : Lerp(originPosition, targetPosition, share));
    if (!hasArrived) return;
    focusEnable = false;
    moveSpeed = {};
    std::exchange(completeCallback, {})();
}

// Whoever waits for the running move is told later in the frame, not in the middle of the call that replaces it.
void PinchMapComponent::AbandonFocus() {
    if (completeCallback) After(&DecoManager::Instance(), 0, std::exchange(completeCallback, {}));
    focusEnable = false;
    focusEscapeTime = 0;
}

void PinchMapComponent::Reset() {
    constexpr float UsualSize = 500;  // layout units
    AbandonFocus();
    moveSpeed = originPosition = targetPosition = {};
    originScale = targetScale = 0;
    if (!camera) return;
    SetCentre({});
    camera->SetOrthographicSize(GlobalNumber("WolrdSceneCameraSize", UsualSize) / Screen::unitsPerWorldUnit);
}

// --- Bounds

Vec2 PinchMapComponent::BoundaryPosition(Vec2 position, float scale) const {
    Vec2 half = HalfView(scale * OriginCameraSize), low = minPosition + half, high = maxPosition - half;
    auto bound = [](float value, float least, float most) { return value < least ? least : std::min(value, most); };
    return {bound(position.x, low.x, high.x), bound(position.y, low.y, high.y)};
}

void PinchMapComponent::BoundLimit() {
    Vec2 half = HalfView(Size()), low = minPosition + half, high = maxPosition - half, centre = Centre();
    SetCentre({std::min(std::max(centre.x, low.x), high.x), std::min(std::max(centre.y, low.y), high.y)});
}

// In a window wider than high, a larger view would show what lies beside the world.
float PinchMapComponent::WholeWorldSize() const {
    Vec2 half = (maxPosition - minPosition) / 2;
    return std::min(half.y, half.x * float(Screen::Height()) / float(Screen::Width()));
}

void PinchMapComponent::CheckScaleRebound() {
    float limit = std::min(std::max(Size(), MinCameraSize), MaxCameraSize);
    camera->SetOrthographicSize(Lerp(Size(), limit, ReboundRate * float(Clock::FrameTime())));
}

// --- The player's hand

bool PinchMapComponent::TakesInput() const {
    // A glide goes on although the pointer rests where it was lifted, and a bubble may pass there.
    const bool glides = Input::Touches().empty() && Input::Wheel().y == 0;
    return SceneFsm::IsAtHome() && DecoManager::Instance().EnableUpdate && !Input::IsLocked() &&
           !GuideSubSystem::Instance().IsShowingGuide() && !(World && World->IsPreviewMode()) &&
           (holdsGround || glides || !Input::IsOverWidget());
}

void PinchMapComponent::ReadInput(float seconds) {
    const std::vector<Platform::Touch>& touches = Input::Touches();
    holdsGround = !touches.empty();
    if (touches.size() == 1) {
        const Platform::Touch& touch = touches[0];
        if (touch.phase == TouchPhase::Moved || (touch.phase == TouchPhase::Ended && touch.delta != Vec2{})) {
            moveSpeed = touch.delta * (2 * Size() / float(Screen::Height())) / seconds;
            Pan(seconds);
        } else if (touch.phase == TouchPhase::Began ||
                   (touch.phase == TouchPhase::Still && pointer == Pointer::Mouse)) {
            moveSpeed = {};  // a tap catches the gliding map
        }
    } else if (touches.size() == 2) {
        const Platform::Touch &a = touches[0], &b = touches[1];
        moveSpeed = {};
        float now = (a.position - b.position).Length();
        float before = (a.position - a.delta - (b.position - b.delta)).Length();
        if (a.phase != TouchPhase::Began && b.phase != TouchPhase::Began && now > 0 && before > 0)
            Zoom(Size() * (before / now));
    } else {
        moveSpeed = moveSpeed * std::pow(pointer == Pointer::Mouse ? MouseGlide : FingerGlide, seconds);
        if (moveSpeed.Length() < SlowestGlide) moveSpeed = {};
        Pan(seconds);
    }
    Zoom(Size() / (1 + std::clamp(Input::Wheel().y * ZoomPerNotch, -MostWheelZoom, MostWheelZoom)));
}

void PinchMapComponent::Pan(float seconds) {
    if (moveSpeed == Vec2{}) return;
    SetCentre(Centre() - moveSpeed * seconds);
    BoundLimit();
}

void PinchMapComponent::Zoom(float size) {
    if (size != Size()) Resize(size);
}

void PinchMapComponent::Resize(float size) {
    camera->SetOrthographicSize(std::max(MinCameraSize, std::min({size, MaxCameraSize, WholeWorldSize()})));
    BoundLimit();
}

// --- The opening

void PinchMapComponent::PlayOpenAni() {
    GetNode().Require<WorldOpening>()->Play();
}

void PinchMapComponent::PlayNormalAni() {
    GetNode().Require<WorldOpening>()->Rest();
}

}
