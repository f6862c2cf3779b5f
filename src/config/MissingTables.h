#pragma once
#include <set>
#include <string>

#include "framework/Singleton.h"

namespace Config {

// The tables that the game cannot do without and that could not be read: they are missing, damaged or empty. Models
// would take the player's things for unknown ones, so loading does not go on until there are none of these.
struct MissingTables : Framework::Singleton<MissingTables> {
    void Note(const std::string& path, bool isMissing) {
        if (isMissing)
            paths.insert(path);
        else
            paths.erase(path);
    }
    std::set<std::string> paths;
};

}
