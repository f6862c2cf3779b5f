#include "spare/pictures/SceneRenderer2.h"

#include <utility>

namespace Game {

void SceneRenderer2::Render(float time) {
    if (!camera || !image) return;
    camera->SetEnabled(true);
    image->SetTexture(nullptr);
    image->SetColor({0, 0, 0, 0});
    coRender.Stop();
    coRender = StartShared(TakeSnapshot(time));
}

Routine SceneRenderer2::TakeSnapshot(float time) {
    co_await Seconds(time);
    co_await EndOfFrame();
    if (ctv) ctv->SetCopyRTOnce(true);
    co_await EndOfFrame();
    if (camera) camera->SetEnabled(false);
    if (!ctv || !ctv->RT) {
        Log::Error("A snapshot needs a camera with a CameraTextureVisitor and its texture");
    } else if (image) {
        image->SetTexture(ctv->RT->GetTexture());
        image->SetColor({1, 1, 1, 1});
    }
}

void SceneRenderer2::Dispose() {
    if (camera) camera->SetEnabled(false);
    if (ctv && ctv->RT) std::exchange(ctv->RT, nullptr)->Release();
    ctv = nullptr;
    coRender.Stop();
}

}
