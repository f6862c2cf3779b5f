#pragma once
// An icon as authors write it: one glyph or one part by its file name, then marks separated by blanks.
//   🍎          the glyph
//   🍎 x2       drawn twice, overlapping (x2, x3 or x5)
//   🧺 +🍎      a small second picture at the upper left
//   🍎 #B9AFC4  coloured by multiplying
//   🌳 flat     without the soft shadow that every icon has below it
#include <functional>
#include <string>

#include "EmojiFont.h"
#include "Part.h"
#include "Surface.h"

struct Icon {
    std::string picture, badge;
    int copies = 1;
    unsigned tint = 0xFFFFFF;
    bool flat = false;

    static constexpr int Pixels = EmojiFont::Size;
    using FindPart = std::function<const Part*(const std::string& name)>;

    // False, with the reason, when a mark is unknown.
    static bool Parse(const std::string& text, Icon& icon, std::string& problem);
    // A square of Pixels, the shadow within. None, with the reason, when a picture is missing.
    Surface Draw(const EmojiFont& font, const FindPart& findPart, std::string& problem) const;
};
