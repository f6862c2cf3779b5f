#include "program/LaneMargins.h"

#include <cmath>

#include "platform/assets/Assets.h"
#include "platform/draw/DrawList.h"
#include "platform/draw/Texture.h"

namespace Game {
namespace {

constexpr float Height = 1366, Tile = 1024;  // layout units; the hills repeat after a tile

// Its foot, from the left end of a tile and the lower edge of the window.
constexpr struct {
    const char* sprite;
    float x, y, width, height;
} things[] = {
    {"hills-far", 0, 783, 1024, 226},    {"hill-near", 0, 512, 1024, 347},     {"tree-blossom", 120, 812, 90, 104},
    {"tree-apple", 205, 806, 90, 104},   {"tree-blossom", 760, 800, 90, 104},  {"tree-apple", 840, 806, 90, 104},
    {"hill-near", -512, 332, 1024, 347}, {"tree-apple", 40, 610, 139, 161},    {"tree-blossom", 400, 640, 124, 143},
    {"fence", 540, 600, 118, 59},        {"fence", 658, 600, 118, 59},         {"tree-apple", 830, 590, 150, 174},
    {"hill-near", 0, 92, 1024, 347},     {"tree-blossom", 190, 380, 175, 202}, {"bush", 380, 390, 150, 87},
    {"tree-apple", 640, 360, 190, 220},  {"bush", 860, 350, 170, 99},          {"hill-near", -512, -137, 1024, 347},
    {"bush", 20, 60, 220, 128},          {"tree-apple", 330, 110, 217, 251},   {"bush", 560, 40, 230, 133},
    {"tree-blossom", 800, 90, 217, 251},
};

}

void DrawLaneMargins(DrawList& list, Vec2 size) {
    constexpr Color dusk{0.42f, 0.38f, 0.5f};
    const float unit = size.y / Height;
    // Hills that meet are each other's mirror image, so that no edge shows.
    auto add = [&list](const char* name, const Rect& rect, bool isMirrored = false) {
        SpritePtr sprite = Assets::FindSprite("SceneryAtlas", name);
        if (!sprite) return;
        if (isMirrored) list.SetPlacement({.a = -1, .tx = 2 * rect.x + rect.width});
        list.AddSprite(*sprite, rect);
        list.SetPlacement({});
    };
    list.SetTint(dusk);
    list.AddRect({0, 0, size.x, size.y}, Color::Hex(0x8BC653));
    add("sky", {0, size.y / 2, size.x, size.y / 2});
    const int tiles = static_cast<int>(std::ceil(size.x / (Tile * unit))) + 1;
    for (const auto& thing : things)
        for (int tile = 0; tile < tiles; ++tile)
            add(thing.sprite,
                {(thing.x + static_cast<float>(tile) * Tile) * unit, thing.y * unit, thing.width * unit,
                 thing.height * unit},
                tile % 2 != 0 && thing.width == Tile);
    list.SetTint({});
}

}
