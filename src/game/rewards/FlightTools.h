#pragma once
// What the sources of FlyObjectManager share.
#include <string_view>

#include "framework/Game.h"
#include "framework/Replaceable.h"
#include "platform/core/Math.h"

namespace Platform {
class Node;
}

namespace Game {

// Finds the entry icon of an event by its key, such as "Dc_GameCardPackage".
class FlightEntryIcons : public Replaceable<FlightEntryIcons> {
public:
    virtual Node* Find(std::string_view) const { return nullptr; }
};

}

namespace Game::FlightTools {

inline constexpr std::string_view CommonHintStars = "Prefabs/Effects/vfx_hint_stars_001";
inline constexpr std::string_view MergeItem = "Prefabs/Merge/MergeItem";
inline constexpr std::string_view CommonTrail = "Prefabs/Effects/vfx_Trail_0";
inline constexpr std::string_view CommonBgEffect = "Prefabs/Effects/vfx_Background_004";
inline constexpr std::string_view CommonNum = "Prefabs/Home/UIEffectGroup";
inline constexpr std::string_view ResourceItem = "Prefabs/Common/ResourceItem";

Vec3 MiddleOf(const Node* node);  // returns zero for null
// Returns a shown copy of the same size, whose position is that of its middle.
Node& CopyForFlight(const Node& original, Node& parent);
bool IsCard(int id);  // a card package or a wild card

}
