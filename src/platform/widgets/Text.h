#pragma once
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "platform/draw/Drawable.h"

namespace Platform {

class Sprite;
class TextLayout;

enum class Align : uint8_t { Left, Center, Right };
enum class AlignV : uint8_t { Top, Middle, Bottom };

// How a text looks; views name ready-made ones.
struct TextStyle {
    std::string font = "black";  // "black" (900), "extrabold" (800) or the name of a font file
    float size = 26;
    Color outline{0, 0, 0, 0};  // clear: none. 9 % of the size, at least 2, drawn again 5 % lower
    float characterSpacing = 0, wordSpacing = 0, paragraphSpacing = 0;  // added, in hundredths of the size
    float lineSpacing = 1;                                              // times the usual distance
    Align align = Align::Center;
    AlignV alignV = AlignV::Middle;  // by capitals: baseline = middle + 0.355 x size
    bool wraps = false;
    float shrinkTo = 0.75f;  // too long: shrinks so far, then wraps in any case; 1 keeps the size and the lines
    bool operator==(const TextStyle&) const = default;
};

// A text in the node's rectangle. Setting an equal text costs a comparison.
class Text : public Drawable {
public:
    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);
    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& value);
    Vec2 PreferredSize(float maxWidth = 0) const override;

    void Draw(DrawList& list) override;

protected:
    virtual bool ReadsTags() const { return false; }
    virtual std::span<const std::shared_ptr<const Sprite>> Sprites() const { return {}; }
    void Forget();  // what was laid out

private:
    TextLayout& Layout() const;
    std::string text;
    TextStyle style;
    mutable std::shared_ptr<TextLayout> layout;  // made when needed; copies share it until they differ
    float sharpScale = 0, lastScale = 0;  // the scale that the letters were made for, and that of the last drawing
};

// Understands <color=#RRGGBB>, <color=#RRGGBBAA>, <mspace=32> or <mspace=0.6em>, both up to their closing tags, and
// <sprite=N>: the picture of that name in the list, else the one at that place. Anything else is shown as it stands.
class RichText : public Text {
public:
    void SetSprites(std::vector<std::shared_ptr<const Sprite>> list);

protected:
    bool ReadsTags() const override { return true; }
    std::span<const std::shared_ptr<const Sprite>> Sprites() const override { return sprites; }

private:
    std::vector<std::shared_ptr<const Sprite>> sprites;
};

}
