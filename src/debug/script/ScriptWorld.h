#pragma once
// What play scripts can see of the game: values by name, windows, and hands on the things that only some parts of the
// game have.
#include <functional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/data/JsonValue.h"

namespace Platform {
class Node;
}

namespace Game {

struct ScriptFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

class ScriptWorld {
public:
    struct Key {
        const char* name;
        JsonValue (*read)(const std::string& argument);
    };
    static JsonValue Read(const std::string& key, const std::string& argument);

    // Open windows with their paths, the front one last.
    static std::vector<std::pair<std::string, Node*>> Windows();
    static Node& FindNode(const std::string& window, const std::string& path);  // shown; throws when there is none
    static bool IsFree(const Node& node);                                       // a finger in its middle reaches it
    static Vec2 Middle(const Node& node);                                       // screen pixels

    // Set by whoever has them.
    static inline std::function<void(const std::string&name, const std::string&value)> option, server;
    static inline std::function<bool()> isIdle;
    static inline bool hasBegun = false;  // the first screen is there
    static inline double frameMs = 0;     // what the last frame cost
};

}
