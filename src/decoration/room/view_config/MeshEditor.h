#pragma once
#include <memory>
#include <vector>

#include "framework/Game.h"
#include "platform/core/Math.h"
#include "platform/scene/Component.h"

namespace Platform {
struct Mesh;
}

namespace Game {

// Lets an authoring tool shape a mesh by moving child nodes, one handle for each vertex. The game never enters the
// editor, so a view that still carries this component is shown unchanged.
class MeshEditor : public Component {
public:
    std::shared_ptr<Mesh> mesh;
    std::vector<Ref<Node>> handleList;
    bool inEditor = false;

    Node* NearVertex(Vec2 point, float minDistance) const;  // the nearest handle that is closer than that, or null
    void LeaveEditor();                                     // destroys the handles; call it before saving the view

    void OnFrame() override;
    void OnHide() override { LeaveEditor(); }
};

}
