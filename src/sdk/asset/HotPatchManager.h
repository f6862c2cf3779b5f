#pragma once
#include <string>
#include <vector>

#include "framework/Replaceable.h"

namespace Sdk {

// Applies a patch to the running program. Without a provider, patches are ignored.
class PatchRuntime : public Framework::Replaceable<PatchRuntime> {
public:
    virtual void Load(const std::string& module, const std::string& bytes) = 0;
    virtual void Unload(const std::string& module) = 0;

private:
    friend class HotPatchManager;
    std::vector<std::string> applied;  // modules, in the order of loading
};

// Patches come with the resources, listed in Patches/patchlist, and change how modules of the program behave. Only what
// carries our signature is applied: a patch begins with the 64 bytes that sign the rest. A line follows with the
// version code of the program that it was made for. Any other may have other classes, and leaves it alone.
class HotPatchManager {
public:
    static void Init();  // takes back all patches, then applies those listed now
    static void Clear();
};

}
