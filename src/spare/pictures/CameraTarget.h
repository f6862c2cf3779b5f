#pragma once
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "services/render/RenderTexture.h"

namespace Game {

// Stands beside a camera and draws its picture into a texture in every frame in which the camera is enabled.
class CameraTarget : public Component {
public:
    RenderTexturePtr targetTexture;

    void Render() {
        if (auto* camera = GetNode().Get<Camera>(); camera && camera->IsEnabled() && targetTexture)
            targetTexture->Draw(*camera);
    }
    void OnLate() override { Render(); }
};

}
