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

// The appearance of a text. Views refer to predefined styles by name.
struct TextStyle {
    std::string font = "black";  // "black" (900), "extrabold" (800) or the name of a font file
    float size = 26;
    Color outline{0, 0, 0, 0};  // transparent for no outline; 9 % of the size, at least 2, with a copy 5 % lower
    float characterSpacing = 0, wordSpacing = 0, paragraphSpacing = 0;  // added, in hundredths of the size
    float lineSpacing = 1;                                              // times the usual distance
    Align align = Align::Center;
    AlignV alignV = AlignV::Middle;  // by capitals: baseline = middle + 0.355 x size
    bool wraps = false;
    float shrinkTo = 0.75f;  // text that is too long shrinks to this scale, then wraps; 1 disables both
    bool operator==(const TextStyle&) const = default;
};

// Tells how a text came out in its rectangle.
struct TextFit {
    Rect bounds;            // in the node's space, from the top of the first capitals to the last baseline
    bool cutsWord = false;  // a word was longer than a line and had to be broken
};

// Draws a text in the node's rectangle. Setting the same text again costs only a comparison.
class Text : public Drawable {
public:
    const std::string& GetText() const { return text; }
    void SetText(std::string_view value);
    const TextStyle& Style() const { return style; }
    void SetStyle(const TextStyle& value);
    Vec2 PreferredSize(float maxWidth = 0) const override;

    TextFit Fit() const;

    void Draw(DrawList& list) override;

protected:
    virtual bool ReadsTags() const { return false; }
    virtual std::span<const std::shared_ptr<const Sprite>> Sprites() const { return {}; }
    void Forget();  // discards the cached layout

private:
    TextLayout& Layout() const;
    std::string text;
    TextStyle style;
    mutable std::shared_ptr<TextLayout> layout;  // made when needed; copies share it until they differ
    float sharpScale = 0, lastScale = 0;         // the scale the glyphs were rasterised for, and the last one drawn
};

// A text with markup: <color=#RRGGBB>, <color=#RRGGBBAA> and <mspace=32> or <mspace=0.6em> with their closing tags, and
// <sprite=N>, which inserts the sprite with that name or index. Other tags are shown literally.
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

extern template const Platform::ComponentType& Platform::TypeOf<Platform::Text>();
