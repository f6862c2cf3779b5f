#include "decoration/world/streaming/OpUtils.h"

#include "platform/assets/Assets.h"
#include "platform/draw/WorldRenderer.h"
#include "platform/scene/Node.h"

namespace Game::OpUtils {

void ReplaceDefaultShader(WorldRenderer& renderer) {
    static const MaterialPtr shared = std::make_shared<Material>(Material{std::string(DEFAULT_SHADER_NAME)});
    if (renderer.GetMaterial() && renderer.GetMaterial()->name == DEFAULT_SHADER_NAME) renderer.SetMaterial(shared);
}

void UnloadObjFromBundleManager(std::string_view path) {
    if (!path.empty()) Assets::Release(path);
}

void UnloadSpriteAtlas(std::string_view atlasName) {
    if (!atlasName.empty()) Assets::ReleaseAtlas(atlasName);
}

void ReleaseRes(std::string_view path, Node* copy) {
    UnloadObjFromBundleManager(path);
    if (copy) copy->Destroy();
}

}
