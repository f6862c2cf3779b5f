#include "sdk/asset/AssetConfigController.h"

#include <set>

#include "platform/core/Letters.h"
#include "platform/core/Log.h"
#include "sdk/core/Settings.h"

namespace Sdk {

std::vector<std::string> BundleGroup::GetBundlePaths(Origin origin) const {
    std::vector<std::string> paths;
    for (const BundleState& state : Paths)
        if (state.FromOutside == (origin == Origin::Outside)) paths.push_back(state.Path);
    return paths;
}

std::vector<std::string> BundleGroup::GetInInitialPacketPaths(Origin origin) const {
    std::vector<std::string> paths;
    for (const BundleState& state : Paths)
        if (state.InInitialPacket && state.FromOutside == (origin == Origin::Outside))
            paths.push_back(Platform::ToLower(state.Path));
    return paths;
}

std::vector<BundleState> BundleGroup::GetOutsideBundles() const {
    std::vector<BundleState> states = Paths;
    std::erase_if(states, [](const BundleState& state) { return !state.FromOutside; });
    return states;
}

std::vector<BundleState> BundleGroup::GetInInitialPacketOutsideBundles() const {
    std::vector<BundleState> states = GetOutsideBundles();
    std::erase_if(states, [](const BundleState& state) { return !state.InInitialPacket; });
    return states;
}

bool BundleGroup::IsInInitialPacket(std::string_view bundle) const {
    for (const BundleState& state : Paths)
        if (Platform::ToLower(state.Path) + ".ab" == bundle) return state.InInitialPacket;
    return false;
}

const BundleState* BundleGroup::GetBundleByPathOutside(std::string_view bundle) const {
    for (const BundleState& state : Paths)
        if (Platform::ToLower(state.PathOutside) + ".ab" == bundle) return &state;
    return nullptr;
}

void PretreatmentStreamDelegate::ExecutePretreatment() {
    Platform::Log::Error("PretreatmentStreamDelegate.ExecutePretreatment");
}

const AssetConfigController& AssetConfigController::Instance() {
    return Settings<AssetConfigController>("Settings/AssetConfigController");
}

std::vector<std::string> AssetConfigController::DownloadedBundles() const {
    std::vector<std::string> bundles;
    for (const BundleGroup& group : Groups)
        for (const BundleState& bundle : group.Paths)
            if (!bundle.InInitialPacket) bundles.push_back(bundle.Path + ".ab");
    return bundles;
}

bool AssetConfigController::IsPathsNoRepetition() const {
    std::set<std::string> seen;
    bool areDistinct = true;
    for (const BundleGroup& group : Groups)
        for (const BundleState& state : group.Paths) {
            if (seen.insert(state.Path).second) continue;
            Platform::Log::Error("路径配置重复:{0}", state.Path);
            areDistinct = false;
        }
    return areDistinct;
}

}
