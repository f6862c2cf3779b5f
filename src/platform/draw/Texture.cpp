/*
 * Keeps the pixels of a texture in memory, four bytes each, with smaller mip levels derived from
 * them on demand. Pixels are either given at construction or made by a source function at the
 * first read; only the latter can be dropped and made again. Writing changes the full image,
 * records the region for the next upload and refreshes the levels that already exist.
 */
#include "platform/draw/Texture.h"

#include <cstring>
#include <utility>

#include "platform/core/LargeVector.h"

namespace Platform {

Texture::Texture(std::string name, int width, int height, std::vector<uint8_t> pixels)
    : name(std::move(name)), width(std::max(width, 1)), height(std::max(height, 1)), pixels(std::move(pixels)) {
    // Pixels of the wrong length are cut or padded with zeros, so later code can index the whole
    // image.
    const size_t size = size_t(4) * this->width * this->height;
    if (this->pixels.empty())
        FillWithZeros(this->pixels, size);
    else
        this->pixels.resize(size);
}

Texture::Texture(std::string name, int width, int height, Source source)
    : name(std::move(name)),
      width(std::max(width, 1)),
      height(std::max(height, 1)),
      hasPixels(false),
      source(std::move(source)) {}

Texture::~Texture() = default;

void Texture::MakePixels() const {
    std::lock_guard lock(making);
    // Another thread may have made them while this one waited for the lock.
    if (hasPixels) return;
    pixels = source();
    pixels.resize(size_t(4) * width * height);
    // Set last, because Pixels() checks it without the lock.
    hasPixels = true;
}

void Texture::DropPixels() const {
    std::lock_guard lock(making);
    // Without a source the pixels could not be made again.
    if (!hasPixels || !source) return;
    hasPixels = false;
    pixels = {};
    smaller.clear();
}

void Texture::Write(int x, int y, int w, int h, const uint8_t* source) {
    Box part{std::max(x, 0), std::max(y, 0), std::min(x + w, width), std::min(y + h, height)};
    if (part.IsEmpty()) return;
    recolored.reset();
    Pixels();
    // Cleared after Pixels() has used it; from now on DropPixels keeps the pixels, as the source
    // would not reproduce the edit.
    this->source = nullptr;
    // Rows of the input stay w pixels apart even when clipped: with x = -2, each copy starts 2
    // pixels into its row.
    for (int row = part.top; row < part.bottom; ++row)
        std::memcpy(&pixels[(size_t(row) * width + part.left) * 4], source + (size_t(row - y) * w + part.left - x) * 4,
                    size_t(part.right - part.left) * 4);

    // Small, scattered regions such as new glyphs are uploaded separately; too many are merged into one.
    constexpr size_t mostParts = 32;
    changed.push_back(part);
    if (changed.size() > mostParts) {
        Box all = part;
        for (const Box& box : changed)
            all = {std::min(all.left, box.left), std::min(all.top, box.top), std::max(all.right, box.right),
                   std::max(all.bottom, box.bottom)};
        changed = {all};
    }
    for (int number = 1; number <= static_cast<int>(smaller.size()); ++number) {
        // Rounds outwards so that partly touched pixels are recomputed: columns 3 to 6 become 1 to
        // 3.
        part = {part.left / 2, part.top / 2, (part.right + 1) / 2, (part.bottom + 1) / 2};
        Shrink(number, part);
    }
}

Texture::Level Texture::GetLevel(int number) const {
    Level level{width, height, Pixels().data()};
    for (int i = 0; i < number && (level.width > 1 || level.height > 1); ++i) {
        // Entry i holds level i + 1, and each level is shrunk from the one before.
        if (i == static_cast<int>(smaller.size())) {
            int w = (level.width + 1) / 2, h = (level.height + 1) / 2;
            smaller.push_back({w, h, {}});
            FillWithZeros(smaller.back().pixels, size_t(4) * w * h);
            Shrink(i + 1, {0, 0, w, h});
        }
        level = {smaller[i].width, smaller[i].height, smaller[i].pixels.data()};
    }
    return level;
}

Texture::Level Texture::SizeOfLevel(int number) const {
    Level level{width, height, nullptr};
    // Must round as GetLevel does: 5 x 3 gives 3 x 2, 2 x 1, then 1 x 1.
    for (; number > 0 && (level.width > 1 || level.height > 1); --number)
        level = {(level.width + 1) / 2, (level.height + 1) / 2, nullptr};
    return level;
}

// Each pixel becomes the mean of the four that it covers; an odd last row or column counts twice.
void Texture::Shrink(int number, Box part) const {
    const uint8_t* from = number == 1 ? pixels.data() : smaller[number - 2].pixels.data();
    int fromWidth = number == 1 ? width : smaller[number - 2].width;
    int fromHeight = number == 1 ? height : smaller[number - 2].height;
    Smaller& to = smaller[number - 1];
    for (int y = part.top; y < part.bottom; ++y) {
        const uint8_t* upper = from + size_t(4) * fromWidth * (y * 2);
        const uint8_t* lower = from + size_t(4) * fromWidth * std::min(y * 2 + 1, fromHeight - 1);
        uint8_t* out = &to.pixels[(size_t(y) * to.width + part.left) * 4];
        for (int x = part.left; x < part.right; ++x) {
            // Byte offsets of the two source columns. At width 5, x = 2 gives 16 for both.
            int a = x * 8, b = std::min(x * 2 + 1, fromWidth - 1) * 4;
            for (int c = 0; c < 4; ++c)
                *out++ = static_cast<uint8_t>((upper[a + c] + upper[b + c] + lower[a + c] + lower[b + c] + 2) / 4);
        }
    }
}

}
