#pragma once
#include "framework/Game.h"
#include "platform/scene/Node.h"

namespace Game {

// The layout that new cells get.
struct ScrollCellTransformInfo {
    Vec2 anchorMin, anchorMax, pivot;
};

// The component on every cell of an OptimizeScrollView. Its position is its left or top edge.
class ScrollCell : public Component {
public:
    int Idx = 0;
    Ref<Node> childObject;  // for the data source's own use

    virtual void UpdateScaleTrans(Vec3 /*contentPosition*/, const Node& /*marker*/, bool /*horizontal*/,
                                  bool /*vertical*/, float /*selected*/, float /*unselected*/) {}
    virtual void SetScale(float /*x*/, float /*y*/, float /*z*/) {}
    virtual float GetWidth() const { return GetNode().Size().x; }
    virtual float GetHeight() const { return GetNode().Size().y; }
    virtual float GetPosX() const { return GetNode().LocalPosition().x; }
    virtual float GetPosY() const { return GetNode().LocalPosition().y; }
    virtual void UpdateContentSize(Vec2 size) { GetNode().SetSize(size); }
    virtual void SetScaleTransform(Node* /*node*/) {}

private:
    friend class OptimizeScrollView;
    bool isFilled = false;
};

}
