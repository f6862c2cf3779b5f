#pragma once
#include <string>
#include <utility>
#include <vector>

#include "framework/DebugEntries.h"
#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/data/JsonValue.h"

namespace Platform {
class Node;
}

namespace Game {

// What play scripts can see of the game: values by key, the open windows and their nodes.
class ScriptWorld {
public:
    // Reads a key that a feature has registered. Throws ScriptFailure if there is none.
    static JsonValue Read(const std::string& key, const std::string& argument);

    // Returns the open windows with their paths, the front one last.
    static std::vector<std::pair<std::string, Node*>> Windows();
    static Node& FindNode(const std::string& window, const std::string& path);  // throws unless it is shown
    static bool IsFree(const Node& node);  // whether a touch in its middle reaches it
    static Vec2 Middle(const Node& node);  // in screen pixels

    static inline double frameMs = 0;  // what the last frame cost
};

}
