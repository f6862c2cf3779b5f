#include "sdk/asset/VersionInfo.h"

#include "platform/core/Log.h"
#include "platform/core/Words.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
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

std::string TrimmedDigest(std::string_view digest) {
    std::vector<std::string_view> words = Platform::Words(digest);
    return std::string(words.size() == 1 ? words[0] : digest);
}

std::optional<VersionInfo> VersionInfo::Read(std::string_view json, std::string_view source) {
    VersionInfo list;
    if (!Platform::ReadJson(json, list, {.source = source})) return std::nullopt;
    for (auto& [groupName, group] : list.ResGroups) {
        group.AssetBundles.RemoveIf([&](const std::string& name, const AssetBundleInfo&) {
            if (Platform::Files::IsPlain(name)) return false;
            Platform::Log::Error("{0} names a bundle that cannot be: {1}", source, name);
            return true;
        });
        for (auto& [name, info] : group.AssetBundles) {
            info.HashString = TrimmedDigest(info.HashString);
            info.Md5 = TrimmedDigest(info.Md5);
        }
    }
    return list;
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
