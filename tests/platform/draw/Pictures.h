/*
 * Textures and sprites are built from 32 bit pixels, and a DrawList is turned back into letters,
 * so that a test can state a whole picture as a string. Both ends share the colour constants: a
 * pixel made from Red and drawn unchanged comes back as R.
 */
#pragma once
// Small pictures for tests, and what a screen shows as text.
#include <cstring>
#include <string>
#include <vector>

#include "platform/draw/DrawList.h"
#include "platform/draw/Texture.h"
#include "platform/draw/software/SoftwareScreen.h"

// Alpha is the highest byte and red the lowest, which on a little endian machine gives the bytes
// r, g, b, a in memory.
constexpr uint32_t Black = 0xFF000000, White = 0xFFFFFFFF, Red = 0xFF0000FF, Green = 0xFF00FF00, Blue = 0xFFFF0000;

inline Platform::TexturePtr MakeTexture(int width, int height, const std::vector<uint32_t>& pixels) {
    // The caller must give width times height pixels; the count is not checked here.
    std::vector<uint8_t> bytes(pixels.size() * 4);
    std::memcpy(bytes.data(), pixels.data(), bytes.size());
    return std::make_shared<Platform::Texture>("test", width, height, std::move(bytes));
}

inline Platform::TexturePtr WhiteTexture(int width, int height) {
    return MakeTexture(width, height, std::vector(size_t(width) * height, White));
}

inline Platform::Sprite MakeSprite(Platform::TexturePtr texture) {
    Platform::Sprite sprite;
    sprite.pixels = {0, 0, float(texture->Width()), float(texture->Height())};
    sprite.size = sprite.pixels.Size();
    // Moved last, because the lines above still read the size from it.
    sprite.texture = std::move(texture);
    return sprite;
}

// One letter a pixel, rows from the top.
inline std::string Show(const Platform::DrawList& list, int width, int height) {
    // A new screen is black, so a dot also stands for a place where nothing was drawn.
    Platform::SoftwareScreen screen(width, height);
    screen.Draw(list);
    std::string rows;
    for (int y = 0; y < height; ++y, rows += '\n')
        for (int x = 0; x < width; ++x) switch (screen.PixelAt(x, y)) {
                case Black: rows += '.'; break;
                case White: rows += 'W'; break;
                case Red: rows += 'R'; break;
                case Green: rows += 'G'; break;
                case Blue: rows += 'B'; break;
                // The colours must match exactly, so blended or smoothed pixels end up here.
                default: rows += '?';
            }
    return rows;
}
