// Each shape is a convex polygon. Every scanline of it is sampled from the texture into `line`, tinted, anti-aliased at
// slanted outer edges and blended into the image. Axis-aligned edges and the inner edges of a mesh snap to whole
// pixels, so that neighbours meet without a gap. SDL's own software renderer is not used because it neither filters nor
// anti-aliases rotated sprites.
#include "platform/draw/SoftwareScreen.h"

#include <array>
#include <cstring>
#include <mutex>
#include <thread>

#include "platform/draw/DrawList.h"

namespace Platform {

namespace {

// Pixels are processed in pairs, with 16 bits for each of their eight channels.
using Bytes8 = uint8_t __attribute__((vector_size(8)));
using Words4 = uint16_t __attribute__((vector_size(8)));
using Words8 = uint16_t __attribute__((vector_size(16)));

constexpr uint64_t OpaquePair = 0xFF000000FF000000;

template <class T>
T Load(const void* from) {
    T value;
    std::memcpy(&value, from, sizeof value);
    return value;
}

Words8 Widen(uint64_t pair) {
    return __builtin_convertvector(Load<Bytes8>(&pair), Words8);
}
uint64_t Narrow(Words8 parts) {
    Bytes8 bytes = __builtin_convertvector(parts, Bytes8);
    return Load<uint64_t>(&bytes);
}
// Exact division by 255 of products of two bytes.
Words8 By255(Words8 product) {
    product += 128;
    return (product + (product >> 8)) >> 8;
}

// The interpolation weights of two neighbouring texels, for each fractional position.
constexpr auto Weights = [] {
    struct Row {
        alignas(16) uint16_t parts[8];
    };
    std::array<Row, 256> rows{};
    for (int i = 0; i < 256; ++i)
        for (int part = 0; part < 8; ++part) rows[i].parts[part] = static_cast<uint16_t>(part < 4 ? 256 - i : i);
    return rows;
}();

// A value that varies linearly across the screen.
struct Slope {
    float dx = 0, dy = 0, origin = 0;
    float At(float x, float y) const { return origin + dx * x + dy * y; }
};

struct Corner : DrawVertex {  // y down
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

bool IsSlanted(const Corner& a, const Corner& b) {
    return std::abs(a.position.x - b.position.x) > 1e-3f && std::abs(a.position.y - b.position.y) > 1e-3f;
}

uint64_t EdgeKey(const Corner& a, const Corner& b) {
    return uint64_t(a.index) << 32 | b.index;
}

// The pixel whose centre is the first at or beyond a coordinate.
int PixelFrom(float at) {
    return static_cast<int>(std::ceil(std::clamp(at, -1e6f, 1e6f) - 0.5f));
}

// Each thread paints its share of the stripes of the picture, so all of them have about as much to do.
struct Stripes {
    static constexpr int Rows = 8;
    int own = 0, count = 1;
    bool Has(int y) const { return y / Rows % count == own; }
};

// A texture computes its smaller copies when they are first asked for.
Texture::Level SharedLevel(const Texture& texture, int number) {
    static std::mutex lock;
    if (number == 0) return texture.GetLevel(0);
    std::lock_guard guard(lock);
    return texture.GetLevel(number);
}

class Painter {
public:
    Painter(std::vector<uint32_t>& pixels, int width, int height, Stripes stripes)
        : pixels(pixels), line(width + 1), width(width), height(height), stripes(stripes) {}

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
            return Corner{{{v.position.x, height - v.position.y}, v.texel, v.color}, i};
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
                low = std::min(low, a.position.y), high = std::max(high, a.position.y);
                first = std::min(first, a.position.x), last = std::max(last, a.position.x);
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
               near(c[0].position.x + c[2].position.x, c[1].position.x + c[3].position.x, 0.01f) &&
               near(c[0].position.y + c[2].position.y, c[1].position.y + c[3].position.y, 0.01f) &&
               near(c[0].texel.x + c[2].texel.x, c[1].texel.x + c[3].texel.x, 1e-5f) &&
               near(c[0].texel.y + c[2].texel.y, c[1].texel.y + c[3].texel.y, 1e-5f);
    }

    void Fill(const Shape& shape) {
        const auto& c = shape.corners;
        float ax = c[1].position.x - c[0].position.x, ay = c[1].position.y - c[0].position.y,
              bx = c[2].position.x - c[0].position.x, by = c[2].position.y - c[0].position.y;
        float area = ax * by - bx * ay;
        if (std::abs(area) < 1e-6f) return;
        auto slope = [&](float v0, float v1, float v2) {
            Slope s;
            s.dx = ((v1 - v0) * by - (v2 - v0) * ay) / area;
            s.dy = ((v2 - v0) * ax - (v1 - v0) * bx) / area;
            s.origin = v0 - s.dx * c[0].position.x - s.dy * c[0].position.y;
            return s;
        };

        int firstRow = height, lastRow = 0;
        std::array<Edge, 4> edges;
        for (int i = 0; i < shape.count; ++i) {
            const Corner& a = c[i];
            const Corner& b = c[(i + 1) % shape.count];
            firstRow = std::min(firstRow, static_cast<int>(std::floor(a.position.y - 0.5f)));
            lastRow = std::max(lastRow, static_cast<int>(std::ceil(a.position.y + 0.5f)));
            edges[i] = MakeEdge(a, b, area > 0);
        }
        if (call->texture) {
            int number = LevelFor(*call->texture, c[0], c[1], c[2]);
            level = SharedLevel(*call->texture, number);
            float share = 1.f / static_cast<float>(1 << number), w = call->texture->Width() * share,
                  h = call->texture->Height() * share;
            across = slope(c[0].texel.x * w, c[1].texel.x * w, c[2].texel.x * w);
            down = slope(c[0].texel.y * h, c[1].texel.y * h, c[2].texel.y * h);
        }
        bool plain = c[0].color == c[1].color && c[0].color == c[2].color;
        std::array<Slope, 4> parts;
        if (!plain)
            for (int i = 0; i < 4; ++i) {
                auto part = [&](const Corner& from) { return static_cast<float>(from.color >> (8 * i) & 255); };
                parts[i] = slope(part(c[0]), part(c[1]), part(c[2]));
            }

        for (int y = std::max(top, firstRow); y < std::min(bottom, lastRow); ++y) {
            if (!stripes.Has(y)) continue;
            int from = left, to = right, solidFrom = left, solidTo = right;
            for (int i = 0; i < shape.count; ++i) Cut(edges[i], y, from, to, solidFrom, solidTo);
            if (from >= to) continue;
            if (call->texture)
                Fetch(from, to, y);
            else
                std::fill(line.begin() + from, line.begin() + to, plain ? c[0].color : 0xFFFFFFFF);
            if (!plain)
                Tint(from, to, y, parts);
            else if (call->texture && c[0].color != 0xFFFFFFFF)
                Tint(from, to, c[0].color);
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
        bool ordered = a.position.y != b.position.y ? a.position.y < b.position.y : a.position.x < b.position.x;
        edge.from = ordered ? a : b;
        edge.to = ordered ? b : a;
        float dx = b.position.x - a.position.x, dy = b.position.y - a.position.y, length = std::sqrt(dx * dx + dy * dy);
        if (!clockwise) dx = -dx, dy = -dy;
        edge.inwardsRight = dy < 0;
        edge.inwardsDown = dx > 0;
        if (length > 0) edge.distance = {-dy / length, dx / length, (dy * a.position.x - dx * a.position.y) / length};
        edge.soft = IsSlanted(a, b) && !std::binary_search(slantedEdges.begin(), slantedEdges.end(), EdgeKey(b, a));
        return edge;
    }

    // Narrows a row to what lies inside an edge; `solid` is the part that the edge covers fully.
    static void Cut(const Edge& edge, int y, int& from, int& to, int& solidFrom, int& solidTo) {
        float middle = y + 0.5f;
        if (edge.soft) {
            float start = edge.distance.At(0.5f, middle), step = edge.distance.dx;
            int outer = PixelFrom((-0.5f - start) / step + 0.5f), inner = PixelFrom((0.5f - start) / step + 0.5f);
            if (step > 0)
                from = std::max(from, outer), solidFrom = std::max(solidFrom, inner + 1);
            else
                to = std::min(to, outer + 1), solidTo = std::min(solidTo, inner);
            return;
        }
        if (edge.from.position.y == edge.to.position.y) {
            if ((y >= PixelFrom(edge.from.position.y)) != edge.inwardsDown) to = from;
            return;
        }
        float share = (middle - edge.from.position.y) / (edge.to.position.y - edge.from.position.y);
        int cut = PixelFrom(edge.from.position.x + (edge.to.position.x - edge.from.position.x) * share);
        if (edge.inwardsRight)
            from = std::max(from, cut);
        else
            to = std::min(to, cut);
    }

    void Fetch(int from, int to, int y) {
        // In 1/65536 of a texel, counted between texel centres.
        auto fixed = [](float value) {
            return static_cast<int>(std::lround(std::clamp(value, -16000.f, 16000.f) * 65536));
        };
        int u = fixed(across.At(from + 0.5f, y + 0.5f) - 0.5f), v = fixed(down.At(from + 0.5f, y + 0.5f) - 0.5f);
        int du = fixed(across.dx), dv = fixed(down.dx);

        // Clamps to the edge of the texture.
        int first = 0, last = to - from;
        Inside(u, du, level.width, first, last);
        Inside(v, dv, level.height, first, last);
        last = std::max(first, last);
        uint32_t* out = &line[from];
        FetchAtRim(out, first, u, v, du, dv);
        FetchInside(out + first, last - first, u + first * du, v + first * dv, du, dv);
        FetchAtRim(out + last, to - from - last, u + last * du, v + last * dv, du, dv);
    }

    // Narrows the steps first..last to those for which at + step * n has a texel on both sides.
    static void Inside(int at, int step, int size, int& first, int& last) {
        int64_t end = int64_t(size - 1) << 16;
        auto stepsTo = [&](int64_t goal) { return static_cast<int>(std::clamp<int64_t>((goal - at) / step, 0, last)); };
        if (step == 0) {
            if (at < 0 || at >= end) last = first;
        } else if (step > 0) {
            if (at < 0) first = std::max(first, std::min(stepsTo(0) + 1, last));
            last = at >= end ? first : std::min(last, stepsTo(end - 1) + 1);
        } else {
            if (at >= end) first = std::max(first, std::min(stepsTo(end - 1) + 1, last));
            last = at < 0 ? first : std::min(last, stepsTo(0) + 1);
        }
    }

    void FetchAtRim(uint32_t* out, int count, int u, int v, int du, int dv) const {
        auto pair = [&](int row, int column) {
            const uint8_t* texels = level.pixels + size_t(4) * level.width * std::clamp(row, 0, level.height - 1);
            return Load<uint32_t>(texels + 4 * std::clamp(column, 0, level.width - 1)) |
                   uint64_t(Load<uint32_t>(texels + 4 * std::clamp(column + 1, 0, level.width - 1))) << 32;
        };
        for (int i = 0; i < count; ++i, u += du, v += dv)
            out[i] = Mix(pair(v >> 16, u >> 16), pair((v >> 16) + 1, u >> 16), u, v);
    }

    void FetchInside(uint32_t* out, int count, int u, int v, int du, int dv) const {
        size_t pitch = size_t(4) * level.width;
        auto texel = [&] { return level.pixels + pitch * (v >> 16) + 4 * (u >> 16); };
        if (du == 65536 && dv == 0 && ((u | v) & 0xFF00) == 0) {
            if (count > 0) std::memcpy(out, texel(), size_t(4) * count);
            return;
        }
        for (int i = 0; i < count; ++i, u += du, v += dv)
            out[i] = Mix(Load<uint64_t>(texel()), Load<uint64_t>(texel() + pitch), u, v);
    }

    // Bilinear filtering: four texels weighted by the fractions of u and v.
    static uint32_t Mix(uint64_t upper, uint64_t lower, int u, int v) {
        uint16_t low = v >> 8 & 255;
        Words8 column = (Widen(upper) * uint16_t(256 - low) + Widen(lower) * low + 128) >> 8;
        column *= Load<Words8>(&Weights[u >> 8 & 255]);
        column += __builtin_shufflevector(column, column, 4, 5, 6, 7, 0, 1, 2, 3);
        return static_cast<uint32_t>(Narrow((column + 128) >> 8));
    }

    // Replaces the pixels of a row pair by pair; a last single one has an empty neighbour.
    template <class Change>
    static void EachPair(uint32_t* row, int from, int to, Change change) {
        for (; from + 1 < to; from += 2) {
            uint64_t pair = change(Load<uint64_t>(row + from), from);
            std::memcpy(row + from, &pair, 8);
        }
        if (from < to) row[from] = static_cast<uint32_t>(change(row[from], from));
    }

    void Tint(int from, int to, uint32_t color) {
        Words8 tint = Widen(color | uint64_t(color) << 32);
        EachPair(line.data(), from, to, [&](uint64_t pair, int) { return Narrow(By255(Widen(pair) * tint)); });
    }

    void Tint(int from, int to, int y, const std::array<Slope, 4>& parts) {
        EachPair(line.data(), from, to, [&](uint64_t pair, int x) {
            Words8 tint;
            for (int i = 0; i < 8; ++i)
                tint[i] =
                    static_cast<uint16_t>(std::clamp(parts[i % 4].At(x + i / 4 + 0.5f, y + 0.5f), 0.f, 255.f) + 0.5f);
            return Narrow(By255(Widen(pair) * tint));
        });
    }

    // Pixels that slanted outer edges pass through are covered in part.
    void Thin(int from, int to, int y, const std::array<Edge, 4>& edges, int count) {
        for (int x = from; x < to; ++x) {
            float covered = 1;
            for (int i = 0; i < count; ++i)
                if (edges[i].soft) covered -= 1 - std::clamp(edges[i].distance.At(x + 0.5f, y + 0.5f) + 0.5f, 0.f, 1.f);
            auto share = static_cast<uint16_t>(std::max(covered, 0.f) * 255 + 0.5f);
            line[x] = static_cast<uint32_t>(Narrow(By255(Widen(line[x]) * share)));
        }
    }

    void Blend(int from, int to, int y) {
        uint32_t* target = &pixels[size_t(y) * width];
        if (call->blend == Blend::Add) {
            EachPair(target, from, to, [&](uint64_t below, int x) {
                Words8 sum = Widen(below) + Widen(Load<uint64_t>(&line[x]));
                return Narrow(sum > 255 ? Words8{} + 255 : sum);
            });
            return;
        }
        EachPair(target, from, to, [&](uint64_t below, int x) {
            uint64_t above = Load<uint64_t>(&line[x]);
            if ((above & OpaquePair) == OpaquePair) return above;
            if (above == 0) return below;
            Words8 parts = Widen(above);
            Words8 rest = 255 - __builtin_shufflevector(parts, parts, 3, 3, 3, 3, 7, 7, 7, 7);
            return above + Narrow(By255(Widen(below) * rest));
        });
    }

    std::vector<uint32_t>& pixels;
    std::vector<uint32_t> line;  // one row of a shape before it is blended; pixels are read in pairs
    int width, height;
    Stripes stripes;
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
}

void SoftwareScreen::Clear(Color color) {
    auto part = [&](float value) { return static_cast<uint32_t>(std::clamp(value * color.a, 0.f, 1.f) * 255 + 0.5f); };
    std::fill(pixels.begin(), pixels.end(), part(color.r) | part(color.g) << 8 | part(color.b) << 16 | part(1) << 24);
}

void SoftwareScreen::Draw(const DrawList& list) {
    constexpr int PixelsPerThread = 100'000, MostThreads = 8;
    int cores = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, MostThreads);
    int count = std::clamp(width * height / PixelsPerThread, 1, cores);
    auto paint = [&](int own) {
        Painter painter(pixels, width, height, {own, count});
        for (const DrawCall& call : list.Calls()) painter.Draw(list, call);
    };
    std::vector<std::jthread> helpers;
    for (int own = 1; own < count; ++own) helpers.emplace_back(paint, own);
    paint(0);
}

}
