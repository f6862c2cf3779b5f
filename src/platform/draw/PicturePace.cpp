#include "platform/draw/PicturePace.h"

#include <algorithm>
#include <cstdlib>

#include "platform/core/Clock.h"

namespace Platform {

namespace {

// How little a picture must change in one frame to stand for several. The slowest pace comes first.
struct Calm {
    int frames;
    float pixels;
    int shades;  // of 255
};
constexpr Calm Paces[] = {{.frames = 3, .pixels = 0.25f, .shades = 1}, {.frames = 2, .pixels = 1, .shades = 2}};
constexpr int LowestRateToSlow = 60;

bool StaysWithin(const DrawVertex& from, const DrawVertex& to, float pixels, int shades) {
    const Vec2 way = to.position - from.position;
    if (way.x * way.x + way.y * way.y > pixels * pixels || !(from.texel == to.texel)) return false;
    for (int shift = 0; shift < 32 && from.color != to.color; shift += 8)
        if (std::abs(int(from.color >> shift & 255) - int(to.color >> shift & 255)) > shades) return false;
    return true;
}

}

void PicturePace::Compare(const DrawList& list) {
    // A film moves without moving a vertex: it brings new textures, or writes to the old ones.
    const bool hasNewPixels = std::ranges::any_of(list.Calls(), [&](const DrawCall& call) {
        if (!call.texture) return false;
        return !call.texture->changed.empty() || std::ranges::find(textures, call.texture.get()) == textures.end();
    });
    auto fits = [&](const Calm& calm) {
        return std::ranges::equal(vertices, list.Vertices(), [&](const DrawVertex& from, const DrawVertex& to) {
            return StaysWithin(from, to, calm.pixels * static_cast<float>(frames), calm.shades * frames);
        });
    };
    const Calm* calm = std::ranges::find_if(Paces, fits);
    const bool maySlow = calm != std::end(Paces) && !hasNewPixels && Clock::TargetFrameRate() >= LowestRateToSlow;
    frames = maySlow ? calm->frames : 1;

    vertices = list.Vertices();
    textures.clear();
    for (const DrawCall& call : list.Calls()) textures.push_back(call.texture.get());
}

}
