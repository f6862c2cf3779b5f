#pragma once
// A dirty picture that strokes wipe away. The mask has one byte for each layout unit of the picture, so that a brush
// is equally wide on every screen; coordinates count from its lower left corner. A stroke touches only its own box,
// in the mask and in the texture, and keeps the count of clean pixels up to date.
#include <cstdint>
#include <vector>

#include "framework/Game.h"
#include "platform/draw/Texture.h"

namespace Game {

class DirtMask {
public:
    static constexpr int CleanFrom = 180;  // the alpha from which a pixel counts as clean and is no longer drawn

    explicit DirtMask(const Sprite& dirt);  // copies the pixels

    // Paints the ellipse whose foci are the two ends and whose semi-minor axis is r.
    void DrawEllipse(int x0, int y0, int x1, int y1, int r);

    float CleanShare() const;       // of the pixels that were dirty; 1 if there were none
    int Alpha(int x, int y) const;  // 0 is dirty; 255 is clean or never was dirty
    int Width() const { return width; }
    int Height() const { return height; }
    const SpritePtr& Picture() const { return picture; }  // what is left of the dirt

    static uint8_t SafeByteAdd(int a, int b) { return static_cast<uint8_t>(b <= 225 - a ? a + b : 255); }

private:
    void Redraw(int left, int bottom, int right, int top);

    int width, height;
    std::vector<uint8_t> wear;    // Faint pixels wear off like the others, which keeps the dirt's edges smooth,
    std::vector<uint8_t> isDirt;  // but they do not count.
    int allPx = 0, finishNum = 0;

    std::vector<uint32_t> original, patch;  // the texture's pixels before any stroke; the box being written
    std::vector<int> columnOf;              // the mask's column for each of the texture's
    SpritePtr picture;
};

}
