#include "assetbuilder/Chalk.h"

#include <algorithm>
#include <cmath>
#include <vector>

namespace {

using Platform::Vec2;

constexpr unsigned White = 0xFFFCF3, Dust = 0xFFF6DC, Shade = 0x4A2C1C;
constexpr float Border = 22;           // around the part, in layout units, as all lengths here
constexpr float Distance = 5;          // of the line from the part
constexpr float Bridge = 13;           // nobody chalks between the legs of an easel: half of such a gap
constexpr float ShortestOutline = 90;  // a button or a tassel gets none of its own
constexpr double LineWidth = 6.5, ShadeWidth = 10.5, Dashes[] = {20, 13};
constexpr double DustStrength = .42, ShadeStrength = .5;

// What stands there: soft shadows and the glow of a lamp do not count.
class Silhouette {
public:
    Silhouette(const Part& part, int scale)
        : width(int(std::lround((part.width + 2 * Border) * scale))),
          height(int(std::lround((part.height + 2 * Border) * scale))),
          isInside(size_t(width) * height) {
        const Surface picture = part.Draw(scale, Part::NoColor);
        const int margin = int(Border * scale);
        for (int y = 0; y < picture.Height(); ++y)
            for (int x = 0; x < picture.Width(); ++x)
                isInside[size_t(y + margin) * width + x + margin] = picture.Row(y)[x] >> 24 > 160;
        Spread(true, int((Distance + Bridge) * scale));
        Spread(false, int(Bridge * scale));
    }

    // Follows each outer edge once around, clockwise along the sides of its pixels.
    std::vector<std::vector<Vec2>> Outlines() const {
        struct Way {
            int x, y;            // a step
            int leftX, leftY;    // from a corner to the pixel ahead on the left
            int rightX, rightY;  // and on the right, where the part lies
        };
        constexpr Way ways[] = {
            {1, 0, 0, -1, 0, 0}, {0, 1, 0, 0, -1, 0}, {-1, 0, -1, 0, -1, -1}, {0, -1, -1, -1, 0, -1}};
        std::vector<std::vector<Vec2>> outlines;
        std::vector<char> isDone(isInside.size());
        for (int top = 0; top < height; ++top)
            for (int left = 0; left < width; ++left) {
                if (!Has(left, top) || Has(left, top - 1) || isDone[size_t(top) * width + left]) continue;
                std::vector<Vec2> outline;
                int x = left, y = top, way = 0, area = 0;
                do {
                    if (way == 0) isDone[size_t(y) * width + x] = true;
                    outline.push_back({float(x), float(y)});
                    area -= ways[way].x * y;
                    x += ways[way].x, y += ways[way].y;
                    if (Has(x + ways[way].leftX, y + ways[way].leftY))
                        way = (way + 3) % 4;
                    else if (!Has(x + ways[way].rightX, y + ways[way].rightY))
                        way = (way + 1) % 4;
                } while (x != left || y != top || way != 0);
                if (area > 0) outlines.push_back(std::move(outline));  // else it is a hole
            }
        return outlines;
    }

private:
    bool Has(int x, int y) const {
        return x >= 0 && y >= 0 && x < width && y < height && isInside[size_t(y) * width + x];
    }
    // Lets what is inside grow, or what is outside.
    void Spread(bool inside, int reach) {
        const std::vector<char> before = isInside;
        for (int y = 0; y < height; ++y)
            for (int x = 0; x < width; ++x) {
                const size_t here = size_t(y) * width + x;
                if (before[here] != inside) continue;
                const bool isEdge =
                    (x > 0 && before[here - 1] != inside) || (x + 1 < width && before[here + 1] != inside) ||
                    (y > 0 && before[here - width] != inside) || (y + 1 < height && before[here + width] != inside);
                if (!isEdge) continue;
                for (int dy = std::max(-reach, -y); dy <= std::min(reach, height - 1 - y); ++dy)
                    for (int dx = std::max(-reach, -x); dx <= std::min(reach, width - 1 - x); ++dx)
                        if (dx * dx + dy * dy <= reach * reach) isInside[here + dy * width + dx] = inside;
            }
    }

    int width, height;
    std::vector<char> isInside;
};

// Rounds the steps of the pixels off, as a hand would.
void Trace(cairo_t* pen, const std::vector<Vec2>& outline, int scale) {
    const int count = int(outline.size()), reach = 5 * scale, step = 2 * scale;
    for (int i = 0; i < count; i += step) {
        Vec2 sum;
        for (int near = i - reach; near <= i + reach; ++near) sum = sum + outline[size_t((near + count) % count)];
        cairo_line_to(pen, sum.x / float(2 * reach + 1), sum.y / float(2 * reach + 1));
    }
    cairo_close_path(pen);
}

}

AtlasPlan::Picture DrawInChalk(const Part& part, int pixelsPerUnit) {
    const Vec2 size{part.width + 2 * Border, part.height + 2 * Border};
    Surface surface(int(std::lround(size.x * pixelsPerUnit)), int(std::lround(size.y * pixelsPerUnit)));
    Pen pen(surface);
    cairo_set_line_cap(pen, CAIRO_LINE_CAP_ROUND);
    cairo_set_line_join(pen, CAIRO_LINE_JOIN_ROUND);
    for (const std::vector<Vec2>& outline : Silhouette(part, pixelsPerUnit).Outlines())
        if (outline.size() > ShortestOutline * pixelsPerUnit) Trace(pen, outline, pixelsPerUnit);

    SetColor(pen, Dust, DustStrength);
    cairo_fill_preserve(pen);
    const double dashes[] = {Dashes[0] * pixelsPerUnit, Dashes[1] * pixelsPerUnit};
    cairo_set_dash(pen, dashes, 2, 0);
    SetColor(pen, Shade, ShadeStrength);
    cairo_set_line_width(pen, ShadeWidth * pixelsPerUnit);
    cairo_stroke_preserve(pen);
    SetColor(pen, White);
    cairo_set_line_width(pen, LineWidth * pixelsPerUnit);
    cairo_stroke(pen);
    return {surface, size};
}
