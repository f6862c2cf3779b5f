#pragma once
// Where entry icons stand. The screens offer the parent nodes; the key of an icon decides which one it gets.
#include <span>
#include <string_view>
#include <vector>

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
std::vector<PlacedEntryKey> PlacedEntryKeys();
// Returns a screen's own list, and after it the icons that say themselves that they stand there.
std::vector<std::string_view> EntriesInOrder(std::span<const std::string_view> listed, EntryPlace place);

}
