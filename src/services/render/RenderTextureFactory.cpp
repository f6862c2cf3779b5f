#include "services/render/RenderTextureFactory.h"

#include <utility>

#include "platform/core/Guard.h"

namespace Game {

RenderTexturePtr RenderTextureFactory::Create(std::string name, int width, int height, int depth) {
    RenderTexturePtr rt;
    if (auto& idle = unusedRenderTexture[{width, height, depth}]; !idle.empty()) {
        rt = std::move(idle.back());
        idle.pop_back();
    } else {
        Guarded("making a render texture", [&] { rt = std::make_shared<RenderTexture>(width, height, depth); });
        if (!rt) return nullptr;
        rt->antiAliasing = antiAliasing;
    }
    rt->name = std::move(name);
    usingRenderTexture.insert(rt);
    return rt;
}

void RenderTextureFactory::Destroy(const RenderTexturePtr& rt) {
    if (!usingRenderTexture.erase(rt)) return;
    auto& idle = unusedRenderTexture[{rt->width, rt->height, rt->depth}];
    if (idle.size() < MaxCountAKey)
        idle.push_back(rt);
    else
        rt->Release();
}

void RenderTextureFactory::ClearUnUsed() {
    for (const auto& [key, idle] : std::exchange(unusedRenderTexture, {}))
        for (const auto& rt : idle) rt->Release();
}

void RenderTextureFactory::SetAntiAliasing(int level) {
    antiAliasing = level;
    for (const auto& rt : usingRenderTexture) rt->antiAliasing = level;
    for (const auto& [key, idle] : unusedRenderTexture)
        for (const auto& rt : idle) rt->antiAliasing = level;
}

void RenderTextureFactory::Release() {
    for (const auto& rt : std::exchange(usingRenderTexture, {})) rt->Release();
    ClearUnUsed();
}

}
