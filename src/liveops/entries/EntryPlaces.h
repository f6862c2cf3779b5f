#pragma once
// Where entry icons stand. The screens offer the parent nodes; the key of an icon decides which one it gets.
#include <span>
#include <string_view>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game {

enum class EntryPlace {
    LeftBar,  // these three are on the home screen
    RightBar,
    CardButton,
    OrderStrip,  // these three are on the merge screen
    PigBoxPoint,
    GiftBagPoint,
};

// A screen offers a place: feature.Add(EntryHost{EntryPlace::OrderStrip, FindStripContent}).
struct EntryHost {
    EntryPlace place;
    Node* (*parent)();  // returns null while the screen does not exist
};

struct PlacedEntryKey {
    std::string_view key;
    EntryPlace place;
};
std::span<const PlacedEntryKey> PlacedEntryKeys();

}
