#include "platform/draw/GlyphPages.h"

#include <algorithm>
#include <utility>

#include "platform/core/LargeVector.h"
#include "platform/core/Threads.h"

namespace Platform {

namespace {
constexpr int Gap = 2;  // padding against bleeding when a page is minified

TexturePtr Blank(int width, int height) {
    auto clear = [size = size_t(4) * width * height] {
        std::vector<uint8_t> pixels;
        FillWithZeros(pixels, size);
        return pixels;
    };
    return std::make_shared<Texture>("letters", width, height, clear);
}
}

GlyphPages::Row* GlyphPages::FindRow(Page& page, int width, int height) {
    int room = page.texture->Width();
    Row* best = nullptr;
    for (Row& row : page.rows)
        if (row.height >= height && row.used + width <= room && (!best || row.height < best->height)) best = &row;
    if (best && best->height <= height + height / 4 + 4) return best;
    if (page.used + height > page.texture->Height() || width > room) return best;
    page.rows.push_back({page.used, height, 0});
    page.used += height;
    return &page.rows.back();
}

GlyphPages::Place GlyphPages::Add(int width, int height, const uint8_t* pixels) {
    int roomWidth = width + Gap, roomHeight = height + Gap;
    Row* row = nullptr;
    Page* page = nullptr;
    for (Page& candidate : pages)
        if ((row = FindRow(candidate, roomWidth, roomHeight))) {
            page = &candidate;
            break;
        }
    if (!row) {
        bool fits = std::max(roomWidth, roomHeight) <= Size;
        TexturePtr texture = fits ? std::exchange(next, nullptr) : nullptr;
        if (!texture) texture = Blank(std::max(Size, roomWidth), std::max(Size, roomHeight));
        page = &pages.emplace_back(Page{std::move(texture), {}});
        row = FindRow(*page, roomWidth, roomHeight);
    }
    if (!next) {
        next = Blank(Size, Size);
        RunOnWorker([texture = next] { texture->Pixels(); });
    }
    Place place{page->texture, row->used, row->y};
    row->used += roomWidth;
    page->texture->Write(place.x, place.y, width, height, pixels);
    return place;
}

}
