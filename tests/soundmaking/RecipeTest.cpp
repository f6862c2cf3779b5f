#include "soundmaker/RecipeReader.h"

#include <gtest/gtest.h>

#include <cmath>

#include "soundmaker/Score.h"

namespace {

constexpr const char* instruments =
    R"(<instrument name="flute" wave="sine" attack="0.001"/><instrument name="tick" partials="1:1:0.01"/>)";

struct Read {
    std::string problems;
    RecipeReader reader{[this](const std::string& file, int line, const std::string& problem) {
        problems += file + ":" + std::to_string(line) + ": " + problem + "\n";
    }};
    std::vector<Recipe> recipes;

    explicit Read(const std::string& inside) {
        std::string xml = "<sounds>" + std::string(instruments) + "\n" + inside + "</sounds>";
        reader.ReadInstruments(xml, "a.xml");
        recipes = reader.Read(xml, "a.xml");
    }
};

// Its pitch, by how often it passes through the middle.
double PitchOf(const Signal& signal, double from, double to) {
    int passes = 0;
    for (size_t i = static_cast<size_t>(from * Signal::rate); i < static_cast<size_t>(to * Signal::rate); ++i)
        passes += signal.left[i] < 0 && signal.left[i + 1] >= 0;
    return passes / (to - from);
}

}

TEST(ScoreTest, ChordTonesLieCloseTogether) {
    EXPECT_EQ(ParseNote("C4"), 60);
    EXPECT_EQ(ParseNote("Bb3"), 58);
    EXPECT_EQ(ParseNote("F#5"), 78);
    EXPECT_FALSE(ParseNote("H4"));
    EXPECT_FALSE(ParseNote("C"));
    struct Case {
        const char* name;
        std::vector<int> tones;  // the first four from G3 upwards
        int bass;                // from C2
    } cases[] = {
        {"C", {55, 60, 64, 67}, 36},     {"Am7", {55, 57, 60, 64}, 45},    {"F/A", {57, 60, 65, 69}, 45},
        {"Gsus4", {55, 60, 62, 67}, 43}, {"Bbmaj7", {57, 58, 62, 65}, 46},
    };
    for (const Case& c : cases) {
        auto chord = Chord::Parse(c.name);
        ASSERT_TRUE(chord) << c.name;
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(chord->Tone(i + 1, 55), c.tones[static_cast<size_t>(i)]) << c.name << " " << i;
        EXPECT_EQ(Chord::Above(chord->bass, 36), c.bass) << c.name;
    }
    EXPECT_FALSE(Chord::Parse("Cmol"));
}

TEST(RecipeTest, NotesSoundWhenAndAsHighAsTheyAreWritten) {
    Read read(R"(<sound name="s" room="0"><flute notes="A4 - . A5" step="0.2"/></sound>)");
    ASSERT_EQ(read.problems, "");
    Signal signal = read.recipes.at(0).Render();
    EXPECT_NEAR(PitchOf(signal, 0.05, 0.35), 440, 5);
    EXPECT_EQ(PitchOf(signal, 0.45, 0.55), 0);
    EXPECT_NEAR(PitchOf(signal, 0.65, 0.75), 880, 10);
}

TEST(RecipeTest, ASeriesMovesTheWholeSound) {
    Read read(R"(<sound name="tone_*" series="1=C5 max=G5"><flute notes="A4 E5"/></sound>)");
    ASSERT_EQ(read.recipes.size(), 2u) << read.problems;
    EXPECT_EQ(read.recipes[1].name, "tone_max");
    EXPECT_EQ(read.recipes[0].voices[1].note.key, 76);
    EXPECT_EQ(read.recipes[1].voices[1].note.key, 83);
}

TEST(RecipeTest, MusicFillsItsBarsAndGoesRoundWithoutASeam) {
    Read read(
        R"(<music name="m" tempo="120" room="0.3"><chords>C | F G</chords><flute lowest="C4" notes="1 2 - 3" step="1"/>
        <tick bars="2" lowest="C3" notes="b"/></music>)");
    ASSERT_EQ(read.problems, "");
    const Recipe& music = read.recipes.at(0);
    EXPECT_DOUBLE_EQ(music.loop, 4);
    ASSERT_EQ(music.voices.size(), 6u + 8u);
    EXPECT_EQ(music.voices[3].note.key, 60);  // of F: C, F, A
    EXPECT_EQ(music.voices[5].note.key, 71);  // of G, since the middle of the bar: D, G, B
    EXPECT_NEAR(music.voices[6].note.at, 2, 0.02);
    Signal signal = music.Render();
    ASSERT_EQ(signal.Count(), 4u * Signal::rate);
    float jump = 0, usual = 0;
    for (size_t i = 1; i < signal.Count(); ++i) usual = std::max(usual, std::abs(signal.left[i] - signal.left[i - 1]));
    jump = std::abs(signal.left.front() - signal.left.back());
    EXPECT_LE(jump, usual);
    EXPECT_GT(usual, 0.001f);
}

TEST(RecipeTest, TellsWhatIsWrongAndWhere) {
    struct Case {
        const char *xml, *problem;
    } cases[] = {
        {"<sound name='s'>\n<flut notes='C4'/></sound>", "a.xml:3: there is no instrument \"flut\""},
        {"<sound name='s'><flute notes='C4 X'/></sound>", "a.xml:2: \"X\" is no note"},
        {"<sound name='s'><flute notes='1'/></sound>", "a.xml:2: \"1\" is no note"},  // there are no chords
        {"<music name='m'><chords>C | Q</chords><flute notes='1'/></music>", "is no chord"},
        {"<music name='m'><chords>C</chords><flute notes='1 2 3 | 1'/></music>", "bar 1 of this line has 3 steps"},
        {"<music name='m'><chords>C</chords><flute bars='2-3' notes='1'/></music>", "bars wants numbers"},
        {"<sound name='s'><flute notes='C4'>", "a.xml:2: "},
        {"<instrument name='x' partials='1:a'/>", "an instrument can't have partials=\"1:a\""},
    };
    for (const Case& c : cases) {
        Read read(c.xml);
        EXPECT_NE(read.problems.find(c.problem), std::string::npos) << c.xml << "\n" << read.problems;
    }
}
