#include "debug/panels/UICameraDebugController.h"

#include "platform/core/Clock.h"
#include "ui/components/ButtonLongPress.h"

namespace Game {

namespace {

// The velocity is in world units a second along the camera's own axes, and the turn in degrees a second.
void FlyMainCamera(Vec3 velocity, float turn) {
    if (!Camera::Main()) return;
    Node& camera = Camera::Main()->GetNode();
    const float seconds = static_cast<float>(Clock::FrameTime());
    camera.SetPosition(camera.ToWorld(velocity * seconds));
    camera.SetLocalAngles(camera.LocalAngles() + Vec3{0, turn * seconds, 0});
}

}

void UICameraDebugController::PrivateAwake() {
    camera = Camera::Main();
    if (camera) {
        Node& node = camera->GetNode();
        cameraActive = node.IsActiveSelf();
        cameraEnable = camera->IsEnabled();
        cameraPos = node.Position();
        cameraRot = node.LocalAngles();
        node.SetActive(true);
        camera->SetEnabled(true);
    }

    const struct {
        const char* path;
        Vec3 velocity;
        float turn = 0;
    } flights[] = {{"ButtonLeft", {-1, 0, 0}},     {"ButtonRight", {1, 0, 0}},    {"ButtonForward", {0, 0, 1}},
                   {"ButtonBack", {0, 0, -1}},     {"ButtonDown", {0, -1, 0}},    {"ButtonUp", {0, 1, 0}},
                   {"ButtonRotateLeft", {}, -100}, {"ButtonRotateRight", {}, 100}};
    for (const auto& flight : flights) {
        auto* button = Child(flight.path).Attach<ButtonLongPress>();
        button->onPress.Add({this, [flight] { FlyMainCamera(flight.velocity, flight.turn); }});
    }
    BindClick("ButtonExit", [this] { CloseNow(); });
}

void UICameraDebugController::OnCloseWindow(bool) {
    if (!camera) return;
    Node& node = camera->GetNode();
    node.SetPosition(cameraPos);
    node.SetLocalAngles(cameraRot);
    node.SetActive(cameraActive);
    camera->SetEnabled(cameraEnable);
}

}
