/*
 * Turns XML into recipes: sound and music elements become recipes, and the lines in them add
 * voices. ReadInstruments has to run first, because ReadLine looks an instrument up by the line's
 * tag and Read passes over the instrument elements. Each voice points into `instruments`, which
 * must therefore live as long as the recipes. Both entry points set `source` and `file`, from
 * which Say works out where a problem lies. Problems are told through `complain`, and reading then
 * goes on with what is left.
 */
#include "soundmaker/RecipeReader.h"

#include <algorithm>
#include <cmath>
#include <pugixml.hpp>
#include <random>

#include "platform/core/Format.h"
#include "platform/core/Number.h"
#include "platform/core/Words.h"
#include "soundmaker/Score.h"

using namespace Platform;

// What ReadLine must know of the element around it. The dice start from the same number in each
// piece, so the small irregularities of playing are the same at each run.
struct RecipeReader::Piece {
    bool isMusic = false;
    double beat = 1;  // seconds
    int beats = 4;    // in a bar
    std::vector<std::vector<Chord>> bars;
    std::minstd_rand dice{7};

    double BarSeconds() const { return beat * beats; }
    // The chords of a bar share its time evenly. With bars of 2 seconds and two chords in each, 3
    // seconds is bar 1.5: the second bar, second chord. The tiny addition helps a time that
    // rounding put just before a bar line. Times past the end get the last bar. No bar may be
    // empty, as size() - 1 would wrap; Read makes sure of that. A sound has no bars and gets null.
    const Chord* ChordAt(double seconds) const {
        if (bars.empty()) return nullptr;
        double bar = seconds / BarSeconds() + 1e-6;
        const auto& chords = bars[std::min(static_cast<size_t>(bar), bars.size() - 1)];
        return &chords[std::min(static_cast<size_t>((bar - std::floor(bar)) * static_cast<double>(chords.size())),
                                chords.size() - 1)];
    }
};

void RecipeReader::Say(pugi::xml_node node, const std::string& problem) const {
    complain(file, LineAt(source, node.offset_debug()), problem);
}

float RecipeReader::Number(pugi::xml_node node, const char* name, float otherwise) const {
    if (!node.attribute(name)) return otherwise;
    auto number = ParseNumber<float>(node.attribute(name).value());
    if (!number) Say(node, Format("{0} wants a number", name));
    return number.value_or(otherwise);
}

namespace {

// "1:0.5:0.2" into up to three numbers.
bool ReadNumbers(std::string_view text, std::initializer_list<float*> into) {
    // Numbers that are left out keep their values: "2:0.5" sets ratio and level of a partial and
    // leaves its decay at 0.3. One number too many makes the result false, and numbers before a
    // bad one are stored already.
    for (float* number : into) {
        if (text.empty()) return true;
        size_t end = std::min(text.find(':'), text.size());
        auto value = ParseNumber<float>(text.substr(0, end));
        if (!value) return false;
        *number = *value;
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return text.empty();
}

constexpr struct {
    const char* name;
    Instrument::Wave wave;
} waves[] = {{"sine", Instrument::Wave::Sine},
             {"triangle", Instrument::Wave::Triangle},
             {"saw", Instrument::Wave::Saw},
             {"square", Instrument::Wave::Square}};

constexpr struct {
    const char* name;
    float Instrument::*field;
} instrumentNumbers[] = {
    {"level", &Instrument::waveLevel}, {"detune", &Instrument::detune}, {"vibrato", &Instrument::vibrato},
    {"cutoff", &Instrument::cutoff},   {"attack", &Instrument::attack}, {"release", &Instrument::release},
    {"decay", &Instrument::decay},
};

}

void RecipeReader::ReadInstruments(std::string_view xml, const std::string& name) {
    source = xml, file = name;
    pugi::xml_document document;
    document.load_buffer(xml.data(), xml.size());  // what can't be read is told by Read
    for (pugi::xml_node node : document.document_element().children("instrument")) ReadInstrument(node);
}

void RecipeReader::ReadInstrument(pugi::xml_node node) {
    Instrument instrument;
    for (pugi::xml_attribute attribute : node.attributes()) {
        std::string_view name = attribute.name(), value = attribute.value();
        bool good = true;
        auto number = std::find_if(std::begin(instrumentNumbers), std::end(instrumentNumbers),
                                   [&](const auto& n) { return name == n.name; });
        if (name == "name")
            instrument.name = value;
        else if (name == "partials") {
            for (std::string_view word : Words(value)) {
                Instrument::Partial partial;
                good = good && ReadNumbers(word, {&partial.ratio, &partial.level, &partial.decay});
                instrument.partials.push_back(partial);
            }
        } else if (name == "wave") {
            auto wave =
                std::find_if(std::begin(waves), std::end(waves), [&](const auto& w) { return value == w.name; });
            good = wave != std::end(waves);
            if (good) instrument.wave = wave->wave;
        } else if (name == "noise")
            good = ReadNumbers(value, {&instrument.noise, &instrument.noiseDecay, &instrument.noisePitch});
        else if (name == "glide")
            good = ReadNumbers(value, {&instrument.glide, &instrument.glideTime});
        else if (number != std::end(instrumentNumbers))
            good = ReadNumbers(value, {&(instrument.*(number->field))});
        else
            good = false;
        if (!good) Say(node, Format("an instrument can't have {0}=\"{1}\"", name, value));
    }
    // emplace keeps the instrument that came first; the later one is dropped.
    if (!instruments.emplace(instrument.name, instrument).second)
        Say(node, Format("the instrument \"{0}\" is here twice", instrument.name));
}

std::vector<Recipe> RecipeReader::Read(std::string_view xml, const std::string& name) {
    source = xml, file = name;
    std::vector<Recipe> recipes;
    pugi::xml_document document;
    if (auto parsed = document.load_buffer(xml.data(), xml.size()); !parsed)
        complain(file, LineAt(xml, parsed.offset), parsed.description());
    for (pugi::xml_node node : document.document_element().children()) {
        std::string_view tag = node.name();
        if (tag == "instrument") continue;
        if (tag != "sound" && tag != "music") {
            Say(node, Format("<{0}> does not belong here", tag));
            continue;
        }
        Recipe recipe;
        Piece piece;
        piece.isMusic = tag == "music";
        recipe.name = node.attribute("name").value();
        recipe.volume = Number(node, "volume", 1);
        recipe.room = Number(node, "room", piece.isMusic ? 0.25f : 0.12f);
        recipe.roomSeconds = Number(node, "echo", piece.isMusic ? 1.6f : 0.5f);
        recipe.cycle = Number(node, "cycle", 0);
        if (recipe.name.empty()) Say(node, "a name is missing");
        if (piece.isMusic) {
            // The lower limit keeps a tempo of 0 from dividing by zero. At 120 a beat is 0.5
            // seconds.
            piece.beat = 60 / std::max(Number(node, "tempo", 90), 10.f);
            piece.beats = static_cast<int>(Number(node, "beats", 4));
            // The first bar is open from the start and each | opens another, so "C | G" makes two.
            // No chords at all, or a | at the end, leaves an empty bar, and the whole piece is
            // then left out below.
            piece.bars.emplace_back();
            for (std::string_view word : Words(node.child_value("chords"))) {
                auto chord = Chord::Parse(word);
                if (word == "|")
                    piece.bars.emplace_back();
                else if (chord)
                    piece.bars.back().push_back(*chord);
                else
                    Say(node.child("chords"), Format("\"{0}\" is no chord", word));
            }
            if (std::any_of(piece.bars.begin(), piece.bars.end(), [](const auto& bar) { return bar.empty(); })) {
                Say(node, "a bar has no chord");
                continue;
            }
            recipe.loop = piece.BarSeconds() * static_cast<double>(piece.bars.size());
        }
        // Lines need the loop and the bars, so they come after both are known. They also share the
        // dice: moving one line of music changes the fine timing of others.
        for (pugi::xml_node line : node.children())
            if (std::string_view(line.name()) != "chords") ReadLine(line, piece, recipe);
        if (node.attribute("series"))
            ReadSeries(node, recipe, recipes);
        else
            recipes.push_back(std::move(recipe));
    }
    return recipes;
}

// The same sound on several notes: the recipe is written for the first.
void RecipeReader::ReadSeries(pugi::xml_node node, const Recipe& recipe, std::vector<Recipe>& into) {
    std::optional<int> first;
    for (std::string_view word : Words(node.attribute("series").value())) {
        size_t equals = word.find('='), star = recipe.name.find('*');
        auto key = equals == word.npos ? std::nullopt : ParseNote(word.substr(equals + 1));
        if (!key || star == std::string::npos) {
            Say(node, "a series wants a name with * and words like 2=D5");
            return;
        }
        // All keys count from the first word: with "1=C5 2=D5" the second recipe is two half tones
        // higher than written, and the * in its name becomes 2.
        if (!first) first = key;
        Recipe one = recipe;
        one.name.replace(star, 1, word.substr(0, equals));
        for (Recipe::Voice& voice : one.voices) voice.note.key += static_cast<float>(*key - *first);
        into.push_back(std::move(one));
    }
}

void RecipeReader::ReadLine(pugi::xml_node node, Piece& piece, Recipe& recipe) {
    auto found = instruments.find(std::string_view(node.name()));
    if (found == instruments.end()) return Say(node, Format("there is no instrument \"{0}\"", node.name()));
    // Times in a line are in beats. A sound keeps a beat of 1, so its numbers are plain seconds.
    double step = Number(node, "step", piece.isMusic ? 0.5f : 0.1f) * piece.beat;
    double begin = Number(node, "at", 0) * piece.beat, end = piece.isMusic ? recipe.loop : 0;
    float volume = Number(node, "volume", 1), pan = Number(node, "pan", 0);
    auto lowest = ParseNote(node.attribute("lowest").as_string("C4"));
    if (!lowest) return Say(node, "lowest is no note");
    if (std::string_view bars = node.attribute("bars").value(); !bars.empty()) {
        size_t dash = bars.find('-');
        // "3" alone means bar 3 only. With bars of 2 seconds, "3-6" begins at 4 and ends at 12. A
        // sound has no bars, so any number is refused there.
        auto from = ParseNumber<int>(bars.substr(0, dash)),
             to = dash == bars.npos ? from : ParseNumber<int>(bars.substr(dash + 1));
        if (!from || !to || *from < 1 || *to < *from || *to > static_cast<int>(piece.bars.size()))
            return Say(node, "bars wants numbers of bars: 3-6");
        begin += piece.BarSeconds() * (*from - 1);
        end = piece.BarSeconds() * *to;
    }

    std::vector<std::string_view> words = Words(node.attribute("notes").value());
    if (piece.isMusic) {
        // Each bar must be full: a lost note shifts everything after it.
        double steps = piece.BarSeconds() / step;
        // Four beats with a step of half a beat make 8 steps. A | serves only this check and is
        // taken out afterwards, so it takes no time.
        size_t count = 0, number = 1;
        for (std::string_view word : words) {
            if (word != "|") {
                ++count;
                continue;
            }
            if (std::abs(static_cast<double>(count) - steps) > 0.01)
                Say(node, Format("bar {0} of this line has {1} steps", number, count));
            count = 0, ++number;
        }
        std::erase(words, "|");
    }
    if (words.empty()) return Say(node, "notes are missing");

    std::uniform_real_distribution<float> about(-1, 1);
    size_t sounding = 0;  // how many voices the last note has, to hold them
    double at = begin;
    // Music repeats its words until the end; a sound plays them once. The small subtraction
    // prevents an extra note when the added steps land just short of the end.
    for (size_t i = 0; piece.isMusic ? at < end - 1e-6 : i < words.size(); ++i, at += step) {
        std::string_view word = words[i % words.size()];
        if (word == "-") {
            // Every tone of the last note grows by a step, and those are the newest voices. After
            // a rest, or at the beginning of the line, `sounding` is 0 and nothing grows.
            for (size_t v = recipe.voices.size() - sounding; v < recipe.voices.size(); ++v)
                recipe.voices[v].note.length += step;
            continue;
        }
        sounding = 0;
        if (word == ".") continue;
        // Played by hand: nearly in time, nearly even, the first of a bar a little stronger.
        bool isFirst = piece.isMusic && std::fmod(at + 1e-6, piece.BarSeconds()) < 1e-3;
        // Between 0 and 0.012 seconds, so late but never early. The dice are cast once per word,
        // so tones that sound together stay together.
        double late = piece.isMusic ? 0.006 * (1 + about(piece.dice)) : 0;
        float strength = volume * (piece.isMusic ? (isFirst ? 1.12f : 1.f) + 0.07f * about(piece.dice) : 1);
        // The mark counts for the whole word, as it is taken off before the split: "C4+E4!" is two
        // tones, both 1.4 times as strong.
        if (word.ends_with('!')) strength *= 1.4f, word.remove_suffix(1);
        while (!word.empty()) {
            size_t plus = std::min(word.find('+'), word.size());
            std::string_view tone = word.substr(0, plus);
            word.remove_prefix(std::min(plus + 1, word.size()));
            auto key = ParseNote(tone);
            // Only what ParseNote refuses is looked up in the chord, and that is the chord of the
            // exact time, without the delay. A sound has no chord, so there such a word ends the
            // line with a complaint.
            if (const Chord* chord = piece.ChordAt(at); chord && !key) {
                if (tone == "b")
                    key = Chord::Above(chord->bass, *lowest);
                else if (tone == "f")
                    key = Chord::Above(chord->fifth, *lowest);
                else if (auto number = ParseNumber<int>(tone); number && *number > 0)
                    key = chord->Tone(*number, *lowest);
            }
            if (!key) return Say(node, Format("\"{0}\" is no note", tone));
            recipe.voices.push_back({&found->second, {at + late, step, static_cast<float>(*key), strength, pan}});
            ++sounding;
        }
    }
}
