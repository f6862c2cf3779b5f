#pragma once
// Helpers for building the bundles of a resource family.
#include <string>

namespace Sdk::CommonResUtils {

void AddPlaceholderFile(const std::string& path);  // An empty folder would give no bundle.
inline int GetRemoteResMapId(int localId) {
    return localId;
}
inline int GetLocalResMapId(int remoteId) {
    return remoteId;
}

}
