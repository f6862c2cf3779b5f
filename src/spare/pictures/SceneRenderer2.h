#pragma once
#include "platform/time/Routine.h"
#include "platform/widgets/Image.h"
#include "spare/pictures/CameraTextureVisitor.h"

namespace Game {

// Shows a snapshot of what a camera sees in a raw image. The camera needs a CameraTextureVisitor with a texture.
class SceneRenderer2 : public Object {
public:
    SceneRenderer2(Camera& camera, RawImage& image)
        : camera(&camera), image(&image), ctv(camera.GetNode().Get<CameraTextureVisitor>()) {}
    SceneRenderer2(const SceneRenderer2&) = delete;
    ~SceneRenderer2() override { coRender.Stop(); }

    // Empties the image, lets the camera run for so many seconds, takes the snapshot and switches the camera off.
    void Render(float time);
    virtual void Dispose();

private:
    Routine TakeSnapshot(float time);

    Ref<Camera> camera;
    Ref<RawImage> image;
    Ref<CameraTextureVisitor> ctv;
    RoutineHandle coRender;
};

}
