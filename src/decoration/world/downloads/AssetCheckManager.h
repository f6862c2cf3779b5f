#pragma once
// Only the first area ships with the game. This class knows which bundles an area needs and which of them this device
// lacks, and downloads those.
#include <memory>
#include <string>
#include <vector>

#include "framework/Game.h"
#include "framework/SubSystem.h"
#include "platform/core/Callback.h"
#include "platform/data/OrderedMap.h"
#include "sdk/asset/VersionManager.h"

namespace Sdk {
struct DownloadInfo;
}

namespace Game {

// A bundle, and the group under which the version list holds it.
struct AssetGroup {
    std::string groupName;
    std::string resPath;  // in lower case, with ".ab"

    bool operator==(const AssetGroup&) const = default;
};

class AssetCheckManager : public GlobalSystem<AssetCheckManager> {
public:
    using Files = OrderedMap<std::string, std::string>;  // MD5 by bundle
    using Tasks = std::vector<std::shared_ptr<DownloadInfo>>;

    // What is needed.
    using AtlasSize = VersionManager::AtlasSize;
    // Empty, with an error, for an area of no world.
    static std::vector<AssetGroup> GetResRequired(int areaId, AtlasSize size = AtlasSize::WhatIsHere);
    static std::string GetAreaBuildAtlasName(int areaId);
    Files ResDownloadFitter(const std::vector<AssetGroup>& groups) const;  // those that are missing or out of date
    Files GetAreaResNeedToDownload(int areaId) const { return ResDownloadFitter(GetResRequired(areaId)); }
    Files GetNeedDownloadFiles() const;    // of all areas that the player has reached, in the size for this screen
    static bool IsNeededSoon(int areaId);  // The player has reached it, or has mended half of the one before it.

    // `onFinished` is called once, when every file has ended, with true if none is missing any more. Without files it
    // is called at once. A file that is on its way already is not fetched twice. One that takes the place of another
    // waits for all; should one fail, the old ones do until the next start.
    Tasks DownloadFiles(const Files& files, Callback<bool> onFinished);
    Tasks DownloadAreaFiles(int areaId, Callback<bool> onFinished);
    // Reports a fraction and a text such as "1.5M/12.0M", which is empty until all sizes are known. It reports nothing
    // while no size is known.
    static void UpdateProgressFromDownloadInfoList(const Tasks& tasks,
                                                   Callback<float, const std::string&> onProgressUpdate);

    // Calls back with true at once when the area is complete. Otherwise it asks the player and downloads the area.
    void CheckAreaResourcesIntegrity(int areaId, Callback<bool> onComplete);
    void CheckAreaResourcesAfterUnlock(int areaId, Callback<bool> onComplete) {
        CheckAreaResourcesIntegrity(areaId, std::move(onComplete));
    }
};

}
