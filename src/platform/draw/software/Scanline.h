#pragma once
// The inner loops of SoftwareScreen, each over a run of premultiplied RGBA pixels. They compute in integers, so a pixel
// depends neither on the processor nor on where its run begins.
#include <array>
#include <cstdint>

#include "platform/draw/Texture.h"

namespace Platform::Scanline {

// The loops work on blocks of pixels. A `line` needs this much room behind its last pixel; a `target` needs none.
constexpr int Block = 8;

// A straight walk through a texture, in 1/65536 of a texel, counted between texel centres.
struct Walk {
    int u = 0, v = 0, du = 0, dv = 0;
    Walk After(int steps) const {
        return {static_cast<int>(u + int64_t(du) * steps), static_cast<int>(v + int64_t(dv) * steps), du, dv};
    }
};

// A colour that changes along a row: each channel is start + step * x, from 0 to 255.
struct Gradient {
    std::array<float, 4> start, step;
};

// Samples with bilinear filtering, clamped to the edge of the texture.
void Fetch(uint32_t* line, int count, const Texture::Level& level, Walk walk);
void Tint(uint32_t* line, int count, uint32_t color);
void Tint(uint32_t* line, int count, const Gradient& gradient, int firstX);
uint32_t Fade(uint32_t pixel, int share);  // the share is 0 to 255
// Returns how many pixels at the start of the line are opaque, in whole blocks unless all of them are.
inline int CountOpaque(const uint32_t* line, int count) {
    for (int x = 0; x < count; x += Block) {
        uint32_t all = ~0u;
        if (x + Block <= count)
            for (int i = 0; i < Block; ++i) all &= line[x + i];
        else
            for (int i = x; i < count; ++i) all &= line[i];
        if (all >> 24 != 255) return x;
    }
    return count;
}
void BlendOver(uint32_t* target, const uint32_t* line, int count);
void BlendAdd(uint32_t* target, const uint32_t* line, int count);
// Copies pixels into the order that most windows have, with blue lowest. Neither side needs room behind it.
void CopyBlueFirst(uint32_t* target, const uint32_t* source, int count);

}
