/*
 * Adds reverb in place: each sample goes through eight ring buffers whose dulled outputs are mixed
 * and fed back, even ones serving the left side and odd ones the right. The signal keeps its
 * length, so echo past its end is cut off.
 */
#include "soundmaker/Room.h"

#include <array>
#include <cmath>

void AddRoom(Signal& signal, float share, float seconds) {
    if (share <= 0) return;
    constexpr std::array<size_t, 8> lengths{1123, 1327, 1559, 1777, 2011, 2243, 2467, 2719};
    std::array<std::vector<float>, 8> lines;
    std::array<size_t, 8> places{};
    std::array<float, 8> gains{}, dull{};
    for (size_t i = 0; i < 8; ++i) {
        lines[i].resize(lengths[i]);
        // The passes within `seconds` multiply to 0.001: for 1 second, the line of 1123 keeps
        // about 0.84 per pass.
        gains[i] = std::pow(0.001f, static_cast<float>(lengths[i]) / (seconds * Signal::rate));
    }
    for (size_t n = 0; n < signal.Count(); ++n) {
        std::array<float, 8> out;
        float sum = 0;
        for (size_t i = 0; i < 8; ++i) {
            dull[i] += 0.55f * (lines[i][places[i]] - dull[i]);
            sum += out[i] = dull[i];
        }
        float inLeft = signal.left[n], inRight = signal.right[n];
        for (size_t i = 0; i < 8; ++i) {
            // A quarter is 2/8 for eight lines: this mixing adds no energy, so gains below 1 make
            // the echo fade.
            lines[i][places[i]] = (i % 2 ? inRight : inLeft) + gains[i] * (out[i] - sum / 4);
            places[i] = (places[i] + 1) % lengths[i];
        }
        signal.left[n] += share * 0.35f * (out[0] - out[2] + out[4] - out[6]);
        signal.right[n] += share * 0.35f * (out[1] - out[3] + out[5] - out[7]);
    }
}
