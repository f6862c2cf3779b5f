#pragma once
#include <limits>
#include <span>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game {

inline Rect Around(Vec2 middle, Vec2 size) {
    return {middle.x - size.x / 2, middle.y - size.y / 2, size.x, size.y};
}
inline Rect Grown(const Rect& rect, float by) {
    return Around(rect.Center(), rect.Size() + Vec2{2 * by, 2 * by});
}

Rect Joined(const Rect& a, const Rect& b);

bool HasWords(const std::string& text);  // counts and times are no words

// What a tutorial step shows besides its mask.
struct GuideParts {
    Rect subject = {};                // what it speaks of; empty if that is the whole window below
    Rect target = {};                 // where a hand taps; empty without a hand
    std::vector<Vec2> tipSizes = {};  // the shapes that the tip may take
    Rect speaker = {};                // what sticks out of the tip, around the tip's middle
    Vec2 tagSize = {};                // of what hangs on the tip; 0 without
};

struct GuideLayout {
    Vec2 tip, tipSize, tag;  // middles and a size
    Vec2 fingertip;          // from the target's middle
    float handAngle = 0;
};

// Finds room on the screen for the parts of a tutorial step. It looks once at all that is drawn below the tutorial's
// window, and measures in the space of that window. What the step speaks of stays free, then words, then pictures.
class GuideRoom {
public:
    // Without a target the step speaks of the window in front. Whatever lies behind the target's window counts for
    // nothing.
    GuideRoom(const Node& view, const Node* target);

    GuideLayout Arrange(const GuideParts& parts);
    // Returns the area of the window that the step speaks of, without the dimming behind it.
    const Rect& Window() const { return window; }

    bool IsFreeOfWords(const Rect& area) const;
    bool IsPicture(const Rect& area) const;  // and not a panel or a background

    // What it costs to touch something, and to cover all of it.
    struct Worth {
        float touched, covered;
    };

private:
    struct Thing : Worth {
        Rect area;
    };
    struct Place {
        Vec2 middle;
        float cost = std::numeric_limits<float>::max();
    };
    struct Hand {
        Vec2 fingertip;
        float angle = 0, cost = std::numeric_limits<float>::max();
        Rect area = {};
    };
    void Look(const Node& view, const Node* front);
    void Add(const Rect& area, Worth worth) { things.push_back({worth, area}); }
    float CostOf(const Rect& area) const;  // of covering it
    std::vector<Hand> FindHands(const Rect& target) const;
    // The rectangles lie around 0,0 and move as one. Places that cost more than `limit` are passed over.
    Place Find(std::span<const Rect> rects, const Rect& subject, float limit) const;

    Rect screen, window;
    std::vector<Thing> things;
};

}
