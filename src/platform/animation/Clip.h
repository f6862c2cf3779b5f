#pragma once
// An animation clip: keyframe tracks for the nodes below a root, and named events. See AnimationController.h for the
// file format.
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
        Ease ease = Ease::Default;  // easing from the previous key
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
    std::string next;  // the state that plays automatically afterwards
    float length = 0;  // seconds
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls;  // in order of time

    // Returns the events after `from` and up to `to`. Each appears once, however many loops the range covers.
    std::vector<std::string> CallsBetween(double from, double to, bool inRounds) const;
};

// A property that a track can animate.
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
