// A hot patch for the tests: it makes every room use the resources 99.
#include "sdk/asset/RoomResSystem.h"

namespace {

struct PatchedIds : Sdk::RoomResIds {
    std::optional<int> Of(int) const override { return 99; }
};
Sdk::RoomResIds *before = nullptr, *patched = nullptr;

}

extern "C" void LoadPatch() {
    before = Sdk::RoomResIds::Find();
    patched = new PatchedIds;
    patched->Use();
}

extern "C" void UnloadPatch() {
    delete patched;
    if (before) before->Use();
}
