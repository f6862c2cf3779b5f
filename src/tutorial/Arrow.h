#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// A bouncing arrow that points at a node.
class Arrow : public Component {
public:
    enum Direction { LEFT = 1, RIGHT, UP, DOWN };  // where it points
    void SetTarget(const Node& target, Direction dir, float scale = 1);

private:
    Ref<Node> arrow;
};

}
