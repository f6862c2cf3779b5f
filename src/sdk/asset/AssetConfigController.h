#pragma once
#include <string>
#include <vector>

#include "platform/data/Field.h"

namespace Sdk {

// Which resources this build was made for.
class AssetConfigController {
public:
    struct BundlePath {
        Platform::Field<std::string> Path{"Path"};  // without ".ab"
        Platform::Field<bool> InInitialPacket{"InInitialPacket"};
    };
    struct Group {
        Platform::Field<std::string> GroupName{"GroupName"};
        Platform::Field<std::vector<BundlePath>> Paths{"Paths"};
    };

    static const AssetConfigController& Instance();

    Platform::Field<std::string> RootVersion{"RootVersion", "v1_0_0"};
    Platform::Field<std::string> VersionCode{"VersionCode", "1"};  // which list of bundles is asked for
    Platform::Field<std::vector<Group>> Groups{"Groups"};

    std::vector<std::string> DownloadedBundles() const;  // those that do not ship with the program
};

}
