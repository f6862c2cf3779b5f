/*
 * Turns the text of notes and chords into numbers of half tones. Both parsers read the letter and
 * its sign through ReadTone, then judge what follows: an octave digit for a note, a quality from
 * the table for a chord. Text that doesn't fit gives nullopt. A parsed chord holds tones without
 * an octave, and Chord::Tone places them above a given key.
 */
#include "soundmaker/Score.h"

#include <algorithm>

namespace {

struct Tone {
    int halfTones;
    size_t length;  // of its text
};

// Reads only the start and reports how much it used, so the caller must check the rest. Cb gives
// -1 and B# gives 12; neither is wrapped.
std::optional<Tone> ReadTone(std::string_view text) {
    constexpr int tones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    if (text.empty() || text[0] < 'A' || text[0] > 'G') return std::nullopt;
    Tone tone{tones[text[0] - 'A'], 1};
    if (text.size() > 1 && (text[1] == '#' || text[1] == 'b')) {
        tone.halfTones += text[1] == '#' ? 1 : -1;
        tone.length = 2;
    }
    return tone;
}

struct Quality {
    std::string_view name;
    std::vector<int> steps;
};
const std::vector<Quality>& Qualities() {
    static const std::vector<Quality> all{
        {"", {0, 4, 7}},       {"m", {0, 3, 7}},         {"7", {0, 4, 7, 10}},       {"maj7", {0, 4, 7, 11}},
        {"m7", {0, 3, 7, 10}}, {"6", {0, 4, 7, 9}},      {"m6", {0, 3, 7, 9}},       {"sus4", {0, 5, 7}},
        {"sus2", {0, 2, 7}},   {"add9", {0, 2, 4, 7}},   {"maj9", {0, 2, 4, 7, 11}}, {"m9", {0, 2, 3, 7, 10}},
        {"dim", {0, 3, 6}},    {"7sus4", {0, 5, 7, 10}},
    };
    return all;
}

}

std::optional<int> ParseNote(std::string_view text) {
    auto tone = ReadTone(text);
    if (!tone || text.size() != tone->length + 1 || text.back() < '0' || text.back() > '9') return std::nullopt;
    // C4 is 0 + 12 * 5 = 60, Bb3 is 10 + 12 * 4 = 58.
    return tone->halfTones + 12 * (text.back() - '0' + 1);
}

std::optional<Chord> Chord::Parse(std::string_view text) {
    auto root = ReadTone(text);
    if (!root) return std::nullopt;
    Chord chord;
    chord.root = chord.bass = root->halfTones;
    size_t slash = text.find('/');
    if (slash != text.npos) {
        auto bass = ReadTone(text.substr(slash + 1));
        if (!bass) return std::nullopt;
        chord.bass = bass->halfTones;
    }
    // What stands between root and slash: "m7" in "Am7/G", empty in "F/C", which finds the major
    // chord.
    std::string_view name = text.substr(root->length, slash == text.npos ? text.npos : slash - root->length);
    auto quality =
        std::find_if(Qualities().begin(), Qualities().end(), [&](const Quality& q) { return q.name == name; });
    if (quality == Qualities().end()) return std::nullopt;
    for (int step : quality->steps) chord.tones.push_back(chord.root + step);
    chord.fifth = chord.root + (name == "dim" ? 6 : 7);
    return chord;
}

int Chord::Tone(int number, int lowest) const {
    std::vector<int> keys;
    for (int tone : tones) keys.push_back(Above(tone, lowest));
    std::sort(keys.begin(), keys.end());
    int count = static_cast<int>(keys.size()), place = number - 1;
    // Am7 above 55 gives the sorted keys 55, 57, 60, 64; number 5 wraps to the first, an octave
    // up: 67. Numbers must start at 1, as a smaller one would index before the keys.
    return keys[static_cast<size_t>(place % count)] + 12 * (place / count);
}
