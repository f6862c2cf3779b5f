#pragma once
#include <map>

#include "framework/Singleton.h"
#include "spare/pictures/RuntimeAtlas.h"

namespace Game {

// Keeps a runtime atlas for each world. Pass ONE_SINGLE_ATLAS_ID in place of a world id for one that all share.
class RuntimeAtlasManager : public Singleton<RuntimeAtlasManager> {
public:
    static constexpr int ONE_SINGLE_ATLAS_ID = 9;

    void Replace(int worldId, const Node* view, bool needPhysicsShape);  // queues every sprite below it but shadows
    void GenerateLast(int worldId);
    void ClearTemp(int worldId);
    void ReleaseRuntimeTexture();

private:
    std::map<int, RuntimeAtlas> atlases;
};

}
