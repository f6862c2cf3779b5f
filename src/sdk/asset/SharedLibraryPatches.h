#pragma once
// The desktop's patch runtime. A patch is a shared library with two entries, which typically take over a Replaceable:
//
//   extern "C" void LoadPatch() { before = FlashSale::Find(); (mended = new MendedSale)->Use(); }
//   extern "C" void UnloadPatch() { delete mended; if (before) before->Use(); }
//
// It is loaded from memory, so nobody can swap a file between the check of its signature and its start. Build it with
// -shared -fPIC -fno-gnu-unique and hand it to scripts/sign-patch.
#include <map>
#include <string>

#include "sdk/asset/HotPatchManager.h"

namespace Sdk {

class SharedLibraryPatches : public PatchRuntime {
public:
    ~SharedLibraryPatches() override;
    void Load(const std::string& module, const std::string& bytes) override;
    void Unload(const std::string& module) override;

private:
    struct Library {
        int file = -1;
        void* handle = nullptr;
        void (*unload)() = nullptr;
    };
    static void Close(const Library& library);

    std::map<std::string, Library> libraries;  // by module
};

}
