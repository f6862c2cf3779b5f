#include "decoration/world/camera/WorldCamera.h"

#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/model/DecoManager.h"
#include "decoration/world/streaming/WorldFogManager.h"
#include "platform/core/Log.h"
#include "platform/input/Input.h"
#include "platform/scene/Node.h"
#include "services/audio/AudioManager.h"

namespace Game {

namespace {

constexpr float FarthestAnimatedLook = 50, LongestLook = 2;
constexpr float NodeSeconds = 0.2f, GroupSeconds = 1, AreaSeconds = 1, PreviewSeconds = 0.5f;
constexpr float FinishSeconds = 2, UnlockSeconds = 1.5f, IntroduceSeconds = 1.8f;
constexpr int AreaWithoutUnlockMove = 109, IntroducedWorld = 1, IntroducedArea = 101;

// While the rooms of an owned node are unfinished, the camera may look at another node in its place.
const DecoNode& StandIn(const DecoNode& node) {
    const auto* link = node.BindRoomConfig();
    bool waits = link && node.IsOwned() && !node.IsBindRoomFinish();
    const DecoNode* other = waits ? DecoManager::Instance().FindNode(link->followTarget) : nullptr;
    return other ? *other : node;
}

// The anchors of an area lie beside its view, in the world's map.
Node* AreaAnchor(int areaId, std::string_view name, std::string_view fallback = "LoadingTip") {
    const DecoArea* area = DecoManager::Instance().FindArea(areaId);
    const Node* anchors = area && area->ViewNode() ? area->ViewNode()->Parent() : nullptr;
    if (!anchors) return nullptr;
    Node* anchor = anchors->Find(name);
    return anchor ? anchor : anchors->Find(fallback);
}

float PreviewScale(int areaId) {
    const DecoArea* area = DecoManager::Instance().FindArea(areaId);
    return area && area->Config().previewScale > 0 ? float(area->Config().previewScale) : 1;
}

Routine CallNextFrame(Callback<> call) {
    co_await NextFrame();
    call();
}

}

void WorldCamera::Focus(Vec2 position, Move move, Callback<> done) {
    if (!pinchMap) return done();
    if (move.animate == Animate::Yes) return pinchMap->FocusPosition(position, move.scale, move.seconds, done);
    pinchMap->FocusTargetPosition(position, move.scale);
    if (done) StartShared(CallNextFrame(done));
}

void WorldCamera::FocusOn(const Node* point, Move move, Callback<> done) {
    point ? Focus(point->Position().XY(), move, done) : done();
}

void WorldCamera::FocusDefaultCameraSize(Callback<> done) {
    pinchMap && pinchMap->IsShown() ? pinchMap->FocusDefaultCameraSize(done) : done();
}

// --- Nodes

void WorldCamera::LookAtNode(DecoNode& node, Move move, Callback<> done) {
    FocusOn(StandIn(node).IconTipTransform(), move, done);
}

void WorldCamera::LookAtNodeBySpeed(DecoNode& node, Animate animate, float scale, int speed, Callback<> done) {
    const Node* point = StandIn(node).IconTipTransform();
    if (!point) return done();
    float distance = (point->Position() - DecoManager::Instance().GetCamera()->GetNode().Position()).XY().Length();
    float seconds = speed > 0 ? std::min(distance / float(speed), LongestLook) : LongestLook;
    FocusOn(point, {scale, distance <= FarthestAnimatedLook ? animate : Animate::No, seconds}, done);
}

void WorldCamera::FocusNode(int nodeId, Callback<> done) {
    if (DecoNode* node = DecoManager::Instance().FindNode(nodeId)) return FocusNode(*node, done);
    Log::Warning("Focus[{0}] error, not found nodeId", nodeId);
    done();
}

void WorldCamera::FocusNode(DecoNode& node, Callback<> done) {
    float scale = world.IsPad() ? node.Config().cameraFocusPad : node.Config().cameraFocus;
    if (scale == 0) scale = world.DefaultCameraScaleForNode();
    FocusOn(StandIn(node).CameraTipTransform(), {.scale = scale > 0 ? scale : 1, .seconds = NodeSeconds}, done);
}

void WorldCamera::FocusNodeList(const std::vector<DecoNode*>& nodes, float scale, Callback<> done) {
    Vec2 sum;
    float count = 0;
    for (const DecoNode* node : nodes)
        if (const Node* point = node->CameraTipTransform()) sum += point->Position().XY(), ++count;
    count > 0 ? Focus(sum / count, {.scale = scale, .seconds = GroupSeconds}, done) : done();
}

// --- Areas

void WorldCamera::FocusAreaIn(int areaId, Move move, Callback<> done) {
    FocusOn(AreaAnchor(areaId, "CameraIn"), move, done);
}

void WorldCamera::FocusAreaOut(int areaId, Move move, Callback<> done) {
    FocusOn(AreaAnchor(areaId, "CameraOut"), move, done);
}

void WorldCamera::FocusArea(int areaId, Callback<> done) {
    Node* point = AreaAnchor(areaId, "CameraPreview", "CameraPreview");
    FocusOn(point, {.scale = PreviewScale(areaId), .seconds = AreaSeconds}, done);
}

void WorldCamera::FocusActivityArea(int areaId, Animate animate, Callback<> done, Node* point) {
    FocusOn(point ? point : AreaAnchor(areaId, "CameraPreview"), {PreviewScale(areaId), animate, PreviewSeconds}, done);
}

// --- Scripted moves

void WorldCamera::PlayAreaFinishCameraAnimation(int areaId, Callback<> done) {
    FocusAreaOut(areaId, {.seconds = FinishSeconds}, done);
}

void WorldCamera::PlayAreaUnlockCameraAnimation(int areaId, Callback<> done) {
    if (areaId == AreaWithoutUnlockMove) return done();
    auto reveal = [this, areaId, done] {
        if (DecoArea* area = world.AreaDict().Find(areaId)) {
            area->RemoveMask();
            area->RefreshMask(Animate::Yes);
            WorldFogManager::Instance().Hide(areaId, Animate::Yes);
            AudioManager::PlaySound("sfx_ui_area_unlock");
        }
        done();
    };
    FocusAreaIn(areaId, {.seconds = UnlockSeconds}, {this, reveal});
}

bool WorldCamera::TryWorldIntroduceCameraAnimation() {
    if (world.Id() != IntroducedWorld) return false;
    InputLock lock(this, "the camera introduces the world");
    auto glide = [this, lock] {
        FocusAreaOut(IntroducedArea, {.seconds = IntroduceSeconds},
                     {this, [lock = lock]() mutable { lock.Release(); }});
    };
    FocusAreaOut(IntroducedArea, {.animate = Animate::No}, {this, glide});
    return true;
}

}
