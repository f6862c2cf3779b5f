#include "assetbuilder/Surface.h"

bool ParseColor(const std::string& text, unsigned& rgb) {
    if (text.size() != 7 || text[0] != '#' || text.find_first_not_of("0123456789abcdefABCDEF", 1) != text.npos)
        return false;
    rgb = static_cast<unsigned>(std::stoul(text.substr(1), nullptr, 16));
    return true;
}

void SetColor(cairo_t* pen, unsigned rgb, double alpha) {
    cairo_set_source_rgba(pen, (rgb >> 16 & 255) / 255., (rgb >> 8 & 255) / 255., (rgb & 255) / 255., alpha);
}

void Tint(const Surface& surface, unsigned rgb) {
    if (rgb >= 0xFFFFFF) return;
    unsigned factor[] = {rgb & 255, rgb >> 8 & 255, rgb >> 16 & 255, 255};
    for (int y = 0; y < surface.Height(); ++y)
        for (uint32_t *pixel = surface.Row(y), *end = pixel + surface.Width(); pixel < end; ++pixel) {
            uint32_t result = 0;
            for (int c = 0; c < 4; ++c) result |= ((*pixel >> 8 * c & 255) * factor[c] + 127) / 255 << 8 * c;
            *pixel = result;
        }
    cairo_surface_mark_dirty(surface.Get());
}
