#include "spare/pictures/SceneRenderer.h"

#include <utility>

#include "platform/App.h"
#include "services/render/RenderTextureFactory.h"

namespace Game {

SceneRenderer::SceneRenderer(std::string name, Camera& camera, RawImage& image)
    : camera(&camera), target(camera.GetNode().Require<CameraTarget>()), image(&image) {
    constexpr int depth = 24;
    const Vec2 size = image.GetNode().Size();
    rt = RenderTextureFactory::Instance().Create(std::move(name), static_cast<int>(size.x), static_cast<int>(size.y),
                                                 depth);
    if (!rt) return;
    image.SetTexture(rt->GetTexture());
    target->targetTexture = rt;
}

void SceneRenderer::Render(float time) {
    if (!camera || !target) return;
    camera->SetEnabled(true);
    Guarded("drawing a scene", [this] { target->Render(); });
    switchOff.Cancel();
    switchOff = After(camera.Get(), time, [camera = camera] { camera->SetEnabled(false); });
}

void SceneRenderer::Dispose() {
    if (!rt) return;
    if (target) target->targetTexture = nullptr;
    if (image) image->SetTexture(nullptr);
    if (!App::IsQuitting()) RenderTextureFactory::Instance().Destroy(rt);
    rt = nullptr;
}

}
