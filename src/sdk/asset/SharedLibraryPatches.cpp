#include "sdk/asset/SharedLibraryPatches.h"

#include <dlfcn.h>
#include <sys/mman.h>
#include <unistd.h>

#include "platform/core/Log.h"

namespace Sdk {

namespace {

std::string PathOfOpenFile(int file) {
    return "/proc/self/fd/" + std::to_string(file);
}

}

SharedLibraryPatches::~SharedLibraryPatches() {
    while (!libraries.empty()) Unload(std::string(libraries.begin()->first));
}

void SharedLibraryPatches::Load(const std::string& module, const std::string& bytes) {
    Unload(module);
    Library library{.file = memfd_create("patch", MFD_CLOEXEC)};
    if (write(library.file, bytes.data(), bytes.size()) == std::ssize(bytes))
        library.handle = dlopen(PathOfOpenFile(library.file).c_str(), RTLD_NOW | RTLD_LOCAL);
    auto entry = [&](const char* name) {
        return library.handle ? reinterpret_cast<void (*)()>(dlsym(library.handle, name)) : nullptr;
    };
    void (*load)() = entry("LoadPatch");
    library.unload = entry("UnloadPatch");
    if (!load || !library.unload) {
        const char* reason = dlerror();
        Platform::Log::Error("the patch for {0} cannot be loaded: {1}", module, reason ? reason : "it lacks an entry");
        return Close(library);
    }
    libraries[module] = library;
    load();
}

void SharedLibraryPatches::Unload(const std::string& module) {
    auto library = libraries.extract(module);
    if (!library) return;
    library.mapped().unload();
    Close(library.mapped());
}

void SharedLibraryPatches::Close(const Library& library) {
    if (library.handle) dlclose(library.handle);
    // The system keeps some libraries for good and knows them by their path, which the next patch must not get.
    if (void* kept = dlopen(PathOfOpenFile(library.file).c_str(), RTLD_LAZY | RTLD_NOLOAD))
        dlclose(kept);
    else
        close(library.file);
}

}
