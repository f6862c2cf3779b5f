#pragma once
// One frame as a list of coloured, textured triangles. Drawables append to it, and WindowScreen or SoftwareScreen
// renders it. Consecutive triangles with the same texture and clip share a draw call.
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

// Returns the mip level whose texels are about the size of screen pixels for this triangle.
int LevelFor(const Texture& texture, const DrawVertex& a, const DrawVertex& b, const DrawVertex& c);

enum class Blend : uint8_t { Normal, Add };

struct DrawCall {
    bool Takes(const TexturePtr& wanted, int wantedLevel, Blend wantedBlend, const Rect* wantedClip) const {
        return texture == wanted && level == wantedLevel && blend == wantedBlend &&
               clipped == (wantedClip != nullptr) && (!clipped || clip == *wantedClip);
    }
    bool GoesWith(const DrawCall& other) const {
        return Takes(other.texture, other.level, other.blend, other.clipped ? &other.clip : nullptr);
    }
    TexturePtr texture;  // null for a plain colour
    Blend blend = Blend::Normal;
    bool clipped = false;
    Rect clip;  // screen pixels
    uint32_t firstIndex = 0, indexCount = 0;
    int level = 0;         // the mip level, chosen from the first triangle when the list is batched
    bool inWorld = false;  // its level follows the zoom, not its triangles
};

class DrawList {
public:
    void Clear();
    void SetView(const Rect& screenPixels) { view = screenPixels; }  // anything outside is culled

    // State for the following draws: the local-to-screen transform, the tint and the clip.
    void SetPlacement(const Affine& toScreen) { placement = toScreen; }
    const Affine& Placement() const { return placement; }
    void SetTint(Color tint) { color = tint, isNewPart = true; }
    // Says that what follows stands in the world, at so many pixels for a layout unit; 0 ends that. There the zoom
    // alone picks a sprite's mipmap, so large and small trees stay in one call.
    void SetWorldZoom(float pixelsPerUnit) { worldZoom = pixelsPerUnit; }
    Color Tint() const { return color; }
    void PushClip(const Rect& screenPixels);  // intersected with the current clip
    void PopClip();
    const Rect* Clip() const { return clips.empty() ? nullptr : &clips.back(); }
    bool IsOutside(const Rect& rect) const;  // of the clip or the view, so that nothing in it would be seen

    // Rectangles are in local space. Sprites with a border are nine-sliced, and `borderScale` scales the border. `part`
    // crops the result, in fractions of the rectangle.
    void AddSprite(const Sprite& sprite, const Rect& rect, Color color = {}, Blend blend = Blend::Normal,
                   float borderScale = 1, const Rect& part = {0, 0, 1, 1});
    // Draws a radial fill that starts at twelve o'clock; `share` is 0 to 1.
    void AddPie(const Sprite& sprite, const Rect& rect, float share, bool clockwise, Color color = {});
    void AddQuad(const TexturePtr& texture, const Rect& rect, const Rect& texels, Color color = {},
                 Blend blend = Blend::Normal);
    void AddRect(const Rect& rect, Color color);
    // Texture coordinates are relative to the sprite, 0 to 1, y down. `tints` optionally colours each vertex.
    void AddMesh(const Sprite& sprite, std::span<const Vec2> points, std::span<const Vec2> texels,
                 std::span<const uint16_t> corners, Color color = {}, Blend blend = Blend::Normal,
                 std::span<const Color> tints = {});

    // Merges draw calls that share a texture, reordering them past calls that they do not overlap, so the image is
    // unchanged. Triangles added under one SetTint stay together. Call it once the frame is complete.
    void Batch();

    const std::vector<DrawVertex>& Vertices() const { return vertices; }
    const std::vector<uint32_t>& Indices() const { return indices; }
    const std::vector<DrawCall>& Calls() const { return calls; }

private:
    uint32_t Begin(const TexturePtr& texture, Blend blend);
    void ChooseWorldLevel(const Sprite& sprite);
    Rect BoundsOf(const DrawCall& call) const;
    void AddVertex(Vec2 point, Vec2 texel, uint32_t packed) {
        vertices.push_back({placement.Apply(point), texel, packed});
    }
    void AddIndices(uint32_t first, std::initializer_list<uint32_t> corners);
    uint32_t Pack(Color color) const;
    std::vector<DrawVertex> vertices;
    std::vector<uint32_t> indices, batchedIndices;
    std::vector<DrawCall> calls, batchedCalls;
    std::vector<Rect> clips;
    Rect view;  // empty: everything is in view
    Affine placement;
    Color color;
    float worldZoom = 0;
    int worldLevel = 0;  // of the sprite that is being added
    bool isNewPart = false;
};

}
