#pragma once
// The chunk map of a world, as the asset builder writes it. Lengths are world units; row 0 is at the bottom.
#include <algorithm>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/data/Field.h"

namespace Game {

struct Block {
    Field<int> areaId{"_areaId"};
    Field<int> nodeId{"_nodeId"};
};

struct Chunk {
    Field<int> index{"index"};
    Field<int> row{"row"};
    Field<int> col{"col"};
    Field<float> x{"x"};
    Field<float> y{"y"};
    Field<float> z{"z"};
    Field<float> minX{"minX"};
    Field<float> minY{"minY"};
    Field<float> sizeW{"sizeW"};
    Field<float> sizeH{"sizeH"};
    Field<std::vector<Block>> blocks{"_blocks"};  // the nodes that draw something here

    Rect GetRect() const { return {minX, minY, sizeW, sizeH}; }
    bool ReferenceBlock(int areaId, int nodeId) const {
        return std::ranges::any_of(
            blocks, [&](const Block& block) { return block.areaId == areaId && block.nodeId == nodeId; });
    }
};

struct DynamicMap {
    Field<int> mapId{"_mapId"};
    Field<float> chunkWidth{"_chunkWidth"};
    Field<float> chunkHeight{"_chunkHeight"};
    Field<int> gridRow{"_gridRow"};
    Field<int> gridCol{"_gridCol"};
    Field<int> orgPosX{"_orgPosX"};
    Field<int> orgPosY{"_orgPosY"};
    Field<std::vector<Chunk>> chunks{"_chunks"};  // by index
    Field<std::vector<float>> trunks{"trunks"};   // x,y,x,y... of the trees and bushes
};

}
