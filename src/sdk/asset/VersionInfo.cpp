#include "sdk/asset/VersionInfo.h"

#include "sdk/core/ConfigurationController.h"

namespace Sdk {

std::string ResPublicLibraryCommit::GetResServerURL() const {
    const std::string& base =
        ConfigurationController::Instance().IsRelease() ? Res_Server_URL_Release : Res_Server_URL_Beta;
    return base + "/android/" + Commit + "/v10000_0_1";
}

const AssetBundleInfo* VersionInfo::Find(std::string_view group, std::string_view bundle) const {
    const VersionItemInfo* item = ResGroups.Find(group);
    return item ? item->AssetBundles.Find(bundle) : nullptr;
}

const AssetBundleInfo* VersionInfo::Find(std::string_view bundle) const {
    for (const auto& [name, group] : ResGroups)
        if (const AssetBundleInfo* found = group.AssetBundles.Find(bundle)) return found;
    return nullptr;
}

}
