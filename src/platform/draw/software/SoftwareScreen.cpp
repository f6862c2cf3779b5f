// The screen is divided into tiles. A tile whose shapes are the same as in the frame before keeps its pixels; the
// others are painted in bands of one tile's height, which threads take in turn. SDL's own software renderer is not used
// because it neither filters nor anti-aliases rotated sprites.
#include "platform/draw/software/SoftwareScreen.h"

#include <algorithm>
#include <atomic>
#include <optional>
#include <span>
#include <thread>

#include "platform/draw/software/PaintCrew.h"
#include "platform/draw/software/PaintedShape.h"
#include "platform/draw/software/Scanline.h"

namespace Platform {

namespace {

constexpr int Tile = 16;

int TilesFor(int pixels) {
    return (pixels + Tile - 1) / Tile;
}

uint32_t Premultiplied(Color color) {
    auto part = [&](float value) { return static_cast<uint32_t>(std::clamp(value * color.a, 0.f, 1.f) * 255 + 0.5f); };
    return part(color.r) | part(color.g) << 8 | part(color.b) << 16 | part(1) << 24;
}

// One row of tiles: the parts of it to paint, and the painters that reach into them, from the back.
struct Band {
    std::vector<ShapePainter::Run> runs;
    std::vector<uint32_t> painters;
};

// Gives each band its painters. Shapes that reach into no run get none.
std::vector<ShapePainter> Distribute(const std::vector<PaintedShape>& shapes, std::vector<Band>& bands) {
    std::vector<ShapePainter> painters;
    for (const PaintedShape& shape : shapes) {
        auto overlaps = [&](ShapePainter::Run run) { return run.from < shape.box.right && run.to > shape.box.left; };
        bool isNeeded = false;
        for (int row = shape.box.top / Tile; row < TilesFor(shape.box.bottom); ++row) {
            if (std::ranges::none_of(bands[row].runs, overlaps)) continue;
            bands[row].painters.push_back(static_cast<uint32_t>(painters.size()));
            isNeeded = true;
        }
        if (isNeeded) painters.emplace_back(shape);
    }
    return painters;
}

int ThreadsFor(const std::vector<Band>& bands) {
    constexpr int PixelsPerThread = 150'000, MostThreads = 8;
    static const int cores = std::clamp(static_cast<int>(std::thread::hardware_concurrency()), 1, MostThreads);
    int pixels = 0;
    for (const Band& band : bands)
        for (ShapePainter::Run run : band.runs) pixels += (run.to - run.from) * Tile;
    return std::clamp(pixels / PixelsPerThread, 1, cores);
}

// Paints rows of the screen, for one thread. It goes through the shapes from the front and skips what opaque pixels
// hide, which is most of a scene; then it blends what is left from the back.
class RowPainter {
public:
    RowPainter(const std::vector<ShapePainter>& painters, std::optional<uint32_t> background)
        : painters(painters), background(background) {}

    void Paint(uint32_t* pixels, int y, const Band& band) {
        open = band.runs;
        layers.clear();
        used = 0;
        // The row has left the cache since the last frame. It comes back while the shapes are shaded.
        for (Run run : open)
            for (int x = run.from; x < run.to; x += Tile) __builtin_prefetch(pixels + x, 1);
        for (auto number = band.painters.rbegin(); number != band.painters.rend() && !open.empty(); ++number)
            if (const ShapePainter& painter = painters[*number]; y >= painter.Box().top && y < painter.Box().bottom)
                Add(painter, y);
        if (background)
            for (Run run : open) std::fill(pixels + run.from, pixels + run.to, *background);
        for (auto layer = layers.rbegin(); layer != layers.rend(); ++layer) {
            auto blend = layer->adds ? Scanline::BlendAdd : Scanline::BlendOver;
            blend(pixels + layer->run.from, &colors[layer->first], layer->run.to - layer->run.from);
        }
    }

private:
    using Run = ShapePainter::Run;
    struct Layer {
        Run run;
        size_t first;  // in `colors`
        bool adds;
    };

    void Add(const ShapePainter& painter, int y) {
        auto overlaps = [&](Run run) { return run.from < painter.Box().right && run.to > painter.Box().left; };
        if (std::ranges::none_of(open, overlaps)) return;
        const ShapePainter::Row row = painter.RowAt(y);
        stillOpen.clear();
        for (Run run : open) {
            Run part{std::max(run.from, row.touched.from), std::min(run.to, row.touched.to)};
            if (part.from < part.to) {
                size_t count = part.to - part.from;
                if (colors.size() < used + count + Scanline::Block) colors.resize(2 * (used + count + Scanline::Block));
                painter.Shade(&colors[used], part, row);
                layers.push_back({part, used, painter.Adds()});
                if (!painter.Adds()) CloseOpaque(run, part, &colors[used]);
                used += count;
            }
            if (run.from < run.to) stillOpen.push_back(run);
        }
        open.swap(stillOpen);
    }

    // Takes the opaque stretches of `part` out of `run`. What lies before them is listed; `run` keeps the rest.
    void CloseOpaque(Run& run, Run part, const uint32_t* line) {
        constexpr int shortest = 24;  // Splitting a run for less would cost more than it saves.
        const int count = part.to - part.from;
        for (int x = 0; x < count; x += Scanline::Block) {
            int first = x;
            x += Scanline::CountOpaque(line + x, count - x);
            bool isAtEnd = part.from + first == run.from || part.from + x == run.to;
            if (x - first < (isAtEnd ? 1 : shortest)) continue;
            if (part.from + first > run.from) stillOpen.push_back({run.from, part.from + first});
            run.from = part.from + x;
        }
    }

    const std::vector<ShapePainter>& painters;
    std::optional<uint32_t> background;
    std::vector<Run> open, stillOpen;  // what nothing hides yet
    std::vector<Layer> layers;         // from the front
    std::vector<uint32_t> colors;
    size_t used = 0;
};

// Without a background the shapes are painted over what is there.
void PaintBands(std::vector<uint32_t>& pixels, int width, int height, const std::vector<PaintedShape>& shapes,
                std::vector<Band>& bands, std::optional<uint32_t> background) {
    const std::vector<ShapePainter> painters = Distribute(shapes, bands);
    std::atomic<int> next = 0;
    PaintWithHelpers(ThreadsFor(bands) - 1, [&] {
        RowPainter painter(painters, background);
        for (int band = next++; band < std::ssize(bands); band = next++) {
            if (bands[band].runs.empty()) continue;
            for (int y = band * Tile; y < std::min((band + 1) * Tile, height); ++y)
                painter.Paint(&pixels[size_t(y) * width], y, bands[band]);
        }
    });
}

// Lists the runs as boxes; a run that continues one of the band above joins it.
std::vector<Texture::Box> BoxesOf(const std::vector<Band>& bands, int height) {
    std::vector<Texture::Box> boxes;
    for (int row = 0; row < std::ssize(bands); ++row)
        for (ShapePainter::Run run : bands[row].runs) {
            int top = row * Tile, bottom = std::min(top + Tile, height);
            auto above = std::ranges::find_if(boxes, [&](const Texture::Box& box) {
                return box.bottom == top && box.left == run.from && box.right == run.to;
            });
            if (above != boxes.end())
                above->bottom = bottom;
            else
                boxes.push_back({run.from, top, run.to, bottom});
        }
    return boxes;
}

}

struct SoftwareScreen::Frame {
    uint64_t number = 0;
    std::vector<uint64_t> tiles;       // a hash of each tile's shapes, in their order
    std::vector<TexturePtr> textures;  // The hashes contain their addresses, which no new texture may get.
    std::vector<PaintedShape> shapes;  // Only the memory is used again.
};

void SoftwareScreen::SetSize(int newWidth, int newHeight) {
    width = std::max(newWidth, 1);
    height = std::max(newHeight, 1);
    pixels.assign(size_t(width) * height, 0xFF000000);
    last.reset();
}

void SoftwareScreen::Clear(Color color) {
    std::ranges::fill(pixels, Premultiplied(color));
    last.reset();
}

void SoftwareScreen::Draw(const DrawList& list) {
    std::vector<PaintedShape> shapes;
    PaintedShape::Collect(list, width, height, shapes);
    std::vector<Band> bands(TilesFor(height), Band{{{0, width}}, {}});
    PaintBands(pixels, width, height, shapes, bands, std::nullopt);
    last.reset();
}

std::vector<Texture::Box> SoftwareScreen::Update(const DrawList& list, Color background) {
    if (!last) last = std::make_shared<Frame>();
    ++last->number;
    PaintedShape::Collect(list, width, height, last->shapes);

    const int columns = TilesFor(width), rows = TilesFor(height);
    std::vector<uint64_t> tiles(size_t(columns) * rows, Premultiplied(background));
    for (const PaintedShape& shape : last->shapes) {
        uint64_t hash = shape.Hash();
        // A texture that was written to makes the shape differ from that of any other frame.
        if (shape.call->texture && !shape.call->texture->changed.empty()) hash += last->number;
        const int left = shape.box.left / Tile, right = TilesFor(shape.box.right);
        for (int row = shape.box.top / Tile; row < TilesFor(shape.box.bottom); ++row)
            for (uint64_t& tile : std::span(tiles).subspan(row * columns + left, right - left)) {
                tile = (tile ^ hash) * 0x9E3779B97F4A7C15;
                tile ^= tile >> 32;
            }
    }

    std::vector<Band> bands(rows);
    for (int i = 0; i < rows * columns; ++i) {
        if (!last->tiles.empty() && tiles[i] == last->tiles[i]) continue;
        auto& runs = bands[i / columns].runs;
        int from = i % columns * Tile;
        if (runs.empty() || runs.back().to != from) runs.push_back({from, from});
        runs.back().to = std::min(from + Tile, width);
    }
    PaintBands(pixels, width, height, last->shapes, bands, Premultiplied(background));

    last->tiles = std::move(tiles);
    last->textures.clear();
    for (const DrawCall& call : list.Calls()) {
        if (!call.texture) continue;
        call.texture->changed.clear();
        last->textures.push_back(call.texture);
    }
    return BoxesOf(bands, height);
}

}
