#pragma once
#include <map>
#include <optional>
#include <vector>

#include "framework/Game.h"
#include "platform/draw/WorldSprite.h"

namespace Game {

// Packs the textures of loose sprites into a few large ones while the game runs, and gives their renderers sprites on
// those. Call GenerateLast after the last sprite. The lane does not need this: the asset builder packs its art.
class RuntimeAtlas {
public:
    struct RuntimeTextureSetting {
        int maxSize = 2048, textureCount = 1;
        void HalfSelf();
    };

    RuntimeAtlas(int64_t totalPixels, int maxSize, int maxCount);
    const RuntimeTextureSetting& TextureSetting();  // follows the device tier

    // Returns true for a sprite that is new. The renderer of a known one is queued for its replacement.
    bool AddTest(WorldSprite& renderer);
    void AddToAtlas(WorldSprite& renderer, bool needPhysicsShape);
    void GenerateLast();
    void ClearTemp();
    void ReleaseRuntimeTexture();

    std::vector<TexturePtr> TextureList;

private:
    struct TextureInfo {
        bool needPhysicsShape = false;
        SpritePtr replacement;  // null until it is packed
    };
    void Pack();

    int64_t totalSize, pendingSize = 0, dynamicTotal = 0;
    int maxTextureSize, maxTextureCount, textureIndex = 0;
    std::optional<RuntimeTextureSetting> setting;
    std::map<std::weak_ptr<const Sprite>, TextureInfo, std::owner_less<>> textureInfos;
    std::vector<Ref<WorldSprite>> pending;
};

}
