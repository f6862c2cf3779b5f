#pragma once
#include <utility>

#include "platform/core/Log.h"
#include "platform/scene/Camera.h"
#include "platform/scene/Node.h"
#include "services/render/RenderTexture.h"

namespace Game {

// Stands beside a camera and copies its next frame into `RT`, once for each request. Without `RT` a request is lost.
class CameraTextureVisitor : public Component {
public:
    RenderTexturePtr RT;

    void SetCopyRTOnce(bool wanted) { copyRTOnce = wanted; }
    bool CopyRTOnce() { return std::exchange(copyRTOnce, false); }  // reading takes the request

    void OnLate() override {
        auto* camera = GetNode().Get<Camera>();
        if (!camera || !camera->IsEnabled() || !CopyRTOnce() || !RT) return;
        RT->Draw(*camera);
        Log::Debug("Camera[{0}]:Blit a render texture", GetNode().Name());
    }

private:
    bool copyRTOnce = false;
};

}
