#include "events/minigames/cleaning_game/DirtMask.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>

namespace Game {

namespace {

// How much of a pixel is still drawn at each wear, in 256ths.
constexpr auto DirtLeft = [] {
    std::array<uint32_t, 256> left{};
    for (int wear = 0; wear < DirtMask::CleanFrom; ++wear)
        left[wear] = 256 - 256 * wear * wear / (DirtMask::CleanFrom * DirtMask::CleanFrom);
    return left;
}();

// Scales the four premultiplied channels, two at a time.
uint32_t FadePixel(uint32_t pixel, uint32_t share) {
    constexpr uint32_t pair = 0x00FF00FF;
    return ((pixel & pair) * share >> 8 & pair) | ((pixel >> 8 & pair) * share & ~pair);
}

}

DirtMask::DirtMask(const Sprite& dirt)
    : width(std::max(int(dirt.size.x), 1)),
      height(std::max(int(dirt.size.y), 1)),
      wear(size_t(width) * height),
      isDirt(wear.size()) {
    constexpr int dirtyAbove = 128;
    const int across = int(dirt.pixels.width), down = int(dirt.pixels.height);
    std::vector<uint8_t> bytes(size_t(4) * across * down);
    for (int row = 0; row < down; ++row) {
        size_t start = (size_t(dirt.pixels.y) + row) * dirt.texture->Width() + size_t(dirt.pixels.x);
        std::memcpy(&bytes[size_t(4) * across * row], &dirt.texture->Pixels()[4 * start], size_t(4) * across);
    }
    original.resize(bytes.size() / 4);
    std::memcpy(original.data(), bytes.data(), bytes.size());
    for (int column = 0; column < across; ++column) columnOf.push_back(column * width / across);

    for (int y = 0; y < height; ++y) {
        const uint8_t* row = &bytes[size_t(4) * across * (down - 1 - y * down / height)];
        for (int x = 0; x < width; ++x) allPx += isDirt[y * width + x] = row[4 * (x * across / width) + 3] > dirtyAbove;
    }

    auto sprite = std::make_shared<Sprite>();
    sprite->name = dirt.name;
    sprite->texture = std::make_shared<Texture>(dirt.name, across, down, std::move(bytes));
    sprite->pixels = {0, 0, float(across), float(down)};
    sprite->size = dirt.size;
    picture = std::move(sprite);
}

void DirtMask::DrawEllipse(int x0, int y0, int x1, int y1, int r) {
    constexpr float offectCenter = 0.74f, offectEdge = 0.016f;  // the strength on the axis and at the rim
    const int left = std::max(std::min(x0, x1) - r, 0), right = std::min(std::max(x0, x1) + r, width);
    const int bottom = std::max(std::min(y0, y1) - r, 0), top = std::min(std::max(y0, y1) + r, height);
    if (r <= 0 || left >= right || bottom >= top) return;

    const float c = std::hypot(float(x1 - x0), float(y1 - y0)) / 2, d = std::hypot(c, float(r));
    const float slope = (offectCenter - offectEdge) / (d - c);
    for (int j = bottom; j < top; ++j) {
        uint8_t* row = &wear[size_t(j) * width];
        const uint8_t* counts = &isDirt[size_t(j) * width];
        const int rise0 = (j - y0) * (j - y0), rise1 = (j - y1) * (j - y1);
        for (int i = left; i < right; ++i) {
            const int before = row[i];
            if (before == 255) continue;
            float l = std::sqrt(float((i - x0) * (i - x0) + rise0)) + std::sqrt(float((i - x1) * (i - x1) + rise1));
            if (l >= 2 * d) continue;
            row[i] = SafeByteAdd(before, int((offectCenter - (l / 2 - c) * slope) * 255));
            finishNum += counts[i] && before < CleanFrom && row[i] >= CleanFrom;
        }
    }
    Redraw(left, bottom, right, top);
}

// The texture may have more pixels than the mask, and its rows count from the top.
void DirtMask::Redraw(int left, int bottom, int right, int top) {
    Texture& texture = *picture->texture;
    const int across = texture.Width(), down = texture.Height();
    const int x = left * across / width, columns = (right * across + width - 1) / width - x;
    const int y = (height - top) * down / height, rows = ((height - bottom) * down + height - 1) / height - y;
    if (patch.size() < size_t(columns) * rows) patch.resize(size_t(columns) * rows);

    uint32_t* out = patch.data();
    const int* maskColumns = &columnOf[x];
    for (int row = y; row < y + rows; ++row) {
        const uint8_t* worn = &wear[size_t((down - 1 - row) * height / down) * width];
        const uint32_t* pixels = &original[size_t(row) * across + x];
        for (int i = 0; i < columns; ++i) *out++ = FadePixel(pixels[i], DirtLeft[worn[maskColumns[i]]]);
    }
    texture.Write(x, y, columns, rows, reinterpret_cast<const uint8_t*>(patch.data()));
}

float DirtMask::CleanShare() const {
    return allPx > 0 ? float(finishNum) / float(allPx) : 1;
}

int DirtMask::Alpha(int x, int y) const {
    size_t index = size_t(y) * width + x;
    return isDirt[index] ? wear[index] : 255;
}

}
