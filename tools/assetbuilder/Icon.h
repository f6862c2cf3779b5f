#pragma once
// An icon as authors write it: one glyph, or one part or drawing by its file name, then marks separated by blanks.
//   🍎          the glyph
//   coin x3     drawn three times, overlapping (x2, x3 or x5)
//   🧺 +🍎      a small second picture at the upper left
//   🍎 #B9AFC4  coloured: the surfaces of a drawing that are left open, everything of other pictures
//   🌱 80%      smaller
//   🥛 rim      with a thin dark edge, for what is as pale as the board
//   🌳 flat     without the soft shadow that every icon has below it
#include <algorithm>
#include <functional>
#include <string>

#include "assetbuilder/EmojiFont.h"
#include "assetbuilder/Part.h"
#include "assetbuilder/Surface.h"

class Icon {
public:
    using FindPart = std::function<const Part*(const std::string& name)>;

    // False, with the reason, when a mark, a part or a glyph is unknown.
    static bool Parse(const std::string& text, const EmojiFont& font, const FindPart& findPart, Icon& icon,
                      std::string& problem);
    // A square, the shadow within. Drawings get as many pixels as they can use, glyphs have no more than their font
    // gives.
    Surface Draw(const EmojiFont& font, int pixelsPerUnit) const;
    bool IsDrawing() const { return main.part != nullptr; }

    static constexpr int Units = 100;  // natural size
    // Everything that the outcome depends on.
    std::string Recipe() const;

private:
    struct Picture {
        std::string name;
        const Part* part = nullptr;  // else a glyph
    };
    int Pixels(int pixelsPerUnit) const {
        return IsDrawing() ? std::max(EmojiFont::Size, Units * pixelsPerUnit) : EmojiFont::Size;
    }

    Picture main, badge;
    int copies = 1, percent = 100;
    int leftPercent = 100;  // how much of a wide drawing shows
    unsigned color = Part::NoColor;
    bool flat = false, rim = false;
};
