#include "platform/draw/GlyphPages.h"

#include <algorithm>

namespace Platform {

namespace {
constexpr int Gap = 2;  // padding against bleeding when a page is minified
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
        int w = std::max(Size, roomWidth), h = std::max(Size, roomHeight);
        page = &pages.emplace_back(Page{std::make_shared<Texture>("letters", w, h, std::vector<uint8_t>()), {}});
        row = FindRow(*page, roomWidth, roomHeight);
    }
    Place place{page->texture, row->used, row->y};
    row->used += roomWidth;
    page->texture->Write(place.x, place.y, width, height, pixels);
    return place;
}

}
