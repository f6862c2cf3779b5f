#pragma once
#include <cstdint>
#include <memory>
#include <vector>

#include "platform/draw/WorldRenderer.h"

namespace Platform {

// A textured triangle mesh, such as a winding lane or a pond. Renderers share it.
struct Mesh {
    std::vector<Vec2> points;       // in the node's own space
    std::vector<Vec2> texels;       // one for each point: where it lies in the sprite, 0 to 1, y down
    std::vector<uint16_t> corners;  // three for each triangle
};

class WorldMesh : public WorldRenderer {
public:
    void SetMesh(std::shared_ptr<const Mesh> value);
    Rect LocalBounds() const override;
    bool Covers(Vec2 local) const override;
    void Draw(DrawList& list) override;

private:
    std::shared_ptr<const Mesh> mesh;
};

}
