#pragma once
// How the world's views let go of their resources. Whatever is still on screen keeps its pictures.
#include <string_view>

#include "framework/Game.h"

namespace Platform {
class Node;
class WorldRenderer;
}

namespace Game::OpUtils {

inline constexpr std::string_view DEFAULT_SHADER_NAME = "Basic/Sprite";

void ReplaceDefaultShader(WorldRenderer& renderer);  // materials of the default name become one shared material
void UnloadObjFromBundleManager(std::string_view path);
void UnloadSpriteAtlas(std::string_view atlasName);
void ReleaseRes(std::string_view path, Node* copy);  // also destroys the copy

}
