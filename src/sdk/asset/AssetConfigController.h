#pragma once
#include <string>

#include "platform/data/Field.h"

namespace Sdk {

// Which resources this build was made for.
class AssetConfigController {
public:
    static const AssetConfigController& Instance();

    Platform::Field<std::string> RootVersion{"RootVersion", "v1_0_0"};
    Platform::Field<std::string> VersionCode{"VersionCode", "1"};  // which list of bundles is asked for
};

}
