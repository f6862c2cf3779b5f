/*
 * Keeps a shared list of living cameras, picks one from it by role, and turns its size and node
 * position into the transform from world space to pixels.
 */
#include "platform/scene/Camera.h"

#include <vector>

#include "platform/scene/Node.h"
#include "platform/scene/Screen.h"

namespace Platform {

namespace {

std::vector<Camera*> cameras;  // in order of creation

float InterfaceSize() {
    return Screen::CanvasSize().y / 2 / Screen::unitsPerWorldUnit;
}

}

void Camera::OnCreate() {
    cameras.push_back(this);
}
void Camera::OnDestroy() {
    std::erase(cameras, this);
}

Camera* Camera::Find(Role role) {
    Camera* found = nullptr;
    // A later camera replaces the found one unless that would swap an active camera for an
    // inactive one.
    for (Camera* camera : cameras)
        if (camera->role == role && (!found || camera->IsActiveAndEnabled() || !found->IsActiveAndEnabled()))
            found = camera;
    return found;
}

void Camera::SetRole(Role value) {
    role = value;
    GetNode().MarkDirty();
}

float Camera::OrthographicSize() const {
    return size > 0 ? size : InterfaceSize();
}

void Camera::SetOrthographicSize(float value) {
    if (size == value) return;
    size = value;
    GetNode().MarkDirty();
}

Affine Camera::ViewOf(const Camera* camera) {
    float w = static_cast<float>(Screen::Width()), h = static_cast<float>(Screen::Height());
    // Pixels per world unit: a screen 1000 pixels high and a size of 5 give 100. The offsets below
    // put the camera's position, or the origin without a camera, at the middle of the screen.
    float scale = h / 2 / (camera ? camera->OrthographicSize() : InterfaceSize());
    Vec2 at = camera ? camera->GetNode().Position().XY() : Vec2{};
    return {scale, 0, 0, scale, w / 2 - at.x * scale, h / 2 - at.y * scale};
}

}

template const Platform::ComponentType& Platform::TypeOf<Platform::Camera>();
