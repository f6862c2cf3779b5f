#include "platform/widgets/Text.h"

#include <map>
#include <set>

#include "TestFolder.h"
#include "platform/SceneTest.h"
#include "platform/data/Files.h"
#include "platform/draw/Pictures.h"
#include "platform/scene/Screen.h"
#include "platform/widgets/TextLayout.h"

using namespace Platform;

namespace {

class TextTest : public SceneTest {
protected:
    TextTest() { Screen::SetSize(768, 1366); }

    template <class T = Text>
    T* Make(std::string_view content, Vec2 size = {200, 100}, const TextStyle& style = {}) {
        Node* node = Node::Create("text", &root);
        node->SetPivot({0, 0});
        node->SetSize(size);
        T* text = node->Attach<T>();
        text->SetStyle(style);
        text->SetText(content);
        return text;
    }

    // The part of a screen that a white text touches, from the lower left corner; `half` counts pixels at its edges.
    struct Ink {
        float left = 1e6f, low = 1e6f, right = 0, top = 0;
        int full = 0, half = 0;
    };
    static Ink Shown(Text& text, float scale = 1, int drawings = 1) {
        DrawList list;
        for (int i = 0; i < drawings; ++i) {
            list.Clear();
            list.SetPlacement({scale, 0, 0, scale, 0, 0});
            text.Draw(list);
        }
        SoftwareScreen screen(int(text.GetNode().Size().x * scale), int(text.GetNode().Size().y * scale));
        screen.Draw(list);
        Ink ink;
        for (int y = 0; y < screen.Height(); ++y)
            for (int x = 0; x < screen.Width(); ++x) {
                uint32_t grey = screen.PixelAt(x, screen.Height() - 1 - y) & 255;
                if (grey < 100) continue;
                ink.left = std::min(ink.left, float(x)), ink.right = std::max(ink.right, float(x + 1));
                ink.low = std::min(ink.low, float(y)), ink.top = std::max(ink.top, float(y + 1));
                ++(grey > 220 ? ink.full : ink.half);
            }
        return ink;
    }
};

std::vector<TextLayout::Mark> Marks(std::string_view text, const TextStyle& style, Vec2 room, bool tags = false,
                                    std::span<const SpritePtr> sprites = {}) {
    TextLayout layout(text, style, tags, sprites);
    layout.Fit({0, 0, room.x, room.y});
    return {layout.Marks().begin(), layout.Marks().end()};
}

}

TEST_F(TextTest, CapitalsStandWhereTheAlignmentSays) {
    TextStyle style;
    style.size = 40;
    for (AlignV v : {AlignV::Top, AlignV::Middle, AlignV::Bottom})
        for (Align h : {Align::Left, Align::Center, Align::Right}) {
            style.align = h;
            style.alignV = v;
            Ink ink = Shown(*Make("HIH", {200, 100}, style));
            float middle = v == AlignV::Top ? 76 : v == AlignV::Middle ? 50 : 24;
            EXPECT_NEAR((ink.low + ink.top) / 2, middle, 1.5f);
            EXPECT_NEAR(ink.top - ink.low, 0.71f * 40, 2);
            float width = ink.right - ink.left;
            float left = h == Align::Left ? 2 : h == Align::Center ? 100 - width / 2 : 198 - width;
            EXPECT_NEAR(ink.left, left, 1.5f);
        }
}

TEST_F(TextTest, LettersAreSharpAtEveryScaleAtWhichTheyRest) {
    for (float scale : {1.f, 2.f, 1.37f}) {
        Text* text = Make("HHH", {100, 50});
        Ink moving = Shown(*text, scale), resting = Shown(*text, scale, 2);
        EXPECT_NEAR(resting.right - resting.left, (moving.right - moving.left), 2);
        // Upright stems: at most one soft column at each side, however large the letters are.
        EXPECT_LT(resting.half, 3 * 2 * 2 * 26 * scale) << scale;
        EXPECT_GT(resting.full, 100 * scale * scale) << scale;
        if (scale != 1) {
            EXPECT_LT(resting.half, moving.half) << scale;
        }
    }
}

TEST_F(TextTest, TooLongTextsShrinkThenWrap) {
    TextStyle style;
    Vec2 natural = Make("Fresh apples today", {}, style)->PreferredSize();
    EXPECT_NEAR(natural.y, 26 * 1.2f, 0.1f);
    struct Case {
        float room, size;
        int lines;
    };
    for (const Case& c : {Case{1.1f, 26, 1}, Case{0.8f, 26 * 0.8f, 1}, Case{0.6f, 26 * 0.75f, 2}, Case{0, 26, 1}}) {
        TextLayout layout("Fresh apples today", style, false, {});
        layout.Fit({0, 0, natural.x * c.room, 100});
        EXPECT_NEAR(layout.Size(), c.size, 0.1f) << c.room;
        std::set<float> lines;
        for (const auto& mark : layout.Marks()) lines.insert(mark.at.y);
        EXPECT_EQ(int(lines.size()), c.lines) << c.room;
    }
    // With wrapping, lines come first; only what is too high or has too long a word shrinks.
    style.wraps = true;
    TextLayout layout("Fresh apples today", style, false, {});
    EXPECT_NEAR(layout.Measure(natural.x * 0.7f).y, 2 * 26 * 1.2f, 0.1f);
    layout.Fit({0, 0, natural.x * 0.7f, 100});
    EXPECT_EQ(layout.Size(), 26);
    layout.Fit({0, 0, natural.x * 0.7f, 45});
    EXPECT_LT(layout.Size(), 26);
    EXPECT_GE(layout.Size(), 26 * 0.75f);
}

TEST_F(TextTest, LinesEndWhereTheLanguageAllowsIt) {
    TextStyle style;
    style.wraps = true;
    style.shrinkTo = 1;
    style.align = Align::Left;
    // Room for four wide signs; `|` marks the line ends.
    for (std::string_view expected :
         {"日本語の|文章です", "日本語|「はい」", "あああ|あ。",     "가가가가|가가", "일 이 |삼사 오",
          "一 |\n二",          "这里有新|礼物",   "你好，|再见吧",   "三个|郁金香",   "买一个吧|你好",
          "これは|ギフト",     "今日の|お茶だ",   "りんごを|食べる", "あ。|茶の湯だ", "キノコの|はなし",
          "村祭り大|会開催中", "가 |나다 수",     "가 나다 |수박",   "나 가 |가 ?!",  "가나다 |« 라"}) {
        std::string text;
        std::vector<std::string> lines(1);
        for (char c : expected)
            if (c == '|')
                lines.emplace_back();
            else
                text += c, lines.back() += c;
        std::map<float, int, std::greater<>> counts;
        for (const auto& mark : Marks(text, style, {4 * 26.5f, 100})) ++counts[mark.at.y];
        std::vector<int> got, wanted;
        for (auto [y, count] : counts) got.push_back(count);
        for (const auto& line : lines) {
            int count = 0;
            for (size_t at = 0; at < line.size();) {
                unsigned char c = line[at];
                at += c < 0x80 ? 1 : c < 0xE0 ? 2 : 3;
                count += c > ' ';
            }
            wanted.push_back(count);
        }
        EXPECT_EQ(got, wanted) << expected;
    }
}

TEST_F(TextTest, RightToLeftWordsStandInReadingOrder) {
    struct Case {
        std::vector<std::string> signs;  // as typed
        std::vector<std::string> seen;   // from left to right
    };
    for (const Case& c :
         {Case{{"a", "مرحبا", "بكم", "b"}, {"a", "بكم", "مرحبا", "b"}}, Case{{"مرحبا", "بكم"}, {"بكم", "مرحبا"}},
          Case{{"مرحبا", "1", "2", "بكم"}, {"بكم", "1", "2", "مرحبا"}},
          Case{{"مرحبا", "(", "A", "b", ")"}, {"(", "A", "b", ")", "مرحبا"}},
          Case{{"1", "a", "שלום", "!"}, {"1", "a", "שלום", "!"}}}) {
        std::string text;
        for (const std::string& sign : c.signs) {
            // Words stay apart; digits and single letters stand together.
            if (!text.empty() && (sign.size() > 1 || text.back() < 0)) text += ' ';
            text += sign;
        }
        std::vector<const Glyph*> got, wanted;
        for (const auto& mark : Marks(text, {}, {2000, 100})) got.push_back(mark.glyph);
        for (const std::string& sign : c.seen) wanted.push_back(&Font::Get("black").Find(sign));
        EXPECT_EQ(got, wanted) << text;
    }
}

TEST_F(TextTest, EveryScriptShows) {
    const Glyph::Picture missing = Font::Get("black").Find("\xF4\x8F\xBF\xBD").At(40);  // no font has it
    for (const char* sign : {"Ж", "Ấ", "ا", "שלום", "ที่", "नमस्ते", "日", "한", "。", "★", "→"}) {
        const Glyph& glyph = Font::Get("extrabold").Find(sign);
        EXPECT_GT(glyph.advance, 0.1f) << sign;
        EXPECT_TRUE(glyph.At(40).texture) << sign;
        EXPECT_FALSE(glyph.At(40).box == missing.box) << sign;
    }
    for (const char* emoji : {"🍎", "❤️", "👩‍🌾", "👋🏽", "🇫🇷"}) {
        std::vector<TextLayout::Mark> marks = Marks(emoji, {}, {100, 100});
        ASSERT_EQ(marks.size(), 1u) << emoji;
        EXPECT_TRUE(marks[0].glyph->hasColors) << emoji;
        EXPECT_NEAR(marks[0].glyph->advance, 1.25f, 0.05f) << emoji;
    }
}

TEST_F(TextTest, MissingAndDamagedFontsAreReplaced) {
    const TestFolder folder("fonts");
    folder.Write("Damaged.ttf", "no font at all");
    std::string cut = Files::Read("fonts/NotoSans-Bold.ttf").value();
    folder.Write("Cut.ttf", cut.substr(0, cut.size() / 2));
    for (const char* name : {"Damaged", "Cut", "NoSuchFont"}) {
        Log::ClearEntries();
        TextStyle style;
        style.font = (folder.path / name).string();
        EXPECT_GT(Shown(*Make("Apple", {100, 50}, style)).full, 100) << name;
        Make("Pear", {100, 50}, style)->PreferredSize();
        EXPECT_EQ(Log::Entries().size(), 1u) << name;
    }
}

TEST_F(TextTest, TagsColourSpaceAndInsertPictures) {
    auto sprite = [](const char* name) {
        auto made = std::make_shared<Sprite>(MakeSprite(MakeTexture(2, 1, {Red, Red})));
        made->name = name;
        return made;
    };
    std::vector<SpritePtr> sprites{sprite("x"), sprite("1"), sprite("-")};
    auto read = [&](std::string_view text) { return Marks(text, {}, {2000, 100}, true, sprites); };

    auto marks = read("a<color=#FF000080>b<color=#00FF00>c</color>d</color>e");
    ASSERT_EQ(marks.size(), 5u);
    EXPECT_FALSE(marks[0].hasColor || marks[4].hasColor);
    EXPECT_EQ(marks[1].color, (Color{1, 0, 0, 128 / 255.f}));
    EXPECT_EQ(marks[2].color, (Color{0, 1, 0, 1}));
    EXPECT_EQ(marks[3].color, marks[1].color);

    marks = read("<sprite=1><sprite=-><sprite=0><sprite=7>");  // by name before place; what is not there shows nothing
    ASSERT_EQ(marks.size(), 3u);
    EXPECT_EQ(marks[0].sprite, sprites[1]);
    EXPECT_EQ(marks[1].sprite, sprites[2]);
    EXPECT_EQ(marks[2].sprite, sprites[0]);
    EXPECT_NEAR(marks[1].at.x - marks[0].at.x, 2 * marks[0].size.y, 0.01f);

    for (const char* text : {"<mspace=mspace=32>1W%</mspace>1", "<mspace=1.230769em>1W%</mspace>1"}) {
        marks = read(text);
        ASSERT_EQ(marks.size(), 4u);
        float middle[4];
        for (int i = 0; i < 4; ++i) middle[i] = marks[i].at.x + marks[i].glyph->advance * 13;
        EXPECT_NEAR(middle[1] - middle[0], 32, 0.01f);
        EXPECT_NEAR(middle[2] - middle[1], 32, 0.01f);
        EXPECT_GT(middle[3] - middle[2], 10);
        EXPECT_LT(middle[3] - middle[2], 31);
    }

    EXPECT_EQ(read("1<2").size(), 3u);
    EXPECT_EQ(read("<color=#12>").size(), 11u);
    EXPECT_EQ(Marks("<color=#FF0000>", {}, {2000, 100}).size(), 15u);
}

TEST_F(TextTest, OutlinesSurroundTheLettersAndReachLower) {
    TextStyle style;
    style.size = 50;
    Ink plain = Shown(*Make("H", {100, 100}, style));
    style.outline = {1, 1, 1, 1};
    Ink outlined = Shown(*Make("H", {100, 100}, style));
    EXPECT_NEAR(plain.left - outlined.left, 4.5f, 1);
    EXPECT_NEAR(outlined.top - plain.top, 4.5f, 1);
    EXPECT_NEAR(plain.low - outlined.low, 7, 1.1f);
}

TEST_F(TextTest, WordsStayApart) {
    // Slanted letters may lean towards each other, and the outlines of both need room.
    for (const char* text : {"A Y", "7\u00A02"}) {
        std::vector<TextLayout::Mark> marks = Marks(text, {.size = 100}, {1000, 100});
        EXPECT_GT(marks.back().at.x - marks[0].at.x, 100 * marks[0].glyph->advance + 27) << text;
    }
}

TEST_F(TextTest, CopiesGoTheirOwnWay) {
    Text* text = Make("HHH", {200, 50});
    Ink before = Shown(*text);
    Text* copy = Node::Copy(text->GetNode(), &root)->Get<Text>();
    copy->GetNode().SetSize({100, 50});
    EXPECT_NEAR(Shown(*copy).left, before.left - 50, 1);
    copy->SetText("I");
    EXPECT_EQ(text->GetText(), "HHH");
    EXPECT_EQ(Shown(*text).left, before.left);
}

TEST_F(TextTest, AShortWordDoesNotStandAloneInTheLastLine) {
    auto lettersInLastLine = [](AlignV alignV) {
        const char* text = "Things like this are hard to find. Sell it?";
        TextStyle style{.alignV = alignV, .wraps = true};
        float width = TextLayout(text, style, false, {}).Measure(0).x - 5;
        auto marks = Marks(text, style, {width, 200});
        return std::ranges::count(marks, marks.back().at.y, [](const TextLayout::Mark& mark) { return mark.at.y; });
    };
    EXPECT_EQ(lettersInLastLine(AlignV::Top), 3);
    EXPECT_GT(lettersInLastLine(AlignV::Middle), 6);
}
