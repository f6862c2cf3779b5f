#include "assetbuilder/EmojiFont.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include <hb-ft.h>
#include <hb.h>

#include <cstring>
#include <stdexcept>
#include FT_FREETYPE_H

struct EmojiFont::Faces {
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
};

std::string EmojiFont::File() {
    static const std::string file = [] {
        FcPattern* wanted = FcNameParse(reinterpret_cast<const FcChar8*>("Noto Color Emoji"));
        FcConfigSubstitute(nullptr, wanted, FcMatchPattern);
        FcDefaultSubstitute(wanted);
        FcResult result;
        FcPattern* found = FcFontMatch(nullptr, wanted, &result);
        FcChar8* name = nullptr;
        std::string path;
        if (found && FcPatternGetString(found, FC_FILE, 0, &name) == FcResultMatch)
            path = reinterpret_cast<char*>(name);
        if (found) FcPatternDestroy(found);
        FcPatternDestroy(wanted);
        if (path.find("Emoji") == std::string::npos) throw std::runtime_error("the colour emoji font is not installed");
        return path;
    }();
    return file;
}

EmojiFont::EmojiFont() : faces(new Faces) {
    FT_Init_FreeType(&faces->library);
    if (FT_New_Face(faces->library, File().c_str(), 0, &faces->face) || FT_Select_Size(faces->face, 0))
        throw std::runtime_error("cannot read " + File());
    faces->shaper = hb_ft_font_create_referenced(faces->face);
}

EmojiFont::~EmojiFont() {
    hb_font_destroy(faces->shaper);
    FT_Done_Face(faces->face);
    FT_Done_FreeType(faces->library);
    delete faces;
}

unsigned EmojiFont::Find(std::string_view glyph, std::string& problem) const {
    hb_buffer_t* buffer = hb_buffer_create();
    hb_buffer_add_utf8(buffer, glyph.data(), static_cast<int>(glyph.size()), 0, -1);
    hb_buffer_guess_segment_properties(buffer);
    hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
    hb_shape(faces->shaper, buffer, nullptr, 0);
    unsigned count = 0;
    hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
    unsigned index = count == 1 ? glyphs[0].codepoint : 0;
    hb_buffer_destroy(buffer);

    if (index == 0)
        problem = count > 1 ? "falls apart into " + std::to_string(count) + " pictures" : "is not in the emoji font";
    return index;
}

Surface EmojiFont::Draw(std::string_view glyph) const {
    std::string problem;
    unsigned index = Find(glyph, problem);
    if (index == 0 || FT_Load_Glyph(faces->face, index, FT_LOAD_COLOR) ||
        faces->face->glyph->bitmap.pixel_mode != FT_PIXEL_MODE_BGRA)
        return {};
    const FT_Bitmap& bitmap = faces->face->glyph->bitmap;
    Surface surface(bitmap.width, bitmap.rows);
    for (unsigned y = 0; y < bitmap.rows; ++y)
        std::memcpy(surface.Row(y), bitmap.buffer + y * bitmap.pitch, bitmap.width * 4);
    cairo_surface_mark_dirty(surface.Get());
    return surface;
}
