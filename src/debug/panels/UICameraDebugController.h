#pragma once
#include "platform/scene/Camera.h"
#include "ui/windows/Window.h"

namespace Game {

// Flies the main camera while one of its buttons is held, and puts it back as it was when the window closes.
class UICameraDebugController : public Window<> {
public:
    static constexpr auto Path = "Common/UICameraDebug";

    void PrivateAwake() override;
    void OnCloseWindow(bool destroy) override;

private:
    Ref<Camera> camera;
    bool cameraActive = false, cameraEnable = false;
    Vec3 cameraPos, cameraRot;
};

}
