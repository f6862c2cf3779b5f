#pragma once
#include <map>
#include <string>

namespace Sdk {

// What applies a patch to the running program. None is there until somebody brings one.
class PatchRuntime {
public:
    virtual ~PatchRuntime() = default;
    virtual void Load(const std::string& module, const std::string& bytes) = 0;
    virtual void Unload(const std::string& module) = 0;
};

// Patches come with the resources, listed in Patches/patchlist, and change how modules of the program behave. Only what
// carries our signature is applied: a patch begins with the 64 bytes that sign the rest.
class HotPatchManager {
public:
    static inline PatchRuntime* runtime = nullptr;

    static void Init();  // takes back all patches, then applies those listed now
    static void Clear();

private:
    static inline std::map<std::string, std::string> applied;  // module by patch name
};

}
