// A hot patch for the real game: the badge of the board's home button shows 77.
#include "game/merge/model/BoardHooks.h"

namespace {

struct PatchedCount : Game::AffordableDecorations {
    int Count() const override { return 77; }
};
Game::AffordableDecorations *before = nullptr, *patched = nullptr;

}

extern "C" void LoadPatch() {
    before = Game::AffordableDecorations::Find();
    patched = new PatchedCount;
    patched->Use();
}

extern "C" void UnloadPatch() {
    delete patched;
    if (before) before->Use();
}
