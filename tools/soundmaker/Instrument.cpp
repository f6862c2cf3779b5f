/*
 * Computes the samples of one note and adds them to a signal. Play starts up to three kinds of
 * source at the same sample, and each runs its own loop with its own state, so notes can overlap
 * freely. FadeIn and Bend give the factors of attack and glide for a sample counted from the
 * note's beginning.
 */
#include "soundmaker/Instrument.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <random>

namespace {

constexpr double turn = 2 * std::numbers::pi;
constexpr float silence = 6.9f;  // decays until a thousandth is left

float Frequency(float key) {
    return 440 * std::exp2((key - 69) / 12);
}

// Softened where the wave jumps, so that high notes don't hiss.
float Soften(float phase, float step) {
    // Goes from -1 right after the jump back to 0 within one step; the branch below climbs from 0
    // to 1 in the step before it. Subtracted from a saw, both make its jump from 1 to -1 pass
    // through 0.
    if (phase < step) {
        float t = phase / step;
        return t + t - t * t - 1;
    }
    if (phase > 1 - step) {
        float t = (phase - 1) / step;
        return t * t + t + t + 1;
    }
    return 0;
}

float WaveAt(Instrument::Wave wave, float phase, float step) {
    switch (wave) {
        case Instrument::Wave::Sine: return static_cast<float>(std::sin(turn * phase));
        case Instrument::Wave::Triangle: return 1 - 4 * std::abs(phase - 0.5f);
        case Instrument::Wave::Saw: return 2 * phase - 1 - Soften(phase, step);
        case Instrument::Wave::Square:
            // A square jumps twice: up at 0 and down at a half, which the second call softens by
            // shifting the phase half a round.
            return (phase < 0.5f ? 1.f : -1.f) + Soften(phase, step) - Soften(std::fmod(phase + 0.5f, 1.f), step);
        default: return 0;
    }
}

// Lets low tones through; `band` is what lies around the frequency.
struct LowPass {
    float low = 0, band = 0, f = 0, last = -1;
    float Next(float value, float frequency) {
        // The factor is worked out again only when the frequency changes; -1 as the first `last`
        // makes that happen at the first sample. The limit of 7000 keeps the factor small, as this
        // kind of filter becomes unstable when it grows large.
        if (frequency != last)
            f = 2 * std::sin(static_cast<float>(std::numbers::pi) * std::min(last = frequency, 7000.f) / Signal::rate);
        low += f * band;
        band += f * (value - low - 1.3f * band);
        return low;
    }
};

}

double Instrument::TailOf(const Note& note) const {
    double tail = noise > 0 ? noiseDecay * silence : 0;
    for (const Partial& partial : partials) tail = std::max<double>(tail, partial.decay * silence);
    if (wave != Wave::None) tail = std::max<double>(tail, note.length + release);
    return tail;
}

void Instrument::Play(const Note& note, Signal& into) const {
    size_t begin = static_cast<size_t>(std::max(0., note.at) * Signal::rate);
    for (const Partial& partial : partials) PlayPartial(partial, note, begin, into);
    if (wave != Wave::None) {
        // Two waves that are a little out of tune, one at each side, around one that is right.
        PlayWave(note, begin, 0, detune > 0 ? 0.5f : 1, note.pan, into);
        for (float side : {-1.f, 1.f})
            if (detune > 0)
                PlayWave(note, begin, side * detune, 0.3f, std::clamp(note.pan + 0.5f * side, -1.f, 1.f), into);
    }
    if (noise > 0) PlayNoise(note, begin, into);
}

float Instrument::FadeIn(size_t i) const {
    // With an attack of 0 the divisor is still 1, so only the first sample is silenced.
    return std::min(1.f, static_cast<float>(i) / std::max(1.f, attack * Signal::rate));
}

float Instrument::Bend(size_t i) const {
    // With a glide of 12 the factor begins at 2, an octave up; after glideTime e^-3, or 5%, of the
    // 12 half tones is left.
    return glide == 0 ? 1.f : std::exp2(glide / 12 * std::exp(-3 * static_cast<float>(i) / (glideTime * Signal::rate)));
}

// A point that circles and comes ever nearer to the middle: what is heard is its height.
void Instrument::PlayPartial(const Partial& partial, const Note& note, size_t begin, Signal& into) const {
    float frequency = Frequency(note.key) * partial.ratio;
    // Above half the sample rate a tone would come back as a false lower one; the limit stays a
    // little below that.
    if (frequency > Signal::rate * 0.45f) return;
    size_t count = static_cast<size_t>(partial.decay * silence * Signal::rate),
           held = static_cast<size_t>(note.length * Signal::rate);
    double fade = std::exp(-1 / (partial.decay * static_cast<double>(Signal::rate)));
    // The point starts on the real axis, so its height, and with it the sound, begins at 0 without
    // a click.
    std::complex<double> point = partial.level * note.volume, step;
    for (size_t i = 0; i < count; ++i) {
        if (i == 0 || (glide != 0 && i % 16 == 0)) step = std::polar(fade, turn * frequency * Bend(i) / Signal::rate);
        if (release > 0 && i == held) {  // a hand stops it
            step *= std::exp(-3 / (release * static_cast<double>(Signal::rate)));
            count = std::min(count, held + static_cast<size_t>(2 * release * Signal::rate));
        }
        into.Add(begin + i, static_cast<float>(point.imag()) * FadeIn(i), note.pan);
        point = {point.real() * step.real() - point.imag() * step.imag(),
                 point.real() * step.imag() + point.imag() * step.real()};
    }
}

void Instrument::PlayWave(const Note& note, size_t begin, float cents, float share, float pan, Signal& into) const {
    float pitch = Frequency(note.key + cents / 100), held = static_cast<float>(note.length) * Signal::rate, step = 0,
          level = 0;
    // Even with a release of 0 the wave fades for 0.02 seconds, which avoids a click.
    float fading = std::max(release, 0.02f) * Signal::rate, phase = cents == 0 ? 0 : 0.3f;
    LowPass filter;
    for (size_t i = 0; i < static_cast<size_t>(held + fading); ++i) {
        float seconds = static_cast<float>(i) / Signal::rate;
        // Pitch and level change slowly, so working them out every 32 samples is enough and saves
        // costly functions.
        if (i % 32 == 0) {
            float trembling =
                vibrato * std::min(1.f, seconds / 0.5f) * static_cast<float>(std::sin(turn * 5.2 * seconds));
            step = pitch * Bend(i) * std::exp2(trembling / 12) / Signal::rate;
            level = waveLevel * note.volume * share * (decay > 0 ? std::exp(-seconds / decay) : 1);
        }
        float value = WaveAt(wave, phase, step), gone = std::max(0.f, (static_cast<float>(i) - held) / fading);
        if (cutoff > 0) value = filter.Next(value, cutoff * pitch);
        into.Add(begin + i, value * level * FadeIn(i) * (1 - gone) * (1 - gone), pan);
        phase += step;
        phase -= std::floor(phase);
    }
}

void Instrument::PlayNoise(const Note& note, size_t begin, Signal& into) const {
    // Seeded with the start, so a note gets the same noise at each run.
    std::minstd_rand dice(static_cast<uint32_t>(begin + 1));
    std::uniform_real_distribution<float> any(-1, 1);
    LowPass filter;
    float centre = noisePitch > 0 ? noisePitch : Frequency(note.key), level = noise * note.volume,
          fade = std::exp(-1 / (noiseDecay * Signal::rate));
    for (size_t i = 0; i < static_cast<size_t>(noiseDecay * silence * Signal::rate); ++i, level *= fade) {
        // What Next returns is left aside: the noise is the band around the centre, not the tones
        // below it.
        filter.Next(any(dice), centre);
        into.Add(begin + i, filter.band * level * FadeIn(i), note.pan);
    }
}
