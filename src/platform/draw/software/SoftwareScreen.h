#pragma once
// A software rasteriser for screenshots, tests and machines without a graphics card. The same list gives the same
// pixels on every machine.
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

class DrawList;

class SoftwareScreen {
public:
    SoftwareScreen(int width, int height) { SetSize(width, height); }
    void SetSize(int newWidth, int newHeight);
    int Width() const { return width; }
    int Height() const { return height; }

    void Clear(Color color = {0, 0, 0, 1});
    void Draw(const DrawList& list);
    // Gives the pixels of Clear and Draw, but paints only the tiles that differ from the last Update, and returns them.
    // Like a graphics card it takes the textures' notes of changes, so only one screen may be updated from a texture.
    std::vector<Texture::Box> Update(const DrawList& list, Color background);

    // Rows from the top, premultiplied RGBA with red lowest.
    const std::vector<uint32_t>& Pixels() const { return pixels; }
    uint32_t PixelAt(int x, int yFromTop) const { return pixels[size_t(yFromTop) * width + x]; }

private:
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;
    struct Frame;
    std::shared_ptr<Frame> last;  // what Update painted; null if the pixels have changed since
};

}
