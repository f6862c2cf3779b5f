#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "framework/Game.h"
#include "framework/SubSystem.h"
#include "platform/draw/Texture.h"

namespace Game {

// Makes the blank texture that stands in for a picture until ReadPicture has decoded it. It keeps no textures.
class Texture2DFactory : public GlobalSystem<Texture2DFactory> {
public:
    TexturePtr CreateTexture(std::string name) const {
        constexpr int edge = 2;
        return std::make_shared<Texture>(std::move(name), edge, edge, std::vector<uint8_t>(edge * edge * 4));
    }
    void DestroyTexture(TexturePtr& texture) const { texture = nullptr; }  // its last user frees it
};

}
