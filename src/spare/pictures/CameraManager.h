#pragma once
#include <string>
#include <utility>

#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "spare/pictures/CameraTarget.h"

// Finds the screen's cameras, and makes further ones that draw into textures.
namespace Game::CameraManager {

inline Camera* MainCamera() {
    return Camera::Main();
}

// The camera outlives scenes.
inline Camera& CreateCamera(std::string name) {
    return *Node::Create(std::move(name), &Node::Root())->Attach<Camera>();
}
inline void DestroyCamera(Camera* camera) {
    if (camera) camera->GetNode().Destroy();
}

// The interface is drawn without a camera until somebody asks for one. A new one shows the same.
inline Camera* UICamera() {
    if (!Camera::Interface()) CreateCamera("UICamera").SetRole(Camera::Role::Interface);
    return Camera::Interface();
}

// Redraws the screen, and the texture of every camera at once, whether it is enabled or not.
inline void ReRenderAll() {
    Node::Root().MarkDirty();
    for (Camera* camera : Node::Root().GetInChildren<Camera>())
        if (auto* target = camera->GetNode().Get<CameraTarget>(); target && target->targetTexture)
            target->targetTexture->Draw(*camera);
}

}
