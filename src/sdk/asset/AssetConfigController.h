#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Field.h"

namespace Sdk {

struct BundleState {
    Platform::Field<std::string> Path{"Path"};  // without ".ab"
    Platform::Field<bool> InInitialPacket{"InInitialPacket"};
    // A bundle from the library that several games share, and where it lies there.
    Platform::Field<bool> FromOutside{"FromOutside"};
    Platform::Field<std::string> NameOutside{"NameOutside"}, GroupOutside{"GroupOutside"}, PathOutside{"PathOutside"};
};

struct BundleGroup {
    enum class Origin { Inside, Outside };  // our own export, or the shared library

    Platform::Field<std::string> GroupName{"GroupName"};
    Platform::Field<std::string> Version{"Version"};
    Platform::Field<int> GroupIndex{"GroupIndex"};
    Platform::Field<std::vector<BundleState>> Paths{"Paths"};
    Platform::Field<bool> UpdateWholeAB{"UpdateWholeAB"};

    std::vector<std::string> GetBundlePaths(Origin origin) const;
    std::vector<std::string> GetInInitialPacketPaths(Origin origin) const;  // in lower case
    std::vector<BundleState> GetOutsideBundles() const;
    std::vector<BundleState> GetInInitialPacketOutsideBundles() const;
    // These take the name of a bundle: lower case, with ".ab".
    bool IsInInitialPacket(std::string_view bundle) const;
    const BundleState* GetBundleByPathOutside(std::string_view bundle) const;
};

// A build tool may derive from this to treat a bundle's bytes before they are packed.
class PretreatmentStreamDelegate {
public:
    virtual ~PretreatmentStreamDelegate() = default;
    virtual void ExecutePretreatment();  // logs an error unless it is overridden
};

// Which resources this build was made for. The asset builder fills the groups from settings/groups.tsv.
class AssetConfigController {
public:
    static const AssetConfigController& Instance();

    Platform::Field<std::string> RootVersion{"RootVersion", "v1_0_0"}, IOSRootVersion{"IOSRootVersion", "v1_0_0"};
    Platform::Field<std::string> VersionCode{"VersionCode", "1"};  // which list of bundles is asked for
    Platform::Field<std::string> IOSVersionCode{"IOSVersionCode", "1"};
    Platform::Field<std::vector<BundleGroup>> Groups{"Groups"};
    Platform::Field<std::vector<std::string>> ActivityResPaths{"ActivityResPaths"};

    // These describe the build to tools. The game itself always reads bundles, since its sources need the builder.
    Platform::Field<bool> UseAssetBundle{"UseAssetBundle", true};
    Platform::Field<bool> CopyBundleToDownloadPath{"CopyBundleToDownloadPath"};
    Platform::Field<bool> ResPubLibraryUseAssetBundle{"ResPubLibraryUseAssetBundle", true};
    static inline PretreatmentStreamDelegate* ProjectPretreatmentDelegate = nullptr;  // not owned
    void ApplyPrototype() const {}  // The asset builder has filled the groups already.
    bool LocalMode() const { return CopyBundleToDownloadPath; }
    bool BundleMode() const { return !CopyBundleToDownloadPath || UseAssetBundle; }

    std::vector<std::string> DownloadedBundles() const;  // those that do not ship with the program
    bool IsPathsNoRepetition() const;                    // logs each path that is listed again
};

}
