#pragma once
// Fonts, found by name in the folder "fonts" beside the program. Characters that a font lacks fall back to another
// font, so Thai, Arabic and emoji work in any text. Glyphs are rasterised on first use at each size. Main thread only.
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct FontFile;

// A unit of shaped text: a letter with its marks, a joined Arabic word, or an emoji sequence.
class Glyph {
public:
    struct Picture {
        TexturePtr texture;  // null for a blank
        Rect texels;         // 0 to 1, y down
        Rect box;            // pixels relative to the pen position, y up
        float size = 0;      // the font size it was rasterised at, in pixels
    };
    float advance = 0;       // as a fraction of the font size
    bool hasColors = false;  // an emoji: not to be tinted, and without outline

    // Returns the glyph's image, or its outline, at a pixel size. The result is valid until the next call.
    const Picture& At(float size, float outline = 0) const;

private:
    friend class Font;
    friend struct FontFile;
    struct Made {
        uint32_t key;
        Picture picture;
    };
    FontFile* file = nullptr;
    std::string text;
    char32_t single = 0;  // 0 if it has several code points
    mutable std::vector<Made> made;
};

class Font {
public:
    // Selects the regional forms of Han characters: "jp", "kr", "zh" or "zht".
    static void SetLanguage(std::string_view locale);

    // Returns "black", "extrabold" or the font with that file name or path, given without extension. A missing or
    // damaged font is logged once and replaced by a fallback.
    static Font& Get(std::string_view name);
    const Glyph& Find(std::string_view sign);
    // Returns the kerning of a pair as a fraction of the font size.
    static float Kerning(const Glyph& left, const Glyph& right);

private:
    FontFile* FileFor(std::string_view sign) const;
    FontFile* file = nullptr;
    std::unordered_map<std::string, const Glyph*> found;
};

}
