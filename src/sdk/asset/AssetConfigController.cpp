#include "sdk/asset/AssetConfigController.h"

#include "sdk/core/Settings.h"

namespace Sdk {

const AssetConfigController& AssetConfigController::Instance() {
    return Settings<AssetConfigController>("Settings/AssetConfigController");
}

std::vector<std::string> AssetConfigController::DownloadedBundles() const {
    std::vector<std::string> bundles;
    for (const Group& group : Groups)
        for (const BundlePath& bundle : group.Paths)
            if (!bundle.InInitialPacket) bundles.push_back(bundle.Path + ".ab");
    return bundles;
}

}
