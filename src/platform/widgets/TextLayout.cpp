/*
 * Turns a string into positioned glyphs and sprites in two stages. The constructor reads the text
 * into items, one per cluster or sprite, and notes before which of them a line may end. Fit then
 * picks a size, breaks the items into lines, orders each line from left to right and writes the
 * marks. Items and lines are measured in fractions of the font size, so Break can try one size
 * after another without reading the text again; callers divide the room by the size first. Results
 * in marks and `result` hold until Fit is called with another rectangle.
 */
#include "platform/widgets/TextLayout.h"

#include <algorithm>

#include "platform/core/Number.h"
#include "platform/core/Utf8.h"
#include "platform/core/Words.h"

namespace Platform {

namespace {

constexpr float Capitals = 0.71f;   // height of capital letters
constexpr float LineHeight = 1.2f;  // from one base line to the next
constexpr float PictureHeight = 1.1f;

struct Range {
    char32_t first, last;
};
// Both ends of a range belong to it. The ranges are searched one by one and need no order.
template <size_t N>
bool IsIn(const Range (&ranges)[N], char32_t code) {
    return std::any_of(ranges, ranges + N, [&](Range r) { return code >= r.first && code <= r.last; });
}

// Scripts with contextual forms: a whole word is shaped as one glyph.
constexpr Range Joined[] = {{0x0590, 0x05FF}, {0x0610, 0x065F}, {0x0670, 0x06EF}, {0x0620, 0x064A},
                            {0x06FA, 0x08FF}, {0x0900, 0x0963}, {0x0970, 0x0DFF}, {0x1000, 0x109F},
                            {0x1780, 0x17FF}, {0xFB1D, 0xFDFF}, {0xFE70, 0xFEFC}};
// Combining characters, which attach to the previous one: accents, vowel marks, emoji modifiers.
constexpr Range Marks[] = {{0x0300, 0x036F}, {0x0E31, 0x0E31}, {0x0E34, 0x0E3A},   {0x0E47, 0x0E4E},
                           {0x20D0, 0x20FF}, {0xFE00, 0xFE0F}, {0x1F3FB, 0x1F3FF}, {0xE0020, 0xE007F}};
constexpr Range RightToLeft[] = {{0x0590, 0x08FF}, {0xFB1D, 0xFDFF}, {0xFE70, 0xFEFC}};
// Joined leaves these digits out, so each is an item of its own and a number can be ordered
// separately from the letters around it.
constexpr Range Digits[] = {{'0', '9'}, {0x0660, 0x0669}, {0x06F0, 0x06F9}};
// Written without blanks; a line may end between any two.
constexpr Range EastAsian[] = {{0x2E80, 0xA4CF}, {0xF900, 0xFAFF}, {0xFF00, 0xFFEF}, {0x20000, 0x3FFFF}};
constexpr Range Hiragana[] = {{0x3041, 0x309F}};
constexpr Range Katakana[] = {{0x30A1, 0x30FF}};
constexpr Range Kanji[] = {{0x3005, 0x3005}, {0x3400, 0x9FFF}, {0xF900, 0xFAFF}, {0x20000, 0x3FFFF}};
constexpr Range Hangul[] = {{0xAC00, 0xD7A3}};
constexpr Range Flags[] = {{0x1F1E6, 0x1F1FF}};
constexpr char32_t Joiner = 0x200D;

constexpr std::u32string_view NeverFirst =
    U"、。，．！？：；）」』】〉》”’…・ーぁぃぅぇぉっゃゅょァィゥェォッャュョ々％";
constexpr std::u32string_view NeverLast = U"（「『【〈《“‘";
// Where a Japanese phrase ends. Particles and verb endings end it before a kanji, some also behind a noun.
constexpr std::u32string_view EndsSentence = U"、。，．！？…：；）」』】〉》”’",
                              Particles = U"はがをにでともへのやかねよてただなるら", NounParticles = U"にのへ",
                              Honorifics = U"おご";
// Chinese words that end a part of a clause, unless one of the others follows.
constexpr std::u32string_view ChineseParticles = U"的个", ChineseFinals = U"吧吗呢啊了";
// Korean nouns that belong to the word before them, though a blank parts them, and what may follow such a noun.
constexpr std::u32string_view BoundNouns = U"수것거줄때적", AfterBoundNoun = U"가는도를은을이만에의로야예입까문";
// French and German set these apart with a blank, yet no line begins with them, or ends with the opening quote.
constexpr std::u32string_view BehindBlank = U"!?:;»…";
constexpr char32_t OpeningQuote = U'«';
// Partners stand side by side with the opening one at an even index, so flipping the lowest bit
// finds the other: '[' is 2 and ']' is 3.
constexpr std::string_view Mirrored = "()[]{}<>";

char32_t FirstOf(std::string_view text) {
    size_t at = 0;
    return text.empty() ? 0 : NextCodePoint(text, at);
}

// Returns the cluster that starts at `at` and advances past it.
std::string_view NextSign(std::string_view text, size_t& at) {
    size_t begin = at;
    char32_t first = NextCodePoint(text, at), last = first;
    // The first character decides. A joined word becomes a single item, so no line can end inside
    // it, and its code is that of its first letter only.
    bool isWord = IsIn(Joined, first);
    while (at < text.size()) {
        size_t next = at;
        char32_t code = NextCodePoint(text, next);
        // A joiner attaches itself and also whatever follows it. A flag letter takes four bytes,
        // so a length of 4 means that just one has been read: four in a row become two pairs.
        bool belongs = IsIn(Marks, code) || code == Joiner || last == Joiner || (isWord && IsIn(Joined, code)) ||
                       (IsIn(Flags, code) && IsIn(Flags, first) && last == first && at - begin == 4);
        if (!belongs) break;
        last = code;
        at = next;
    }
    return text.substr(begin, at - begin);
}

}

// Tags that are open at the moment.
struct TextLayout::Tags {
    // A stack, so that a closing tag brings back the colour of the enclosing one. The pitch has no
    // such memory; its closing tag sets it to 0, which means natural advances.
    std::vector<Color> colors;
    float pitch = 0;  // the fixed advance of every glyph
};

TextLayout::TextLayout(std::string_view text, const TextStyle& style, bool readsTags,
                       std::span<const SpritePtr> sprites)
    : style(style), font(Font::Get(style.font)), size(std::max(style.size, 1.f)) {
    // ReadTag divides by `size`, so it must be set by now. The lower limit of 1 keeps that
    // division valid for a style with size 0.
    Read(text, readsTags, sprites);
}

// Reading.

void TextLayout::Read(std::string_view text, bool readsTags, std::span<const SpritePtr> sprites) {
    Tags tags;
    for (size_t at = 0; at < text.size();) {
        // After a false return `at` still points to the '<', which then becomes an ordinary sign.
        if (readsTags && text[at] == '<' && ReadTag(text, at, tags, sprites)) continue;
        // Skipped so that "\r\n" makes one line end and no glyph.
        if (text[at] == '\r')
            ++at;
        else
            AddSign(NextSign(text, at), tags);
    }
    // Kerning needs the following glyph, so it waits until all items exist. Sprites and line ends
    // have no glyph and are left as they are.
    for (size_t i = 0; i + 1 < items.size(); ++i) {
        const Glyph *glyph = items[i].mark.glyph, *next = items[i + 1].mark.glyph;
        if (glyph && next) items[i].advance += Font::Kerning(*glyph, *next);
    }
    FindBreaks();
}

void TextLayout::FindBreaks() {
    // A single kana anywhere makes the whole text Japanese; ideographs alone are treated by the
    // Chinese rules.
    bool isJapanese = std::ranges::any_of(
        items, [](const Item& item) { return IsIn(Hiragana, item.code) || IsIn(Katakana, item.code); });
    for (size_t i = 1; i < items.size(); ++i) {
        Item& item = items[i];
        const Item& before = items[i - 1];
        // Sprites have code 0, so a line ends directly before one only if nothing better is found.
        if (item.isBlank || !item.code) continue;
        // One East Asian neighbour is enough. Hangul syllables are not in that table, so Korean
        // words stay whole unless Break has no other choice.
        item.splitsBefore = (IsIn(EastAsian, item.code) || IsIn(EastAsian, before.code)) &&
                            NeverFirst.find(item.code) == NeverFirst.npos &&
                            NeverLast.find(before.code) == NeverLast.npos;
        item.breaksBefore = (before.isBlank && !BelongsBehindBlank(i)) || before.code == '-' ||
                            (item.splitsBefore && (!isJapanese || EndsJapanesePhrase(i)));
        item.beginsClause = item.splitsBefore && EndsClause(i, isJapanese);
    }
}

// Called only for places where splitsBefore holds. The order of the tests matters: in 東京に行く the
// particle に follows a kanji, so a phrase ends before 行, while between 東 and 京 the second test
// says no.
bool TextLayout::EndsJapanesePhrase(size_t next) const {
    char32_t last = items[next - 1].code, code = items[next].code, earlier = next > 1 ? items[next - 2].code : 0;
    auto isOneOf = [last](std::u32string_view signs) { return signs.find(last) != signs.npos; };
    if (isOneOf(EndsSentence) || last == U'を') return true;
    if (!IsIn(Hiragana, last) || isOneOf(Honorifics)) return false;
    if (isOneOf(NounParticles) && (IsIn(Kanji, earlier) || IsIn(Katakana, earlier))) return true;
    // Before a kanji, hiragana may be part of a word, so only the listed particles and endings
    // count: 私は学校 divides after は.
    if (IsIn(Kanji, code)) return isOneOf(Particles);
    return !IsIn(Hiragana, code);  // a foreign word, a number or a bracket begins
}

bool TextLayout::EndsClause(size_t next, bool isJapanese) const {
    const char32_t last = items[next - 1].code;
    if (EndsSentence.find(last) != EndsSentence.npos) return true;
    // 我的书 may divide after 的, but 好的吧 may not, because 吧 still belongs to what precedes it.
    return !isJapanese && ChineseParticles.find(last) != ChineseParticles.npos &&
           ChineseFinals.find(items[next].code) == ChineseFinals.npos;
}

// Expects a blank at next - 1. Keeps "Oui !" together at the blank, and also "« Oui", where the
// opening quote stands two items back.
bool TextLayout::BelongsBehindBlank(size_t next) const {
    return BehindBlank.find(items[next].code) != BehindBlank.npos ||
           (next > 1 && items[next - 2].code == OpeningQuote) || BeginsBoundNoun(next);
}

bool TextLayout::BeginsBoundNoun(size_t next) const {
    if (BoundNouns.find(items[next].code) == BoundNouns.npos) return false;
    // At the end of the text `after` is 0, which is not Hangul, so the noun counts as bound. In 할
    // 수 있다 the 수 stays with 할, whereas 수영 is a word of its own, since 영 is not in the list.
    char32_t after = next + 1 < items.size() ? items[next + 1].code : 0;
    return !IsIn(Hangul, after) || AfterBoundNoun.find(after) != AfterBoundNoun.npos;
}

// Returns false for an unknown tag, which is then shown literally.
bool TextLayout::ReadTag(std::string_view text, size_t& at, Tags& tags, std::span<const SpritePtr> sprites) {
    size_t end = text.find('>', at);
    if (end == text.npos) return false;
    // The name ends at the first '=' and the value starts after the last one. Nothing is changed
    // before a false return, so the caller can still show the tag as text.
    std::string_view tag = text.substr(at + 1, end - at - 1), name = tag.substr(0, tag.find('='));
    std::string_view value = name.size() < tag.size() ? tag.substr(tag.rfind('=') + 1) : "";
    if (name == "color") {
        std::optional<Color> color = ParseColor(value);
        if (!color) return false;
        tags.colors.push_back(*color);
    } else if (name == "/color") {
        if (!tags.colors.empty()) tags.colors.pop_back();
    } else if (name == "mspace") {
        bool isRelative = value.ends_with("em");
        if (isRelative) value.remove_suffix(2);
        // Stored as a fraction of the size, so the pitch shrinks with the letters: 0.6em gives
        // 0.6, and 32 at size 26 gives about 1.23. An unreadable number gives 0, thus no fixed
        // pitch.
        tags.pitch = ParseNumber<float>(value).value_or(0) / (isRelative ? 1 : size);
    } else if (name == "/mspace") {
        tags.pitch = 0;
    } else if (name == "sprite") {
        // By name, else by number.
        auto found =
            std::find_if(sprites.begin(), sprites.end(), [&](const SpritePtr& s) { return s && s->name == value; });
        // Without a valid number this is one past the last index, which the next test rejects. A
        // tag that finds no sprite is still consumed and leaves nothing behind.
        size_t number = ParseNumber<size_t>(value).value_or(sprites.size());
        if (found == sprites.end() && number < sprites.size())
            found = sprites.begin() + static_cast<std::ptrdiff_t>(number);
        if (found != sprites.end() && *found) {
            Item item;
            item.mark.sprite = *found;
            Vec2 natural = (*found)->size;
            // Each sprite gets the same height and keeps its proportions: 64 x 32 becomes 2.2 x
            // 1.1. One without a height becomes a square.
            item.mark.size = {natural.y > 0 ? PictureHeight * natural.x / natural.y : PictureHeight, PictureHeight};
            item.advance = item.mark.size.x;
            items.push_back(std::move(item));
        }
    } else {
        return false;
    }
    at = end + 1;
    return true;
}

TextLayout::Direction TextLayout::DirectionOf(char32_t code) {
    // Has to come first, because the Arabic digits also lie within RightToLeft.
    if (IsIn(Digits, code)) return Direction::Number;
    if (IsIn(RightToLeft, code)) return Direction::Leftwards;
    // Beyond ASCII, the block from 0x2000 to 0x2BFF and everything from 0x1F000 on count as
    // neutral, so punctuation, arrows and emoji follow their neighbours.
    bool isLetter = code < 0x80 ? std::isalpha(static_cast<int>(code)) != 0
                                : code >= 0xC0 && (code < 0x2000 || (code > 0x2BFF && code < 0x1F000));
    return isLetter ? Direction::Rightwards : Direction::None;
}

void TextLayout::AddSign(std::string_view sign, const Tags& tags) {
    Item item;
    item.code = FirstOf(sign);
    item.isNewLine = item.code == '\n';
    item.isBlank = IsBlank(item.code);
    item.direction = DirectionOf(item.code);
    hasRightToLeft |= item.direction == Direction::Leftwards;
    if (!item.isNewLine) {
        const Glyph& glyph = font.Find(item.code == '\t' ? " " : sign);
        // Only the address is kept, so the font must not move or free its glyphs while a layout
        // uses them.
        item.mark.glyph = &glyph;
        item.advance = glyph.advance;
        if (tags.pitch > 0) {
            // Until Fit makes it a position, `at` is an offset within the advance. With a pitch of
            // 0.6 a glyph 0.4 wide starts at 0.1, in the middle of its cell.
            item.mark.at.x = (tags.pitch - glyph.advance) / 2;
            item.advance = tags.pitch;
        }
        // Styles give spacing in hundredths: 5 adds 0.05 of the size behind every sign, the last
        // one of a line included.
        item.advance += (style.characterSpacing + (item.isBlank ? style.wordSpacing : 0)) / 100;
    }
    if (!tags.colors.empty()) {
        item.mark.color = tags.colors.back();
        item.mark.hasColor = true;
    }
    items.push_back(std::move(item));
}

// Lines.

std::vector<TextLayout::Line> TextLayout::Break(float room, Cut* cut, bool keepsClauses) const {
    // `room` is in font sizes, and 0 or less means no limit. The result has at least one line,
    // even for an empty text, and a final line end adds an empty one; Height relies on this.
    std::vector<Line> lines;
    Cut worst = Cut::None;
    for (size_t first = 0;;) {
        // `seen` leaves out blanks at the end of the line.
        float width = 0, seen = 0, seenAtBreak = 0, seenAtSplit = 0;
        size_t i = first, chance = first, split = first;
        for (; i < items.size() && !items[i].isNewLine; ++i) {
            if (i > first && (keepsClauses ? items[i].beginsClause : items[i].breaksBefore))
                chance = i, seenAtBreak = seen;
            if (i > first && items[i].splitsBefore) split = i, seenAtSplit = seen;
            width += items[i].advance;
            // Blanks never overflow a line. With a room of 5 and advances of 1, "aa bbb" overflows
            // at the last b and goes back to the first; the line keeps the blank but has a width
            // of 2.
            if (items[i].isBlank) continue;
            // The condition i > first leaves at least one item on each line, however narrow the
            // room, so the loop always moves on.
            if (room > 0 && width > room + 1e-4f && i > first) break;
            seen = width;
        }
        bool isFull = i < items.size() && !items[i].isNewLine;
        // Goes back to the last regular break, else to the last place between East Asian signs,
        // else cuts right before the item that did not fit. Only the last two count as cuts.
        if (isFull && chance > first)
            i = chance, seen = seenAtBreak;
        else if (isFull && split > first)
            i = split, seen = seenAtSplit, worst = std::max(worst, Cut::Phrase);
        else if (isFull)
            worst = Cut::Word;
        lines.push_back({first, i, seen, !isFull});
        if (i >= items.size()) {
            if (cut) *cut = worst;
            return lines;
        }
        // A line end is skipped and belongs to no line; after a full line the next one starts with
        // the item that was moved down.
        first = isFull ? i : i + 1;
    }
}

float TextLayout::Drop(const Line& line) const {
    return LineHeight * style.lineSpacing + (line.endsParagraph ? style.paragraphSpacing / 100 : 0);
}

float TextLayout::Height(std::span<const Line> lines) const {
    // Two lines with default spacing give 0.71 + 1.2 = 1.91. The last line adds no drop, and an
    // empty span is not allowed.
    float height = Capitals;
    for (const Line& line : lines.first(lines.size() - 1)) height += Drop(line);
    return height;
}

// A simplified bidirectional algorithm. Text that runs against its surroundings is one level deeper, and runs are
// reversed starting with the deepest. Numbers always run left to right; neutral characters take the direction of both
// neighbours, or else the line's.
std::vector<TextLayout::VisualItem> TextLayout::Order(const Line& line) const {
    std::vector<VisualItem> order(line.last - line.first);
    for (size_t i = 0; i < order.size(); ++i) order[i] = {line.first + i, false};
    if (!hasRightToLeft) return order;

    // Going back to the paragraph's start makes its wrapped lines run the same way. If no letter
    // is found up to the end of this line, it runs to the right.
    size_t start = line.first;  // the paragraph's first letter decides how the line runs
    while (start > 0 && !items[start - 1].isNewLine) --start;
    while (start < line.last && items[start].direction != Direction::Leftwards &&
           items[start].direction != Direction::Rightwards)
        ++start;
    int base = start < line.last && items[start].direction == Direction::Leftwards ? 1 : 0;

    // -1 marks neutral items, settled below. Leftward letters are at 1, rightward ones at 0 or,
    // inside a leftward line, at 2. A number behind leftward letters is at 2, so it is reversed
    // twice and reads normally.
    std::vector<int> depth(order.size(), -1);
    int letters = base;  // depth of the last letters
    for (size_t i = 0; i < order.size(); ++i) {
        Direction direction = items[order[i].item].direction;
        if (direction == Direction::Leftwards) letters = depth[i] = 1;
        if (direction == Direction::Rightwards) letters = depth[i] = base * 2;
        if (direction == Direction::Number) depth[i] = letters == 1 ? 2 : letters;
    }
    for (size_t i = 0; i < order.size();) {
        if (depth[i] >= 0) {
            ++i;
            continue;
        }
        size_t end = i;
        while (end < order.size() && depth[end] < 0) ++end;
        // A number at depth 2 counts as leftward text here. The blank between a Hebrew word and a
        // number thus goes with the Hebrew, even in a line that runs to the right.
        auto turned = [&](size_t at) {
            return depth[at] == 1 || (depth[at] == 2 && items[order[at].item].direction == Direction::Number);
        };
        bool between = i > 0 && end < order.size() && turned(i - 1) == turned(end);
        // Neutral items at either end of the line have just one neighbour and take the line's
        // direction.
        int own = !between ? base : turned(end) ? 1 : base * 2;
        std::fill(depth.begin() + static_cast<std::ptrdiff_t>(i), depth.begin() + static_cast<std::ptrdiff_t>(end),
                  own);
        i = end;
    }
    for (size_t i = 0; i < order.size(); ++i) order[i].isMirrored = depth[i] == 1;
    // The runs move, and with them their depths.
    for (int level = 2; level > 0; --level)
        for (size_t i = 0; i < order.size(); ++i) {
            size_t end = i;
            while (end < order.size() && depth[end] >= level) ++end;
            if (end == i) continue;
            // A Hebrew word, a blank and the digits 1 and 2 have depths 1 1 2 2. Level 2 swaps the
            // digits, then level 1 reverses everything, which gives 1, 2, blank, word from left to
            // right.
            std::reverse(order.begin() + static_cast<std::ptrdiff_t>(i),
                         order.begin() + static_cast<std::ptrdiff_t>(end));
            std::reverse(depth.begin() + static_cast<std::ptrdiff_t>(i),
                         depth.begin() + static_cast<std::ptrdiff_t>(end));
            i = end;
        }
    return order;
}

Vec2 TextLayout::Measure(float maxWidth) const {
    // Uses the style's size, since `size` may hold the shrunken one of an earlier Fit.
    float full = std::max(style.size, 1.f), width = 0;
    std::vector<Line> lines = Break(maxWidth / full);
    for (const Line& line : lines) width = std::max(width, line.width);
    // Adds the space above and below that Height leaves out, so a single line at size 26 is 31.2
    // high.
    return Vec2{width, Height(lines) + LineHeight - Capitals} * full;
}

void TextLayout::Fit(const Rect& room) {
    // The flag is needed because the first rectangle may equal the default value of `fitted`.
    if (isFitted && room == fitted) return;
    isFitted = true;
    fitted = room;
    marks.clear();

    float full = std::max(style.size, 1.f), least = std::clamp(style.shrinkTo, 0.1f, 1.f);
    size = full;
    Cut cut = Cut::None;
    std::vector<Line> lines;
    if (style.wraps) {
        auto shrinkUntil = [&](Cut allowed) {
            // Goes down in steps of 5 % of the full size: 26, 24.7 and so on to 19.5 for shrinkTo
            // 0.75. The last attempt stands even if it does not fit. A single line is not checked
            // for height.
            for (size = full;; size = std::max(size - full * 0.05f, full * least)) {
                lines = Break(room.width / size, &cut);
                bool fits = cut <= allowed && (lines.size() == 1 || Height(lines) * size <= room.height);
                if (fits || size <= full * least) return;
            }
        };
        shrinkUntil(Cut::None);
        // Starts again from the full size, now accepting cuts inside phrases.
        if (cut == Cut::Phrase) shrinkUntil(Cut::Phrase);  // large letters are better than a whole phrase then
    } else {
        lines = Break(0);
        float width = 0;
        for (const Line& line : lines) width = std::max(width, line.width);
        if (least < 1 && room.width > 0) {
            // With a width of 10 and a room of 200, size 26 becomes 20 and the text stays on one
            // line. A width of 12 would need 16.7, stops at 19.5 and is wrapped below.
            if (width * full > room.width) size = std::max(room.width / width, full * least);
            // The tolerance keeps rounding from wrapping a text that was just shrunk to the exact
            // width.
            if (width * size > room.width * 1.001f) lines = Break(room.width / size, &cut);
        }
    }

    if (style.wraps && lines.size() > 1) {
        Cut clauseCut = Cut::None;
        std::vector<Line> clauses = Break(room.width / size, &clauseCut, true);
        // Clause breaks are taken only if they cost no extra line and force no cut. A text without
        // clauses, such as an English one, fails the second condition and keeps its lines.
        if (clauseCut == Cut::None && clauses.size() == lines.size()) lines = std::move(clauses);
    }

    // A last line that is only a stub takes words from those above. Texts that grow from the top, as typed ones do,
    // stay.
    constexpr float stub = 0.3f, narrower = 0.96f;
    auto endsInStub = [&] {
        return lines.size() > 1 && !lines.end()[-2].endsParagraph && lines.back().width < stub * lines.end()[-2].width;
    };
    // Each round narrows the lines by 4 % until the last one reaches 30 % of the one above.
    for (float width = room.width / size; style.alignV == AlignV::Middle && cut != Cut::Word && endsInStub();) {
        Cut narrowCut = Cut::None;
        std::vector<Line> balanced = Break(width *= narrower, &narrowCut);
        // The previous lines stay if narrowing causes a worse cut or another line count. The lower
        // limit also stops a rectangle without width, for which Break would see no limit.
        if (narrowCut > cut || balanced.size() != lines.size() || width < 1) break;
        lines = std::move(balanced);
    }

    float height = Height(lines) * size, margin = (LineHeight - Capitals) / 2 * size;
    // Y grows upwards. Top and Bottom leave 0.245 of the size free at the edge; Middle centres the
    // capitals, so a single baseline lies 0.355 of the size below the centre.
    float top = style.alignV == AlignV::Top      ? room.Top() - margin
                : style.alignV == AlignV::Bottom ? room.y + margin + height
                                                 : room.Center().y + height / 2;
    float y = top - Capitals * size;
    // Starts without width at the centre, which is what an empty text reports.
    result = {{room.Center().x, top - height, 0, height}, cut == Cut::Word};
    for (const Line& line : lines) {
        float free = room.width - line.width * size;
        float x = room.x + (style.align == Align::Left ? 0 : style.align == Align::Center ? free / 2 : free);
        // All lines share one alignment, so the widest spans the others and its left edge serves
        // for the whole text.
        if (line.width * size > result.bounds.width) result.bounds.x = x, result.bounds.width = line.width * size;
        for (auto [index, isMirrored] : Order(line)) {
            const Item& item = items[index];
            // Blanks get no mark but still move the pen, so an index into marks is not one into
            // items.
            if (!item.isBlank) {
                Mark mark = item.mark;
                // The limit makes the cast to char lossless. Only the glyph is exchanged; the
                // advance stays that of the original bracket.
                size_t bracket =
                    isMirrored && item.code < 0x80 ? Mirrored.find(static_cast<char>(item.code)) : Mirrored.npos;
                if (bracket != Mirrored.npos) mark.glyph = &font.Find(Mirrored.substr(bracket ^ 1, 1));
                mark.at = Vec2{x + mark.at.x * size, y};
                mark.size = mark.size * size;
                // Centres the sprite on half the capitals' height: at size 20 it is 22 high and
                // reaches 3.9 below the baseline.
                if (mark.sprite) mark.at.y += Capitals / 2 * size - mark.size.y / 2;
                marks.push_back(std::move(mark));
            }
            x += item.advance * size;
        }
        y -= Drop(line) * size;
    }
}

}
