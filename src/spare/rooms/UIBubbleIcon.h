#pragma once
#include "decoration/room/ui/bubbles/IFDGNode.h"
#include "platform/scene/Node.h"

namespace Game {

// A fixed obstacle that the bubbles keep clear of.
class UIBubbleIcon final : public IFDGNode {
public:
    UIBubbleIcon(int nodeId, Node& view) : id(nodeId), view(&view) {}

    int Id() const override { return id; }
    float Size() const override { return view ? view->Size().y : 0; }
    bool IsPin() const override { return true; }
    Vec2 GetPosition() const override { return view ? view->LocalPosition().XY() : Vec2{}; }

private:
    int id;
    Ref<Node> view;
};

}
