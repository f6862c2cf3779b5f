#pragma once
#include <string>

#include "platform/time/Timers.h"
#include "platform/widgets/Image.h"
#include "spare/pictures/CameraTarget.h"

namespace Game {

// Shows what a camera sees in a raw image, live for a while after each request. It holds a texture of the image's size
// from the factory until it is disposed of or destroyed.
class SceneRenderer : public Object {
public:
    SceneRenderer(std::string name, Camera& camera, RawImage& image);
    SceneRenderer(const SceneRenderer&) = delete;
    ~SceneRenderer() override { SceneRenderer::Dispose(); }

    void Render(float time);  // draws now, and switches the camera off after so many seconds
    virtual void Dispose();

private:
    Ref<Camera> camera;
    Ref<CameraTarget> target;
    Ref<RawImage> image;
    RenderTexturePtr rt;
    TimerHandle switchOff;
};

}
