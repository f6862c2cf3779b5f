#pragma once
// A software rasteriser for screenshots, tests and machines without a graphics card. The same list gives the same
// pixels on every machine.
#include <cstdint>
#include <string>
#include <vector>

#include "platform/core/Math.h"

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

    // Rows from the top, premultiplied RGBA with red lowest.
    const std::vector<uint32_t>& Pixels() const { return pixels; }
    uint32_t PixelAt(int x, int yFromTop) const { return pixels[size_t(yFromTop) * width + x]; }

private:
    int width = 0, height = 0;
    std::vector<uint32_t> pixels;
};

}
