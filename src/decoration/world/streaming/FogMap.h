#pragma once
#include <string>
#include <vector>

#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// One piece of fog. It has no renderer until its area turns out to be locked.
struct FogBlocks {
    Ref<Node> node;
    std::string imageName;
    Color color;
    int worldLayer = 0;
};

struct FogChunk {
    Ref<Node> node;
    std::vector<FogBlocks> blocks;
};

struct FogLayer {
    int areaId = 0;
    Ref<Node> node;
    std::vector<FogChunk> fogChunks;
};

// The fog of a world: a child for each area, named by its id, with chunks of pieces below it. It sits on the root of
// the fog's view and takes the children that are there when it is created as its layers.
class FogMap : public Component {
public:
    const std::vector<FogLayer>& Layers() const { return fogLayers; }
    FogLayer* FindLayer(int areaId);
    void ShowFogLayer(int areaId, bool isShow);
    bool IsShow(int areaId);

    // Editing. References last until the next layer or chunk is created.
    FogLayer& CreateFogLayer(int areaId);
    FogChunk& CreateFogChunk(int areaId);
    bool DeleteFogLayer(int areaId);  // its node stays
    void Save();                      // records what each piece shows and takes its renderer away

    void OnCreate() override;

private:
    std::vector<FogLayer> fogLayers;
};

}
