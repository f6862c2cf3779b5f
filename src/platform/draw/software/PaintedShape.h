#pragma once
// What SoftwareScreen makes of a DrawList: convex polygons that can be compared and painted a run of pixels at a time.
// Slanted outer edges are anti-aliased. Axis-aligned edges and the inner edges of a mesh snap to whole pixels, so that
// neighbours meet without a gap.
#include <array>
#include <cstdint>
#include <vector>

#include "platform/draw/DrawList.h"

namespace Platform {

// A triangle, or a quad whose texture and colour change evenly. It is valid for as long as its list is.
struct PaintedShape {
    // Replaces `shapes` with those of the list that are visible on a screen of that size, in order.
    static void Collect(const DrawList& list, int width, int height, std::vector<PaintedShape>& shapes);
    // Covers everything that decides the shape's pixels, except the content of its texture.
    uint64_t Hash() const;

    const DrawCall* call = nullptr;
    std::array<DrawVertex, 4> corners{};  // y down
    int count = 0;
    unsigned softEdges = 0;  // a bit for each edge, numbered like the corner at which it begins
    Texture::Box box;        // no pixel outside is touched
};

// Computes the pixels of one shape. It is made on the thread that owns the textures; any thread may then use it.
class ShapePainter {
public:
    struct Run {
        int from = 0, to = 0;
    };

    // The shape's part of one row of the screen.
    struct Row {
        int y = 0;
        Run touched, solid;  // `solid` is covered fully
    };

    explicit ShapePainter(const PaintedShape& shape);
    const Texture::Box& Box() const { return shape->box; }
    bool Adds() const { return shape->call->blend == Blend::Add; }
    Row RowAt(int y) const;  // y must lie in the box
    // Computes the colours of a run inside `row.touched`. `line` needs a Scanline::Block of room behind them.
    void Shade(uint32_t* line, Run run, const Row& row) const;

private:
    // A value that varies linearly across the screen.
    struct Slope {
        float dx = 0, dy = 0, origin = 0;
        float At(float x, float y) const { return origin + dx * x + dy * y; }
    };
    struct Edge {
        Vec2 from, to;   // in an order that does not depend on the shape, so that neighbours compute the same
        Slope distance;  // from the edge, growing inwards
        bool inwardsRight = false, inwardsDown = false, soft = false;
    };
    static Edge MakeEdge(Vec2 a, Vec2 b, bool clockwise, bool soft);
    static void Cut(const Edge& edge, int y, Run& touched, Run& solid);
    void Thin(uint32_t* line, Run run, int y) const;

    const PaintedShape* shape;
    std::array<Edge, 4> edges;
    bool isUpright = false;  // it fills its box
    Texture::Level level;
    Slope across, down;  // where in the level a screen pixel lies
    int du = 0, dv = 0;
    bool isPlain = true;  // it has one colour
    std::array<Slope, 4> channels;
};

}
