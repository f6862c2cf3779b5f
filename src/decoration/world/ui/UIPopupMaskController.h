#pragma once
#include "platform/scene/Camera.h"
#include "ui/windows/Window.h"

namespace Game {

struct MaskArgs {
    enum class Scene { World, Room };
    Scene targetScene = Scene::World;
    Callback<> onComplete = {};  // switches the scene; it runs while the screen is covered
    Ref<Camera> camera = {};     // without one, the switch happens at once
    bool isPlayCameraAni = true;
};

// Covers the screen while the game moves between the world and a room, and closes by itself.
class UIPopupMaskController : public Window<MaskArgs> {
public:
    void PrivateAwake() override { isPlayDefaultAudio = false; }
    bool OnBack() override { return true; }  // closing early would lose the switch

private:
    void OnOpen() override;
    void SetMaskAlpha(float alpha);
    void OnFadeOutComplete();
};

}

extern template const Platform::ComponentType& Platform::TypeOf<Game::UIPopupMaskController>();
