#include "assetbuilder/ContactSheet.h"

#include <algorithm>

#include "assetbuilder/Surface.h"
#include "platform/assets/Assets.h"

namespace {

constexpr int Columns = 12, Picture = 90, CellWidth = 118, CellHeight = 122;

Surface CopyOf(const Platform::Texture& texture) {
    Surface copy(texture.Width(), texture.Height());
    const uint8_t* pixel = texture.Pixels().data();
    for (int y = 0; y < texture.Height(); ++y)
        for (int x = 0; x < texture.Width(); ++x, pixel += 4)
            copy.Row(y)[x] = uint32_t(pixel[3]) << 24 | pixel[0] << 16 | pixel[1] << 8 | pixel[2];
    cairo_surface_mark_dirty(copy.Get());
    return copy;
}

}

bool DrawContactSheet(const std::string& bundles, const std::string& atlasName, const std::string& png) {
    Platform::Assets::SetFolders({bundles});
    Platform::Assets::SetPixelsPerUnit(2);
    auto atlas = Platform::Assets::FindAtlas(atlasName);
    if (!atlas) return false;
    std::vector<std::string> names = atlas->Names();
    int rows = (static_cast<int>(names.size()) + Columns - 1) / Columns;
    Surface sheet(Columns * CellWidth, rows * CellHeight);
    Pen pen(sheet);
    cairo_set_source_rgb(pen, 1, .95, .83);
    cairo_paint(pen);
    cairo_select_font_face(pen, "sans-serif", CAIRO_FONT_SLANT_NORMAL, CAIRO_FONT_WEIGHT_NORMAL);
    cairo_set_font_size(pen, 11);

    std::map<const Platform::Texture*, Surface> copies;
    for (size_t i = 0; i < names.size(); ++i) {
        Platform::SpritePtr sprite = atlas->Find(names[i]);
        Surface& copy = copies[sprite->texture.get()];
        if (!copy) copy = CopyOf(*sprite->texture);

        double left = i % Columns * CellWidth, top = i / Columns * CellHeight;
        double scale = Picture / std::max(sprite->pixels.width, sprite->pixels.height);
        cairo_save(pen);
        cairo_translate(pen, left + (CellWidth - sprite->pixels.width * scale) / 2,
                        top + 8 + (Picture - sprite->pixels.height * scale) / 2);
        cairo_scale(pen, scale, scale);
        cairo_set_source_surface(pen, copy.Get(), -sprite->pixels.x, -sprite->pixels.y);
        cairo_pattern_set_filter(cairo_get_source(pen), CAIRO_FILTER_BEST);
        cairo_rectangle(pen, 0, 0, sprite->pixels.width, sprite->pixels.height);
        cairo_fill(pen);
        cairo_restore(pen);

        cairo_text_extents_t size;
        cairo_text_extents(pen, names[i].c_str(), &size);
        cairo_set_source_rgb(pen, .36, .23, .16);
        cairo_move_to(pen, left + std::max(2., (CellWidth - size.width) / 2), top + CellHeight - 8);
        cairo_show_text(pen, names[i].c_str());
    }
    return cairo_surface_write_to_png(sheet.Get(), png.c_str()) == CAIRO_STATUS_SUCCESS;
}
