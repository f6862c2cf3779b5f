// How a shape is drawn: its corners give a convex outline, every row of pixels inside it is fetched from the texture
// into `line`, tinted, thinned at slanted outer edges, and laid over the picture. Slanted outer edges are smooth;
// level and upright edges, and those between two parts of one mesh, fall on whole pixels, so that neighbours meet
// without a gap. SDL's own software renderer samples turned sprites without filtering and leaves their edges jagged.
#include "platform/draw/SoftwareScreen.h"

#include <array>
#include <cstring>

#include "platform/draw/DrawList.h"

namespace Platform {

namespace {

using Bytes4 = uint8_t __attribute__((vector_size(4)));
using Bytes8 = uint8_t __attribute__((vector_size(8)));
using Words4 = uint16_t __attribute__((vector_size(8)));
using Words8 = uint16_t __attribute__((vector_size(16)));

template <class T>
T Load(const void* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

Words4 Widen(uint32_t pixel) { return __builtin_convertvector(Load<Bytes4>(&pixel), Words4); }
uint32_t Narrow(Words4 parts) {
    Bytes4 bytes = __builtin_convertvector(parts, Bytes4);
    return Load<uint32_t>(&bytes);
}
// Exact division by 255 of products of two bytes.
template <class Words>
Words By255(Words product) {
    product += 128;
    return (product + (product >> 8)) >> 8;
}

// A value that changes evenly over the screen.
struct Slope {
    float dx = 0, dy = 0, origin = 0;
    float At(float x, float y) const { return origin + dx * x + dy * y; }
};

struct Corner {
    float x, y;  // screen pixels, y down
    Vec2 texel;
    uint32_t color;
    uint32_t index;
};

struct Edge {
    Corner from, to;  // in an order that does not depend on the shape, so that neighbours compute the same
    Slope distance;   // from the edge, growing inwards
    bool inwardsRight = false, inwardsDown = false;
    bool soft = false;
};

// A triangle, or a quad whose texture and colour change evenly.
struct Shape {
    std::array<Corner, 4> corners;
    int count = 0;
    bool slanted = false;
};

bool IsSlanted(const Corner& a, const Corner& b) { return std::abs(a.x - b.x) > 1e-3f && std::abs(a.y - b.y) > 1e-3f; }

uint64_t EdgeKey(const Corner& a, const Corner& b) { return uint64_t(a.index) << 32 | b.index; }

// The pixel whose centre is the first at or beyond a coordinate.
int PixelFrom(float at) { return static_cast<int>(std::ceil(std::clamp(at, -1e6f, 1e6f) - 0.5f)); }

class Painter {
public:
    Painter(std::vector<uint32_t>& pixels, std::vector<uint32_t>& line, int width, int height)
        : pixels(pixels), line(line), width(width), height(height) {}

    void Draw(const DrawList& list, const DrawCall& newCall) {
        call = &newCall;
        left = 0, top = 0, right = width, bottom = height;
        if (call->clipped) {
            left = std::max(left, PixelFrom(call->clip.x));
            right = std::min(right, PixelFrom(call->clip.Right()));
            top = std::max(top, PixelFrom(height - call->clip.Top()));
            bottom = std::min(bottom, PixelFrom(height - call->clip.y));
        }
        if (left >= right || top >= bottom) return;
        CollectShapes(list);
        for (const Shape& shape : shapes) Fill(shape);
    }

private:
    void CollectShapes(const DrawList& list) {
        shapes.clear();
        slantedEdges.clear();
        const uint32_t* index = list.Indices().data() + call->firstIndex;
        auto corner = [&](uint32_t i) {
            const DrawVertex& v = list.Vertices()[i];
            return Corner{v.position.x, height - v.position.y, v.texel, v.color, i};
        };
        for (uint32_t i = 0; i + 2 < call->indexCount;) {
            Shape shape;
            shape.corners = {corner(index[i]), corner(index[i + 1]), corner(index[i + 2])};
            shape.count = 3;
            if (i + 5 < call->indexCount && index[i + 3] == index[i] && index[i + 4] == index[i + 2]) {
                shape.corners[3] = corner(index[i + 5]);
                if (IsEven(shape.corners)) shape.count = 4;
            }
            i += shape.count == 4 ? 6 : 3;

            float low = height, high = 0, first = width, last = 0;
            for (int c = 0; c < shape.count; ++c) {
                const Corner& a = shape.corners[c];
                const Corner& b = shape.corners[(c + 1) % shape.count];
                low = std::min(low, a.y), high = std::max(high, a.y);
                first = std::min(first, a.x), last = std::max(last, a.x);
                if (!IsSlanted(a, b)) continue;
                shape.slanted = true;
                slantedEdges.push_back(EdgeKey(a, b));
            }
            if (high >= top && low <= bottom && last >= left && first <= right) shapes.push_back(shape);
        }
        std::sort(slantedEdges.begin(), slantedEdges.end());
    }

    static bool IsEven(const std::array<Corner, 4>& c) {
        auto near = [](float a, float b, float limit) { return std::abs(a - b) <= limit; };
        return c[0].color == c[1].color && c[0].color == c[2].color && c[0].color == c[3].color &&
               near(c[0].x + c[2].x, c[1].x + c[3].x, 0.01f) && near(c[0].y + c[2].y, c[1].y + c[3].y, 0.01f) &&
               near(c[0].texel.x + c[2].texel.x, c[1].texel.x + c[3].texel.x, 1e-5f) &&
               near(c[0].texel.y + c[2].texel.y, c[1].texel.y + c[3].texel.y, 1e-5f);
    }

    void Fill(const Shape& shape) {
        const auto& c = shape.corners;
        float ax = c[1].x - c[0].x, ay = c[1].y - c[0].y, bx = c[2].x - c[0].x, by = c[2].y - c[0].y;
        float area = ax * by - bx * ay;
        if (std::abs(area) < 1e-6f) return;
        auto slope = [&](float v0, float v1, float v2) {
            Slope s;
            s.dx = ((v1 - v0) * by - (v2 - v0) * ay) / area;
            s.dy = ((v2 - v0) * ax - (v1 - v0) * bx) / area;
            s.origin = v0 - s.dx * c[0].x - s.dy * c[0].y;
            return s;
        };

        int firstRow = height, lastRow = 0;
        std::array<Edge, 4> edges;
        for (int i = 0; i < shape.count; ++i) {
            const Corner& a = c[i];
            const Corner& b = c[(i + 1) % shape.count];
            firstRow = std::min(firstRow, static_cast<int>(std::floor(a.y - 0.5f)));
            lastRow = std::max(lastRow, static_cast<int>(std::ceil(a.y + 0.5f)));
            edges[i] = MakeEdge(a, b, area > 0);
        }
        if (call->texture) {
            float w = static_cast<float>(call->texture->Width()), h = static_cast<float>(call->texture->Height());
            Slope u = slope(c[0].texel.x * w, c[1].texel.x * w, c[2].texel.x * w);
            Slope v = slope(c[0].texel.y * h, c[1].texel.y * h, c[2].texel.y * h);
            ChooseLevel(u, v);
        }
        bool plain = c[0].color == c[1].color && c[0].color == c[2].color;
        std::array<Slope, 4> parts;
        if (!plain)
            for (int i = 0; i < 4; ++i) {
                auto part = [&](const Corner& from) { return static_cast<float>(from.color >> (8 * i) & 255); };
                parts[i] = slope(part(c[0]), part(c[1]), part(c[2]));
            }

        for (int y = std::max(top, firstRow); y < std::min(bottom, lastRow); ++y) {
            int from = left, to = right, solidFrom = left, solidTo = right;
            for (int i = 0; i < shape.count; ++i) Cut(edges[i], y, from, to, solidFrom, solidTo);
            if (from >= to) continue;
            if (call->texture) Fetch(from, to, y);
            else std::fill(line.begin() + from, line.begin() + to, plain ? c[0].color : 0xFFFFFFFF);
            if (!plain) Tint(from, to, y, parts);
            else if (call->texture && c[0].color != 0xFFFFFFFF) Tint(from, to, c[0].color);
            if (shape.slanted) {
                solidFrom = std::clamp(solidFrom, from, to);
                solidTo = std::clamp(solidTo, solidFrom, to);
                Thin(from, solidFrom, y, edges, shape.count);
                Thin(solidTo, to, y, edges, shape.count);
            }
            Blend(from, to, y);
        }
    }

    Edge MakeEdge(const Corner& a, const Corner& b, bool clockwise) {
        Edge edge;
        bool ordered = a.y != b.y ? a.y < b.y : a.x < b.x;
        edge.from = ordered ? a : b;
        edge.to = ordered ? b : a;
        float dx = b.x - a.x, dy = b.y - a.y, length = std::sqrt(dx * dx + dy * dy);
        if (!clockwise) dx = -dx, dy = -dy;
        edge.inwardsRight = dy < 0;
        edge.inwardsDown = dx > 0;
        if (length > 0) edge.distance = {-dy / length, dx / length, (dy * a.x - dx * a.y) / length};
        edge.soft = IsSlanted(a, b) && !std::binary_search(slantedEdges.begin(), slantedEdges.end(), EdgeKey(b, a));
        return edge;
    }

    // Narrows a row to what lies inside an edge; `solid` is the part that the edge covers fully.
    static void Cut(const Edge& edge, int y, int& from, int& to, int& solidFrom, int& solidTo) {
        float middle = y + 0.5f;
        if (edge.soft) {
            float start = edge.distance.At(0.5f, middle), step = edge.distance.dx;
            int outer = PixelFrom((-0.5f - start) / step + 0.5f), inner = PixelFrom((0.5f - start) / step + 0.5f);
            if (step > 0) from = std::max(from, outer), solidFrom = std::max(solidFrom, inner + 1);
            else to = std::min(to, outer + 1), solidTo = std::min(solidTo, inner);
            return;
        }
        if (edge.from.y == edge.to.y) {
            if ((y >= PixelFrom(edge.from.y)) != edge.inwardsDown) to = from;
            return;
        }
        float share = (middle - edge.from.y) / (edge.to.y - edge.from.y);
        int cut = PixelFrom(edge.from.x + (edge.to.x - edge.from.x) * share);
        if (edge.inwardsRight) from = std::max(from, cut);
        else to = std::min(to, cut);
    }

    // Takes the level of the texture whose pixels come closest to the screen's, never one that is much too coarse.
    void ChooseLevel(Slope u, Slope v) {
        float step = std::max(u.dx * u.dx + v.dx * v.dx, u.dy * u.dy + v.dy * v.dy), scale = 1;
        int number = 0;
        for (; step > 3.6f && number < 12; ++number) step /= 4, scale /= 2;
        level = call->texture->GetLevel(number);
        auto fix = [&](Slope s) { return Slope{s.dx * scale, s.dy * scale, s.origin * scale}; };
        across = fix(u), down = fix(v);
    }

    void Fetch(int from, int to, int y) {
        // In 1/65536 of a texel, counted between texel centres.
        auto fixed = [](float value) { return static_cast<int>(std::lround(std::clamp(value, -16000.f, 16000.f) * 65536)); };
        int u = fixed(across.At(from + 0.5f, y + 0.5f) - 0.5f), v = fixed(down.At(from + 0.5f, y + 0.5f) - 0.5f);
        int du = fixed(across.dx), dv = fixed(down.dx);
        int64_t lastU = u + int64_t(du) * (to - from - 1), lastV = v + int64_t(dv) * (to - from - 1);
        bool inside = std::min<int64_t>(u, lastU) >= 0 && std::max<int64_t>(u, lastU) >> 16 < level.width - 1 &&
                      std::min<int64_t>(v, lastV) >= 0 && std::max<int64_t>(v, lastV) >> 16 < level.height - 1;
        if (inside) return FetchInside(&line[from], to - from, u, v, du, dv);

        for (int x = from; x < to; ++x, u += du, v += dv) {
            int u0 = std::clamp(u >> 16, 0, level.width - 1), u1 = std::clamp((u >> 16) + 1, 0, level.width - 1);
            const uint8_t* upper = level.pixels + size_t(4) * level.width * std::clamp(v >> 16, 0, level.height - 1);
            const uint8_t* lower = level.pixels + size_t(4) * level.width * std::clamp((v >> 16) + 1, 0, level.height - 1);
            uint64_t pairs[] = {Load<uint32_t>(upper + u0 * 4) | uint64_t(Load<uint32_t>(upper + u1 * 4)) << 32,
                                Load<uint32_t>(lower + u0 * 4) | uint64_t(Load<uint32_t>(lower + u1 * 4)) << 32};
            line[x] = Mix(pairs[0], pairs[1], u, v);
        }
    }

    void FetchInside(uint32_t* out, int count, int u, int v, int du, int dv) const {
        size_t pitch = size_t(4) * level.width;
        for (uint32_t* end = out + count; out < end; ++out, u += du, v += dv) {
            const uint8_t* upper = level.pixels + pitch * (v >> 16) + 4 * (u >> 16);
            *out = Mix(Load<uint64_t>(upper), Load<uint64_t>(upper + pitch), u, v);
        }
    }

    // Two pixels of the upper and two of the lower row, weighted by the parts of u and v behind the point.
    static uint32_t Mix(uint64_t upper, uint64_t lower, int u, int v) {
        uint16_t right = u >> 8 & 255, low = v >> 8 & 255, left = 256 - right;
        Words8 a = __builtin_convertvector(Load<Bytes8>(&upper), Words8), b = __builtin_convertvector(Load<Bytes8>(&lower), Words8);
        Words8 column = (a * uint16_t(256 - low) + b * low + 128) >> 8;
        column *= Words8{left, left, left, left, right, right, right, right};
        Words4 halves[2];
        std::memcpy(halves, &column, sizeof column);
        return Narrow((halves[0] + halves[1] + 128) >> 8);
    }

    void Tint(int from, int to, uint32_t color) {
        Words4 tint = Widen(color);
        for (int x = from; x < to; ++x) line[x] = Narrow(By255(Widen(line[x]) * tint));
    }

    void Tint(int from, int to, int y, const std::array<Slope, 4>& parts) {
        for (int x = from; x < to; ++x) {
            Words4 tint;
            for (int i = 0; i < 4; ++i) tint[i] = static_cast<uint16_t>(std::clamp(parts[i].At(x + 0.5f, y + 0.5f), 0.f, 255.f) + 0.5f);
            line[x] = Narrow(By255(Widen(line[x]) * tint));
        }
    }

    // Pixels that slanted outer edges pass through are covered in part.
    void Thin(int from, int to, int y, const std::array<Edge, 4>& edges, int count) {
        for (int x = from; x < to; ++x) {
            float covered = 1;
            for (int i = 0; i < count; ++i)
                if (edges[i].soft) covered -= 1 - std::clamp(edges[i].distance.At(x + 0.5f, y + 0.5f) + 0.5f, 0.f, 1.f);
            auto share = static_cast<uint16_t>(std::max(covered, 0.f) * 255 + 0.5f);
            line[x] = Narrow(By255(Widen(line[x]) * share));
        }
    }

    void Blend(int from, int to, int y) {
        uint32_t* target = &pixels[size_t(y) * width];
        if (call->blend == Blend::Add) {
            for (int x = from; x < to; ++x) {
                Words4 sum = Widen(target[x]) + Widen(line[x]);
                target[x] = Narrow(sum > 255 ? Words4{255, 255, 255, 255} : sum);
            }
            return;
        }
        for (int x = from; x < to; ++x) {
            uint32_t source = line[x];
            uint16_t rest = 255 - (source >> 24);
            target[x] = source + Narrow(By255(Widen(target[x]) * rest));
        }
    }

    std::vector<uint32_t>& pixels;
    std::vector<uint32_t>& line;
    int width, height;
    const DrawCall* call = nullptr;
    int left = 0, top = 0, right = 0, bottom = 0;  // the clip
    std::vector<Shape> shapes;
    std::vector<uint64_t> slantedEdges;
    Texture::Level level;
    Slope across, down;  // where in the level a screen pixel lies
};

}

void SoftwareScreen::SetSize(int newWidth, int newHeight) {
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
    pixels.assign(size_t(width) * height, 0xFF000000);
    line.resize(width);
}

void SoftwareScreen::Clear(Color color) {
    auto part = [&](float value) { return static_cast<uint32_t>(std::clamp(value * color.a, 0.f, 1.f) * 255 + 0.5f); };
    std::fill(pixels.begin(), pixels.end(), part(color.r) | part(color.g) << 8 | part(color.b) << 16 | part(1) << 24);
}

void SoftwareScreen::Draw(const DrawList& list) {
    Painter painter(pixels, line, width, height);
    for (const DrawCall& call : list.Calls()) painter.Draw(list, call);
}

}
