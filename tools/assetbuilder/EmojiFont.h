#pragma once
// Draws glyphs of the colour emoji font in their own size. Joined sequences (a farmer is a person, a joiner and a
// sheaf) go through the shaper; what the font does not know as one picture is refused. One for each thread.
#include <string>
#include <string_view>

#include "assetbuilder/Surface.h"

class EmojiFont {
public:
    EmojiFont();
    ~EmojiFont();
    EmojiFont(const EmojiFont&) = delete;

    static constexpr int Size = 136;  // the glyphs' width
    // The number of the picture; 0, with the reason, when the text is not exactly one.
    unsigned Find(std::string_view glyph, std::string& problem) const;
    Surface Draw(std::string_view glyph) const;  // nothing when there is none
    static std::string File();

private:
    struct Faces;
    Faces* faces;
};
