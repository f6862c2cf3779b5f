#pragma once
#include <memory>
#include <string>

#include "framework/Game.h"
#include "platform/draw/Texture.h"

namespace Platform {
class Camera;
}

namespace Game {

// A texture that cameras draw into and raw images show. It is painted in software, so it should be small or drawn
// seldom.
class RenderTexture {
public:
    RenderTexture(int width, int height, int depth);

    const TexturePtr& GetTexture();  // takes storage if it has none
    bool IsCreated() const { return texture != nullptr; }
    void Release() { texture = nullptr; }  // frees the storage
    void Draw(const Camera& camera);       // on a transparent background

    std::string name;
    const int width, height;
    const int depth;       // tells pooled textures apart; drawing sorts and needs no depth buffer
    int antiAliasing = 1;  // slanted edges are always smooth; from 4 on each pixel is the mean of four

private:
    TexturePtr texture;
};
using RenderTexturePtr = std::shared_ptr<RenderTexture>;

}
