#include "debug/panels/UICameraDebugController.h"

#include "platform/core/Clock.h"
#include "platform/input/Pointer.h"

namespace Game {

namespace {

// Moves the main camera from the press until the release, or until the pointer leaves.
class CameraFlightButton : public Component,
                           public PointerDownReceiver,
                           public PointerUpReceiver,
                           public HoverReceiver {
public:
    Vec3 velocity;   // world units a second, along the camera's own axes
    float turn = 0;  // degrees a second

    void OnPointerDown(PointerEvent&) override { isHeld = true; }
    void OnPointerUp(PointerEvent&) override { isHeld = false; }
    void OnPointerEnter(PointerEvent&) override {}
    void OnPointerExit(PointerEvent&) override { isHeld = false; }
    void OnFrame() override {
        if (!isHeld || !Camera::Main()) return;
        Node& camera = Camera::Main()->GetNode();
        const float seconds = static_cast<float>(Clock::FrameTime());
        camera.SetPosition(camera.ToWorld(velocity * seconds));
        camera.SetLocalAngles(camera.LocalAngles() + Vec3{0, turn * seconds, 0});
    }

private:
    bool isHeld = false;
};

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
        auto* button = Child(flight.path).Attach<CameraFlightButton>();
        button->velocity = flight.velocity;
        button->turn = flight.turn;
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
