/*
 * Drags mesh vertices along with their handle nodes while an author edits: handle i drives point
 * i, and leaving the editor destroys the handles.
 */
#include "decoration/room/view_config/MeshEditor.h"

#include <algorithm>
#include <utility>

#include "platform/draw/WorldMesh.h"
#include "platform/scene/Node.h"

namespace Game {

Node* MeshEditor::NearVertex(Vec2 point, float minDistance) const {
    Node* nearest = nullptr;
    for (const Ref<Node>& handle : handleList) {
        // A null handle counts as exactly at the limit, so the next line skips it.
        float distance = handle ? (handle->Position().XY() - point).Length() : minDistance;
        if (distance >= minDistance) continue;
        minDistance = distance;
        nearest = handle.Get();
    }
    return nearest;
}

void MeshEditor::LeaveEditor() {
    // Clearing the flag first makes a repeated call, such as OnHide after a save, do nothing.
    if (!std::exchange(inEditor, false)) return;
    // Goes backwards so that a removal leaves the remaining indices valid.
    for (int i = GetNode().ChildCount() - 1; i >= 0; --i) GetNode().Child(i)->DestroyNow();
    handleList.clear();
}

void MeshEditor::OnFrame() {
    if (!inEditor || !mesh) return;
    for (size_t i = 0; i < std::min(handleList.size(), mesh->points.size()); ++i)
        if (handleList[i]) mesh->points[i] = handleList[i]->LocalPosition().XY();
    if (auto* renderer = GetNode().Get<WorldMesh>()) renderer->SetMesh(mesh);  // Its bounds have changed.
}

}
