#pragma once
#include <memory>
#include <string>
#include <vector>

#include "platform/draw/Drawable.h"

namespace Platform {

class Font;

enum class Align : uint8_t { Left, Center, Right };
enum class AlignV : uint8_t { Top, Middle, Bottom };

// How a text looks; views name ready-made ones.
struct TextStyle {
    std::string font = "black";  // "black" (900) or "extrabold" (800); the locale may put another family in its place
    float size = 26;
    Color outline{0, 0, 0, 0};   // clear: none. 9 % of the size, at least 2, drawn again 5 % lower
    float characterSpacing = 0, wordSpacing = 0, lineSpacing = 1, paragraphSpacing = 0;
    Align align = Align::Center;
    AlignV alignV = AlignV::Middle;  // by capitals: baseline = middle + 0.355 x size
    bool wraps = false;
    float shrinkTo = 0.75f;  // too long: shrinks so far, then wraps; 1 never shrinks
    bool operator==(const TextStyle&) const = default;
};

// A text in the node's rectangle. Setting an equal text costs a comparison.
class Text : public Drawable {
public:
    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);
    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& value);
    Vec2 PreferredSize(float maxWidth = 0) const;  // 0: as wide as it likes

    void Draw(DrawList& list) override;

protected:
    virtual bool ReadsTags() const { return false; }
    void Layout() const;
    std::string text;
    TextStyle style;
    struct Block;
    mutable std::shared_ptr<Block> block;  // glyphs and their places, made when needed
};

// Understands <color=#RRGGBBAA>, <sprite=N>, <mspace=...> and, later, links.
class RichText : public Text {
public:
    void SetSprites(std::vector<std::shared_ptr<const class Sprite>> list);

protected:
    bool ReadsTags() const override { return true; }
    std::vector<std::shared_ptr<const class Sprite>> sprites;
};

}
