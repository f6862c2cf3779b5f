#pragma once
// The glyph cache's texture pages, which let a whole text be one draw call. Pages are added as needed and freed when
// nothing references them.
#include <vector>

#include "platform/draw/Texture.h"

namespace Platform {

class GlyphPages {
public:
    struct Place {
        TexturePtr page;
        int x = 0, y = 0;  // of the upper left corner
    };
    static constexpr int Size = 512;

    Place Add(int width, int height, const uint8_t* pixels);  // a picture larger than a page gets a page of its own
    int Count() const { return static_cast<int>(pages.size()); }
    void Clear() {
        pages.clear();
        next = nullptr;
    }

private:
    // Glyphs of similar height share a row.
    struct Row {
        int y, height, used;
    };
    struct Page {
        TexturePtr texture;
        std::vector<Row> rows;
        int used = 0;
    };
    static Row* FindRow(Page& page, int width, int height);
    std::vector<Page> pages;
    TexturePtr next;  // a worker clears it in time, because that takes longer than to draw many letters
};

}
