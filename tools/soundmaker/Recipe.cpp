/*
 * Plays all voices of a recipe into one signal and brings it to an even loudness. The order
 * matters: the room is added to the dry sum, a round piece is folded onto itself before it is
 * measured, and only then are the gain and the limit applied.
 */
#include "soundmaker/Recipe.h"

#include <algorithm>
#include <cmath>

#include "platform/core/Math.h"
#include "soundmaker/Room.h"

using Platform::SoftLimit;

namespace {

// The level that an ear notes, which is weak for low tones: the loudest moment of sounds, the whole of music.
float Loudness(const Signal& signal, size_t window) {
    constexpr float low = 0.03f;  // of a filter that takes out what lies below 200 a second
    float lowLeft = 0, lowRight = 0;
    std::vector<float> squares(signal.Count());
    for (size_t i = 0; i < signal.Count(); ++i) {
        lowLeft += low * (signal.left[i] - lowLeft), lowRight += low * (signal.right[i] - lowRight);
        float left = signal.left[i] - lowLeft, right = signal.right[i] - lowRight;
        squares[i] = (left * left + right * right) / 2;
    }
    // The inner max keeps the limits of clamp in order when the signal is empty.
    window = std::clamp<size_t>(window, 1, std::max<size_t>(signal.Count(), 1));
    double sum = 0, most = 0;
    for (size_t i = 0; i < squares.size(); ++i) {
        // The window slides: each step adds a new square and drops the one that leaves, so the
        // cost does not grow with the window.
        sum += squares[i] - (i >= window ? squares[i - window] : 0);
        most = std::max(most, sum);
    }
    return static_cast<float>(std::sqrt(most / static_cast<double>(window)));
}

}

Signal Recipe::Render() const {
    const double period = std::max(loop, cycle);
    double length = period;
    for (const Voice& voice : voices) length = std::max(length, voice.note.at + voice.instrument->TailOf(voice.note));
    Signal signal;
    signal.Resize(length + (room > 0 ? roomSeconds : 0) + 0.01);
    for (const Voice& voice : voices) voice.instrument->Play(voice.note, signal);
    AddRoom(signal, room, roomSeconds);

    // What rings past the end is added to the beginning. With a round of 4 seconds, the sample at
    // 5 seconds goes to 1.
    if (period > 0) {
        size_t round = static_cast<size_t>(period * Signal::rate);
        for (size_t i = round; i < signal.Count(); ++i) {
            signal.left[i % round] += signal.left[i];
            signal.right[i % round] += signal.right[i];
        }
        signal.left.resize(round), signal.right.resize(round);
    }
    float loudness = Loudness(signal, loop > 0 ? signal.Count() : Signal::rate / 12);
    constexpr float musicLevel = 0.036f, soundLevel = 0.2f;  // The music stays well behind every effect.
    // A silent signal would divide by zero without the lower bound.
    float gain = volume * (loop > 0 ? musicLevel : soundLevel) / std::max(loudness, 1e-6f);
    size_t last = 0;
    for (size_t i = 0; i < signal.Count(); ++i) {
        signal.left[i] = SoftLimit(signal.left[i] * gain);
        signal.right[i] = SoftLimit(signal.right[i] * gain);
        if (std::abs(signal.left[i]) + std::abs(signal.right[i]) > 0.003f) last = i;
    }
    // A round piece keeps its exact length, or its end would not meet its beginning.
    if (period == 0) signal.left.resize(last + 1), signal.right.resize(last + 1);  // no silence at the end
    return signal;
}
