/*
 * Draws a shared triangle mesh with the sprite as its texture, or with an empty Sprite if there is
 * none. Bounds and hit tests read the same points; without a mesh they are empty and nothing is
 * hit.
 */
#include "platform/draw/WorldMesh.h"

#include <utility>

#include "platform/draw/DrawList.h"
#include "platform/input/TouchShape.h"

namespace Platform {

void WorldMesh::SetMesh(std::shared_ptr<const Mesh> value) {
    // Only the pointers are compared, so an equal mesh at another address still marks the renderer
    // dirty.
    if (value == mesh) return;
    mesh = std::move(value);
    MarkDirty();
}

Rect WorldMesh::LocalBounds() const {
    if (!mesh || mesh->points.empty()) return {};
    Vec2 low = mesh->points[0], high = low;
    for (Vec2 p : mesh->points) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool WorldMesh::Covers(Vec2 local) const {
    for (size_t i = 0; mesh && i + 2 < mesh->corners.size(); i += 3) {
        const uint16_t* corner = &mesh->corners[i];
        const Vec2 triangle[] = {mesh->points[corner[0]], mesh->points[corner[1]], mesh->points[corner[2]]};
        if (IsInside(triangle, local)) return true;
    }
    return false;
}

void WorldMesh::Draw(DrawList& list) {
    static const Sprite plain;
    if (mesh) list.AddMesh(Shown() ? *Shown() : plain, mesh->points, mesh->texels, mesh->corners, Tint());
}

}
