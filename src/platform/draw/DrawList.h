#pragma once
// One frame as a list of coloured, textured triangles. Drawables write into it, a Screen shows it: through the graphics
// card, or computed in memory for shots and tests. Neighbours with the same texture and clip become one draw call.
#include <cstdint>
#include <initializer_list>
#include <span>
#include <vector>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct DrawVertex {
    Vec2 position;   // screen pixels, y up, from the lower left corner
    Vec2 texel;      // 0 to 1, y down
    uint32_t color;  // premultiplied RGBA, red lowest
};

// Which of a texture's smaller copies suits a triangle: its texels are about as large as the screen's pixels.
int LevelFor(const Texture& texture, const DrawVertex& a, const DrawVertex& b, const DrawVertex& c);

enum class Blend : uint8_t { Normal, Add };

struct DrawCall {
    bool GoesWith(const DrawCall& other) const {
        return texture == other.texture && level == other.level && blend == other.blend && clipped == other.clipped &&
               (!clipped || clip == other.clip);
    }
    TexturePtr texture;  // none: plain colour
    Blend blend = Blend::Normal;
    bool clipped = false;
    Rect clip;  // screen pixels
    uint32_t firstIndex = 0, indexCount = 0;
    int level = 0;  // once gathered: of the texture's smaller copies, the one that suits its first triangle
};

class DrawList {
public:
    void Clear();
    void SetView(const Rect& screenPixels) { view = screenPixels; }  // what lies outside is left out

    // What is drawn next: placement (local to screen pixels), colour and clip of everything around it.
    void SetPlacement(const Affine& toScreen) { placement = toScreen; }
    const Affine& Placement() const { return placement; }
    void SetTint(Color tint) { color = tint, isNewPart = true; }
    Color Tint() const { return color; }
    void PushClip(const Rect& screenPixels);  // cut by the clip around it
    void PopClip();
    const Rect* Clip() const { return clips.empty() ? nullptr : &clips.back(); }

    // Rectangles are in the local space of the placement.
    // Sprites with a border stretch only in the middle; borderScale below 1 makes the border of small ones finer.
    // `part` cuts the finished picture: shares of the rectangle.
    void AddSprite(const Sprite& sprite, const Rect& rect, Color color = {}, Blend blend = Blend::Normal,
                   float borderScale = 1, const Rect& part = {0, 0, 1, 1});
    // The part of a sprite that a clock hand has passed, starting at twelve; share 0 to 1.
    void AddPie(const Sprite& sprite, const Rect& rect, float share, bool clockwise, Color color = {});
    void AddQuad(const TexturePtr& texture, const Rect& rect, const Rect& texels, Color color = {},
                 Blend blend = Blend::Normal);
    void AddRect(const Rect& rect, Color color);
    // Texels count inside the sprite, 0 to 1, y down. Points may have tints of their own.
    void AddMesh(const Sprite& sprite, std::span<const Vec2> points, std::span<const Vec2> texels,
                 std::span<const uint16_t> corners, Color color = {}, Blend blend = Blend::Normal,
                 std::span<const Color> tints = {});

    // Once all is added: what has the same texture becomes one call, also across others that it does not touch. The
    // picture stays the same, and the graphics card has far less to do. What was added under one tint stays together.
    void Gather();

    const std::vector<DrawVertex>& Vertices() const { return vertices; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    const std::vector<DrawCall>& Calls() const { return calls; }

private:
    bool IsOutside(const Rect& rect) const;
    uint32_t Begin(const TexturePtr& texture, Blend blend);
    Rect BoundsOf(const DrawCall& call) const;
    void AddVertex(Vec2 point, Vec2 texel, uint32_t packed) {
        vertices.push_back({placement.Apply(point), texel, packed});
    }
    void AddIndices(uint32_t first, std::initializer_list<uint32_t> corners);
    uint32_t Pack(Color color) const;
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices, gatheredIndices;
    std::vector<DrawCall> calls;
    std::vector<Rect> clips;
    Rect view;  // empty: everything is in view
    Affine placement;
    Color color;
    bool isNewPart = false;
};

}
