#pragma once
#include <string>

#include "framework/Game.h"
#include "platform/data/Field.h"

namespace Game {

// The group that the server assigned to the player for one module, and the versions of that group's configuration.
struct MetaData {
    Field<int> VersionIOS{"VersionIOS"};
    Field<int> VersionAndroid{"VersionAndroid"};
    Field<int> GroupId{"GroupId"};

    static MetaData Of(int versionIOS, int versionAndroid, int groupId);
    int CurrentVersion() const;
    std::string ToString() const;
};

}
