#include "platform/draw/software/Scanline.h"

#include <algorithm>
#include <cstdlib>
#include <cstring>

// Where the processor may have 256-bit registers, a loop is compiled twice and chosen at the start.
#if defined(__x86_64__) && defined(__GLIBC__) && !defined(__SANITIZE_THREAD__)
#define FOR_EACH_PROCESSOR [[gnu::target_clones("avx2", "default")]]
#else
#define FOR_EACH_PROCESSOR
#endif
// Blocks are passed only to functions that are always inlined, so their calling convention does not matter.
#define INLINED [[gnu::always_inline]] inline
#pragma GCC diagnostic ignored "-Wpsabi"

namespace Platform::Scanline {

namespace {

using Pixels = uint32_t __attribute__((vector_size(4 * Block)));
using Integers = int32_t __attribute__((vector_size(4 * Block)));
using Floats = float __attribute__((vector_size(4 * Block)));
using Pairs = uint64_t __attribute__((vector_size(4 * Block)));
using Words = uint16_t __attribute__((vector_size(4 * Block)));  // two channels of each pixel
using Bytes = uint8_t __attribute__((vector_size(4 * Block)));

constexpr Integers Lanes{0, 1, 2, 3, 4, 5, 6, 7};

template <class T>
INLINED T Load(const void* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}
INLINED void Store(uint32_t* to, const Pixels& pixels) {
    std::memcpy(to, &pixels, sizeof pixels);
}

INLINED Words RedBlue(const Pixels& pixels) {
    return Words(pixels) & 255;
}
INLINED Words GreenAlpha(const Pixels& pixels) {
    return Words(pixels) >> 8;
}
INLINED Pixels Join(const Words& redBlue, const Words& greenAlpha) {
    return Pixels(redBlue | greenAlpha << 8);
}
// Repeats a number for both channels of its pixel.
INLINED Words Twice(const Pixels& numbers) {
    return Words(numbers | numbers << 16);
}
// Divides products of two bytes by 255 exactly.
INLINED Words By255(const Words& product) {
    Words rounded = product + 128;
    return (rounded + (rounded >> 8)) >> 8;
}
INLINED Pixels Multiply(const Pixels& a, const Pixels& b) {
    return Join(By255(RedBlue(a) * RedBlue(b)), By255(GreenAlpha(a) * GreenAlpha(b)));
}
// The share is in 1/256. The difference may wrap around; the sum is right again.
INLINED Words Between(const Words& from, const Words& to, const Words& share) {
    return ((from << 8) + (to - from) * share + 128) >> 8;
}

// Two neighbouring texels for each pixel of a block.
struct Neighbours {
    Pixels left, right;
};

template <class PairAt>
INLINED Neighbours Gather(PairAt pairAt) {
    // In this order the shuffles stay within the halves of a register.
    auto a = Pixels(Pairs{pairAt(0), pairAt(1), pairAt(4), pairAt(5)});
    auto b = Pixels(Pairs{pairAt(2), pairAt(3), pairAt(6), pairAt(7)});
    return {__builtin_shufflevector(a, b, 0, 2, 8, 10, 4, 6, 12, 14),
            __builtin_shufflevector(a, b, 1, 3, 9, 11, 5, 7, 13, 15)};
}

INLINED Pixels Filter(const Neighbours& upper, const Neighbours& lower, const Walk& walk) {
    Words across = Twice((uint32_t(walk.u) + Pixels(Lanes) * uint32_t(walk.du)) >> 8 & 255);
    Words down = Twice((uint32_t(walk.v) + Pixels(Lanes) * uint32_t(walk.dv)) >> 8 & 255);
    return Join(Between(Between(RedBlue(upper.left), RedBlue(lower.left), down),
                        Between(RedBlue(upper.right), RedBlue(lower.right), down), across),
                Between(Between(GreenAlpha(upper.left), GreenAlpha(lower.left), down),
                        Between(GreenAlpha(upper.right), GreenAlpha(lower.right), down), across));
}

// Returns whether there is a texel on both sides of a position.
INLINED bool IsInside(int at, int size) {
    return at >= 0 && at >> 16 < size - 1;
}

INLINED uint64_t ClampedPair(const Texture::Level& level, const Walk& at, int rowsDown) {
    const uint8_t* row =
        level.pixels + size_t(4) * level.width * std::clamp((at.v >> 16) + rowsDown, 0, level.height - 1);
    return Load<uint32_t>(row + 4 * std::clamp(at.u >> 16, 0, level.width - 1)) |
           uint64_t(Load<uint32_t>(row + 4 * std::clamp((at.u >> 16) + 1, 0, level.width - 1))) << 32;
}

// The next scanlines need these rows, which lie too far apart for the processor to guess.
INLINED void PrefetchBelow(const uint8_t* texel, size_t pitch) {
    __builtin_prefetch(texel + 4 * pitch, 0, 2);
    __builtin_prefetch(texel + 5 * pitch, 0, 2);
}

INLINED Pixels FetchAnyBlock(const Texture::Level& level, const Walk& walk) {
    const size_t pitch = size_t(4) * level.width;
    const Walk last = walk.After(Block - 1);
    if (!IsInside(walk.u, level.width) || !IsInside(last.u, level.width) || !IsInside(walk.v, level.height) ||
        !IsInside(last.v, level.height)) {
        uint64_t upper[Block], lower[Block];
        for (int i = 0; i < Block; ++i)
            upper[i] = ClampedPair(level, walk.After(i), 0), lower[i] = ClampedPair(level, walk.After(i), 1);
        return Filter(Gather([&](int i) { return upper[i]; }), Gather([&](int i) { return lower[i]; }), walk);
    }
    const uint8_t* texels[Block];
    for (int i = 0; i < Block; ++i)
        texels[i] = level.pixels + pitch * ((walk.v + i * walk.dv) >> 16) + 4 * ((walk.u + i * walk.du) >> 16);
    PrefetchBelow(texels[0], pitch);
    return Filter(Gather([&](int i) { return Load<uint64_t>(texels[i]); }),
                  Gather([&](int i) { return Load<uint64_t>(texels[i] + pitch); }), walk);
}

INLINED bool IsZero(const Pixels& pixels) {
    auto pairs = Pairs(pixels);
    pairs |= __builtin_shufflevector(pairs, pairs, 2, 3, 0, 1);
    return (pairs[0] | pairs[1]) == 0;
}

// Most sprites are not turned and shrink by less than two. A block of them lies within two blocks of two rows of
// texels, which are read whole. Returns how many pixels it could fetch that way.
INLINED int FetchUpright(uint32_t* line, int count, const Texture::Level& level, Walk walk) {
    if (walk.dv != 0 || std::abs(walk.du) > 2 * 65536 || !IsInside(walk.v, level.height)) return 0;
    const size_t pitch = size_t(4) * level.width;
    const uint8_t* row = level.pixels + pitch * (walk.v >> 16);
    const bool isCopy = walk.du == 65536 && ((walk.u | walk.v) & 0xFF00) == 0;
    const int back = std::min(walk.du * (Block - 1), 0);  // a mirrored block begins at its right
    int x = 0;
    for (; x < count; x += Block, walk.u += Block * walk.du) {
        int first = (walk.u + back) >> 16;
        if (first < 0 || first + 2 * Block > level.width) break;
        const uint8_t* texels = row + 4 * first;
        PrefetchBelow(texels + sizeof(Pixels), pitch);
        auto upper = Load<Pixels>(texels), upperRest = Load<Pixels>(texels + sizeof upper);
        auto lower = Load<Pixels>(texels + pitch), lowerRest = Load<Pixels>(texels + pitch + sizeof lower);
        // Much of a drawing is empty or of one colour.
        Pixels same = Pixels{} + Load<uint32_t>(texels);
        if (isCopy || IsZero((upper ^ same) | (upperRest ^ same) | (lower ^ same) | (lowerRest ^ same))) {
            Store(line + x, upper);
            continue;
        }
        Integers left = ((walk.u + Lanes * walk.du) >> 16) - first;
        Store(line + x,
              Filter({__builtin_shuffle(upper, upperRest, left), __builtin_shuffle(upper, upperRest, left + 1)},
                     {__builtin_shuffle(lower, lowerRest, left), __builtin_shuffle(lower, lowerRest, left + 1)}, walk));
    }
    return x;
}

INLINED Pixels Over(const Pixels& below, const Pixels& above) {
    Words rest = Twice(255 - (above >> 24));
    return above + Join(By255(RedBlue(below) * rest), By255(GreenAlpha(below) * rest));
}

INLINED Pixels Sum(const Pixels& below, const Pixels& above) {
    Bytes room = ~Bytes(below), added = Bytes(above);
    return Pixels(Bytes(below) + (added < room ? added : room));
}

template <class PixelOrBlock>
INLINED PixelOrBlock SwapRedAndBlue(const PixelOrBlock& pixels) {
    return (pixels & 0xFF00FF00) | (pixels & 255) << 16 | (pixels >> 16 & 255);
}

// The pixels behind the target may belong to another thread, so the last block goes through a copy.
template <Pixels (&Mix)(const Pixels&, const Pixels&)>
INLINED void BlendWith(uint32_t* target, const uint32_t* line, int count) {
    int x = 0;
    for (; x + Block <= count; x += Block) Store(target + x, Mix(Load<Pixels>(target + x), Load<Pixels>(line + x)));
    if (x == count) return;
    Pixels last{};
    std::memcpy(&last, target + x, size_t(4) * (count - x));
    last = Mix(last, Load<Pixels>(line + x));
    std::memcpy(target + x, &last, size_t(4) * (count - x));
}

}

FOR_EACH_PROCESSOR void Fetch(uint32_t* line, int count, const Texture::Level& source, Walk walk) {
    const Texture::Level level = source;  // a copy, which writing to the line cannot change
    for (int x = 0; x < count;) {
        int done = FetchUpright(line + x, count - x, level, walk);
        if (done == 0) Store(line + x, FetchAnyBlock(level, walk)), done = Block;
        x += done;
        walk = walk.After(done);
    }
}

FOR_EACH_PROCESSOR void Tint(uint32_t* line, int count, uint32_t color) {
    for (int x = 0; x < count; x += Block) Store(line + x, Multiply(Load<Pixels>(line + x), Pixels{} + color));
}

FOR_EACH_PROCESSOR void Tint(uint32_t* line, int count, const Gradient& gradient, int firstX) {
    for (int x = 0; x < count; x += Block) {
        Floats at = __builtin_convertvector(Lanes + (firstX + x), Floats);
        Pixels tint{};
        for (int channel = 0; channel < 4; ++channel) {
            Floats value = gradient.start[channel] + gradient.step[channel] * at;
            value = value > 0 ? value : 0;
            value = value < 255 ? value : 255;
            tint |= Pixels(__builtin_convertvector(value + 0.5f, Integers)) << 8 * channel;
        }
        Store(line + x, Multiply(Load<Pixels>(line + x), tint));
    }
}

uint32_t Fade(uint32_t pixel, int share) {
    auto scale = [share](uint32_t channels) {
        uint32_t product = (channels & 0x00FF00FF) * share + 0x00800080;
        return (product + (product >> 8 & 0x00FF00FF)) >> 8 & 0x00FF00FF;
    };
    return scale(pixel) | scale(pixel >> 8) << 8;
}

FOR_EACH_PROCESSOR void BlendOver(uint32_t* target, const uint32_t* line, int count) {
    BlendWith<Over>(target, line, count);
}

FOR_EACH_PROCESSOR void BlendAdd(uint32_t* target, const uint32_t* line, int count) {
    BlendWith<Sum>(target, line, count);
}

FOR_EACH_PROCESSOR void CopyBlueFirst(uint32_t* target, const uint32_t* source, int count) {
    int x = 0;
    for (; x + Block <= count; x += Block) Store(target + x, SwapRedAndBlue(Load<Pixels>(source + x)));
    for (; x < count; ++x) target[x] = SwapRedAndBlue(source[x]);
}

}
