#pragma once
#include "decoration/world/camera/WorldCamera.h"
#include "decoration/world/camera/WorldTouch.h"
#include "decoration/world/views/DecoGraphic.h"

namespace Game {

// The map of a world: its landscape, its fog, the anchors of its areas, the camera and the touches on it.
class DecoWorldGraphic : public DecoGraphic, public WorldView {
public:
    explicit DecoWorldGraphic(DecoWorld& world) : world(world), camera(world), touch(world) {}
    ~DecoWorldGraphic() override;
    static DecoWorldGraphic& Of(const DecoWorld& world);

    WorldCamera& Camera() { return camera; }
    PinchMapComponent* PinchMap() const { return camera.pinchMap.Get(); }

    void Show(bool fromLogin) override;
    void Hide() override;
    void ShowComingSoon() override;
    void UpdateTouch() override { touch.Update(); }
    Vec3 FindAreaBaseAnchor(int areaId) const override;
    Node* Content() const override;

    float CameraScale() const override;
    void ResetCamera() override;
    void JumpToFinishPosition() override;
    void LookAtNode(DecoNode& node, Animate animate, float scale, float focusTime, Callback<> done) override;
    void LookAtNodeBySpeed(DecoNode& node, Animate animate, float scale, int speed, Callback<> done) override;
    void FocusOnFestivalView(int areaId, Node* point) override;
    void PlayAreaFinishCameraAnimation(int areaId, Callback<> done) override;
    void PlayAreaUnlockCameraAnimation(int areaId, Callback<> done) override;

private:
    std::string PrefabPath() const override;
    void OnLoad() override;
    void OnUnload() override;

    DecoWorld& world;
    WorldCamera camera;
    WorldTouch touch;
    Ref<Node> comingSoonTip;
};

}
