#pragma once
// Positions the glyphs of a text. The constructor parses and measures it; Fit breaks it into lines for a rectangle,
// reorders right-to-left runs and shrinks it if needed.
#include <span>
#include <string_view>
#include <vector>

#include "platform/core/Math.h"
#include "platform/draw/Font.h"
#include "platform/draw/Texture.h"
#include "platform/widgets/Text.h"

namespace Platform {

class TextLayout {
public:
    // A positioned glyph or inline sprite.
    struct Mark {
        const Glyph* glyph = nullptr;
        SpritePtr sprite;
        Vec2 at;    // the pen position on the baseline, or a sprite's lower left corner
        Vec2 size;  // of a picture
        Color color;
        bool hasColor = false;  // its own instead of the text's
    };

    TextLayout(std::string_view text, const TextStyle& style, bool readsTags, std::span<const SpritePtr> sprites);

    Vec2 Measure(float maxWidth) const;  // at full size
    void Fit(const Rect& room);          // does nothing if the rectangle is unchanged
    std::span<const Mark> Marks() const { return marks; }
    size_t CharacterCount() const { return items.size(); }  // with the blanks, which have no mark
    float Size() const { return size; }                     // of the letters, after shrinking
    const TextFit& Result() const { return result; }        // of the last Fit

private:
    enum class Direction : uint8_t { None, Rightwards, Leftwards, Number };  // None goes with its neighbours
    struct Item {
        Mark mark;
        float advance = 0;  // as a fraction of the font size, like all measures here
        char32_t code = 0;
        Direction direction = Direction::None;
        bool isBlank = false, isNewLine = false;
        bool breaksBefore = false;  // a line may end here
        bool splitsBefore = false;  // or here, if it must: inside a phrase of a script without blanks
        bool beginsClause = false;  // Chinese and Japanese read best if a line ends here
    };
    enum class Cut : uint8_t { None, Phrase, Word };  // the worst place in which a line had to end
    struct Line {
        size_t first, last;
        float width;
        bool endsParagraph;
    };
    struct VisualItem {
        size_t item;
        bool isMirrored;  // brackets are mirrored in right-to-left text
    };
    struct Tags;

    static Direction DirectionOf(char32_t code);
    void Read(std::string_view text, bool readsTags, std::span<const SpritePtr> sprites);
    bool ReadTag(std::string_view text, size_t& at, Tags& tags, std::span<const SpritePtr> sprites);
    void AddSign(std::string_view sign, const Tags& tags);
    void FindBreaks();
    bool EndsJapanesePhrase(size_t next) const;
    bool EndsClause(size_t next, bool isJapanese) const;
    bool BelongsBehindBlank(size_t next) const;
    bool BeginsBoundNoun(size_t next) const;
    // Breaks at spaces and between East Asian phrases, and inside a phrase or word only if it is longer than a line.
    std::vector<Line> Break(float room, Cut* cut = nullptr, bool keepsClauses = false) const;
    std::vector<VisualItem> Order(const Line& line) const;  // from left to right
    float Drop(const Line& line) const;                     // from this base line to the next
    float Height(std::span<const Line> lines) const;        // from the top of the first capitals to the last base line

    TextStyle style;
    Font& font;
    std::vector<Item> items;
    bool hasRightToLeft = false;
    Rect fitted;
    bool isFitted = false;
    TextFit result;
    std::vector<Mark> marks;
    float size;
};

}
