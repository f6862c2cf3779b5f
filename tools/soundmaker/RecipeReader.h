#pragma once
// Reads the recipes of sounds and music, assets/sounds/*.xml:
//
//   <sounds>
//     <instrument name="wood" partials="1:1:0.05 2.7:0.5:0.03" noise="0.4:0.004:3000"/>
//     <sound name="sfx_button_m" volume="0.7"><wood notes="C5"/></sound>
//     <sound name="tone_*" series="1=C5 2=D5 max=G5"><harp notes="C4 G4 C5" step="0.05"/></sound>
//     <music name="lane-morning" tempo="84" beats="4">
//       <chords>C | Am7 | F G | C</chords>
//       <harp lowest="G3" notes="1 2 3 4 5 4 3 2"/>
//       <flute bars="3-4" notes="E5 - - D5 C5 - . . | G4 - - - - - . ."/>
//     </music>
//   </sounds>
//
// Notes follow each other every `step` (seconds in sounds, beats in music): C5, F#4, Bb3; + joins them, - holds the
// last one, . is silence, ! after a note makes it louder. In music, 1 2 3... are tones of the chord of that moment,
// counted upwards from `lowest`; b is its bass and f its fifth; a line is repeated until the piece or its `bars` end.
// A sound with cycle="1.6" lasts that many seconds and rings into its own beginning, so that it loops without a gap.
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "soundmaker/Instrument.h"
#include "soundmaker/Recipe.h"

namespace pugi {
class xml_node;
}

class RecipeReader {
public:
    using Complain = std::function<void(const std::string& file, int line, const std::string& problem)>;
    explicit RecipeReader(Complain complain) : complain(std::move(complain)) {}

    // Instruments of all files first: recipes may use those of another file.
    void ReadInstruments(std::string_view xml, const std::string& file);
    std::vector<Recipe> Read(std::string_view xml, const std::string& file);

private:
    struct Piece;
    void ReadInstrument(pugi::xml_node node);
    void ReadLine(pugi::xml_node node, Piece& piece, Recipe& recipe);
    void ReadSeries(pugi::xml_node node, const Recipe& recipe, std::vector<Recipe>& into);
    void Say(pugi::xml_node node, const std::string& problem) const;
    float Number(pugi::xml_node node, const char* name, float otherwise) const;

    Complain complain;
    std::map<std::string, Instrument, std::less<>> instruments;  // recipes point at them
    std::string_view source;
    std::string file;
};
