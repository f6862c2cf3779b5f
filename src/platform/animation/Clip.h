#pragma once
// A clip says how nodes below some root change over time: tracks of keys, and calls by name. Written in animation
// files, see AnimationController.h.
#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "platform/time/Ease.h"

namespace Platform {

class Node;
class Sprite;

constexpr double frameTolerance = 1e-6;  // Sums of frame times miss a round second by a hair.

struct Clip {
    using Values = std::array<float, 4>;

    struct Key {
        float time = 0;
        Values values{};
        Ease ease = Ease::Default;  // of the way from the key before
        std::shared_ptr<const Sprite> sprite;
    };
    struct Track {
        std::string node;  // path below the root, "" is the root itself
        const struct ClipProperty* property = nullptr;
        std::vector<Key> keys;  // in order of time, at least one
    };
    struct Call {
        float time = 0;
        std::string name;
    };

    std::string name;
    std::string next;  // the state that follows by itself
    float length = 0;  // seconds
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // in order of time

    // The calls that are due after `from` and until `to`, each once however many rounds lie between.
    std::vector<std::string> CallsBetween(double from, double to, bool inRounds) const;
};

// What a track can change.
struct ClipProperty {
    enum class Kind : uint8_t { Numbers, Color, Flag, Sprite };
    const char* name;
    Kind kind;
    int least, most;  // numbers in a key
    void (*read)(Node&, Clip::Values&);
    void (*write)(Node&, const Clip::Key&);
};
const ClipProperty* FindClipProperty(std::string_view name);

}
