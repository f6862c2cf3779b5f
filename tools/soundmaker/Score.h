#pragma once
// Notes and chords as recipes write them.
#include <optional>
#include <string_view>
#include <vector>

// "C4" is the middle C, "F#5", "Bb3".
std::optional<int> ParseNote(std::string_view text);

// "Am7", "F/C", "Gsus4": the tones it may be played with.
struct Chord {
    int root = 0, fifth = 7, bass = 0;  // half tones above a C
    std::vector<int> tones;
    static std::optional<Chord> Parse(std::string_view text);

    // The tones from `lowest` upwards, counted from 1: neighbours in a row of chords lie close together by themselves.
    int Tone(int number, int lowest) const;
    static int Above(int tone, int lowest) { return lowest + ((tone - lowest) % 12 + 12) % 12; }
};
