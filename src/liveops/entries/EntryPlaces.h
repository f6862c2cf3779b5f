#pragma once
// Where entry icons stand. The screens offer the parent nodes, and each icon names the place that it wants.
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

// The key of an icon tells its screen: "Dc_HomeCandy" or "Dc_GameCandy".
inline bool IsOnBoard(std::string_view entryKey) {
    return entryKey.starts_with("Dc_Game");
}
// Returns the keys of a place in the order of its icons. Those that EntryPlaces.cpp does not list come last.
std::vector<std::string_view> EntriesInOrder(EntryPlace place);

}
