#include "sdk/asset/VersionInfo.h"

#include "sdk/core/ConfigurationController.h"
#include "sdk/core/Settings.h"

namespace Sdk {

namespace {

std::string SnapshotUrl(const ResPublicLibraryCommit& commit, bool forceBeta) {
    bool isRelease = !forceBeta && ConfigurationController::Instance().IsRelease();
    return (isRelease ? commit.Res_Server_URL_Release : commit.Res_Server_URL_Beta) + "/android/" + commit.Commit;
}

}

std::string ResPublicLibraryCommit::GetResServerURL(bool forceBeta) const {
    return SnapshotUrl(*this, forceBeta) + "/v10000_0_1";
}

std::string ResPublicLibraryCommit::GetVersionFileUrl(bool forceBeta) const {
    return SnapshotUrl(*this, forceBeta) + "/Version.10000.txt";
}

const ResPublicLibraryController& ResPublicLibraryController::Instance() {
    return Settings<ResPublicLibraryController>("Settings/ResPublicLibraryController");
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
