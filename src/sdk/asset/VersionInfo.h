#pragma once
// The list of all asset bundles of one version of the game's resources, by group. The resource server hands one out,
// one is built in, and one tells what this device holds. All have the same form, made by the asset builder.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Field.h"
#include "platform/data/OrderedMap.h"

namespace Sdk {

using Platform::Field;

std::string TrimmedDigest(std::string_view digest);  // without a line end behind it

struct AssetBundleInfo {
    Field<std::string> AssetBundleName{"AssetBundleName"};  // "roomres/12/config/room12.ab", also its path in a folder
    Field<std::vector<std::string>> DependenciesBundleNames{"DependenciesBundleNames"};
    Field<std::string> HashString{"HashString"};  // equal hashes, equal content
    Field<std::string> Md5{"Md5"};                // of the file
    Field<uint32_t> Crc{"Crc"};
    Field<int> State{"State"};  // 1: was found current after the program had been updated
    // A bundle from the library that several games share: in which snapshot it lies, and where there.
    Field<bool> FromOutside{"FromOutside"};
    Field<std::string> AssetBundleNameOutside{"AssetBundleNameOutside"};
    Field<std::string> AssetBundleGroupOutside{"AssetBundleGroupOutside"};
    Field<std::string> AssetBundlePathOutside{"AssetBundlePathOutside"};
};

struct VersionItemInfo {
    Field<Platform::OrderedMap<std::string, AssetBundleInfo>> AssetBundles{"AssetBundles"};
    Field<std::string> Version{"Version"};
    Field<bool> UpdateWholeGroup{"UpdateWholeGroup"};  // all of it is needed; of other groups only what is asked for
};

struct ResPublicLibraryCommit {
    Field<std::string> CustomName{"CustomName"};
    Field<std::string> Res_Server_URL_Release{"Res_Server_URL_Release"};
    Field<std::string> Res_Server_URL_Beta{"Res_Server_URL_Beta"};
    Field<std::string> Commit{"Commit"};

    std::string GetResServerURL(bool forceBeta = false) const;    // the folder of this snapshot's bundles
    std::string GetVersionFileUrl(bool forceBeta = false) const;  // the snapshot's own list
};

// The snapshots that the build was made with. The game itself takes them from the list of bundles.
struct ResPublicLibraryController {
    static const ResPublicLibraryController& Instance();
    Field<std::vector<ResPublicLibraryCommit>> Commit_Android{"Commit_Android"}, Commit_iOS{"Commit_iOS"},
        Commit_Mac{"Commit_Mac"}, Commit_Win{"Commit_Win"};
};

struct VersionInfo {
    Field<std::string> Version{"Version"};  // also the bundles' folder on the resource server
    Field<Platform::OrderedMap<std::string, VersionItemInfo>> ResGroups{"ResGroups"};
    Field<std::string> UniqueID{"UniqueID"};            // of the build that made this list
    Field<std::string> EngineVersion{"EngineVersion"};  // "4.0.0b1"
    Field<std::vector<ResPublicLibraryCommit>> ResPublicLibraryCommits{"ResPublicLibraryCommits"};

    // Others made the list: names that lead out of a folder are dropped, and blanks around digests. Null if it cannot
    // be read.
    static std::optional<VersionInfo> Read(std::string_view json, std::string_view source);

    // None when the list does not hold it; without a group the first that has such a bundle.
    const AssetBundleInfo* Find(std::string_view group, std::string_view bundle) const;
    const AssetBundleInfo* Find(std::string_view bundle) const;
};

}
