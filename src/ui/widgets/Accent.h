#pragma once
// The five colours of ribbons. Each event has one, the same in all its windows. Views name them in styles.xml.
#include <cstdint>

#include "framework/Game.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
class Text;
}

namespace Game {

enum class Accent : uint8_t { Apple, Leaf, Sky, Plum, Honey };

struct AccentColors {
    Color fill, outline;  // of the ribbon, and of the letters on it
};

AccentColors ColorsOf(Accent accent);
void ColorRibbon(const Node& ribbon, Text& title, const AccentColors& colors);

}
