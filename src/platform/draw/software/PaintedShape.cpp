/*
 * Turns a DrawList into polygons and works out their pixels row by row. Collect builds the shapes,
 * finds their outer slanted edges and limits their boxes to the clip. A ShapePainter prepares the
 * edges and linear slopes of one shape; its RowAt finds the run that a row touches, and Shade
 * colours a part of that run. Hard edges are all rounded by PixelFrom.
 */
#include "platform/draw/software/PaintedShape.h"

#include <algorithm>
#include <bit>
#include <cmath>

#include "platform/draw/software/Scanline.h"

namespace Platform {

namespace {

constexpr uint32_t Untinted = 0xFFFFFFFF;

// Returns the pixel whose centre is the first at or beyond a coordinate.
int PixelFrom(float at) {
    // Rounds `at - 0.5` up: 2.5 gives pixel 2, whose centre is there, and 2.6 gives pixel 3. The
    // clamp keeps the cast within the range of an int.
    float shifted = std::clamp(at, -1e6f, 1e6f) - 0.5f;
    int whole = static_cast<int>(shifted);
    return whole + (shifted > static_cast<float>(whole));
}

// Converts texels to the unit of a Scanline::Walk.
int Fixed(float texels) {
    // The unit is 1/65536 texel, so 1.5 becomes 98304. The clamp keeps the product within an int.
    float scaled = std::clamp(texels, -16000.f, 16000.f) * 65536;
    return static_cast<int>(scaled + std::copysign(0.5, scaled));
}

// A difference of up to a thousandth of a pixel counts as axis-aligned, so tiny rounding errors do
// not make an upright edge soft.
bool IsSlanted(Vec2 a, Vec2 b) {
    return std::abs(a.x - b.x) > 1e-3f && std::abs(a.y - b.y) > 1e-3f;
}

// The diagonals of a parallelogram share their middle, so the sums of opposite corners must agree,
// for positions and texels alike. Slopes taken from the first three corners then hold at the
// fourth too.
bool IsEven(const std::array<DrawVertex, 4>& c) {
    auto near = [](Vec2 a, Vec2 b, float limit) {
        return std::abs(a.x - b.x) <= limit && std::abs(a.y - b.y) <= limit;
    };
    return c[0].color == c[1].color && c[0].color == c[2].color && c[0].color == c[3].color &&
           near(c[0].position + c[2].position, c[1].position + c[3].position, 0.01f) &&
           near(c[0].texel + c[2].texel, c[1].texel + c[3].texel, 1e-5f);
}

// Returns twice the area of the first three corners; it is positive if they run clockwise.
float AreaOf(const PaintedShape& shape) {
    Vec2 a = shape.corners[1].position - shape.corners[0].position;
    Vec2 b = shape.corners[2].position - shape.corners[0].position;
    return a.x * b.y - b.x * a.y;
}

Texture::Box Common(const Texture::Box& a, const Texture::Box& b) {
    return {std::max(a.left, b.left), std::max(a.top, b.top), std::min(a.right, b.right), std::min(a.bottom, b.bottom)};
}

Texture::Box BoxOf(const PaintedShape& shape) {
    Vec2 low = shape.corners[0].position, high = low;
    for (int i = 1; i < shape.count; ++i) {
        Vec2 at = shape.corners[i].position;
        low = {std::min(low.x, at.x), std::min(low.y, at.y)};
        high = {std::max(high.x, at.x), std::max(high.y, at.y)};
    }
    // A soft edge fades out half a pixel beyond its line, so the box needs room around it.
    float reach = shape.softEdges ? 1 : 0;
    return {PixelFrom(low.x - reach), PixelFrom(low.y - reach), PixelFrom(high.x + reach), PixelFrom(high.y + reach)};
}

// A slanted edge, by the indices of its ends. It is an inner one if another shape has it the other way round.
struct SlantedEdge {
    // The first end is in the upper 32 bits and the second in the lower, so a rotation by 32 gives
    // the same edge the other way round.
    uint64_t ends;
    size_t shape;
    int side;
};

}

void PaintedShape::Collect(const DrawList& list, int width, int height, std::vector<PaintedShape>& shapes) {
    shapes.clear();
    std::vector<SlantedEdge> slanted;
    for (const DrawCall& call : list.Calls()) {
        Texture::Box clip{0, 0, width, height};
        // The list counts y upwards and the shapes downwards. At a height of 100, a clip from y 20
        // to 50 becomes the rows 50 to 79.
        if (call.clipped)
            clip = Common(clip, {PixelFrom(call.clip.x), PixelFrom(height - call.clip.Top()),
                                 PixelFrom(call.clip.Right()), PixelFrom(height - call.clip.y)});
        if (clip.IsEmpty()) continue;

        size_t first = shapes.size();
        slanted.clear();
        const uint32_t* index = list.Indices().data() + call.firstIndex;
        for (uint32_t i = 0; i + 2 < call.indexCount;) {
            // Matches indices such as 0 1 2 0 2 3, whose fourth corner is the last index. If the
            // pair proves uneven, only its first triangle is taken and the second follows in the
            // next round.
            bool mayBeQuad = i + 5 < call.indexCount && index[i + 3] == index[i] && index[i + 4] == index[i + 2];
            const uint32_t ends[] = {index[i], index[i + 1], index[i + 2], index[mayBeQuad ? i + 5 : i]};
            PaintedShape& shape = shapes.emplace_back();
            shape.call = &call;
            for (int c = 0; c < 4; ++c) {
                shape.corners[c] = list.Vertices()[ends[c]];
                shape.corners[c].position.y = height - shape.corners[c].position.y;
            }
            shape.count = mayBeQuad && IsEven(shape.corners) ? 4 : 3;
            i += shape.count == 4 ? 6 : 3;
            for (int c = 0; c < shape.count; ++c)
                if (int next = (c + 1) % shape.count;
                    IsSlanted(shape.corners[c].position, shape.corners[next].position))
                    slanted.push_back({uint64_t(ends[c]) << 32 | ends[next], shapes.size() - 1, c});
        }

        std::ranges::sort(slanted, {}, &SlantedEdge::ends);
        // Triangles 0 1 2 and 0 2 3 hold the edge between 0 and 2 in opposite directions, so it
        // stays hard in both. Indices are matched, not positions: edges with vertices of their own
        // count as outer ones.
        for (const SlantedEdge& edge : slanted)
            if (!std::ranges::binary_search(slanted, std::rotl(edge.ends, 32), {}, &SlantedEdge::ends))
                shapes[edge.shape].softEdges |= 1u << edge.side;
        // This must follow the search for soft edges, because they widen the box.
        for (size_t i = first; i < shapes.size(); ++i) shapes[i].box = Common(clip, BoxOf(shapes[i]));
    }
    // The negated comparison also drops an area that is not a number. What remains can be divided
    // by in ShapePainter.
    std::erase_if(shapes,
                  [](const PaintedShape& shape) { return shape.box.IsEmpty() || !(std::abs(AreaOf(shape)) >= 1e-6f); });
}

uint64_t PaintedShape::Hash() const {
    uint64_t hash = 0;
    auto add = [&hash](uint64_t value) {
        hash = (hash ^ value) * 0x9E3779B97F4A7C15;
        hash ^= hash >> 32;
    };
    add(reinterpret_cast<uintptr_t>(call->texture.get()));
    add(softEdges << 8 | static_cast<unsigned>(call->blend));
    // Collect has cut the box to the screen, so no side is negative and 16 bits hold each one up
    // to 65535.
    add(uint64_t(box.left) << 48 | uint64_t(box.top) << 32 | uint64_t(box.right) << 16 | uint64_t(box.bottom));
    for (int i = 0; i < count; ++i) {
        add(std::bit_cast<uint64_t>(corners[i].position));
        add(std::bit_cast<uint64_t>(corners[i].texel));
        add(corners[i].color);
    }
    return hash;
}

ShapePainter::ShapePainter(const PaintedShape& painted) : shape(&painted) {
    const auto& c = shape->corners;
    Vec2 a = c[1].position - c[0].position, b = c[2].position - c[0].position;
    float area = AreaOf(painted);
    // Finds the plane through the values at three corners. With corners (0, 0), (10, 0), (10, 10)
    // and values 0, 20, 20 the area is 100, `dx` is 2 and `dy` is 0.
    auto slope = [&](float v0, float v1, float v2) {
        Slope s;
        s.dx = ((v1 - v0) * b.y - (v2 - v0) * a.y) / area;
        s.dy = ((v2 - v0) * a.x - (v1 - v0) * b.x) / area;
        s.origin = v0 - s.dx * c[0].position.x - s.dy * c[0].position.y;
        return s;
    };

    isUpright = shape->count == 4;
    for (int i = 0; i < shape->count; ++i) {
        Vec2 from = c[i].position, to = c[(i + 1) % shape->count].position;
        edges[i] = MakeEdge(from, to, area > 0, shape->softEdges >> i & 1);
        // The comparison is exact: a quad that is only nearly upright does not fill its box and
        // still has to be cut.
        isUpright = isUpright && (from.x == to.x || from.y == to.y);
    }
    if (const Texture* texture = shape->call->texture.get()) {
        int number = LevelFor(*texture, c[0], c[1], c[2]);
        level = texture->GetLevel(number);
        // Each level halves the size, so at level 2 a texture 256 wide has 64 texels across.
        float share = 1.f / static_cast<float>(1 << number), w = texture->Width() * share,
              h = texture->Height() * share;
        across = slope(c[0].texel.x * w, c[1].texel.x * w, c[2].texel.x * w);
        down = slope(c[0].texel.y * h, c[1].texel.y * h, c[2].texel.y * h);
        du = Fixed(across.dx), dv = Fixed(down.dx);
    }
    // The fourth corner needs no test, since IsEven lets only quads of one colour through.
    isPlain = c[0].color == c[1].color && c[0].color == c[2].color;
    if (isPlain) return;
    for (int i = 0; i < 4; ++i) {
        auto channel = [i](const DrawVertex& corner) { return static_cast<float>(corner.color >> (8 * i) & 255); };
        channels[i] = slope(channel(c[0]), channel(c[1]), channel(c[2]));
    }
}

ShapePainter::Edge ShapePainter::MakeEdge(Vec2 a, Vec2 b, bool clockwise, bool soft) {
    bool ordered = a.y != b.y ? a.y < b.y : a.x < b.x;
    float dx = b.x - a.x, dy = b.y - a.y;
    // From here on the edge runs clockwise around its shape. With y down, an edge that runs up has
    // the inside on its right, and one that runs right has it below.
    if (!clockwise) dx = -dx, dy = -dy;
    Edge edge{ordered ? a : b, ordered ? b : a, {}, dy<0, dx> 0, soft};
    if (!soft) return edge;
    float length = std::sqrt(dx * dx + dy * dy);
    // The unit normal points inwards, so At returns a distance in pixels that is 0 on the line.
    // Soft edges are slanted, so `length` is not 0.
    edge.distance = {-dy / length, dx / length, (dy * a.x - dx * a.y) / length};
    return edge;
}

// Narrows a row to what lies inside an edge; `solid` is the part that the edge covers fully.
void ShapePainter::Cut(const Edge& edge, int y, Run& touched, Run& solid) {
    float middle = y + 0.5f;
    if (edge.soft) {
        float start = edge.distance.At(0.5f, middle), step = edge.distance.dx;
        // Solves for the columns at distance -0.5, where coverage begins, and 0.5, where it is
        // full. Adding 0.5 cancels the shift in PixelFrom. With `start` -2.25 and `step` 0.5,
        // `outer` is 4 and `inner` 6; the solid part then begins at 7, a pixel later than it must.
        int outer = PixelFrom((-0.5f - start) / step + 0.5f), inner = PixelFrom((0.5f - start) / step + 0.5f);
        if (step > 0)
            touched.from = std::max(touched.from, outer), solid.from = std::max(solid.from, inner + 1);
        else
            touched.to = std::min(touched.to, outer + 1), solid.to = std::min(solid.to, inner);
        return;
    }
    if (edge.from.y == edge.to.y) {
        // A row on the wrong side becomes empty and stays so, as other edges only raise `from` or
        // lower `to`.
        if ((y >= PixelFrom(edge.from.y)) != edge.inwardsDown) touched.to = touched.from;
        return;
    }
    // The ends are in a fixed order, so two neighbours compute the same cut and one stops where
    // the other starts. Rows beyond the ends use the extended line, which suits a convex shape.
    float share = (middle - edge.from.y) / (edge.to.y - edge.from.y);
    int cut = PixelFrom(edge.from.x + (edge.to.x - edge.from.x) * share);
    if (edge.inwardsRight)
        touched.from = std::max(touched.from, cut);
    else
        touched.to = std::min(touched.to, cut);
}

// Fades the pixels that slanted outer edges pass through.
void ShapePainter::Thin(uint32_t* line, Run run, int y) const {
    for (int x = run.from; x < run.to; ++x) {
        float covered = 1;
        // The losses add up, so a thin tip fades on both sides: edges that cover 0.7 and 0.6 of a
        // pixel leave 0.3.
        for (const Edge& edge : edges)
            if (edge.soft) covered -= 1 - std::clamp(edge.distance.At(x + 0.5f, y + 0.5f) + 0.5f, 0.f, 1.f);
        line[x - run.from] = Scanline::Fade(line[x - run.from], static_cast<int>(std::max(covered, 0.f) * 255 + 0.5f));
    }
}

ShapePainter::Row ShapePainter::RowAt(int y) const {
    // Both runs start as the full width of the box and only shrink. `touched` may end with `from`
    // at or beyond `to`, which means an empty row.
    Row row{y, {shape->box.left, shape->box.right}, {shape->box.left, shape->box.right}};
    if (!isUpright)
        for (int i = 0; i < shape->count; ++i) Cut(edges[i], y, row.touched, row.solid);
    return row;
}

void ShapePainter::Shade(uint32_t* line, Run run, const Row& row) const {
    const uint32_t color = shape->corners[0].color;
    const int count = run.to - run.from;
    const float middle = row.y + 0.5f;
    if (level.pixels) {
        // The walk begins at the shape's edge wherever the run does, so that both round alike.
        float start = row.touched.from + 0.5f;
        // Texel centres lie at halves, so position 3.5 must become exactly texel 3, without a
        // share of the next one.
        Scanline::Walk walk{Fixed(across.At(start, middle) - 0.5f), Fixed(down.At(start, middle) - 0.5f), du, dv};
        Scanline::Fetch(line, count, level, walk.After(run.from - row.touched.from));
        if (isPlain && color != Untinted) Scanline::Tint(line, count, color);
    } else {
        std::fill_n(line, count, isPlain ? color : Untinted);
    }
    if (!isPlain) {
        Scanline::Gradient gradient;
        // The start belongs to the centre of screen column 0, which is why Tint is also given
        // `run.from`.
        for (int i = 0; i < 4; ++i) gradient.start[i] = channels[i].At(0.5f, middle), gradient.step[i] = channels[i].dx;
        Scanline::Tint(line, count, gradient, run.from);
    }
    if (!shape->softEdges) return;
    // The clamps keep the two faded ends apart. In a run from 10 to 20, a solid part from 12 to 18
    // fades 10, 11, 18 and 19; an inverted one from 15 to 13 becomes empty at 15, and each pixel
    // is faded once.
    int solidFrom = std::clamp(row.solid.from, run.from, run.to), solidTo = std::clamp(row.solid.to, solidFrom, run.to);
    Thin(line, {run.from, solidFrom}, row.y);
    Thin(line + (solidTo - run.from), {solidTo, run.to}, row.y);
}

}
