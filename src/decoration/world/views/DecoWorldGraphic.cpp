#include "decoration/world/views/DecoWorldGraphic.h"

#include "decoration/world/camera/ComingSoonTipComponent.h"
#include "decoration/world/camera/PinchMapComponent.h"
#include "decoration/world/figures/PlayerManager.h"
#include "decoration/world/figures/WorldFigures.h"
#include "decoration/world/model/DecoPaths.h"
#include "decoration/world/streaming/WorldFogManager.h"
#include "platform/core/Format.h"
#include "platform/views/Views.h"
#include "ui/windows/UIRoot.h"

namespace Game {

DecoWorldGraphic::~DecoWorldGraphic() {
    if (comingSoonTip) comingSoonTip->Destroy();
    if (view) view->DestroyNow();  // with its fog, so that the next world loads its own
}

DecoWorldGraphic& DecoWorldGraphic::Of(const DecoWorld& world) {
    return dynamic_cast<DecoWorldGraphic&>(world.Graphic());
}

std::string DecoWorldGraphic::PrefabPath() const {
    return ::Decoration::Utils::PathPrefabMap(world.Id()) + "/WorldMap";
}

Node* DecoWorldGraphic::Content() const {
    return view ? view->Find("MapLayer/Viewport/Content") : nullptr;
}

void DecoWorldGraphic::OnLoad() {
    Node* content = Content();
    if (!content) return Log::Error("there is no map {0}", PrefabPath());
    view->SetActive(false);
    Views::TryCreate(Format("{0}{1}/Brush/Scenery", ::Decoration::Utils::ResPathWorld, world.Id()), content);
    camera.pinchMap = content->Require<PinchMapComponent>();
    camera.pinchMap->World = &world;
    WorldFogManager::Instance().Load(world.Id(), content);
    WorldFogManager::Instance().Init();
}

void DecoWorldGraphic::OnUnload() {
    if (comingSoonTip) comingSoonTip->DestroyNow();
    if (!view || App::IsQuitting()) return;
    ResetCamera();
    PlayerManager::Instance().UnLoad();
    WorldFogManager::Instance().UnLoad();
}

void DecoWorldGraphic::Show(bool fromLogin) {
    if (view) view->SetActive(true);
    for (DecoArea& area : world.AreaDict()) area.Show(fromLogin);
    if (Node* content = Content()) content->Require<WorldFigures>()->TakePlaces(world);
    if (world.IsFinish()) ShowComingSoon();
}

void DecoWorldGraphic::Hide() {
    ResetCamera();
    if (view) view->SetActive(false);
    if (comingSoonTip) comingSoonTip->SetActive(false);
}

void DecoWorldGraphic::ShowComingSoon() {
    Node* point = Content() ? Content()->Find("ComingSoonTip") : nullptr;
    if (!point) return;
    if (comingSoonTip) return comingSoonTip->SetActive(true);
    comingSoonTip = Views::Create("Home/UIWorldComingSoonButton", UIRoot::Instance().mWorldUIRoot);
    if (comingSoonTip) comingSoonTip->Attach<ComingSoonTipComponent>()->FollowTarget(point);
}

Vec3 DecoWorldGraphic::FindAreaBaseAnchor(int areaId) const {
    Node* anchor = Content() ? Content()->Find(Format("Areas/{0}/BaseAnchor", areaId)) : nullptr;
    return anchor ? anchor->Position() : Vec3();
}

// --- The camera

float DecoWorldGraphic::CameraScale() const {
    return PinchMap() ? PinchMap()->CurrentCameraScale() : 1;
}

void DecoWorldGraphic::ResetCamera() {
    if (PinchMap()) PinchMap()->Reset();
}

void DecoWorldGraphic::JumpToFinishPosition() {
    if (PinchMap() && PinchMap()->FinishPosition)
        camera.AreaFocusWithoutSuggestNode(PinchMap()->FinishPosition->Position().XY(), 1);
}

void DecoWorldGraphic::LookAtNode(DecoNode& node, Animate animate, float scale, float focusTime, Callback<> done) {
    camera.LookAtNode(node, {scale, animate, focusTime}, done);
}

void DecoWorldGraphic::LookAtNodeBySpeed(DecoNode& node, Animate animate, float scale, int speed, Callback<> done) {
    camera.LookAtNodeBySpeed(node, animate, scale, speed, done);
}

void DecoWorldGraphic::FocusOnFestivalView(int areaId, Node* point) {
    camera.FocusActivityArea(areaId, Animate::Yes, {}, point);
}

void DecoWorldGraphic::PlayAreaFinishCameraAnimation(int areaId, Callback<> done) {
    camera.PlayAreaFinishCameraAnimation(areaId, done);
}

void DecoWorldGraphic::PlayAreaUnlockCameraAnimation(int areaId, Callback<> done) {
    camera.PlayAreaUnlockCameraAnimation(areaId, done);
}

}
