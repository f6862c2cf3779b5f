#pragma once
#include <map>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "framework/SubSystem.h"
#include "services/render/RenderTexture.h"

namespace Game {

// Hands out render textures and keeps a few idle ones of each size and depth for the next user.
class RenderTextureFactory : public GlobalSystem<RenderTextureFactory>, public IInitable {
public:
    static constexpr size_t MaxCountAKey = 2;

    RenderTexturePtr Create(std::string name, int width, int height, int depth);  // logs and returns null on failure
    void Destroy(const RenderTexturePtr& rt);                                     // ignores what it did not hand out
    void ClearUnUsed();
    int AntiAliasing() const { return antiAliasing; }
    void SetAntiAliasing(int level);  // of the existing textures too

    void Init() override {}
    void Release() override;

private:
    int antiAliasing = 2;
    std::map<std::tuple<int, int, int>, std::vector<RenderTexturePtr>> unusedRenderTexture;
    std::set<RenderTexturePtr> usingRenderTexture;
};

}
