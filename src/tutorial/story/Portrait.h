#pragma once
// The animated figures of the cast, as dialogues and the tutorial show them. Each is a view in PortraitSkeleton/.
#include <string_view>

#include "framework/Game.h"

namespace Platform {
class Node;
}

namespace Game::Portrait {

// Creates the figure below `parent` and loops an animation on it. Returns null if there is no such view.
Node* Create(std::string_view name, Node& parent, std::string_view animation = "idle");
// The figures below that node speak for a moment, or stop speaking.
void Talk(const Node& parent);
void Hush(const Node& parent);

}
