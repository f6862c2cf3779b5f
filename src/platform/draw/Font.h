#pragma once
// Where letters come from. Font files are looked for by name in a few folders; a sign that the wanted font lacks comes
// from one that has it, so Thai, Arabic and emoji stand in any text. The picture of a sign is made when it is first
// shown at a size. Main thread only.
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "platform/core/Math.h"
#include "platform/draw/Texture.h"

namespace Platform {

struct FontFile;

// What is set as one: a letter with its marks, a joined Arabic word, an emoji of several code points.
class Glyph {
public:
    struct Picture {
        TexturePtr texture;  // none: nothing to see
        Rect texels;         // 0 to 1, y down
        Rect box;            // pixels around the point where the pen stands, y up
        float size = 0;      // of the letters it was made for, pixels
    };
    float advance = 0;       // how far the pen moves, in shares of the size
    bool hasColors = false;  // an emoji: not to be tinted, and without outline

    // The sign at a size, or the line around it. Sizes in pixels; use the answer before asking for the next one.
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
    char32_t single = 0;  // none when it has several code points
    mutable std::vector<Made> made;
};

class Font {
public:
    // Asked before the folders that were added earlier. The system's fonts are asked last.
    static void AddFolder(const std::string& folder);
    // "jp", "kr", "zh", "zht": the shape of signs that these languages share.
    static void SetLanguage(std::string_view locale);

    // "black", "extrabold" or the name of a font file without its ending. One that is missing or damaged is logged
    // once, and another takes its place.
    static Font& Get(std::string_view name);
    const Glyph& Find(std::string_view sign);
    // How much nearer the pen moves between two signs, in shares of the size.
    static float Kerning(const Glyph& left, const Glyph& right);

private:
    FontFile* FileFor(std::string_view sign) const;
    FontFile* file = nullptr;
    std::unordered_map<std::string, const Glyph*> found;
};

}
