#include "events/minigames/cleaning_game/DirtMask.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstring>
#include <utility>

namespace Game {

namespace {

// The loops over a row have no branches and work on plain arrays, so that the compiler vectorizes them.

struct Brush {
    float x0, y0, x1, y1;
    float c, d;  // half the distance between the foci; the semi-major axis
};

// Returns how many dirty pixels have become clean.
int WearRow(Brush brush, int j, int left, int right, uint8_t* __restrict wear, const uint8_t* __restrict isDirt) {
    constexpr float offectCenter = 0.74f, offectEdge = 0.016f;  // the strength on the axis and at the rim
    const float slope = (offectCenter - offectEdge) / (brush.d - brush.c);
    const float dy0 = float(j) - brush.y0, dy1 = float(j) - brush.y1;
    int cleaned = 0;
    for (int i = left; i < right; ++i) {
        float dx0 = float(i) - brush.x0, dx1 = float(i) - brush.x1;
        float halfL = (std::sqrt(dx0 * dx0 + dy0 * dy0) + std::sqrt(dx1 * dx1 + dy1 * dy1)) / 2;
        int strength = int((offectCenter - (halfL - brush.c) * slope) * 255);
        int before = wear[i], after = DirtMask::SafeByteAdd(before, halfL < brush.d ? strength : 0);
        wear[i] = static_cast<uint8_t>(after);
        cleaned += isDirt[i] & (before < DirtMask::CleanFrom) & (after >= DirtMask::CleanFrom);
    }
    return cleaned;
}

// How much of a pixel is still drawn at each wear, in 256ths.
constexpr auto DirtLeft = [] {
    std::array<uint32_t, 256> left{};
    for (int wear = 0; wear < DirtMask::CleanFrom; ++wear)
        left[wear] = 256 - 256 * wear * wear / (DirtMask::CleanFrom * DirtMask::CleanFrom);
    return left;
}();

// Scales the four premultiplied channels of each pixel, two at a time.
void FadeRow(const uint32_t* __restrict pixels, const uint32_t* __restrict shares, int count,
             uint32_t* __restrict out) {
    constexpr uint32_t pair = 0x00FF00FF;
    for (int i = 0; i < count; ++i)
        out[i] = ((pixels[i] & pair) * shares[i] >> 8 & pair) | ((pixels[i] >> 8 & pair) * shares[i] & ~pair);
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
    const int left = std::max(std::min(x0, x1) - r, 0), right = std::min(std::max(x0, x1) + r, width);
    const int bottom = std::max(std::min(y0, y1) - r, 0), top = std::min(std::max(y0, y1) + r, height);
    if (r <= 0 || left >= right || bottom >= top) return;

    const float c = std::hypot(float(x1 - x0), float(y1 - y0)) / 2;
    const Brush brush{float(x0), float(y0), float(x1), float(y1), c, std::hypot(c, float(r))};
    for (int j = bottom; j < top; ++j)
        finishNum += WearRow(brush, j, left, right, &wear[size_t(j) * width], &isDirt[size_t(j) * width]);
    Redraw(left, bottom, right, top);
}

// The texture may have more pixels than the mask, and its rows count from the top.
void DirtMask::Redraw(int left, int bottom, int right, int top) {
    Texture& texture = *picture->texture;
    const int across = texture.Width(), down = texture.Height();
    const int x = left * across / width, columns = (right * across + width - 1) / width - x;
    const int y = (height - top) * down / height, rows = ((height - bottom) * down + height - 1) / height - y;
    if (patch.size() < size_t(columns) * rows) patch.resize(size_t(columns) * rows);

    std::vector<uint32_t> shares(columns);
    for (int row = 0, sharesOf = -1; row < rows; ++row) {
        const int maskRow = (down - 1 - y - row) * height / down;
        if (std::exchange(sharesOf, maskRow) != maskRow) {
            const uint8_t* worn = &wear[size_t(maskRow) * width];
            for (int i = 0; i < columns; ++i) shares[i] = DirtLeft[worn[columnOf[x + i]]];
        }
        FadeRow(&original[size_t(y + row) * across + x], shares.data(), columns, &patch[size_t(row) * columns]);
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
